/*
 * Simulates device variables, shows or resets their logged extremes, and reads the trend. Except
 * for the trend, a method first lets the user choose a variable, whose number goes into
 * device_variable_code and also selects the parameters to read or fill. Simulation is switched by
 * command 79 with a flag of 1 or 0. Command 157 serves both the showing and the resetting of
 * extremes, told apart by max_min_control_code.
 */
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/Steps.h"

namespace MethodBody
{
namespace
{
constexpr std::int32_t writeDeviceVariable = 79;
constexpr std::int32_t loggedExtremes = 157;

// Also makes it the one that the commands name.
std::int32_t SelectVariable(CHARTBuiltInLibrary& method, std::string_view key, std::string_view optionsKey)
{
    constexpr std::uint32_t last = 4;
    // The position in the options is the device variable number itself, 0 to 4; a larger one ends
    // the method.
    const std::uint32_t number = method.SelectFromList(key, optionsKey);
    if (number > last)
        method.Abort();
    method.ValueAssign(device_variable_code, number);
    return static_cast<std::int32_t>(number);
}
}

void enable_dv_simulation(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    const std::int32_t number = SelectVariable(method, "enable_dv_simulation_1", "enable_dv_simulation_2");
    // So that the user begins with what is measured now.
    method.ReadFromDevice(
        {DeviceVariable(method, number, Member::DIGITAL_UNITS), DeviceVariable(method, number, Member::DIGITAL_VALUE)});
    // The unit is settled before the value, so the user knows in which unit to enter it.
    method.GetDevVarValue("enable_dv_simulation_3", DeviceVariable(method, number, Member::DIGITAL_UNITS));
    method.GetDevVarValue("enable_dv_simulation_4", DeviceVariable(method, number, Member::DIGITAL_VALUE));
    method.GetDevVarValue("enable_dv_simulation_5", DeviceVariable(method, number, Member::DATA_QUALITY));
    method.GetDevVarValue("enable_dv_simulation_6", DeviceVariable(method, number, Member::LIMIT_STATUS));
    method.GetDevVarValue("enable_dv_simulation_7", DeviceVariable(method, number, Member::DEVICE_FAMILY_STATUS));
    method.ValueAssign(DeviceVariable(method, number, Member::SIMULATED), 1);
    // Assigned once more, so that the command names the chosen variable whatever the read and the
    // entries have left there.
    method.ValueAssign(device_variable_code, number);
    // A refusal is shown, but needs no branch, since the method ends here either way.
    ChangeAndShow(method, writeDeviceVariable);
    method.Abort();
}

void disable_dv_simulation(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    const std::int32_t number = SelectVariable(method, "disable_dv_simulation_1", "disable_dv_simulation_2");
    // The device checks the unit even then.
    method.ReadFromDevice({DeviceVariable(method, number, Member::DIGITAL_UNITS)});
    // The same command as for enabling; only this flag makes it end the simulation.
    method.ValueAssign(DeviceVariable(method, number, Member::SIMULATED), 0);
    method.ValueAssign(device_variable_code, number);
    ChangeAndShow(method, writeDeviceVariable);
    method.Abort();
}

void read_dv_max_min(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    // 1 asks command 157 for the extremes, while reset_dv_max_min uses 0 to clear them.
    method.ValueAssign(max_min_control_code, 1);
    const std::int32_t number = SelectVariable(method, "read_dv_max_min_1", "read_dv_max_min_2");
    // Resolved and read once before the loop, which needs it only to label the two values.
    const std::uint32_t unit = DeviceVariable(method, number, Member::DIGITAL_UNITS);
    method.ReadFromDevice({unit});
    method.ValueAssign(device_variable_code, number);
    // Fetches the extremes again after each page of two seconds, so they stay current. The loop
    // has no exit of its own: a refusal aborts, and otherwise the user ends it at the page.
    for (;;)
    {
        if (!SendAndShow(method, loggedExtremes).IsDone())
            method.Abort();
        method.SetDone(); // it goes on until the user has seen enough
        method.Delay(2, "read_dv_max_min_3",
                     {DeviceVariable(method, number, Member::MIN_LOGGED_VALUE),
                      DeviceVariable(method, number, Member::MAX_LOGGED_VALUE), unit});
    }
}

void reset_dv_max_min(CHARTBuiltInLibrary& method)
{
    method.Acknowledge("reset_dv_max_min_1");
    method.IgnoreAllResponseCodes();
    // The number returned is not needed, as the call has stored it for the command.
    SelectVariable(method, "reset_dv_max_min_2", "reset_dv_max_min_3");
    method.ValueAssign(max_min_control_code, 0);
    // Sent as a change, unlike the plain read of the extremes, because it alters what the device
    // has logged.
    if (!ChangeAndShow(method, loggedExtremes).IsDone())
        method.Abort();
    // Set before the closing page, so that leaving the page early still counts as success.
    method.SetDone();
    method.Delay(3, "reset_dv_max_min_4");
}

void update_trend_results(CHARTBuiltInLibrary& method)
{
    // A response code other than 0 is shown, and the method then ends in the normal way.
    SendAndShow(method, 93);
}
}
