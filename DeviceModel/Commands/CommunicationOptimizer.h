#pragma once

#include "DeviceModel/Commands/HartCommand.h"
#include "DeviceModel/Context/DeviceContext.h"

#include <atomic>
#include <cstdint>
#include <mutex>
#include <set>
#include <span>
#include <vector>

// One read command brings several values. The optimizer knows which are on their way and which have arrived, so that no
// command is sent for them again. Nothing here throws.
class CCommunicationOptimizer
{
public:
    CCommunicationOptimizer(const CCommandTable& table, DeviceContext& context) : m_table(table), m_context(context) {}

    // True when the parameter's read command brings anything that is not on its way. All that it brings then is.
    bool IsReadRequired(std::uint32_t parameterId);
    void AddParameter(std::uint32_t parameterId);
    // Neither the parameter nor anything else that its read command brings is awaited any more, whether it came or not.
    void MarkCommandParameters(std::uint32_t parameterId);
    // Nothing is awaited any more.
    void Reset();

    // Around a read, to know whether the response had the value.
    void ForgetArrival(std::uint32_t parameterId);
    void SetArrived(std::span<const std::uint32_t> parameterIds);
    bool HasArrived(std::uint32_t parameterId) const;

    // While it lives, a value that has arrived is good enough for the whole of the transfer.
    class CTransfer
    {
    public:
        explicit CTransfer(CCommunicationOptimizer& optimizer);
        ~CTransfer() { m_optimizer.m_inTransfer = false; }
        CTransfer(const CTransfer&) = delete;
        CTransfer& operator=(const CTransfer&) = delete;

    private:
        CCommunicationOptimizer& m_optimizer;
    };
    bool IsCurrent(std::uint32_t parameterId) const { return m_inTransfer && HasArrived(parameterId); }

private:
    std::vector<std::uint32_t> GetReadTogether(std::uint32_t parameterId) const;

    const CCommandTable& m_table;
    DeviceContext& m_context;
    mutable std::mutex m_lock;
    std::set<std::uint32_t> m_awaited;
    std::set<std::uint32_t> m_arrived;
    std::atomic<bool> m_inTransfer = false;
};
