#pragma once

#include "DeviceModel/Commands/HartCommand.h"

#include <cstdint>
#include <mutex>
#include <set>
#include <vector>

class CCommonServices;
class CVirtualMemory;

// For a queue of single reads. One read command brings several values; the optimizer knows which are on their way, so
// that no second request is queued for them. Nothing here throws.
class CCommunicationOptimizer
{
public:
    CCommunicationOptimizer(const CCommandTable& table, const CCommonServices& services, CVirtualMemory& store)
        : m_table(table), m_services(services), m_store(store)
    {
    }

    // True when the parameter's read command brings anything that is not on its way. All that it brings then is.
    bool IsReadRequired(std::uint32_t parameterId);
    void AddParameter(std::uint32_t parameterId);
    // After the read, whatever came of it: nothing that the parameter's read command brings is on its way any more.
    void MarkCommandParameters(std::uint32_t parameterId);
    void Reset();

private:
    std::vector<std::uint32_t> GetReadTogether(std::uint32_t parameterId) const;

    const CCommandTable& m_table;
    const CCommonServices& m_services;
    CVirtualMemory& m_store;
    std::mutex m_lock;
    std::set<std::uint32_t> m_awaited;
};
