#pragma once

#include "Platform/System/Wait.h"

#include <cstdint>
#include <stop_token>
#include <string>

namespace System
{
using TimePoint = std::chrono::system_clock::time_point;

TimePoint Now();
// Milliseconds since some moment; wraps around.
std::uint32_t TickCount();
void Sleep(Milliseconds duration);
// False when it was ended by a stop.
bool Sleep(Milliseconds duration, const std::stop_token& stop);

struct LocalTime
{
    int year, month, day, hour, minute, second, millisecond;
};
LocalTime ToLocalTime(TimePoint time);

// While it lives, time stands still except for sleeps, which pass at once. For tests.
class SteeredClock
{
public:
    explicit SteeredClock(TimePoint start = {});
    ~SteeredClock();
    SteeredClock(const SteeredClock&) = delete;
    SteeredClock& operator=(const SteeredClock&) = delete;

    Milliseconds Elapsed() const;
};
}
