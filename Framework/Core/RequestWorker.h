#pragma once

#include "Infrastructure/Threading/WorkerQueue.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <stop_token>
#include <string>
#include <vector>

// Work with the device, to be done on the worker.
struct CommandRequest
{
    enum class Kind
    {
        Upload,
        Download,
        ParameterRead,
        ParameterWrite,
        Method,
        Other
    };

    Kind kind = Kind::Other;
    // Names the request for its caller: the invoke id of a transfer, or the user interface that wants a value.
    std::string key = {};
    // Of a read or a write.
    std::uint32_t parameterId = 0;
    // Ends early when it is asked to stop.
    std::function<void(const std::stop_token&)> run;
    // In place of `run`, when the request is not carried out: answers whoever waits for its end.
    std::function<void()> drop = {};
};

// Carries out requests, one at a time, on a thread of its own that begins with the first of them.
class CRequestWorker
{
public:
    using Predicate = std::function<bool(const CommandRequest&)>;

    enum class Place
    {
        Front,
        Back
    };

    struct Owner
    {
        // Whether requests may come now.
        std::function<bool()> accepts;
        // The running request was asked to stop.
        std::function<void()> hurry;
        // Called with the exception when the worker can't begin.
        std::function<void()> onNoThread;
    };

    explicit CRequestWorker(Owner owner) : m_owner(std::move(owner)) {}
    ~CRequestWorker() { Close(); }
    CRequestWorker(const CRequestWorker&) = delete;
    CRequestWorker& operator=(const CRequestWorker&) = delete;

    // False when it is not accepted or can't begin; the request is then forgotten without a word.
    bool Push(Place place, CommandRequest request);
    // Whether fewer wait than the limit for the wishes of the controls; what else is pushed may exceed it.
    bool HasRoom() const { return m_queue.GetCount() < m_limit; }
    void SetLimit(std::uint32_t limit) { m_limit = limit; }
    bool IsWaiting(const Predicate& matches) const;
    // Of those that wait; the running one goes on.
    void Drop(const Predicate& matches);
    // Also asks the running one to stop, if it matches.
    void Cancel(const Predicate& matches);

    // When no requests are accepted any more: drops those that wait, has the running one stop, carries out a last one
    // if given, and returns when the worker has ended. Whatever waits for the calling thread is served meanwhile.
    void Close(std::function<void()> last = {});

private:
    struct Entry
    {
        CommandRequest request;
        std::stop_source stop = {};
        bool isRunning = false;
    };
    using SharedEntry = std::shared_ptr<Entry>;

    void Run(const SharedEntry& entry);

    const Owner m_owner;
    std::atomic<std::uint32_t> m_limit = 20;
    // Before the queue's own.
    mutable std::mutex m_lock;
    std::vector<SharedEntry> m_entries; // all that are not finished
    Threading::CWorkerQueue<SharedEntry> m_queue;
};
