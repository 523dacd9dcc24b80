/*
 * Sets the range of the primary variable, from typed limits or from inputs the user applies. The
 * first way reads the present unit and limits, lets the user edit them and sends them in one
 * command. The second repeats a menu and shows the live reading until the user takes it as a range
 * end or leaves.
 */
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/Steps.h"

namespace MethodBody
{
namespace
{
// The user applies the input that is to give this end of the loop current.
void SetRangeValue(CHARTBuiltInLibrary& method, std::string_view inputKey, std::string_view optionsKey,
                   std::int32_t command, const CHARTBuiltInLibrary::Parameters& reading)
{
    // Positions in the options text; any later position means leaving without a change.
    enum Choice
    {
        Set,
        ReadAgain
    };

    method.Acknowledge(inputKey);
    // Starts as a repeat, so that the reading is fetched once before the user first sees it.
    std::uint32_t choice = ReadAgain;
    while (choice == ReadAgain)
    {
        method.Send(1);
        choice = method.SelectFromListAndDisplayDynamics("current_applied_process_val", optionsKey, reading);
    }
    if (choice != Set)
        return;
    ConfigureAndShow(method, command);
    // Sent after a refusal too. HART command 15 carries the range, so the parameters follow the
    // device either way.
    method.Send(15);
}
}

void setup_range_values(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    // Command 35 carries the unit of the primary variable, which comes with its present range.
    method.ReadFromDevice({primary_variable_code, lowerRange_value, upperRange_value});
    method.GetDevVarValue("setup_range_values_1", lowerRange_value);
    method.GetDevVarValue("setup_range_values_2", upperRange_value);
    ConfigureAndShow(method, 35);
    method.Abort();
}

void applied_rerange(CHARTBuiltInLibrary& method)
{
    IgnoreAllStatus(method);
    WarnOfLoop(method);
    method.ReadFromDevice({primary_variable_code});
    const CHARTBuiltInLibrary::Parameters reading{PrimaryVariable(method, Member::DIGITAL_VALUE),
                                                  PrimaryVariable(method, Member::DIGITAL_UNITS)};
    for (;;)
    {
        // Option 0 is the 4 mA end and goes with command 37, option 1 the 20 mA end with command
        // 36; the numbers run against the order of the menu.
        switch (method.SelectFromList("set_the", "choice_4_20_exit"))
        {
        case 0:
            SetRangeValue(method, "apply_new_4ma_input", "set_4ma_read_new_leave", 37, reading);
            break;
        case 1:
            SetRangeValue(method, "apply_new_20ma_input", "set_20ma_read_new_leave", 36, reading);
            break;
        default:
            method.Abort();
        }
    }
}
}
