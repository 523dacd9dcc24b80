#include "Platform/System/Thread.h"

#include <algorithm>
#include <atomic>
#include <thread>

namespace System
{
namespace
{
std::uint32_t NewThreadId()
{
    static std::atomic<std::uint32_t> last = 0;
    return ++last;
}

thread_local std::uint32_t threadId = 0;

// Signals the end of its thread. Made first on the thread, it goes after all else that belongs to it.
struct EndSignal
{
    ~EndSignal() { end->Set(); }
    std::shared_ptr<Event> end;
};
}

// Closes the queue with its thread.
struct TaskQueue::Owner
{
    ~Owner()
    {
        queue->Close();
        ended = true;
    }
    std::shared_ptr<TaskQueue> queue{new TaskQueue};
    static thread_local bool ended;
};
thread_local bool TaskQueue::Owner::ended = false;

std::shared_ptr<TaskQueue> TaskQueue::OfThisThread()
{
    // The last destructors of a thread may still wait.
    if (Owner::ended)
    {
        std::shared_ptr<TaskQueue> closed(new TaskQueue);
        closed->Close();
        return closed;
    }
    thread_local const Owner owner;
    return owner.queue;
}

bool TaskQueue::Post(std::function<void()> task)
{
    return Post({std::move(task), false});
}

bool TaskQueue::PostCall(std::function<void()> call)
{
    return Post({std::move(call), true});
}

bool TaskQueue::Post(Task task)
{
    {
        const std::scoped_lock lock(m_mutex);
        if (m_closed)
            return false;
        m_tasks.push_back(std::move(task));
    }
    m_news.Set();
    return true;
}

bool TaskQueue::IsWaiting(Serve serve) const
{
    const std::scoped_lock lock(m_mutex);
    return std::ranges::any_of(m_tasks, [serve](const Task& task) { return task.IsServed(serve); });
}

std::function<void()> TaskQueue::TakeNext(Serve serve)
{
    const std::scoped_lock lock(m_mutex);
    const auto next = std::ranges::find_if(m_tasks, [serve](const Task& task) { return task.IsServed(serve); });
    if (next == m_tasks.end())
        return nullptr;
    std::function<void()> task = std::move(next->run);
    m_tasks.erase(next);
    return task;
}

void TaskQueue::RunWaiting(Serve serve)
{
    std::size_t left = 0;
    {
        const std::scoped_lock lock(m_mutex);
        left = m_tasks.size();
    }
    // A task may run an event loop of its own, which then serves the others.
    if (left > 1)
        for (const auto& loop : m_loops)
            loop->Wake();
    for (; left > 0; --left)
        if (const auto task = TakeNext(serve))
            task();
}

void TaskQueue::Run()
{
    while (!m_quit)
    {
        Wait(*this);
        if (const auto task = TakeNext(Serve::Everything))
            task();
    }
    m_quit = false;
}

void TaskQueue::Quit()
{
    Post([this] { m_quit = true; });
}

void TaskQueue::Join(std::shared_ptr<Sleeper> loop)
{
    Add(loop);
    loop->Wake(); // for what waits already
    m_loops.push_back(std::move(loop));
}

void TaskQueue::Leave(const std::shared_ptr<Sleeper>& loop)
{
    Remove(loop);
    std::erase(m_loops, loop);
}

AtEnd TaskQueue::KeepLoopsStill()
{
    ++m_loopsAreStill;
    return AtEnd([this] { --m_loopsAreStill; });
}

void TaskQueue::DropCalls()
{
    std::deque<Task> kept;
    std::deque<Task> dropped;
    const std::scoped_lock lock(m_mutex);
    for (Task& task : m_tasks)
        (task.isCall ? dropped : kept).push_back(std::move(task));
    m_tasks.swap(kept);
}

void TaskQueue::Close()
{
    std::deque<Task> dropped;
    const std::scoped_lock lock(m_mutex);
    m_closed = true;
    dropped.swap(m_tasks);
}

Thread::Thread(std::function<void()> body) : m_end(std::make_shared<Event>()), m_id(NewThreadId())
{
    std::thread([body = std::move(body), end = m_end, id = m_id] {
        thread_local EndSignal signal;
        signal.end = end;
        threadId = id;
        body();
    }).detach();
}

bool Thread::Join(Milliseconds timeout, Serve serve) const
{
    return !m_end || Wait(*m_end, timeout, serve);
}

std::uint32_t CurrentThreadId()
{
    if (threadId == 0)
        threadId = NewThreadId();
    return threadId;
}
}
