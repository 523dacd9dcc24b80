#pragma once

#include <cstdint>

// The ids of the device's methods, by which menus, parameters and other methods name them. An id never changes its
// meaning.
namespace Method
{
enum Id : std::uint32_t
{
    setup_range_values = 20000,
    read_dv_max_min = 20001,
    reset_dv_max_min = 20002,
    enable_dv_simulation = 20003,
    disable_dv_simulation = 20004,
    update_number_wires = 20005,
    update_probe_dv1_4 = 20006,
    write_protect_on = 20007,
    write_protect_off = 20008,
    set_new_password = 20009,
    set_output_limits_namur = 20010,
    before_poll = 20011,
    put_in_manual = 20012,
    back_to_normal = 20013,
    restore_configuration = 20014,
    broken_namur_down = 20015,
    broken_namur_up = 20016,
    shorted_namur_down = 20017,
    shorted_namur_up = 20018,
    override_dac_trim = 20019,
    update_trend_results = 20020,
    enter_sensor_configuration = 20021,
    transmitter_loop_test = 20022,
    transmitter_dac_trim = 20023,
    leave_fixed_current_mode = 20024,
    return_to_normal = 20025,
    warning_message = 20026,
    device_variable_trim = 20027,
    device_variable_trim_reset = 20028,
    device_variable_zero_trim = 20029,
    device_master_reset = 20030,
    applied_rerange = 20031,
    trim_warning = 20032,

    // Runs before the probe type is written to the device.
    Method_Post_Edit_Action_dv0ProbeType = 0xE000012,
};
}
