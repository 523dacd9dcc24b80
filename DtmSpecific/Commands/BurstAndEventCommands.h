/*
 * Describes, as compile-time data, the messages and response codes of the HART commands 103 to 109
 * and 115 to 119. Each namespace builds item lists, pairs them as request and response in
 * transactions, and ties these to a number and the codes in `command`, which the command table
 * collects. Items stand in the order of the data in the message, so moving or resizing one shifts
 * those behind it. Burst data is reached by a fixed message number or by the value of
 * burst_message_number, event data by the value of eventNumber.
 */
#pragma once

#include "DtmSpecific/Commands/CommandItems.h"
#include "DtmSpecific/Commands/ResponseCodes.h"

// The common-practice commands for burst messages and event notification.
// clang-format off
namespace CommandTable
{
using namespace ResponseCode;

// Write Burst Period
namespace Command103
{
// Both periods, 4 bytes each by WidthOf, belong to the message whose number goes first. With
// burst_message_number at 1 they are the same values that Command105 reads as BurstMessage(1,
// ...).
constexpr CTransactionItem request[] = {
    Value(burst_message_number),
    SelectedBurstMessage(Member::UPDATE_PERIOD),
    SelectedBurstMessage(Member::MAX_UPDATE_PERIOD),
};
// The answer to this write has the same fields as the request, so one layout serves both
// directions, and a change to it affects sending and reading alike.
constexpr CHARTTransaction transactions[] = {{request, request}};
// The entries in braces are written out because their numbers change meaning between commands: 9
// is a miscellaneous error here, a data entry error in Command107 and a mode error in Command109.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    {8, MiscellaneousWarning, "CMD_103_8_Descr"}, {9, MiscellaneousError, "CMD_103_9_Descr"}, access_restricted, busy,
    delayed_response_initiated, delayed_response_running, delayed_response_dead, delayed_response_conflict,
};
constexpr CHARTCommand command{103, transactions, responseCodes};
}

// Write Burst Trigger
namespace Command104
{
// The four members take 1, 1, 1 and 4 bytes, so TRIGGER_LEVEL starts 3 bytes after the end of the
// message number.
constexpr CTransactionItem request[] = {
    Value(burst_message_number),
    SelectedBurstMessage(Member::BURST_TRIGGER_MODE),
    SelectedBurstMessage(Member::BURST_CLASSIFICATION),
    SelectedBurstMessage(Member::BURST_UNIT),
    SelectedBurstMessage(Member::TRIGGER_LEVEL),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, passed_parameter_too_large, passed_parameter_too_small,
    too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    {9, MiscellaneousError, "CMD_104_9_Descr"}, {11, DataEntryError, "CMD_104_11_Descr"}, invalid_units_12,
    {13, DataEntryError, "CMD_104_13_Descr"}, access_restricted, busy, delayed_response_initiated,
    delayed_response_running, delayed_response_dead, delayed_response_conflict,
};
constexpr CHARTCommand command{104, transactions, responseCodes};
}

// Read Burst Mode Configuration
namespace Command105
{
// A constant instead of burst_message_number, so that reading all three messages doesn't depend on
// which one is selected at the moment.
constexpr CTransactionItem request[] = {
    Constant(0),
};
// The constant 0 after the codes repeats the one in the request. COMMAND_NUMBER follows only after
// it, and from there to the end the members take 2 + 4 + 4 + 1 + 1 + 1 + 4 = 17 bytes.
// total_number_burst_messages is the one parameter that all three answers fill.
constexpr CTransactionItem response[] = {
    BurstMessage(0, Member::BURST_MODE_SELECT),
    Constant(31),
    Value(burst_variable_code_00),
    Value(burst_variable_code_01),
    Value(burst_variable_code_02),
    Value(burst_variable_code_03),
    Value(burst_variable_code_04),
    Value(burst_variable_code_05),
    Value(burst_variable_code_06),
    Value(burst_variable_code_07),
    Constant(0),
    Value(total_number_burst_messages),
    BurstMessage(0, Member::COMMAND_NUMBER),
    BurstMessage(0, Member::UPDATE_PERIOD),
    BurstMessage(0, Member::MAX_UPDATE_PERIOD),
    BurstMessage(0, Member::BURST_TRIGGER_MODE),
    BurstMessage(0, Member::BURST_CLASSIFICATION),
    BurstMessage(0, Member::BURST_UNIT),
    BurstMessage(0, Member::TRIGGER_LEVEL),
};
constexpr CTransactionItem request1[] = {
    Constant(1),
};
// Has the same shape as `response`; only the message changes, in the index, the names of the codes
// and the second constant. The three layouts are separate lists, so a change of the shape has to
// be made in each.
constexpr CTransactionItem response1[] = {
    BurstMessage(1, Member::BURST_MODE_SELECT),
    Constant(31),
    Value(burst_variable_code_10),
    Value(burst_variable_code_11),
    Value(burst_variable_code_12),
    Value(burst_variable_code_13),
    Value(burst_variable_code_14),
    Value(burst_variable_code_15),
    Value(burst_variable_code_16),
    Value(burst_variable_code_17),
    Constant(1),
    Value(total_number_burst_messages),
    BurstMessage(1, Member::COMMAND_NUMBER),
    BurstMessage(1, Member::UPDATE_PERIOD),
    BurstMessage(1, Member::MAX_UPDATE_PERIOD),
    BurstMessage(1, Member::BURST_TRIGGER_MODE),
    BurstMessage(1, Member::BURST_CLASSIFICATION),
    BurstMessage(1, Member::BURST_UNIT),
    BurstMessage(1, Member::TRIGGER_LEVEL),
};
constexpr CTransactionItem request2[] = {
    Constant(2),
};
constexpr CTransactionItem response2[] = {
    BurstMessage(2, Member::BURST_MODE_SELECT),
    Constant(31),
    Value(burst_variable_code_20),
    Value(burst_variable_code_21),
    Value(burst_variable_code_22),
    Value(burst_variable_code_23),
    Value(burst_variable_code_24),
    Value(burst_variable_code_25),
    Value(burst_variable_code_26),
    Value(burst_variable_code_27),
    Constant(2),
    Value(total_number_burst_messages),
    BurstMessage(2, Member::COMMAND_NUMBER),
    BurstMessage(2, Member::UPDATE_PERIOD),
    BurstMessage(2, Member::MAX_UPDATE_PERIOD),
    BurstMessage(2, Member::BURST_TRIGGER_MODE),
    BurstMessage(2, Member::BURST_CLASSIFICATION),
    BurstMessage(2, Member::BURST_UNIT),
    BurstMessage(2, Member::TRIGGER_LEVEL),
};
// The position of a pair is its transaction number and here also the message number: transaction 2
// sends the constant 2 and fills the values of message 2. Parameter routes name a transaction by
// its number, so the order of the pairs must stay.
constexpr CHARTTransaction transactions[] = {{request, response}, {request1, response1}, {request2, response2}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, {9, MiscellaneousError, "CMD_105_9_Descr"}, busy,
};
constexpr CHARTCommand command{105, transactions, responseCodes};
}

// Flush Delayed Responses
namespace Command106
{
// The inner braces make one transaction without data in either direction. The command can thus be
// sent like the others, although it has no items.
constexpr CHARTTransaction transactions[] = {{}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, all_but_running_flushed, access_restricted, busy,
};
constexpr CHARTCommand command{106, transactions, responseCodes};
}

// Write Burst Device Variables
namespace Command107
{
// The message number comes last here, while Command103 and Command104 send it first. It is a
// constant because each code parameter already belongs to one message: burst_variable_code_03 is
// the code at position 3 of message 0.
constexpr CTransactionItem request[] = {
    Value(burst_variable_code_00),
    Value(burst_variable_code_01),
    Value(burst_variable_code_02),
    Value(burst_variable_code_03),
    Value(burst_variable_code_04),
    Value(burst_variable_code_05),
    Value(burst_variable_code_06),
    Value(burst_variable_code_07),
    Constant(0),
};
constexpr CTransactionItem request1[] = {
    Value(burst_variable_code_10),
    Value(burst_variable_code_11),
    Value(burst_variable_code_12),
    Value(burst_variable_code_13),
    Value(burst_variable_code_14),
    Value(burst_variable_code_15),
    Value(burst_variable_code_16),
    Value(burst_variable_code_17),
    Constant(1),
};
constexpr CTransactionItem request2[] = {
    Value(burst_variable_code_20),
    Value(burst_variable_code_21),
    Value(burst_variable_code_22),
    Value(burst_variable_code_23),
    Value(burst_variable_code_24),
    Value(burst_variable_code_25),
    Value(burst_variable_code_26),
    Value(burst_variable_code_27),
    Constant(2),
};
// Each transaction writes the eight codes of one message together, so changing a single code sends
// the other seven as well. Message and transaction numbers agree, as in Command105.
constexpr CHARTTransaction transactions[] = {{request, request}, {request1, request1}, {request2, request2}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, {8, MiscellaneousWarning, "CMD_107_8_Descr"}, {9, DataEntryError, "CMD_107_9_Descr"},
};
constexpr CHARTCommand command{107, transactions, responseCodes};
}

// Write Burst Mode Command Number
namespace Command108
{
// The message number follows the member that it selects, so the first item can be assigned only
// with the help of the second. COMMAND_NUMBER takes 2 bytes, which puts the message number at
// offset 2.
constexpr CTransactionItem request[] = {
    SelectedBurstMessage(Member::COMMAND_NUMBER),
    Value(burst_message_number),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, {8, MiscellaneousWarning, "CMD_108_8_Descr"}, {9, DataEntryError, "CMD_108_9_Descr"},
};
constexpr CHARTCommand command{108, transactions, responseCodes};
}

// Burst Mode Control
namespace Command109
{
// In the same order as in Command108, but the mode takes only 1 byte, so the message number is at
// offset 1.
constexpr CTransactionItem request[] = {
    SelectedBurstMessage(Member::BURST_MODE_SELECT),
    Value(burst_message_number),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, {8, MiscellaneousWarning, "CMD_109_8_Descr"}, {9, ModeError, "CMD_109_9_Descr"},
    access_restricted, busy, delayed_response_initiated, delayed_response_running, delayed_response_dead,
    delayed_response_conflict,
};
constexpr CHARTCommand command{109, transactions, responseCodes};
}

// Read Event Notification Summary
namespace Command115
{
constexpr CTransactionItem request[] = {
    Value(eventNumber),
};
// The masks 0xF0 and 0x0F divide one byte between two members: of 0x21, the bits 0x20 belong to
// EVENT_STATUS and 0x01 to EVENT_NOTIFICATION_CONTROL. The four times after it take 4 bytes each,
// the ten event masks 1 byte each. All of them belong to the event whose number the answer repeats
// at its start.
constexpr CTransactionItem response[] = {
    Value(eventNumber),
    Value(number_events_supported),
    EventControl(Member::EVENT_STATUS, 0xF0),
    EventControl(Member::EVENT_NOTIFICATION_CONTROL, 0x0F),
    EventControl(Member::TIME_OF_FIRST_UNACK_EVENT),
    EventControl(Member::EVENT_NOTIFICATION_RETRY_TIME),
    EventControl(Member::MAX_UPDATE_TIME),
    EventControl(Member::EVENT_DEBOUNCE_INTERVAL),
    EventMask(Member::DEVICE_STATUS_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_0_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_1_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_2_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_3_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_4_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_5_MASK),
    EventMask(Member::EXTENDED_FLD_DEVICE_STATUS_MASK),
    EventMask(Member::DEV_OPERATING_MODE_MASK),
    EventMask(Member::STANDARDIZED_STATUS_0_MASK),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
};
constexpr CHARTCommand command{115, transactions, responseCodes};
}

// Write Event Notification Bit Mask
namespace Command116
{
// The ten masks stand in the same order as in the answer of Command115. They are written together,
// so the other nine should hold their current values before one of them is changed and sent.
constexpr CTransactionItem request[] = {
    Value(eventNumber),
    EventMask(Member::DEVICE_STATUS_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_0_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_1_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_2_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_3_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_4_MASK),
    EventMask(Member::DEVICE_SPECIFIC_STATUS_5_MASK),
    EventMask(Member::EXTENDED_FLD_DEVICE_STATUS_MASK),
    EventMask(Member::DEV_OPERATING_MODE_MASK),
    EventMask(Member::STANDARDIZED_STATUS_0_MASK),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, access_restricted,
};
constexpr CHARTCommand command{116, transactions, responseCodes};
}

// Write Event Notification Timing
namespace Command117
{
// Writes three of the four times that Command115 reads, 4 bytes each. TIME_OF_FIRST_UNACK_EVENT is
// left out and is only ever read in these layouts.
constexpr CTransactionItem request[] = {
    Value(eventNumber),
    EventControl(Member::EVENT_NOTIFICATION_RETRY_TIME),
    EventControl(Member::MAX_UPDATE_TIME),
    EventControl(Member::EVENT_DEBOUNCE_INTERVAL),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    {8, MiscellaneousWarning, "CMD_117_8_Descr"}, {9, DataEntryError, "CMD_117_9_Descr"}, access_restricted, busy,
    delayed_response_initiated, delayed_response_running, delayed_response_dead, delayed_response_conflict,
};
constexpr CHARTCommand command{117, transactions, responseCodes};
}

// Event Notification Control
namespace Command118
{
// Without a mask the control takes its whole byte, whereas in Command115 it shares the byte with
// EVENT_STATUS.
constexpr CTransactionItem request[] = {
    Value(eventNumber),
    EventControl(Member::EVENT_NOTIFICATION_CONTROL),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    in_write_protect_mode, {8, MiscellaneousWarning, "CMD_118_8_Descr"}, {14, MiscellaneousWarning, "CMD_118_14_Descr"},
    access_restricted, busy, delayed_response_initiated, delayed_response_running, delayed_response_dead,
    delayed_response_conflict,
};
constexpr CHARTCommand command{118, transactions, responseCodes};
}

// Acknowledge Event Notification
namespace Command119
{
constexpr CTransactionItem request[] = {
    Value(eventNumber),
};
// After the event number come a counter of 2 bytes, a time of 4 and ten status values of 1 byte
// each, 16 bytes in all. The time is the same value that Command115 reads from the event's control
// data; the rest goes to the event's report.
constexpr CTransactionItem response[] = {
    Value(eventNumber),
    EventReport(Member::config_change_counter_latched_value),
    EventControl(Member::TIME_OF_FIRST_UNACK_EVENT),
    EventReport(Member::device_status_latched_value),
    EventReport(Member::device_specific_status_0_latched_value),
    EventReport(Member::device_specific_status_1_latched_value),
    EventReport(Member::device_specific_status_2_latched_value),
    EventReport(Member::device_specific_status_3_latched_value),
    EventReport(Member::device_specific_status_4_latched_value),
    EventReport(Member::device_specific_status_5_latched_value),
    EventReport(Member::extended_fld_device_status_latched_value),
    EventReport(Member::dev_operating_mode_latched_value),
    EventReport(Member::standardized_status_0_latched_value),
};
// Repeats `response` item by item and adds standardized_status_1_latched_value at the end, so a
// change to the common part has to be made in both lists.
constexpr CTransactionItem response1[] = {
    Value(eventNumber),
    EventReport(Member::config_change_counter_latched_value),
    EventControl(Member::TIME_OF_FIRST_UNACK_EVENT),
    EventReport(Member::device_status_latched_value),
    EventReport(Member::device_specific_status_0_latched_value),
    EventReport(Member::device_specific_status_1_latched_value),
    EventReport(Member::device_specific_status_2_latched_value),
    EventReport(Member::device_specific_status_3_latched_value),
    EventReport(Member::device_specific_status_4_latched_value),
    EventReport(Member::device_specific_status_5_latched_value),
    EventReport(Member::extended_fld_device_status_latched_value),
    EventReport(Member::dev_operating_mode_latched_value),
    EventReport(Member::standardized_status_0_latched_value),
    EventReport(Member::standardized_status_1_latched_value),
};
// Transaction 0 sends just the event number and receives the latched values. Transaction 1 sends
// that whole set back, which is why `response` stands as its request. An item added to `response`
// is therefore also sent, and transaction 1 needs values that were read before.
constexpr CHARTTransaction transactions[] = {{request, response}, {response, response1}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    {8, MiscellaneousWarning, "CMD_119_8_Descr"},
};
constexpr CHARTCommand command{119, transactions, responseCodes};
}
}
