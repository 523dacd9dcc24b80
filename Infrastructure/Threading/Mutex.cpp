#include "Infrastructure/Threading/Mutex.h"

#include <cerrno>
#include <ctime>

namespace
{
// A corrected clock must not shorten or prolong the wait. The thread sanitizer knows only the lock by the wall clock.
#ifdef __SANITIZE_THREAD__
constexpr clockid_t waitingClock = CLOCK_REALTIME;
int LockUntil(pthread_mutex_t& mutex, const timespec& deadline)
{
    return pthread_mutex_timedlock(&mutex, &deadline);
}
#else
constexpr clockid_t waitingClock = CLOCK_MONOTONIC;
int LockUntil(pthread_mutex_t& mutex, const timespec& deadline)
{
    return pthread_mutex_clocklock(&mutex, waitingClock, &deadline);
}
#endif
}

Threading::CMutex::CMutex()
{
    pthread_mutexattr_t attributes;
    pthread_mutexattr_init(&attributes);
    pthread_mutexattr_settype(&attributes, PTHREAD_MUTEX_RECURSIVE);
    pthread_mutexattr_setrobust(&attributes, PTHREAD_MUTEX_ROBUST);
    pthread_mutex_init(&m_mutex, &attributes);
    pthread_mutexattr_destroy(&attributes);
}

Threading::CMutex::~CMutex()
{
    pthread_mutex_destroy(&m_mutex);
}

bool Threading::CMutex::Lock(System::Milliseconds timeout)
{
    int result = 0;
    if (timeout == System::forever)
        result = pthread_mutex_lock(&m_mutex);
    else
    {
        timespec deadline{};
        clock_gettime(waitingClock, &deadline);
        const auto nanoseconds = deadline.tv_nsec + timeout.count() % 1000 * 1'000'000;
        deadline.tv_sec += timeout.count() / 1000 + nanoseconds / 1'000'000'000;
        deadline.tv_nsec = nanoseconds % 1'000'000'000;
        result = LockUntil(m_mutex, deadline);
    }
    if (result == EOWNERDEAD)
        result = pthread_mutex_consistent(&m_mutex);
    return result == 0;
}

void Threading::CMutex::Unlock()
{
    pthread_mutex_unlock(&m_mutex);
}
