#pragma once

#include "Platform/System/Wait.h"

#include <cstdint>

namespace System
{
// The closures that a thread is to run between its other work, in the order of posting.
class TaskQueue final : public Waitable
{
public:
    static std::shared_ptr<TaskQueue> OfThisThread();

    ~TaskQueue();

    // From any thread. False when the queue's thread has ended; the closure is then dropped.
    bool Post(std::function<void()> task);
    // Runs what is waiting now, and returns.
    void RunWaiting();
    // Runs tasks as they come, until `Quit` was called.
    void Run();
    void Quit();
    // Drops what is waiting and refuses the rest.
    void Close();

    int Descriptor() const override;

private:
    TaskQueue();

    struct State;
    std::unique_ptr<State> m_state;
};

// A running thread, or the memory of one. The destructor does not wait: whoever needs the end waits for it.
class Thread
{
public:
    Thread() = default;
    // Throws std::system_error when no thread can be started.
    explicit Thread(std::function<void()> body);

    bool IsValid() const { return m_end != nullptr; }
    std::uint32_t Id() const { return m_id; }
    // Signalled when the thread has ended.
    Waitable& End() const;
    bool Join(Milliseconds timeout = forever, Serve serve = Serve::Nothing) const;

private:
    std::shared_ptr<Event> m_end;
    std::uint32_t m_id = 0;
};

std::uint32_t CurrentThreadId();
}
