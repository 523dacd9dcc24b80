#pragma once

#include "Platform/Com/Unknown.h"

#include <functional>
#include <memory>

namespace Com
{
namespace detail
{
struct ApartmentState;
}

// Makes the calling thread an apartment for its scope: its objects are called on this thread alone, while it serves its
// calls. Objects of a thread without an apartment are called on whichever thread calls. When an apartment ends, calls
// to its objects fail at once, also those that wait already, and what other apartments still hold of them is released.
// Nested scopes on one thread count as one.
class Apartment
{
public:
    Apartment();
    ~Apartment();
    Apartment(const Apartment&) = delete;
    Apartment& operator=(const Apartment&) = delete;

private:
    std::shared_ptr<detail::ApartmentState> m_state;
};

// The same id along a whole chain of calls across apartments, another one for unrelated calls.
Guid CurrentLogicalThreadId();

// Whether the calling thread is carrying out a call for another one. Who then waits for that one waits forever.
bool IsServingCall();
// Others wait for the calling thread to do its work. Whether such a thread waits for a call that the calling one is
// carrying out: who then waits for such threads may wait forever.
void MarkAsWorker();
bool IsServingWorker();
// Whether one of the calls that the calling thread has not finished belongs to this chain. Who then waits for the
// chain's end waits forever.
bool IsWithinCallsOf(const Guid& logicalThreadId);
// Runs the task now, or after the calls that the calling thread is carrying out for others.
void RunAfterCalls(std::function<void()> task);
// Carries out a call that counts as one for others: for an object that stands on what its caller may let go meanwhile.
void RunAsCall(const std::function<void()>& call);

// The apartment in which an object lives, as others see it.
class ApartmentReference
{
public:
    static ApartmentReference Current();

    // Whether the calling thread may call the apartment's objects directly.
    bool IsCurrent() const;
    // False for a thread without an apartment, whose objects any thread may call.
    bool IsApartment() const { return m_state != nullptr; }
    // Runs the call on the owning thread, and waits for the result; calls into the caller's own apartment are served
    // meanwhile. RPC_E_DISCONNECTED when the apartment has ended.
    HRESULT Call(const std::function<HRESULT()>& call) const;
    // Shares an object of this apartment, which must be the current one, with any thread. The reference is dropped on
    // the owning thread, at the latest when the apartment ends: use the object in `Call` alone.
    std::shared_ptr<IUnknown> Share(Ptr<IUnknown> object) const;

private:
    std::shared_ptr<detail::ApartmentState> m_state;
};
}
