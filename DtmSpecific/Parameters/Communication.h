/*
 * Describes what is known of the connection: the response code and error bits of an exchange,
 * preambles, message counters and the state of the wireless side. Most of it is read-only, and
 * what changes by itself is also dynamic. Lists of device types and manufacturers come from their
 * own headers and serve both the wireless module and the subdevice.
 */
#pragma once

#include "DtmSpecific/Parameters/DeviceTypes.h"
#include "DtmSpecific/Parameters/Manufacturers.h"
#include "DtmSpecific/Parameters/ParameterRow.h"

// Communication: its counters, its faults and the wireless side.
// clang-format off
namespace ParameterTable
{
// Whole values, of which exactly one applies. The codes have gaps, for instance after 0 and
// between 7 and 16.
constexpr EnumEntry responseValues[] = {
    {0, "success"},
    {2, "invalid_selection"},
    {3, "passed_parameter_too_large"},
    {4, "passed_parameter_too_small"},
    {5, "too_few_data_bytes_recieved"},
    {6, "xmtr_specific_command_error"},
    {7, "in_write_protect_mode"},
    {16, "access_restricted"},
    {32, "busy"},
    {33, "delayed_response_initiated"},
    {34, "delayed_response_running"},
    {35, "delayed_response_dead"},
    {36, "delayed_response_conflict"},
    {64, "Command_not_implemented"},
};

// Bits that can occur together: 24 is 16 + 8, a framing error and a longitudinal parity error. The
// bits 1, 4 and 128 have no text.
constexpr EnumEntry commStatusBits[] = {
    {2, "buffer_overflow"},
    {8, "longitudinal_parity_error"},
    {16, "framing_error"},
    {32, "overrun_error"},
    {64, "vertical_parity_error"},
};

// Applies to response_preambles only; request_preambles has no range.
constexpr NumericRange preambles[] = {{5, 20}};

// The row join_status is 16 bits wide because its highest bit is 1024. The counters are UInt16 and
// so cannot show more than 65535.
constexpr Row communication[] = {
    Enum8(power_source, "power_source", ownValues<0, 1, 2>).ReadOnly(),
    Enum8(wireless_mode, "wireless_mode", ownValues<0, 1, 2, 3, 4, 5, 6>).ReadOnly().Dynamic(),
    BitEnum16(join_status, "join_status", ownBits<1, 2, 4, 8, 16, 32, 64, 128, 256, 512, 1024>).ReadOnly().Dynamic(),
    Enum8(network_access_mode, "network_access_mode", ownValues<0, 1, 2, 3, 4>),
    Enum8(join_mode, "join_mode", ownValues<0, 1, 2>),
    Enum8(device_power_status, "device_power_status", ownValues<0, 1, 2, 3, 4>).ReadOnly().Dynamic(),
    Enum8(master_mode, "master_mode", ownValues<1, 0>),
    Enum16(wireless_module_device_type, "wireless_module_device_type", knownDeviceTypes).ReadOnly(),
    Enum16(wireless_module_manufacturer_id, "wireless_module_manufacturer_id", manufacturers).ReadOnly(),
    Enum16(subdev_expanded_device_type, "subdev_expanded_device_type", knownDeviceTypes).ReadOnly(),
    Enum16(subdev_manufacturer_id, "subdev_manufacturer_id", manufacturers).ReadOnly(),
    Enum8(response_code, "response_code", responseValues)
        .Texts("command_specific_response_code", "command_specific_response_code_help").ReadOnly(),
    BitEnum8(comm_status, "comm_status", commStatusBits)
        .Texts("communications_error_summary", "communications_error_summary_help").ReadOnly().Dynamic(),
    UInt8(request_preambles, "request_preambles")
        .Texts("number_of_request_preambles", "number_of_request_preambles_help").ReadOnly(),
    UInt8(response_preambles, "response_preambles")
        .Texts("number_of_response_preambles", "number_of_response_preambles_help").Range(preambles).ReadOnly(),
    UInt16(STX_count, "STX_count").ReadOnly().Dynamic(),
    UInt16(ACK_count, "ACK_count").ReadOnly().Dynamic(),
    UInt16(BACK_count, "BACK_count").ReadOnly().Dynamic(),
    UInt16(subdevice_missing, "subdevice_missing"),
};
}
