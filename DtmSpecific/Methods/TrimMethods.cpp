/*
 * Trims device variables against a reference, sets their zero and resets their trim. For a trim,
 * command 81 tells which points a variable supports, command 80 brings the present points, and
 * command 82 writes one point from the value the user enters. A point is repeated until the device
 * accepts it and the user agrees with the reading. Between the two points of a full trim, a
 * warning stands among the abort methods. The parameters are found through
 * device_variable_trim_code, which must therefore name the right variable before any of them is
 * used.
 */
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/Steps.h"
#include "Platform/System/AtEnd.h"

#include <utility>

namespace MethodBody
{
namespace
{
constexpr std::int32_t readTrimPoints = 80;
constexpr std::int32_t readTrimGuidelines = 81;
constexpr std::int32_t writeTrimPoint = 82;

// What a device variable supports; the first two also name a point.
constexpr int lowerPoint = 1;
constexpr int upperPoint = 2;
constexpr int bothPoints = 3;

// Resolves the parameter anew on each call, so it follows a change of device_variable_trim_code.
double GetTrimmed(const CHARTBuiltInLibrary& method, Member::Id member)
{
    return method.GetValue(TrimmedVariable(method, member));
}

void SendOrAbort(CHARTBuiltInLibrary& method, std::int32_t command)
{
    if (!SendAndShow(method, command).IsDone())
        AbortAfterError(method);
}

// The points at which the chosen variable can be trimmed. Its limits have come with them.
int SelectTrimmedVariable(CHARTBuiltInLibrary& method)
{
    constexpr std::uint8_t invalidVariable = 17;
    constexpr std::uint8_t variableNotAllowed = 19;
    // Codes 17 and 19, and a variable without trim points, lead back to the choice; any other
    // refusal ends the method.
    for (;;)
    {
        method.GetDevVarValue("select_fld_dev_var_snsr_trim", device_variable_trim_code);
        const CHARTAnswer answer = SendAndShow(method, readTrimGuidelines);
        const std::uint8_t code = answer.status.code;
        if (answer.IsDone())
        {
            // Taken out at once and handed to the caller, because TryToTrim later puts the number
            // of a point into this same parameter.
            const auto support = static_cast<int>(GetTrimmed(method, Member::TRIM_POINT_SUPPORT));
            if (support >= lowerPoint && support <= bothPoints)
                return support;
            method.Acknowledge("trim_not_supported");
        }
        else if (code != invalidVariable && code != variableNotAllowed)
            AbortAfterError(method);
    }
}

struct TrimPoint
{
    int number; // as the device is told
    std::string_view inputKey;
    Member::Id value, minimum, maximum;
};

// The user applies an input and enters its true value. False when the device did not take that value. Otherwise
// `onWritten` hears what has become of it, even when the answer is lost.
template <class Action>
bool TryToTrim(CHARTBuiltInLibrary& method, const TrimPoint& point, Action onWritten)
{
    // Read before each try, so that the limits copied into the message variables below are
    // current.
    SendOrAbort(method, readTrimPoints);
    method.SetLocalVariable("trim_point", GetTrimmed(method, point.value));
    method.SetLocalVariable("trim_min", GetTrimmed(method, point.minimum));
    method.SetLocalVariable("trim_max", GetTrimmed(method, point.maximum));

    const std::uint32_t value = TrimmedVariable(method, Member::DIGITAL_VALUE);
    const std::uint32_t unit = TrimmedVariable(method, Member::DIGITAL_UNITS);
    method.DisplayDynamics(
        point.inputKey, {value, unit},
        {TrimmedVariable(method, Member::TRIM_CMD81_UNITS), TrimmedVariable(method, Member::TRIM_CMD80_UNITS)});
    // The entry goes into the parameter that has just shown the reading, and command 82 takes the
    // true value from there.
    method.GetDevVarValue("enter_meter_value", value);
    // From here the parameter no longer tells what is supported but which point is meant: 1 for
    // the lower, 2 for the upper.
    method.ValueAssign(TrimmedVariable(method, Member::TRIM_POINT_SUPPORT), point.number);
    // The entered value is in the unit of the reading, so the command must name that unit.
    method.ValueAssign(TrimmedVariable(method, Member::TRIM_CMD82_UNITS), method.GetValue(unit));

    const CHARTAnswer answer = [&] {
        // The inner function limits this guard to the sending: onWritten runs before the status
        // page, which the user may cancel, and also when SendChange ends in an exception. With
        // NotDone there is nothing to report.
        const System::AtEnd tell([&] {
            if (method.GetOutcome() != Outcome::NotDone)
                onWritten(method.GetOutcome());
        });
        return method.SendChange(writeTrimPoint);
    }();
    ShowStatus(method, answer);
    if (answer.IsDone())
        return true;
    // The user has seen the code already. The four below can be cured by another input or value,
    // so the caller tries again; other codes end the method.
    switch (answer.status.code)
    {
    case 3: // too large a value, too small a one, too high an input, too low a one
    case 4:
    case 9:
    case 10:
        return false;
    default:
        AbortAfterError(method);
    }
}

bool IsReadingRight(CHARTBuiltInLibrary& method)
{
    return method.SelectFromListAndDisplayDynamics(
               "applied_process_equal_ref_meter", "yes_no",
               {TrimmedVariable(method, Member::DIGITAL_VALUE), TrimmedVariable(method, Member::DIGITAL_UNITS)}) == 0;
}

// Until the user finds the reading right.
template <class Action>
void Trim(CHARTBuiltInLibrary& method, const TrimPoint& point, Action onWritten)
{
    // After a refused value the next try starts at once; the user is asked about the reading only
    // when the point has been written.
    while (!TryToTrim(method, point, onWritten) || !IsReadingRight(method))
        ;
}

constexpr TrimPoint lower{lowerPoint, "apply_lower_trim_input", Member::LOWER_TRIM_POINT,
                          Member::MINIMUM_LOWER_TRIM_POINT, Member::MAXIMUM_LOWER_TRIM_POINT};
constexpr TrimPoint upper{upperPoint, "apply_upper_trim_input", Member::UPPER_TRIM_POINT,
                          Member::MINIMUM_UPPER_TRIM_POINT, Member::MAXIMUM_UPPER_TRIM_POINT};

void TrimBothPoints(CHARTBuiltInLibrary& method)
{
    bool isWarned = false;
    Trim(method, lower, [&](Outcome) {
        // The lower point may be written several times before the reading is right, but the
        // warning must be registered once.
        if (std::exchange(isWarned, true))
            return;
        // With one point of two the calibration is wrong, so the user hears of it first.
        method.RemoveAbortMethod(Method::return_to_normal);
        method.AddAbortMethod(Method::trim_warning);
        // Taken out and added again, so that it stands behind the warning.
        method.AddAbortMethod(Method::return_to_normal);
    });
    Trim(method, upper, [&](Outcome outcome) {
        // A failed upper point leaves the warning in place. It goes as soon as the point is
        // written, before the user judges the reading.
        if (outcome == Outcome::Done)
            method.RemoveAbortMethod(Method::trim_warning);
    });
}
}

void device_variable_trim(CHARTBuiltInLibrary& method)
{
    IgnoreAllStatus(method);
    WarnOfLoop(method);
    method.Acknowledge("this_will_affect_snsr_cal");
    method.Acknowledge("connect_reference_meter_trim_dv");
    // Each round reads the supported points anew, since the round before may have overwritten
    // them.
    do
    {
        const int support = SelectTrimmedVariable(method);
        if (support == bothPoints)
            TrimBothPoints(method);
        else
            Trim(method, support == upperPoint ? upper : lower, [](Outcome) {});
        // Brings the points as they are after the trim; a refusal here does not stop the user from
        // going on.
        method.Send(readTrimPoints);
    } while (AskYesNo(method, "trim_another_device_variable"));
    method.Abort();
}

void device_variable_zero_trim(CHARTBuiltInLibrary& method)
{
    constexpr std::int32_t setZero = 52;
    constexpr std::uint8_t invalidSelection = 2;
    constexpr std::uint8_t inputTooHigh = 9;
    constexpr std::uint8_t inputTooLow = 10;

    method.IgnoreAllResponseCodes();
    WarnOfLoop(method);
    method.Acknowledge("this_will_affect_snsr_cal");
    method.GetDevVarValue("select_fld_dev_var_snsr_trim", device_variable_code);
    for (;;)
    {
        method.Acknowledge("apply_0_input_to_snsr");
        method.Delay(3, "snsr_input_stabilizing");
        const CHARTAnswer answer = ChangeAndShow(method, setZero);
        const std::uint8_t code = answer.status.code;
        if (answer.IsDone())
            break;
        // Code 2 concerns the chosen variable, 9 and 10 the applied input; these can be tried
        // again, and other codes end the method.
        if (code != invalidSelection && code != inputTooHigh && code != inputTooLow)
            AbortAfterError(method);
        if (!AskYesNo(method, "zero_the_input_and_try_again"))
            AbortAsFailed(method);
        // After a wrong input the same variable is tried again; only code 2 calls for another one.
        if (code != invalidSelection)
            continue;
        // Asks until the choice differs from the refused one. If 1 was refused, entering 1 shows a
        // message for two seconds and asks again, while 0 leaves this loop and starts with the
        // zero input anew.
        for (const double refused = method.GetValue(device_variable_code);;)
        {
            method.GetDevVarValue("select_fld_dev_var_snsr_trim", device_variable_code);
            if (method.GetValue(device_variable_code) != refused)
                break;
            method.Delay(2, "invalid_value_try_again");
        }
    }

    // Zeroing names its variable in device_variable_code, but the trim points are read by the
    // other parameter, so the choice is carried over.
    method.ValueAssign(device_variable_trim_code, method.GetValue(device_variable_code));
    SendOrAbort(method, readTrimPoints);
    method.SetDone();
    method.Delay(3, "snsr_zero_succeeded");
    method.Abort();
}

void device_variable_trim_reset(CHARTBuiltInLibrary& method)
{
    constexpr std::int32_t resetTrim = 83;
    IgnoreAllStatus(method);
    WarnOfLoop(method);
    method.Acknowledge("this_will_affect_snsr_cal");
    method.GetDevVarValue("select_fld_dev_var_snsr_trim", device_variable_trim_code);
    SendOrAbort(method, readTrimPoints);
    method.SetLocalVariable("lower_trim_point", GetTrimmed(method, Member::LOWER_TRIM_POINT));
    method.SetLocalVariable("upper_trim_point", GetTrimmed(method, Member::UPPER_TRIM_POINT));
    // Shows the present points and asks; any answer but the first option leaves the trim as it is.
    if (method.SelectFromList("current_trimpoints", "yes_no", {TrimmedVariable(method, Member::TRIM_CMD80_UNITS)}) != 0)
        return;
    if (!ChangeAndShow(method, resetTrim).IsDone())
        AbortAfterError(method);
    // Replaces the points shown above by those in force after the reset.
    method.Send(readTrimPoints);
}
}
