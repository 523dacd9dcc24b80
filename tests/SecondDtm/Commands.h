/*
 * Lays down, as constant tables, which HART commands carry which of the gauge's parameters. Item
 * lists make up a request and its reply, transactions pair these, commands number the
 * transactions, and routes lead from a parameter and a direction to a command and one of its
 * transactions. The routes name a transaction by its position, so the order within a transaction
 * list must not change without them.
 */
#pragma once

#include "DeviceModel/Commands/HartCommand.h"
#include "tests/SecondDtm/Parameters.h"

// How the gauge reads and writes them.
namespace Gauge
{
using enum CHARTResponseCode::Type;

constexpr CHARTResponseCode responseCodes[] = {
    {0, Success, "gauge_done"}, {7, ModeError, "gauge_is_locked"}, {8, MiscellaneousWarning, "gauge_counting"}};
constexpr CHARTResponseCode limitCodes[] = {{9, DataEntryError, "limits_crossed"}};

constexpr CTransactionItem measurement[] = {Value(pressure_unit), Value(pressure)};
constexpr CTransactionItem unit[] = {Value(pressure_unit)};
constexpr CTransactionItem settingsPage[] = {Constant(0)};
// The leading constant is the page number, sent and returned alike. Writing one of the four values
// sends all of them, since they share a transaction.
constexpr CTransactionItem settings[] = {Constant(0), Value(damping), Value(lower_alarm), Value(upper_alarm),
                                         Value(alarm_action)};
constexpr CTransactionItem maintenancePage[] = {Constant(1)};
constexpr CTransactionItem maintenance[] = {Constant(1), Value(last_service), Value(location)};
constexpr CTransactionItem clearOverloads[] = {Value(clear_overloads)};
constexpr CTransactionItem overloads[] = {Value(clear_overloads), Value(overload_count)};

constexpr CHARTTransaction readMeasurement[] = {{{}, measurement}};
constexpr CHARTTransaction writeUnit[] = {{unit, unit}};
constexpr CHARTTransaction readPage[] = {{settingsPage, settings}, {maintenancePage, maintenance}};
// The first page alone holds the alarm limits, so only its transaction adds the code for limits
// that cross.
constexpr CHARTTransaction writePage[] = {{settings, settings, limitCodes}, {maintenance, maintenance}};
constexpr CHARTTransaction readOverloads[] = {{clearOverloads, overloads}};
constexpr CHARTTransaction noData[] = {{}};

constexpr CHARTCommand commandList[] = {
    {1, readMeasurement, responseCodes}, {44, writeUnit, responseCodes},      {130, readPage, responseCodes},
    {131, writePage, responseCodes},     {132, readOverloads, responseCodes}, {133, noData, responseCodes},
    {134, noData, responseCodes},
};

using enum CCommandRoute::Direction;

// The numbers are command and transaction: {130, 1} is the second entry of readPage, maintenance.
// pressure and overload_count have no route for Write.
constexpr CCommandRoute routes[] = {
    {pressure, Read, {1, 0}},
    {pressure_unit, Read, {1, 0}},
    {pressure_unit, Write, {44, 0}},
    {damping, Read, {130, 0}},
    {damping, Write, {131, 0}},
    {lower_alarm, Read, {130, 0}},
    {lower_alarm, Write, {131, 0}},
    {upper_alarm, Read, {130, 0}},
    {upper_alarm, Write, {131, 0}},
    {alarm_action, Read, {130, 0}},
    {alarm_action, Write, {131, 0}},
    {last_service, Read, {130, 1}},
    {last_service, Write, {131, 1}},
    {location, Read, {130, 1}},
    {location, Write, {131, 1}},
    // A reading must not begin to count anew.
    {overload_count, Read, {.command = 132, .transaction = 0, .settings = {{{clear_overloads, 0}}}}},
};

constexpr CCommandTable commands{commandList, routes};

// The gauge forgets that its settings were changed, and keeps what it was sent.
constexpr CCommandIdentifier uploadCommands[] = {{133, 0}};
constexpr CCommandIdentifier downloadCommands[] = {{134, 0}};
}
