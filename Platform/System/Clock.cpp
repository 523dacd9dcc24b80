#include "Platform/System/Clock.h"

#include <atomic>
#include <condition_variable>
#include <ctime>
#include <mutex>
#include <thread>

namespace System
{
namespace
{
std::atomic<bool> isSteered = false;
std::atomic<TimePoint> steeredStart;
std::atomic<Milliseconds> steeredElapsed;
}

TimePoint Now()
{
    return isSteered ? steeredStart.load() + steeredElapsed.load() : std::chrono::system_clock::now();
}

std::uint32_t TickCount()
{
    const auto time = isSteered ? steeredElapsed.load() : std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<std::uint32_t>(std::chrono::duration_cast<Milliseconds>(time).count());
}

void Sleep(Milliseconds duration)
{
    if (!isSteered)
        return std::this_thread::sleep_for(duration);
    Milliseconds elapsed = steeredElapsed;
    while (!steeredElapsed.compare_exchange_weak(elapsed, elapsed + duration))
        ;
    std::this_thread::yield();
}

bool Sleep(Milliseconds duration, const std::stop_token& stop)
{
    if (isSteered)
        Sleep(duration);
    else
    {
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any().wait_for(lock, stop, duration, [] { return false; });
    }
    return !stop.stop_requested();
}

LocalTime ToLocalTime(TimePoint time)
{
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time);
    const std::time_t whole = std::chrono::system_clock::to_time_t(seconds);
    std::tm local{};
    localtime_r(&whole, &local);
    const auto milliseconds = std::chrono::duration_cast<Milliseconds>(time - seconds).count();
    return {local.tm_year + 1900,          local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec,
            static_cast<int>(milliseconds)};
}

SteeredClock::SteeredClock(TimePoint start)
{
    steeredStart = start;
    steeredElapsed = Milliseconds(0);
    isSteered = true;
}

SteeredClock::~SteeredClock()
{
    isSteered = false;
}

Milliseconds SteeredClock::Elapsed() const
{
    return steeredElapsed;
}
}
