/*
 * Keeps each request in two places: the queue gives the order, while m_entries also holds the
 * running one, so that it can be found and stopped. m_lock guards m_entries and isRunning, and is
 * taken before the queue's own lock. The `run` and `drop` functions are called without it, so they
 * may push further requests.
 */
#include "Framework/Core/RequestWorker.h"

#include <algorithm>

bool CRequestWorker::Push(Place place, CommandRequest request)
try
{
    const auto entry = std::make_shared<Entry>(Entry{std::move(request)});
    const std::scoped_lock lock(m_lock);
    if (!m_owner.accepts())
        return false;
    m_queue.Start([this](const SharedEntry& next) { Run(next); });
    // Entered in m_entries only after the queue has taken it, so a refused request leaves no
    // trace.
    if (!(place == Place::Front ? m_queue.PushFront(entry) : m_queue.PushBack(entry)))
        return false;
    m_entries.push_back(entry); // the worker needs the lock before it begins
    return true;
}
catch (const CBaseException&)
{
    m_owner.onNoThread();
    return false;
}

// A request that was to stop before it began counts as dropped.
void CRequestWorker::Run(const SharedEntry& entry)
{
    {
        const std::scoped_lock lock(m_lock);
        // Cancel asks for the stop before it drops, and the worker may take the entry in between;
        // `drop` is then called here in place of `run`.
        entry->isRunning = !entry->stop.stop_requested();
    }
    try
    {
        if (entry->isRunning)
        {
            const std::stop_callback hurry(entry->stop.get_token(), m_owner.hurry);
            entry->request.run(entry->stop.get_token());
        }
        else if (entry->request.drop)
            entry->request.drop();
    }
    catch (...)
    {
        // An exception ends here, so the entry is still erased and the worker goes on with the
        // next one.
        LogCurrentException();
    }
    const std::scoped_lock lock(m_lock);
    std::erase(m_entries, entry);
}

bool CRequestWorker::IsWaiting(const Predicate& matches) const
{
    const std::scoped_lock lock(m_lock);
    return std::ranges::any_of(m_entries,
                               [&](const SharedEntry& entry) { return !entry->isRunning && matches(entry->request); });
}

void CRequestWorker::Drop(const Predicate& matches)
{
    // Collected under the lock but answered after it, on the calling thread. What the worker has
    // already taken is no longer in the queue and is left to Run.
    std::vector<SharedEntry> dropped;
    {
        const std::scoped_lock lock(m_lock);
        m_queue.RemoveIf([&](const SharedEntry& entry) {
            if (!matches(entry->request))
                return false;
            dropped.push_back(entry);
            return true;
        });
        for (const SharedEntry& entry : dropped)
            std::erase(m_entries, entry);
    }
    for (const SharedEntry& entry : dropped)
        if (entry->request.drop)
            entry->request.drop();
}

void CRequestWorker::Cancel(const Predicate& matches)
{
    // The shared pointers keep an entry alive even if it finishes before its stop is requested.
    std::vector<SharedEntry> cancelled;
    {
        const std::scoped_lock lock(m_lock);
        std::ranges::copy_if(m_entries, std::back_inserter(cancelled),
                             [&](const SharedEntry& entry) { return matches(entry->request); });
    }
    // Not under the lock: who hears of the stop may ask for more.
    for (const SharedEntry& entry : cancelled)
        entry->stop.request_stop();
    Drop(matches);
}

void CRequestWorker::Close(std::function<void()> last)
{
    Cancel([](const CommandRequest&) { return true; });
    // Pushed after Cancel, which would otherwise drop it, and straight into the queue, bypassing
    // the check whether requests are accepted.
    if (last)
        m_queue.PushBack(
            std::make_shared<Entry>(Entry{{.run = [last = std::move(last)](const std::stop_token&) { last(); }}}));
    m_queue.Stop(System::Serve::Everything);
}
