/*
 * Describes the clock's parameters: the current date and time can only be read and are dynamic,
 * while last_clock_date and last_clock_time_new are separate, writable rows and time_set is
 * write-only.
 */
#pragma once

#include "DtmSpecific/Parameters/ParameterRow.h"

// The device's clock.
// clang-format off
namespace ParameterTable
{
constexpr Row clock[] = {
    UInt32(current_time_new, "current_time_new").Time().ReadOnly().Dynamic(),
    UInt32(last_clock_time_new, "last_clock_time_new").Time(),
    Enum8(time_set, "time_set", ownValues<0, 1>).WriteOnly(),
    BitEnum8(real_time_clock_flag, "real_time_clock_flag", ownBits<1, 2>).ReadOnly().Dynamic(),
    UInt32(time_stamp, "time_stamp").ReadOnly().Dynamic(),
    Date(last_clock_date, "last_clock_date"),
    Date(current_date, "current_date").ReadOnly().Dynamic(),
};
}
