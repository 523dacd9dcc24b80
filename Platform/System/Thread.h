#pragma once

#include "Platform/System/AtEnd.h"
#include "Platform/System/Wait.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>

namespace System
{
// What a thread is to run between its other work, in the order of posting: closures, and calls into its apartment.
class TaskQueue final : public Waitable
{
public:
    static std::shared_ptr<TaskQueue> OfThisThread();

    // From any thread. False when the queue's thread has ended; the closure is then dropped.
    bool Post(std::function<void()> task);
    // Runs what is waiting now, and returns. This and `Run` are for the queue's own thread.
    void RunWaiting(Serve serve = Serve::Everything);
    // Runs tasks as they come, until it comes to a `Quit`. What was posted before that has run by then.
    void Run();
    void Quit();

    // Whether something waits that would be served.
    bool IsWaiting(Serve serve) const;
    bool Take() override { return IsWaiting(Serve::Everything); }
    void Add(const std::shared_ptr<Sleeper>& sleeper) override { m_news.Add(sleeper); }
    void Remove(const std::shared_ptr<Sleeper>& sleeper) override { m_news.Remove(sleeper); }
    std::shared_ptr<Sleeper> OwnSleeper() override
    {
        return m_loops.empty() || m_loopsAreStill > 0 ? nullptr : m_loops.back();
    }

    // Lets another event loop of this thread, such as a window system's, run what is waiting whenever it is woken. A
    // wait that serves everything sleeps in that loop, so that its windows stay alive.
    void Join(std::shared_ptr<Sleeper> loop);
    void Leave(const std::shared_ptr<Sleeper>& loop);
    // Until the result has gone, no wait sleeps in such a loop: a window that is being destroyed can't bear its events.
    [[nodiscard]] AtEnd KeepLoopsStill();

    // For apartments: a call is also run by waits that serve calls alone.
    bool PostCall(std::function<void()> call);
    void DropCalls();

private:
    struct Task
    {
        bool IsServed(Serve serve) const { return serve == Serve::Everything || (serve == Serve::Calls && isCall); }

        std::function<void()> run;
        bool isCall;
    };
    struct Owner;

    TaskQueue() = default;
    bool Post(Task task);
    std::function<void()> TakeNext(Serve serve);
    void Close();

    mutable std::mutex m_mutex;
    std::deque<Task> m_tasks;
    Event m_news; // set for each task, and never cleared: its sleepers look for themselves
    std::vector<std::shared_ptr<Sleeper>> m_loops; // for the queue's own thread
    int m_loopsAreStill = 0;
    bool m_closed = false;
    bool m_quit = false;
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
    // Signalled when the thread has ended. Only for a valid thread.
    Waitable& End() const { return *m_end; }
    // True when it has ended, or never was one.
    bool Join(Milliseconds timeout = forever, Serve serve = Serve::Nothing) const;

private:
    std::shared_ptr<Event> m_end;
    std::uint32_t m_id = 0;
};

std::uint32_t CurrentThreadId();
}
