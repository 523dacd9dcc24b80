/*
 * Describes HART commands as compile-time tables: for each command number, the items sent, the
 * items expected back and the response codes that may come with them. Each command has its own
 * namespace, so the names request, response, transactions, responseCodes and command can repeat
 * without clashing. Within a namespace, item arrays are paired into transactions, and the command
 * object is built from its number, the transactions and the codes, so the arrays must be declared
 * before it. Nothing is executed here. Commands affect each other only through shared parameters,
 * where one sends or receives what another also uses.
 */
#pragma once

#include "DtmSpecific/Commands/CommandItems.h"
#include "DtmSpecific/Commands/ResponseCodes.h"

// The common-practice commands that this transmitter answers, up to 95: range, trims, assignments, clock and trend.
// clang-format off
namespace CommandTable
{
using namespace ResponseCode;

// Read Device Variables
namespace Command33
{
constexpr CTransactionItem request[] = {
    Constant(0),
    Constant(1),
    Constant(2),
    Constant(3),
};
// Each slot is a triple of code, unit and value. The constant must agree with the index of the two
// DeviceVariable items after it: the third triple expects code 2 and fills variable 2. If a slot
// in the request changes, its triple has to change too, or a value lands in the wrong variable.
constexpr CTransactionItem response[] = {
    Constant(0),
    DeviceVariable(0, Member::DIGITAL_UNITS),
    DeviceVariable(0, Member::DIGITAL_VALUE),
    Constant(1),
    DeviceVariable(1, Member::DIGITAL_UNITS),
    DeviceVariable(1, Member::DIGITAL_VALUE),
    Constant(2),
    DeviceVariable(2, Member::DIGITAL_UNITS),
    DeviceVariable(2, Member::DIGITAL_VALUE),
    Constant(3),
    DeviceVariable(3, Member::DIGITAL_UNITS),
    DeviceVariable(3, Member::DIGITAL_VALUE),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    update_failure, access_restricted,
};
constexpr CHARTCommand command{33, transactions, responseCodes};
}

// Write Primary Variable Range Values
namespace Command35
{
// The unit comes first and applies to both limits, then the upper limit goes before the lower one.
// For a range of 0 to 100 the values are 100, then 0. Swapping them gives a message of the same
// length, so the mistake would show up only as an inverted range.
constexpr CTransactionItem request[] = {
    rangeUnit,
    Value(upperRange_value),
    Value(lowerRange_value),
};
// The limits that come back go to Scaling items, not to the two parameters that were sent. As the
// device may answer set_to_nearest_possible_value, the reply and not the request tells which range
// is in force.
constexpr CTransactionItem response[] = {
    rangeUnit,
    Scaling(Member::urv),
    Scaling(Member::lrv),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, set_to_nearest_possible_value, lower_range_value_too_high, lower_range_value_too_low,
    upper_range_value_too_high, upper_range_value_too_low, URV_and_LRV_out_of_limits, span_too_small, access_restricted,
    invalid_units, invalid_span, busy,
};
constexpr CHARTCommand command{35, transactions, responseCodes};
}

// Set Primary Variable Upper Range Value
namespace Command36
{
// The empty inner braces still make one transaction, without data in either direction. The device
// takes the process value applied at that moment as the new upper limit, so the right input must
// be present beforehand, and the new limit has to be read back separately.
constexpr CHARTTransaction transactions[] = {{}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, in_write_protect_mode, set_to_nearest_possible_value,
    applied_process_too_high, applied_process_too_low, span_too_small, access_restricted, invalid_span, busy,
};
constexpr CHARTCommand command{36, transactions, responseCodes};
}

// Set Primary Variable Lower Range Value
namespace Command37
{
constexpr CHARTTransaction transactions[] = {{}};
// Moving the lower limit also shifts the upper one to keep the span, hence
// new_LRV_pushed_URV_over_USL. With a range of 0 to 100, an applied value of 10 asks for 10 to
// 110, which an upper sensor limit of 105 cannot hold.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, in_write_protect_mode, applied_process_too_high,
    applied_process_too_low, new_LRV_pushed_URV_over_USL, access_restricted, invalid_span, busy,
};
constexpr CHARTCommand command{37, transactions, responseCodes};
}

// Enter/Exit Fixed Current Mode
namespace Command40
{
// One command both enters and leaves the mode: 12 mA holds the output at that level, and 0 lets it
// follow the process value again. A caller must send 0 when done, or the loop current stays fixed.
constexpr CTransactionItem request[] = {
    Value(loopCurrent),
};
constexpr CTransactionItem response[] = {
    AnalogOutput(Member::loop_current),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, passed_parameter_too_large, passed_parameter_too_small, too_few_data_bytes_recieved,
    xmtr_specific_command_error, in_write_protect_mode, in_multidrop_mode, access_restricted, busy,
};
constexpr CHARTCommand command{40, transactions, responseCodes};
}

// Perform Device Reset
namespace Command42
{
constexpr CHARTTransaction transactions[] = {{}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, access_restricted, busy,
};
constexpr CHARTCommand command{42, transactions, responseCodes};
}

// Set Primary Variable Zero
namespace Command43
{
// Acts on the primary variable without a selector, while command 52 takes the code of a device
// variable. The present process value becomes zero, so the sensor must be at its zero point when
// this is sent.
constexpr CHARTTransaction transactions[] = {{}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, in_write_protect_mode, applied_process_too_high,
    applied_process_too_low, access_restricted, busy,
};
constexpr CHARTCommand command{43, transactions, responseCodes};
}

// Trim Loop Current Zero
namespace Command45
{
// Sends the current read on an external meter, not a target. Command 40 uses the same parameter
// for the level to hold, so it must be refilled in between: after fixing 4 mA and reading 3.98 mA
// on the meter, loopCurrent is set to 3.98.
constexpr CTransactionItem request[] = {
    Value(loopCurrent),
};
constexpr CTransactionItem response[] = {
    AnalogOutput(Member::loop_current),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, passed_parameter_too_large, passed_parameter_too_small, too_few_data_bytes_recieved,
    xmtr_specific_command_error, in_write_protect_mode, not_in_proper_current_mode, in_multidrop_mode,
    access_restricted, busy,
};
constexpr CHARTCommand command{45, transactions, responseCodes};
}

// Trim Loop Current Gain
namespace Command46
{
constexpr CTransactionItem request[] = {
    Value(loopCurrent),
};
constexpr CTransactionItem response[] = {
    AnalogOutput(Member::loop_current),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
// As with command 45, not_in_proper_current_mode sets the order: command 40 has to fix the output
// first, here at the upper end of the loop, because a current that follows the process cannot be
// compared with a meter reading.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, passed_parameter_too_large, passed_parameter_too_small, too_few_data_bytes_recieved,
    xmtr_specific_command_error, in_write_protect_mode, not_in_proper_current_mode, in_multidrop_mode,
    access_restricted, busy,
};
constexpr CHARTCommand command{46, transactions, responseCodes};
}

// Read Dynamic Variable Assignments
namespace Command50
{
// The assignments arrive in the same parameters that command 51 sends. Since that write carries
// all four codes, reading first lets a caller change one and return the other three unchanged.
constexpr CTransactionItem response[] = {
    Value(primary_variable_code),
    Value(secondary_variable_code),
    Value(tertiary_variable_code),
    Value(quaternary_variable_code),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, access_restricted,
};
constexpr CHARTCommand command{50, transactions, responseCodes};
}

// Write Dynamic Variable Assignments
namespace Command51
{
constexpr CTransactionItem request[] = {
    Value(primary_variable_code),
    Value(secondary_variable_code),
    Value(tertiary_variable_code),
    Value(quaternary_variable_code),
};
// One array stands for both directions because the device answers this write by returning the same
// items. An item added to the request therefore becomes part of the expected reply as well.
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, access_restricted, busy,
};
constexpr CHARTCommand command{51, transactions, responseCodes};
}

// Set Device Variable Zero
namespace Command52
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, applied_process_too_high, applied_process_too_low, access_restricted, busy,
};
constexpr CHARTCommand command{52, transactions, responseCodes};
}

// Write Device Variable Units
namespace Command53
{
// The selector comes first, and the unit after it belongs to the variable it names, so
// device_variable_code has to be set before the unit is chosen.
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::DIGITAL_UNITS),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// A rejected variable or unit has entries ending in _11 and _12 here, not the
// invalid_device_variable and invalid_units that commands 79 and 82 list, so their lists cannot
// simply be copied.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    invalid_device_variable_11, invalid_units_12, access_restricted, busy,
};
constexpr CHARTCommand command{53, transactions, responseCodes};
}

// Read Device Variable Information
namespace Command54
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
};
// One reply delivers what three writes change: the unit of command 53, the damping of 55 and the
// serial number of 56. The remaining items, such as the sensor limits and the minimum span, are
// not written by a command in this table.
constexpr CTransactionItem response[] = {
    Value(device_variable_code),
    SelectedVariable(Member::sensor_serial_number),
    SelectedVariable(Member::DIGITAL_UNITS),
    SelectedVariable(Member::UPPER_SENSOR_LIMIT),
    SelectedVariable(Member::LOWER_SENSOR_LIMIT),
    SelectedVariable(Member::damping_value),
    SelectedVariable(Member::minimum_span),
    SelectedVariable(Member::classification),
    SelectedVariable(Member::device_family),
    SelectedVariable(Member::UPDATE_TIME_PERIOD),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    access_restricted, busy,
};
constexpr CHARTCommand command{54, transactions, responseCodes};
}

// Write Device Variable Damping Value
namespace Command55
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::damping_value),
};
// The reply may differ from what was sent: after set_to_nearest_possible_value it carries the
// damping in use. A request for 1.3 might come back as 1.5, so the returned value is the one to
// show.
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, passed_parameter_too_large, passed_parameter_too_small,
    too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode, set_to_nearest_possible_value,
    access_restricted, busy,
};
constexpr CHARTCommand command{55, transactions, responseCodes};
}

// Write Device Variable Transducer Serial Number
namespace Command56
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::sensor_serial_number),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, access_restricted, busy,
};
constexpr CHARTCommand command{56, transactions, responseCodes};
}

// Write Number of Response Preambles
namespace Command59
{
constexpr CTransactionItem request[] = {
    Value(response_preambles),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, passed_parameter_too_large, passed_parameter_too_small, too_few_data_bytes_recieved,
    xmtr_specific_command_error, in_write_protect_mode, set_to_nearest_possible_value, access_restricted, busy,
};
constexpr CHARTCommand command{59, transactions, responseCodes};
}

// Lock Device
namespace Command71
{
constexpr CTransactionItem request[] = {
    Value(lock_device_code),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// A device may put off its final answer, hence the four delayed_response codes. After
// delayed_response_initiated or delayed_response_running, the host repeats the same request until
// the result comes; delayed_response_dead ends the wait without one. Commands 79, 82 and 83 list
// the same four.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, invalid_lock_code,
    cannot_lock_device, access_restricted, busy, delayed_response_initiated, delayed_response_running,
    delayed_response_dead, delayed_response_conflict,
};
constexpr CHARTCommand command{71, transactions, responseCodes};
}

// Read Lock Device State
namespace Command76
{
// Has its own parameter, so polling the state does not overwrite the lock_device_code that command
// 71 sends.
constexpr CTransactionItem response[] = {
    Value(lock_device_status_code),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, access_restricted, busy,
};
constexpr CHARTCommand command{76, transactions, responseCodes};
}

// Write Device Variable
namespace Command79
{
// The last three items are parts of one status byte, cut out by masks that do not overlap and
// together fill it: 0xC0 | 0x30 | 0x0F is 0xFF. From a byte 0xD2 they pick 0xC0, 0x10 and 0x02.
// The three must stay together and in this order, or the byte is no longer complete.
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::SIMULATED),
    SelectedVariable(Member::DIGITAL_UNITS),
    SelectedVariable(Member::DIGITAL_VALUE),
    SelectedVariable(Member::DATA_QUALITY, 0xC0),
    SelectedVariable(Member::LIMIT_STATUS, 0x30),
    SelectedVariable(Member::DEVICE_FAMILY_STATUS, 0x0F),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, invalid_write_device_variable, access_restricted, invalid_device_variable, invalid_units,
    device_variable_not_allowed, busy, delayed_response_initiated, delayed_response_running, delayed_response_dead,
    delayed_response_conflict,
};
constexpr CHARTCommand command{79, transactions, responseCodes};
}

// Read Device Variable Trim Points
namespace Command80
{
// The trim commands 80 to 83 select with device_variable_trim_code, so preparing a trim leaves the
// device_variable_code of commands 52 to 56 and 79 as it is.
constexpr CTransactionItem request[] = {
    Value(device_variable_trim_code),
};
constexpr CTransactionItem response[] = {
    Value(device_variable_trim_code),
    TrimmedVariable(Member::TRIM_CMD80_UNITS),
    TrimmedVariable(Member::LOWER_TRIM_POINT),
    TrimmedVariable(Member::UPPER_TRIM_POINT),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, invalid_device_variable, device_variable_not_allowed, busy,
};
constexpr CHARTCommand command{80, transactions, responseCodes};
}

// Read Device Variable Trim Guidelines
namespace Command81
{
constexpr CTransactionItem request[] = {
    Value(device_variable_trim_code),
};
// Gives the bounds to respect before command 82: each point must lie between its own minimum and
// maximum, and the two must be at least the differential apart. With bounds of 0 to 10 and 90 to
// 100 and a differential of 85, the points 8 and 92 are each within bounds but only 84 apart.
constexpr CTransactionItem response[] = {
    Value(device_variable_trim_code),
    TrimmedVariable(Member::TRIM_POINT_SUPPORT),
    TrimmedVariable(Member::TRIM_CMD81_UNITS),
    TrimmedVariable(Member::MINIMUM_LOWER_TRIM_POINT),
    TrimmedVariable(Member::MAXIMUM_LOWER_TRIM_POINT),
    TrimmedVariable(Member::MINIMUM_UPPER_TRIM_POINT),
    TrimmedVariable(Member::MAXIMUM_UPPER_TRIM_POINT),
    TrimmedVariable(Member::MINIMUM_TRIM_DIFFERENTIAL),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, invalid_device_variable, device_variable_not_allowed, busy,
};
constexpr CHARTCommand command{81, transactions, responseCodes};
}

// Write Device Variable Trim Point
namespace Command82
{
constexpr CTransactionItem request[] = {
    Value(device_variable_trim_code),
    TrimmedVariable(Member::TRIM_POINT_SUPPORT),
    TrimmedVariable(Member::TRIM_CMD82_UNITS),
    TrimmedVariable(Member::DIGITAL_VALUE),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// A trim can be refused for the value sent (passed_parameter), for the process really applied
// (applied_process) or for the size of the resulting correction (excess_correction_attempted). The
// applied process therefore has to be stable at the trim point before this is sent.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, passed_parameter_too_large, passed_parameter_too_small,
    too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode, applied_process_too_high,
    applied_process_too_low, excess_correction_attempted, computational_error, span_too_small, access_restricted,
    invalid_device_variable, invalid_units, device_variable_not_allowed, busy, delayed_response_initiated,
    delayed_response_running, delayed_response_dead, delayed_response_conflict,
};
constexpr CHARTCommand command{82, transactions, responseCodes};
}

// Reset Device Variable Trim
namespace Command83
{
constexpr CTransactionItem request[] = {
    Value(device_variable_trim_code),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, in_write_protect_mode,
    access_restricted, invalid_device_variable, device_variable_not_allowed, busy, delayed_response_initiated,
    delayed_response_running, delayed_response_dead, delayed_response_conflict,
};
constexpr CHARTCommand command{83, transactions, responseCodes};
}

// Set Real-Time Clock
namespace Command89
{
// The two zeros fill the reserved end of the message. They are needed for its full length, since a
// shorter one can be answered with too_few_data_bytes_recieved, but they are not returned, which
// is why the response is a separate array.
constexpr CTransactionItem request[] = {
    Value(time_set),
    Value(last_clock_date),
    Value(last_clock_time_new),
    Constant(0),
    Constant(0),
};
constexpr CTransactionItem response[] = {
    Value(time_set),
    Value(last_clock_date),
    Value(last_clock_time_new),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, passed_parameter_too_large, too_few_data_bytes_recieved,
    xmtr_specific_command_error, in_write_protect_mode, access_restricted,
};
constexpr CHARTCommand command{89, transactions, responseCodes};
}

// Read Real-Time Clock
namespace Command90
{
// Two pairs of date and time: the clock now, and the moment it was last set. The second pair
// shares its parameters with command 89, so this read replaces a time prepared for setting the
// clock. Fill in the new time after it, not before.
constexpr CTransactionItem response[] = {
    Value(current_date),
    Value(current_time_new),
    Value(last_clock_date),
    Value(last_clock_time_new),
    Value(real_time_clock_flag),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, xmtr_specific_command_error};
constexpr CHARTCommand command{90, transactions, responseCodes};
}

// Read Trend Configuration
namespace Command91
{
constexpr CTransactionItem request[] = {
    Value(trend_number),
};
constexpr CTransactionItem response[] = {
    Value(trend_number),
    Value(number_trends_supported),
    Trend(Member::TREND_CONTROL),
    Trend(Member::TREND_DEVICE_VARIABLE_CODE),
    Trend(Member::TREND_SAMPLE_INTERVAL),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
// The entry in braces gives number, class and text key directly, for a code whose meaning depends
// on the command. Code 11 occurs for commands 91, 92 and 93, each time with a key of its own,
// formed from the command number and the code.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error_entry,
    {11, DataEntryError, "CMD_91_11_Descr"},
};
constexpr CHARTCommand command{91, transactions, responseCodes};
}

// Write Trend Configuration
namespace Command92
{
// Leaves out number_trends_supported, which is a fact of the device and not a setting. The three
// settings are written together, so command 91 should fill them first if only one is to change.
constexpr CTransactionItem request[] = {
    Value(trend_number),
    Trend(Member::TREND_CONTROL),
    Trend(Member::TREND_DEVICE_VARIABLE_CODE),
    Trend(Member::TREND_SAMPLE_INTERVAL),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, passed_parameter_too_large, passed_parameter_too_small,
    too_few_data_bytes_recieved, xmtr_specific_command_error_entry, in_write_protect_mode,
    set_to_nearest_possible_value, {11, DataEntryError, "CMD_92_11_Descr"}, access_restricted, invalid_device_variable,
};
constexpr CHARTCommand command{92, transactions, responseCodes};
}

// Read Trend
namespace Command93
{
constexpr CTransactionItem request[] = {
    Value(trend_number),
};
// Seven header items are followed by twelve samples of four items, 48 in all. Only sample 0 has a
// date and time; the others are placed by their distance in sample intervals: at 60 s per sample,
// sample 3 lies 3 * 60 = 180 s from sample 0. The masked items of a sample split one byte as in
// command 79, so each group must stay whole and in order.
constexpr CTransactionItem response[] = {
    Value(trend_number),
    Trend(Member::TREND_DEVICE_VARIABLE_CODE),
    Trend(Member::TREND_CLASSIFICATION),
    Trend(Member::TREND_DIGITAL_UNITS),
    Trend(Member::TREND_0_DATE_STAMP),
    Trend(Member::TREND_0_TIME_STAMP),
    Trend(Member::TREND_SAMPLE_INTERVAL),
    TrendValue(0, Member::trend_value),
    TrendValue(0, Member::trend_value_data_quality, 0xC0),
    TrendValue(0, Member::LIMIT_STATUS, 0x30),
    TrendValue(0, Member::trend_value_device_family_status, 0x0F),
    TrendValue(1, Member::trend_value),
    TrendValue(1, Member::trend_value_data_quality, 0xC0),
    TrendValue(1, Member::LIMIT_STATUS, 0x30),
    TrendValue(1, Member::trend_value_device_family_status, 0x0F),
    TrendValue(2, Member::trend_value),
    TrendValue(2, Member::trend_value_data_quality, 0xC0),
    TrendValue(2, Member::LIMIT_STATUS, 0x30),
    TrendValue(2, Member::trend_value_device_family_status, 0x0F),
    TrendValue(3, Member::trend_value),
    TrendValue(3, Member::trend_value_data_quality, 0xC0),
    TrendValue(3, Member::LIMIT_STATUS, 0x30),
    TrendValue(3, Member::trend_value_device_family_status, 0x0F),
    TrendValue(4, Member::trend_value),
    TrendValue(4, Member::trend_value_data_quality, 0xC0),
    TrendValue(4, Member::LIMIT_STATUS, 0x30),
    TrendValue(4, Member::trend_value_device_family_status, 0x0F),
    TrendValue(5, Member::trend_value),
    TrendValue(5, Member::trend_value_data_quality, 0xC0),
    TrendValue(5, Member::LIMIT_STATUS, 0x30),
    TrendValue(5, Member::trend_value_device_family_status, 0x0F),
    TrendValue(6, Member::trend_value),
    TrendValue(6, Member::trend_value_data_quality, 0xC0),
    TrendValue(6, Member::LIMIT_STATUS, 0x30),
    TrendValue(6, Member::trend_value_device_family_status, 0x0F),
    TrendValue(7, Member::trend_value),
    TrendValue(7, Member::trend_value_data_quality, 0xC0),
    TrendValue(7, Member::LIMIT_STATUS, 0x30),
    TrendValue(7, Member::trend_value_device_family_status, 0x0F),
    TrendValue(8, Member::trend_value),
    TrendValue(8, Member::trend_value_data_quality, 0xC0),
    TrendValue(8, Member::LIMIT_STATUS, 0x30),
    TrendValue(8, Member::trend_value_device_family_status, 0x0F),
    TrendValue(9, Member::trend_value),
    TrendValue(9, Member::trend_value_data_quality, 0xC0),
    TrendValue(9, Member::LIMIT_STATUS, 0x30),
    TrendValue(9, Member::trend_value_device_family_status, 0x0F),
    TrendValue(10, Member::trend_value),
    TrendValue(10, Member::trend_value_data_quality, 0xC0),
    TrendValue(10, Member::LIMIT_STATUS, 0x30),
    TrendValue(10, Member::trend_value_device_family_status, 0x0F),
    TrendValue(11, Member::trend_value),
    TrendValue(11, Member::trend_value_data_quality, 0xC0),
    TrendValue(11, Member::LIMIT_STATUS, 0x30),
    TrendValue(11, Member::trend_value_device_family_status, 0x0F),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
// Code 8 is a warning, so the samples still come with it, while code 11 is an error and the reply
// brings no trend.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error_entry,
    {8, MiscellaneousWarning, "CMD_93_8_Descr"}, {11, DataEntryError, "CMD_93_11_Descr"},
};
constexpr CHARTCommand command{93, transactions, responseCodes};
}

// Read Device Communications Statistics
namespace Command95
{
// The device counts the requests it received, its replies and its burst messages. Two readings
// have to be compared to learn something: if STX_count rises by 50 and ACK_count by 48, two
// requests went unanswered.
constexpr CTransactionItem response[] = {
    Value(STX_count),
    Value(ACK_count),
    Value(BACK_count),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, xmtr_specific_command_error};
constexpr CHARTCommand command{95, transactions, responseCodes};
}
}
