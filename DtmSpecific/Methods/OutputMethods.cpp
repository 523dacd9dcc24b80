#include "DeviceModel/Methods/MethodExceptions.h"
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/Steps.h"
#include "Platform/System/AtEnd.h"

#include <optional>

namespace MethodBody
{
namespace
{
constexpr std::int32_t fixedCurrentMode = 40;
constexpr std::uint8_t tooLarge = 3;
constexpr std::uint8_t tooSmall = 4;

// Holds the loop current at the value of `loopCurrent`. Unless the device has not done it, the method's end brings the
// loop back to normal.
CHARTAnswer FixLoopCurrent(CHARTBuiltInLibrary& method, bool& isFixed)
{
    const System::AtEnd remember([&] {
        if (isFixed || method.GetOutcome() == Outcome::NotDone)
            return;
        isFixed = true;
        method.RemoveAbortMethod(Method::return_to_normal);
        method.AddAbortMethod(Method::leave_fixed_current_mode);
    });
    return method.Send(fixedCurrentMode);
}

void FixLoopCurrentOrAbort(CHARTBuiltInLibrary& method, double current, bool& isFixed)
{
    method.ValueAssign(loopCurrent, current);
    if (!ShowStatus(method, FixLoopCurrent(method, isFixed)).IsDone())
        AbortAfterError(method);
}

// The user can try another current.
bool IsOutOfRange(const CHARTAnswer& answer)
{
    return answer.status.code == tooLarge || answer.status.code == tooSmall;
}

// One end of the output: the user enters what the meter shows until both agree.
void TrimLoopCurrent(CHARTBuiltInLibrary& method, std::int32_t command, double current)
{
    for (;;)
    {
        method.GetDevVarValue("enter_meter_value", loopCurrent);
        const CHARTAnswer answer = method.SendChange(command);
        method.ValueAssign(loopCurrent, current);
        ShowStatus(method, answer);
        if (answer.IsDone())
        {
            if (method.SelectFromList("fld_dev_otpt_equal_ref_meter", "yes_no", {loopCurrent}) == 0)
                return;
        }
        else if (!IsOutOfRange(answer))
            AbortAfterError(method);
    }
}

// Nothing when the device was not reached.
std::optional<CHARTAnswer> TryToLeaveFixedCurrent(CHARTBuiltInLibrary& method)
{
    try
    {
        method.ValueAssign(loopCurrent, 0);
        return method.Send(fixedCurrentMode);
    }
    catch (const CBuiltInAbortException&)
    {
        return {};
    }
}

// Goes on until the device follows, or the user has enough of it; then there is one last try.
bool LeaveFixedCurrent(CHARTBuiltInLibrary& method)
{
    std::string_view key = "return_fld_dev_to_orig_otpt";
    std::optional<CHARTAnswer> refusal;
    for (bool isCancelled = false; !isCancelled; key = "output_not_following")
    {
        try
        {
            if (refusal)
                method.DisplayResponseStatus(*refusal);
            method.Delay(3, key);
        }
        catch (const cancel_exception&)
        {
            isCancelled = true;
        }
        refusal = TryToLeaveFixedCurrent(method);
        if (refusal && refusal->IsDone())
            return true;
    }
    // When nobody is there to start again, a single disturbance of the line must not hold the current. It may take a
    // while until it is known what becomes of it.
    if (method.IsRunCancelled())
    {
        method.SignalError("output_not_following");
        refusal = TryToLeaveFixedCurrent(method);
    }
    return refusal && refusal->IsDone();
}

void SetSensorErrorCurrent(CHARTBuiltInLibrary& method, std::string_view notice, Id parameter, double current,
                           std::uint32_t bit)
{
    method.IgnoreAllResponseCodes();
    method.Acknowledge(notice);
    method.ReadFromDevice({sensor_error_code, shorted_sensor_value, broken_sensor_value});
    method.ValueAssign(parameter, current);
    method.ValueAssign(sensor_error_code, static_cast<std::uint32_t>(method.GetValue(sensor_error_code)) | bit);
    ConfigureAndShow(method, 151);
}

constexpr double namurDown = 3.5;
constexpr double namurUp = 23.0;
constexpr std::uint32_t brokenSensor = 1;
constexpr std::uint32_t shortedSensor = 2;
}

void transmitter_loop_test(CHARTBuiltInLibrary& method)
{
    IgnoreAllStatus(method);
    WarnOfLoop(method);
    for (bool isFixed = false;;)
    {
        switch (method.SelectFromList("choose_analog_output_level", "choices_4_20_other_end"))
        {
        case 0:
            method.ValueAssign(loopCurrent, 4);
            break;
        case 1:
            method.ValueAssign(loopCurrent, 20);
            break;
        case 2:
            method.GetDevVarValue("loop_output", loopCurrent);
            if (method.GetValue(loopCurrent) != 0)
                break;
            method.Acknowledge("loop_output_not_0");
            continue;
        default:
            method.Abort();
        }

        const CHARTAnswer answer = ShowStatus(method, FixLoopCurrent(method, isFixed));
        if (answer.IsDone())
            method.Acknowledge("fld_dev_otpt_fixed", {loopCurrent});
        else if (!IsOutOfRange(answer))
            AbortAfterError(method);
    }
}

void transmitter_dac_trim(CHARTBuiltInLibrary& method)
{
    IgnoreAllStatus(method);
    WarnOfLoop(method);
    method.Acknowledge("connect_reference_meter");
    bool isFixed = false;
    method.Acknowledge("setting_fld_dev_4_ma");
    FixLoopCurrentOrAbort(method, 4, isFixed);
    TrimLoopCurrent(method, 45, 4);
    method.Acknowledge("setting_fld_dev_20_ma");
    FixLoopCurrentOrAbort(method, 20, isFixed);
    TrimLoopCurrent(method, 46, 20);
    method.Abort();
}

void leave_fixed_current_mode(CHARTBuiltInLibrary& method)
{
    IgnoreAllStatus(method);
    if (LeaveFixedCurrent(method))
        return method.Inform("loop_may_be_returned_to_auto");
    method.SignalError("output_still_fixed");
    method.Acknowledge("output_still_fixed");
}

void override_dac_trim(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    method.Acknowledge("override_dac_trim_1");
    ChangeAndShow(method, 154);
}

void set_output_limits_namur(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    method.Acknowledge("set_output_limits_namur_1");
    method.ReadFromDevice({current_output_100, current_output_0});
    method.ValueAssign(current_output_lower_limit, 3.8);
    method.ValueAssign(current_output_upper_limit, 20.5);
    ConfigureAndShow(method, 147);
}

void broken_namur_down(CHARTBuiltInLibrary& method)
{
    SetSensorErrorCurrent(method, "broken_namur_down_1", broken_sensor_value, namurDown, brokenSensor);
}

void broken_namur_up(CHARTBuiltInLibrary& method)
{
    SetSensorErrorCurrent(method, "broken_namur_up_1", broken_sensor_value, namurUp, brokenSensor);
}

void shorted_namur_down(CHARTBuiltInLibrary& method)
{
    SetSensorErrorCurrent(method, "shorted_namur_down_1", shorted_sensor_value, namurDown, shortedSensor);
}

void shorted_namur_up(CHARTBuiltInLibrary& method)
{
    SetSensorErrorCurrent(method, "shorted_namur_up_1", shorted_sensor_value, namurUp, shortedSensor);
}
}
