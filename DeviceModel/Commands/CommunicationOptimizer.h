#pragma once

#include "DeviceModel/Commands/HartCommand.h"

#include <cstdint>
#include <mutex>
#include <set>
#include <span>
#include <vector>

class CCommonServices;
class CParameters;

// One read command brings several values. The optimizer knows which are on their way and which have arrived, so that no
// command is sent for them again. Nothing here throws.
class CCommunicationOptimizer
{
public:
    CCommunicationOptimizer(const CCommandTable& table, const CParameters& parameters, const CCommonServices& services)
        : m_table(table), m_parameters(parameters), m_services(services)
    {
    }

    // True when the parameter's read command brings anything that is not on its way. All that it brings then is.
    bool IsReadRequired(std::uint32_t parameterId);
    void AddParameter(std::uint32_t parameterId);
    // True when the value came after it was last awaited, and after the last reset.
    bool HasArrived(std::uint32_t parameterId) const;

    void SetArrived(std::span<const std::uint32_t> parameterIds);
    // Not awaited any more, though it did not come; the second for all that comes with the parameter's read command.
    void RemoveParameter(std::uint32_t parameterId);
    void MarkCommandParameters(std::uint32_t parameterId);
    void Reset();

private:
    std::vector<std::uint32_t> GetReadTogether(const CCommandIdentifier& identifier) const;

    const CCommandTable& m_table;
    const CParameters& m_parameters;
    const CCommonServices& m_services;
    mutable std::mutex m_lock;
    std::set<std::uint32_t> m_awaited;
    std::set<std::uint32_t> m_arrived;
};
