#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// One value of an enumeration, or one bit of a bit enumeration, with the keys of its texts.
// A key that begins with "_" continues the parameter's name, and "#" in such a key stands for the value:
// "_#_EnumDescr" is "time_set_1_EnumDescr" for value 1 of `time_set`. So parameters of one kind share one list.
struct EnumEntry
{
    std::uint32_t value;
    std::string_view description;
    std::string_view help = {};
    std::uint8_t status = 0; // how grave a set bit is, as the user interface names it
};

// Lists are constant tables that outlive every parameter: a parameter refers to its list and replaces it as a whole.
using EnumEntries = std::span<const EnumEntry>;
