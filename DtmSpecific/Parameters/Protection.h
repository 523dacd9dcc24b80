#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/ParameterRow.h"

// Write protection and locks.
// clang-format off
namespace ParameterTable
{
constexpr EnumEntry writeProtectValues[] = {{0, "not_write_prot"}, {1, "write_prot"}};

constexpr EnumEntry lockDeviceStatusBits[] = {
    {1, "device_is_locked"},
    {2, "lock_is_permanent"},
    {4, "locked_by_primary_master"},
    {8, ownBitText},
    {16, ownBitText},
};

constexpr Row protection[] = {
    Enum8(write_protect_control_code, "write_protect_control_code", ownValues<0, 1, 2>).WriteOnly(),
    Ascii(write_protect_password, "write_protect_password", 8).Password(),
    Ascii(new_write_protect_password, "new_write_protect_password", 8).Password(),
    Ascii(dummy_write_protect_password, "dummy_write_protect_password", 8).Texts({}, {}).WriteOnly().Local(),
    Enum8(write_protect, "write_protect", writeProtectValues).Texts("write_protect", "write_protect_mode_help")
        .ReadOnly(),
    Enum8(lock_device_code, "lock_device_code", lockDeviceCodes).Texts("lock_device_code", "lock_device_code_help")
        .WriteOnly(),
    BitEnum8(lock_device_status_code, "lock_device_status_code", lockDeviceStatusBits)
        .Texts("lock_device_status_code", "lock_device_code_help").ReadOnly(),
};
}
