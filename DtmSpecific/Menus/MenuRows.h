#pragma once

#include "DeviceModel/Views/MenuDescription.h"
#include "DtmSpecific/ParameterIds.h"

// How the lines of the menus are written.
namespace MenuRows
{
using namespace Parameter;

constexpr MenuEntry Caption(std::string_view textKey)
{
    return {.kind = MenuEntry::Kind::Caption, .text = textKey};
}

constexpr MenuEntry Method(std::string_view name)
{
    return {.kind = MenuEntry::Kind::Method, .text = name};
}

constexpr MenuEntry Editable(std::uint32_t parameterId)
{
    return {.id = parameterId};
}

constexpr MenuEntry ReadOnly(std::uint32_t parameterId)
{
    return {.id = parameterId, .readOnly = true};
}

// The device's four variables; which of its measurements each one is, is a setting of the device.
enum class Variable
{
    primary,
    secondary,
    tertiary,
    quaternary
};

constexpr MenuEntry EditableOf(Variable variable, Member::Id member)
{
    return {.kind = MenuEntry::Kind::IndexedParameter,
            .id = IndexArray::dynamic_variables,
            .path = {static_cast<std::int32_t>(variable), Member::deviceVariables, member}};
}

constexpr MenuEntry ReadOnlyOf(Variable variable, Member::Id member)
{
    MenuEntry entry = EditableOf(variable, member);
    entry.readOnly = true;
    return entry;
}
}
