#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Strict conversions of the texts that controls and core exchange. The whole text must be the value, only blanks may
// stand before it. A misfit throws `std::invalid_argument` ("Input is empty") or `std::runtime_error` ("Input format is
// not valid", "Value is out of range").
std::int32_t ParseLong(std::string_view text, int radix = 10);
// Refuses a minus sign.
std::uint32_t ParseULong(std::string_view text, int radix = 10);
std::uint8_t ParseUInt8(std::string_view text, int radix = 10);
// Finite, with a decimal point, whatever the desktop's language.
double ParseDouble(std::string_view text);
// Blanks on both sides are allowed.
std::int64_t ParseInt64(std::string_view text);
std::uint64_t ParseUInt64(std::string_view text);
// "1" and "true", "0", "false" and the empty text.
bool TextToBool(std::string_view text);

// The leading digits of an id or a measure in a layout; 0 without any.
std::uint32_t ParseULongUnchecked(std::string_view text);
