/*
 * Lays down in tables which parameters, methods and pictures the gauge's user interfaces show. The
 * way leads from userInterfaces over the menus of one interface to their entries, which name
 * parameters by id and methods by name. The online and offline interfaces share one set of menus,
 * and the gauge's own control has another. Whatever carries HasAlarm is shown only while the alarm
 * action in the store is not 0.
 */
#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Views/MenuDescription.h"
#include "Platform/Fdt/ControlProtocol.h"
#include "tests/SecondDtm/Parameters.h"

// What the windows show of the gauge.
namespace Gauge
{
using Kind = MenuEntry::Kind;

constexpr MenuEntry gaugeMenu[] = {
    {.id = pressure},
    {.id = pressure_unit},
    {.id = damping},
    {.id = alarm_action},
    {.id = last_service},
    {.id = location},
    {.id = overload_count, .readOnly = true},
    {.kind = Kind::Method, .text = "reset_overloads"},
};

constexpr MenuEntry alarmMenu[] = {{.id = lower_alarm}, {.id = upper_alarm}};

// The condition stands on the alarm menu itself, so the entries of alarmMenu need none. The ids 1
// and 4 do not meet the 2 and 3 of ownMenus.
constexpr MenuDescription menus[] = {
    {.level = 1, .id = 1, .title = "gauge_menu", .entries = gaugeMenu},
    {.level = 2, .id = 4, .title = "gauge_alarms", .entries = alarmMenu, .isShown = HasAlarm},
};

// The limits stand among other entries here, so each of them carries the condition itself.
constexpr MenuEntry measurementMenu[] = {
    {.kind = Kind::OwnControl, .id = pressure, .text = "GaugeDial"},
    {.id = pressure_unit},
    {.id = damping},
    {.id = alarm_action},
    {.id = lower_alarm, .isShown = HasAlarm},
    {.id = upper_alarm, .isShown = HasAlarm},
    {.kind = Kind::Method, .text = "check_alarm", .isShown = HasAlarm},
};

constexpr MenuEntry serviceMenu[] = {
    {.kind = Kind::Image, .text = "gauge_picture"}, {.id = location},
    {.kind = Kind::Method, .text = "set_location"}, {.id = last_service},
    {.id = overload_count, .readOnly = true},       {.kind = Kind::Method, .text = "reset_overloads"},
};

// Of the gauge's own control, which opens the second view itself.
constexpr MenuDescription ownMenus[] = {
    {.level = 1, .id = 2, .title = "gauge_menu", .entries = measurementMenu},
    {.level = 1, .id = 3, .title = "gauge_service", .entries = serviceMenu, .inNavigation = false, .name = "service"},
};

constexpr std::string_view ownUserInterface = "Gauge.UICtrl";

constexpr UserInterfaceDescription userInterfaces[] = {
    {.id = Fdt::onlineUserInterface, .menus = menus},
    {.id = Fdt::offlineUserInterface, .menus = menus},
    {.id = ownUserInterface, .menus = ownMenus},
};
}
