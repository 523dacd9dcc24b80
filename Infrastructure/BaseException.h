#pragma once

#include "Infrastructure/ErrorCode.h"
#include "Platform/Com/Error.h"

#include <exception>
#include <source_location>
#include <string>
#include <string_view>
#include <utility>

// The form in which a failure of another module can reach the core.
class IBaseExceptionAdapter
{
public:
    virtual ~IBaseExceptionAdapter() = default;
    virtual ErrorCode GetErrorCode() const = 0;
    virtual std::string GetSource() const = 0;
    virtual std::string GetDescription() const = 0;
};

// Every failure of the core. Inner functions let it pass; a border (a COM method, a callback, a thread's start) ends
// with
//     catch (...) { LogCurrentException(); }
// or keeps the failure for later: `error = CBaseException::FromCurrent();`.
class CBaseException : public std::exception
{
public:
    // No error yet: a place to collect one.
    CBaseException() = default;
    explicit CBaseException(ErrorCode code, std::string description = {},
                            std::source_location location = std::source_location::current());
    // A ready message, shown whatever the language.
    explicit CBaseException(std::string message, std::string description = {},
                            std::source_location location = std::source_location::current());

    // Within a catch clause: whatever was thrown, converted.
    static CBaseException FromCurrent(std::source_location location = std::source_location::current());

    bool HasError() const { return m_hasError; }
    ErrorCode Code() const { return m_code; }
    // The loaded language's text for the code, else the built-in one.
    std::string GetErrorMessage() const;
    const std::string& GetDescription() const { return m_description; }
    void SetDescription(std::string description) { m_description = std::move(description); }
    // Where it was thrown: "CChannel::GetChannelId (Channel.cpp:120)".
    const std::string& GetSource() const { return m_source; }
    // For a developer: the description, or else the English message.
    const char* what() const noexcept override;

    // Leaves the message as the thread's COM error information and gives the code as a failure.
    Com::HRESULT ReportComError() const;

private:
    // With the heading of its record in the log.
    struct Failure;
    static Failure DescribeCurrent(std::source_location location);
    friend void LogCurrentException(std::string_view tag, std::source_location location);

    std::string m_source;
    std::string m_message;
    std::string m_description;
    ErrorCode m_code = ErrorCode::NotSpecified;
    bool m_hasError = false;
};

struct CBaseException::Failure
{
    CBaseException error;
    std::string heading;
};

// One error record in the log for whatever was thrown. The tag tells the records of several DTMs apart.
void LogCurrentException(std::string_view tag = {}, std::source_location location = std::source_location::current());
void LogException(const CBaseException& error, std::string_view tag = {});

// "CChannel::GetChannelId (Channel.cpp:120)"
std::string FormatSourceLocation(const std::source_location& location);
std::string FormatComErrorReport(const Com::ComError& error);
