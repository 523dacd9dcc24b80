#include "Infrastructure/Threading/LogicalThreadLock.h"

#include "Platform/Com/Apartment.h"

void Threading::CLogicalThreadLock::lock()
{
    const Com::Guid caller = Com::CurrentLogicalThreadId();
    {
        const std::scoped_lock lock(m_lock);
        ++m_waiting;
        // While others wait for a lock that was just released, a newcomer waits with them.
        const bool isFree = m_depth == 0 && m_waiting == 1;
        const bool isOwn = m_depth > 0 && m_owner == caller;
        if (isFree || isOwn)
            return Take(caller);
    }
    // One event for all: of the calls nested on one thread only the innermost can go on.
    System::Wait(m_released, System::forever, System::Serve::Calls);
    const std::scoped_lock lock(m_lock);
    Take(caller);
}

void Threading::CLogicalThreadLock::unlock()
{
    const std::scoped_lock lock(m_lock);
    if (m_depth == 0)
        return;
    --m_depth;
    if (m_depth == 0 && m_waiting > 0)
        m_released.Set();
}

void Threading::CLogicalThreadLock::Take(const Com::Guid& caller)
{
    m_owner = caller;
    --m_waiting;
    ++m_depth;
}
