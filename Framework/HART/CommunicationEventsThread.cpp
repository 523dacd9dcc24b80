/*
 * Runs a thread with a task queue and gives the parent channel a COM sink whose calls arrive
 * there. The sink turns the BSTR arguments into text and passes them to the receiver. Posted tasks
 * run on the same thread as these calls. The constructor returns only when sink and queue exist,
 * and the destructor ends the queue and joins the thread.
 */
#include "Framework/HART/CommunicationEventsThread.h"

#include "Framework/HART/ConnectionXml.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Threading/ThreadRunner.h"
#include "Platform/Com/Proxy.h"

namespace
{
using Com::BSTR;
using Com::HRESULT;
using Com::ToText;

// Whatever fails here is the DTM's matter: the parent channel gets no failures.
class CCommunicationEventsProxy final : public Com::Object<Fdt::IFdtCommunicationEvents, Fdt::IFdtCommunicationEvents2>
{
public:
    explicit CCommunicationEventsProxy(ICommunicationEventsReceiver& receiver) : m_receiver(receiver) {}

    HRESULT OnAbort(BSTR communicationReference) override
    {
        return Tell([&] { m_receiver.AbortReceived(ToText(communicationReference)); });
    }
    HRESULT OnConnectResponse(BSTR invokeId, BSTR response) override
    {
        return Tell([&] { m_receiver.ConnectResponseReceived(ToText(invokeId), {}, ToText(response)); });
    }
    HRESULT OnDisconnectResponse(BSTR invokeId, BSTR response) override
    {
        return Tell([&] { m_receiver.ResponseReceived(ToText(invokeId), ToText(response)); });
    }
    HRESULT OnTransactionResponse(BSTR invokeId, BSTR response) override
    {
        return Tell([&] { m_receiver.ResponseReceived(ToText(invokeId), ToText(response)); });
    }
    HRESULT OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) override
    {
        return Tell([&] {
            m_receiver.ConnectResponseReceived(ToText(invokeId), ReadParentVersion(ToText(parentInformation)),
                                               ToText(response));
        });
    }

private:
    // The BSTR conversions are part of the event, so their exceptions are caught and logged here
    // too.
    template <class Event>
    static HRESULT Tell(Event event)
    {
        try
        {
            event();
        }
        catch (...)
        {
            LogCurrentException();
        }
        return Com::S_OK;
    }

    ICommunicationEventsReceiver& m_receiver;
};
}

CCommunicationEventsThread::CCommunicationEventsThread(ICommunicationEventsReceiver& receiver)
{
    System::Event started;
    m_thread = RunThread([this, &receiver, &started] {
        const auto sink = Com::Make<CCommunicationEventsProxy>(receiver);
        m_sink = Com::ForOtherThreads<Fdt::IFdtCommunicationEvents>(sink.Get());
        const auto queue = m_queue = System::TaskQueue::OfThisThread();
        // Set only after sink and queue are stored, because the constructor then goes on and reads
        // the queue.
        started.Set();
        queue->Run();
    });
    // A thread that fails before it has started ends.
    System::WaitAny({&started, &m_thread.End()});
    // An exception before the assignment in the thread leaves the queue null.
    if (!m_queue)
        throw CBaseException(ErrorCode::ThreadCreationFailed);
}

CCommunicationEventsThread::~CCommunicationEventsThread()
{
    m_queue->Quit();
    // Serving calls here lets the events thread finish a call into this apartment, instead of both
    // waiting for each other.
    m_thread.Join(System::forever, System::Serve::Calls);
}
