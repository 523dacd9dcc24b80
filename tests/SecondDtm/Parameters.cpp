/*
 * Builds the gauge's parameters from their table and ties together those that depend on each
 * other. The unit is linked with the three pressures, and the alarm action gets a corrector for
 * the damping. The two describing functions add to a control's data what the gauge's own dial and
 * location check need.
 */
#include "tests/SecondDtm/Parameters.h"

#include "DeviceModel/Descriptions/UILayoutDescription.h"
#include "DeviceModel/Parameters/ParameterFactory.h"

#include <algorithm>

namespace
{
// After an edit: a horn that sounds at every knock is switched off by somebody.
void CalmHorn(CVirtualMemory& store)
{
    constexpr std::uint32_t horn = 2;
    constexpr std::uint32_t calmStep = 3;
    CValueWrapper& step = store.GetPrimitiveParameter(Gauge::damping).GetValueWrapper();
    // Works with stored steps, not seconds: step 0 (0.1 s) becomes 3 (0.8 s), while step 5 (3.2 s)
    // stays.
    if (store.GetPrimitiveParameter(Gauge::alarm_action).GetValueWrapper().GetUInt32() == horn)
        step.SetUInt32(std::max(step.GetUInt32(), calmStep));
}
}

void Gauge::CreateParameters(CVirtualMemory& store, CLookupService* names)
{
    CParameterFactory factory(store, names);
    // All have to exist before the lookups below, which link them by id.
    for (const ParameterDescription& description : parameters)
        factory.Create(description);
    CPrimitiveParameter& unit = store.GetPrimitiveParameter(pressure_unit);
    for (const std::uint32_t id : {pressure, lower_alarm, upper_alarm})
    {
        CPrimitiveParameter& value = store.GetPrimitiveParameter(id);
        value.SetUnitParameter(&unit);
        // The link goes both ways: the value knows its unit, and the unit knows which values hang
        // on it.
        unit.AddDependentParameter(value);
    }
    // Decides what the views show.
    store.GetPrimitiveParameter(alarm_action).AddUpdater([](CVirtualMemory&) {});

    store.GetPrimitiveParameter(alarm_action).AddCorrector(CalmHorn);
}

void Gauge::DescribePressure(const CPrimitiveParameter& pressure, const Xml::Node& controlData)
{
    const CVirtualMemory& store = pressure.GetStore();
    const auto get = [&](Id id) { return store.GetPrimitiveParameter(id).GetEngineeringValue(); };
    // The same pressure in each unit: 16 bar, 16000 mbar or 1600 kPa. Whatever is neither 7 nor 8
    // gets the last one.
    const std::string fullScale = get(pressure_unit) == "7" ? "16" : get(pressure_unit) == "8" ? "16000" : "1600";
    // Without an alarm the limits are put on the two ends of the scale, which leaves the dial no
    // red part to draw.
    controlData.SetAttribute("fullScale", fullScale)
        .SetAttribute("lowerAlarm", HasAlarm(store) ? get(lower_alarm) : "0")
        .SetAttribute("upperAlarm", HasAlarm(store) ? get(upper_alarm) : fullScale);
}

void Gauge::DescribeLocation(const CPrimitiveParameter&, const Xml::Node& controlData)
{
    // The edit model's CreateValidator looks for this very name, so the two have to change
    // together.
    CSharedUITags::AddValidator(controlData, "gaugeLocation");
}
