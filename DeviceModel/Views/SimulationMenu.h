#pragma once

#include "DeviceModel/Views/MenuDescription.h"

// The menu of the simulation control, a test aid: values are set as if they came from the device.
namespace SimulationMenu
{
// Parameters of the test store.
constexpr std::uint32_t allParameters = 1U << 28;
constexpr std::uint32_t valueOfParameter = allParameters + 1;
constexpr std::uint32_t parametersWithUpdaters = 1U << 29;
constexpr std::uint32_t valueWithUpdaters = parametersWithUpdaters + 1;

constexpr MenuEntry entries[] = {
    {.id = allParameters},          {.id = valueOfParameter},  {.kind = MenuEntry::Kind::Caption},
    {.id = parametersWithUpdaters}, {.id = valueWithUpdaters},
};

constexpr MenuDescription menus[] = {
    {.level = 1, .id = 7778, .title = "MENU_ID_SIMULATE_PARAMETER_SET_FROM_COMMUNICATION", .entries = entries},
};
}
