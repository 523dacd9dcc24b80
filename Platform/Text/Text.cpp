#include "Platform/Text/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/printf.h>
#include <limits>

namespace Text
{
namespace
{
constexpr char32_t replacement = 0xFFFD;

bool IsSurrogate(char32_t character)
{
    return character >= 0xD800 && character <= 0xDFFF;
}

// Takes the next character of a UTF-8 text. A malformed sequence gives one U+FFFD and ends before the first byte that
// cannot belong to it.
char32_t TakeCharacter(std::string_view& text)
{
    const auto byteAt = [&](std::size_t index) { return static_cast<unsigned char>(text[index]); };
    const unsigned char first = byteAt(0);
    const std::size_t length = first < 0x80             ? 1
                               : (first & 0xE0) == 0xC0 ? 2
                               : (first & 0xF0) == 0xE0 ? 3
                               : (first & 0xF8) == 0xF0 ? 4
                                                        : 0;
    if (length == 1)
    {
        text.remove_prefix(1);
        return first;
    }
    char32_t character = length == 0 ? 0 : first & (0x7F >> length);
    std::size_t taken = 1;
    while (taken < length && taken < text.size() && (byteAt(taken) & 0xC0) == 0x80)
        character = character << 6 | (byteAt(taken++) & 0x3F);
    text.remove_prefix(taken);

    constexpr std::array<char32_t, 5> smallest{0, 0, 0x80, 0x800, 0x10000};
    if (length == 0 || taken < length || character < smallest[length] || character > 0x10FFFF || IsSurrogate(character))
        return replacement;
    return character;
}

void Append(std::string& text, char32_t character)
{
    if (character > 0x10FFFF || IsSurrogate(character))
        character = replacement;
    if (character < 0x80)
    {
        text += static_cast<char>(character);
        return;
    }
    const int followers = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    text += static_cast<char>((0x7F80 >> followers & 0xFF) | character >> (6 * followers));
    for (int shift = 6 * (followers - 1); shift >= 0; shift -= 6)
        text += static_cast<char>(0x80 | (character >> shift & 0x3F));
}

char32_t Lower(char32_t character)
{
    const bool upper =
        (character >= 'A' && character <= 'Z') || (character >= 0xC0 && character <= 0xDE && character != 0xD7);
    return upper ? character + 0x20 : character;
}

char32_t Upper(char32_t character)
{
    const bool lower =
        (character >= 'a' && character <= 'z') || (character >= 0xE0 && character <= 0xFE && character != 0xF7);
    return lower ? character - 0x20 : character;
}

template <class Map>
std::string MapCharacters(std::string_view text, Map map)
{
    std::string result;
    result.reserve(text.size());
    while (!text.empty())
        Append(result, map(TakeCharacter(text)));
    return result;
}

template <class Number, class... Form>
std::optional<Number> Parse(std::string_view text, Form... form)
{
    text = NumberPart(text);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, form...);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}

// One conversion of a printf pattern: "%-08.3f" has the form "-08.3" and the kind 'f'.
struct Conversion
{
    std::string form;
    char kind = 0;
    std::size_t length = 0;
};

Conversion ReadConversion(std::string_view pattern)
{
    constexpr std::size_t widest = 400;
    std::size_t position = 1;
    const auto take = [&](std::string_view allowed) {
        const std::size_t end = std::min(pattern.find_first_not_of(allowed, position), pattern.size());
        const std::string_view taken = pattern.substr(position, end - position);
        position = end;
        return taken;
    };
    const auto takeNumber = [&] {
        const std::string_view digits = take("0123456789");
        std::size_t number = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
        return digits.empty() ? std::string()
                              : std::to_string(error == std::errc() ? std::min(number, widest) : widest);
    };

    Conversion conversion;
    conversion.form = take("-+ #0");
    conversion.form += takeNumber();
    if (position < pattern.size() && pattern[position] == '.')
    {
        ++position;
        conversion.form += '.' + takeNumber();
    }
    take("hlLqjzt");
    if (position < pattern.size())
        conversion.kind = pattern[position++];
    conversion.length = position;
    return conversion;
}

std::string AsText(const Argument::Value& value)
{
    return std::visit(
        [](const auto& held) -> std::string {
            if constexpr (std::is_same_v<std::decay_t<decltype(held)>, std::string>)
                return held;
            else
                return fmt::sprintf("%g", static_cast<double>(held));
        },
        value);
}

std::string FormatInteger(const Conversion& conversion, const Argument::Value& value)
{
    return std::visit(
        [&](const auto& held) -> std::string {
            using Held = std::decay_t<decltype(held)>;
            if constexpr (std::is_same_v<Held, std::string>)
                return held;
            else if constexpr (std::is_same_v<Held, double>)
            {
                constexpr double limit = 9.2e18;
                if (std::trunc(held) != held || std::abs(held) > limit)
                    return fmt::sprintf("%g", held);
                return fmt::sprintf("%" + conversion.form + conversion.kind, static_cast<std::int64_t>(held));
            }
            else if (conversion.kind == 'd' || conversion.kind == 'i')
                return fmt::sprintf("%" + conversion.form + "d", held);
            else
                return fmt::sprintf("%" + conversion.form + conversion.kind,
                                    static_cast<std::make_unsigned_t<Held>>(held));
        },
        value);
}

std::string FormatReal(const Conversion& conversion, const Argument::Value& value)
{
    return std::visit(
        [&](const auto& held) -> std::string {
            if constexpr (std::is_same_v<std::decay_t<decltype(held)>, std::string>)
                return held;
            else
                return fmt::sprintf("%" + conversion.form + conversion.kind, static_cast<double>(held));
        },
        value);
}

std::string FormatText(const Conversion& conversion, const Argument::Value& value)
{
    if (const auto* text = std::get_if<std::string>(&value); text && conversion.form.empty())
        return *text;
    const bool whole = !std::holds_alternative<double>(value) && !std::holds_alternative<std::string>(value);
    const std::string text = whole ? FormatInteger({"", 'd', 0}, value) : AsText(value);
    return fmt::sprintf("%" + conversion.form + "s", text);
}

std::optional<std::string> FormatOne(const Conversion& conversion, const Argument::Value& value)
{
    constexpr std::string_view integers = "diuxXo";
    constexpr std::string_view reals = "fFeEgG";
    if (integers.find(conversion.kind) != std::string_view::npos)
        return FormatInteger(conversion, value);
    if (reals.find(conversion.kind) != std::string_view::npos)
        return FormatReal(conversion, value);
    if (conversion.kind == 's')
        return FormatText(conversion, value);
    return std::nullopt;
}
}

std::u16string ToUtf16(std::string_view utf8)
{
    std::u16string result;
    result.reserve(utf8.size());
    while (!utf8.empty())
    {
        const char32_t character = TakeCharacter(utf8);
        if (character < 0x10000)
        {
            result += static_cast<char16_t>(character);
            continue;
        }
        result += static_cast<char16_t>(0xD7C0 + (character >> 10));
        result += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
    }
    return result;
}

std::string ToUtf8(std::u16string_view utf16)
{
    std::string result;
    result.reserve(utf16.size());
    for (std::size_t index = 0; index < utf16.size(); ++index)
    {
        const char32_t unit = utf16[index];
        const bool pair =
            unit >= 0xD800 && unit < 0xDC00 && index + 1 < utf16.size() && (utf16[index + 1] & 0xFC00) == 0xDC00;
        Append(result, pair ? ((unit & 0x3FF) << 10 | (utf16[++index] & 0x3FF)) + 0x10000 : unit);
    }
    return result;
}

std::u32string ToCharacters(std::string_view text)
{
    std::u32string characters;
    while (!text.empty())
        characters += TakeCharacter(text);
    return characters;
}

std::string FromCharacters(std::u32string_view characters)
{
    std::string text;
    for (const char32_t character : characters)
        Append(text, character);
    return text;
}

std::size_t Length(std::string_view text)
{
    std::size_t length = 0;
    for (; !text.empty(); ++length)
        TakeCharacter(text);
    return length;
}

std::string ToLower(std::string_view text)
{
    return MapCharacters(text, Lower);
}

std::string ToUpper(std::string_view text)
{
    return MapCharacters(text, Upper);
}

bool EqualsIgnoringCase(std::string_view left, std::string_view right)
{
    return ToLower(left) == ToLower(right);
}

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n\f\v";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == std::string_view::npos ? std::string_view()
                                           : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

std::string_view NumberPart(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n\f\v"), text.size()));
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    return text;
}

std::optional<std::int32_t> ParseInt32(std::string_view text, int base)
{
    return Parse<std::int32_t>(text, base);
}

std::optional<std::uint32_t> ParseUInt32(std::string_view text, int base)
{
    return Parse<std::uint32_t>(text, base);
}

std::optional<double> ParseDouble(std::string_view text)
{
    const bool plain = text.find_first_of("nN") == std::string_view::npos;
    return plain ? Parse<double>(text, std::chars_format::general) : std::nullopt;
}

std::string FormatWith(std::string_view pattern, std::span<const Argument> arguments)
{
    std::string result;
    std::size_t next = 0;
    while (!pattern.empty())
    {
        const std::size_t literal = std::min(pattern.find('%'), pattern.size());
        result += pattern.substr(0, literal);
        pattern.remove_prefix(literal);
        if (pattern.empty())
            break;
        if (pattern.starts_with("%%"))
        {
            result += '%';
            pattern.remove_prefix(2);
            continue;
        }
        const Conversion conversion = ReadConversion(pattern);
        const auto shown = next < arguments.size() ? FormatOne(conversion, arguments[next].Get()) : std::nullopt;
        result += shown ? *shown : std::string(pattern.substr(0, conversion.length));
        next += shown ? 1 : 0;
        pattern.remove_prefix(conversion.length);
    }
    return result;
}
}
