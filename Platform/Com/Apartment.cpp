#include "Platform/Com/Apartment.h"

#include "Platform/System/AtEnd.h"
#include "Platform/System/Thread.h"

#include <map>
#include <mutex>
#include <vector>

namespace Com
{
using System::TaskQueue;

struct detail::ApartmentState
{
    // Never blocks. A call that will not run is destroyed.
    void Post(std::function<void()> call)
    {
        const std::scoped_lock lock(mutex);
        if (queue)
            queue->PostCall(std::move(call));
    }

    std::mutex mutex;
    std::shared_ptr<TaskQueue> queue = TaskQueue::OfThisThread(); // empty when the apartment has ended

    // For the owning thread alone.
    std::map<std::uint64_t, Ptr<IUnknown>> shared;
    std::uint64_t lastShared = 0;
};

namespace
{
// Plain values, so that a thread's last destructors can still ask.
thread_local const std::shared_ptr<detail::ApartmentState>* current = nullptr;
thread_local Guid logicalThreadId;

// A call that this thread carries out for another one, or as if it did.
struct ServedCall
{
    ServedCall* outer;
    Guid interrupted;                                   // the chain that the thread was working for
    bool isForWorker;                                   // one of these waits for its end
    std::vector<std::function<void()>> afterwards = {}; // of the outermost
};
thread_local ServedCall* served = nullptr;
thread_local bool isWorker = false;

struct Reply
{
    System::Event finished;
    HRESULT result = RPC_E_DISCONNECTED;
    ErrorInfo error;
};

HRESULT Run(const std::function<HRESULT()>& call)
{
    try
    {
        return call();
    }
    catch (const ComError& error)
    {
        SetErrorInfo(error.Info());
        return error.Result();
    }
    catch (...)
    {
        return E_UNEXPECTED;
    }
}
}

Apartment::Apartment()
{
    if (current)
        return;
    m_state = std::make_shared<detail::ApartmentState>();
    current = &m_state;
}

Apartment::~Apartment()
{
    if (!m_state)
        return;
    std::shared_ptr<TaskQueue> queue;
    {
        const std::scoped_lock lock(m_state->mutex);
        queue.swap(m_state->queue);
    }
    queue->DropCalls();
    while (!m_state->shared.empty())
        m_state->shared.extract(m_state->shared.begin());
    current = nullptr;
}

Guid CurrentLogicalThreadId()
{
    if (logicalThreadId.IsNull())
        logicalThreadId = Guid::Create();
    return logicalThreadId;
}

bool IsServingCall()
{
    return served != nullptr;
}

void MarkAsWorker()
{
    isWorker = true;
}

bool IsServingWorker()
{
    return served && served->isForWorker;
}

bool IsWithinCallsOf(const Guid& chain)
{
    if (chain == logicalThreadId)
        return true;
    for (const ServedCall* call = served; call; call = call->outer)
        if (call->interrupted == chain)
            return true;
    return false;
}

void RunAfterCalls(std::function<void()> task)
{
    if (!served)
        return task();
    ServedCall* outermost = served;
    while (outermost->outer)
        outermost = outermost->outer;
    outermost->afterwards.push_back(std::move(task));
}

namespace
{
// Works for this chain until the call is over.
void ServeCall(const Guid& chain, bool isForWorker, const std::function<void()>& call)
{
    ServedCall current{served, std::exchange(logicalThreadId, chain), isForWorker || IsServingWorker()};
    served = &current;
    const System::AtEnd end([&] {
        logicalThreadId = current.interrupted;
        served = current.outer;
        for (const auto& task : current.afterwards)
            task();
    });
    call();
}
}

void RunAsCall(const std::function<void()>& call)
{
    ServeCall(CurrentLogicalThreadId(), false, call);
}

ApartmentReference ApartmentReference::Current()
{
    ApartmentReference reference;
    if (current)
        reference.m_state = *current;
    return reference;
}

bool ApartmentReference::IsCurrent() const
{
    return !IsApartment() || (current && *current == m_state);
}

HRESULT ApartmentReference::Call(const std::function<HRESULT()>& call) const
{
    if (IsCurrent())
        return call();
    const auto reply = std::make_shared<Reply>();
    {
        // Goes with the posted closure, whether that has run or was dropped.
        const auto end = std::make_shared<System::AtEnd>([reply] { reply->finished.Set(); });
        m_state->Post(
            [&call, reply, end, caller = CurrentLogicalThreadId(), isForWorker = isWorker || IsServingWorker()] {
                ServeCall(caller, isForWorker, [&] {
                    TakeErrorInfo();
                    reply->result = Run(call);
                    reply->error = TakeErrorInfo();
                    // The caller goes on before anything that may wait for it.
                    reply->finished.Set();
                });
            });
    }
    System::Wait(reply->finished, System::forever, System::Serve::Calls);
    if (reply->error != ErrorInfo())
        SetErrorInfo(reply->error);
    return reply->result;
}

std::shared_ptr<IUnknown> ApartmentReference::Share(Ptr<IUnknown> object) const
{
    IUnknown* const pointer = object.Get();
    if (!IsApartment())
        return {object.Detach(), [](IUnknown* owned) { owned->Release(); }};
    const std::uint64_t key = ++m_state->lastShared;
    m_state->shared.emplace(key, std::move(object));
    return {pointer, [owner = *this, key](IUnknown*) {
                const auto drop = [state = owner.m_state, key] { state->shared.extract(key); };
                owner.IsCurrent() ? drop() : owner.m_state->Post(drop);
            }};
}
}
