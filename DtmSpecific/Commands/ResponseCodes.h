/*
 * Names the combinations of number, error class and text with which the command tables describe a
 * device's answer. The tables put these constants into their responseCodes lists; a code with a
 * meaning of its own in one command can be written out in that list instead. An answer carries
 * just the number, so where several constants share a number, the list of the command that was
 * sent decides which meaning applies. A list should therefore hold a number once. The constants
 * stand in ascending order of number.
 */
#pragma once

#include "DeviceModel/Commands/HartCommand.h"

// The response codes that many commands share. A command lists the codes that the device may answer to it; the same
// code can mean something else in another command.
namespace ResponseCode
{
using enum CHARTResponseCode::Type;

// The error classes need no qualifier because of the using enum above. A namespace that says using
// namespace ResponseCode sees them too, which lets the table of command 9 write {14,
// MiscellaneousWarning, ...} in place.
constexpr CHARTResponseCode no_command_specific_errors{0, Success, "no_command_specific_errors"};
constexpr CHARTResponseCode invalid_poll_address_selection{2, DataEntryError, "invalid_poll_address_selection"};
constexpr CHARTResponseCode invalid_selection{2, DataEntryError, "invalid_selection"};
constexpr CHARTResponseCode passed_parameter_too_large{3, DataEntryError, "passed_parameter_too_large"};
constexpr CHARTResponseCode passed_parameter_too_small{4, DataEntryError, "passed_parameter_too_small"};
constexpr CHARTResponseCode too_few_data_bytes_recieved{5, DataEntryError, "too_few_data_bytes_recieved"};
// Same number and text as the constant above but another class. The class is part of the constant,
// so a command that treats code 5 differently needs this second name.
constexpr CHARTResponseCode too_few_data_bytes_recieved_misc{5, MiscellaneousError, "too_few_data_bytes_recieved"};
constexpr CHARTResponseCode xmtr_specific_command_error{6, MiscellaneousError, "xmtr_specific_command_error"};
// Code 6 also exists in two classes; the one without a suffix is the miscellaneous error that the
// universal commands list.
constexpr CHARTResponseCode xmtr_specific_command_error_entry{6, DataEntryError, "xmtr_specific_command_error"};
constexpr CHARTResponseCode in_write_protect_mode{7, ModeError, "in_write_protect_mode"};
// Code 8 has four meanings. In the answer to command 1 it is update_failure, in the answer to
// command 48 it is update_in_progress.
constexpr CHARTResponseCode all_but_running_flushed{8, MiscellaneousWarning, "all_but_running_flushed"};
constexpr CHARTResponseCode set_to_nearest_possible_value{8, DataEntryWarning, "set_to_nearest_possible_value"};
constexpr CHARTResponseCode update_failure{8, MiscellaneousWarning, "update_failure"};
constexpr CHARTResponseCode update_in_progress{8, MiscellaneousWarning, "update_in_progress"};
constexpr CHARTResponseCode applied_process_too_high{9, ProcessError, "applied_process_too_high"};
constexpr CHARTResponseCode invalid_date_code_detected{9, DataEntryError, "invalid_date_code_detected"};
// Codes 9 to 12 go through the limits of a range in a fixed order: lower value too high, lower too
// low, upper too high, upper too low.
constexpr CHARTResponseCode lower_range_value_too_high{9, DataEntryError, "lower_range_value_too_high"};
constexpr CHARTResponseCode not_in_proper_current_mode{9, ModeError, "not_in_proper_current_mode"};
constexpr CHARTResponseCode applied_process_too_low{10, ProcessError, "applied_process_too_low"};
constexpr CHARTResponseCode invalid_lock_code{10, DataEntryError, "invalid_lock_code"};
constexpr CHARTResponseCode invalid_write_device_variable{10, DataEntryError, "invalid_write_device_variable"};
constexpr CHARTResponseCode lower_range_value_too_low{10, DataEntryError, "lower_range_value_too_low"};
constexpr CHARTResponseCode cannot_lock_device{11, ModeError, "cannot_lock_device"};
constexpr CHARTResponseCode excess_correction_attempted{11, MiscellaneousError, "excess_correction_attempted"};
constexpr CHARTResponseCode in_multidrop_mode{11, ModeError, "in_multidrop_mode"};
// The suffix is the number, because the plain name belongs to code 17 with the same text. Taking
// the wrong one of the two compiles, but the command then describes a different answer. The units
// at 12 and 18 are such a pair as well.
constexpr CHARTResponseCode invalid_device_variable_11{11, DataEntryError, "invalid_device_variable"};
constexpr CHARTResponseCode upper_range_value_too_high{11, DataEntryError, "upper_range_value_too_high"};
constexpr CHARTResponseCode invalid_mode_selection{12, ModeError, "invalid_mode_selection"};
constexpr CHARTResponseCode invalid_units_12{12, DataEntryError, "invalid_units"};
constexpr CHARTResponseCode upper_range_value_too_low{12, DataEntryError, "upper_range_value_too_low"};
constexpr CHARTResponseCode URV_and_LRV_out_of_limits{13, DataEntryError, "URV_and_LRV_out_of_limits"};
constexpr CHARTResponseCode computational_error{13, MiscellaneousError, "computational_error"};
constexpr CHARTResponseCode new_LRV_pushed_URV_over_USL{14, DataEntryWarning, "new_LRV_pushed_URV_over_USL"};
constexpr CHARTResponseCode span_too_small{14, DataEntryWarning, "span_too_small"};
constexpr CHARTResponseCode access_restricted{16, ModeError, "access_restricted"};
constexpr CHARTResponseCode invalid_device_variable{17, DataEntryError, "invalid_device_variable"};
constexpr CHARTResponseCode invalid_units{18, DataEntryError, "invalid_units"};
constexpr CHARTResponseCode device_variable_not_allowed{19, DataEntryError, "device_variable_not_allowed"};
constexpr CHARTResponseCode invalid_span{29, DataEntryError, "invalid_span"};
constexpr CHARTResponseCode busy{32, ModeError, "busy"};
// Codes 33 to 36 belong to HART's delayed responses: a device that needs longer than one answer
// allows replies 33 first, and the master repeats the command to fetch the result. Command 22
// lists all four.
constexpr CHARTResponseCode delayed_response_initiated{33, ModeError, "delayed_response_initiated"};
constexpr CHARTResponseCode delayed_response_running{34, ModeError, "delayed_response_running"};
constexpr CHARTResponseCode delayed_response_dead{35, ModeError, "delayed_response_dead"};
constexpr CHARTResponseCode delayed_response_conflict{36, ModeError, "delayed_response_conflict"};
}
