/*
 * Checks that a call through a pointer fetched from the global interface table runs on the thread
 * whose apartment registered the object. Host starts such a thread, registers one object there and
 * serves its queue; a test then fetches a pointer by the host's cookie and calls through it. The
 * small classes note or return thread ids, so a test can compare where the code ran with where it
 * should have run. The last case ends the host's apartment while pointers to its object are still
 * held.
 */
#include "Platform/Com/Apartment.h"
#include "Platform/Com/InterfaceTable.h"
#include "Platform/Fdt/Dtm.h"
#include "Platform/System/Thread.h"

#include <doctest/doctest.h>
#include <optional>

TEST_SUITE_BEGIN("threads");

using namespace Com;
using namespace std::chrono_literals;
using Fdt::IFdtCommunication;
using Fdt::IFdtCommunicationEvents;
using Fdt::IFdtCommunicationEvents2;
using System::Event;
using System::TaskQueue;

namespace
{
// Notes where and on whose behalf it was called.
class CSink final : public Object<IFdtCommunicationEvents, IFdtCommunicationEvents2>
{
public:
    ~CSink() override { destroyedOn = System::CurrentThreadId(); }

    HRESULT OnAbort(BSTR) override { return E_NOTIMPL; }
    HRESULT OnConnectResponse(BSTR, BSTR) override { return E_NOTIMPL; }
    HRESULT OnDisconnectResponse(BSTR, BSTR) override { return E_NOTIMPL; }
    // Notes the physical and the logical thread separately, since a callback can arrive by way of
    // another thread and still belong to the caller's chain of calls.
    HRESULT OnTransactionResponse(BSTR, BSTR newResponse) override
    {
        response = ToText(newResponse);
        calledOn = System::CurrentThreadId();
        logicalThread = CurrentLogicalThreadId();
        return S_OK;
    }
    HRESULT OnConnectResponse2(BSTR, BSTR, BSTR) override { return S_OK; }

    std::string response;
    std::uint32_t calledOn = 0;
    Guid logicalThread;
    // Static, because a test reads it when the sink is already gone, and atomic, because the
    // owner's thread may write it while the test's thread runs. Tests set it to 0 before the
    // release they want to watch.
    static inline std::atomic<std::uint32_t> destroyedOn = 0;
};

// Answers a connect request during the request itself.
class CChannel final : public Object<IFdtCommunication>
{
public:
    // The error details are set on the host's thread, yet the first test takes them on its own, so
    // they have to travel back with the failed result.
    HRESULT Abort(BSTR) override
    {
        SetErrorInfo({"cannot abort", "Channel"});
        return E_FAIL;
    }
    // Calls back before it returns, so the caller's thread has to run the callback while its own
    // ConnectRequest is still open. The request comes back unchanged as the response.
    HRESULT ConnectRequest(IFdtCommunicationEvents* events, BSTR invokeId, BSTR, BSTR request,
                           VARIANT_BOOL* ok) override
    {
        *ok = VARIANT_TRUE;
        return events->OnTransactionResponse(invokeId, request);
    }
    HRESULT DisconnectRequest(BSTR, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT TransactionRequest(BSTR, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetSupportedProtocols(BSTR* protocols) override { return Return(protocols, "HART"); }
    HRESULT SequenceBegin(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SequenceStart(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SequenceEnd(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
};

class CChild final : public Object<Fdt::IDtmParameter>
{
public:
    // Returns the id of the thread that runs the call, which lets the caller tell a direct call
    // from one carried to the owner.
    HRESULT GetParameters(BSTR, BSTR* parameters) override
    {
        return Return(parameters, std::to_string(System::CurrentThreadId()));
    }
    HRESULT SetParameters(BSTR, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
};

class CTopology final : public Object<Fdt::IFdtTopology>
{
public:
    HRESULT CreateChild(BSTR, BSTR, BSTR*) override { return E_NOTIMPL; }
    HRESULT DeleteChild(BSTR, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetChildNodes(BSTR, BSTR, BSTR*) override { return E_NOTIMPL; }
    // The child is made on the host's thread and handed out without being registered in the table.
    // Detach passes its reference on to the caller.
    HRESULT GetDtmForSystemTag(BSTR, IUnknown** dtm) override
    {
        *dtm = Make<CChild>().Detach();
        return S_OK;
    }
    HRESULT ReleaseDtmForSystemTag(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
};

template <class Interface>
Ptr<Interface> Fetch(std::uint32_t cookie)
{
    void* result = nullptr;
    // Check throws on a failure, so Adopt sees a pointer only after success and takes over its
    // reference without adding one.
    Check(GetInterfaceFromGlobal(cookie, Interface::Iid, &result));
    return Ptr<Interface>::Adopt(static_cast<Interface*>(result));
}

// A thread with an apartment that offers one object and serves calls until it is stopped.
template <class Class, class Interface>
class Host
{
public:
    // The lambda fills in the queue and the cookie on the new thread. The constructor waits for
    // the event set after both, so Cookie() and Queue() can be used as soon as the host exists.
    Host()
        : m_thread([this] {
              const Apartment apartment;
              m_queue = TaskQueue::OfThisThread();
              // The temporary pointers end with this statement; from then on the registration
              // keeps the object alive.
              Check(RegisterInterfaceInGlobal(Make<Class>().template As<Interface>().Get(), Interface::Iid, &m_cookie));
              m_started.Set();
              m_queue->Run();
          })
    {
        Wait(m_started);
    }
    ~Host() { Stop(); }

    std::uint32_t Cookie() const { return m_cookie; }
    std::uint32_t ThreadId() const { return m_thread.Id(); }
    TaskQueue& Queue() { return *m_queue; }
    // Quit lets Run return, Join waits until the thread has also left its apartment, and the
    // cookie is revoked last. The destructor runs this again after a test has called it, so the
    // three steps must bear repeating.
    void Stop()
    {
        m_queue->Quit();
        m_thread.Join();
        RevokeInterfaceFromGlobal(m_cookie);
    }

private:
    Event m_started;
    std::shared_ptr<TaskQueue> m_queue;
    std::uint32_t m_cookie = 0;
    // Must stay the last member: the thread starts during its construction and uses the members
    // above, which have to be constructed by then.
    System::Thread m_thread;
};
}

TEST_CASE("a call runs in the object's apartment while the caller serves the call back")
{
    const Apartment apartment;
    Host<CChannel, IFdtCommunication> host;
    const auto channel = Fetch<IFdtCommunication>(host.Cookie());
    const auto sink = Make<CSink>();
    VARIANT_BOOL ok = VARIANT_FALSE;
    CHECK(channel->ConnectRequest(sink.Get(), nullptr, nullptr, Bstr("answer").Get(), &ok) == S_OK);
    CHECK(ok == VARIANT_TRUE);
    CHECK(sink->response == "answer");
    CHECK(sink->calledOn == System::CurrentThreadId());
    // The callback came by way of the host's thread, but it carries the logical id of the call
    // that caused it.
    CHECK(sink->logicalThread == CurrentLogicalThreadId());

    Bstr protocols;
    CHECK(channel->GetSupportedProtocols(protocols.Receive()) == S_OK);
    CHECK(protocols.Text() == "HART");
    CHECK(channel->Abort(nullptr) == E_FAIL);
    CHECK(TakeErrorInfo() == ErrorInfo{"cannot abort", "Channel"});
}

TEST_CASE("a proxy answers for its object's other interfaces, and gives the object back on its own thread")
{
    // Optional, so that the host can be ended before the final checks. Its thread id is copied
    // first for the same reason.
    std::optional<Host<CSink, IFdtCommunicationEvents>> host(std::in_place);
    const std::uint32_t owner = host->ThreadId();
    auto events = Fetch<IFdtCommunicationEvents>(host->Cookie());
    auto events2 = events.As<IFdtCommunicationEvents2>();
    REQUIRE(events2);
    CHECK(events2->OnConnectResponse2(nullptr, nullptr, nullptr) == S_OK);
    CHECK_FALSE(events.As<IFdtCommunication>());
    // COM identity: asking for IUnknown has to give the same pointer whichever interface is asked.
    CHECK(events.As<IUnknown>() == events2.As<IUnknown>());

    CSink::destroyedOn = 0;
    // The registration and both pointers are given up on this thread, yet the sink must die on its
    // owner's. Resetting the host joins that thread, so the result is settled before it is
    // compared.
    RevokeInterfaceFromGlobal(host->Cookie());
    events2.Reset();
    events.Reset();
    host.reset();
    CHECK(CSink::destroyedOn == owner);
    void* result = nullptr;
    CHECK(Failed(GetInterfaceFromGlobal(0, IUnknown::Iid, &result)));
}

TEST_CASE("an object handed out by another apartment is called there")
{
    Host<CTopology, Fdt::IFdtTopology> host;
    Ptr<IUnknown> dtm;
    // This pointer comes out of a call and not out of the table, and must still lead back to the
    // host's thread.
    CHECK(Fetch<Fdt::IFdtTopology>(host.Cookie())->GetDtmForSystemTag(nullptr, dtm.Receive()) == S_OK);
    Bstr thread;
    CHECK(dtm.As<Fdt::IDtmParameter>()->GetParameters(nullptr, thread.Receive()) == S_OK);
    CHECK(thread.Text() == std::to_string(host.ThreadId()));
}

TEST_CASE("a call to an ended apartment fails at once, also one that waits already")
{
    Host<CSink, IFdtCommunicationEvents> host;
    const auto events = Fetch<IFdtCommunicationEvents>(host.Cookie());
    Event busy;
    Event release;
    // Holds the host's thread until release is set, so that a call made meanwhile has to wait.
    host.Queue().Post([&] {
        busy.Set();
        Wait(release);
    });
    // Quit comes before the wait for busy, so the test also relies on the queue still running a
    // task posted earlier.
    host.Queue().Quit();
    Wait(busy);
    HRESULT waiting = S_OK;
    CSink::destroyedOn = 0;
    const System::Thread caller([&] { waiting = events->OnTransactionResponse(nullptr, nullptr); });
    // The join has to time out, which shows that the call is pending. After the release it must
    // end with an error instead of hanging, and the result is read once the caller has been
    // joined.
    CHECK_FALSE(caller.Join(20ms));
    release.Set();
    CHECK(caller.Join(10s));
    CHECK(waiting == RPC_E_DISCONNECTED);

    host.Stop();
    // Stop revokes the cookie after the join, so the sink can have died on its own thread only
    // while the apartment ended, although events was still held.
    CHECK(CSink::destroyedOn == host.ThreadId());
    CHECK(events->OnTransactionResponse(nullptr, nullptr) == RPC_E_DISCONNECTED);
}
