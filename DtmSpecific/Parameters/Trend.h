#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/ParameterRow.h"
#include "DtmSpecific/Parameters/UnitCodes.h"

// The trend that the device records of one device variable.
// clang-format off
namespace ParameterTable
{
constexpr Row trend[] = {
    Unit8(trend_digital_units, "trend_digital_units", ascendingUnits).ReadOnly(),
    Enum8(trend_classification, "trend_classification", EnumEntries(deviceVariableClassificationCodes).first(29))
        .ReadOnly(),
    Enum8(trend_control, "trend_control", ownValues<0, 1, 2, 3>),
    Index8(trend_number, "trend_number", IndexArray::trend_array).Internal(),
    UInt8(number_trends_supported, "number_trends_supported").Range(atLeastOne).ReadOnly(),
    Index8(trend_device_variable_code, "trend_device_variable_code", IndexArray::deviceVariables),
    UInt32(trend_sample_interval, "trend_sample_interval").Time(),
    UInt32(trend_0_time_stamp, "trend_0_time_stamp").TimeOfDay(),
    Date(trend_0_date_stamp, "trend_0_date_stamp").ReadOnly(),
    Float(trend_value_0, "trend_value_0").ReadOnly(),
    Float(trend_value_1, "trend_value_1").ReadOnly(),
    Float(trend_value_2, "trend_value_2").ReadOnly(),
    Float(trend_value_3, "trend_value_3").ReadOnly(),
    Float(trend_value_4, "trend_value_4").ReadOnly(),
    Float(trend_value_5, "trend_value_5").ReadOnly(),
    Float(trend_value_6, "trend_value_6").ReadOnly(),
    Float(trend_value_7, "trend_value_7").ReadOnly(),
    Float(trend_value_8, "trend_value_8").ReadOnly(),
    Float(trend_value_9, "trend_value_9").ReadOnly(),
    Float(trend_value_10, "trend_value_10").ReadOnly(),
    Float(trend_value_11, "trend_value_11").ReadOnly(),
    Enum8(trend_value_data_quality_0, "trend_value_data_quality_0", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_1, "trend_value_data_quality_1", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_2, "trend_value_data_quality_2", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_3, "trend_value_data_quality_3", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_4, "trend_value_data_quality_4", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_5, "trend_value_data_quality_5", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_6, "trend_value_data_quality_6", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_7, "trend_value_data_quality_7", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_8, "trend_value_data_quality_8", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_9, "trend_value_data_quality_9", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_10, "trend_value_data_quality_10", dataQualityValues).ReadOnly(),
    Enum8(trend_value_data_quality_11, "trend_value_data_quality_11", dataQualityValues).ReadOnly(),
    Enum8(trend_value_limit_status_0, "trend_value_limit_status_0", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_1, "trend_value_limit_status_1", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_2, "trend_value_limit_status_2", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_3, "trend_value_limit_status_3", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_4, "trend_value_limit_status_4", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_5, "trend_value_limit_status_5", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_6, "trend_value_limit_status_6", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_7, "trend_value_limit_status_7", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_8, "trend_value_limit_status_8", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_9, "trend_value_limit_status_9", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_10, "trend_value_limit_status_10", limitStatusValues).ReadOnly(),
    Enum8(trend_value_limit_status_11, "trend_value_limit_status_11", limitStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_0, "trend_value_device_family_status_0", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_1, "trend_value_device_family_status_1", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_2, "trend_value_device_family_status_2", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_3, "trend_value_device_family_status_3", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_4, "trend_value_device_family_status_4", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_5, "trend_value_device_family_status_5", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_6, "trend_value_device_family_status_6", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_7, "trend_value_device_family_status_7", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_8, "trend_value_device_family_status_8", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_9, "trend_value_device_family_status_9", moreFamilyStatusValues).ReadOnly(),
    Enum8(trend_value_device_family_status_10, "trend_value_device_family_status_10", moreFamilyStatusValues)
        .ReadOnly(),
    Enum8(trend_value_device_family_status_11, "trend_value_device_family_status_11", moreFamilyStatusValues)
        .ReadOnly(),
};
}
