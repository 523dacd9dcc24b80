#pragma once

#include "DeviceModel/Methods/HartBuiltInLibrary.h"
#include "DtmSpecific/Methods/MethodBodies.h"
#include "DtmSpecific/Methods/MethodIds.h"

namespace TransmitterMethods
{
using namespace Method;

constexpr ParameterDescription Variable(std::uint32_t id, std::string_view name)
{
    return {.id = id, .name = name, .type = DataType::Float};
}

constexpr ParameterDescription trimVariables[] = {Variable(0, "trim_point"), Variable(1, "trim_min"),
                                                  Variable(2, "trim_max")};
constexpr ParameterDescription trimResetVariables[] = {Variable(0, "lower_trim_point"),
                                                       Variable(1, "upper_trim_point")};

constexpr MethodDescription methods[] = {
    {setup_range_values, "setup_range_values", "setup_range_values_Label", "setup_range_values_Help",
     MethodBody::setup_range_values},
    {read_dv_max_min, "read_dv_max_min", "read_dv_max_min_Label", "read_dv_max_min_Help", MethodBody::read_dv_max_min},
    {reset_dv_max_min, "reset_dv_max_min", "reset_dv_max_min_Label", "reset_dv_max_min_Help",
     MethodBody::reset_dv_max_min},
    {enable_dv_simulation, "enable_dv_simulation", "enable_dv_simulation_Label", "enable_dv_simulation_Help",
     MethodBody::enable_dv_simulation},
    {disable_dv_simulation, "disable_dv_simulation", "disable_dv_simulation_Label", "disable_dv_simulation_Help",
     MethodBody::disable_dv_simulation},
    {update_number_wires, "update_number_wires", "update_number_wires_Label", "update_number_wires_Help",
     MethodBody::update_number_wires},
    {update_probe_dv1_4, "update_probe_dv1_4", "update_probe_dv1_4_Label", "update_probe_dv1_4_Help",
     MethodBody::update_probe_dv1_4},
    {write_protect_on, "write_protect_on", "write_protect_on_Label", "write_protect_on_Help",
     MethodBody::write_protect_on},
    {write_protect_off, "write_protect_off", "write_protect_off_Label", "write_protect_off_Help",
     MethodBody::write_protect_off},
    {set_new_password, "set_new_password", "set_new_password_Label", "set_new_password_Help",
     MethodBody::set_new_password},
    {set_output_limits_namur, "set_output_limits_namur", "set_output_limits_namur_Label",
     "set_output_limits_namur_Help", MethodBody::set_output_limits_namur},
    {before_poll,
     "before_poll",
     "before_poll_Label",
     {},
     [](CHARTBuiltInLibrary& method) { method.Acknowledge("before_poll_1"); }},
    {put_in_manual,
     "put_in_manual",
     "put_in_manual_Label",
     {},
     [](CHARTBuiltInLibrary& method) { method.Acknowledge("remove_loop_from_auto"); }},
    {back_to_normal,
     "back_to_normal",
     "back_to_normal_Label",
     {},
     [](CHARTBuiltInLibrary& method) { method.Acknowledge("back_to_normal_1"); }},
    {restore_configuration,
     "restore_configuration",
     "restore_configuration_Label",
     {},
     [](CHARTBuiltInLibrary& method) { method.Acknowledge("restore_configuration_1"); }},
    {broken_namur_down, "broken_namur_down", "broken_namur_down_Label", "broken_namur_down_Help",
     MethodBody::broken_namur_down},
    {broken_namur_up, "broken_namur_up", "broken_namur_up_Label", "broken_namur_up_Help", MethodBody::broken_namur_up},
    {shorted_namur_down, "shorted_namur_down", "shorted_namur_down_Label", "shorted_namur_down_Help",
     MethodBody::shorted_namur_down},
    {shorted_namur_up, "shorted_namur_up", "shorted_namur_up_Label", "shorted_namur_up_Help",
     MethodBody::shorted_namur_up},
    {override_dac_trim, "override_dac_trim", "override_dac_trim_Label", "override_dac_trim_Help",
     MethodBody::override_dac_trim},
    {update_trend_results, "update_trend_results", "update_trend_results_Label", "update_trend_results_Help",
     MethodBody::update_trend_results},
    {enter_sensor_configuration, "enter_sensor_configuration", "enter_sensor_configuration_Label",
     "enter_sensor_configuration_Help", MethodBody::enter_sensor_configuration},
    {transmitter_loop_test, "transmitter_loop_test", "loop_test", "loop_test_help", MethodBody::transmitter_loop_test},
    {transmitter_dac_trim, "transmitter_dac_trim", "DAC_trim", "digital_to_analog_trim_help",
     MethodBody::transmitter_dac_trim},
    {leave_fixed_current_mode, "leave_fixed_current_mode", "leaving_fixed_current_mode",
     "leaving_fixed_current_mode_help_2", MethodBody::leave_fixed_current_mode},
    {return_to_normal,
     "return_to_normal",
     "aborting_return_to_normal",
     {},
     [](CHARTBuiltInLibrary& method) { method.Inform("loop_may_be_returned_to_auto"); }},
    {warning_message,
     "warning_message",
     "set_loop_to_manual",
     {},
     [](CHARTBuiltInLibrary& method) { method.Acknowledge("remove_from_auto_befor_send"); }},
    {device_variable_trim, "device_variable_trim", "device_variable_trim", "device_variable_trim_help",
     MethodBody::device_variable_trim, trimVariables},
    {device_variable_trim_reset, "device_variable_trim_reset", "device_variable_trim_reset",
     "device_variable_trim_reset_help", MethodBody::device_variable_trim_reset, trimResetVariables},
    {device_variable_zero_trim, "device_variable_zero_trim", "field_device_variable_zero_trim", "zero_trim_help",
     MethodBody::device_variable_zero_trim},
    {device_master_reset, "device_master_reset", "device_reset", "device_reset_help", MethodBody::device_master_reset},
    {applied_rerange, "applied_rerange", "apply_values", "applied_values_help", MethodBody::applied_rerange},
    {trim_warning,
     "trim_warning",
     "trim_warning",
     {},
     [](CHARTBuiltInLibrary& method) { method.Inform("trim_not_complete"); }},
    {Method_Post_Edit_Action_dv0ProbeType,
     "Method_Post_Edit_Action_dv0ProbeType",
     {},
     {},
     MethodBody::update_number_wires},
};
}

// All methods of the transmitter.
constexpr MethodTable transmitterMethods = TransmitterMethods::methods;
