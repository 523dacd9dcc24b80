#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <mutex>

class CVirtualMemory;

// The parameter stores of a device model by the ids of their data sets, and the one lock of all their values.
// Services work on the current store. Each thread can have its own (CStoreSelection), so that an operation keeps to
// the store it began with, whatever other threads do.
class CParameters
{
public:
    static constexpr std::int32_t offline = 1;
    static constexpr std::int32_t online = 2;

    // For CVirtualMemory::JoinDataSets. False when the id is taken.
    bool AddVirtualMemory(CVirtualMemory& store, std::int32_t id);
    // These throw for an unknown id.
    CVirtualMemory& GetVirtualMemory(std::int32_t id) const;
    // For every thread without a selection of its own.
    void SelectVirtualMemory(std::int32_t id) { m_current = &GetVirtualMemory(id); }

    CVirtualMemory& GetCurrentVirtualMemory() const;
    std::recursive_mutex& GetLock() const { return m_lock; }

private:
    std::map<std::int32_t, CVirtualMemory*> m_stores;
    std::atomic<CVirtualMemory*> m_current = nullptr;
    mutable std::recursive_mutex m_lock;
};

// While it lives, a store is the current one for this thread.
class CStoreSelection
{
public:
    CStoreSelection(const CParameters& parameters, CVirtualMemory& store);
    // Keeps the store that is the current one now.
    explicit CStoreSelection(const CParameters& parameters)
        : CStoreSelection(parameters, parameters.GetCurrentVirtualMemory())
    {
    }
    ~CStoreSelection();
    CStoreSelection(const CStoreSelection&) = delete;
    CStoreSelection& operator=(const CStoreSelection&) = delete;

private:
    friend class CParameters;

    const CParameters& m_parameters;
    CVirtualMemory& m_store;
    const CStoreSelection* m_outer;
};
