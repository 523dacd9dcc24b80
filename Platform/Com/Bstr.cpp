#include "Platform/Com/Bstr.h"

#include "Platform/Text/Text.h"

#include <cstring>
#include <new>

namespace Com
{
namespace
{
// The length stands in front of the text, in bytes.
using Length = std::uint32_t;
}

BSTR SysAllocString(std::u16string_view text)
{
    const std::size_t size = text.size() * sizeof(char16_t);
    auto* memory = static_cast<std::byte*>(::operator new(sizeof(Length) + size + sizeof(char16_t)));
    const auto length = static_cast<Length>(size);
    std::memcpy(memory, &length, sizeof(Length));
    auto* result = reinterpret_cast<BSTR>(memory + sizeof(Length));
    text.copy(result, text.size());
    result[text.size()] = 0;
    return result;
}

void SysFreeString(BSTR text)
{
    if (text)
        ::operator delete(reinterpret_cast<std::byte*>(text) - sizeof(Length));
}

std::u16string_view View(const char16_t* text)
{
    if (!text)
        return {};
    Length length = 0;
    std::memcpy(&length, reinterpret_cast<const std::byte*>(text) - sizeof(Length), sizeof(Length));
    return {text, length / sizeof(char16_t)};
}

std::string ToText(const char16_t* text)
{
    return Text::ToUtf8(View(text));
}

Bstr::Bstr(std::string_view text) : m_text(SysAllocString(Text::ToUtf16(text))) {}

BSTR* Bstr::Receive()
{
    SysFreeString(Detach());
    return &m_text;
}

HRESULT Return(BSTR* result, std::string_view text)
{
    if (!result)
        return E_POINTER;
    *result = Bstr(text).Detach();
    return S_OK;
}
}
