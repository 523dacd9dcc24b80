#pragma once

#include "DeviceModel/Commands/HartCommand.h"
#include "DtmSpecific/ParameterIds.h"

// The ways by which the layouts of the command table reach a value that belongs to one of several like things.
namespace CommandTable
{
using namespace Parameter;

// The bytes of a member's value, the same in every collection that has the member.
constexpr std::uint8_t WidthOf(Member::Id member)
{
    switch (member)
    {
    case Member::config_change_counter_latched_value:
    case Member::COMMAND_NUMBER:
        return 2;
    case Member::sensor_serial_number:
    case Member::TREND_0_DATE_STAMP:
        return 3;
    case Member::DIGITAL_VALUE:
    case Member::LOWER_SENSOR_LIMIT:
    case Member::UPPER_SENSOR_LIMIT:
    case Member::minimum_span:
    case Member::damping_value:
    case Member::UPDATE_TIME_PERIOD:
    case Member::LOWER_TRIM_POINT:
    case Member::UPPER_TRIM_POINT:
    case Member::MINIMUM_LOWER_TRIM_POINT:
    case Member::MAXIMUM_LOWER_TRIM_POINT:
    case Member::MINIMUM_UPPER_TRIM_POINT:
    case Member::MAXIMUM_UPPER_TRIM_POINT:
    case Member::MINIMUM_TRIM_DIFFERENTIAL:
    case Member::MAN_CJC_VALUE:
    case Member::CABLE_RES_VALUE:
    case Member::MAX_LOGGED_VALUE:
    case Member::MIN_LOGGED_VALUE:
    case Member::PERCENT_RANGE:
    case Member::TIME_OF_FIRST_UNACK_EVENT:
    case Member::EVENT_NOTIFICATION_RETRY_TIME:
    case Member::MAX_UPDATE_TIME:
    case Member::EVENT_DEBOUNCE_INTERVAL:
    case Member::TREND_SAMPLE_INTERVAL:
    case Member::TREND_0_TIME_STAMP:
    case Member::trend_value:
    case Member::UPDATE_PERIOD:
    case Member::MAX_UPDATE_PERIOD:
    case Member::TRIGGER_LEVEL:
    case Member::loop_current:
    case Member::urv:
    case Member::lrv:
        return 4;
    default:
        return 1;
    }
}

constexpr CTransactionItem DeviceVariable(std::int32_t number, Member::Id member, std::uint32_t mask = 0)
{
    return Reference(IndexArray::deviceVariables, {number, member}, WidthOf(member), mask);
}

// Of the device variable that the request names.
constexpr CTransactionItem SelectedVariable(Member::Id member, std::uint32_t mask = 0)
{
    return Reference(IndexArray::deviceVariables, {ValueOf(device_variable_code), member}, WidthOf(member), mask);
}

// Of the device variable that a trim command names.
constexpr CTransactionItem TrimmedVariable(Member::Id member)
{
    return Reference(IndexArray::deviceVariables, {ValueOf(device_variable_trim_code), member}, WidthOf(member));
}

// Of the device variable that is the primary (0), secondary, tertiary or quaternary (3) variable.
constexpr CTransactionItem DynamicVariable(std::int32_t number, Member::Id member)
{
    return Reference(IndexArray::dynamic_variables, {number, Member::deviceVariables, member}, WidthOf(member));
}

// How the primary variable becomes the loop current.
constexpr CTransactionItem Scaling(Member::Id member)
{
    return Reference(IndexArray::dynamic_variables, {0, Member::scaling, member}, WidthOf(member));
}

// The device may keep its range in another unit than the primary variable.
inline constexpr CTransactionItem rangeUnit = [] {
    CTransactionItem item = Scaling(Member::range_units);
    item.isUnitOfMessage = true;
    return item;
}();

constexpr CTransactionItem AnalogOutput(Member::Id member)
{
    return Reference(IndexArray::dynamic_variables, {0, Member::analog_io, member}, WidthOf(member));
}

constexpr CTransactionItem Trend(Member::Id member)
{
    return Reference(IndexArray::trend_array, {ValueOf(trend_number), member}, WidthOf(member));
}

constexpr CTransactionItem TrendValue(std::int32_t sample, Member::Id member, std::uint32_t mask = 0)
{
    return Reference(IndexArray::trend_array, {ValueOf(trend_number), Member::TREND_VALUES, sample, member},
                     WidthOf(member), mask);
}

constexpr CTransactionItem BurstMessage(std::int32_t number, Member::Id member)
{
    return Reference(IndexArray::burst_messages, {number, member}, WidthOf(member));
}

// Of the burst message that the request names.
constexpr CTransactionItem SelectedBurstMessage(Member::Id member)
{
    return Reference(IndexArray::burst_messages, {ValueOf(burst_message_number), member}, WidthOf(member));
}

constexpr CTransactionItem EventControl(Member::Id member, std::uint32_t mask = 0)
{
    return Reference(IndexArray::events, {ValueOf(eventNumber), Member::event_control, member}, WidthOf(member), mask);
}

constexpr CTransactionItem EventMask(Member::Id member)
{
    return Reference(IndexArray::events, {ValueOf(eventNumber), Member::event_mask, member}, WidthOf(member));
}

constexpr CTransactionItem EventReport(Member::Id member)
{
    return Reference(IndexArray::events, {ValueOf(eventNumber), Member::event_report, member}, WidthOf(member));
}
}
