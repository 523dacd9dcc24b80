#include "DtmSpecific/Parameters/ParameterTable.h"

#include "DtmSpecific/Parameters/AnalogOutput.h"
#include "DtmSpecific/Parameters/BurstMessages.h"
#include "DtmSpecific/Parameters/Clock.h"
#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/Communication.h"
#include "DtmSpecific/Parameters/DeviceStatus.h"
#include "DtmSpecific/Parameters/DeviceVariables.h"
#include "DtmSpecific/Parameters/Events.h"
#include "DtmSpecific/Parameters/Identity.h"
#include "DtmSpecific/Parameters/Manufacturers.h"
#include "DtmSpecific/Parameters/Protection.h"
#include "DtmSpecific/Parameters/Trend.h"
#include "DtmSpecific/Parameters/UnitCodes.h"
#include "DtmSpecific/Relations/Collections.h"
#include "DtmSpecific/Relations/IndexArrays.h"

namespace
{
using namespace ParameterTable;

constexpr std::span<const Row> tables[] = {
    analogOutput, burstMessages, clock,      codeTables, communication, deviceStatus, deviceVariables,
    events,       identity,      protection, registries, trend,         units,
};

constexpr std::size_t count = [] {
    std::size_t rows = std::size(modelCodes);
    for (const std::span<const Row> table : tables)
        rows += table.size();
    return rows;
}();

// The ids have no gaps: one outside the array below is not the next free one.
constexpr std::uint32_t firstId = current_time_new;

constexpr auto parameters = [] {
    std::array<ParameterDescription, count> all;
    for (const std::span<const Row> table : tables)
        for (const Row& row : table)
            all[row.id - firstId] = row;
    for (const ModelCodes& codes : modelCodes)
        all[codes.row.id - firstId] = codes.row;
    return all;
}();
}

constinit const std::span<const ParameterDescription> transmitterParameters = parameters;
constinit const std::span<const GroupDescription> transmitterCollections = ParameterTable::collections;
constinit const std::span<const GroupDescription> transmitterIndexArrays = ParameterTable::indexArrays;
