#pragma once

#include "Platform/Com/Error.h"

#include <string>
#include <string_view>
#include <utility>

namespace Com
{
// A text in an interface: UTF-16 with its length in front; null is the empty text. The callee allocates an out-value
// and the caller frees it.
using BSTR = char16_t*;

BSTR SysAllocString(std::u16string_view text);
void SysFreeString(BSTR text);
std::u16string_view View(const char16_t* text);
std::string ToText(const char16_t* text);

// Owns a BSTR. An out-argument is received with `channel->GetPath(path.Receive())`.
class Bstr
{
public:
    Bstr() = default;
    explicit Bstr(std::string_view text);
    Bstr(Bstr&& other) noexcept : m_text(std::exchange(other.m_text, nullptr)) {}
    Bstr& operator=(Bstr&& other) noexcept
    {
        std::swap(m_text, other.m_text);
        return *this;
    }
    ~Bstr() { SysFreeString(m_text); }

    BSTR Get() const { return m_text; }
    std::string Text() const { return ToText(m_text); }
    BSTR Detach() { return std::exchange(m_text, nullptr); }
    BSTR* Receive();

private:
    BSTR m_text = nullptr;
};

// Puts a text into an out-argument: `return Com::Return(result, text);`. E_POINTER without a place for it.
HRESULT Return(BSTR* result, std::string_view text);

using VARIANT_BOOL = std::int16_t;
constexpr VARIANT_BOOL VARIANT_TRUE = -1;
constexpr VARIANT_BOOL VARIANT_FALSE = 0;
constexpr VARIANT_BOOL ToVariantBool(bool value)
{
    return value ? VARIANT_TRUE : VARIANT_FALSE;
}
}
