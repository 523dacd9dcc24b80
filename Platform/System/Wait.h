#pragma once

#include <chrono>
#include <cstddef>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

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
};

// Whether the thread's own queue (posted closures and calls into its apartment) is served while it waits.
enum class Serve
{
    Nothing,
    Calls
};

// Waits for any of them: the index of the lowest that is signalled, or nothing when the time is over.
std::optional<std::size_t> WaitAny(std::span<Waitable* const> objects, Milliseconds timeout = forever,
                                   Serve serve = Serve::Nothing);
std::optional<std::size_t> WaitAny(std::initializer_list<Waitable*> objects, Milliseconds timeout = forever,
                                   Serve serve = Serve::Nothing);
bool Wait(Waitable& object, Milliseconds timeout = forever, Serve serve = Serve::Nothing);
}
