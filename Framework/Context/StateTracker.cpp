#include "Framework/Context/StateTracker.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/IdGenerator.h"

#include <vector>

std::uint32_t CStateTracker::Add(Trigger trigger)
{
    const std::scoped_lock lock(m_lock);
    const std::uint32_t id = CreateId();
    m_triggers.emplace(id, trigger);
    return id;
}

void CStateTracker::RemoveTrigger(std::uint32_t id)
{
    const std::scoped_lock lock(m_lock);
    m_triggers.erase(id);
}

void CStateTracker::RemoveAllTriggers()
{
    const std::scoped_lock lock(m_lock);
    m_triggers.clear();
}

void CStateTracker::Notify(FdtState from, FdtState to, const std::string& text) const
{
    std::vector<IStateObserver*> observers;
    {
        const std::scoped_lock lock(m_lock);
        for (const auto& [id, trigger] : m_triggers)
            if (trigger.to == to && trigger.from.value_or(from) == from)
                observers.push_back(trigger.observer);
    }
    for (IStateObserver* const observer : observers)
    {
        try
        {
            observer->OnStateChanged(from, to, text);
        }
        catch (...)
        {
            LogCurrentException();
        }
    }
}
