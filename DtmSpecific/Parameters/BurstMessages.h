/*
 * Describes the settings of the burst messages as constant rows, so that a message is set up
 * through ordinary parameters. There is no structure per message: its settings are separate rows
 * that are told apart by the ending _0, _1 or _2, and a change to the rows of one message has to
 * be repeated for the other two. The codes of the variables are rows of their own, with two digits
 * at the end of the name. Lists that only bursts need stand here, while the classifications come
 * from CodeTables.h, so an edit there reaches these rows as well.
 */
#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/ParameterRow.h"
#include "DtmSpecific/Parameters/UnitCodes.h"

// The three messages that the device publishes by itself.
// clang-format off
namespace ParameterTable
{
// Narrower than burstModeControlCodes in CodeTables.h, which also lists 2, 3 and the reserved
// codes 250 to 253. The three burst_mode_select rows share this list, so an entry added here is
// offered for every message.
constexpr EnumEntry burstModeSelectValues[] = {{0, "off"}, {1, ownText, ownHelp}};

// The numbers are command numbers and not positions, so the gaps are meant to be there: the entry
// at index 3 is command 9 and the one at index 4 is command 33. An entry can be inserted without
// renumbering the others. The numbers would all fit in a byte, but the rows that use the list are
// Enum16, and that width belongs to the parameter and must not be derived from the largest entry.
constexpr EnumEntry burstCommandNumberValues[] = {
    {1, "read_primary_variable", "pv_help"},
    {2, "read_percent_range_and_current", "percent_rnge_help"},
    {3, "read_dyn_vars_and_current", "all_process_var_help"},
    {9, "read_device_variables_with_status", "read_device_variables_with_status_help"},
    {33, "read_device_variables", "read_device_variables_help"},
    {48, ownText, ownHelp},
};

// The call first(29) counts entries, not codes. Entry 0 is code 0 and entry n is code 63 + n from
// there on, so the last one taken is entry 28 with code 91, valve_actuator_classification, and 92
// to 96 are left out. An entry inserted among the first 29 would push code 91 out of the three
// lists. The names burst_variable_code_00 to burst_variable_code_47 combine a first digit of 0 to
// 4 with a second of 0 to 7, which makes 40 rows; the digits are not one decimal number, so 07 is
// followed by 10.
constexpr Row burstMessages[] = {
    Unit8(burst_trigger_units_0, "burst_trigger_units_0", ascendingUnits),
    Unit8(burst_trigger_units_1, "burst_trigger_units_1", ascendingUnits),
    Unit8(burst_trigger_units_2, "burst_trigger_units_2", ascendingUnits),
    Enum8(burst_trigger_classification_0, "burst_trigger_classification_0",
          EnumEntries(deviceVariableClassificationCodes).first(29)),
    Enum8(burst_trigger_classification_1, "burst_trigger_classification_1",
          EnumEntries(deviceVariableClassificationCodes).first(29)),
    Enum8(burst_trigger_classification_2, "burst_trigger_classification_2",
          EnumEntries(deviceVariableClassificationCodes).first(29)),
    Enum8(burst_mode_select_0, "burst_mode_select_0", burstModeSelectValues)
        .Texts("burst_mode_select", "burst_mode_select_help"),
    Enum8(burst_mode_select_1, "burst_mode_select_1", burstModeSelectValues)
        .Texts("burst_mode_select", "burst_mode_select_help"),
    Enum8(burst_mode_select_2, "burst_mode_select_2", burstModeSelectValues)
        .Texts("burst_mode_select", "burst_mode_select_help"),
    Enum8(burst_message_trigger_mode_0, "burst_message_trigger_mode_0", ownValues<0, 1, 2, 3, 4>),
    Enum8(burst_message_trigger_mode_1, "burst_message_trigger_mode_1", ownValues<0, 1, 2, 3, 4>),
    Enum8(burst_message_trigger_mode_2, "burst_message_trigger_mode_2", ownValues<0, 1, 2, 3, 4>),
    Index8(burst_message_number, "burst_message_number", IndexArray::burst_messages).Internal(),
    UInt32(update_period_0, "update_period_0").Time(),
    UInt32(max_update_period_0, "max_update_period_0").Time(),
    Float(trigger_level_0, "trigger_level_0"),
    UInt32(update_period_1, "update_period_1").Time(),
    UInt32(max_update_period_1, "max_update_period_1").Time(),
    Float(trigger_level_1, "trigger_level_1"),
    UInt32(update_period_2, "update_period_2").Time(),
    UInt32(max_update_period_2, "max_update_period_2").Time(),
    Float(trigger_level_2, "trigger_level_2"),
    Index8(burst_variable_code_00, "burst_variable_code_00", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_01, "burst_variable_code_01", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_02, "burst_variable_code_02", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_03, "burst_variable_code_03", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_04, "burst_variable_code_04", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_05, "burst_variable_code_05", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_06, "burst_variable_code_06", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_07, "burst_variable_code_07", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_10, "burst_variable_code_10", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_11, "burst_variable_code_11", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_12, "burst_variable_code_12", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_13, "burst_variable_code_13", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_14, "burst_variable_code_14", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_15, "burst_variable_code_15", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_16, "burst_variable_code_16", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_17, "burst_variable_code_17", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_20, "burst_variable_code_20", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_21, "burst_variable_code_21", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_22, "burst_variable_code_22", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_23, "burst_variable_code_23", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_24, "burst_variable_code_24", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_25, "burst_variable_code_25", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_26, "burst_variable_code_26", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_27, "burst_variable_code_27", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_30, "burst_variable_code_30", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_31, "burst_variable_code_31", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_32, "burst_variable_code_32", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_33, "burst_variable_code_33", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_34, "burst_variable_code_34", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_35, "burst_variable_code_35", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_36, "burst_variable_code_36", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_37, "burst_variable_code_37", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_40, "burst_variable_code_40", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_41, "burst_variable_code_41", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_42, "burst_variable_code_42", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_43, "burst_variable_code_43", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_44, "burst_variable_code_44", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_45, "burst_variable_code_45", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_46, "burst_variable_code_46", IndexArray::extDeviceVariables),
    Index8(burst_variable_code_47, "burst_variable_code_47", IndexArray::extDeviceVariables),
    UInt8(total_number_burst_messages, "total_number_burst_messages").Default(3).ReadOnly(),
    Enum16(burst_command_number_0, "burst_command_number_0", burstCommandNumberValues)
        .Help("burst_command_number_help"),
    Enum16(burst_command_number_1, "burst_command_number_1", burstCommandNumberValues)
        .Help("burst_command_number_help"),
    Enum16(burst_command_number_2, "burst_command_number_2", burstCommandNumberValues)
        .Help("burst_command_number_help"),
};
}
