/*
 * Leads the user through a sensor configuration and writes it to the device. The answers are kept
 * in parameters, which later questions consult and the commands at the end send, so the order is:
 * read the present values, ask everything, then write. A table pairs each command with the device
 * variable it is for. Two small methods at the end only adjust probe types and wire counts that
 * depend on other parameters.
 */
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/Steps.h"
#include "Platform/System/AtEnd.h"

#include <span>

namespace MethodBody
{
namespace
{
constexpr std::uint8_t noSensor = 251;
constexpr std::uint8_t celsius = 32;
constexpr std::uint8_t millivolt = 36;
constexpr std::uint8_t ohm = 37;

// Positions in the first question. Thermocouple must stay last, because the check of the choice
// uses it as the upper limit.
enum InputType
{
    Resistance,
    Voltage,
    Thermometer11To15,
    Thermometer71To74,
    Thermocouple
};

// The codes behind the options of a question, in the order of its text.
constexpr std::uint8_t thermometers11To15[] = {11, 12, 13, 14, 15};
constexpr std::uint8_t thermometers71To74[] = {71, 72, 73, 74};
// Not in ascending order: the sixth option, position 5, stands for 148, and the seventh for 138.
constexpr std::uint8_t thermocouples[] = {131, 134, 136, 137, 142, 148, 138, 139, 140, 141, 143, 133, 132};
constexpr std::uint8_t wires[] = {2, 3, 4};
constexpr std::uint8_t units[] = {32, 33, 35, 34};

enum ColdJunction : std::uint8_t
{
    Measured1 = 1,
    Measured2 = 2,
    FixedTemperature = 3,
    Type240 = 240
};
// The two device types offer different lists: position 0 means 1 here and 2 in the list below.
constexpr std::uint8_t coldJunctionsOf4927[] = {Measured1, Measured2, Type240, FixedTemperature};
constexpr std::uint8_t coldJunctionsOf3719[] = {Measured2, FixedTemperature};

std::uint8_t Ask(CHARTBuiltInLibrary& method, std::string_view key, std::string_view optionsKey,
                 std::span<const std::uint8_t> codes)
{
    const std::uint32_t choice = method.SelectFromList(key, optionsKey);
    // A position beyond the table ends the method. Abort does not return, so the 0 only gives the
    // expression a value.
    return choice < codes.size() ? codes[choice] : (method.Abort(), 0);
}

std::uint8_t AskProbeType(CHARTBuiltInLibrary& method, InputType input)
{
    // Resistance and voltage have a single code each and need no further question. The default is
    // the thermocouple, as the caller has already turned away larger choices.
    switch (input)
    {
    case Resistance:
        return 1;
    case Voltage:
        return 129;
    case Thermometer11To15:
        return Ask(method, "enter_sensor_configuration_3", "enter_sensor_configuration_4", thermometers11To15);
    case Thermometer71To74:
        return Ask(method, "enter_sensor_configuration_5", "enter_sensor_configuration_6", thermometers71To74);
    default:
        return Ask(method, "enter_sensor_configuration_7", "enter_sensor_configuration_8", thermocouples);
    }
}

void AskUnit(CHARTBuiltInLibrary& method, InputType input)
{
    if (input == Resistance || input == Voltage)
    {
        // Only a preset that suits the input; the user can still change it in the entry that
        // follows.
        method.ValueAssign(dv0Units, input == Resistance ? ohm : millivolt);
        method.GetDevVarValue("enter_sensor_configuration_13", dv0Units);
    }
    else
    {
        method.ValueAssign(dv0Units,
                           Ask(method, "enter_sensor_configuration_11", "enter_sensor_configuration_12", units));
    }
    // The second sensor shares the unit, which is later written for it by a command of its own.
    method.ValueAssign(dv1Units, method.GetValue(dv0Units));
}

// A value that does not apply becomes 0, which replaces whatever the earlier read brought from the
// device. Without this, an old cable resistance would be sent along with the new sensor.
void AskValueIf(CHARTBuiltInLibrary& method, bool isNeeded, std::string_view key, Id parameter)
{
    if (isNeeded)
        method.GetDevVarValue(key, parameter);
    else
        method.ValueAssign(parameter, 0);
}

void AskColdJunction(CHARTBuiltInLibrary& method, InputType input)
{
    const bool is4927 = method.GetValue(var_DTMDeviceType) == 4927;
    std::uint8_t type = is4927 ? Measured1 : Measured2; // not used, but the device must know it
    if (input == Thermocouple)
    {
        type = is4927
                   ? Ask(method, "enter_sensor_configuration_15", "enter_sensor_configuration_16", coldJunctionsOf4927)
                   : Ask(method, "enter_sensor_configuration_16_3719", "enter_sensor_configuration_16_3719_choices",
                         coldJunctionsOf3719);
    }
    method.ValueAssign(dv0CjcType, type);
    // What is not used is sent all the same and must be possible: 0 in degrees Celsius.
    if (type != FixedTemperature)
        method.ValueAssign(dv0ManualCjcTempUnit, celsius);
    AskValueIf(method, type == FixedTemperature, "enter_sensor_configuration_17", dv0ManualCjcTemperature);
    // Asked only for a thermocouple with type 1 or 2; with type 3 or 240 the resistance becomes 0.
    AskValueIf(method, input == Thermocouple && (type == Measured1 || type == Measured2),
               "enter_sensor_configuration_18", dv2CableResValue);
}

// Needs the probe type and the number of wires of the first sensor, so it must come after both
// have been assigned.
void AskSecondSensor(CHARTBuiltInLibrary& method, InputType input)
{
    // Four wires leave no terminal for it.
    const std::uint8_t probeTypes[] = {static_cast<std::uint8_t>(method.GetValue(dv0ProbeType)), noSensor};
    // The second sensor is either of the same type as the first or absent. With type 12 and 3
    // wires, option 0 gives 12 and option 1 gives 251; with 4 wires it is 251 without a question.
    const std::uint8_t probeType =
        method.GetValue(dv0NumberOfWires) < 4
            ? Ask(method, "enter_sensor_configuration_19", "enter_sensor_configuration_20", probeTypes)
            : noSensor;
    method.ValueAssign(dv1ProbeType, probeType);
    AskValueIf(method, probeType != noSensor && input != Voltage && input != Thermocouple,
               "enter_sensor_configuration_21", dv1CableResValue);
}

// The variable goes into device_variable_code before the command is sent.
struct ConfigurationCommand
{
    std::int32_t variable;
    std::int32_t command;
};

// A half-written configuration can measure wrongly, so the user hears of it before the loop goes back to automatic.
void WriteConfiguration(CHARTBuiltInLibrary& method, std::span<const ConfigurationCommand> commands)
{
    // Stays false while no command has had an outcome; an end at that point needs no message about
    // a partial configuration.
    bool hasBegun = false;
    try
    {
        for (const auto& [variable, command] : commands)
        {
            method.ValueAssign(device_variable_code, variable);
            // Set up before the command so that it notes the outcome even when sending ends in an
            // exception, and does so before the handler below looks at the flag. The |= keeps what
            // an earlier command has set.
            const System::AtEnd remember([&] { hasBegun |= method.GetOutcome() != Outcome::NotDone; });
            // The first refusal stops the sequence. Its status has been shown already, so no
            // second message is needed.
            if (!ConfigureAndShow(method, command).IsDone())
                AbortAsFailed(method);
        }
    }
    catch (...)
    {
        if (hasBegun)
            method.Inform("sensor_configuration_not_complete");
        throw;
    }
}
}

void enter_sensor_configuration(CHARTBuiltInLibrary& method)
{
    constexpr std::int32_t probe = 1152;
    constexpr std::int32_t unit = 53;
    constexpr std::int32_t coldJunction = 1155;
    constexpr std::int32_t coldJunctionTemperature = 1156;
    constexpr std::int32_t cableResistance = 143;

    // Also a malfunction: it may be the broken sensor that is about to be replaced.
    IgnoreAllStatus(method);
    WarnOfLoop(method);
    method.Acknowledge("this_will_affect_snsr_cal");
    const std::uint32_t choice = method.SelectFromList("enter_sensor_configuration_1", "enter_sensor_configuration_2");
    // Positions 0 to 4 are inputs; a larger one leaves before any parameter or the device has been
    // changed.
    if (choice > Thermocouple)
        method.Abort();
    const auto input = static_cast<InputType>(choice);
    const bool hasLeads = input != Voltage && input != Thermocouple; // whose resistance counts

    // Before the first entry: their commands bring other values too, which the entries must outlast.
    method.ReadFromDevice({dv1NumberOfWires, dv0ManualCjcTempUnit, dv0ManualCjcTemperature, dv0CableResValue,
                           dv1CableResValue, dv2CableResValue});
    method.ValueAssign(dv0ProbeType, AskProbeType(method, input));
    // Voltage and thermocouple inputs are fixed at 2 wires, which also means that they are asked
    // about a second sensor.
    method.ValueAssign(dv0NumberOfWires,
                       hasLeads ? Ask(method, "enter_sensor_configuration_9", "enter_sensor_configuration_10", wires)
                                : 2);
    AskUnit(method, input);
    AskValueIf(method, hasLeads, "enter_sensor_configuration_14", dv0CableResValue);
    AskColdJunction(method, input);
    // Comes last because it reads what the steps above have stored.
    AskSecondSensor(method, input);

    // Variable 0 is the first sensor, 1 the second, and 2 only gets the cable resistance asked for
    // with the cold junction. The third entry, for example, sets device_variable_code to 0 and
    // sends command 1155.
    constexpr ConfigurationCommand commands[] = {
        {0, probe}, {0, unit}, {0, coldJunction},    {0, coldJunctionTemperature}, {0, cableResistance},
        {1, probe}, {1, unit}, {1, cableResistance}, {2, cableResistance},
    };
    WriteConfiguration(method, commands);
    method.Abort();
}

// Types 131 to 147 and 241 force 2 wires; for other types the number stays as it was.
void update_number_wires(CHARTBuiltInLibrary& method)
{
    const double probeType = method.GetValue(dv0ProbeType);
    if ((probeType >= 131 && probeType <= 147) || probeType == 241)
        method.ValueAssign(dv0NumberOfWires, 2);
}

// Gives the other variables the type of the first, unless the second has no sensor. With 12 in dv0
// and 13 in dv1, dv1 to dv4 become 12; with 251 in dv1, dv1 stays and dv2 to dv4 become 251.
void update_probe_dv1_4(CHARTBuiltInLibrary& method)
{
    double probeType = method.GetValue(dv1ProbeType);
    if (probeType != noSensor)
    {
        probeType = method.GetValue(dv0ProbeType);
        method.ValueAssign(dv1ProbeType, probeType);
    }
    for (const Id parameter : {dv2ProbeType, dv3ProbeType, dv4ProbeType})
        method.ValueAssign(parameter, probeType);
}
}
