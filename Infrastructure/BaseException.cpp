/*
 * Turns whatever was thrown into a CBaseException and passes it on to the log or to a COM caller.
 * LogCurrentException and FromCurrent both rely on DescribeCurrent, which rethrows the exception
 * being handled to learn its type. The message for a code is looked up when asked for, so it
 * follows the language loaded at that moment.
 */
#include "Infrastructure/BaseException.h"

#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"

#include <fmt/format.h>

namespace
{
// "virtual int CThing::Get(int) const" becomes "CThing::Get".
std::string_view FunctionName(std::string_view signature)
{
    // This prefix holds a parenthesis that would otherwise pass for the start of the parameter
    // list.
    constexpr std::string_view unnamed = "(anonymous namespace)::"; // as clang has it
    std::size_t begin = 0;
    // Counts open angle brackets, so that spaces and parentheses within template arguments neither
    // move the start of the name nor end it.
    int depth = 0;
    for (std::size_t index = 0; index < signature.size(); ++index)
    {
        const char character = signature[index];
        if (character == '<')
            ++depth;
        else if (character == '>')
            --depth;
        else if (character == ' ' && depth == 0)
            begin = index + 1;
        else if (depth == 0 && signature.substr(index).starts_with(unnamed))
            begin = (index += unnamed.size() - 1) + 1;
        else if (character == '(' && depth == 0)
            return signature.substr(begin, index - begin);
    }
    return signature;
}
}

std::string FormatSourceLocation(const std::source_location& location)
{
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
    const std::string_view file = location.file_name();
    return fmt::format("{} ({}:{})", FunctionName(location.function_name()), file.substr(file.rfind('/') + 1),
                       location.line());
}

std::string FormatComErrorReport(const Com::ComError& error)
{
    return fmt::format("Report:\nDescription: {}\nError Message: {}\nSource: {}\n", error.Info().description,
                       error.Message(), error.Info().source);
}

CBaseException::CBaseException(ErrorCode code, std::string description, std::source_location location)
    : m_source(FormatSourceLocation(location)), m_description(std::move(description)), m_code(code), m_hasError(true)
{
}

CBaseException::CBaseException(std::string message, std::string description, std::source_location location)
    : CBaseException(ErrorCode::NotSpecified, std::move(description), location)
{
    // The other constructor has set NotSpecified, the code for which GetErrorMessage returns this
    // text.
    m_message = std::move(message);
}

CBaseException CBaseException::FromCurrent(std::source_location location)
{
    return DescribeCurrent(location).error;
}

CBaseException::Failure CBaseException::DescribeCurrent(std::source_location location)
{
    // A bare throw outside a catch clause ends the process. CBaseException must stay ahead of
    // std::exception, its base, which would otherwise catch it first.
    try
    {
        throw;
    }
    catch (const CBaseException& error)
    {
        // Keeps the source recorded at the throw; the location passed in serves the other kinds.
        return {error, error.GetErrorMessage()};
    }
    catch (const Com::ComError& error)
    {
        return {CBaseException(ErrorCode::CaughtComError, FormatComErrorReport(error), location), "COM exception"};
    }
    catch (const std::string& text)
    {
        return {CBaseException(text, {}, location), text};
    }
    catch (const std::exception& error)
    {
        return {CBaseException(ErrorCode::CaughtStandardException, error.what(), location), "C++ Exception"};
    }
    catch (const IBaseExceptionAdapter& error)
    {
        CBaseException result(error.GetErrorCode(), error.GetDescription(), location);
        // The adapter's own source goes on a second line, below the place that caught it.
        result.m_source += "\n" + error.GetSource();
        return {result, fmt::format("IBaseExceptionAdapter Exception, ErrorCode={}", static_cast<int>(result.Code()))};
    }
    catch (...)
    {
        return {CBaseException(ErrorCode::Unknown, {}, location), "Unhandled Exception"};
    }
}

std::string CBaseException::GetErrorMessage() const
{
    if (m_code == ErrorCode::NotSpecified)
        return m_message;
    // FindText leaves a missing key empty, so the built-in text can step in; GetText would return
    // a marker instead.
    return GetLanguageSupport()
        .FindText(CLanguageSupport::GetErrorTextKey(m_code))
        .value_or(std::string(GetDefaultErrorText(m_code)));
}

const char* CBaseException::what() const noexcept
{
    if (!m_description.empty())
        return m_description.c_str();
    // The pointer refers to a member or to a string literal, so nothing is allocated in this
    // noexcept function. SetDescription can invalidate an earlier result.
    return m_code == ErrorCode::NotSpecified ? m_message.c_str() : GetDefaultErrorText(m_code).data();
}

Com::HRESULT CBaseException::ReportComError() const
{
    Com::SetErrorInfo({GetErrorMessage(), {}});
    // The upper half marks a failure with the interface-specific facility; the lower takes the
    // code, so 0x0201 would become 0x80040201.
    return static_cast<Com::HRESULT>(0x80040000U | static_cast<std::uint16_t>(m_code));
}

void LogException(const CBaseException& error, std::string_view tag)
{
    GetLogger().Log(LogLevel::Error, tag, error.GetSource(), error.GetErrorMessage(), error.GetDescription());
}

void LogCurrentException(std::string_view tag, std::source_location location)
{
    const auto [error, heading] = CBaseException::DescribeCurrent(location);
    // Logs the heading, which names the kind of exception, where LogException puts the message.
    GetLogger().Log(LogLevel::Error, tag, error.GetSource(), heading, error.GetDescription());
}
