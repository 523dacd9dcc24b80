/*
 * Guides the user through three procedures: counting the overloads anew, trying out an alarm limit
 * and entering a location. Each body shows its pages, puts values into parameters and, unless it
 * only tries something out, sends them with a command. The table at the end ties the bodies to the
 * names by which the menus refer to them.
 */
#pragma once

#include "DeviceModel/Methods/HartBuiltInLibrary.h"
#include "DeviceModel/Methods/MethodPage.h"
#include "Infrastructure/LanguageSupport.h"
#include "tests/SecondDtm/Parameters.h"

// The gauge's guided procedures.
namespace Gauge
{
inline void ResetOverloads(CHARTBuiltInLibrary& method)
{
    constexpr std::uint8_t stillCounting = 8;
    // Set before SendChange, so that the command is sent again while the gauge answers with this
    // code.
    method.GetMasks().responseCode.retry = stillCounting;
    method.Acknowledge("reset_overloads_Question");
    method.ValueAssign(clear_overloads, 1);
    method.SendChange(132);
}

// Would there be an alarm with another limit? The gauge keeps its own.
inline void CheckAlarm(CHARTBuiltInLibrary& method)
{
    method.ReadFromDevice({pressure});
    method.GetDevVarValue("check_alarm_Limit", upper_alarm, {pressure});
    // The entry has been put into upper_alarm, so this compares with the limit just typed: 4.50 is
    // above 4.00, while an equal pressure gives no alarm.
    const bool isAlarm = method.GetValue(pressure) > method.GetValue(upper_alarm);
    method.Acknowledge(isAlarm ? "check_alarm_On" : "check_alarm_Off", {pressure, upper_alarm});
}

// Two entries that are no parameters make one that is.
inline void SetLocation(CHARTBuiltInLibrary& method)
{
    method.ReadFromDevice({last_service}); // goes along with the location
    CMethodPage page(GetLanguageText("set_location_Label"), {.fitsLabels = true, .helpContextId = location});
    page.AddEntry(2, DataType::PackedAscii, "building", GetLanguageText("building"));
    CSharedUITags::AddValidator(page.AddEntry(3, DataType::UInt8, "room", GetLanguageText("room")), "numericRange", "1",
                                "99");
    page.AddButton(4, CMethodPage::Button::Ok);
    page.AddButton(5, CMethodPage::Button::Cancel);
    const Xml::Document answer = method.Ask(page);
    // "H3" and "12" become "H3-12", the form that the edit model's location validator accepts.
    method.ValueAssign(location, GetEntry(answer, "building") + "-" + GetEntry(answer, "room"));
    method.SendChange(131, 1);
}

// CheckAlarm writes its trial limit into a parameter, hence worksOnCopy: the store keeps its
// value. The other two go without a start screen.
constexpr MethodDescription methods[] = {
    {.id = 1000,
     .name = "reset_overloads",
     .label = "reset_overloads_Label",
     .help = "reset_overloads_Help",
     .body = ResetOverloads,
     .hasStartScreen = false},
    {.id = 1001,
     .name = "check_alarm",
     .label = "check_alarm_Label",
     .help = "check_alarm_Help",
     .body = CheckAlarm,
     .worksOnCopy = true},
    {.id = 1002,
     .name = "set_location",
     .label = "set_location_Label",
     .help = "set_location_Help",
     .body = SetLocation,
     .hasStartScreen = false},
};
}
