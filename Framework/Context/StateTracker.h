#pragma once

#include "Framework/Context/FdtState.h"

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>

// Hears of the DTM's changes of state, on the thread that changes it. A failure is logged and stops nobody.
class IStateObserver
{
public:
    virtual ~IStateObserver() = default;

    // `text` comes from whoever changed the state: the communication error that was the cause, mostly empty.
    virtual void OnStateChanged(FdtState from, FdtState to, const std::string& text) = 0;
};

// Who hears of which changes. An observer lives until its triggers are removed, and these are removed when no other
// thread changes the state any more.
class CStateTracker
{
public:
    CStateTracker() = default;
    CStateTracker(const CStateTracker&) = delete;
    CStateTracker& operator=(const CStateTracker&) = delete;

    // Fires whenever the state is entered. Gives the trigger's id.
    std::uint32_t AddStateTrigger(FdtState to, IStateObserver& observer) { return Add({{}, to, &observer}); }
    // Fires for this one way into the state.
    std::uint32_t AddTransitionTrigger(FdtState from, FdtState to, IStateObserver& observer)
    {
        return Add({from, to, &observer});
    }
    void RemoveTrigger(std::uint32_t id);
    void RemoveAllTriggers();

    // Tells the observers in the order in which they came.
    void Notify(FdtState from, FdtState to, const std::string& text) const;

private:
    struct Trigger
    {
        std::optional<FdtState> from;
        FdtState to;
        IStateObserver* observer;
    };

    std::uint32_t Add(Trigger trigger);

    mutable std::mutex m_lock;
    std::map<std::uint32_t, Trigger> m_triggers;
};
