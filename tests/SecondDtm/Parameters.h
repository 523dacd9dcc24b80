/*
 * Defines the gauge's parameters as a table of descriptions, with the ids, value lists,
 * conversions and checks that the table refers to. CreateParameters turns the table into live
 * parameters in a store. The functions here read such a store through the ids, so they need one in
 * which the gauge's parameters have been created.
 */
#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"

#include <cmath>

class CLookupService;

// What the pressure gauge has beside the parameters of every HART device.
namespace Gauge
{
// Counted on from 100, so location is 109. A new id in the middle shifts all that follow; one at
// the end leaves the others as they are.
enum Id : std::uint32_t
{
    pressure = 100,
    pressure_unit,
    damping,
    lower_alarm,
    upper_alarm,
    alarm_action,
    clear_overloads,
    overload_count,
    last_service,
    location,
};

// As HART numbers them.
constexpr EnumEntry units[] = {{7, "bar"}, {8, "mbar"}, {12, "kPa"}};
// The numbers matter beyond the texts: HasAlarm takes 0 for no alarm, and CalmHorn looks for 2.
constexpr EnumEntry alarmActions[] = {{0, "alarm_none"}, {1, "alarm_lamp"}, {2, "alarm_horn"}};

// The gauge counts the damping in powers of two, from a tenth of a second on.
constexpr NumericRange dampingRange[] = {{0, 9}};
// Step 0 is 0.1 s, step 3 is 0.8 s and step 9 is 51.2 s. On the way back, 0.8 s gives log2(8) = 3.
// The range above counts in steps, not in seconds.
constexpr ValueConverter dampingSteps{.toEngineering = [](double step) { return std::exp2(step) / 10; },
                                      .toStored = [](double seconds) { return std::log2(seconds * 10); }};

// Gives the key of a text, not the text itself, and an empty one when the limits are in order.
// Equal limits count as crossed, and so does a limit that is not a number, since the comparison is
// then false.
inline std::string_view CheckLimits(const CVirtualMemory& store)
{
    const auto get = [&](Id id) { return store.GetPrimitiveParameter(id).GetValueWrapper().GetDouble(); };
    return get(lower_alarm) < get(upper_alarm) ? "" : "limits_crossed";
}

// Menus and the dial's description both ask this, so they agree on when the limits matter.
inline bool HasAlarm(const CVirtualMemory& store)
{
    return store.GetPrimitiveParameter(alarm_action).GetValueWrapper().GetUInt32() != 0;
}

// What the gauge's own control shows and checks beyond the value.
void DescribePressure(const CPrimitiveParameter& pressure, const Xml::Node& controlData);
void DescribeLocation(const CPrimitiveParameter& location, const Xml::Node& controlData);

// Defaults are given as the user sees them: the damping's 0.8 is in seconds and is stored as step
// 3. Both limits carry the same check, as either edit can cross or uncross them. clear_overloads
// has no label and no handling, since it only serves the method that sends it. The pressure,
// clear_overloads and overload_count are missing from transferred below, so a new parameter that
// uploads and downloads should carry has to be entered there too.
constexpr ParameterDescription parameters[] = {
    {.id = pressure,
     .name = "pressure",
     .type = DataType::Float,
     .label = "_Label",
     .displayFormat = "%.2f",
     .handling = Handling::ReadOnly,
     .dynamic = true,
     .describe = DescribePressure},
    {.id = pressure_unit, .name = "pressure_unit", .type = DataType::Enum8, .label = "_Label", .entries = units},
    {.id = damping,
     .name = "damping",
     .type = DataType::UInt8,
     .label = "_Label",
     .unit = "seconds",
     .displayFormat = "%.1f",
     .ranges = dampingRange,
     .converter = &dampingSteps,
     .defaultValue = 0.8},
    {.id = lower_alarm,
     .name = "lower_alarm",
     .type = DataType::Float,
     .label = "_Label",
     .displayFormat = "%.2f",
     .check = CheckLimits},
    {.id = upper_alarm,
     .name = "upper_alarm",
     .type = DataType::Float,
     .label = "_Label",
     .displayFormat = "%.2f",
     .defaultValue = 10,
     .check = CheckLimits},
    {.id = alarm_action,
     .name = "alarm_action",
     .type = DataType::Enum8,
     .label = "_Label",
     .entries = alarmActions,
     .style = EnumStyle::OptionButtons,
     .optionsEachLine = 3},
    {.id = clear_overloads, .name = "clear_overloads", .type = DataType::UInt8, .handling = Handling::None},
    {.id = overload_count,
     .name = "overload_count",
     .type = DataType::UInt16,
     .label = "_Label",
     .handling = Handling::ReadOnly},
    {.id = last_service, .name = "last_service", .type = DataType::Date, .label = "_Label"},
    {.id = location,
     .name = "location",
     .type = DataType::PackedAscii,
     .length = 16,
     .label = "_Label",
     .describe = DescribeLocation},
};

// With what they have to do with each other.
void CreateParameters(CVirtualMemory& store, CLookupService* names);

// What an upload reads and a download writes.
constexpr std::uint32_t transferred[] = {pressure_unit, damping,      lower_alarm, upper_alarm,
                                         alarm_action,  last_service, location};
}
