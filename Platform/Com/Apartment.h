#pragma once

#include "Platform/Com/Unknown.h"

#include <functional>
#include <memory>

namespace Com
{
enum class ThreadingModel
{
    // Objects are called on their own thread, through its queue.
    Single,
    // Objects are called on whichever thread calls.
    Multi
};

// Makes the calling thread an apartment for its scope. When it ends, calls to its objects fail at once, also those that
// wait already. Nested scopes on one thread count as one.
class Apartment
{
public:
    explicit Apartment(ThreadingModel model = ThreadingModel::Single);
    ~Apartment();
    Apartment(const Apartment&) = delete;
    Apartment& operator=(const Apartment&) = delete;
};

// The same id along a whole chain of calls across apartments, another one for unrelated calls.
Guid CurrentLogicalThreadId();

// The thread on which an object lives, as its proxies see it.
class ApartmentReference
{
public:
    static ApartmentReference Current();

    bool IsCurrent() const;
    // Runs the call on the owning thread while it serves its queue, and waits for the result; the caller's own queue is
    // served meanwhile. RPC_E_DISCONNECTED when the apartment has ended.
    HRESULT Call(const std::function<HRESULT()>& call) const;
    // Runs it there later, without waiting.
    void Post(std::function<void()> call) const;

private:
    struct State;
    std::shared_ptr<State> m_state;
};
}
