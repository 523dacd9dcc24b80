/*
 * Throws one exception of each of several kinds and checks what the core makes of it. The first
 * test walks a table whose rows pair a throwing function with the expected code, message,
 * description and logged text; inside the handler it both converts the current exception to a
 * CBaseException and logs it, and then compares the two results with the row. The other tests
 * check the source text that a thrown error carries, and the HRESULT and error info left behind
 * for a COM caller.
 */
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "tests/Logged.h"

#include <doctest/doctest.h>
#include <functional>
#include <stdexcept>

TEST_SUITE_BEGIN("Framework");

namespace
{
struct OtherModulesError : IBaseExceptionAdapter
{
    ErrorCode GetErrorCode() const override { return ErrorCode::Timeout; }
    std::string GetSource() const override { return "there"; }
    std::string GetDescription() const override { return "late"; }
};

struct Thrower
{
    // A method with a name of its own, so that the source text has something known to be searched
    // for.
    [[noreturn]] static void Throw(const std::string& text) { throw CBaseException(ErrorCode::NotInitialized, text); }
};

struct Row
{
    std::function<void()> fail;
    ErrorCode code;
    std::string message;
    std::string description;
    // As logged, where that differs.
    std::string loggedMessage;
};

// The message part comes from a second ComError with the same code, so the expected text doesn't
// depend on its wording.
const std::string comReport =
    "Report:\nDescription: why\nError Message: " + Com::ComError(Com::E_POINTER).Message() + "\nSource: who\n";

// Throwing is wrapped in a lambda so that it happens inside the try block of the loop, not while
// the table is built.
const Row rows[] = {
    {[] { Thrower::Throw("it"); }, ErrorCode::NotInitialized, "Class is not initialized", "it", {}},
    {[] { throw CBaseException("ready text"); }, ErrorCode::NotSpecified, "ready text", "", {}},
    {[] {
         throw Com::ComError(Com::E_POINTER, {"why", "who"});
     },
     ErrorCode::CaughtComError, "Caught COM wrapper exception", comReport, "COM exception"},
    {[] { throw std::string("a text"); }, ErrorCode::NotSpecified, "a text", "", {}},
    {[] { throw std::runtime_error("what"); }, ErrorCode::CaughtStandardException, "Caught standard C++ exception",
     "what", "C++ Exception"},
    {[] { throw OtherModulesError(); }, ErrorCode::Timeout, "Timeout", "late",
     "IBaseExceptionAdapter Exception, ErrorCode=565"},
    {[] { throw 1; }, ErrorCode::Unknown, "Unknown error", "", "Unhandled Exception"},
};
}

TEST_CASE("whatever is thrown becomes an error of the core, or a record in the log")
{
    for (const Row& row : rows)
    {
        CAPTURE(row.message);
        std::string logged;
        CBaseException error;
        CHECK_FALSE(error.HasError());
        try
        {
            row.fail();
        }
        catch (...)
        {
            // Both calls get no exception object passed, so they must run while the handler is
            // still active.
            error = CBaseException::FromCurrent();
            logged = Logged([] { LogCurrentException("TAG"); });
        }
        CHECK(error.HasError());
        CHECK(error.Code() == row.code);
        CHECK(error.GetErrorMessage() == row.message);
        CHECK(error.GetDescription() == row.description);
        const std::string& message = row.loggedMessage.empty() ? row.message : row.loggedMessage;
        CHECK(logged.find("Level: 1, TAG\n") != std::string::npos);
        // The leading line break makes sure that the message starts a line. Where the description
        // is empty, as for "ready text", an empty line must follow.
        CHECK(logged.find("\n" + message + "\n" + row.description + "\n") != std::string::npos);
    }
}

TEST_CASE("an error names the place that threw it")
{
    try
    {
        Thrower::Throw("");
    }
    catch (const CBaseException& error)
    {
        CHECK(error.GetSource().find("Thrower::Throw (ErrorTest.cpp:") != std::string::npos);
        // The return type of Throw must be left out of the source text.
        CHECK(error.GetSource().find("void") == std::string::npos);
    }
}

TEST_CASE("an error reaches a COM caller as its code and message")
{
    // The low word 0x20E is 526 in decimal, the number that XmlTest.cpp expects for refused XML.
    CHECK(CBaseException(ErrorCode::InvalidXml).ReportComError() == static_cast<Com::HRESULT>(0x8004020E));
    // Reads what ReportComError left behind, so it must come after that call.
    CHECK(Com::TakeErrorInfo().description == "Invalid XML format");
}
