/*
 * Turns texts into numbers and flags, either strictly, with an exception for a misfit, or
 * leniently in `ParseULongUnchecked`, which never throws. The strict integer parsers refuse an
 * empty text, drop blanks, take off one sign and convert the rest as an unsigned 64-bit magnitude.
 * The narrower types are checked against their range before the value is cast down. The helpers
 * only narrow the caller's view and copy no text.
 */
#include "UiFramework/Basics/ValueConversions.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <stdexcept>

namespace
{
constexpr std::string_view blanks = " \t\r\n";

[[noreturn]] void FailFormat()
{
    throw std::runtime_error("Input format is not valid");
}

[[noreturn]] void FailRange()
{
    throw std::runtime_error("Value is out of range");
}

void CheckNotEmpty(std::string_view text)
{
    if (text.empty())
        throw std::invalid_argument("Input is empty");
}

std::string_view WithoutLeadingBlanks(std::string_view text)
{
    // For a text of blanks alone the search gives `npos`; the minimum turns that into the size, as
    // `remove_prefix` must not go past the end.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text;
}

std::string_view Trimmed(std::string_view text)
{
    text = WithoutLeadingBlanks(text);
    // With nothing but blanks, `npos` + 1 wraps to 0 and the result is empty.
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

// Takes off one sign at most: "+-5" leaves "-5", which the unsigned conversions then refuse.
bool TakeSign(std::string_view& text)
{
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);
    return negative;
}

template <class Number, class... Form>
Number Convert(std::string_view text, Form... form)
{
    Number number{};
    const char* const end = text.data() + text.size();
    const auto [stopped, error] = std::from_chars(text.data(), end, number, form...);
    // Tested before the range, since `from_chars` reads on to the end of the digits even on
    // overflow: a number that is too long and has a letter behind it is a format error, not a
    // range error.
    if (error == std::errc::invalid_argument || stopped != end)
        FailFormat();
    if (error != std::errc())
        FailRange();
    return number;
}

// The digits after the sign, with the prefix that a hexadecimal number may have.
std::uint64_t Magnitude(std::string_view text, int radix)
{
    // The sign is gone by now, so "-0x10" works and gives -16. A bare "0x" leaves no digits and is
    // a format error.
    if (radix == 16 && (text.starts_with("0x") || text.starts_with("0X")))
        text.remove_prefix(2);
    return Convert<std::uint64_t>(text, radix);
}

// Unlike `Convert`, reports an overflow as a format error too, so the 64-bit parsers never say
// "out of range".
std::uint64_t Digits(std::string_view text)
{
    std::uint64_t value = 0;
    const char* const end = text.data() + text.size();
    const auto [stopped, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || stopped != end)
        FailFormat();
    return value;
}
}

std::int32_t ParseLong(std::string_view text, int radix)
{
    CheckNotEmpty(text);
    text = WithoutLeadingBlanks(text);
    const bool negative = TakeSign(text);
    const std::uint64_t magnitude = Magnitude(text, radix);
    // The negative side reaches one further: 2147483648 passes with a minus and fails without.
    if (magnitude > std::uint64_t{std::numeric_limits<std::int32_t>::max()} + (negative ? 1 : 0))
        FailRange();
    const auto value = static_cast<std::int64_t>(magnitude);
    // Negated in 64 bits, where 2147483648 still fits as a positive number.
    return static_cast<std::int32_t>(negative ? -value : value);
}

std::uint32_t ParseULong(std::string_view text, int radix)
{
    CheckNotEmpty(text);
    text = WithoutLeadingBlanks(text);
    // A plus sign is taken off and accepted.
    if (TakeSign(text))
        FailFormat();
    const std::uint64_t magnitude = Magnitude(text, radix);
    if (magnitude > std::numeric_limits<std::uint32_t>::max())
        FailRange();
    return static_cast<std::uint32_t>(magnitude);
}

std::uint8_t ParseUInt8(std::string_view text, int radix)
{
    const std::uint32_t value = ParseULong(text, radix);
    if (value > std::numeric_limits<std::uint8_t>::max())
        FailRange();
    return static_cast<std::uint8_t>(value);
}

double ParseDouble(std::string_view text)
{
    CheckNotEmpty(text);
    text = WithoutLeadingBlanks(text);
    const bool negative = TakeSign(text);
    // For a `double`, `from_chars` accepts a minus itself; without this check "+-5" and "--5"
    // would pass.
    if (text.starts_with('-'))
        FailFormat();
    const double value = Convert<double>(text);
    // `from_chars` also reads "inf" and "nan", which are no values here.
    if (!std::isfinite(value))
        FailFormat();
    return negative ? -value : value;
}

std::int64_t ParseInt64(std::string_view text)
{
    // Trimmed before the check, so blanks alone count as empty here, while `ParseLong` calls them
    // a format error.
    text = Trimmed(text);
    CheckNotEmpty(text);
    const bool negative = TakeSign(text);
    const std::uint64_t magnitude = Digits(text);
    if (magnitude > std::uint64_t{std::numeric_limits<std::int64_t>::max()} + (negative ? 1 : 0))
        FailFormat();
    // Subtracting from 0 wraps without overflow, so even the magnitude 9223372036854775808 becomes
    // the smallest `int64_t`.
    return static_cast<std::int64_t>(negative ? 0 - magnitude : magnitude);
}

std::uint64_t ParseUInt64(std::string_view text)
{
    text = Trimmed(text);
    CheckNotEmpty(text);
    if (TakeSign(text))
        FailFormat();
    return Digits(text);
}

// Compares exactly, without trimming or folding case: " 1" and "True" throw.
bool TextToBool(std::string_view text)
{
    if (text == "1" || text == "true")
        return true;
    if (text.empty() || text == "0" || text == "false")
        return false;
    FailFormat();
}

// Stops at the first character that is no digit: "12px" gives 12. Too large a number gives the
// maximum, whatever its sign; "-1" wraps to 4294967295, which a cast to `int32_t` turns back into
// -1.
std::uint32_t ParseULongUnchecked(std::string_view text)
{
    text = WithoutLeadingBlanks(text);
    const bool negative = TakeSign(text);
    std::uint32_t value = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc::result_out_of_range)
        return std::numeric_limits<std::uint32_t>::max();
    return negative ? 0 - value : value;
}
