#pragma once

#include "Platform/System/Wait.h"

#include <pthread.h>

namespace Threading
{
// A mutex that a thread may hold across long work, nested if it likes. When its owner ends without giving it back, the
// next one gets it.
class CMutex
{
public:
    CMutex();
    ~CMutex();
    CMutex(const CMutex&) = delete;
    CMutex& operator=(const CMutex&) = delete;

    // False when the time is over.
    bool Lock(System::Milliseconds timeout);
    void Unlock();

private:
    pthread_mutex_t m_mutex;
};
}
