#pragma once

#include <algorithm>
#include <string_view>

namespace Xml
{
constexpr bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

constexpr bool IsNameStart(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || static_cast<unsigned char>(c) >= 0x80;
}

constexpr bool IsNameCharacter(char c)
{
    return IsNameStart(c) || IsDigit(c) || c == '-' || c == '.' || c == ':';
}

constexpr bool IsName(std::string_view text)
{
    return !text.empty() && IsNameStart(text.front()) && std::ranges::all_of(text, IsNameCharacter);
}

constexpr std::string_view PrefixOf(std::string_view name)
{
    const std::size_t colon = name.find(':');
    return colon == name.npos ? std::string_view() : name.substr(0, colon);
}

constexpr std::string_view LocalPartOf(std::string_view name)
{
    return name.substr(name.find(':') + 1); // npos wraps to 0
}

constexpr bool IsNamespaceDeclaration(std::string_view attribute)
{
    return attribute == "xmlns" || PrefixOf(attribute) == "xmlns";
}
}
