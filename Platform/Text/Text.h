#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

// Text is UTF-8 everywhere inside. These functions convert at the borders, count in characters, and format and parse
// without regard to the locale.
namespace Text
{
// Malformed input becomes U+FFFD, well-formed text comes back unchanged.
std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);

// The characters of a text as code points, and back.
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);
std::size_t Length(std::string_view text);

// Case mapping of the Latin letters that HART texts can hold.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view left, std::string_view right);

std::string_view Trim(std::string_view text);

// The text without the white space and the plus sign that may stand before a number.
std::string_view NumberPart(std::string_view text);
// The whole text must be the number; white space before it and a sign are allowed.
std::optional<std::int32_t> ParseInt32(std::string_view text, int base = 10);
std::optional<std::uint32_t> ParseUInt32(std::string_view text, int base = 10);
// Decimal notation only: neither "inf", "nan" nor hexadecimal.
std::optional<double> ParseDouble(std::string_view text);

// One argument of a format that comes from data. Integers keep their width, so that -1 shows as "ffffffff" in "%x".
class Argument
{
public:
    template <class T>
    Argument(const T& value) : m_value(Store(value))
    {
    }

    using Value = std::variant<std::int32_t, std::uint32_t, std::int64_t, std::uint64_t, double, std::string>;
    const Value& Get() const { return m_value; }

private:
    template <class T>
    static Value Store(const T& value)
    {
        if constexpr (std::is_enum_v<T>)
            return Store(static_cast<std::underlying_type_t<T>>(value));
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<double>(value);
        else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>)
            return static_cast<std::conditional_t<sizeof(T) <= 4, std::int32_t, std::int64_t>>(value);
        else if constexpr (std::is_integral_v<T>)
            return static_cast<std::conditional_t<sizeof(T) <= 4, std::uint32_t, std::uint64_t>>(value);
        else
            return std::string(value);
    }

    Value m_value;
};

// Formats with a printf pattern that comes from data. Each argument is converted to what its place asks for; a place
// without an argument stays as written, a surplus argument is ignored. Never throws for a bad pattern.
std::string FormatWith(std::string_view pattern, std::span<const Argument> arguments);

template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments)
{
    const std::array<Argument, sizeof...(Arguments)> list{Argument(arguments)...};
    return FormatWith(pattern, list);
}
}
