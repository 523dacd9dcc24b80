/*
 * Describes the parameters of the five device variables as compile-time constants, so nothing here
 * holds a measured value or changes at run time. The short lists of codes and texts come first
 * because rows of the big table below take them by name. A row begins with a call such as Float,
 * Enum8 or Index8 that takes the id and the name, and chained calls such as Formats, Help,
 * ReadOnly or Local then refine it. Where a row names no texts, it lists bare codes through
 * ownValues. Lists such as deviceVariableUnits and dataQualityValues come from the included
 * headers and serve several rows at once.
 */
#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/ParameterRow.h"
#include "DtmSpecific/Parameters/UnitCodes.h"

// The five device variables: sensor 1, sensor 2, electronics temperature, average and difference. What the device
// defines for some of them only exists for the others as a local number.
// clang-format off
namespace ParameterTable
{
// In this table, dv0ProbeType alone takes this list: dv1ProbeType is given an empty one, and the
// rows for dv2 to dv4 are plain numbers. The codes are not in numeric order, since 130 is followed
// by 11 and 143 by 133 and 132. A search that relies on sorted codes, such as a binary search,
// could therefore miss an entry that is present. Six of the 29 entries name a text (1, 129, 73,
// 74, 240 and 241) and the rest carry ownText. The row is an Enum8, so a new code has to fit in
// one byte; the highest now is 241.
constexpr EnumEntry probeTypeValues[] = {
    {1, "ohms"},
    {2, ownText},
    {128, ownText},
    {129, "millivolts"},
    {130, ownText},
    {11, ownText},
    {12, ownText},
    {13, ownText},
    {14, ownText},
    {15, ownText},
    {71, ownText},
    {72, ownText},
    {73, "_33_EnumDescr"},
    {74, "_44_EnumDescr"},
    {131, ownText},
    {134, ownText},
    {136, ownText},
    {137, ownText},
    {142, ownText},
    {148, ownText},
    {138, ownText},
    {139, ownText},
    {140, ownText},
    {141, ownText},
    {143, ownText},
    {133, ownText},
    {132, ownText},
    {240, "special_rtd"},
    {241, "special_t_c"},
};

// Both dv0ManualCjcTempUnit and dv1ManualCjcTempUnit use this list, so a change here reaches both
// sensors. The rows of the same parameter for dv2 to dv4 are local plain numbers and have no list.
// Code 33, for example, leads to the text degF. These rows are built with Enum8 and not with
// Unit8, unlike dv0Units to dv4Units, so the four units stand here with their texts instead of
// being taken from one of the shared unit lists.
constexpr EnumEntry manualCjcTempUnitValues[] = {{32, "degC"}, {33, "degF"}, {34, "degR"}, {35, "Kelvin"}};

// Four rows share this list: the DeviceFamilyStatus of dv0, dv2, dv3 and dv4. The row for dv1 has
// a list of its own just below. Do not mix these rows up with dv0TempDeviceFamilyStatus to
// dv4TempDeviceFamilyStatus, which have similar names but list the codes 1, 64 and 192 and are
// read-only. The rows that use this list are dynamic, but they are not marked read-only. They are
// Enum8 rows, so 9 is one entry of the list and not the two bits 8 and 1.
constexpr EnumEntry deviceFamilyStatusValues[] = {{0, ownText}, {9, "_1_EnumDescr"}};

// The codes are the same as in deviceFamilyStatusValues, but the text of code 9 has another key:
// _1_BitEnumDescr here, _1_EnumDescr there. Putting dv1 on the shared list would therefore change
// which text its code 9 leads to, although the numbers would stay the same. A code added for the
// family status of all five variables has to go into both lists.
constexpr EnumEntry dv1DeviceFamilyStatusValues[] = {{0, ownText}, {9, "_1_BitEnumDescr"}};

// A list with one entry, shared by the read-only rows dv0Classification to dv4Classification. Code
// 0 is the one code with a text here, so a device that reports another number has no entry to
// match. The rows take their label and help from the keys given to Texts, not from this list,
// which supplies the text of the value.
constexpr EnumEntry classificationValues[] = {{0, "device_variable_not_classified"}};

// Also a list with one entry, shared by the read-only rows dv0Family to dv4Family. Code 4 leads to
// temperature_family, and no other code has an entry. Since the five rows use the same list, a
// variable that needed another family would either extend it for all of them or get a list of its
// own, as dv1 has for its family status.
constexpr EnumEntry familyValues[] = {{4, "temperature_family"}};

// Parameters stand in groups of five, in the order dv0 to dv4; rows that belong to no single
// variable come first and last. Within a group the rows can differ in kind: dv0TrimCmd82Unit is a
// Unit8 with a list, while dv3TrimCmd82Unit is a local UInt8. Check each row before copying a
// change across a group, as dv2CableResValue is not local although most other dv2 sensor settings
// are. Formats takes printf patterns: 21.34567 gives 21.35 with %.2f and 21.3457 with %.4f. A
// damping of 0.5 gives 0.50 with %2.2f, and 24 decimals with %5.24f.
constexpr Row deviceVariables[] = {
    Float(dif_measure_max_value, "dif_measure_max_value").Formats("%.2f", "%.4f"),
    Enum8(max_min_control_code, "max_min_control_code", ownValues<0, 1>).WriteOnly().Local(),

    Enum8(dv0ProbeType, "dv0ProbeType", probeTypeValues),
    Enum8(dv1ProbeType, "dv1ProbeType", {}),
    UInt8(dv2ProbeType, "dv2ProbeType").Local(),
    UInt8(dv3ProbeType, "dv3ProbeType").Local(),
    UInt8(dv4ProbeType, "dv4ProbeType").Local(),

    Enum8(dv0NumberOfWires, "dv0NumberOfWires", ownValues<2, 3, 4>),
    Enum8(dv1NumberOfWires, "dv1NumberOfWires", ownValues<2>),
    UInt8(dv2NumberOfWires, "dv2NumberOfWires").Local(),
    UInt8(dv3NumberOfWires, "dv3NumberOfWires").Local(),
    UInt8(dv4NumberOfWires, "dv4NumberOfWires").Local(),

    Enum8(dv0TemperatureStandard, "dv0TemperatureStandard", ownValues<1, 2>).ReadOnly(),
    Enum8(dv1TemperatureStandard, "dv1TemperatureStandard", ownValues<1, 2>).ReadOnly(),
    UInt8(dv2TemperatureStandard, "dv2TemperatureStandard").Local(),
    UInt8(dv3TemperatureStandard, "dv3TemperatureStandard").Local(),
    UInt8(dv4TemperatureStandard, "dv4TemperatureStandard").Local(),

    Enum8(dv0ProbeConnection, "dv0ProbeConnection", ownValues<1>).ReadOnly(),
    Enum8(dv1ProbeConnection, "dv1ProbeConnection", ownValues<1>).ReadOnly(),
    UInt8(dv2ProbeConnection, "dv2ProbeConnection").Local(),
    UInt8(dv3ProbeConnection, "dv3ProbeConnection").Local(),
    UInt8(dv4ProbeConnection, "dv4ProbeConnection").Local(),

    Enum8(dv0CjcType, "dv0CjcType", ownValues<1, 2, 240, 3>),
    Enum8(dv1CjcType, "dv1CjcType", ownValues<1, 2, 240, 3>),
    UInt8(dv2CjcType, "dv2CjcType").Local(),
    UInt8(dv3CjcType, "dv3CjcType").Local(),
    UInt8(dv4CjcType, "dv4CjcType").Local(),

    Enum8(dv0ManualCjcTempUnit, "dv0ManualCjcTempUnit", manualCjcTempUnitValues),
    Enum8(dv1ManualCjcTempUnit, "dv1ManualCjcTempUnit", manualCjcTempUnitValues),
    UInt8(dv2ManualCjcTempUnit, "dv2ManualCjcTempUnit").Local(),
    UInt8(dv3ManualCjcTempUnit, "dv3ManualCjcTempUnit").Local(),
    UInt8(dv4ManualCjcTempUnit, "dv4ManualCjcTempUnit").Local(),

    Float(dv0CableResValue, "dv0CableResValue").Unit("Ohm").Formats("%.2f", "%.4f"),
    Float(dv1CableResValue, "dv1CableResValue").Unit("Ohm").Formats("%.2f", "%.4f"),
    Float(dv2CableResValue, "dv2CableResValue").Unit("Ohm").Formats("%.2f", "%.4f"),
    Float(dv3CableResValue, "dv3CableResValue").Local(),
    Float(dv4CableResValue, "dv4CableResValue").Local(),

    Float(dv0ManualCjcTemperature, "dv0ManualCjcTemperature").Formats("%.2f", "%.4f"),
    Float(dv1ManualCjcTemperature, "dv1ManualCjcTemperature").Formats("%.2f", "%.4f"),
    Float(dv2ManualCjcTemperature, "dv2ManualCjcTemperature").Local(),
    Float(dv3ManualCjcTemperature, "dv3ManualCjcTemperature").Local(),
    Float(dv4ManualCjcTemperature, "dv4ManualCjcTemperature").Local(),

    Enum8(dv0TempDeviceFamilyStatus, "dv0TempDeviceFamilyStatus", ownValues<1, 64, 192>).Help("family_status_help")
        .ReadOnly().Dynamic(),
    Enum8(dv1TempDeviceFamilyStatus, "dv1TempDeviceFamilyStatus", ownValues<1, 64, 192>).Help("family_status_help")
        .ReadOnly().Dynamic(),
    Enum8(dv2TempDeviceFamilyStatus, "dv2TempDeviceFamilyStatus", ownValues<1, 64, 192>).Help("family_status_help")
        .ReadOnly().Dynamic(),
    Enum8(dv3TempDeviceFamilyStatus, "dv3TempDeviceFamilyStatus", ownValues<1, 64, 192>).Help("family_status_help")
        .ReadOnly().Dynamic(),
    Enum8(dv4TempDeviceFamilyStatus, "dv4TempDeviceFamilyStatus", ownValues<1, 64, 192>).Help("family_status_help")
        .ReadOnly().Dynamic(),

    UInt8(dv0TempFamilyStatus0, "dv0TempFamilyStatus0").Help("family_status_help").ReadOnly(),
    UInt8(dv1TempFamilyStatus0, "dv1TempFamilyStatus0").Help("family_status_help").ReadOnly(),
    UInt8(dv2TempFamilyStatus0, "dv2TempFamilyStatus0").Help("family_status_help").ReadOnly(),
    UInt8(dv3TempFamilyStatus0, "dv3TempFamilyStatus0").Help("family_status_help").ReadOnly(),
    UInt8(dv4TempFamilyStatus0, "dv4TempFamilyStatus0").Help("family_status_help").ReadOnly(),

    Float(dv0Value, "dv0Value").Help("digital_value_help").Formats("%.2f", "%.4f").Dynamic(),
    Float(dv1Value, "dv1Value").Help("digital_value_help").Formats("%.2f", "%.4f").Dynamic(),
    Float(dv2Value, "dv2Value").Help("digital_value_help").Formats("%.2f", "%.4f").Dynamic(),
    Float(dv3Value, "dv3Value").Help("digital_value_help").Formats("%.2f", "%.4f").Dynamic(),
    Float(dv4Value, "dv4Value").Help("digital_value_help").Formats("%.2f", "%.4f").Dynamic(),

    Unit8(dv0Units, "dv0Units", deviceVariableUnits).Help("digital_units_help"),
    Unit8(dv1Units, "dv1Units", deviceVariableUnits).Help("digital_units_help"),
    Unit8(dv2Units, "dv2Units", deviceVariableUnits).Help("digital_units_help"),
    Unit8(dv3Units, "dv3Units", deviceVariableUnits).Help("digital_units_help"),
    Unit8(dv4Units, "dv4Units", deviceVariableUnits).Help("digital_units_help"),

    Enum8(dv0DataQuality, "dv0DataQuality", dataQualityValues).Help("process_data_quality_help").Dynamic(),
    Enum8(dv1DataQuality, "dv1DataQuality", dataQualityValues).Help("process_data_quality_help").Dynamic(),
    Enum8(dv2DataQuality, "dv2DataQuality", dataQualityValues).Help("process_data_quality_help").Dynamic(),
    Enum8(dv3DataQuality, "dv3DataQuality", dataQualityValues).Help("process_data_quality_help").Dynamic(),
    Enum8(dv4DataQuality, "dv4DataQuality", dataQualityValues).Help("process_data_quality_help").Dynamic(),

    Enum8(dv0LimitStatus, "dv0LimitStatus", limitStatusValues).Help("limit_status_help").Dynamic(),
    Enum8(dv1LimitStatus, "dv1LimitStatus", limitStatusValues).Help("limit_status_help").Dynamic(),
    Enum8(dv2LimitStatus, "dv2LimitStatus", limitStatusValues).Help("limit_status_help").Dynamic(),
    Enum8(dv3LimitStatus, "dv3LimitStatus", limitStatusValues).Help("limit_status_help").Dynamic(),
    Enum8(dv4LimitStatus, "dv4LimitStatus", limitStatusValues).Help("limit_status_help").Dynamic(),

    Enum8(dv0DeviceFamilyStatus, "dv0DeviceFamilyStatus", deviceFamilyStatusValues).Help("family_status_help")
        .Dynamic(),
    Enum8(dv1DeviceFamilyStatus, "dv1DeviceFamilyStatus", dv1DeviceFamilyStatusValues).Help("family_status_help")
        .Dynamic(),
    Enum8(dv2DeviceFamilyStatus, "dv2DeviceFamilyStatus", deviceFamilyStatusValues).Help("family_status_help")
        .Dynamic(),
    Enum8(dv3DeviceFamilyStatus, "dv3DeviceFamilyStatus", deviceFamilyStatusValues).Help("family_status_help")
        .Dynamic(),
    Enum8(dv4DeviceFamilyStatus, "dv4DeviceFamilyStatus", deviceFamilyStatusValues).Help("family_status_help")
        .Dynamic(),

    UInt24(dv0SerialNumber, "dv0SerialNumber").Help("sensor_serial_number_help"),
    UInt24(dv1SerialNumber, "dv1SerialNumber").Help("sensor_serial_number_help"),
    UInt24(dv2SerialNumber, "dv2SerialNumber").Help("sensor_serial_number_help"),
    UInt24(dv3SerialNumber, "dv3SerialNumber").Help("sensor_serial_number_help"),
    UInt24(dv4SerialNumber, "dv4SerialNumber").Help("sensor_serial_number_help"),

    Float(dv0LowerLimit, "dv0LowerLimit").Formats("%.2f").ReadOnly(),
    Float(dv1LowerLimit, "dv1LowerLimit").Formats("%.2f").ReadOnly(),
    Float(dv2LowerLimit, "dv2LowerLimit").Formats("%.2f").ReadOnly(),
    Float(dv3LowerLimit, "dv3LowerLimit").Formats("%.2f").ReadOnly(),
    Float(dv4LowerLimit, "dv4LowerLimit").Formats("%.2f").ReadOnly(),

    Float(dv0UpperLimit, "dv0UpperLimit").Formats("%.2f").ReadOnly(),
    Float(dv1UpperLimit, "dv1UpperLimit").Formats("%.2f").ReadOnly(),
    Float(dv2UpperLimit, "dv2UpperLimit").Formats("%.2f").ReadOnly(),
    Float(dv3UpperLimit, "dv3UpperLimit").Formats("%.2f").ReadOnly(),
    Float(dv4UpperLimit, "dv4UpperLimit").Formats("%.2f").ReadOnly(),

    Float(dv0MinSpan, "dv0MinSpan").Help("minimum_span_help").Formats("%.2f").ReadOnly(),
    Float(dv1MinSpan, "dv1MinSpan").Help("minimum_span_help").Formats("%.2f").ReadOnly(),
    Float(dv2MinSpan, "dv2MinSpan").Help("minimum_span_help").Formats("%.2f").ReadOnly(),
    Float(dv3MinSpan, "dv3MinSpan").Help("minimum_span_help").Formats("%.2f").ReadOnly(),
    Float(dv4MinSpan, "dv4MinSpan").Help("minimum_span_help").Formats("%.2f").ReadOnly(),

    Float(dv0DampingValue, "dv0DampingValue").Help("seconds_damping_value_help").Unit("_ConstantUnit")
        .Formats("%2.2f", "%5.24f"),
    Float(dv1DampingValue, "dv1DampingValue").Help("seconds_damping_value_help").Unit("_ConstantUnit")
        .Formats("%2.2f", "%5.24f"),
    Float(dv2DampingValue, "dv2DampingValue").Help("seconds_damping_value_help").Unit("_ConstantUnit")
        .Formats("%2.2f", "%5.24f"),
    Float(dv3DampingValue, "dv3DampingValue").Help("seconds_damping_value_help").Unit("_ConstantUnit")
        .Formats("%2.2f", "%5.24f"),
    Float(dv4DampingValue, "dv4DampingValue").Help("seconds_damping_value_help").Unit("_ConstantUnit")
        .Formats("%2.2f", "%5.24f"),

    Enum8(dv0Classification, "dv0Classification", classificationValues).Texts("classification", "classification_help")
        .ReadOnly(),
    Enum8(dv1Classification, "dv1Classification", classificationValues).Texts("classification", "classification_help")
        .ReadOnly(),
    Enum8(dv2Classification, "dv2Classification", classificationValues).Texts("classification", "classification_help")
        .ReadOnly(),
    Enum8(dv3Classification, "dv3Classification", classificationValues).Texts("classification", "classification_help")
        .ReadOnly(),
    Enum8(dv4Classification, "dv4Classification", classificationValues).Texts("classification", "classification_help")
        .ReadOnly(),

    Enum8(dv0Family, "dv0Family", familyValues).Texts("device_family", "device_family_help").ReadOnly(),
    Enum8(dv1Family, "dv1Family", familyValues).Texts("device_family", "device_family_help").ReadOnly(),
    Enum8(dv2Family, "dv2Family", familyValues).Texts("device_family", "device_family_help").ReadOnly(),
    Enum8(dv3Family, "dv3Family", familyValues).Texts("device_family", "device_family_help").ReadOnly(),
    Enum8(dv4Family, "dv4Family", familyValues).Texts("device_family", "device_family_help").ReadOnly(),

    UInt32(dv0UpdateTimePeriod, "dv0UpdateTimePeriod").Help({}).Time().ReadOnly(),
    UInt32(dv1UpdateTimePeriod, "dv1UpdateTimePeriod").Help({}).Time().ReadOnly(),
    UInt32(dv2UpdateTimePeriod, "dv2UpdateTimePeriod").Help({}).Time().ReadOnly(),
    UInt32(dv3UpdateTimePeriod, "dv3UpdateTimePeriod").Help({}).Time().ReadOnly(),
    UInt32(dv4UpdateTimePeriod, "dv4UpdateTimePeriod").Help({}).Time().ReadOnly(),

    Enum8(dv0Simulated, "dv0Simulated", ownValues<0, 1>).Help({}).WriteOnly(),
    Enum8(dv1Simulated, "dv1Simulated", ownValues<0, 1>).Help({}).WriteOnly(),
    Enum8(dv2Simulated, "dv2Simulated", ownValues<0, 1>).Help({}).WriteOnly(),
    Enum8(dv3Simulated, "dv3Simulated", ownValues<0, 1>).Help({}).WriteOnly(),
    Enum8(dv4Simulated, "dv4Simulated", ownValues<0, 1>).Help({}).WriteOnly(),

    Unit8(dv0TrimCmd80Unit, "dv0TrimCmd80Unit", ascendingUnits).Help("digital_units_help").ReadOnly().Local(),
    Unit8(dv1TrimCmd80Unit, "dv1TrimCmd80Unit", ascendingUnits).Help("digital_units_help").ReadOnly().Local(),
    Unit8(dv2TrimCmd80Unit, "dv2TrimCmd80Unit", ascendingUnits).Help("digital_units_help").ReadOnly().Local(),
    UInt8(dv3TrimCmd80Unit, "dv3TrimCmd80Unit").ReadOnly().Local(),
    UInt8(dv4TrimCmd80Unit, "dv4TrimCmd80Unit").ReadOnly().Local(),

    Unit8(dv0TrimCmd81Unit, "dv0TrimCmd81Unit", ascendingUnits).Help("digital_units_help").ReadOnly().Local(),
    Unit8(dv1TrimCmd81Unit, "dv1TrimCmd81Unit", ascendingUnits).Help("digital_units_help").ReadOnly().Local(),
    Unit8(dv2TrimCmd81Unit, "dv2TrimCmd81Unit", ascendingUnits).Help("digital_units_help").ReadOnly().Local(),
    UInt8(dv3TrimCmd81Unit, "dv3TrimCmd81Unit").ReadOnly().Local(),
    UInt8(dv4TrimCmd81Unit, "dv4TrimCmd81Unit").ReadOnly().Local(),

    Unit8(dv0TrimCmd82Unit, "dv0TrimCmd82Unit", ascendingUnits).Help("digital_units_help"),
    Unit8(dv1TrimCmd82Unit, "dv1TrimCmd82Unit", ascendingUnits).Help("digital_units_help"),
    Unit8(dv2TrimCmd82Unit, "dv2TrimCmd82Unit", ascendingUnits).Help("digital_units_help"),
    UInt8(dv3TrimCmd82Unit, "dv3TrimCmd82Unit").Local(),
    UInt8(dv4TrimCmd82Unit, "dv4TrimCmd82Unit").Local(),

    Float(dv0LowerTrimPoint, "dv0LowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1LowerTrimPoint, "dv1LowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2LowerTrimPoint, "dv2LowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3LowerTrimPoint, "dv3LowerTrimPoint").Local(),
    Float(dv4LowerTrimPoint, "dv4LowerTrimPoint").Local(),

    Float(dv0UpperTrimPoint, "dv0UpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1UpperTrimPoint, "dv1UpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2UpperTrimPoint, "dv2UpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3UpperTrimPoint, "dv3UpperTrimPoint").Local(),
    Float(dv4UpperTrimPoint, "dv4UpperTrimPoint").Local(),

    // Until it is read, it is the first of them.
    Enum8(dv0TrimPointSupport, "dv0TrimPointSupport", ownValues<1, 2, 3, 0>).Help({}),
    Enum8(dv1TrimPointSupport, "dv1TrimPointSupport", ownValues<1, 2, 3, 0>).Help({}),
    Enum8(dv2TrimPointSupport, "dv2TrimPointSupport", ownValues<1, 2, 3, 0>).Help({}),
    UInt8(dv3TrimPointSupport, "dv3TrimPointSupport").Local(),
    UInt8(dv4TrimPointSupport, "dv4TrimPointSupport").Local(),

    Float(dv0MinLowerTrimPoint, "dv0MinLowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1MinLowerTrimPoint, "dv1MinLowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2MinLowerTrimPoint, "dv2MinLowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3MinLowerTrimPoint, "dv3MinLowerTrimPoint").Local(),
    Float(dv4MinLowerTrimPoint, "dv4MinLowerTrimPoint").Local(),

    Float(dv0MaxLowerTrimPoint, "dv0MaxLowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1MaxLowerTrimPoint, "dv1MaxLowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2MaxLowerTrimPoint, "dv2MaxLowerTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3MaxLowerTrimPoint, "dv3MaxLowerTrimPoint").Local(),
    Float(dv4MaxLowerTrimPoint, "dv4MaxLowerTrimPoint").Local(),

    Float(dv0MinUpperTrimPoint, "dv0MinUpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1MinUpperTrimPoint, "dv1MinUpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2MinUpperTrimPoint, "dv2MinUpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3MinUpperTrimPoint, "dv3MinUpperTrimPoint").Local(),
    Float(dv4MinUpperTrimPoint, "dv4MinUpperTrimPoint").Local(),

    Float(dv0MaxUpperTrimPoint, "dv0MaxUpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1MaxUpperTrimPoint, "dv1MaxUpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2MaxUpperTrimPoint, "dv2MaxUpperTrimPoint").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3MaxUpperTrimPoint, "dv3MaxUpperTrimPoint").Local(),
    Float(dv4MaxUpperTrimPoint, "dv4MaxUpperTrimPoint").Local(),

    Float(dv0MinTrimDifferential, "dv0MinTrimDifferential").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv1MinTrimDifferential, "dv1MinTrimDifferential").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv2MinTrimDifferential, "dv2MinTrimDifferential").Help({}).Formats("%.2f").ReadOnly(),
    Float(dv3MinTrimDifferential, "dv3MinTrimDifferential").Local(),
    Float(dv4MinTrimDifferential, "dv4MinTrimDifferential").Local(),

    Float(dv0MaxLoggedValue, "dv0MaxLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv1MaxLoggedValue, "dv1MaxLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv2MaxLoggedValue, "dv2MaxLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv3MaxLoggedValue, "dv3MaxLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv4MaxLoggedValue, "dv4MaxLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),

    Float(dv0MinLoggedValue, "dv0MinLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv1MinLoggedValue, "dv1MinLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv2MinLoggedValue, "dv2MinLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv3MinLoggedValue, "dv3MinLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),
    Float(dv4MinLoggedValue, "dv4MinLoggedValue").Formats("%.2f", "%.4f").ReadOnly().Dynamic(),

    UInt8(dvDummyData, "dvDummyData").Texts({}, {}).ReadOnly(),

    Index8(device_variable_code_1, "device_variable_code_1", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_2, "device_variable_code_2", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_3, "device_variable_code_3", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_4, "device_variable_code_4", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_5, "device_variable_code_5", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_6, "device_variable_code_6", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_7, "device_variable_code_7", IndexArray::deviceVariables).CodeTable(),
    Index8(device_variable_code_8, "device_variable_code_8", IndexArray::deviceVariables).CodeTable(),
    Index8(primary_variable_code, "primary_variable_code", IndexArray::deviceVariables)
        .Texts("primary_variable_is", "primary_variable_code_is_help"),
    Index8(secondary_variable_code, "secondary_variable_code", IndexArray::deviceVariables)
        .Texts("secondary_variable_is", "secondary_variable_code_is_help"),
    Index8(tertiary_variable_code, "tertiary_variable_code", IndexArray::deviceVariables)
        .Texts("tertiary_variable_is", "tertiary_variable_code_is_help"),
    Index8(quaternary_variable_code, "quaternary_variable_code", IndexArray::deviceVariables)
        .Texts("quaternary_variable_is", "quaternary_variable_code_is_help"),
    Index8(device_variable_code, "device_variable_code", IndexArray::deviceVariables)
        .Help("index_into_dynamic_variables_array_help").Internal(),
    Index8(device_variable_trim_code, "device_variable_trim_code", IndexArray::deviceVariables)
        .Help("device_variable_trim_code_help").Internal(),
};
}
