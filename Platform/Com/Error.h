#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

namespace Com
{
using HRESULT = std::int32_t;

constexpr HRESULT S_OK = 0;
constexpr HRESULT S_FALSE = 1;
constexpr HRESULT E_NOTIMPL = static_cast<HRESULT>(0x80004001);
constexpr HRESULT E_NOINTERFACE = static_cast<HRESULT>(0x80004002);
constexpr HRESULT E_POINTER = static_cast<HRESULT>(0x80004003);
constexpr HRESULT E_FAIL = static_cast<HRESULT>(0x80004005);
constexpr HRESULT E_UNEXPECTED = static_cast<HRESULT>(0x8000FFFF);
constexpr HRESULT E_OUTOFMEMORY = static_cast<HRESULT>(0x8007000E);
constexpr HRESULT E_INVALIDARG = static_cast<HRESULT>(0x80070057);
constexpr HRESULT DISP_E_TYPEMISMATCH = static_cast<HRESULT>(0x80020005);
constexpr HRESULT DISP_E_OVERFLOW = static_cast<HRESULT>(0x8002000A);
constexpr HRESULT REGDB_E_CLASSNOTREG = static_cast<HRESULT>(0x80040154);
constexpr HRESULT CLASS_E_CLASSNOTAVAILABLE = static_cast<HRESULT>(0x80040111);
constexpr HRESULT CLASS_E_NOAGGREGATION = static_cast<HRESULT>(0x80040110);
constexpr HRESULT CO_E_DLLNOTFOUND = static_cast<HRESULT>(0x800401F8);
constexpr HRESULT CO_E_ERRORINDLL = static_cast<HRESULT>(0x800401F9);
// The apartment that owns the called object has ended.
constexpr HRESULT RPC_E_DISCONNECTED = static_cast<HRESULT>(0x80010108);

constexpr bool Succeeded(HRESULT result)
{
    return result >= 0;
}
constexpr bool Failed(HRESULT result)
{
    return result < 0;
}

// What a failing method may leave behind for its caller, held per thread. It comes back from other apartments too.
struct ErrorInfo
{
    std::string description;
    std::string source;

    bool operator==(const ErrorInfo&) const = default;
};

void SetErrorInfo(ErrorInfo info);
// Takes the calling thread's error information; empty when there is none.
ErrorInfo TakeErrorInfo();

// A failed HRESULT as an exception.
class ComError : public std::exception
{
public:
    explicit ComError(HRESULT result, ErrorInfo info = {});

    HRESULT Result() const { return m_result; }
    const ErrorInfo& Info() const { return m_info; }
    // The text of the HRESULT, without a line end.
    const std::string& Message() const { return m_message; }
    const char* what() const noexcept override { return m_message.c_str(); }

private:
    HRESULT m_result;
    ErrorInfo m_info;
    std::string m_message;
};

// Throws a ComError, with the calling thread's error information, for a failure.
void Check(HRESULT result);
}
