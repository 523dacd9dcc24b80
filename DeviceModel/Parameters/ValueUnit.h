#pragma once

#include <cstdint>
#include <optional>

// The unit in which the number of a value is meant.
struct ValueUnit
{
    std::uint32_t code = 0;    // of the HART standard
    bool isDifference = false; // such as a span: it has no part in the zero of a scale

    bool operator==(const ValueUnit&) const = default;
};

// False for "none" and "not used": the number stands for itself.
bool IsUnit(std::uint32_t code);

// The same quantity in another unit; empty when none is the same. Whether it is a difference says the new unit.
std::optional<double> Convert(double number, std::uint32_t from, const ValueUnit& to);
