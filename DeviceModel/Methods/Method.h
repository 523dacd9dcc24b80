#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"

#include <cstdint>
#include <span>
#include <string_view>

class CHARTBuiltInLibrary;

// One guided procedure of the device's description, such as a trim: a constant row, shared by all device models.
struct MethodDescription
{
    std::uint32_t id = 0;
    std::string_view name;
    // Keys of the language file; the help may be missing.
    std::string_view label;
    std::string_view help;
    void (*body)(CHARTBuiltInLibrary& method) = nullptr;
    // Numbers of one run, which its texts can show by their names.
    std::span<const ParameterDescription> localVariables = {};
    // Also keys. A button with a picture or a text of its own has the label beside it.
    std::string_view icon = {};
    std::string_view buttonText = {};
    // Whether the user first reads what it is for.
    bool hasStartScreen = true;
    // It tries values out: what it enters and reads does not become that of the device model.
    bool worksOnCopy = false;
};
using MethodTable = std::span<const MethodDescription>;
