/*
 * Numbers are converted between units through a table that gives each unit code a quantity, a
 * factor and a zero. Convert takes a number back to the first unit of its quantity and from there
 * to the target, so two codes can be converted only when both are in the table under one quantity.
 * Codes that stand for no unit leave the number as it is.
 */
#include "DeviceModel/Parameters/ValueUnit.h"

#include <algorithm>
#include <iterator>

namespace
{
enum class Quantity : std::uint8_t
{
    None, // the number stands for itself
    Temperature,
    Voltage,
    Resistance,
    Pressure,
};

// number = factor * (quantity in its first unit) + zero
struct Scale
{
    std::uint32_t code;
    Quantity quantity;
    double factor = 1;
    double zero = 0;
};

constexpr Scale scales[] = {
    {0, Quantity::None}, // nobody has chosen one
    {250, Quantity::None},
    {251, Quantity::None},

    {32, Quantity::Temperature}, // degrees Celsius
    {33, Quantity::Temperature, 1.8, 32},
    {34, Quantity::Temperature, 1.8, 491.67},
    {35, Quantity::Temperature, 1, 273.15},

    {36, Quantity::Voltage}, // millivolts
    {58, Quantity::Voltage, 0.001},

    {37, Quantity::Resistance}, // ohms
    {163, Quantity::Resistance, 0.001},

    {7, Quantity::Pressure}, // bar
    {8, Quantity::Pressure, 1000},
    {11, Quantity::Pressure, 1e5},
    {12, Quantity::Pressure, 100},
};

const Scale* FindScale(std::uint32_t code)
{
    const auto* const found = std::ranges::find(scales, code, &Scale::code);
    return found == std::end(scales) ? nullptr : found;
}
}

bool IsUnit(std::uint32_t code)
{
    // A code missing from the table counts as a unit, so Convert gives nothing for it unless both
    // codes are equal.
    const Scale* const scale = FindScale(code);
    return !scale || scale->quantity != Quantity::None;
}

std::optional<double> Convert(double number, std::uint32_t from, const ValueUnit& to)
{
    if (from == to.code)
        return number;
    if (!IsUnit(from) || !IsUnit(to.code))
        return number;
    const Scale* const source = FindScale(from);
    const Scale* const target = FindScale(to.code);
    if (!source || !target || source->quantity != target->quantity)
        return std::nullopt;
    // A difference uses the factors alone: 10 from code 32 to 33 becomes 18, while a plain value
    // of 10 becomes 10 * 1.8 + 32 = 50.
    if (to.isDifference)
        return number / source->factor * target->factor;
    return (number - source->zero) / source->factor * target->factor + target->zero;
}
