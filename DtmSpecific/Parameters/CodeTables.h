/*
 * Holds lists that pair a numeric code with a text key and, where there is one, a help key, and
 * then turns them into parameters that serve as code tables. The lists come first, because the
 * rows at the end refer to them by name. Other tables include this file and use some lists
 * directly, as the analog output, the burst messages and the device status do, so an edit can
 * change the choices of working parameters too. Short lists without shared text keys are not
 * spelled out but given as template arguments in the rows. All of it is constexpr, so no order of
 * initialization has to be kept.
 */
#pragma once

#include "DtmSpecific/Parameters/ParameterRow.h"

// The code tables of the HART standard.
// clang-format off
namespace ParameterTable
{
// The codes 0 to 3 are all the values that two bits can hold, so a two-bit quality always finds an
// entry.
constexpr EnumEntry dataQualityValues[] = {{0, "bad"}, {1, "poor_accuracy"}, {2, "manual_fixed"}, {3, "good"}};

constexpr EnumEntry limitStatusValues[] = {
    {0, "not_limited"},
    {1, "low_limited"},
    {2, "high_limited"},
    {3, "constant"},
};

// An entry is found by its code and not by its place: code 5 is at index 5, but code 230 follows
// at index 6. The transmitter's own transfer_function does not use this list; it has a shorter one
// with codes 0 and 1 only.
constexpr EnumEntry transferFunctionCodes[] = {
    {0, "linear", "linear_help"},
    {1, "square_root", "square_root_help"},
    {2, "square_root_to_the_third_power_sup", "square_root_third_power_help"},
    {3, "square_root_to_the_fifth_power_sup", "square_root_fifth_power_help"},
    {4, "special_curve", "special_curve_help"},
    {5, "square", "square_help"},
    {230, "discrete_switch", "discrete_switch_help"},
    {231, "square_root_plus_special_curve", "square_root_plus_special_curve_help"},
    {232, "square_root_to_the_third_power_plus_special_curve", "square_root_third_power_plus_special_curve_help"},
    {233, "square_root_to_the_fifth_power_plus_special_curve", "square_root_fifth_power_plus_special_curve_help"},
    {250, "not_used"},
    {251, "none"},
    {252, "unknown"},
    {253, "special"},
};

// The list has gaps, so a code must not be used as an index. Up to 28 the two agree, but 29 is not
// listed and code 30 stands at index 29. The same holds near the end, where 238 is missing between
// 237 and 239. Text and help keys do not follow one pattern, as pt_ir with platinum_iridium_help
// shows, so neither can be formed from the other.
constexpr EnumEntry materialCodes[] = {
    {0, "carbon_steel", "carbon_steel_help"},
    {1, "stainless_steel_304", "stainless_steel_304_help"},
    {2, "stainless_steel_316", "stainless_steel_316_help"},
    {3, "hastelloy_c", "hastelloy_c_help"},
    {4, "monel", "monel_help"},
    {5, "tantalum", "tantalum_help"},
    {6, "titanium", "titanium_help"},
    {7, "pt_ir", "platinum_iridium_help"},
    {8, "alloy_20", "alloy_20_help"},
    {9, "co_cr_ni", "cobalt_chromium_nickel_help"},
    {10, "ptfe", "ptfe_teflon_help"},
    {11, "vito", "viton_help"},
    {12, "buna_n", "buna_n_help"},
    {13, "ethyl_prop", "ethyl_prop_help"},
    {14, "urethane", "urethane_help"},
    {15, "gold_monel", "gold_monel_help"},
    {16, "tefzel", "tefzel_help"},
    {17, "ryton", "ryton_help"},
    {18, "ceramic", "ceramic_help"},
    {19, "stainless_steel_316l_sup", "stainless_steel_316l_help"},
    {20, "pvc", "pvc_help"},
    {21, "nitrile_rubber", "nitrile_rubber_help"},
    {22, "kalrez", "kalrez_help"},
    {23, "inconel", "inconel_help"},
    {24, "kynar", "kynar_help"},
    {25, "aluminium", "aluminum_help"},
    {26, "nickel", "nickel_help"},
    {27, "fep", "fep_help"},
    {28, "stainless_steel_316_ti", "stainless_steel_316_ti_help"},
    {30, "hastelloy_c276", "hastelloy_c_276_help"},
    {31, "klinger_c4401", "klinger_c4401_help"},
    {32, "thermotork", "thermotork_help"},
    {33, "grafoil", "grafoil_help"},
    {34, "ptfe_coated_316l_sst", "ptfe_coated_316l_sst_help"},
    {35, "gold_plated_hastelloy_c276", "gold_plated_hastelloy_c276_help"},
    {36, "ptfe_glass", "ptfe_glass_help"},
    {37, "ptfe_graphite", "ptfe_graphite_help"},
    {38, "aflas", "aflas_help"},
    {234, "PTFE_hastelloy", "PTFE_hastelloy_help"},
    {235, "stainless_steel_CF_8M", "stainless_steel_CF_8M_help"},
    {236, "hastelloy_sst", "hastelloy_sst_help"},
    {237, "gold_plated_sst", "gold_plated_sst_help"},
    {239, "monel_400", "monel_400_help"},
    {250, "not_used"},
    {251, "none"},
    {252, "unknown"},
    {253, "special"},
};

// The full list for the code table. The parameter loop_alarm_code takes its choices from
// loopAlarmValues in AnalogOutput.h, so a new code for the transmitter has to be added there as
// well.
constexpr EnumEntry alarmSelectionCodes[] = {
    {0, "high", "high_help"},
    {1, "low", "low_help"},
    {239, "hold_last_output_value", "hold_last_output_value_help"},
    {250, "not_used"},
    {251, "none"},
    {252, "unknown"},
    {253, "special"},
};

// The text only answers yes or no, and the help key says to what. The codes 250 to 253 have the
// same four texts here as in the transfer function, material and alarm lists.
constexpr EnumEntry writeProtectCodes[] = {
    {0, "no", "not_write_protected"},
    {1, "yes", "write_protected"},
    {250, "not_used"},
    {251, "none"},
    {252, "unknown"},
    {253, "special"},
};

// Here 250 to 253 are all reserved, unlike in writeProtectCodes, where each of the four has a
// meaning. They cannot be moved into one tail shared by the lists.
constexpr EnumEntry burstModeControlCodes[] = {
    {0, "off"},
    {1, ownText},
    {2, ownText},
    {3, ownText},
    {250, "reserved"},
    {251, "reserved"},
    {252, "reserved"},
    {253, "reserved"},
};

// Code 5 is not listed. The text special belongs to 6 here and not to 253 as in the lists above,
// so the number alone does not tell its meaning without the table.
constexpr EnumEntry physicalSignalingCodes[] = {
    {0, "bell_202_current"},
    {1, "bell_202_voltage"},
    {2, "rs_485"},
    {3, "rs_232", "rs_232_help"},
    {4, ownText, ownHelp},
    {6, "special"},
};

// Each code is a single bit, and 16 and 32 have no entry. A byte can carry several flags at once:
// 65 is 64 + 1, a PSK capable device with multiple sensors, and equals no entry as a whole, so the
// bits have to be looked up one at a time.
constexpr EnumEntry flagAssignmentCodes[] = {
    {1, "Multisens_Dev", "multi_sensor_fld_dev"},
    {2, "EEPROM_Ctrl"},
    {4, "protocol_bridge_device"},
    {8, ownText},
    {64, "psk_capable_device"},
    {128, "psk_loop_current_disabled"},
};

constexpr EnumEntry operatingModeCodes[] = {
    {0, "reserved"},
    {250, "reserved"},
    {251, "reserved"},
    {252, "reserved"},
    {253, "reserved"},
};

// Used twice, by the code table below and by the parameter loop_current_mode in AnalogOutput.h, so
// both change together.
constexpr EnumEntry loopCurrentModeCodes[] = {{0, "disabled_loop_current_mode"}, {1, "enabled_loop_current_mode"}};

// The codes are bits. The parameter extended_fld_device_status has a list of its own for the same
// three bits in DeviceStatus.h, and a bit added here does not appear there by itself.
constexpr EnumEntry extendedDeviceStatusCodes[] = {
    {1, "maintenance_required"},
    {2, "device_variable_alert"},
    {4, ownText},
};

// These are exclusive choices, unlike the bits of lockDeviceStatusCodes. A permanent lock is the
// single code 2 here, whereas 2 is only one of the bits there.
constexpr EnumEntry lockDeviceCodes[] = {{0, "unlock"}, {1, "temporary_lock"}, {2, "permanent_lock"}, {3, ownText}};

constexpr EnumEntry writeDeviceVariableCodes[] = {{0, "normal_device_variable"}, {1, "fix_value"}};

// Listed families start at 4, so index and code differ by four up to code 14 at index 10. The last
// entry, 250, stands for a family that is not used and does not continue the series.
constexpr EnumEntry deviceVariableFamilyCodes[] = {
    {4, "temperature_family"},
    {5, "pressure_family"},
    {6, "actuator_family"},
    {7, "simple_pid_family"},
    {8, "ph_family"},
    {9, "conductivity_family"},
    {10, "totalizer_family"},
    {11, "level_family"},
    {12, "vortex_flow_family"},
    {13, "mag_flow_family"},
    {14, "coriolis_flow_family"},
    {250, "not_used"},
};

// The order matters here, not only the codes: the burst trigger rows in BurstMessages.h take the
// first 29 of these 34 entries. New classifications belong at the end, where they leave that
// selection as it is. After code 0 the codes run from 64 to 96 without a gap.
constexpr EnumEntry deviceVariableClassificationCodes[] = {
    {0, "device_variable_not_classified"},
    {64, "temperature_classification"},
    {65, "pressure_classification"},
    {66, "volumetric_flow_classification"},
    {67, "velocity_classification"},
    {68, "volume_classification"},
    {69, "length_classification"},
    {70, "time_classification"},
    {71, "mass_classification"},
    {72, "mass_flow_classification"},
    {73, "mass_per_volume_classification"},
    {74, "viscosity_classification"},
    {75, "angular_velocity_classification"},
    {76, "area_classification"},
    {77, "energy_work_classification"},
    {78, "force_classification"},
    {79, "power_classification"},
    {80, "frequency_classification"},
    {81, "analytical_classification"},
    {82, "capacitance_classification"},
    {83, "emf_classification"},
    {84, "current_classification"},
    {85, "resistance_classification"},
    {86, "angle_classification"},
    {87, "conductance_classification"},
    {88, "volume_per_volume_classification"},
    {89, "volume_per_mass_classification"},
    {90, "concentration_classification"},
    {91, "valve_actuator_classification"},
    {92, "level_classification"},
    {93, "vortex_flow_classification"},
    {94, "mag_flow_classification"},
    {95, "coriolis_flow_classification"},
    {96, "acceleration_classification"},
};

// The codes can be read as two bits, 1 for the lower and 2 for the upper trim point, which is why
// 3 means both. They are still listed as whole values, so 3 needs its own entry.
constexpr EnumEntry trimPointCodes[] = {
    {0, ownText},
    {1, "lower_trim_point_supported"},
    {2, "upper_trim_point_supported"},
    {3, "lower_and_upper_trim_point_supported"},
};

constexpr EnumEntry captureModeCodes[] = {
    {0, "disabled_capture"},
    {1, "enabled_capture_from_specified_field_device"},
    {2, "enabled_capture_from_back_messages"},
};

constexpr EnumEntry physicalLayerTypeCodes[] = {{0, "asynchronous_fsk"}, {1, "synchronous_psk"}};

// Bits that can be set together: a status of 3 is 1 + 2 and says that the device is locked and
// that the lock is permanent. With 4 added, the status 7 also says that the primary master holds
// the lock.
constexpr EnumEntry lockDeviceStatusCodes[] = {
    {1, "device_is_locked"},
    {2, "lock_is_permanent"},
    {4, "locked_by_primary_master"},
    {8, ownText},
    {16, ownText},
};

// Shared by the code table standardized_status_1_codes and the parameter standardized_status_1 in
// DeviceStatus.h. One list fits both because the only code, 1, is a value and a bit at once.
constexpr EnumEntry reservedBit[] = {{1, "reserved"}};

// Bit 2 is not listed, so the codes go from 1 to 4. Only bit 1 has a help text.
constexpr EnumEntry standardizedStatus3Codes[] = {{1, ownText, ownHelp}, {4, ownText}, {8, ownText}};

// Codes 2 and 3 have a help text and 0 and 1 have none, a difference that has to be stated entry
// by entry.
constexpr EnumEntry trendControlCodes[] = {{0, ownText}, {1, ownText}, {2, ownText, ownHelp}, {3, ownText, ownHelp}};

// Help exists for modes 1 and 6 only. The parameter wireless_mode in Communication.h lists the
// same seven values separately, so a new mode has to be entered in both places.
constexpr EnumEntry wirelessOperationModeCodes[] = {
    {0, ownText},
    {1, ownText, ownHelp},
    {2, ownText},
    {3, ownText},
    {4, ownText},
    {5, ownText},
    {6, ownText, ownHelp},
};

// Eleven single bits from 1 to 1024. Those from 256 up do not fit in a byte, so the row for this
// list is an Enum16. A status of 5 is 4 + 1, two entries and not one.
constexpr EnumEntry joinProcessStatusCodes[] = {
    {1, ownText, ownHelp},
    {2, ownText},
    {4, ownText},
    {8, ownText},
    {16, ownText, ownHelp},
    {32, ownText, ownHelp},
    {64, ownText, ownHelp},
    {128, ownText, ownHelp},
    {256, ownText, ownHelp},
    {512, ownText, ownHelp},
    {1024, ownText, ownHelp},
};

// A single bit, 8, and not the value of a counter.
constexpr EnumEntry moreFamilyStatusValues[] = {{8, "more_device_family_status_available"}};

constexpr EnumEntry reservedValue[] = {{0, "reserved"}};

// Every row is marked with CodeTable(), which sets it apart from the parameters of the other
// tables. Lists of bits are entered as Enum8 or Enum16 too and not as BitEnum, since a row here
// names the single codes and not a combination of them. The width has to hold the largest code:
// 253 fits in Enum8, but 1024 and the country codes, the smallest of which is 17230, need Enum16.
// Identifier and name are written separately and have to be kept equal by hand. Similar names are
// different parameters, such as analog_channel_flags here and loop_flags, which only borrows that
// word as a text key.
constexpr Row codeTables[] = {
    Enum8(transfer_function_code, "transfer_function_code", transferFunctionCodes).CodeTable(),
    Enum8(material_code, "material_code", materialCodes).CodeTable(),
    Enum8(alarm_selection_code, "alarm_selection_code", alarmSelectionCodes).CodeTable(),
    Enum8(write_protect_code, "write_protect_code", writeProtectCodes).CodeTable(),
    Enum8(burst_mode_control_code, "burst_mode_control_code", burstModeControlCodes).CodeTable(),
    Enum8(physical_signaling_codes, "physical_signaling_codes", physicalSignalingCodes).CodeTable(),
    Enum8(flag_assignment, "flag_assignment", flagAssignmentCodes).CodeTable(),
    Enum8(operating_mode_code, "operating_mode_code", operatingModeCodes).CodeTable(),
    Enum8(analog_output_numbers_code, "analog_output_numbers_code", ownValuesWithHelp<0, 1, 2, 3, 4>).CodeTable(),
    Enum8(loop_current_mode_codes, "loop_current_mode_codes", loopCurrentModeCodes).CodeTable(),
    Enum8(extended_device_status_codes, "extended_device_status_codes", extendedDeviceStatusCodes).CodeTable(),
    Enum8(lock_device_codes, "lock_device_codes", lockDeviceCodes).CodeTable(),
    Enum8(write_device_variable_codes, "write_device_variable_codes", writeDeviceVariableCodes).CodeTable(),
    Enum8(device_variable_family_codes, "device_variable_family_codes", deviceVariableFamilyCodes).CodeTable(),
    Enum8(device_variable_classification_codes, "device_variable_classification_codes",
          deviceVariableClassificationCodes).CodeTable(),
    Enum8(trim_point_codes, "trim_point_codes", trimPointCodes).CodeTable(),
    Enum8(capture_mode_codes, "capture_mode_codes", captureModeCodes).CodeTable(),
    Enum8(physical_layer_type_codes, "physical_layer_type_codes", physicalLayerTypeCodes).CodeTable(),
    Enum8(lock_device_status_codes, "lock_device_status_codes", lockDeviceStatusCodes).CodeTable(),
    Enum8(analog_channel_flags, "analog_channel_flags", ownValues<0, 1>).CodeTable(),
    Enum8(analog_channel_saturated_codes, "analog_channel_saturated_codes", ownValues<1, 2, 4, 8>).CodeTable(),
    Enum8(analog_channel_fixed_codes, "analog_channel_fixed_codes", ownValues<1, 2, 4, 8>).CodeTable(),
    Enum8(standardized_status_0_codes, "standardized_status_0_codes", ownValuesWithHelp<1, 2, 4, 8, 16, 32, 64>)
        .CodeTable(),
    Enum8(standardized_status_1_codes, "standardized_status_1_codes", reservedBit).CodeTable(),
    Enum8(standardized_status_2_codes, "standardized_status_2_codes", ownValues<1, 2>).CodeTable(),
    Enum8(standardized_status_3_codes, "standardized_status_3_codes", standardizedStatus3Codes).CodeTable(),
    Enum8(burst_message_trigger_mode_codes, "burst_message_trigger_mode_codes", ownValuesWithHelp<0, 1, 2, 3, 4>)
        .CodeTable(),
    Enum8(device_variable_code_codes, "device_variable_code_codes", ownValues<243, 244, 245, 246, 247, 248, 249>)
        .CodeTable(),
    Enum8(event_nofication_control_codes, "event_nofication_control_codes", ownValues<0, 1, 2, 3>).CodeTable(),
    Enum8(event_status_codes, "event_status_codes", ownValues<1, 2, 4>).CodeTable(),
    Enum8(trend_control_codes, "trend_control_codes", trendControlCodes).CodeTable(),
    Enum8(time_set_codes, "time_set_codes", ownValues<0, 1>).CodeTable(),
    Enum8(real_time_clock_flag_codes, "real_time_clock_flag_codes", ownValuesWithHelp<1, 2>).CodeTable(),
    Enum8(power_source_codes, "power_source_codes", ownValuesWithHelp<0, 1, 2>).CodeTable(),
    Enum8(wireless_operation_mode_codes, "wireless_operation_mode_codes", wirelessOperationModeCodes).CodeTable(),
    Enum16(join_process_status_codes, "join_process_status_codes", joinProcessStatusCodes).CodeTable(),
    Enum8(si_control_codes, "si_control_codes", ownValuesWithHelp<0, 1>).CodeTable(),
    Enum8(network_access_mode_codes, "network_access_mode_codes", ownValues<0, 1, 2, 3, 4>).CodeTable(),
    Enum8(device_profile_codes, "device_profile_codes", ownValues<1, 2, 3, 4, 129, 130, 131, 132, 140, 141, 142, 144>)
        .CodeTable(),
    Enum8(join_mode_codes, "join_mode_codes", ownValues<0, 1, 2>).CodeTable(),
    Enum8(process_data_status, "process_data_status", dataQualityValues).CodeTable(),
    Enum8(limit_status, "limit_status", limitStatusValues).CodeTable(),
    Enum8(device_family_status, "device_family_status", moreFamilyStatusValues).CodeTable(),
    Enum16(country_code_codes, "country_code_codes",
           ownValuesWithHelp<21843, 19024, 17477, 18002, 17747, 21077, 17230>).CodeTable(),
    Enum8(device_power_status_codes, "device_power_status_codes", ownValuesWithHelp<0, 1, 2, 3, 4>).CodeTable(),
    Enum8(master_mode_code, "master_mode_code", ownValuesWithHelp<0, 1>).CodeTable(),
};
}
