/*
 * Two compile-time tables say what has to happen to other parameters when one of them changes.
 * unitRelations pairs a unit with the numbers expressed in it and tells whether such a number is a
 * difference, which converts without an offset. dependences pairs a driver with what has to be
 * read again from the device. A pair may stand in both: dv0Units with dv0LowerLimit does, while
 * dv0Units with dv0Value stands in unitRelations alone. The tests for differences that vary at run
 * time come from Updaters.h and look at the store at the moment of the call.
 */
#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/Relations/Updaters.h"

// Which parameters follow from the value of another one.
namespace ParameterTable
{
using namespace Parameter;

// One directed edge of the dependences table. A driver with several dependents takes one row for
// each of them, and a dependent may have several drivers: upperRange_value follows dv0Units,
// dv0ProbeType and primary_variable_code. The rows form no cycle, so following them from one to
// the next comes to an end. Keep it so when adding one: a row from dv0Units back to dv0ProbeType
// would close a loop.
struct Relation
{
    // The parameter whose new value sets off the reading. Rows are filled by position and both
    // members are of type Id, so a swapped pair compiles without complaint and turns the
    // dependence round.
    Id driver;
    // The parameter that is out of date afterwards. It can itself be the driver of other rows:
    // dv0ProbeType leads to dv0Units, and dv0Units leads to dv0LowerLimit. The table also names
    // dv0LowerLimit directly under dv0ProbeType, so that a new probe type refreshes the limit even
    // where the unit stays the same.
    Id dependent;
};

// One number and the unit it is expressed in. Each value stands in one row, since it can have one
// unit at a time, while a unit serves many values. The two range values have no row here, because
// their unit depends on which variable is primary: Updater_primary_variable_code gives it to them
// at run time.
struct UnitRelation
{
    // The parameter that holds the unit code. Trim points do not share the unit of the measured
    // value: dv0LowerTrimPoint goes with dv0TrimCmd80Unit and its permitted bounds with
    // dv0TrimCmd81Unit, so the three can be in different units at the same time.
    Id unit;
    // The number that has to be converted when the unit changes, so that it still means the same
    // quantity.
    Id value;
    // Decides between two conversions. 10 degC as a temperature is 50 degF, but as a difference it
    // is 18 degF, because the offset of 32 drops out. Most rows leave it out and get the null
    // pointer, so it has to be compared with null before it is called. It is a function and not a
    // flag because the answer for a trigger level changes with the settings of its burst message.
    DifferenceTest isDifference = nullptr; // never
};

// The test for values that are differences whatever the settings are: the spans, the minimum trim
// differentials and everything that is in dv4Units. It ignores the store and takes it only to have
// the same signature as IsTriggerDifference0 and its siblings, so that both kinds fit into the
// same member. Being constexpr makes it implicitly inline, so the header may define it and still
// be included in several source files.
constexpr bool Always(const CVirtualMemory&)
{
    return true;
}

// A value is converted to its new unit, and then read again.
constexpr UnitRelation unitRelations[] = {
    {dv0Units, dv0Value},
    {dv0Units, dv0LowerLimit},
    {dv0Units, dv0UpperLimit},
    {dv0Units, dv0MinSpan, Always},
    {dv0Units, dv0MaxLoggedValue},
    {dv0Units, dv0MinLoggedValue},

    {dv1Units, dv1Value},
    {dv1Units, dv1LowerLimit},
    {dv1Units, dv1UpperLimit},
    {dv1Units, dv1MinSpan, Always},
    {dv1Units, dv1MaxLoggedValue},
    {dv1Units, dv1MinLoggedValue},

    {dv2Units, dv2Value},
    {dv2Units, dv2LowerLimit},
    {dv2Units, dv2UpperLimit},
    {dv2Units, dv2MinSpan, Always},
    {dv2Units, dv2MaxLoggedValue},
    {dv2Units, dv2MinLoggedValue},

    {dv3Units, dv3Value},
    {dv3Units, dv3LowerLimit},
    {dv3Units, dv3UpperLimit},
    {dv3Units, dv3MinSpan, Always},
    {dv3Units, dv3MaxLoggedValue},
    {dv3Units, dv3MinLoggedValue},

    {dv4Units, dv4Value, Always},
    {dv4Units, dv4LowerLimit, Always},
    {dv4Units, dv4UpperLimit, Always},
    {dv4Units, dv4MinSpan, Always},
    {dv4Units, dv4MaxLoggedValue, Always},
    {dv4Units, dv4MinLoggedValue, Always},
    {dv4Units, dif_measure_max_value, Always},

    {dv0TrimCmd80Unit, dv0LowerTrimPoint},
    {dv0TrimCmd80Unit, dv0UpperTrimPoint},

    {dv0TrimCmd81Unit, dv0MinLowerTrimPoint},
    {dv0TrimCmd81Unit, dv0MaxLowerTrimPoint},
    {dv0TrimCmd81Unit, dv0MinUpperTrimPoint},
    {dv0TrimCmd81Unit, dv0MaxUpperTrimPoint},
    {dv0TrimCmd81Unit, dv0MinTrimDifferential, Always},

    {dv1TrimCmd80Unit, dv1LowerTrimPoint},
    {dv1TrimCmd80Unit, dv1UpperTrimPoint},

    {dv1TrimCmd81Unit, dv1MinLowerTrimPoint},
    {dv1TrimCmd81Unit, dv1MaxLowerTrimPoint},
    {dv1TrimCmd81Unit, dv1MinUpperTrimPoint},
    {dv1TrimCmd81Unit, dv1MaxUpperTrimPoint},
    {dv1TrimCmd81Unit, dv1MinTrimDifferential, Always},

    {dv2TrimCmd80Unit, dv2LowerTrimPoint},
    {dv2TrimCmd80Unit, dv2UpperTrimPoint},

    {dv2TrimCmd81Unit, dv2MinLowerTrimPoint},
    {dv2TrimCmd81Unit, dv2MaxLowerTrimPoint},
    {dv2TrimCmd81Unit, dv2MinUpperTrimPoint},
    {dv2TrimCmd81Unit, dv2MaxUpperTrimPoint},
    {dv2TrimCmd81Unit, dv2MinTrimDifferential, Always},

    {dv0ManualCjcTempUnit, dv0ManualCjcTemperature},

    // A level keeps its number when it becomes a difference, as it does in the device.
    {burst_trigger_units_0, trigger_level_0, IsTriggerDifference0},
    {burst_trigger_units_1, trigger_level_1, IsTriggerDifference1},
    {burst_trigger_units_2, trigger_level_2, IsTriggerDifference2},

    {trend_digital_units, trend_value_0},
    {trend_digital_units, trend_value_1},
    {trend_digital_units, trend_value_2},
    {trend_digital_units, trend_value_3},
    {trend_digital_units, trend_value_4},
    {trend_digital_units, trend_value_5},
    {trend_digital_units, trend_value_6},
    {trend_digital_units, trend_value_7},
    {trend_digital_units, trend_value_8},
    {trend_digital_units, trend_value_9},
    {trend_digital_units, trend_value_10},
    {trend_digital_units, trend_value_11},
};

// A new value of the driver makes the dependent be read again.
constexpr Relation dependences[] = {
    {dv0ProbeType, dv0Units},
    {dv0ProbeType, dv1Units},
    {dv0ProbeType, dv3Units},
    {dv0ProbeType, dv4Units},
    {dv0ProbeType, dv0LowerLimit},
    {dv0ProbeType, dv0UpperLimit},
    {dv0ProbeType, dv0MinSpan},
    {dv0ProbeType, dv0MaxLoggedValue},
    {dv0ProbeType, dv0MinLoggedValue},
    {dv0ProbeType, dv1ProbeType},
    {dv0ProbeType, dv1LowerLimit},
    {dv0ProbeType, dv1UpperLimit},
    {dv0ProbeType, dv1MinSpan},
    {dv0ProbeType, dv1MaxLoggedValue},
    {dv0ProbeType, dv1MinLoggedValue},
    {dv0ProbeType, dv1TrimPointSupport},
    {dv0ProbeType, dv1TrimCmd81Unit},
    {dv0ProbeType, dv1MinLowerTrimPoint},
    {dv0ProbeType, dv1MaxLowerTrimPoint},
    {dv0ProbeType, dv1MinUpperTrimPoint},
    {dv0ProbeType, dv1MaxUpperTrimPoint},
    {dv0ProbeType, dv1MinTrimDifferential},
    {dv0ProbeType, dv3LowerLimit},
    {dv0ProbeType, dv3UpperLimit},
    {dv0ProbeType, dv3MinSpan},
    {dv0ProbeType, dv3MaxLoggedValue},
    {dv0ProbeType, dv3MinLoggedValue},
    {dv0ProbeType, dv4LowerLimit},
    {dv0ProbeType, dv4UpperLimit},
    {dv0ProbeType, dv4MinSpan},
    {dv0ProbeType, dv4MaxLoggedValue},
    {dv0ProbeType, dv4MinLoggedValue},
    {dv0ProbeType, dif_measure_max_value},

    {dv1ProbeType, dv1LowerLimit},
    {dv1ProbeType, dv1UpperLimit},
    {dv1ProbeType, dv1MinSpan},
    {dv1ProbeType, dv1MaxLoggedValue},
    {dv1ProbeType, dv1MinLoggedValue},
    {dv1ProbeType, dv1TrimPointSupport},
    {dv1ProbeType, dv1TrimCmd81Unit},
    {dv1ProbeType, dv1MinLowerTrimPoint},
    {dv1ProbeType, dv1MaxLowerTrimPoint},
    {dv1ProbeType, dv1MinUpperTrimPoint},
    {dv1ProbeType, dv1MaxUpperTrimPoint},
    {dv1ProbeType, dv1MinTrimDifferential},
    {dv1ProbeType, dv3LowerLimit},
    {dv1ProbeType, dv3UpperLimit},
    {dv1ProbeType, dv3MinSpan},
    {dv1ProbeType, dv3MaxLoggedValue},
    {dv1ProbeType, dv3MinLoggedValue},
    {dv1ProbeType, dv4LowerLimit},
    {dv1ProbeType, dv4UpperLimit},
    {dv1ProbeType, dv4MinSpan},
    {dv1ProbeType, dv4MaxLoggedValue},
    {dv1ProbeType, dv4MinLoggedValue},
    {dv1ProbeType, dif_measure_max_value},

    {dv0Units, dv0LowerLimit},
    {dv0Units, dv0UpperLimit},
    {dv0Units, dv0MinSpan},
    {dv0Units, dv0MaxLoggedValue},
    {dv0Units, dv0MinLoggedValue},
    {dv0Units, dv0TrimPointSupport},
    {dv0Units, dv0TrimCmd81Unit},
    {dv0Units, dv0LowerTrimPoint},
    {dv0Units, dv0UpperTrimPoint},
    {dv0Units, dv0MinLowerTrimPoint},
    {dv0Units, dv0MaxLowerTrimPoint},
    {dv0Units, dv0MinUpperTrimPoint},
    {dv0Units, dv0MaxUpperTrimPoint},
    {dv0Units, dv0MinTrimDifferential},
    {dv0Units, dv1ProbeType},
    {dv0Units, dv1Units},
    {dv0Units, dv1LowerLimit},
    {dv0Units, dv1UpperLimit},
    {dv0Units, dv1MinSpan},
    {dv0Units, dv1MaxLoggedValue},
    {dv0Units, dv1MinLoggedValue},
    {dv0Units, dv1TrimPointSupport},
    {dv0Units, dv1TrimCmd81Unit},
    {dv0Units, dv1LowerTrimPoint},
    {dv0Units, dv1UpperTrimPoint},
    {dv0Units, dv1MinLowerTrimPoint},
    {dv0Units, dv1MaxLowerTrimPoint},
    {dv0Units, dv1MinUpperTrimPoint},
    {dv0Units, dv1MaxUpperTrimPoint},
    {dv0Units, dv1MinTrimDifferential},
    {dv0Units, dv3LowerLimit},
    {dv0Units, dv3UpperLimit},
    {dv0Units, dv3MinSpan},
    {dv0Units, dv3MaxLoggedValue},
    {dv0Units, dv3MinLoggedValue},
    {dv0Units, dv4LowerLimit},
    {dv0Units, dv4UpperLimit},
    {dv0Units, dv4MinSpan},
    {dv0Units, dv4MaxLoggedValue},
    {dv0Units, dv4MinLoggedValue},
    {dv0Units, dif_measure_max_value},

    {dv1Units, dv1LowerLimit},
    {dv1Units, dv1UpperLimit},
    {dv1Units, dv1MinSpan},
    {dv1Units, dv1MaxLoggedValue},
    {dv1Units, dv1MinLoggedValue},
    {dv1Units, dv1TrimPointSupport},
    {dv1Units, dv1TrimCmd81Unit},
    {dv1Units, dv1LowerTrimPoint},
    {dv1Units, dv1UpperTrimPoint},
    {dv1Units, dv1MinLowerTrimPoint},
    {dv1Units, dv1MaxLowerTrimPoint},
    {dv1Units, dv1MinUpperTrimPoint},
    {dv1Units, dv1MaxUpperTrimPoint},
    {dv1Units, dv1MinTrimDifferential},
    {dv1Units, dv3LowerLimit},
    {dv1Units, dv3UpperLimit},
    {dv1Units, dv3MinSpan},
    {dv1Units, dv3MaxLoggedValue},
    {dv1Units, dv3MinLoggedValue},
    {dv1Units, dv4LowerLimit},
    {dv1Units, dv4UpperLimit},
    {dv1Units, dv4MinSpan},
    {dv1Units, dv4MaxLoggedValue},
    {dv1Units, dv4MinLoggedValue},
    {dv1Units, dif_measure_max_value},

    {dv2Units, dv2LowerLimit},
    {dv2Units, dv2UpperLimit},
    {dv2Units, dv2MinSpan},
    {dv2Units, dv2MaxLoggedValue},
    {dv2Units, dv2MinLoggedValue},
    {dv2Units, dv2TrimPointSupport},
    {dv2Units, dv2TrimCmd81Unit},
    {dv2Units, dv2LowerTrimPoint},
    {dv2Units, dv2UpperTrimPoint},
    {dv2Units, dv2MinLowerTrimPoint},
    {dv2Units, dv2MaxLowerTrimPoint},
    {dv2Units, dv2MinUpperTrimPoint},
    {dv2Units, dv2MaxUpperTrimPoint},
    {dv2Units, dv2MinTrimDifferential},

    {dv0TrimCmd80Unit, dv0LowerTrimPoint},
    {dv0TrimCmd80Unit, dv0UpperTrimPoint},

    {dv0TrimCmd81Unit, dv0MinLowerTrimPoint},
    {dv0TrimCmd81Unit, dv0MaxLowerTrimPoint},
    {dv0TrimCmd81Unit, dv0MinUpperTrimPoint},
    {dv0TrimCmd81Unit, dv0MaxUpperTrimPoint},
    {dv0TrimCmd81Unit, dv0MinTrimDifferential},

    {dv1TrimCmd80Unit, dv1LowerTrimPoint},
    {dv1TrimCmd80Unit, dv1UpperTrimPoint},

    {dv1TrimCmd81Unit, dv1MinLowerTrimPoint},
    {dv1TrimCmd81Unit, dv1MaxLowerTrimPoint},
    {dv1TrimCmd81Unit, dv1MinUpperTrimPoint},
    {dv1TrimCmd81Unit, dv1MaxUpperTrimPoint},
    {dv1TrimCmd81Unit, dv1MinTrimDifferential},

    {dv2TrimCmd80Unit, dv2LowerTrimPoint},
    {dv2TrimCmd80Unit, dv2UpperTrimPoint},

    {dv2TrimCmd81Unit, dv2MinLowerTrimPoint},
    {dv2TrimCmd81Unit, dv2MaxLowerTrimPoint},
    {dv2TrimCmd81Unit, dv2MinUpperTrimPoint},
    {dv2TrimCmd81Unit, dv2MaxUpperTrimPoint},
    {dv2TrimCmd81Unit, dv2MinTrimDifferential},

    // The device converts its range to a new unit and resets it for a new sensor, and one command sends both ends: an
    // end that is out of date would be written back.
    {dv0Units, upperRange_value},
    {dv0Units, lowerRange_value},
    {dv0ProbeType, upperRange_value},
    {dv0ProbeType, lowerRange_value},
    {primary_variable_code, upperRange_value},
    {primary_variable_code, lowerRange_value},
};
}
