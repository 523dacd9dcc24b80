/*
 * Lays out the menus for a connected device: measured values, service methods, setup and a review.
 * Each array holds the rows of one menu in display order, and the table menus at the end, which
 * needs the arrays declared before it, arranges them into a tree. Read only is a property of the
 * row and not of the parameter, so the same parameter can be editable in a setup menu and fixed in
 * an information menu. Parameters are named by constants that the compiler checks; methods and
 * text keys are strings, where a typing error still compiles.
 */
#pragma once

#include "DtmSpecific/Menus/MenuRows.h"

// What the user sees of a connected device.
// clang-format off
namespace OnlineMenus
{
using namespace MenuRows;

// The start page shows the five device variables and the output, with a caption above each value.
// It leaves out the status of the values, which menu_process_variables adds.
constexpr MenuEntry online_root_menu[] = {
    Caption("bus_devices"),
    Caption("STATIC_TEXT_26"),
    ReadOnly(dv0Value),
    Caption("STATIC_TEXT_27"),
    ReadOnly(dv1Value),
    Caption("STATIC_TEXT_28"),
    ReadOnly(dv2Value),
    Caption("STATIC_TEXT_29"),
    ReadOnly(dv3Value),
    Caption("STATIC_TEXT_30"),
    ReadOnly(dv4Value),
    Caption(""),
    ReadOnly(loopCurrent),
    ReadOnly(percentRange),
};

// Groups of value, limit status and data quality for device variables 0 to 4. The two status rows
// come from the same status byte that command 9 splits by masks, so they belong to the value above
// them.
constexpr MenuEntry menu_process_variables[] = {
    Caption("process_variables"),
    Caption("STATIC_TEXT_31"),
    ReadOnly(dv0Value),
    ReadOnly(dv0LimitStatus),
    ReadOnly(dv0DataQuality),
    Caption("STATIC_TEXT_32"),
    ReadOnly(dv1Value),
    ReadOnly(dv1LimitStatus),
    ReadOnly(dv1DataQuality),
    Caption("STATIC_TEXT_33"),
    ReadOnly(dv2Value),
    ReadOnly(dv2LimitStatus),
    ReadOnly(dv2DataQuality),
    Caption("STATIC_TEXT_34"),
    ReadOnly(dv3Value),
    ReadOnly(dv3LimitStatus),
    ReadOnly(dv3DataQuality),
    Caption("STATIC_TEXT_35"),
    ReadOnly(dv4Value),
    ReadOnly(dv4LimitStatus),
    ReadOnly(dv4DataQuality),
    Caption(""),
    ReadOnly(loopCurrent),
    ReadOnly(percentRange),
};

// Shows the measurements by role instead of by number. ReadOnlyOf builds a path, for the tertiary
// value {2, deviceVariables, DIGITAL_VALUE}, so the rows follow the variable mapping. With the
// factory mapping, pv is device variable 0 and device variable 4 does not appear here; it remains
// visible in menu_process_variables.
constexpr MenuEntry menu_dynamic_variables[] = {
    Caption("menu_dynamic_variables_Label"),
    Caption("pv"),
    ReadOnlyOf(Variable::primary, Member::DIGITAL_VALUE),
    ReadOnlyOf(Variable::primary, Member::LIMIT_STATUS),
    ReadOnlyOf(Variable::primary, Member::DATA_QUALITY),
    Caption("sv"),
    ReadOnlyOf(Variable::secondary, Member::DIGITAL_VALUE),
    ReadOnlyOf(Variable::secondary, Member::LIMIT_STATUS),
    ReadOnlyOf(Variable::secondary, Member::DATA_QUALITY),
    Caption("tv"),
    ReadOnlyOf(Variable::tertiary, Member::DIGITAL_VALUE),
    ReadOnlyOf(Variable::tertiary, Member::LIMIT_STATUS),
    ReadOnlyOf(Variable::tertiary, Member::DATA_QUALITY),
    Caption("qv"),
    ReadOnlyOf(Variable::quaternary, Member::DIGITAL_VALUE),
    ReadOnlyOf(Variable::quaternary, Member::LIMIT_STATUS),
    ReadOnlyOf(Variable::quaternary, Member::DATA_QUALITY),
    Caption(""),
    ReadOnly(loopCurrent),
    ReadOnly(percentRange),
};

// Holds nothing but methods; the status, calibration, write protection, logging and simulation
// menus hang below it in the tree. The loop test is also offered in the calibration and analog
// output menus, so a renamed method has to be changed in all three.
constexpr MenuEntry menu_service[] = {
    Caption("diagnostics_and_service"),
    Method("device_master_reset"),
    Method("transmitter_loop_test"),
};

// Shows three of the six device specific status bytes that command 48 reads, together with the
// extended and the standardized status. The event menu has masks for the same three bytes.
constexpr MenuEntry menu_status[] = {
    Caption("menu_status_Label"),
    Editable(device_specific_status_0),
    Editable(device_specific_status_1),
    Editable(device_specific_status_2),
    Editable(extended_fld_device_status),
    Editable(standardized_status_0),
};

// Collects the adjustments from several places: the three device variable trims are also in
// menu_trim_setup, and the two DAC trims and the loop test are also in menu_analog_out.
constexpr MenuEntry menu_calibration[] = {
    Caption("menu_calibration_Label"),
    Method("applied_rerange"),
    Method("transmitter_dac_trim"),
    Method("device_variable_zero_trim"),
    Method("device_variable_trim"),
    Method("device_variable_trim_reset"),
    Method("transmitter_loop_test"),
    Method("override_dac_trim"),
};

// The protection is switched by methods and not by editing a parameter. Whether it is on can be
// seen in the write_protect row of menu_review.
constexpr MenuEntry menu_write_protect[] = {
    Caption("menu_write_protect_Label"),
    Method("write_protect_on"),
    Method("write_protect_off"),
    Method("set_new_password"),
};

// No parameter rows here: the extremes are reached through the first method, not shown in the menu
// itself.
constexpr MenuEntry menu_dv_logging[] = {
    Caption("menu_dv_logging_Label"),
    Method("read_dv_max_min"),
    Method("reset_dv_max_min"),
};

// Switching simulation on and off are separate methods, so both are offered at any time, whatever
// the present state.
constexpr MenuEntry menu_dv_simulation[] = {
    Caption("menu_dv_simulation_Label"),
    Method("enable_dv_simulation"),
    Method("disable_dv_simulation"),
};

// The first six rows are those of the offline start page. The last four concern communication.
// Command 6 sends loop_current_mode and polling_address together, so a change to one also writes
// the other as it stands.
constexpr MenuEntry menu_setup[] = {
    Caption("menu_setup_Label"),
    Editable(tag),
    Editable(longTag),
    Editable(descriptor),
    Editable(message),
    Editable(date),
    Editable(final_assembly_number),
    Editable(loop_current_mode),
    Editable(polling_address),
    Editable(request_preambles),
    Editable(response_preambles),
};

// Changing a code here changes what other menus show: the rows of menu_dynamic_variables and the
// primary variable's rows in menu_range_variables follow this mapping.
constexpr MenuEntry menu_variable_mapping[] = {
    Caption("menu_variable_mapping_Label"),
    Editable(primary_variable_code),
    Editable(secondary_variable_code),
    Editable(tertiary_variable_code),
    Editable(quaternary_variable_code),
};

// The range values are read only here, with the method setup_range_values above them, while
// offline they are edited directly. The unit, limits and span use the path of the primary
// variable, so they belong to whichever device variable is mapped to it and not to a fixed sensor.
constexpr MenuEntry menu_range_variables[] = {
    Caption("menu_range_variables_Label"),
    Method("setup_range_values"),
    EditableOf(Variable::primary, Member::DIGITAL_UNITS),
    ReadOnly(upperRange_value),
    ReadOnly(lowerRange_value),
    EditableOf(Variable::primary, Member::UPPER_SENSOR_LIMIT),
    EditableOf(Variable::primary, Member::LOWER_SENSOR_LIMIT),
    EditableOf(Variable::primary, Member::minimum_span),
};

// Places each measured value, which cannot be edited, beside the unit in which it is expressed,
// which can. The units are the same parameters as in the setup menus of the single variables.
constexpr MenuEntry menu_process_sensor[] = {
    Caption("menu_process_sensor_Label"),
    Caption("STATIC_TEXT_36"),
    ReadOnly(dv0Value),
    Editable(dv0Units),
    Caption("STATIC_TEXT_37"),
    ReadOnly(dv1Value),
    Editable(dv1Units),
    Caption("STATIC_TEXT_38"),
    ReadOnly(dv2Value),
    Editable(dv2Units),
    Caption("STATIC_TEXT_39"),
    ReadOnly(dv3Value),
    Editable(dv3Units),
    Caption("STATIC_TEXT_40"),
    ReadOnly(dv4Value),
    Editable(dv4Units),
};

// The sensor is configured through a method here. The separate menus for sensor 1 and sensor 2
// edit the parameters one by one instead. The sensor_error_code row also appears in
// menu_analog_out.
constexpr MenuEntry menu_process_sensor_setup[] = {
    Caption("menu_process_sensor_setup_Label"),
    Method("enter_sensor_configuration"),
    Editable(sensor_error_code),
};

// An overview of limits and minimum span for all five device variables. The same parameters are
// editable in the setup menu of each variable, so this is the place to compare them and not to
// change them.
constexpr MenuEntry menu_process_sensor_limits[] = {
    Caption("menu_process_sensor_limits_Label"),
    Caption("STATIC_TEXT_41"),
    ReadOnly(dv0UpperLimit),
    ReadOnly(dv0LowerLimit),
    ReadOnly(dv0MinSpan),
    Caption("STATIC_TEXT_42"),
    ReadOnly(dv1UpperLimit),
    ReadOnly(dv1LowerLimit),
    ReadOnly(dv1MinSpan),
    Caption("STATIC_TEXT_43"),
    ReadOnly(dv2UpperLimit),
    ReadOnly(dv2LowerLimit),
    ReadOnly(dv2MinSpan),
    Caption("STATIC_TEXT_44"),
    ReadOnly(dv3UpperLimit),
    ReadOnly(dv3LowerLimit),
    ReadOnly(dv3MinSpan),
    Caption("STATIC_TEXT_45"),
    ReadOnly(dv4UpperLimit),
    ReadOnly(dv4LowerLimit),
    ReadOnly(dv4MinSpan),
};

// Sensor 1 is device variable 0. Compared with the offline menu, this one adds the limits and the
// minimum span, as well as the probe connection and the temperature standard. The last two are
// read only, even between editable rows, because the flag applies to the single row.
constexpr MenuEntry menu_sensor1_setup[] = {
    Caption("menu_sensor1_setup_Label"),
    Editable(dv0Units),
    Editable(dv0LowerLimit),
    Editable(dv0UpperLimit),
    Editable(dv0MinSpan),
    Editable(dv0DampingValue),
    Editable(dv0ProbeType),
    ReadOnly(dv0ProbeConnection),
    Editable(dv0NumberOfWires),
    ReadOnly(dv0TemperatureStandard),
    Editable(dv0CjcType),
    Editable(dv0ManualCjcTemperature),
    Editable(dv0ManualCjcTempUnit),
    Editable(dv0CableResValue),
};

// Device variable 1. It adds limits and span to the offline rows, but has no rows for wires,
// connection, temperature standard or cold junction, which exist for sensor 1 alone.
constexpr MenuEntry menu_sensor2_setup[] = {
    Caption("menu_sensor2_setup_Label"),
    Editable(dv1Units),
    Editable(dv1LowerLimit),
    Editable(dv1UpperLimit),
    Editable(dv1MinSpan),
    Editable(dv1DampingValue),
    Editable(dv1ProbeType),
    Editable(dv1CableResValue),
};

// Device variable 2. It keeps the cable resistance of the sensors but has no probe type, so a row
// copied from a sensor menu may have no counterpart here.
constexpr MenuEntry menu_elect_cjc_setup[] = {
    Caption("menu_elect_cjc_setup_Label"),
    Editable(dv2Units),
    Editable(dv2LowerLimit),
    Editable(dv2UpperLimit),
    Editable(dv2MinSpan),
    Editable(dv2DampingValue),
    Editable(dv2CableResValue),
};

// Device variable 3. With neither probe nor cable rows, and no trim menu further down, just unit,
// limits, span and damping remain.
constexpr MenuEntry menu_average_setup[] = {
    Caption("menu_average_setup_Label"),
    Editable(dv3Units),
    Editable(dv3LowerLimit),
    Editable(dv3UpperLimit),
    Editable(dv3MinSpan),
    Editable(dv3DampingValue),
};

// Device variable 4 has the rows of the average plus dif_measure_max_value, whose factory setting
// is 100.
constexpr MenuEntry menu_differential_setup[] = {
    Caption("menu_differential_setup_Label"),
    Editable(dv4Units),
    Editable(dv4LowerLimit),
    Editable(dv4UpperLimit),
    Editable(dv4MinSpan),
    Editable(dv4DampingValue),
    Editable(dif_measure_max_value),
};

// Each fault value is followed by its own two methods: the broken pair belongs to
// broken_sensor_value and the shorted pair to shorted_sensor_value, so the order of these rows
// carries meaning. The measured loop current stands below the settings, beside the methods that
// test and trim it, so that their effect can be seen in the same menu.
constexpr MenuEntry menu_analog_out[] = {
    Caption("analog_output"),
    Editable(current_output_0),
    Editable(current_output_100),
    Editable(current_output_lower_limit),
    Editable(current_output_upper_limit),
    Editable(sensor_error_code),
    Editable(broken_sensor_value),
    Method("broken_namur_down"),
    Method("broken_namur_up"),
    Editable(shorted_sensor_value),
    Method("shorted_namur_down"),
    Method("shorted_namur_up"),
    ReadOnly(loopCurrent),
    Editable(loop_current_mode),
    Method("transmitter_loop_test"),
    Method("transmitter_dac_trim"),
    Method("override_dac_trim"),
};

// Adds to the offline rows what only a device can tell: how many trends it supports, and the date
// and time that belong to trend 0. The samples themselves are in the menu below this one.
constexpr MenuEntry menu_trend_setup[] = {
    Caption("menu_trend_setup_Label"),
    ReadOnly(number_trends_supported),
    Editable(trend_control),
    Editable(trend_device_variable_code),
    Editable(trend_sample_interval),
    ReadOnly(trend_0_date_stamp),
    ReadOnly(trend_0_time_stamp),
};

// The method comes first because it fetches the samples that the rows below show. Twelve samples
// follow, numbered 0 to 11, each with a caption and three rows, which makes 2 + 12 * 4 = 50
// entries. The suffix must be the same within a group, or a value would stand beside the status of
// another sample. Note the order: quality comes before limit status here, while
// menu_process_variables has them the other way round.
constexpr MenuEntry menu_trend_results[] = {
    Caption("menu_trend_results_Label"),
    Method("update_trend_results"),
    Caption("trend_0_caption"),
    ReadOnly(trend_value_0),
    ReadOnly(trend_value_data_quality_0),
    ReadOnly(trend_value_limit_status_0),
    Caption("trend_1_caption"),
    ReadOnly(trend_value_1),
    ReadOnly(trend_value_data_quality_1),
    ReadOnly(trend_value_limit_status_1),
    Caption("trend_2_caption"),
    ReadOnly(trend_value_2),
    ReadOnly(trend_value_data_quality_2),
    ReadOnly(trend_value_limit_status_2),
    Caption("trend_3_caption"),
    ReadOnly(trend_value_3),
    ReadOnly(trend_value_data_quality_3),
    ReadOnly(trend_value_limit_status_3),
    Caption("trend_4_caption"),
    ReadOnly(trend_value_4),
    ReadOnly(trend_value_data_quality_4),
    ReadOnly(trend_value_limit_status_4),
    Caption("trend_5_caption"),
    ReadOnly(trend_value_5),
    ReadOnly(trend_value_data_quality_5),
    ReadOnly(trend_value_limit_status_5),
    Caption("trend_6_caption"),
    ReadOnly(trend_value_6),
    ReadOnly(trend_value_data_quality_6),
    ReadOnly(trend_value_limit_status_6),
    Caption("trend_7_caption"),
    ReadOnly(trend_value_7),
    ReadOnly(trend_value_data_quality_7),
    ReadOnly(trend_value_limit_status_7),
    Caption("trend_8_caption"),
    ReadOnly(trend_value_8),
    ReadOnly(trend_value_data_quality_8),
    ReadOnly(trend_value_limit_status_8),
    Caption("trend_9_caption"),
    ReadOnly(trend_value_9),
    ReadOnly(trend_value_data_quality_9),
    ReadOnly(trend_value_limit_status_9),
    Caption("trend_10_caption"),
    ReadOnly(trend_value_10),
    ReadOnly(trend_value_data_quality_10),
    ReadOnly(trend_value_limit_status_10),
    Caption("trend_11_caption"),
    ReadOnly(trend_value_11),
    ReadOnly(trend_value_data_quality_11),
    ReadOnly(trend_value_limit_status_11),
};

// The number of messages is read only here and editable offline. The single messages and the event
// settings are the menus below this one.
constexpr MenuEntry menu_burst_setup[] = {
    Caption("menu_burst_setup_Label"),
    ReadOnly(total_number_burst_messages),
};

// Menu 1 is burst message 0, as the parameters count from zero. Unlike the offline menu it shows
// the trigger's classification, read only, ahead of the unit and the level that depend on it, and
// leaves the variable codes to a menu of their own.
constexpr MenuEntry menu_burst_config_1[] = {
    Caption("menu_burst_config_1_Label"),
    Editable(update_period_0),
    Editable(max_update_period_0),
    Editable(burst_command_number_0),
    Editable(burst_mode_select_0),
    Editable(burst_message_trigger_mode_0),
    ReadOnly(burst_trigger_classification_0),
    Editable(burst_trigger_units_0),
    Editable(trigger_level_0),
};

// The device variables that message 0 carries. The first digit of the suffix is the message and
// the second the position, so 03 is position 3 of message 0.
constexpr MenuEntry menu_burst_config_1_variable[] = {
    Caption("menu_burst_config_1_variable_Label"),
    Editable(burst_variable_code_00),
    Editable(burst_variable_code_01),
    Editable(burst_variable_code_02),
    Editable(burst_variable_code_03),
    Editable(burst_variable_code_04),
};

// Burst message 1, with the same rows as message 0. The index is part of each name, so a copied
// row that keeps its old suffix would edit another message without any error from the compiler.
constexpr MenuEntry menu_burst_config_2[] = {
    Caption("menu_burst_config_2_Label"),
    Editable(update_period_1),
    Editable(max_update_period_1),
    Editable(burst_command_number_1),
    Editable(burst_mode_select_1),
    Editable(burst_message_trigger_mode_1),
    ReadOnly(burst_trigger_classification_1),
    Editable(burst_trigger_units_1),
    Editable(trigger_level_1),
};

// Positions 0 to 4 of message 1, which have the suffixes 10 to 14.
constexpr MenuEntry menu_burst_config_2_variable[] = {
    Caption("menu_burst_config_2_variable_Label"),
    Editable(burst_variable_code_10),
    Editable(burst_variable_code_11),
    Editable(burst_variable_code_12),
    Editable(burst_variable_code_13),
    Editable(burst_variable_code_14),
};

// Burst message 2. A row added to one of the three message menus has to be added to the other two
// as well to keep them alike.
constexpr MenuEntry menu_burst_config_3[] = {
    Caption("menu_burst_config_3_Label"),
    Editable(update_period_2),
    Editable(max_update_period_2),
    Editable(burst_command_number_2),
    Editable(burst_mode_select_2),
    Editable(burst_message_trigger_mode_2),
    ReadOnly(burst_trigger_classification_2),
    Editable(burst_trigger_units_2),
    Editable(trigger_level_2),
};

constexpr MenuEntry menu_burst_config_3_variable[] = {
    Caption("menu_burst_config_3_variable_Label"),
    Editable(burst_variable_code_21),
    Editable(burst_variable_code_22),
    Editable(burst_variable_code_23),
    Editable(burst_variable_code_24),
    Editable(burst_variable_code_25),
};

// Adds the device's own state to the offline rows: the number of supported events, the event
// status and the time of the first unacknowledged event. The three time settings start from the
// factory values 30, 60 and 1.
constexpr MenuEntry menu_event_config[] = {
    Caption("menu_event_config_Label"),
    ReadOnly(number_events_supported),
    Editable(event_status),
    Editable(event_notification_control_n),
    ReadOnly(time_of_first_unack_event),
    Editable(event_notification_retry_time_event),
    Editable(max_update_time_event),
    Editable(event_debounce_interval_event),
};

// The masks stand in the same order as at the end of the offline event menu. Each one belongs to
// the status parameter of the same name without the ending; a status byte shown in menu_status
// without a mask here would have no setting for events.
constexpr MenuEntry menu_event_mask[] = {
    Caption("menu_event_mask_Label"),
    Editable(device_status_mask),
    Editable(device_specific_status_0_mask),
    Editable(device_specific_status_1_mask),
    Editable(device_specific_status_2_mask),
    Editable(extended_fld_device_status_mask),
    Editable(dev_operating_mode_mask),
    Editable(standardized_status_0_mask),
};

// The methods that change a trim are gathered here, and the three menus below show the resulting
// points. They can be found in menu_calibration too.
constexpr MenuEntry menu_trim_setup[] = {
    Caption("menu_trim_setup_Label"),
    Method("device_variable_trim"),
    Method("device_variable_trim_reset"),
    Method("device_variable_zero_trim"),
};

// All rows are read only, since a trim is made by a method and not by entering a point. After the
// two present points come the ranges permitted for each: minimum and maximum of the lower point,
// then of the upper, and last the smallest distance between them.
constexpr MenuEntry menu_sensor1_trim[] = {
    Caption("menu_sensor1_trim_Label"),
    ReadOnly(dv0LowerTrimPoint),
    ReadOnly(dv0UpperTrimPoint),
    ReadOnly(dv0TrimPointSupport),
    ReadOnly(dv0MinLowerTrimPoint),
    ReadOnly(dv0MaxLowerTrimPoint),
    ReadOnly(dv0MinUpperTrimPoint),
    ReadOnly(dv0MaxUpperTrimPoint),
    ReadOnly(dv0MinTrimDifferential),
};

// The same eight rows for device variable 1, in the same order, so the two sensors can be compared
// row by row.
constexpr MenuEntry menu_sensor2_trim[] = {
    Caption("menu_sensor2_trim_Label"),
    ReadOnly(dv1LowerTrimPoint),
    ReadOnly(dv1UpperTrimPoint),
    ReadOnly(dv1TrimPointSupport),
    ReadOnly(dv1MinLowerTrimPoint),
    ReadOnly(dv1MaxLowerTrimPoint),
    ReadOnly(dv1MinUpperTrimPoint),
    ReadOnly(dv1MaxUpperTrimPoint),
    ReadOnly(dv1MinTrimDifferential),
};

// Device variable 2 is the last with a trim menu; the average and the differential have no trim
// parameters in any menu.
constexpr MenuEntry menu_elect_cjc_trim[] = {
    Caption("menu_elect_cjc_trim_Label"),
    ReadOnly(dv2LowerTrimPoint),
    ReadOnly(dv2UpperTrimPoint),
    ReadOnly(dv2TrimPointSupport),
    ReadOnly(dv2MinLowerTrimPoint),
    ReadOnly(dv2MaxLowerTrimPoint),
    ReadOnly(dv2MinUpperTrimPoint),
    ReadOnly(dv2MaxUpperTrimPoint),
    ReadOnly(dv2MinTrimDifferential),
};

// Gathers limits, unit and damping of all five device variables for editing in one place. They are
// the same parameters as in the separate setup menus, so a change here shows there too. The
// minimum span is left out and has to be set in the setup menus.
constexpr MenuEntry menu_signal_condition[] = {
    Caption("menu_signal_condition_Label"),
    Caption("STATIC_TEXT_46"),
    Editable(dv0LowerLimit),
    Editable(dv0UpperLimit),
    Editable(dv0Units),
    Editable(dv0DampingValue),
    Caption("STATIC_TEXT_47"),
    Editable(dv1LowerLimit),
    Editable(dv1UpperLimit),
    Editable(dv1Units),
    Editable(dv1DampingValue),
    Caption("STATIC_TEXT_48"),
    Editable(dv2LowerLimit),
    Editable(dv2UpperLimit),
    Editable(dv2Units),
    Editable(dv2DampingValue),
    Caption("STATIC_TEXT_49"),
    Editable(dv3LowerLimit),
    Editable(dv3UpperLimit),
    Editable(dv3Units),
    Editable(dv3DampingValue),
    Caption("STATIC_TEXT_50"),
    Editable(dv4LowerLimit),
    Editable(dv4UpperLimit),
    Editable(dv4Units),
    Editable(dv4DampingValue),
};

// A summary to read and not to edit: the tag, descriptor, message and date are fixed here although
// menu_setup edits them. Most of the other rows are identity and revisions, which the answer to
// command 0 supplies, followed by the three status bytes.
constexpr MenuEntry menu_review[] = {
    Caption("review"),
    ReadOnly(manufacturer_id),
    ReadOnly(device_type),
    ReadOnly(deviceSerialNumber),
    ReadOnly(tag),
    ReadOnly(longTag),
    ReadOnly(descriptor),
    ReadOnly(message),
    ReadOnly(date),
    ReadOnly(write_protect),
    ReadOnly(config_change_counter),
    ReadOnly(final_assembly_number),
    ReadOnly(private_label_distributor),
    ReadOnly(hardware_revision),
    ReadOnly(software_revision),
    ReadOnly(universal_revision),
    ReadOnly(transmitter_revision),
    ReadOnly(device_specific_status_0),
    ReadOnly(device_specific_status_1),
    ReadOnly(device_specific_status_2),
};

// Everything about device variable 0 in one read only list: the measurement with its status, then
// limits and damping, classification, trim points and finally the probe settings. A parameter
// added to the sensor's setup or trim menu belongs here too if this list is to remain complete.
constexpr MenuEntry menu_sensor1_info[] = {
    Caption("menu_sensor1_info_Label"),
    ReadOnly(dv0Value),
    ReadOnly(dv0Units),
    ReadOnly(dv0DataQuality),
    ReadOnly(dv0LimitStatus),
    ReadOnly(dv0DeviceFamilyStatus),
    ReadOnly(dv0SerialNumber),
    ReadOnly(dv0LowerLimit),
    ReadOnly(dv0UpperLimit),
    ReadOnly(dv0MinSpan),
    ReadOnly(dv0DampingValue),
    ReadOnly(dv0Classification),
    ReadOnly(dv0Family),
    ReadOnly(dv0UpdateTimePeriod),
    ReadOnly(dv0LowerTrimPoint),
    ReadOnly(dv0UpperTrimPoint),
    ReadOnly(dv0TrimPointSupport),
    ReadOnly(dv0MinLowerTrimPoint),
    ReadOnly(dv0MaxLowerTrimPoint),
    ReadOnly(dv0MinUpperTrimPoint),
    ReadOnly(dv0MaxUpperTrimPoint),
    ReadOnly(dv0MinTrimDifferential),
    ReadOnly(dv0ProbeType),
    ReadOnly(dv0ProbeConnection),
    ReadOnly(dv0NumberOfWires),
    ReadOnly(dv0TemperatureStandard),
    ReadOnly(dv0CjcType),
    ReadOnly(dv0ManualCjcTemperature),
    ReadOnly(dv0ManualCjcTempUnit),
    ReadOnly(dv0CableResValue),
};

// The list of sensor 1 without the rows for connection, wires, temperature standard and cold
// junction, which sensor 2 lacks in its setup menu as well.
constexpr MenuEntry menu_sensor2_info[] = {
    Caption("menu_sensor2_info_Label"),
    ReadOnly(dv1Value),
    ReadOnly(dv1Units),
    ReadOnly(dv1DataQuality),
    ReadOnly(dv1LimitStatus),
    ReadOnly(dv1DeviceFamilyStatus),
    ReadOnly(dv1SerialNumber),
    ReadOnly(dv1LowerLimit),
    ReadOnly(dv1UpperLimit),
    ReadOnly(dv1MinSpan),
    ReadOnly(dv1DampingValue),
    ReadOnly(dv1Classification),
    ReadOnly(dv1Family),
    ReadOnly(dv1UpdateTimePeriod),
    ReadOnly(dv1LowerTrimPoint),
    ReadOnly(dv1UpperTrimPoint),
    ReadOnly(dv1TrimPointSupport),
    ReadOnly(dv1MinLowerTrimPoint),
    ReadOnly(dv1MaxLowerTrimPoint),
    ReadOnly(dv1MinUpperTrimPoint),
    ReadOnly(dv1MaxUpperTrimPoint),
    ReadOnly(dv1MinTrimDifferential),
    ReadOnly(dv1ProbeType),
    ReadOnly(dv1CableResValue),
};

// Like sensor 2 but without a probe type; the trim points and the cable resistance remain.
constexpr MenuEntry menu_elect_cjc_info[] = {
    Caption("menu_elect_cjc_info_Label"),
    ReadOnly(dv2Value),
    ReadOnly(dv2Units),
    ReadOnly(dv2DataQuality),
    ReadOnly(dv2LimitStatus),
    ReadOnly(dv2DeviceFamilyStatus),
    ReadOnly(dv2SerialNumber),
    ReadOnly(dv2LowerLimit),
    ReadOnly(dv2UpperLimit),
    ReadOnly(dv2MinSpan),
    ReadOnly(dv2DampingValue),
    ReadOnly(dv2Classification),
    ReadOnly(dv2Family),
    ReadOnly(dv2UpdateTimePeriod),
    ReadOnly(dv2LowerTrimPoint),
    ReadOnly(dv2UpperTrimPoint),
    ReadOnly(dv2TrimPointSupport),
    ReadOnly(dv2MinLowerTrimPoint),
    ReadOnly(dv2MaxLowerTrimPoint),
    ReadOnly(dv2MinUpperTrimPoint),
    ReadOnly(dv2MaxUpperTrimPoint),
    ReadOnly(dv2MinTrimDifferential),
    ReadOnly(dv2CableResValue),
};

// Ends after the update period, because the average has neither trim points nor probe settings.
constexpr MenuEntry menu_average_info[] = {
    Caption("menu_average_info_Label"),
    ReadOnly(dv3Value),
    ReadOnly(dv3Units),
    ReadOnly(dv3DataQuality),
    ReadOnly(dv3LimitStatus),
    ReadOnly(dv3DeviceFamilyStatus),
    ReadOnly(dv3SerialNumber),
    ReadOnly(dv3LowerLimit),
    ReadOnly(dv3UpperLimit),
    ReadOnly(dv3MinSpan),
    ReadOnly(dv3DampingValue),
    ReadOnly(dv3Classification),
    ReadOnly(dv3Family),
    ReadOnly(dv3UpdateTimePeriod),
};

// The same rows as for the average. The setting dif_measure_max_value is not repeated here; it is
// found in menu_differential_setup.
constexpr MenuEntry menu_difference_info[] = {
    Caption("menu_difference_info_Label"),
    ReadOnly(dv4Value),
    ReadOnly(dv4Units),
    ReadOnly(dv4DataQuality),
    ReadOnly(dv4LimitStatus),
    ReadOnly(dv4DeviceFamilyStatus),
    ReadOnly(dv4SerialNumber),
    ReadOnly(dv4LowerLimit),
    ReadOnly(dv4UpperLimit),
    ReadOnly(dv4MinSpan),
    ReadOnly(dv4DampingValue),
    ReadOnly(dv4Classification),
    ReadOnly(dv4Family),
    ReadOnly(dv4UpdateTimePeriod),
};

// The seven settings of the offline analog output menu plus the loop current mode, all read only.
// The measured current is not among them.
constexpr MenuEntry menu_output_info[] = {
    Caption("menu_output_info_Label"),
    ReadOnly(current_output_0),
    ReadOnly(current_output_100),
    ReadOnly(current_output_lower_limit),
    ReadOnly(current_output_upper_limit),
    ReadOnly(sensor_error_code),
    ReadOnly(broken_sensor_value),
    ReadOnly(shorted_sensor_value),
    ReadOnly(loop_current_mode),
};

// A flat list that stands for a tree: the first number is the depth, and a row belongs to the
// nearest row above it with a smaller one. So menu_trend_results at depth 4 hangs below
// menu_trend_setup at 3, which hangs below menu_setup at 2. The indentation is for the reader
// only, so both must be changed when a row moves, and its children must move with it. The long
// numbers differ from row to row and need not ascend: 1005054 stands between 1005037 and 1005038.
// Position, not number, decides the place in the tree.
constexpr MenuDescription menus[] = {
    {1, 1005017, "bus_devices", online_root_menu},
        {2, 1005018, "process_variables", menu_process_variables},
        {2, 1005019, "menu_dynamic_variables_Label", menu_dynamic_variables},
        {2, 1005020, "diagnostics_and_service", menu_service},
            {3, 1005021, "menu_status_Label", menu_status},
            {3, 1005022, "menu_calibration_Label", menu_calibration},
            {3, 1005023, "menu_write_protect_Label", menu_write_protect},
            {3, 1005024, "menu_dv_logging_Label", menu_dv_logging},
            {3, 1005025, "menu_dv_simulation_Label", menu_dv_simulation},
        {2, 1005026, "menu_setup_Label", menu_setup},
            {3, 1005028, "menu_variable_mapping_Label", menu_variable_mapping},
            {3, 1005029, "menu_range_variables_Label", menu_range_variables},
            {3, 1005030, "menu_process_sensor_Label", menu_process_sensor},
                {4, 1005031, "menu_process_sensor_setup_Label", menu_process_sensor_setup},
                {4, 1005032, "menu_process_sensor_limits_Label", menu_process_sensor_limits},
            {3, 1005033, "menu_sensor1_setup_Label", menu_sensor1_setup},
            {3, 1005034, "menu_sensor2_setup_Label", menu_sensor2_setup},
            {3, 1005035, "menu_elect_cjc_setup_Label", menu_elect_cjc_setup},
            {3, 1005036, "menu_average_setup_Label", menu_average_setup},
            {3, 1005037, "menu_differential_setup_Label", menu_differential_setup},
            {3, 1005054, "analog_output", menu_analog_out},
            {3, 1005038, "menu_trend_setup_Label", menu_trend_setup},
                {4, 1005039, "menu_trend_results_Label", menu_trend_results},
            {3, 1005040, "menu_burst_setup_Label", menu_burst_setup},
                {4, 1005041, "menu_burst_config_1_Label", menu_burst_config_1},
                    {5, 1005042, "menu_burst_config_1_variable_Label", menu_burst_config_1_variable},
                {4, 1005043, "menu_burst_config_2_Label", menu_burst_config_2},
                    {5, 1005044, "menu_burst_config_2_variable_Label", menu_burst_config_2_variable},
                {4, 1005045, "menu_burst_config_3_Label", menu_burst_config_3},
                    {5, 1005046, "menu_burst_config_3_variable_Label", menu_burst_config_3_variable},
                {4, 1005047, "menu_event_config_Label", menu_event_config},
                    {5, 1005048, "menu_event_mask_Label", menu_event_mask},
            {3, 1005049, "menu_trim_setup_Label", menu_trim_setup},
                {4, 1005050, "menu_sensor1_trim_Label", menu_sensor1_trim},
                {4, 1005051, "menu_sensor2_trim_Label", menu_sensor2_trim},
                {4, 1005052, "menu_elect_cjc_trim_Label", menu_elect_cjc_trim},
            {3, 1005053, "menu_signal_condition_Label", menu_signal_condition},
        {2, 1005055, "review", menu_review},
            {3, 1005057, "menu_sensor1_info_Label", menu_sensor1_info},
            {3, 1005058, "menu_sensor2_info_Label", menu_sensor2_info},
            {3, 1005059, "menu_elect_cjc_info_Label", menu_elect_cjc_info},
            {3, 1005060, "menu_average_info_Label", menu_average_info},
            {3, 1005061, "menu_difference_info_Label", menu_difference_info},
            {3, 1005062, "menu_output_info_Label", menu_output_info},
};
}
