/*
 * Lays out the menus for editing the data set while no device is connected. Each array lists the
 * rows of one menu, and the table menus at the end arranges the arrays into a tree. Every
 * parameter row is editable and there are no methods, nor any measured values, since there is no
 * device to run or supply them. The first caption of each menu uses the same text key as its row
 * in the table, so a renamed key has to be changed in both places.
 */
#pragma once

#include "DtmSpecific/Menus/MenuRows.h"

// What the user sees of the data set, without a device.
// clang-format off
namespace OfflineMenus
{
using namespace MenuRows;

// The online menu_setup opens with these six parameters in the same order.
constexpr MenuEntry offline_root_menu[] = {
    Caption("OFFLINE"),
    Editable(tag),
    Editable(longTag),
    Editable(descriptor),
    Editable(message),
    Editable(date),
    Editable(final_assembly_number),
};

// Each row chooses which device variable takes that role. The factory settings are 0, 1, 2 and 3,
// so device variable 4, the differential, has no role at first.
constexpr MenuEntry menu_off_variable_mapping[] = {
    Caption("menu_off_variable_mapping_Label"),
    Editable(primary_variable_code),
    Editable(secondary_variable_code),
    Editable(tertiary_variable_code),
    Editable(quaternary_variable_code),
};

// Directly editable here, whereas the online menu shows both as read only beside a method. The
// factory range is 0 to 100.
constexpr MenuEntry menu_off_range_variables[] = {
    Caption("menu_off_range_variables_Label"),
    Editable(upperRange_value),
    Editable(lowerRange_value),
};

// Sensor 1 is device variable 0: the menus count from one, the parameters from zero.
constexpr MenuEntry menu_off_sensor1_setup[] = {
    Caption("menu_off_sensor1_setup_Label"),
    Editable(dv0Units),
    Editable(dv0DampingValue),
    Editable(dv0ProbeType),
    Editable(dv0NumberOfWires),
    Editable(dv0CjcType),
    Editable(dv0ManualCjcTemperature),
    Editable(dv0ManualCjcTempUnit),
    Editable(dv0CableResValue),
};

// Device variable 1. Unlike sensor 1 it has no rows for the number of wires or the cold junction.
constexpr MenuEntry menu_off_sensor2_setup[] = {
    Caption("menu_off_sensor2_setup_Label"),
    Editable(dv1Units),
    Editable(dv1DampingValue),
    Editable(dv1ProbeType),
    Editable(dv1CableResValue),
};

// Device variable 2, which has no probe type to choose.
constexpr MenuEntry menu_off_elect_cjc_setup[] = {
    Caption("menu_off_elect_cjc_setup_Label"),
    Editable(dv2Units),
    Editable(dv2DampingValue),
    Editable(dv2CableResValue),
};

// Device variable 3 has neither probe nor cable rows.
constexpr MenuEntry menu_off_average_setup[] = {
    Caption("menu_off_average_setup_Label"),
    Editable(dv3Units),
    Editable(dv3DampingValue),
};

// Device variable 4; the maximum at the end exists for this one alone.
constexpr MenuEntry menu_off_differential_setup[] = {
    Caption("menu_off_differential_setup_Label"),
    Editable(dv4Units),
    Editable(dv4DampingValue),
    Editable(dif_measure_max_value),
};

constexpr MenuEntry menu_off_analog_out[] = {
    Caption("analog_output"),
    Editable(current_output_0),
    Editable(current_output_100),
    Editable(current_output_lower_limit),
    Editable(current_output_upper_limit),
    Editable(sensor_error_code),
    Editable(broken_sensor_value),
    Editable(shorted_sensor_value),
};

// Just the settings; the recorded samples exist in the online menus.
constexpr MenuEntry menu_off_trend_setup[] = {
    Caption("menu_off_trend_setup_Label"),
    Editable(trend_control),
    Editable(trend_device_variable_code),
    Editable(trend_sample_interval),
};

// Editable here but read only online.
constexpr MenuEntry menu_off_burst_setup[] = {
    Caption("menu_off_burst_setup_Label"),
    Editable(total_number_burst_messages),
};

// Menu 1 edits burst message 0. In burst_variable_code_04 the first digit is the message and the
// second the position within it.
constexpr MenuEntry menu_off_burst_config_1[] = {
    Caption("menu_off_burst_config_1_Label"),
    Editable(update_period_0),
    Editable(max_update_period_0),
    Editable(burst_command_number_0),
    Editable(burst_mode_select_0),
    Editable(burst_message_trigger_mode_0),
    Editable(burst_trigger_units_0),
    Editable(trigger_level_0),
    Editable(burst_variable_code_00),
    Editable(burst_variable_code_01),
    Editable(burst_variable_code_02),
    Editable(burst_variable_code_03),
    Editable(burst_variable_code_04),
};

// The same rows as for message 0, with index 1.
constexpr MenuEntry menu_off_burst_config_2[] = {
    Caption("menu_off_burst_config_2_Label"),
    Editable(update_period_1),
    Editable(max_update_period_1),
    Editable(burst_command_number_1),
    Editable(burst_mode_select_1),
    Editable(burst_message_trigger_mode_1),
    Editable(burst_trigger_units_1),
    Editable(trigger_level_1),
    Editable(burst_variable_code_10),
    Editable(burst_variable_code_11),
    Editable(burst_variable_code_12),
    Editable(burst_variable_code_13),
    Editable(burst_variable_code_14),
};

// Message 2, with the variable codes 20 to 24.
constexpr MenuEntry menu_off_burst_config_3[] = {
    Caption("menu_off_burst_config_3_Label"),
    Editable(update_period_2),
    Editable(max_update_period_2),
    Editable(burst_command_number_2),
    Editable(burst_mode_select_2),
    Editable(burst_message_trigger_mode_2),
    Editable(burst_trigger_units_2),
    Editable(trigger_level_2),
    Editable(burst_variable_code_20),
    Editable(burst_variable_code_21),
    Editable(burst_variable_code_22),
    Editable(burst_variable_code_23),
    Editable(burst_variable_code_24),
};

// Timing and masks share one menu here; online the masks have their own.
constexpr MenuEntry menu_off_event_config[] = {
    Caption("menu_off_event_config_Label"),
    Editable(event_notification_control_n),
    Editable(event_notification_retry_time_event),
    Editable(max_update_time_event),
    Editable(event_debounce_interval_event),
    Editable(device_status_mask),
    Editable(device_specific_status_0_mask),
    Editable(device_specific_status_1_mask),
    Editable(device_specific_status_2_mask),
    Editable(extended_fld_device_status_mask),
    Editable(dev_operating_mode_mask),
    Editable(standardized_status_0_mask),
};

// A flat list in reading order: the first number is the depth, and a row belongs to the nearest
// row above it with a smaller one. The three burst messages at depth 3 thus hang below
// menu_off_burst_setup. Moving a row without its children gives them another parent.
constexpr MenuDescription menus[] = {
    {1, 1010002, "OFFLINE", offline_root_menu},
        {2, 1010003, "menu_off_variable_mapping_Label", menu_off_variable_mapping},
        {2, 1010004, "menu_off_range_variables_Label", menu_off_range_variables},
        {2, 1010005, "menu_off_sensor1_setup_Label", menu_off_sensor1_setup},
        {2, 1010006, "menu_off_sensor2_setup_Label", menu_off_sensor2_setup},
        {2, 1010007, "menu_off_elect_cjc_setup_Label", menu_off_elect_cjc_setup},
        {2, 1010008, "menu_off_average_setup_Label", menu_off_average_setup},
        {2, 1010009, "menu_off_differential_setup_Label", menu_off_differential_setup},
        {2, 1010010, "analog_output", menu_off_analog_out},
        {2, 1010011, "menu_off_trend_setup_Label", menu_off_trend_setup},
        {2, 1010012, "menu_off_burst_setup_Label", menu_off_burst_setup},
            {3, 1010013, "menu_off_burst_config_1_Label", menu_off_burst_config_1},
            {3, 1010014, "menu_off_burst_config_2_Label", menu_off_burst_config_2},
            {3, 1010015, "menu_off_burst_config_3_Label", menu_off_burst_config_3},
            {3, 1010016, "menu_off_event_config_Label", menu_off_event_config},
};
}
