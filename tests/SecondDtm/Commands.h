#pragma once

#include "DeviceModel/Commands/HartCommand.h"
#include "tests/SecondDtm/Parameters.h"

// How the gauge reads and writes them.
namespace Gauge
{
constexpr CHARTResponseCode responseCodes[] = {{.code = 0, .descriptionKey = "gauge_done"}};

constexpr CTransactionItem measurement[] = {Value(pressure_unit), Value(pressure)};
constexpr CTransactionItem unit[] = {Value(pressure_unit)};
constexpr CTransactionItem settings[] = {Value(damping), Value(lower_alarm), Value(upper_alarm), Value(alarm_action)};
constexpr CTransactionItem maintenance[] = {Value(last_service), Value(location)};
constexpr CTransactionItem overloads[] = {Value(overload_count)};

constexpr CHARTTransaction readMeasurement[] = {{{}, measurement}};
constexpr CHARTTransaction writeUnit[] = {{unit, unit}};
constexpr CHARTTransaction readSettings[] = {{{}, settings}};
constexpr CHARTTransaction writeSettings[] = {{settings, settings}};
constexpr CHARTTransaction readMaintenance[] = {{{}, maintenance}};
constexpr CHARTTransaction writeMaintenance[] = {{maintenance, maintenance}};
constexpr CHARTTransaction readOverloads[] = {{{}, overloads}};

constexpr CHARTCommand commandList[] = {
    {1, readMeasurement, responseCodes}, {44, writeUnit, responseCodes},        {130, readSettings, responseCodes},
    {131, writeSettings, responseCodes}, {132, readMaintenance, responseCodes}, {133, writeMaintenance, responseCodes},
    {134, readOverloads, responseCodes}, {135, readOverloads, responseCodes}, // begins to count anew
};

using enum CCommandRoute::Direction;

constexpr CCommandRoute routes[] = {
    {pressure, Read, {1, 0}},         {pressure_unit, Read, {1, 0}},   {pressure_unit, Write, {44, 0}},
    {damping, Read, {130, 0}},        {damping, Write, {131, 0}},      {lower_alarm, Read, {130, 0}},
    {lower_alarm, Write, {131, 0}},   {upper_alarm, Read, {130, 0}},   {upper_alarm, Write, {131, 0}},
    {alarm_action, Read, {130, 0}},   {alarm_action, Write, {131, 0}}, {last_service, Read, {132, 0}},
    {last_service, Write, {133, 0}},  {location, Read, {132, 0}},      {location, Write, {133, 0}},
    {overload_count, Read, {134, 0}},
};

constexpr CCommandTable commands{commandList, routes};
}
