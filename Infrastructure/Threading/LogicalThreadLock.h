#pragma once

#include "Platform/Com/Guid.h"
#include "Platform/System/Wait.h"

#include <mutex>

namespace Threading
{
// A lock that belongs to a chain of COM calls, not to a thread: a call that comes back on behalf of the owner passes,
// on whichever thread. A waiting thread serves incoming calls.
class CLogicalThreadLock
{
public:
    void lock();
    // Ignored when nobody holds it.
    void unlock();

private:
    void Take(const Com::Guid& caller);

    std::mutex m_lock;
    System::Event m_released{System::Event::Reset::Automatic};
    Com::Guid m_owner;
    int m_waiting = 0;
    int m_depth = 0;
};
}
