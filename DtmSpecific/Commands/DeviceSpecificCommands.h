/*
 * Lays out the device-specific commands as compile-time tables, one namespace per command, each
 * built up from item arrays to a command object. Several settings come as a read and a write that
 * use the same parameters, so the read fills what the write then sends. Commands that act on one
 * variable put device_variable_code first in the message, and it has to be set before they are
 * sent. Errors peculiar to a command are listed inline with number, class and a text key that
 * repeats the command number and the code.
 */
#pragma once

#include "DtmSpecific/Commands/CommandItems.h"
#include "DtmSpecific/Commands/ResponseCodes.h"

// The transmitter's own commands: sensor connection, current output, sensor errors, write protection, logged extremes.
// clang-format off
namespace CommandTable
{
using namespace ResponseCode;

// Read Cable Resistance
namespace Command142
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
};
// The selector is repeated before the resistance, so the value can be matched to the variable
// asked for. Command 143 sends the same member, which means that a read replaces an edited value
// not yet written.
constexpr CTransactionItem response[] = {
    Value(device_variable_code),
    SelectedVariable(Member::CABLE_RES_VALUE),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc,
};
constexpr CHARTCommand command{142, transactions, responseCodes};
}

// Write Cable Resistance
namespace Command143
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::CABLE_RES_VALUE),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// The request commands in this table use too_few_data_bytes_recieved_misc, not the plain entry of
// the common-practice commands. Both names are visible through ResponseCode, so picking the wrong
// one still compiles.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, in_write_protect_mode,
    {9, DataEntryError, "CMD_143_9_Descr"},
};
constexpr CHARTCommand command{143, transactions, responseCodes};
}

// Read Current Output Settings
namespace Command146
{
constexpr CTransactionItem response[] = {
    Value(current_output_100),
    Value(current_output_0),
    Value(current_output_upper_limit),
    Value(current_output_lower_limit),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
constexpr CHARTCommand command{146, transactions, responseCodes};
}

// Write Current Output Settings
namespace Command147
{
// All four values go out in one message. To change one, run command 146 first so that the other
// three hold the present settings of the device; otherwise old contents of the parameters are
// written.
constexpr CTransactionItem request[] = {
    Value(current_output_100),
    Value(current_output_0),
    Value(current_output_upper_limit),
    Value(current_output_lower_limit),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved_misc, in_write_protect_mode,
    {9, DataEntryError, "CMD_147_9_Descr"}, {10, DataEntryError, "CMD_147_10_Descr"},
    {11, DataEntryError, "CMD_147_11_Descr"}, {12, DataEntryError, "CMD_147_12_Descr"},
};
constexpr CHARTCommand command{147, transactions, responseCodes};
}

// Read Device Serial Number
namespace Command148
{
constexpr CTransactionItem response[] = {
    Value(deviceSerialNumber),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
constexpr CHARTCommand command{148, transactions, responseCodes};
}

// Read Sensor Error Settings
namespace Command150
{
constexpr CTransactionItem response[] = {
    Value(sensor_error_code),
    Value(shorted_sensor_value),
    Value(broken_sensor_value),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
constexpr CHARTCommand command{150, transactions, responseCodes};
}

// Write Sensor Error Settings
namespace Command151
{
constexpr CTransactionItem request[] = {
    Value(sensor_error_code),
    Value(shorted_sensor_value),
    Value(broken_sensor_value),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// Three values are sent but four specific codes, 9 to 12, can come back, so the codes cannot be
// matched to the fields by counting.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, in_write_protect_mode,
    {9, DataEntryError, "CMD_151_9_Descr"}, {10, DataEntryError, "CMD_151_10_Descr"},
    {11, DataEntryError, "CMD_151_11_Descr"}, {12, DataEntryError, "CMD_151_12_Descr"},
};
constexpr CHARTCommand command{151, transactions, responseCodes};
}

// Control Write Protection
namespace Command152
{
constexpr CTransactionItem request[] = {
    Value(write_protect_control_code),
    Value(write_protect_password),
    Value(new_write_protect_password),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// Does not list in_write_protect_mode, because this command changes the protection itself and has
// to be accepted while it is on.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, {1, DataEntryError, "CMD_152_1_Descr"}, too_few_data_bytes_recieved_misc,
};
constexpr CHARTCommand command{152, transactions, responseCodes};
}

// Override Output Trim
namespace Command154
{
constexpr CHARTTransaction transactions[] = {{}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, in_write_protect_mode};
constexpr CHARTCommand command{154, transactions, responseCodes};
}

// Read Maximum of the Differential Measurement
namespace Command155
{
constexpr CTransactionItem response[] = {
    Value(dif_measure_max_value),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
constexpr CHARTCommand command{155, transactions, responseCodes};
}

// Write Maximum of the Differential Measurement
namespace Command156
{
// Sends whatever dif_measure_max_value holds, and command 155 fills the same parameter. A new
// value must be entered after the last read, or the maximum just read is written back.
constexpr CTransactionItem request[] = {
    Value(dif_measure_max_value),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved_misc, in_write_protect_mode,
};
constexpr CHARTCommand command{156, transactions, responseCodes};
}

// Read or Reset Logged Extremes
namespace Command157
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    Value(max_min_control_code),
};
// Serves both requests. The reply repeats the control code into max_min_control_code, so a plain
// read leaves 1 there, and a caller who wants a reset has to set 0 again before using the first
// transaction.
constexpr CTransactionItem response[] = {
    Value(device_variable_code),
    Value(max_min_control_code),
    SelectedVariable(Member::MAX_LOGGED_VALUE),
    SelectedVariable(Member::MIN_LOGGED_VALUE),
};
// The control code 0 resets the log, so reading never sends what the parameter happens to hold.
constexpr CTransactionItem request1[] = {
    Value(device_variable_code),
    Constant(1),
};
// The first transaction takes the control code from its parameter, the second sends a fixed 1.
// Only their position tells them apart: if they were swapped, code that picks the second one for
// reading would send the parameter, and a 0 in it would clear the extremes.
constexpr CHARTTransaction transactions[] = {{request, response}, {request1, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc,
};
constexpr CHARTCommand command{157, transactions, responseCodes};
}

// Read Probe Configuration
namespace Command1025
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
};
constexpr CTransactionItem response[] = {
    Value(device_variable_code),
    SelectedVariable(Member::PROBE_TYPE),
    SelectedVariable(Member::NUMBER_WIRES),
    SelectedVariable(Member::TEMPERATURE_STD),
    SelectedVariable(Member::PROBE_CONNECTION),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, access_restricted,
    {17, MiscellaneousError, "CMD_1025_17_Descr"}, {19, MiscellaneousError, "CMD_1025_19_Descr"},
};
// The number does not fit into the one-byte command field. HART carries such extended numbers as
// two data bytes behind command 31, here 0x04 and 0x01, since 1025 = 4 * 256 + 1. The item arrays
// do not include these bytes.
constexpr CHARTCommand command{1025, transactions, responseCodes};
}

// Read Cold Junction Configuration
namespace Command1026
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
};
// PROBE_CONNECTION is also filled by command 1025, so the later of the two reads decides its
// value. The other settings belong to two separate writes: the type to command 1155, the unit and
// temperature to 1156.
constexpr CTransactionItem response[] = {
    Value(device_variable_code),
    SelectedVariable(Member::PROBE_CONNECTION),
    SelectedVariable(Member::COLD_JUNCT_COMP_TYPE),
    SelectedVariable(Member::MAN_CJC_UNITS),
    SelectedVariable(Member::MAN_CJC_VALUE),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, access_restricted,
    {17, MiscellaneousError, "CMD_1026_17_Descr"}, {19, MiscellaneousError, "CMD_1026_19_Descr"},
};
constexpr CHARTCommand command{1026, transactions, responseCodes};
}

// Write Probe Type and Number of Wires
namespace Command1152
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::PROBE_TYPE),
    SelectedVariable(Member::NUMBER_WIRES),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// HART gives the numbers 32 to 36 to busy and the four delayed-response answers, which command 79
// lists as shared entries. Here they have texts of their own, so adding the shared entries too
// would list the same numbers twice.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, in_write_protect_mode,
    {9, DataEntryError, "CMD_1152_9_Descr"}, {10, DataEntryError, "CMD_1152_10_Descr"}, access_restricted,
    {17, MiscellaneousError, "CMD_1152_17_Descr"}, {19, MiscellaneousError, "CMD_1152_19_Descr"},
    {32, ModeError, "CMD_1152_32_Descr"}, {33, ModeError, "CMD_1152_33_Descr"}, {34, ModeError, "CMD_1152_34_Descr"},
    {35, ModeError, "CMD_1152_35_Descr"}, {36, ModeError, "CMD_1152_36_Descr"},
};
constexpr CHARTCommand command{1152, transactions, responseCodes};
}

// Write Cold Junction Compensation Type
namespace Command1155
{
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::COLD_JUNCT_COMP_TYPE),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, in_write_protect_mode,
    {9, DataEntryError, "CMD_1155_9_Descr"}, access_restricted, {17, MiscellaneousError, "CMD_1155_17_Descr"},
    {19, MiscellaneousError, "CMD_1155_19_Descr"}, {32, ModeError, "CMD_1155_32_Descr"},
    {33, ModeError, "CMD_1155_33_Descr"}, {34, ModeError, "CMD_1155_34_Descr"}, {35, ModeError, "CMD_1155_35_Descr"},
    {36, ModeError, "CMD_1155_36_Descr"},
};
constexpr CHARTCommand command{1155, transactions, responseCodes};
}

// Write Manual Cold Junction Temperature
namespace Command1156
{
// Unit and value travel together because the number means nothing alone: 25 is a warm room in
// Celsius but below freezing in Fahrenheit. Set both before sending, even if only one changes.
constexpr CTransactionItem request[] = {
    Value(device_variable_code),
    SelectedVariable(Member::MAN_CJC_UNITS),
    SelectedVariable(Member::MAN_CJC_VALUE),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved_misc, in_write_protect_mode,
    {9, DataEntryError, "CMD_1156_9_Descr"}, {10, DataEntryError, "CMD_1156_10_Descr"}, access_restricted,
    {17, MiscellaneousError, "CMD_1156_17_Descr"}, {19, MiscellaneousError, "CMD_1156_19_Descr"},
    {32, ModeError, "CMD_1156_32_Descr"}, {33, ModeError, "CMD_1156_33_Descr"}, {34, ModeError, "CMD_1156_34_Descr"},
    {35, ModeError, "CMD_1156_35_Descr"}, {36, ModeError, "CMD_1156_36_Descr"},
};
constexpr CHARTCommand command{1156, transactions, responseCodes};
}
}
