#pragma once

#include "Framework/Core/RequestWorker.h"
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"
#include "Platform/System/Thread.h"

#include <atomic>
#include <functional>
#include <string>

class CDTMCoreImpl;

// The way to the device and the worker that uses it, which begin and end as the frame gives and takes the
// communication.
class CCommunication
{
public:
    explicit CCommunication(CDTMCoreImpl& dtm);

    CHartAccessSynchron& GetAccess() { return m_access; }
    CRequestWorker& GetWorker() { return m_worker; }
    // Another one each time; empty while there is none.
    std::string GetConnection() const { return m_provider.GetCommunicationReference(); }
    // On the worker.
    void CloseConnection();

    // When the frame has given the communication.
    bool Begin(bool dispatchWhileWaiting);
    // Ends it while the frame's thread goes on; the frame is told when that is done. False while a method runs.
    bool PrepareToRelease();
    void Release();
    // The DTM itself is to go: nothing is accepted any more.
    void Close();
    // At once, before anything goes that requests use.
    void EndWork();

private:
    void AcceptRequests();
    // Carries out a last request, if given.
    void EndRequests(std::function<void()> last = {});
    void Shutdown();
    void AwaitShutdown() { m_shutdown.Join(System::forever, System::Serve::Everything); }

    CDTMCoreImpl& m_dtm;
    CHartAccessSynchron m_access;
    CCommunicationProvider m_provider;
    System::Thread m_shutdown;
    std::atomic<bool> m_hasShutDown = false;
    // Uses all the others.
    CRequestWorker m_worker;
};
