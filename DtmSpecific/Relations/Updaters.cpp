/*
 * Keeps the lists of possible values, the units and the values themselves consistent when a probe
 * type, the model or the primary variable changes. An updater sets what a parameter may be, and
 * the corrector of the same name then replaces values that no longer fit. The corrector reads the
 * lists that the updater has set, so the updater has to run first. The tests at the end tell
 * whether a number is at present a difference, which decides how it is converted to another unit.
 */
#include "DtmSpecific/Relations/Updaters.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DtmSpecific/Parameters/DeviceTypes.h"

namespace
{
using namespace ParameterTable;

constexpr std::uint32_t deviceVariableCount = 5;

constexpr EnumEntry noProbe{251, "none"};

// What sensor 2 offers for each probe type of sensor 1.
constexpr EnumEntry secondProbeTypes[][2] = {
    {{1, "ohms"}, noProbe},
    {{2, "_#_enumDescr1"}, noProbe},
    {{11, "_#_enumDescr4"}, noProbe},
    {{12, "_#_enumDescr5"}, noProbe},
    {{13, "_#_enumDescr6"}, noProbe},
    {{14, "_#_enumDescr7"}, noProbe},
    {{15, "_#_enumDescr8"}, noProbe},
    {{71, "_#_enumDescr9"}, noProbe},
    {{72, "_#_enumDescr10"}, noProbe},
    {{73, "_33_enumDescr11"}, noProbe},
    {{74, "_44_enumDescr12"}, noProbe},
    {{128, "_#_enumDescr2"}, noProbe},
    {{129, "millivolts"}, noProbe},
    {{130, "_#_enumDescr3"}, noProbe},
    {{131, "_#_enumDescr13"}, noProbe},
    {{132, "_#_enumDescr25"}, noProbe},
    {{133, "_#_enumDescr24"}, noProbe},
    {{134, "_#_enumDescr14"}, noProbe},
    {{136, "_#_enumDescr15"}, noProbe},
    {{137, "_#_enumDescr16"}, noProbe},
    {{138, "_#_enumDescr19"}, noProbe},
    {{139, "_#_enumDescr20"}, noProbe},
    {{140, "_#_enumDescr21"}, noProbe},
    {{141, "_#_enumDescr22"}, noProbe},
    {{142, "_#_enumDescr17"}, noProbe},
    {{143, "_#_enumDescr23"}, noProbe},
    {{148, "_#_enumDescr18"}, noProbe},
    {{240, "special_rtd"}, noProbe},
    {{241, "special_t_c"}, noProbe},
};

// The order matters in these three lists: Corrector_dv0ProbeType takes the first entry as the
// substitute, so here an impossible unit becomes 32.
constexpr EnumEntry temperatureUnits[] = {{32, "degC"}, {33, "degF"}, {34, "degR"}, {35, "Kelvin"}};
constexpr EnumEntry resistanceUnits[] = {{37, "Ohm"}, {163, "kOhm"}};
constexpr EnumEntry voltageUnits[] = {{36, "mV"}, {58, "v"}};

// The variables that are measured with the sensors, or calculated from them.
constexpr Id sensorUnits[] = {dv0Units, dv1Units, dv3Units, dv4Units};

// The lists that differ between the models.
struct ModelList
{
    Id parameter;
    EnumEntries for4927;
    EnumEntries for3719;
    bool isCorrected = false; // a value that the other model lacks gives way to the first of the list
};

// Lacks 1 and 240, which the other model has. A cold junction type of 240 therefore becomes 2, the
// first entry, when the model changes to 3719.
constexpr EnumEntry cjcTypesOf3719[] = {{2, "_2_3719_EnumDescr"}, {3, ownText}};

constexpr ModelList modelLists[] = {
    {device_type, ownValues<model4927>, ownValues<model3719>, true},
    {Tolvane_model_code, ownModelCodes<model4927>, ownModelCodes<model3719>},
    {dv0CjcType, ownValues<1, 2, 240, 3>, cjcTypesOf3719, true},
    {dv1CjcType, ownValues<1, 2, 240, 3>, cjcTypesOf3719, true},
    {device_type_code, deviceTypesWith<model4927>, deviceTypesWith<model3719>},
};

CEnumParameter& GetEnum(const CVirtualMemory& store, Id id)
{
    // The cast to a reference throws std::bad_cast if the id belongs to a parameter that is not an
    // enumeration.
    return dynamic_cast<CEnumParameter&>(store.GetPrimitiveParameter(id));
}

// A value that is not possible any more gives way to another one, and returns as soon as it is possible again.
void KeepPossible(CVirtualMemory& store, Id id, std::uint32_t substitute)
{
    CEnumParameter& parameter = GetEnum(store, id);
    // An empty list means that nothing is known to be possible, so the value stays as it is. This
    // happens to dv1ProbeType when the type of sensor 1 is not in secondProbeTypes.
    if (parameter.GetPossibleValues().empty())
        return;
    // The origin is tested, not the present value: a substitute already in place would pass, and
    // the former value would never come back. With dv1ProbeType at 1, a change of sensor 1 from 1
    // to 2 allows {2, 251} and gives 251; back at 1, the list is {1, 251} and the 1 returns.
    const CVirtualMemory::Origin origin = store.GetOrigin(parameter);
    const bool isPossible = parameter.IsPossibleValue(static_cast<std::uint32_t>(origin.number));
    store.Follow(parameter, isPossible ? origin.number : substitute, origin);
}

// Any, as long as the probe type is not known.
EnumEntries GetSensorUnits(const CVirtualMemory& store)
{
    const CEnumParameter& probeType = GetEnum(store, dv0ProbeType);
    // Offline there is nothing to wait for. Online, the value counts only after it has arrived at
    // least once.
    const bool isRead = !store.IsOnline() || probeType.GetArrival() > 0;
    if (!isRead || !probeType.IsPossibleValue(probeType.GetValue()))
        return GetEnum(store, dv0Units).GetDescription().entries;
    switch (probeType.GetValue())
    {
    case 1:
    case 2:
        return resistanceUnits;
    case 128:
    case 129:
    case 130:
        return voltageUnits;
    // Takes in the special types 240 and 241 too.
    default:
        return temperatureUnits;
    }
}
}

void Updater_dv0ProbeType(CVirtualMemory& store)
{
    const std::uint32_t probeType = GetEnum(store, dv0ProbeType).GetValue();
    // Compares with the first entry of each row, which is the type of sensor 1 itself. A type
    // without a row, such as 251, gives an empty list.
    const auto* const offered =
        std::ranges::find(secondProbeTypes, probeType, [](const auto& entries) { return entries[0].value; });
    GetEnum(store, dv1ProbeType)
        .SetPossibleValues(offered == std::end(secondProbeTypes) ? EnumEntries() : EnumEntries(*offered));
    const EnumEntries units = GetSensorUnits(store);
    for (const Id unit : sensorUnits)
        GetEnum(store, unit).SetPossibleValues(units);
    GetEnum(store, dv2Units).SetPossibleValues(temperatureUnits); // of the electronics
}

void Corrector_dv0ProbeType(CVirtualMemory& store)
{
    KeepPossible(store, dv1ProbeType, noProbe.value);
    // The same function has supplied the list in the updater, so the substitute is one of the
    // possible units: 37 for probe type 1, 36 for 129.
    const std::uint32_t substitute = GetSensorUnits(store).front().value;
    for (const Id unit : sensorUnits)
        KeepPossible(store, unit, substitute);
}

void Updater_DTMDeviceType(CVirtualMemory& store)
{
    const bool is4927 = GetEnum(store, var_DTMDeviceType).GetValue() == 4927;
    // Any number other than 4927 gets the lists of the 3719.
    for (const ModelList& list : modelLists)
        GetEnum(store, list.parameter).SetPossibleValues(is4927 ? list.for4927 : list.for3719);
}

void Corrector_DTMDeviceType(CVirtualMemory& store)
{
    // The model code and the device type code are left out: their lists change, but a value that
    // is missing from the new one stays.
    for (const ModelList& list : modelLists)
        if (list.isCorrected)
            KeepPossible(store, list.parameter, GetEnum(store, list.parameter).GetPossibleValues().front().value);
}

void Updater_primary_variable_code(CVirtualMemory& store)
{
    const std::uint32_t primary = store.GetPrimitiveParameter(primary_variable_code).GetValueWrapper().GetUInt32();
    // Needs the ids of dv0Units to dv4Units to be consecutive: code 2 gives dv2Units. For a code
    // from 5 on the range has no unit parameter.
    CPrimitiveParameter* const unit =
        primary < deviceVariableCount ? &store.GetPrimitiveParameter(dv0Units + primary) : nullptr;
    for (const Id value : {upperRange_value, lowerRange_value})
        store.GetPrimitiveParameter(value).SetUnitParameter(unit);
}

namespace
{
constexpr std::uint32_t differenceVariable = 4;

bool Has(const CVirtualMemory& store, Id id, std::uint32_t value)
{
    return store.GetPrimitiveParameter(id).GetValueWrapper().GetUInt32() == value;
}

// The level is a distance from the last value sent, or one that the watched variable must pass.
bool IsTriggerDifference(const CVirtualMemory& store, Id triggerMode, Id command, Id firstVariable)
{
    constexpr std::uint32_t window = 1;
    // With these two commands the message names its own variables, and the first of them decides.
    // With any other command the primary variable does.
    const bool namesVariables = Has(store, command, 9) || Has(store, command, 33);
    return Has(store, triggerMode, window) ||
           Has(store, namesVariables ? firstVariable : primary_variable_code, differenceVariable);
}
}

bool IsRangeDifference(const CVirtualMemory& store)
{
    return Has(store, primary_variable_code, differenceVariable);
}

bool IsTriggerDifference0(const CVirtualMemory& store)
{
    // Each message brings its own mode, command and first variable. The three wrappers exist
    // because a test in unitRelations receives nothing but the store.
    return IsTriggerDifference(store, burst_message_trigger_mode_0, burst_command_number_0, burst_variable_code_00);
}

bool IsTriggerDifference1(const CVirtualMemory& store)
{
    return IsTriggerDifference(store, burst_message_trigger_mode_1, burst_command_number_1, burst_variable_code_10);
}

bool IsTriggerDifference2(const CVirtualMemory& store)
{
    return IsTriggerDifference(store, burst_message_trigger_mode_2, burst_command_number_2, burst_variable_code_20);
}
