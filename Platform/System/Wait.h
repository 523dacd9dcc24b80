#pragma once

#include <chrono>
#include <cstddef>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

namespace System
{
using Milliseconds = std::chrono::milliseconds;
constexpr Milliseconds forever = Milliseconds::max();

// How a thread sleeps while it waits.
class Sleeper
{
public:
    using Time = std::chrono::steady_clock::time_point;

    // From any thread. Ends the sleep; one that has not begun ends at once.
    virtual void Wake() = 0;
    // It may end too early.
    virtual void SleepUntil(Time deadline) = 0;

protected:
    ~Sleeper() = default;
};

// Something that a thread can wait for.
class Waitable
{
public:
    // Whether it is signalled. What wakes one waiter alone is then taken.
    virtual bool Take() = 0;
    // Between these the sleeper is woken each time that this is signalled, and perhaps once more.
    virtual void Add(const std::shared_ptr<Sleeper>&) {}
    virtual void Remove(const std::shared_ptr<Sleeper>&) {}
    // For what shows itself only to a thread that sleeps in its way, such as a descriptor or a window.
    virtual std::shared_ptr<Sleeper> OwnSleeper() { return nullptr; }

protected:
    ~Waitable() = default;
};

// A flag with waiters. It costs the system nothing.
class Event final : public Waitable
{
public:
    enum class Reset
    {
        Manual,
        // Wakes one waiter and is then no longer signalled.
        Automatic
    };

    explicit Event(Reset reset = Reset::Manual, bool signalled = false) : m_reset(reset), m_signalled(signalled) {}
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    void Set();
    void Clear();
    bool IsSet() const;

    bool Take() override;
    void Add(const std::shared_ptr<Sleeper>& sleeper) override;
    void Remove(const std::shared_ptr<Sleeper>& sleeper) override;

private:
    const Reset m_reset;
    mutable std::mutex m_mutex;
    bool m_signalled;
    std::vector<std::shared_ptr<Sleeper>> m_sleepers;
};

// What a thread does for others while it waits.
enum class Serve
{
    Nothing,
    // Calls into its apartment, as during a call of its own to another one.
    Calls,
    // These and the closures posted to its queue, as a message loop does; its windows stay alive.
    Everything
};

// Waits for any of them: the index of the lowest that is signalled, or nothing when the time is over. A steered clock
// does not shorten waits.
std::optional<std::size_t> WaitAny(std::span<Waitable* const> objects, Milliseconds timeout = forever,
                                   Serve serve = Serve::Nothing);
std::optional<std::size_t> WaitAny(std::initializer_list<Waitable*> objects, Milliseconds timeout = forever,
                                   Serve serve = Serve::Nothing);
bool Wait(Waitable& object, Milliseconds timeout = forever, Serve serve = Serve::Nothing);
}
