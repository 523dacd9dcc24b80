#pragma once

#include "Framework/Base/Gate.h"
#include "Framework/Core/RequestWorker.h"
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"
#include "Platform/System/Thread.h"

#include <atomic>
#include <functional>
#include <mutex>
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

    // When the frame has given the communication.
    bool Begin(bool dispatchWhileWaiting);
    // Ends it while the frame's thread goes on; the frame is told when that is done. False while a method runs.
    bool PrepareToRelease();
    void Release();
    // The DTM itself is to go: nothing is accepted any more.
    void Close();
    // At once, before anything goes that requests use.
    void EndWork();

    // Cancels the running method, if there is one, and lets no lost answer delay that.
    void Hurry();

private:
    // When none are accepted any more; carries out a last one, if given.
    void EndRequests(std::function<void()> last = {});
    void Shutdown();
    void SignalPrepared();
    void AwaitShutdown();
    bool BeginEnd();
    void GiveBack();

    CDTMCoreImpl& m_dtm;
    CHartAccessSynchron m_access;
    CCommunicationProvider m_provider;
    std::mutex m_lock; // of these two
    CGate::Pass m_end; // from its announcement until the frame has the communication back
    System::Thread m_shutdown;
    std::atomic<bool> m_hasShutDown = false;
    // Uses all the others.
    CRequestWorker m_worker;
};
