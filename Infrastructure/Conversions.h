#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Texts of documents and settings as values, and back. A bad text throws a standard exception that says what is wrong
// with it; for a text that may be bad, use the parsing functions of Platform/Text.
namespace CConversions
{
std::int32_t to_long(std::string_view text);
std::uint32_t to_unsigned_long(std::string_view text);
std::uint16_t to_unsigned_short(std::string_view text);
std::uint8_t to_unsigned_char(std::string_view text);
double to_double(std::string_view text);
// "1", "true", "0", "false"; an empty text is false.
bool to_bool(std::string_view text);
// Two hexadecimal digits a byte, without separators.
std::vector<std::uint8_t> to_byte_array(std::string_view text);

// Up to 18 digits, so that the value survives the way back.
std::string to_string(double value);
// Two upper-case digits a byte.
std::string to_hex_string(std::span<const std::uint8_t> bytes);
}
