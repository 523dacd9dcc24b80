#pragma once

#include "DeviceModel/Methods/HartBuiltInLibrary.h"
#include "tests/SecondDtm/Parameters.h"

// The gauge's guided procedures.
namespace Gauge
{
constexpr MethodDescription methods[] = {
    {.id = 1000,
     .name = "reset_overloads",
     .label = "reset_overloads_Label",
     .help = "reset_overloads_Help",
     .body =
         [](CHARTBuiltInLibrary& method) {
             method.Acknowledge("reset_overloads_Question");
             method.ValueAssign(clear_overloads, 1);
             method.Send(132);
         }},
};
}
