#pragma once

#include "DeviceModel/Methods/Method.h"

// The steps of the transmitter's methods, each under the name of its method.
namespace MethodBody
{
using Body = void(CHARTBuiltInLibrary& method);

// OutputMethods.cpp
Body transmitter_loop_test, transmitter_dac_trim, leave_fixed_current_mode, override_dac_trim;
Body set_output_limits_namur, broken_namur_down, broken_namur_up, shorted_namur_down, shorted_namur_up;

// TrimMethods.cpp
Body device_variable_trim, device_variable_zero_trim, device_variable_trim_reset;

// RangeMethods.cpp
Body setup_range_values, applied_rerange;

// VariableMethods.cpp
Body enable_dv_simulation, disable_dv_simulation, read_dv_max_min, reset_dv_max_min, update_trend_results;

// SensorMethods.cpp
Body enter_sensor_configuration, update_number_wires, update_probe_dv1_4;

// ProtectionMethods.cpp
Body write_protect_on, write_protect_off, set_new_password, device_master_reset;
}
