#pragma once

#include <cstdint>
#include <map>
#include <mutex>

class CVirtualMemory;

// The parameter stores of a device model by the ids of their data sets, and the one lock of all their values.
class CParameters
{
public:
    static constexpr std::int32_t offline = 1;
    static constexpr std::int32_t online = 2;
    static constexpr std::int32_t test = 3;

    // For CVirtualMemory::JoinDataSets. False when the id is taken.
    bool AddVirtualMemory(CVirtualMemory& store, std::int32_t id);
    // Throws for an unknown id. Both may be called from any thread.
    CVirtualMemory& GetVirtualMemory(std::int32_t id) const;
    std::recursive_mutex& GetLock() const { return m_lock; }

private:
    std::map<std::int32_t, CVirtualMemory*> m_stores;
    mutable std::recursive_mutex m_lock;
};
