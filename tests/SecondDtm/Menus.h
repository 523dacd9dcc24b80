#pragma once

#include "DeviceModel/Views/MenuDescription.h"
#include "Platform/Fdt/ControlProtocol.h"
#include "tests/SecondDtm/Parameters.h"

// What the windows show of the gauge.
namespace Gauge
{
constexpr MenuEntry gaugeMenu[] = {
    {.id = pressure},
    {.id = pressure_unit},
    {.id = damping},
    {.id = lower_alarm},
    {.id = upper_alarm},
    {.id = alarm_action},
    {.id = last_service},
    {.id = location},
    {.id = overload_count, .readOnly = true},
    {.kind = MenuEntry::Kind::Method, .text = "reset_overloads"},
};

constexpr MenuDescription menus[] = {
    {.level = 1, .id = 1, .title = "gauge_menu", .entries = gaugeMenu},
};

constexpr UserInterfaceDescription userInterfaces[] = {
    {.id = Fdt::onlineUserInterface, .menus = menus},
    {.id = Fdt::offlineUserInterface, .menus = menus},
};
}
