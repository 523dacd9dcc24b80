/*
 * Describes the data of each universal command as constant tables. Every command has its own
 * namespace, because the names request, response, transactions, responseCodes and command repeat.
 * Within it the tables build on one another: item lists go into a transaction, a pair of request
 * and response, and command joins the number, the transactions and the permitted response codes.
 * The items stand in the order of the bytes in the telegram, so inserting, removing or swapping
 * one shifts the meaning of what follows. The code lists are in ascending order and hold no number
 * twice.
 */
#pragma once

#include "DtmSpecific/Commands/CommandItems.h"
#include "DtmSpecific/Commands/ResponseCodes.h"

// The universal commands, which every HART device answers alike: identity, dynamic variables, tag and messages.
// clang-format off
namespace CommandTable
{
using namespace ResponseCode;

// Commands 0, 11 and 21 answer with the same identity.
constexpr CTransactionItem uniqueIdentifier[] = {
    Constant(254),
    Value(device_type),
    Value(request_preambles),
    Value(universal_revision),
    Value(transmitter_revision),
    Value(software_revision),
    Value(hardware_revision, 0xF8),
    Value(physical_signaling_code, 0x07),
    Value(device_flags),
    Value(device_id),
    Value(response_preambles),
    Value(max_num_device_variables),
    Value(config_change_counter),
    Value(extended_fld_device_status),
    Value(manufacturer_id),
    Value(private_label_distributor),
    Value(device_profile),
};

// Read Unique Identifier
namespace Command0
{
// The empty braces are the request: this command sends no data. In the answer, hardware_revision
// and physical_signaling_code share one byte, as their masks 0xF8 and 0x07 do not overlap and
// together make 0xFF. A byte 0x2B gives the bits 00101 to the first and 011 to the second.
constexpr CHARTTransaction transactions[] = {{{}, uniqueIdentifier}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
// The first argument is the command number. The namespace name repeats it for the reader only, so
// the two have to be kept equal by hand.
constexpr CHARTCommand command{0, transactions, responseCodes};
}

// Read Primary Variable
namespace Command1
{
// Index 0 is the primary variable; 1 to 3 are the secondary, tertiary and quaternary ones. The
// unit code comes before the value it applies to.
constexpr CTransactionItem response[] = {
    DynamicVariable(0, Member::DIGITAL_UNITS),
    DynamicVariable(0, Member::DIGITAL_VALUE),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
// Here code 8 means update_failure. Commands 2 and 3 share this list of codes.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, update_failure, access_restricted,
};
constexpr CHARTCommand command{1, transactions, responseCodes};
}

// Read Loop Current and Percent of Range
namespace Command2
{
// The current and the percentage are two views of the same output, so the items come from the
// analog output and its scaling, not from a dynamic variable.
constexpr CTransactionItem response[] = {
    AnalogOutput(Member::loop_current),
    Scaling(Member::PERCENT_RANGE),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, update_failure, access_restricted,
};
constexpr CHARTCommand command{2, transactions, responseCodes};
}

// Read Dynamic Variables and Loop Current
namespace Command3
{
// The loop current comes first, then a pair of unit and value for each dynamic variable. In HART a
// unit takes one byte and a value or current four, so the full answer has 4 + 4 * 5 = 24 bytes.
constexpr CTransactionItem response[] = {
    AnalogOutput(Member::loop_current),
    DynamicVariable(0, Member::DIGITAL_UNITS),
    DynamicVariable(0, Member::DIGITAL_VALUE),
    DynamicVariable(1, Member::DIGITAL_UNITS),
    DynamicVariable(1, Member::DIGITAL_VALUE),
    DynamicVariable(2, Member::DIGITAL_UNITS),
    DynamicVariable(2, Member::DIGITAL_VALUE),
    DynamicVariable(3, Member::DIGITAL_UNITS),
    DynamicVariable(3, Member::DIGITAL_VALUE),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, xmtr_specific_command_error, update_failure, access_restricted,
};
constexpr CHARTCommand command{3, transactions, responseCodes};
}

// Write Polling Address
namespace Command6
{
// The two items are written together: whoever changes the address also sends the loop current
// mode, and the other way round. Both must hold the wanted values before the command is sent.
constexpr CTransactionItem request[] = {
    Value(polling_address),
    Value(loop_current_mode),
};
// The device answers a write by repeating the data, so one list serves as request and response. An
// item added to it changes both directions.
constexpr CHARTTransaction transactions[] = {{request, request}};
// Codes 2 and 12 separate the two items: the first rejects the address, the second the loop
// current mode.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_poll_address_selection, too_few_data_bytes_recieved,
    xmtr_specific_command_error, in_write_protect_mode, invalid_mode_selection, access_restricted, busy,
};
constexpr CHARTCommand command{6, transactions, responseCodes};
}

// Read Loop Configuration
namespace Command7
{
// The same two items in the same order as command 6 writes them, so a read after a write fills the
// same parameters.
constexpr CTransactionItem response[] = {
    Value(polling_address),
    Value(loop_current_mode),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted};
constexpr CHARTCommand command{7, transactions, responseCodes};
}

// Read Dynamic Variable Classifications
namespace Command8
{
// One classification for each dynamic variable, in the order primary to quaternary. It tells which
// kind of quantity the variable's unit belongs to.
constexpr CTransactionItem response[] = {
    DynamicVariable(0, Member::classification),
    DynamicVariable(1, Member::classification),
    DynamicVariable(2, Member::classification),
    DynamicVariable(3, Member::classification),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted};
constexpr CHARTCommand command{8, transactions, responseCodes};
}

// Read Device Variables with Status
namespace Command9
{
// The request names the five device variables by their codes, 0 to 4. The answer below follows
// this order, so a change here needs the same change in the response.
constexpr CTransactionItem request[] = {
    Constant(0),
    Constant(1),
    Constant(2),
    Constant(3),
    Constant(4),
};
// After the extended status come five blocks of the same shape, each opened by the code of the
// variable it describes. The last three items of a block share one status byte: 0xC0, 0x30 and
// 0x0F do not overlap and together make 0xFF. A byte 0xE3 thus splits into the bits 11 for
// quality, 10 for limit and 0011 for the family status. In HART a block has 1 + 1 + 1 + 4 + 1 = 8
// bytes, and one time stamp at the end holds for all five.
constexpr CTransactionItem response[] = {
    Value(extended_fld_device_status),
    Constant(0),
    DeviceVariable(0, Member::classification),
    DeviceVariable(0, Member::DIGITAL_UNITS),
    DeviceVariable(0, Member::DIGITAL_VALUE),
    DeviceVariable(0, Member::DATA_QUALITY, 0xC0),
    DeviceVariable(0, Member::LIMIT_STATUS, 0x30),
    DeviceVariable(0, Member::DEVICE_FAMILY_STATUS, 0x0F),
    Constant(1),
    DeviceVariable(1, Member::classification),
    DeviceVariable(1, Member::DIGITAL_UNITS),
    DeviceVariable(1, Member::DIGITAL_VALUE),
    DeviceVariable(1, Member::DATA_QUALITY, 0xC0),
    DeviceVariable(1, Member::LIMIT_STATUS, 0x30),
    DeviceVariable(1, Member::DEVICE_FAMILY_STATUS, 0x0F),
    Constant(2),
    DeviceVariable(2, Member::classification),
    DeviceVariable(2, Member::DIGITAL_UNITS),
    DeviceVariable(2, Member::DIGITAL_VALUE),
    DeviceVariable(2, Member::DATA_QUALITY, 0xC0),
    DeviceVariable(2, Member::LIMIT_STATUS, 0x30),
    DeviceVariable(2, Member::DEVICE_FAMILY_STATUS, 0x0F),
    Constant(3),
    DeviceVariable(3, Member::classification),
    DeviceVariable(3, Member::DIGITAL_UNITS),
    DeviceVariable(3, Member::DIGITAL_VALUE),
    DeviceVariable(3, Member::DATA_QUALITY, 0xC0),
    DeviceVariable(3, Member::LIMIT_STATUS, 0x30),
    DeviceVariable(3, Member::DEVICE_FAMILY_STATUS, 0x0F),
    Constant(4),
    DeviceVariable(4, Member::classification),
    DeviceVariable(4, Member::DIGITAL_UNITS),
    DeviceVariable(4, Member::DIGITAL_VALUE),
    DeviceVariable(4, Member::DATA_QUALITY, 0xC0),
    DeviceVariable(4, Member::LIMIT_STATUS, 0x30),
    DeviceVariable(4, Member::DEVICE_FAMILY_STATUS, 0x0F),
    Value(time_stamp),
};
constexpr CHARTTransaction transactions[] = {{request, response}};
// Codes 14 and 30 are written out because their texts belong to this command alone; the shared
// constants for 14 speak of range values and would describe the answer wrongly.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, invalid_selection, too_few_data_bytes_recieved, xmtr_specific_command_error,
    update_failure, {14, MiscellaneousWarning, "CMD_9_14_Descr"}, access_restricted,
    {30, MiscellaneousWarning, "CMD_9_30_Descr"},
};
constexpr CHARTCommand command{9, transactions, responseCodes};
}

// Read Unique Identifier Associated with Tag
namespace Command11
{
// The tag is the search key here, not a value to be written: the command finds a device by the tag
// the user knows.
constexpr CTransactionItem request[] = {
    Value(tag),
};
constexpr CHARTTransaction transactions[] = {{request, uniqueIdentifier}};
// A HART device whose tag differs stays silent instead of answering with an error, so a failed
// search shows up as a missing answer and not as a code.
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
constexpr CHARTCommand command{11, transactions, responseCodes};
}

// Read Message
namespace Command12
{
// Command 17 writes the same item. In HART the message is packed ASCII with six bits a character,
// so 32 characters take 32 * 6 / 8 = 24 bytes.
constexpr CTransactionItem response[] = {
    Value(message),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted, busy};
constexpr CHARTCommand command{12, transactions, responseCodes};
}

// Read Tag, Descriptor, Date
namespace Command13
{
// Three parameters in one answer, in the order in which command 18 sends them back.
constexpr CTransactionItem response[] = {
    Value(tag),
    Value(descriptor),
    Value(date),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted, busy};
constexpr CHARTCommand command{13, transactions, responseCodes};
}

// Read Primary Variable Transducer Information
namespace Command14
{
// The unit in second place applies to the two limits and the minimum span after it. The upper
// limit comes before the lower one.
constexpr CTransactionItem response[] = {
    DynamicVariable(0, Member::sensor_serial_number),
    DynamicVariable(0, Member::DIGITAL_UNITS),
    DynamicVariable(0, Member::UPPER_SENSOR_LIMIT),
    DynamicVariable(0, Member::LOWER_SENSOR_LIMIT),
    DynamicVariable(0, Member::minimum_span),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted, busy};
constexpr CHARTCommand command{14, transactions, responseCodes};
}

// Read Device Information
namespace Command15
{
// The answer collects items from four sources: the analog output, its scaling, the primary
// variable and the device itself. The upper range value comes before the lower, and rangeUnit
// ahead of them is the unit of both. Constant(250) fills a place that has no parameter; without it
// analog_channel_flags would be read from the wrong byte.
constexpr CTransactionItem response[] = {
    AnalogOutput(Member::alarm_type),
    Scaling(Member::transfer_function),
    rangeUnit,
    Scaling(Member::urv),
    Scaling(Member::lrv),
    DynamicVariable(0, Member::damping_value),
    Value(write_protect),
    Constant(250),
    AnalogOutput(Member::analog_channel_flags),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted, busy};
constexpr CHARTCommand command{15, transactions, responseCodes};
}

// Read Final Assembly Number
namespace Command16
{
// The item is the one that command 19 writes, so both commands work on the same parameter.
constexpr CTransactionItem response[] = {
    Value(final_assembly_number),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted, busy};
constexpr CHARTCommand command{16, transactions, responseCodes};
}

// Write Message
namespace Command17
{
// The whole message is sent each time, even if a single character has changed.
constexpr CTransactionItem request[] = {
    Value(message),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    access_restricted, busy,
};
constexpr CHARTCommand command{17, transactions, responseCodes};
}

// Write Tag, Descriptor, Date
namespace Command18
{
// There is no way to write just one of the three: a changed date also sends the tag and the
// descriptor as they stand in the data set. Those must have been read or entered before, or the
// device loses its own.
constexpr CTransactionItem request[] = {
    Value(tag),
    Value(descriptor),
    Value(date),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// The list is that of the other simple writes plus code 9 for a date that the device rejects.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    invalid_date_code_detected, access_restricted, busy,
};
constexpr CHARTCommand command{18, transactions, responseCodes};
}

// Write Final Assembly Number
namespace Command19
{
constexpr CTransactionItem request[] = {
    Value(final_assembly_number),
};
// The answer repeats the number as the device has taken it.
constexpr CHARTTransaction transactions[] = {{request, request}};
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    access_restricted, busy,
};
constexpr CHARTCommand command{19, transactions, responseCodes};
}

// Read Long Tag
namespace Command20
{
// The long tag is a parameter separate from the tag of command 13; neither is derived from the
// other here.
constexpr CTransactionItem response[] = {
    Value(longTag),
};
constexpr CHARTTransaction transactions[] = {{{}, response}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors, access_restricted, busy};
constexpr CHARTCommand command{20, transactions, responseCodes};
}

// Read Unique Identifier Associated with Long Tag
namespace Command21
{
constexpr CTransactionItem request[] = {
    Value(longTag),
};
// Works as command 11 does but searches by the long tag, and the answer fills the same identity
// parameters.
constexpr CHARTTransaction transactions[] = {{request, uniqueIdentifier}};
constexpr CHARTResponseCode responseCodes[] = {no_command_specific_errors};
constexpr CHARTCommand command{21, transactions, responseCodes};
}

// Write Long Tag
namespace Command22
{
constexpr CTransactionItem request[] = {
    Value(longTag),
};
constexpr CHARTTransaction transactions[] = {{request, request}};
// Besides the usual codes of a write, this command lists the four for delayed responses, so a
// caller has to reckon with an answer that does not yet hold the final result.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    access_restricted, busy, delayed_response_initiated, delayed_response_running, delayed_response_dead,
    delayed_response_conflict,
};
constexpr CHARTCommand command{22, transactions, responseCodes};
}

// Reset Configuration Changed Flag
namespace Command38
{
constexpr CTransactionItem response[] = {
    Value(config_change_counter),
};
// Two forms of one command. The first sends no data; the second sends back the counter that was
// read before, so that the device can compare it with its own and notice a change made in between.
// The list named response therefore also serves as the second request.
constexpr CHARTTransaction transactions[] = {{{}, response}, {response, response}};
// Code 9 is written out because none of the shared constants with that number fits this command.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, in_write_protect_mode,
    {9, MiscellaneousError, "CMD_38_9_Descr"}, access_restricted,
};
constexpr CHARTCommand command{38, transactions, responseCodes};
}

// Read Additional Device Status
namespace Command48
{
// Constant(0) holds the place between the extended and the standardized status; without it
// standardized_status_0 would be read one item too early.
constexpr CTransactionItem response[] = {
    Value(device_specific_status_0),
    Value(device_specific_status_1),
    Value(device_specific_status_2),
    Value(device_specific_status_3),
    Value(device_specific_status_4),
    Value(device_specific_status_5),
    Value(extended_fld_device_status),
    Constant(0),
    Value(standardized_status_0),
};
// As in command 38 there is a form without data and one that sends the status back as it was last
// read.
constexpr CHARTTransaction transactions[] = {{{}, response}, {response, response}};
// Code 8 stands for update_in_progress here, unlike in commands 1, 2, 3 and 9, where it is
// update_failure.
constexpr CHARTResponseCode responseCodes[] = {
    no_command_specific_errors, too_few_data_bytes_recieved, xmtr_specific_command_error, update_in_progress,
    {14, MiscellaneousWarning, "CMD_48_14_Descr"}, access_restricted,
};
constexpr CHARTCommand command{48, transactions, responseCodes};
}
}
