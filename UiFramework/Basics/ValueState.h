#pragma once

#include <cstdint>
#include <string>

// How a value stands, worst last: a view has the state of its worst control.
enum class ValueState
{
    Normal,
    // Read from the device again and again.
    Refreshing,
    // Shows the instance data set, not the device.
    DataSetValue,
    Modified,
    Invalid,
    Unavailable
};

// How a view stands: the worst state of its controls, with the text of the first that has it.
struct ViewSummarizedInfo
{
    ValueState state = ValueState::Normal;
    std::uint32_t viewId = 0;
    std::string text = {};
};
