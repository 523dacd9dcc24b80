#pragma once

#include "DeviceModel/Methods/HartBuiltInLibrary.h"
#include "DtmSpecific/Methods/MethodIds.h"
#include "DtmSpecific/ParameterIds.h"

// Steps that many methods have in common.
namespace MethodBody
{
using namespace Parameter;

// The body judges every answer itself.
inline void IgnoreAllStatus(CHARTBuiltInLibrary& method)
{
    method.IgnoreAllResponseCodes();
    method.IgnoreAllDeviceStatus();
    method.IgnoreAllXmtrDeviceStatus();
}

// The user takes the loop out of automatic control, and is told at the end of the method that it may go back.
inline void WarnOfLoop(CHARTBuiltInLibrary& method)
{
    method.Acknowledge("remove_loop_from_auto");
    method.AddAbortMethod(Method::return_to_normal);
}

// The last answer of the device was a refusal.
[[noreturn]] inline void AbortAsFailed(CHARTBuiltInLibrary& method)
{
    method.SetFailed();
    method.Abort();
}

[[noreturn]] inline void AbortAfterError(CHARTBuiltInLibrary& method)
{
    method.SetFailed(); // the user may cancel the page
    method.Delay(2, "abort_last_error");
    method.Abort();
}

// Tells the user of any response code but 0.
inline CHARTAnswer ShowStatus(CHARTBuiltInLibrary& method, CHARTAnswer answer)
{
    if (answer.status.code != 0)
        method.DisplayResponseStatus(answer);
    return answer;
}

inline CHARTAnswer SendAndShow(CHARTBuiltInLibrary& method, std::int32_t command)
{
    return ShowStatus(method, method.Send(command));
}

// The same for a command that changes something in the device.
inline CHARTAnswer ChangeAndShow(CHARTBuiltInLibrary& method, std::int32_t command)
{
    return ShowStatus(method, method.SendChange(command));
}

// The same for one that changes what the data set has too.
inline CHARTAnswer ConfigureAndShow(CHARTBuiltInLibrary& method, std::int32_t command)
{
    return ShowStatus(method, method.SendConfiguration(command));
}

inline bool AskYesNo(CHARTBuiltInLibrary& method, std::string_view key)
{
    return method.SelectFromList(key, "yes_no") == 0;
}

inline std::uint32_t DeviceVariable(const CHARTBuiltInLibrary& method, std::int32_t number, Member::Id member)
{
    return method.Resolve(IndexArray::deviceVariables, {number, member});
}

// Of the device variable that the trim commands name.
inline std::uint32_t TrimmedVariable(const CHARTBuiltInLibrary& method, Member::Id member)
{
    return method.Resolve(IndexArray::deviceVariables, {ValueOf(device_variable_trim_code), member});
}

inline std::uint32_t PrimaryVariable(const CHARTBuiltInLibrary& method, Member::Id member)
{
    return method.Resolve(IndexArray::dynamic_variables, {0, Member::deviceVariables, member});
}
}
