#pragma once

#include "Framework/HART/SchemaVersion.h"
#include "Platform/Fdt/Communication.h"
#include "Platform/System/Thread.h"

#include <functional>
#include <string>

// Takes what the parent channel tells, on the events thread.
class ICommunicationEventsReceiver
{
public:
    // A parent before FDT 1.2.1 doesn't tell its version: 0.0.0.0.
    virtual void ConnectResponseReceived(const std::string& invokeId, const SchemaVersion& parentVersion,
                                         const std::string& response) = 0;
    virtual void ResponseReceived(const std::string& invokeId, const std::string& response) = 0;
    virtual void AbortReceived(const std::string& communicationReference) = 0;

protected:
    ~ICommunicationEventsReceiver() = default;
};

// The thread on which the parent channel's answers arrive, so that they come through whatever the DTM's other threads
// are doing. When this object has gone, the receiver is called no more, and the parent's late calls fail at once.
class CCommunicationEventsThread
{
public:
    // Raises ErrorCode::ThreadCreationFailed.
    explicit CCommunicationEventsThread(ICommunicationEventsReceiver& receiver);
    // Waits for what was posted. A caller that is an apartment serves its calls meanwhile.
    ~CCommunicationEventsThread();

    // For the parent channel, from any thread.
    const Com::Ptr<Fdt::IFdtCommunicationEvents>& Sink() const { return m_sink; }
    void Post(std::function<void()> task) { m_queue->Post(std::move(task)); }

private:
    Com::Ptr<Fdt::IFdtCommunicationEvents> m_sink;
    std::shared_ptr<System::TaskQueue> m_queue;
    System::Thread m_thread;
};
