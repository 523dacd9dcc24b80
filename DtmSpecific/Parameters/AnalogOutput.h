/*
 * Describes the parameters of the current output as one constant table. Each row starts from a
 * function for its data type and adds texts, unit, formats and access by chained calls. Currents
 * carry the fixed unit text mA, whereas the two range values name no unit here, because theirs can
 * change: CParameterInitializer makes them dependents of four unit parameters.
 */
#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/ParameterRow.h"

// The analog output: range, limits and what the current shows on a sensor failure.
// clang-format off
namespace ParameterTable
{
// A selection from alarmSelectionCodes: the codes 250, 252 and 253 are left out, and the entries
// name no help text.
constexpr EnumEntry loopAlarmValues[] = {{0, "high"}, {1, "low"}, {239, "hold_last_output_value"}, {251, "none"}};

constexpr EnumEntry transferFunctionValues[] = {{0, "linear"}, {1, "square_root"}};

// Formats are printf patterns: with "%.2f" and "%.4f" a current of 12.3456 reads 12.35 and
// 12.3456. The width in "%8.3f" pads on the left, so 4 becomes 4.000 behind three blanks.
constexpr Row analogOutput[] = {
    Float(current_output_100, "current_output_100").Unit("mA").Formats("%.2f", "%.4f"),
    Float(current_output_0, "current_output_0").Unit("mA").Formats("%.2f", "%.4f"),
    Float(current_output_upper_limit, "current_output_upper_limit").Unit("mA").Formats("%.2f", "%.4f"),
    Float(current_output_lower_limit, "current_output_lower_limit").Unit("mA").Formats("%.2f", "%.4f"),
    Enum8(sensor_error_code, "sensor_error_code", ownValues<0, 1, 2, 3>),
    Float(shorted_sensor_value, "shorted_sensor_value").Unit("mA").Formats("%.2f", "%.4f"),
    Float(broken_sensor_value, "broken_sensor_value").Unit("mA").Formats("%.2f", "%.4f"),
    Enum8(loop_current_mode, "loop_current_mode", loopCurrentModeCodes)
        .Texts("loop_current_mode", "loop_current_mode_help"),
    Float(loopCurrent, "loopCurrent").Texts("loop_current", "loop_current_help").Unit("mA").Formats("%.3f", "%8.3f")
        .Dynamic(),
    Enum8(loop_alarm_code, "loop_alarm_code", loopAlarmValues).Texts("alarm_select", "alarm_code_help").ReadOnly(),
    BitEnum8(loop_flags, "loop_flags", ownBits<1>).Texts("analog_channel_flags", "analog_channel_flags_help")
        .ReadOnly(),
    Float(percentRange, "percentRange").Texts("pv_percent_range", "percent_of_range_help").Unit("Percent")
        .Formats("%.3f").ReadOnly().Dynamic(),
    Enum8(transfer_function, "transfer_function", transferFunctionValues)
        .Texts("transfer_function", "transfer_function_help").ReadOnly(),
    Float(upperRange_value, "upperRange_value").Texts("pv_urv", "upper_range_value_help").Formats("%.3f", "%8.3f"),
    Float(lowerRange_value, "lowerRange_value").Texts("pv_lrv", "lower_range_value_help").Formats("%.3f", "%8.3f"),
};
}
