#pragma once

#include <chrono>
#include <cstddef>
#include <initializer_list>
#include <mutex>
#include <optional>
#include <span>

namespace System
{
using Milliseconds = std::chrono::milliseconds;
constexpr Milliseconds forever = Milliseconds::max();

// Something that a thread can wait for.
class Waitable
{
public:
    // Readable while signalled.
    virtual int Descriptor() const = 0;
    // Called for the one that ended a wait; false when another thread was quicker.
    virtual bool Take() { return true; }

protected:
    ~Waitable() = default;
};

class Event final : public Waitable
{
public:
    enum class Reset
    {
        Manual,
        // Wakes one waiter and is then no longer signalled.
        Automatic
    };

    // Throws std::system_error when the process has no descriptor left.
    explicit Event(Reset reset = Reset::Manual, bool signalled = false);
    ~Event();
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    void Set();
    void Clear();
    bool IsSet() const;

    int Descriptor() const override { return m_descriptor; }
    bool Take() override;

private:
    int m_descriptor;
    Reset m_reset;
    mutable std::mutex m_mutex;
    bool m_signalled = false;
};

// What a thread does for others while it waits.
enum class Serve
{
    Nothing,
    // Calls into its apartment, as during a call of its own to another one.
    Calls,
    // These and the closures posted to its queue, as a message loop does.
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
