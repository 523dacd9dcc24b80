/*
 * Describes, as compile-time constants, the parameters of event notification: which status bits
 * count for an event, which status was latched with it, and the times that go with it. Most status
 * bytes appear twice, once as a mask row and once as a latched row, and the two are tied together
 * by nothing but their names. The latched rows are write-only, while the mask rows carry no access
 * flag. Many bit lists are shared with the device status tables in the included headers, so a
 * change to such a list shows up here too.
 */
#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/DeviceStatus.h"
#include "DtmSpecific/Parameters/ParameterRow.h"

// The events that the device notifies: what raises one, and the status it latched.
// clang-format off
namespace ParameterTable
{
// Names the eight bits of one status byte, and both device_status_mask and
// device_status_latched_value use it, so mask and latched status read alike. The codes are bit
// weights and combine: a byte of 80 is 64 + 16 and stands for configuration_changed together with
// more_status_available. The eight weights from 1 to 128 fill the byte, so there is no room for a
// ninth entry.
constexpr EnumEntry deviceStatusMaskBits[] = {
    {1, "PV_out_of_limits"},
    {2, "Non_PV_out_of_limits"},
    {4, ownBitText},
    {8, ownBitText},
    {16, "more_status_available"},
    {32, "cold_start"},
    {64, "configuration_changed"},
    {128, "device_malfunction"},
};

// The mask and latched rows of a status do not always share a list. For device_specific_status_0
// to 2 the masks use specificStatus0Bits to specificStatus2Bits while the latched rows use
// statusByte0 to statusByte2; for 3 to 5 both use the same statusByte list. The operating mode
// differs even in kind, with a BitEnum8 for the mask and an Enum8 for the latched value. When a
// bit changes, look at both rows. eventNumber is an index into IndexArray::events and is marked
// internal.
constexpr Row events[] = {
    BitEnum8(event_status, "event_status", ownBits<1, 2, 4>).ReadOnly().Dynamic(),
    Enum8(event_notification_control_n, "event_notification_control_n", ownValues<0, 1, 2, 3>),
    BitEnum8(dev_operating_mode_mask, "dev_operating_mode_mask", ownBits<1>),
    BitEnum8(device_status_mask, "device_status_mask", deviceStatusMaskBits),
    BitEnum8(extended_fld_device_status_mask, "extended_fld_device_status_mask", extendedFldDeviceStatusBits),
    BitEnum8(standardized_status_0_mask, "standardized_status_0_mask", ownBits<1, 2, 4, 8, 16, 32, 64>),
    BitEnum8(standardized_status_1_mask, "standardized_status_1_mask", reservedBit),
    BitEnum8(standardized_status_2_mask, "standardized_status_2_mask", ownBits<1, 2>),
    BitEnum8(standardized_status_3_mask, "standardized_status_3_mask", ownBits<1, 4, 8>),
    BitEnum8(analog_channel_saturated1_mask, "analog_channel_saturated1_mask", ownBits<1, 2, 4, 8>),
    BitEnum8(analog_channel_fixed1_mask, "analog_channel_fixed1_mask", ownBits<1, 2, 4, 8>),
    BitEnum8(device_status_latched_value, "device_status_latched_value", deviceStatusMaskBits).WriteOnly(),
    BitEnum8(extended_fld_device_status_latched_value, "extended_fld_device_status_latched_value",
             extendedFldDeviceStatusBits).WriteOnly(),
    Enum8(dev_operating_mode_latched_value, "dev_operating_mode_latched_value", reservedValue).WriteOnly(),
    BitEnum8(standardized_status_0_latched_value, "standardized_status_0_latched_value",
             ownBits<1, 2, 4, 8, 16, 32, 64>).WriteOnly(),
    BitEnum8(standardized_status_1_latched_value, "standardized_status_1_latched_value", reservedBit).WriteOnly(),
    BitEnum8(standardized_status_2_latched_value, "standardized_status_2_latched_value", ownBits<1, 2>).WriteOnly(),
    BitEnum8(standardized_status_3_latched_value, "standardized_status_3_latched_value", ownBits<1, 4, 8>).WriteOnly(),
    BitEnum8(analog_channel_saturated1_latched_value, "analog_channel_saturated1_latched_value", ownBits<1, 2, 4, 8>)
        .WriteOnly(),
    BitEnum8(analog_channel_fixed1_latched_value, "analog_channel_fixed1_latched_value", ownBits<1, 2, 4, 8>)
        .WriteOnly(),
    Index8(eventNumber, "eventNumber", IndexArray::events).Internal(),
    UInt8(number_events_supported, "number_events_supported").Range(atLeastOne).ReadOnly(),
    BitEnum8(device_specific_status_0_mask, "device_specific_status_0_mask", specificStatus0Bits),
    BitEnum8(device_specific_status_1_mask, "device_specific_status_1_mask", specificStatus1Bits),
    BitEnum8(device_specific_status_2_mask, "device_specific_status_2_mask", specificStatus2Bits),
    BitEnum8(device_specific_status_3_mask, "device_specific_status_3_mask", statusByte3),
    BitEnum8(device_specific_status_4_mask, "device_specific_status_4_mask", statusByte4),
    BitEnum8(device_specific_status_5_mask, "device_specific_status_5_mask", statusByte5),
    BitEnum8(device_specific_status_0_latched_value, "device_specific_status_0_latched_value", statusByte0).WriteOnly(),
    BitEnum8(device_specific_status_1_latched_value, "device_specific_status_1_latched_value", statusByte1).WriteOnly(),
    BitEnum8(device_specific_status_2_latched_value, "device_specific_status_2_latched_value", statusByte2).WriteOnly(),
    BitEnum8(device_specific_status_3_latched_value, "device_specific_status_3_latched_value", statusByte3).WriteOnly(),
    BitEnum8(device_specific_status_4_latched_value, "device_specific_status_4_latched_value", statusByte4).WriteOnly(),
    BitEnum8(device_specific_status_5_latched_value, "device_specific_status_5_latched_value", statusByte5).WriteOnly(),
    UInt16(config_change_counter_latched_value, "config_change_counter_latched_value").WriteOnly(),
    UInt32(time_of_first_unack_event, "time_of_first_unack_event").TimeOfDay(),
    UInt32(event_notification_retry_time_event, "event_notification_retry_time_event").Time(),
    UInt32(max_update_time_event, "max_update_time_event").Time(),
    UInt32(event_debounce_interval_event, "event_debounce_interval_event").Time(),
};
}
