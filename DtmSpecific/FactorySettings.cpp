/*
 * Fills a data set from a constant table of parameter ids and texts. Each text takes the same path
 * as a user's input and can be refused like one. Once all are set, the edit is applied, the
 * updaters run, and the data set is marked as unmodified.
 */
#include "DtmSpecific/FactorySettings.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DtmSpecific/ParameterIds.h"
#include "Infrastructure/BaseException.h"

#include <string>
#include <string_view>

namespace
{
using namespace Parameter;

struct Setting
{
    std::uint32_t id;
    std::string_view value; // as a user enters it; of a list, the number
};

// A list entry's number, not a temperature.
constexpr std::string_view celsius = "32";

// Applied from top to bottom. Each text must be one that its parameter accepts, or no new data set
// can be set up.
constexpr Setting settings[] = {
    {dv0ProbeType, "12"},
    {dv0NumberOfWires, "3"},
    {dv1ProbeType, "12"},
    {dv0Units, celsius},
    {dv1Units, celsius},
    {dv2Units, celsius},
    {dv3Units, celsius},
    {dv4Units, celsius},
    {dif_measure_max_value, "100"},

    {primary_variable_code, "0"},
    {secondary_variable_code, "1"},
    {tertiary_variable_code, "2"},
    {quaternary_variable_code, "3"},
    {lowerRange_value, "0"},
    {upperRange_value, "100"},

    {current_output_0, "4"},
    {current_output_100, "20"},
    {current_output_lower_limit, "3.8"},
    {current_output_upper_limit, "20.5"},
    {sensor_error_code, "1"},
    {broken_sensor_value, "23"},
    {shorted_sensor_value, "3.5"},

    {trend_sample_interval, "60"},
    {update_period_0, "1"},
    {update_period_1, "1"},
    {update_period_2, "1"},
    {max_update_period_0, "60"},
    {max_update_period_1, "60"},
    {max_update_period_2, "60"},
    {burst_trigger_units_0, celsius},
    {burst_trigger_units_1, celsius},
    {burst_trigger_units_2, celsius},
    {event_notification_retry_time_event, "30"},
    {max_update_time_event, "60"},
    {event_debounce_interval_event, "1"},
};
}

void ApplyFactorySettings(CVirtualMemory& dataSet)
{
    // Lives until the function ends, so it also covers the steps after the loop.
    const auto lock = LockValues(dataSet);
    for (const Setting& setting : settings)
    {
        CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(setting.id);
        std::string message;
        // The first refused value ends everything: the exception names the parameter, and
        // ApplyEdit is not reached.
        if (!parameter.SetFromEngineeringValue(setting.value, message))
            throw CBaseException(message, parameter.GetLabel());
    }
    dataSet.ApplyEdit();
    dataSet.RunAllUpdaters();
    // Comes last, so that whatever the steps above have marked as changed does not count as a
    // user's edit.
    dataSet.ClearDataSetModified();
}
