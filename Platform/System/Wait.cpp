#include "Platform/System/Wait.h"

#include "Platform/System/Thread.h"

#include <algorithm>
#include <cerrno>
#include <limits>
#include <poll.h>
#include <sys/eventfd.h>
#include <system_error>
#include <unistd.h>
#include <utility>
#include <vector>

namespace System
{
namespace
{
using Time = std::chrono::steady_clock::time_point;

Time Deadline(Milliseconds timeout)
{
    const Time now = std::chrono::steady_clock::now();
    return timeout < std::chrono::duration_cast<Milliseconds>(Time::max() - now) ? now + timeout : Time::max();
}

// Waits until one of the descriptors is readable or the deadline has come.
void Poll(std::vector<pollfd>& descriptors, Time deadline)
{
    for (;;)
    {
        const auto left = std::chrono::ceil<Milliseconds>(deadline - std::chrono::steady_clock::now()).count();
        constexpr std::int64_t longest = std::numeric_limits<int>::max();
        const int timeout = deadline == Time::max() ? -1 : static_cast<int>(std::clamp<std::int64_t>(left, 0, longest));
        const int ready = poll(descriptors.data(), descriptors.size(), timeout);
        if (ready > 0 || (ready == 0 && left <= longest))
            return;
        if (ready < 0 && errno != EINTR)
            throw std::system_error(errno, std::generic_category(), "poll");
    }
}
}

Event::Event(Reset reset, bool signalled) : m_descriptor(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)), m_reset(reset)
{
    if (m_descriptor < 0)
        throw std::system_error(errno, std::generic_category(), "eventfd");
    if (signalled)
        Set();
}

Event::~Event()
{
    close(m_descriptor);
}

void Event::Set()
{
    const std::scoped_lock lock(m_mutex);
    if (!std::exchange(m_signalled, true))
        eventfd_write(m_descriptor, 1);
}

void Event::Clear()
{
    const std::scoped_lock lock(m_mutex);
    eventfd_t count = 0;
    if (std::exchange(m_signalled, false))
        eventfd_read(m_descriptor, &count);
}

bool Event::IsSet() const
{
    const std::scoped_lock lock(m_mutex);
    return m_signalled;
}

bool Event::Take()
{
    // The lock also lets a `Set` finish that woke this thread: the event may be destroyed right after the wait.
    const std::scoped_lock lock(m_mutex);
    eventfd_t count = 0;
    return m_reset == Reset::Manual || (std::exchange(m_signalled, false) && eventfd_read(m_descriptor, &count) == 0);
}

std::optional<std::size_t> WaitAny(std::span<Waitable* const> objects, Milliseconds timeout, Serve serve)
{
    std::vector<pollfd> descriptors;
    for (const Waitable* object : objects)
        descriptors.push_back({object->Descriptor(), POLLIN, 0});
    std::shared_ptr<TaskQueue> queue;
    if (serve != Serve::Nothing)
    {
        queue = TaskQueue::OfThisThread();
        const Waitable& served = serve == Serve::Calls ? queue->Calls() : *queue;
        descriptors.push_back({served.Descriptor(), POLLIN, 0});
    }

    const Time deadline = Deadline(timeout);
    for (bool last = false;;)
    {
        Poll(descriptors, deadline);
        for (std::size_t index = 0; index < objects.size(); ++index)
            if (descriptors[index].revents != 0 && objects[index]->Take())
                return index;
        if (last)
            return std::nullopt;
        if (queue && descriptors.back().revents != 0)
            queue->RunWaiting(serve);
        // A task may run beyond the deadline and signal what is waited for: look once more.
        last = std::chrono::steady_clock::now() >= deadline;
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
