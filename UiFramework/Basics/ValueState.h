#pragma once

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
