#include "Platform/Xml/DataType.h"

#include "Platform/Text/Text.h"
#include "Platform/Xml/Name.h"

#include <charconv>
#include <chrono>
#include <cstdint>
#include <optional>

namespace Xml
{
namespace
{
template <class T>
bool IsInteger(std::string_view text)
{
    if (text.starts_with('+'))
        text.remove_prefix(1);
    T value;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
    return problem == std::errc() && end == text.data() + text.size();
}

bool IsNumber(std::string_view text)
{
    return Text::ParseDouble(text).has_value();
}

// At most 14 digits before the point and 4 behind it.
bool IsFixedPoint(std::string_view text)
{
    const std::size_t point = std::min(text.find('.'), text.size());
    return IsNumber(text) && text.find_first_of("eE") == text.npos &&
           std::ranges::count_if(text.substr(0, point), IsDigit) <= 14 && text.size() - point <= 5;
}

bool IsBoolean(std::string_view text)
{
    return text == "0" || text == "1";
}

bool IsCharacter(std::string_view text)
{
    return Text::Length(text) == 1;
}

bool IsHexadecimal(std::string_view text)
{
    return text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

bool IsBase64(std::string_view text)
{
    constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/= \t\r\n";
    return text.find_first_not_of(Alphabet) == text.npos;
}

bool IsUuid(std::string_view text)
{
    std::string digits(text);
    std::erase(digits, '-');
    return digits.size() == 32 && IsHexadecimal(digits);
}

bool IsToken(std::string_view text)
{
    return std::ranges::all_of(text, IsNameCharacter);
}

bool IsTokenList(std::string_view text)
{
    return std::ranges::all_of(text, [](char c) { return IsNameCharacter(c) || c == ' '; });
}

// Takes a number of exactly so many digits, with the character before it.
std::optional<int> Take(std::string_view& text, std::string_view before, std::size_t digits)
{
    if (!text.starts_with(before))
        return std::nullopt;
    const std::string_view number = text.substr(before.size(), digits);
    if (number.size() != digits || !std::ranges::all_of(number, IsDigit))
        return std::nullopt;
    text.remove_prefix(before.size() + digits);
    return Text::ParseInt32(number);
}

bool TakeDate(std::string_view& text)
{
    const auto year = Take(text, "", 4);
    const auto month = year ? Take(text, "-", 2) : std::nullopt;
    const auto day = month ? Take(text, "-", 2) : std::nullopt;
    return day && (std::chrono::year(*year) / *month / *day).ok();
}

bool TakeTime(std::string_view& text)
{
    const auto hour = Take(text, "", 2);
    const auto minute = hour ? Take(text, ":", 2) : std::nullopt;
    if (!minute || *hour > 23 || *minute > 59)
        return false;
    if (const auto second = Take(text, ":", 2))
    {
        if (*second > 59)
            return false;
        if (Take(text, ".", 1))
            text.remove_prefix(std::min(text.find_first_not_of("0123456789"), text.size()));
    }
    return true;
}

bool TakeZone(std::string_view& text)
{
    if (text.empty())
        return true;
    if (text == "Z")
    {
        text = {};
        return true;
    }
    const auto hour = Take(text, text.starts_with('-') ? "-" : "+", 2);
    return hour && Take(text, ":", 2);
}

bool IsDate(std::string_view text)
{
    return TakeDate(text) && text.empty();
}

bool IsTime(std::string_view text)
{
    return TakeTime(text) && text.empty();
}

bool IsZonedTime(std::string_view text)
{
    return TakeTime(text) && TakeZone(text) && text.empty();
}

bool TakeDateTime(std::string_view& text)
{
    if (!TakeDate(text))
        return false;
    if (!text.starts_with('T'))
        return text.empty();
    text.remove_prefix(1);
    return TakeTime(text);
}

bool IsDateTime(std::string_view text)
{
    return TakeDateTime(text) && text.empty();
}

bool IsZonedDateTime(std::string_view text)
{
    return TakeDateTime(text) && TakeZone(text) && text.empty();
}

struct Check
{
    std::string_view type;
    bool (*fits)(std::string_view text);
};

constexpr Check Checks[] = {
    {"int", IsInteger<std::int64_t>},
    {"i1", IsInteger<std::int8_t>},
    {"i2", IsInteger<std::int16_t>},
    {"i4", IsInteger<std::int32_t>},
    {"i8", IsInteger<std::int64_t>},
    {"ui1", IsInteger<std::uint8_t>},
    {"ui2", IsInteger<std::uint16_t>},
    {"ui4", IsInteger<std::uint32_t>},
    {"ui8", IsInteger<std::uint64_t>},
    {"number", IsNumber},
    {"float", IsNumber},
    {"r4", IsNumber},
    {"r8", IsNumber},
    {"fixed.14.4", IsFixedPoint},
    {"boolean", IsBoolean},
    {"char", IsCharacter},
    {"bin.hex", IsHexadecimal},
    {"bin.base64", IsBase64},
    {"uuid", IsUuid},
    {"date", IsDate},
    {"time", IsTime},
    {"time.tz", IsZonedTime},
    {"dateTime", IsDateTime},
    {"dateTime.tz", IsZonedDateTime},
    {"id", IsName},
    {"idref", IsName},
    {"idrefs", IsTokenList},
    {"entity", IsName},
    {"entities", IsTokenList},
    {"notation", IsName},
    {"nmtoken", IsToken},
    {"nmtokens", IsTokenList},
};
}

bool Fits(std::string_view value, const DataType& type)
{
    if (type.name == "enumeration")
        return std::ranges::find(type.values, value) != type.values.end();
    if (value.empty())
        return type.minimumLength == 0;
    const std::size_t length = type.name == "bin.hex" ? value.size() / 2 : Text::Length(value);
    if (length < type.minimumLength || length > type.maximumLength)
        return false;
    const auto check = std::ranges::find(Checks, type.name, &Check::type);
    return check == std::end(Checks) || check->fits(value);
}
}
