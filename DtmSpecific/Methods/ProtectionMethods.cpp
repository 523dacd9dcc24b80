/*
 * Switches the write protection, changes its password and restarts the device, all in dialogue
 * with the user. The protection methods put the entered passwords and a control code into
 * parameters, send command 152 and wipe the passwords again by a scope object. The restart sends
 * command 42, polls the device until it gives a usable answer, and then shows the faults found in
 * that answer. Where a step succeeds, the outcome is set before the closing message, because the
 * user may leave the method at that page.
 */
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/Steps.h"

namespace MethodBody
{
namespace
{
constexpr std::int32_t protection = 152;
constexpr std::uint8_t malfunction = 128; // of the device status

// The values are assigned as they stand to write_protect_control_code: 0 protects, 1 unprotects, 2
// changes the password. Reordering them would change what is asked of the device.
enum ProtectionControl
{
    Protect,
    Unprotect,
    ChangePassword
};

// While it lives, the user's passwords may stand in the parameters; before and after it, nothing does.
class CPasswords
{
public:
    explicit CPasswords(CHARTBuiltInLibrary& method) : m_method(method) { Clear(); }
    ~CPasswords() { Clear(); }
    // The destructor of a copy would wipe the passwords while the original still needs them.
    CPasswords(const CPasswords&) = delete;
    CPasswords& operator=(const CPasswords&) = delete;

private:
    // Overwrites both parameters, whichever the method used, so it may run any number of times.
    void Clear()
    {
        m_method.VarAssign(write_protect_password, dummy_write_protect_password);
        m_method.VarAssign(new_write_protect_password, dummy_write_protect_password);
    }

    CHARTBuiltInLibrary& m_method;
};

void SetProtection(CHARTBuiltInLibrary& method, ProtectionControl control, std::string_view promptKey,
                   std::string_view doneKey)
{
    method.IgnoreAllResponseCodes();
    {
        // The inner block ends the life of the passwords before command 15 goes out; an exception
        // from the entry or the command wipes them as well.
        const CPasswords passwords(method);
        method.GetDevVarValue(promptKey, write_protect_password);
        method.ValueAssign(write_protect_control_code, control);
        if (ChangeAndShow(method, protection).IsDone())
        {
            method.SetDone();
            method.Acknowledge(doneKey);
        }
    }
    // Reached after a refused change too, which the user has already seen by then.
    if (!SendAndShow(method, 15).IsDone()) // brings the protection as it is now
        method.Abort();
}

// The first answer to command 48 after it.
CHARTAnswer Restart(CHARTBuiltInLibrary& method)
{
    constexpr int tries = 10;
    constexpr System::Milliseconds pause(2000);
    constexpr std::uint8_t updating = 8;
    try
    {
        if (!ChangeAndShow(method, 42).IsDone())
            AbortAfterError(method);
        // Ten pauses of 2 seconds make at least 20 seconds before giving up. No answer, a pending
        // one or code 8 uses up a try; any other code, even a refusal, ends the wait and is left
        // to the caller to judge.
        for (int i = 0; i < tries; ++i)
        {
            method.Pause(pause);
            const std::optional<CHARTAnswer> answer = method.GetMoreStatus();
            if (answer && !answer->IsPending() && answer->status.code != updating)
                return *answer;
        }
        method.SetFailed();
        method.Abort();
    }
    catch (...)
    {
        // While it restarts, its output must control nothing.
        if (method.GetOutcome() != Outcome::NotDone)
        {
            // Takes back the closing step that WarnOfLoop registered, so the user is not told that
            // the loop may return to automatic control.
            method.RemoveAbortMethod(Method::return_to_normal);
            method.Inform("device_stuck_in_device_reset");
        }
        throw;
    }
}
}

void write_protect_on(CHARTBuiltInLibrary& method)
{
    SetProtection(method, Protect, "write_protect_on_1", "write_protect_on_2");
}

void write_protect_off(CHARTBuiltInLibrary& method)
{
    SetProtection(method, Unprotect, "write_protect_off_1", "write_protect_off_2");
}

void set_new_password(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    // Lives to the end of the method, since both messages below still show the new password.
    const CPasswords passwords(method);
    method.GetDevVarValue("set_new_password_1", write_protect_password);
    method.GetDevVarValue("set_new_password_2", new_write_protect_password);
    method.Acknowledge("set_new_password_3", {new_write_protect_password});
    method.ValueAssign(write_protect_control_code, ChangePassword);
    if (!ChangeAndShow(method, protection).IsDone())
        method.Abort();
    method.SetDone();
    method.Acknowledge("set_new_password_4", {new_write_protect_password});
}

void device_master_reset(CHARTBuiltInLibrary& method)
{
    // A malfunction is a reason to restart.
    method.IgnoreAllDeviceStatus();
    method.IgnoreAllXmtrDeviceStatus();
    WarnOfLoop(method);
    method.Acknowledge("about_to_perform_device_reset");
    method.PutMessage("device_reset_in_progress");
    const CHARTAnswer answer = Restart(method);
    if (!answer.IsDone())
    {
        method.DisplayResponseStatus(answer);
        AbortAfterError(method);
    }
    // The restart itself has succeeded by now; faults shown below do not change that outcome.
    method.SetDone();
    if (const std::uint8_t faults = answer.bytes.empty() ? 0 : answer.bytes[0]; faults != 0)
    {
        // With faults = 0x05 the bits 1 and 4 are shown, one after the other. The counter is wider
        // than a byte so that it can reach 0x100 and end the loop; in a byte it would fall to 0
        // after 0x80 and never exceed the limit.
        for (std::uint32_t bit = 1; bit <= 0x80; bit <<= 1)
            if ((faults & bit) != 0)
                method.DisplayXmtrStatus(device_specific_status_0, bit);
    }
    else
        method.Acknowledge("device_reset_ok");
    // Checked apart from the fault byte, so a malfunction is shown even after the message that the
    // reset went well.
    if ((answer.status.deviceStatus & malfunction) != 0)
        method.DisplayXmtrStatus(StandardParameter::device_status, malfunction);
    method.Abort();
}
}
