/*
 * Builds the table collections, which gives each record its name and its members, where a member
 * pairs a role with what fills it. The target can be a parameter, another collection, or an index
 * array, in some cases with steps that pick an element by the current value of a code. Records of
 * one kind share a template that computes parameter ids from the number of the record, so they
 * depend on the order of the ids. The tables are constant; what changes at run time is the value
 * that a reference step reads.
 */
#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"
#include "DtmSpecific/ParameterIds.h"

// The records in which the device description groups its parameters. Commands, menus and methods find a parameter by
// its role in a record.
namespace ParameterTable
{
using namespace Parameter;

// Attributes of device variables have consecutive ids, one for each variable.
template <std::uint32_t n>
inline constexpr GroupMember deviceVariableMembers[] = {
    {Member::DIGITAL_VALUE, dv0Value + n},
    {Member::DIGITAL_UNITS, dv0Units + n},
    {Member::DATA_QUALITY, dv0DataQuality + n},
    {Member::LIMIT_STATUS, dv0LimitStatus + n},
    {Member::DEVICE_FAMILY_STATUS, dv0DeviceFamilyStatus + n},
    {Member::sensor_serial_number, dv0SerialNumber + n},
    {Member::LOWER_SENSOR_LIMIT, dv0LowerLimit + n},
    {Member::UPPER_SENSOR_LIMIT, dv0UpperLimit + n},
    {Member::minimum_span, dv0MinSpan + n},
    {Member::damping_value, dv0DampingValue + n},
    {Member::classification, dv0Classification + n},
    {Member::device_family, dv0Family + n},
    {Member::UPDATE_TIME_PERIOD, dv0UpdateTimePeriod + n},
    {Member::SIMULATED, dv0Simulated + n},
    {Member::TRIM_CMD80_UNITS, dv0TrimCmd80Unit + n},
    {Member::TRIM_CMD81_UNITS, dv0TrimCmd81Unit + n},
    {Member::TRIM_CMD82_UNITS, dv0TrimCmd82Unit + n},
    {Member::LOWER_TRIM_POINT, dv0LowerTrimPoint + n},
    {Member::UPPER_TRIM_POINT, dv0UpperTrimPoint + n},
    {Member::TRIM_POINT_SUPPORT, dv0TrimPointSupport + n},
    {Member::MINIMUM_LOWER_TRIM_POINT, dv0MinLowerTrimPoint + n},
    {Member::MAXIMUM_LOWER_TRIM_POINT, dv0MaxLowerTrimPoint + n},
    {Member::MINIMUM_UPPER_TRIM_POINT, dv0MinUpperTrimPoint + n},
    {Member::MAXIMUM_UPPER_TRIM_POINT, dv0MaxUpperTrimPoint + n},
    {Member::MINIMUM_TRIM_DIFFERENTIAL, dv0MinTrimDifferential + n},
    {Member::PROBE_TYPE, dv0ProbeType + n},
    {Member::PROBE_CONNECTION, dv0ProbeConnection + n},
    {Member::NUMBER_WIRES, dv0NumberOfWires + n},
    {Member::TEMPERATURE_STD, dv0TemperatureStandard + n},
    {Member::COLD_JUNCT_COMP_TYPE, dv0CjcType + n},
    {Member::MAN_CJC_VALUE, dv0ManualCjcTemperature + n},
    {Member::MAN_CJC_UNITS, dv0ManualCjcTempUnit + n},
    {Member::CABLE_RES_VALUE, dv0CableResValue + n},
    {Member::MORE_FAMILY_STATUS, dv0TempFamilyStatus0 + n},
    {Member::MAX_LOGGED_VALUE, dv0MaxLoggedValue + n},
    {Member::MIN_LOGGED_VALUE, dv0MinLoggedValue + n},
};

// Has neither DIGITAL_VALUE nor DIGITAL_UNITS, so a path written for the records of device
// variables finds no such member here.
constexpr GroupMember percentRangeMembers[] = {
    {Member::PERCENT_RANGE, percentRange},
};

// loopCurrent can be reached in two ways, here as LOOP_CURRENT and in analogMembers as
// loop_current. Both lead to the same parameter.
constexpr GroupMember loopCurrentMembers[] = {
    {Member::LOOP_CURRENT, loopCurrent},
};

// DUMMY_DATA is a role that no other record here has, so a path to a real value does not end in
// this record by accident.
constexpr GroupMember notUsedMembers[] = {
    {Member::DUMMY_DATA, dvDummyData},
};

// Three roles lack the ending _event that their parameters carry, so the name of a parameter
// cannot be derived from its role.
constexpr GroupMember eventControlMembers[] = {
    {Member::EVENT_STATUS, event_status},
    {Member::EVENT_NOTIFICATION_CONTROL, event_notification_control_n},
    {Member::TIME_OF_FIRST_UNACK_EVENT, time_of_first_unack_event},
    {Member::EVENT_NOTIFICATION_RETRY_TIME, event_notification_retry_time_event},
    {Member::MAX_UPDATE_TIME, max_update_time_event},
    {Member::EVENT_DEBOUNCE_INTERVAL, event_debounce_interval_event},
};

// The ten members follow the order of the first ten in eventReportMembers, which makes it easy to
// compare each mask with its latched value.
constexpr GroupMember eventMaskMembers[] = {
    {Member::DEVICE_STATUS_MASK, device_status_mask},
    {Member::DEVICE_SPECIFIC_STATUS_0_MASK, device_specific_status_0_mask},
    {Member::DEVICE_SPECIFIC_STATUS_1_MASK, device_specific_status_1_mask},
    {Member::DEVICE_SPECIFIC_STATUS_2_MASK, device_specific_status_2_mask},
    {Member::DEVICE_SPECIFIC_STATUS_3_MASK, device_specific_status_3_mask},
    {Member::DEVICE_SPECIFIC_STATUS_4_MASK, device_specific_status_4_mask},
    {Member::DEVICE_SPECIFIC_STATUS_5_MASK, device_specific_status_5_mask},
    {Member::EXTENDED_FLD_DEVICE_STATUS_MASK, extended_fld_device_status_mask},
    {Member::DEV_OPERATING_MODE_MASK, dev_operating_mode_mask},
    {Member::STANDARDIZED_STATUS_0_MASK, standardized_status_0_mask},
};

// Two more than the masks: standardized_status_1 and config_change_counter have a latched value
// but no entry in eventMaskMembers. Code that goes through these roles cannot expect a mask for
// each of the twelve.
constexpr GroupMember eventReportMembers[] = {
    {Member::device_status_latched_value, device_status_latched_value},
    {Member::device_specific_status_0_latched_value, device_specific_status_0_latched_value},
    {Member::device_specific_status_1_latched_value, device_specific_status_1_latched_value},
    {Member::device_specific_status_2_latched_value, device_specific_status_2_latched_value},
    {Member::device_specific_status_3_latched_value, device_specific_status_3_latched_value},
    {Member::device_specific_status_4_latched_value, device_specific_status_4_latched_value},
    {Member::device_specific_status_5_latched_value, device_specific_status_5_latched_value},
    {Member::extended_fld_device_status_latched_value, extended_fld_device_status_latched_value},
    {Member::dev_operating_mode_latched_value, dev_operating_mode_latched_value},
    {Member::standardized_status_0_latched_value, standardized_status_0_latched_value},
    {Member::standardized_status_1_latched_value, standardized_status_1_latched_value},
    {Member::config_change_counter_latched_value, config_change_counter_latched_value},
};

// The targets are collections, so a path takes one step more: event, then event_mask, then
// DEVICE_STATUS_MASK to reach device_status_mask. The three parts also have their own lines in
// collections.
constexpr GroupMember eventMembers[] = {
    {Member::event_control, Collection::event_control},
    {Member::event_mask, Collection::event_mask},
    {Member::event_report, Collection::event_report},
};

// The samples are not members themselves: TREND_VALUES leads to an index array, while unit,
// classification, interval and stamps exist once for the whole trend.
constexpr GroupMember trendMembers[] = {
    {Member::TREND_CONTROL, trend_control},
    {Member::TREND_DEVICE_VARIABLE_CODE, trend_device_variable_code},
    {Member::TREND_SAMPLE_INTERVAL, trend_sample_interval},
    {Member::TREND_VALUES, IndexArray::trend_values},
    {Member::TREND_0_TIME_STAMP, trend_0_time_stamp},
    {Member::TREND_0_DATE_STAMP, trend_0_date_stamp},
    {Member::TREND_CLASSIFICATION, trend_classification},
    {Member::TREND_DIGITAL_UNITS, trend_digital_units},
};

// n is added to the id of sample 0, so each attribute needs consecutive ids for the twelve
// samples; the value of the last is trend_value_0 + 11. LIMIT_STATUS is also a role of device
// variables, as a role need only be unique within its record.
template <std::uint32_t n>
inline constexpr GroupMember trendDataMembers[] = {
    {Member::trend_value, trend_value_0 + n},
    {Member::trend_value_data_quality, trend_value_data_quality_0 + n},
    {Member::LIMIT_STATUS, trend_value_limit_status_0 + n},
    {Member::trend_value_device_family_status, trend_value_device_family_status_0 + n},
};

// Two strides are in use: the ids of both periods and of the trigger level lie three apart from
// one message to the next, the others one apart. Message 2 has update_period_0 + 6 but
// burst_command_number_0 + 2. An id inserted among them would shift the members to other
// parameters without a compiler error.
template <std::uint32_t n>
inline constexpr GroupMember burstMessageMembers[] = {
    {Member::UPDATE_PERIOD, update_period_0 + 3 * n},
    {Member::MAX_UPDATE_PERIOD, max_update_period_0 + 3 * n},
    {Member::COMMAND_NUMBER, burst_command_number_0 + n},
    {Member::BURST_MODE_SELECT, burst_mode_select_0 + n},
    {Member::BURST_TRIGGER_MODE, burst_message_trigger_mode_0 + n},
    {Member::BURST_CLASSIFICATION, burst_trigger_classification_0 + n},
    {Member::BURST_UNIT, burst_trigger_units_0 + n},
    {Member::TRIGGER_LEVEL, trigger_level_0 + 3 * n},
};

// Of the four dynamic variables, the primary alone refers to this record.
constexpr GroupMember analogMembers[] = {
    {Member::loop_current, loopCurrent},
    {Member::alarm_type, loop_alarm_code},
    {Member::analog_channel_flags, loop_flags},
};

// The range is in the unit of the device variable that is primary at the moment.
constexpr CReferenceStep primaryUnit[] = {ValueOf(primary_variable_code), Member::DIGITAL_UNITS};

// The first four targets are fixed, while range_units is found through primaryUnit. With 2 in
// primary_variable_code it takes element 2 of deviceVariables and there DIGITAL_UNITS. A fixed
// dv0Units would give the wrong unit as soon as another device variable became primary.
constexpr GroupMember scalingMembers[] = {
    {Member::PERCENT_RANGE, percentRange},
    {Member::transfer_function, transfer_function},
    {Member::urv, upperRange_value},
    {Member::lrv, lowerRange_value},
    {Member::range_units, IndexArray::deviceVariables, {}, primaryUnit},
};

// A dynamic variable is the device variable that its code selects at the moment.
template <Id code>
inline constexpr CReferenceStep selectedBy[] = {ValueOf(code)};

// Stops at the element of deviceVariables, where primaryUnit goes one step further to its unit.
// The role is the same for each code, so a path to the mapped variable differs only in the record
// it starts from.
template <Id code>
inline constexpr GroupMember mappedVariable{Member::deviceVariables, IndexArray::deviceVariables, {}, selectedBy<code>};

// Two nested records stand beside the mapped device variable, so percentRange, for example, is
// found by way of scaling and then PERCENT_RANGE.
constexpr GroupMember primaryVariableMembers[] = {
    {Member::scaling, Collection::scaling},
    {Member::analog_io, Collection::analog_io},
    mappedVariable<primary_variable_code>,
};
// Unlike the primary variable, this one and the next two have no scaling or analog_io, so a path
// with these roles cannot be reused for them.
constexpr GroupMember secondaryVariableMembers[] = {mappedVariable<secondary_variable_code>};
constexpr GroupMember tertiaryVariableMembers[] = {mappedVariable<tertiary_variable_code>};
// Nothing here demands different codes: if two of them hold the same number, both records lead to
// the same device variable.
constexpr GroupMember quaternaryVariableMembers[] = {mappedVariable<quaternary_variable_code>};

// The number in angle brackets must match the one in the id, as nothing checks it: dv3Collection
// with deviceVariableMembers<2> would compile and show another variable. A further device
// variable, sample or message needs a line here and ids that continue the stride of its template.
constexpr GroupDescription collections[] = {
    {Collection::dv0Collection, "dv0Collection", deviceVariableMembers<0>},
    {Collection::dv1Collection, "dv1Collection", deviceVariableMembers<1>},
    {Collection::dv2Collection, "dv2Collection", deviceVariableMembers<2>},
    {Collection::dv3Collection, "dv3Collection", deviceVariableMembers<3>},
    {Collection::dv4Collection, "dv4Collection", deviceVariableMembers<4>},
    {Collection::dvPercentRange, "dvPercentRange", percentRangeMembers},
    {Collection::dvLoopCurrent, "dvLoopCurrent", loopCurrentMembers},
    {Collection::dvCollectionNotUsed, "dvCollectionNotUsed", notUsedMembers},
    {Collection::event_control, "event_control", eventControlMembers},
    {Collection::event_mask, "event_mask", eventMaskMembers},
    {Collection::event_report, "event_report", eventReportMembers},
    {Collection::event, "event", eventMembers},
    {Collection::trend, "trend", trendMembers},
    {Collection::trend_data_0, "trend_data_0", trendDataMembers<0>},
    {Collection::trend_data_1, "trend_data_1", trendDataMembers<1>},
    {Collection::trend_data_2, "trend_data_2", trendDataMembers<2>},
    {Collection::trend_data_3, "trend_data_3", trendDataMembers<3>},
    {Collection::trend_data_4, "trend_data_4", trendDataMembers<4>},
    {Collection::trend_data_5, "trend_data_5", trendDataMembers<5>},
    {Collection::trend_data_6, "trend_data_6", trendDataMembers<6>},
    {Collection::trend_data_7, "trend_data_7", trendDataMembers<7>},
    {Collection::trend_data_8, "trend_data_8", trendDataMembers<8>},
    {Collection::trend_data_9, "trend_data_9", trendDataMembers<9>},
    {Collection::trend_data_10, "trend_data_10", trendDataMembers<10>},
    {Collection::trend_data_11, "trend_data_11", trendDataMembers<11>},
    {Collection::burst_message_collection_0, "burst_message_collection_0", burstMessageMembers<0>},
    {Collection::burst_message_collection_1, "burst_message_collection_1", burstMessageMembers<1>},
    {Collection::burst_message_collection_2, "burst_message_collection_2", burstMessageMembers<2>},
    {Collection::analog_io, "analog_io", analogMembers},
    {Collection::scaling, "scaling", scalingMembers},
    {Collection::primary_variable, "primary_variable", primaryVariableMembers},
    {Collection::secondary_variable, "secondary_variable", secondaryVariableMembers},
    {Collection::tertiary_variable, "tertiary_variable", tertiaryVariableMembers},
    {Collection::quaternary_variable, "quaternary_variable", quaternaryVariableMembers},
};
}
