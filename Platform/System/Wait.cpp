#include "Platform/System/Wait.h"

#include "Platform/System/Thread.h"

#include <algorithm>
#include <condition_variable>
#include <utility>

namespace System
{
namespace
{
using Time = Sleeper::Time;

Time Deadline(Milliseconds timeout)
{
    const Time now = std::chrono::steady_clock::now();
    return timeout < std::chrono::duration_cast<Milliseconds>(Time::max() - now) ? now + timeout : Time::max();
}

class CPlainSleeper final : public Sleeper
{
public:
    void Wake() override
    {
        {
            const std::scoped_lock lock(m_mutex);
            m_isWoken = true;
        }
        m_woken.notify_one();
    }
    void SleepUntil(Time deadline) override
    {
        std::unique_lock lock(m_mutex);
        m_woken.wait_until(lock, deadline, [this] { return m_isWoken; });
        m_isWoken = false;
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_woken;
    bool m_isWoken = false;
};

// The objects of one wait, and the sleep until one of them may be signalled.
class CWatch
{
public:
    CWatch(std::span<Waitable* const> objects, TaskQueue* queue, Serve serve)
        : m_objects(objects.begin(), objects.end())
    {
        if (serve == Serve::Everything)
            m_sleeper = queue->OwnSleeper();
        for (Waitable* object : m_objects)
            if (std::shared_ptr<Sleeper> own = object->OwnSleeper())
                m_sleeper = std::move(own);
        if (!m_sleeper)
            m_sleeper = std::make_shared<CPlainSleeper>();
        if (queue)
            m_objects.push_back(queue);
        for (Waitable* object : m_objects)
            object->Add(m_sleeper);
    }
    ~CWatch()
    {
        for (Waitable* object : m_objects)
            object->Remove(m_sleeper);
    }
    CWatch(const CWatch&) = delete;
    CWatch& operator=(const CWatch&) = delete;

    void SleepUntil(Time deadline) { m_sleeper->SleepUntil(deadline); }

private:
    std::vector<Waitable*> m_objects;
    std::shared_ptr<Sleeper> m_sleeper;
};
}

void Event::Set()
{
    std::vector<std::shared_ptr<Sleeper>> sleepers;
    {
        const std::scoped_lock lock(m_mutex);
        m_signalled = true;
        sleepers = m_sleepers;
    }
    // Not under the lock, which they need at once. The event may go as soon as one of them is awake.
    for (const auto& sleeper : sleepers)
        sleeper->Wake();
}

void Event::Clear()
{
    const std::scoped_lock lock(m_mutex);
    m_signalled = false;
}

bool Event::IsSet() const
{
    const std::scoped_lock lock(m_mutex);
    return m_signalled;
}

bool Event::Take()
{
    const std::scoped_lock lock(m_mutex);
    return m_reset == Reset::Manual ? m_signalled : std::exchange(m_signalled, false);
}

void Event::Add(const std::shared_ptr<Sleeper>& sleeper)
{
    const std::scoped_lock lock(m_mutex);
    m_sleepers.push_back(sleeper);
}

void Event::Remove(const std::shared_ptr<Sleeper>& sleeper)
{
    const std::scoped_lock lock(m_mutex);
    m_sleepers.erase(std::ranges::find(m_sleepers, sleeper));
}

std::optional<std::size_t> WaitAny(std::span<Waitable* const> objects, Milliseconds timeout, Serve serve)
{
    const std::shared_ptr<TaskQueue> queue = serve == Serve::Nothing ? nullptr : TaskQueue::OfThisThread();
    const Time deadline = Deadline(timeout);
    CWatch watch(objects, queue.get(), serve);
    for (bool isLast = false;;)
    {
        for (std::size_t index = 0; index < objects.size(); ++index)
            if (objects[index]->Take())
                return index;
        if (isLast)
            return std::nullopt;
        if (queue && queue->IsWaiting(serve))
            queue->RunWaiting(serve);
        else
            watch.SleepUntil(deadline);
        // A task may run beyond the deadline and signal what is waited for: look once more.
        isLast = std::chrono::steady_clock::now() >= deadline;
    }
}

std::optional<std::size_t> WaitAny(std::initializer_list<Waitable*> objects, Milliseconds timeout, Serve serve)
{
    return WaitAny(std::span(objects.begin(), objects.size()), timeout, serve);
}

bool Wait(Waitable& object, Milliseconds timeout, Serve serve)
{
    return WaitAny({&object}, timeout, serve).has_value();
}
}
