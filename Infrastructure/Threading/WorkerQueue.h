#pragma once

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Threading/ThreadRunner.h"

#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <utility>

namespace Threading
{
// Requests that one worker thread of its own handles, one at a time and in order. Any thread may call it; only `Stop`
// must not come from the worker. No lock is held while a request is handled.
template <class Item>
class CWorkerQueue
{
public:
    using Handler = std::function<void(Item&)>;

    CWorkerQueue() = default;
    CWorkerQueue(const CWorkerQueue&) = delete;
    CWorkerQueue& operator=(const CWorkerQueue&) = delete;
    // Requests that still wait are dropped.
    ~CWorkerQueue()
    {
        RemoveIf([](const Item&) { return true; });
        Stop(System::Serve::Everything);
    }

    // Does nothing while a worker runs.
    void Start(Handler handler)
    {
        const std::scoped_lock lock(m_lock);
        if (m_state != State::Stopped)
            return;
        m_thread = RunThread([this, handler = std::move(handler)] { Work(handler); });
        m_state = State::Running;
        m_isPaused = false;
    }

    // Refuses further requests and returns when those that wait have been handled and the worker has ended.
    void Stop(System::Serve serve)
    {
        System::Thread thread;
        {
            const std::scoped_lock lock(m_lock);
            if (m_state == State::Running)
                m_state = State::Stopping;
            thread = m_thread;
        }
        m_wake.Set();
        if (thread.IsValid())
            thread.Join(System::forever, serve);
    }

    // False when the queue does not run.
    bool PushFront(Item item)
    {
        return Push([&] { m_items.push_front(std::move(item)); });
    }
    bool PushBack(Item item)
    {
        return Push([&] { m_items.push_back(std::move(item)); });
    }

    // How many waiting requests were dropped.
    template <class Predicate>
    std::size_t RemoveIf(Predicate matches)
    {
        const std::scoped_lock lock(m_lock);
        return std::erase_if(m_items, matches);
    }

    std::size_t GetCount() const
    {
        const std::scoped_lock lock(m_lock);
        return m_items.size();
    }
    bool IsRunning() const
    {
        const std::scoped_lock lock(m_lock);
        return m_state != State::Stopped;
    }

    // Lets requests wait until `Resume`, or until one comes into the empty queue. Returns when the worker has paused,
    // or after 100 ms if it is still busy with a request.
    void Pause()
    {
        {
            const std::scoped_lock lock(m_lock);
            if (m_state != State::Running)
                return;
            m_isPaused = true;
            m_pauseReached.Clear();
        }
        m_wake.Set();
        System::Wait(m_pauseReached, System::Milliseconds(100), System::Serve::Calls);
    }
    void Resume()
    {
        {
            const std::scoped_lock lock(m_lock);
            m_isPaused = false;
        }
        m_wake.Set();
    }

private:
    enum class State
    {
        Stopped,
        Running,
        Stopping
    };

    template <class Insert>
    bool Push(Insert insert)
    {
        {
            const std::scoped_lock lock(m_lock);
            if (m_state != State::Running)
                return false;
            if (m_items.empty())
                m_isPaused = false;
            insert();
        }
        m_wake.Set();
        return true;
    }

    void Work(const Handler& handler)
    {
        while (std::optional<Item> item = WaitForItem())
        {
            try
            {
                handler(*item);
            }
            catch (...)
            {
                LogCurrentException();
            }
        }
    }

    // Nothing when the worker is to end.
    std::optional<Item> WaitForItem()
    {
        while (true)
        {
            {
                const std::scoped_lock lock(m_lock);
                const bool isPaused = m_isPaused && m_state == State::Running;
                if (isPaused)
                    m_pauseReached.Set();
                else if (!m_items.empty())
                {
                    std::optional<Item> item(std::move(m_items.front()));
                    m_items.pop_front();
                    return item;
                }
                else if (m_state == State::Stopping)
                {
                    m_state = State::Stopped;
                    return std::nullopt;
                }
            }
            System::Wait(m_wake, System::forever, System::Serve::Calls);
        }
    }

    mutable std::mutex m_lock;
    std::deque<Item> m_items;
    State m_state = State::Stopped;
    bool m_isPaused = false;
    System::Thread m_thread;
    System::Event m_wake{System::Event::Reset::Automatic};
    System::Event m_pauseReached;
};
}
