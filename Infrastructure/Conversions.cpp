/*
 * Converts texts to numbers, flags and bytes and back, and throws on text it cannot take. The
 * number functions share Parse, where the target type sets the range: "256" suits
 * to_unsigned_short but not to_unsigned_char.
 */
#include "Infrastructure/Conversions.h"

#include "Platform/Text/Text.h"

#include <charconv>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <stdexcept>

namespace
{
[[noreturn]] void ThrowInvalidFormat()
{
    throw std::runtime_error("Input format is not valid");
}

// White space and a plus sign may stand in front, nothing behind.
template <class Number>
Number Parse(std::string_view text)
{
    if (text.empty())
        throw std::invalid_argument("Input is empty");
    // std::from_chars accepts neither leading white space nor a plus sign itself.
    text = Text::NumberPart(text);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Tested before the range, so a number that is too long and has a letter behind it counts as a
    // format error. A minus sign ends here too for unsigned types.
    if (error == std::errc::invalid_argument || end != text.data() + text.size())
        ThrowInvalidFormat();
    if (error == std::errc::result_out_of_range)
        throw std::runtime_error("Value is out of range");
    return number;
}
}

std::int32_t CConversions::to_long(std::string_view text)
{
    return Parse<std::int32_t>(text);
}

std::uint32_t CConversions::to_unsigned_long(std::string_view text)
{
    return Parse<std::uint32_t>(text);
}

std::uint16_t CConversions::to_unsigned_short(std::string_view text)
{
    return Parse<std::uint16_t>(text);
}

std::uint8_t CConversions::to_unsigned_char(std::string_view text)
{
    return Parse<std::uint8_t>(text);
}

// std::from_chars reads "nan", "inf" and "infinity" in either case, and each contains an n.
double CConversions::to_double(std::string_view text)
{
    // Neither "nan" nor "inf".
    if (text.find_first_of("nN") != std::string_view::npos)
        ThrowInvalidFormat();
    return Parse<double>(text);
}

bool CConversions::to_bool(std::string_view text)
{
    if (text == "1" || text == "true")
        return true;
    // Unlike the number functions, this one accepts an empty text.
    if (text.empty() || text == "0" || text == "false")
        return false;
    ThrowInvalidFormat();
}

std::vector<std::uint8_t> CConversions::to_byte_array(std::string_view text)
{
    if (text.size() % 2 != 0)
        throw std::invalid_argument("Invalid argument at CConversions::to_byte_array");
    std::vector<std::uint8_t> bytes;
    for (std::size_t index = 0; index < text.size(); index += 2)
    {
        std::uint8_t byte = 0;
        const char* const end = text.data() + index + 2;
        // Both characters must be used up: "1G" stops after the 1 and throws, while "0AFF" gives
        // 0x0A and 0xFF.
        if (std::from_chars(text.data() + index, end, byte, 16).ptr != end)
            ThrowInvalidFormat();
        bytes.push_back(byte);
    }
    return bytes;
}

std::string CConversions::to_string(double value)
{
    // A double needs 17 significant digits to be read back unchanged.
    return fmt::format("{:.18g}", value);
}

std::string CConversions::to_hex_string(std::span<const std::uint8_t> bytes)
{
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}
