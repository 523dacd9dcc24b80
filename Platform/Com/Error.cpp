#include "Platform/Com/Error.h"

#include <fmt/format.h>
#include <memory>
#include <utility>

namespace Com
{
namespace
{
std::string_view SystemText(HRESULT result)
{
    switch (result)
    {
    case S_OK:
        return "The operation completed successfully.";
    case S_FALSE:
        return "Incorrect function.";
    case E_NOTIMPL:
        return "Not implemented";
    case E_NOINTERFACE:
        return "No such interface supported";
    case E_POINTER:
        return "Invalid pointer";
    case E_FAIL:
        return "Unspecified error";
    case E_UNEXPECTED:
        return "Catastrophic failure";
    case E_OUTOFMEMORY:
        return "Not enough memory";
    case E_INVALIDARG:
        return "The parameter is incorrect.";
    case DISP_E_TYPEMISMATCH:
        return "Type mismatch.";
    case DISP_E_OVERFLOW:
        return "Out of present range.";
    case REGDB_E_CLASSNOTREG:
        return "Class not registered";
    case CLASS_E_CLASSNOTAVAILABLE:
        return "The class is not available from its server";
    case CLASS_E_NOAGGREGATION:
        return "The class does not support aggregation";
    case CO_E_DLLNOTFOUND:
        return "The library of the class could not be loaded";
    case CO_E_ERRORINDLL:
        return "The library of the class lacks an entry point";
    case RPC_E_DISCONNECTED:
        return "The object invoked has disconnected from its clients.";
    default:
        return {};
    }
}

std::string MessageOf(HRESULT result)
{
    if (const std::string_view text = SystemText(result); !text.empty())
        return std::string(text);
    // Interfaces number their own errors from here.
    constexpr std::uint32_t firstOwn = 0x80040200;
    constexpr std::uint32_t lastOwn = 0x8004FFFF;
    const auto code = static_cast<std::uint32_t>(result);
    if (code >= firstOwn && code <= lastOwn)
        return fmt::format("IDispatch error #{}", code - firstOwn);
    return fmt::format("Unknown error 0x{:X}", code);
}

// A plain pointer, so that a thread's last destructors can still report.
thread_local ErrorInfo* pending = nullptr;
}

void SetErrorInfo(ErrorInfo info)
{
    struct Cleaner
    {
        ~Cleaner() { TakeErrorInfo(); }
    };
    thread_local const Cleaner cleaner;
    TakeErrorInfo();
    pending = new ErrorInfo(std::move(info));
}

ErrorInfo TakeErrorInfo()
{
    const std::unique_ptr<ErrorInfo> info(std::exchange(pending, nullptr));
    return info ? std::move(*info) : ErrorInfo();
}

ComError::ComError(HRESULT result, ErrorInfo info)
    : m_result(result), m_info(std::move(info)), m_message(MessageOf(result))
{
}

void Check(HRESULT result)
{
    if (Failed(result))
        throw ComError(result, TakeErrorInfo());
}
}
