/*
 * Starts and ends the use of the device connection, in step with the frame giving and taking the
 * communication. Begin sets up the provider and queues a first request on the worker. An end goes
 * either through PrepareToRelease, whose thread runs Shutdown and then signals the frame, or
 * straight through Release, Close or EndWork. These paths share m_end, the gate pass that marks
 * the end as begun: BeginEnd takes it once, and Release gives it back so that a later Begin finds
 * the gate open.
 */
#include "Framework/Core/Communication.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Threading/ProgressTicker.h"

// The callbacks are handed over while this object is still being built; m_worker is declared last,
// so what Hurry uses exists by then.
CCommunication::CCommunication(CDTMCoreImpl& dtm)
    : m_dtm(dtm), m_worker({.accepts = [&dtm] { return dtm.GetGate().Accepts(CGate::Use::Request); },
                            .hurry = [this] { Hurry(); },
                            .onNoThread = [&dtm] { dtm.TellCurrentException(); }})
{
}

void CCommunication::Hurry()
{
    if (CHARTDeviceModel* const device = m_dtm.FindDevice(); device && device->GetOperations().IsMethodRunning())
        device->GetOperations().CancelMethod();
    m_provider.Hurry();
}

void CCommunication::EndRequests(std::function<void()> last)
{
    // Hurry comes first, so that a request still waiting for the device doesn't hold up the
    // closing of the worker.
    m_provider.HurryFromNowOn();
    m_worker.Close(std::move(last));
    if (m_dtm.FindDevice())
        m_dtm.GetSingleValues().DropHeld();
}

bool CCommunication::Begin(bool dispatchWhileWaiting)
{
    m_dtm.GetSession().Reset();
    m_dtm.Device().GetOnlineConsistencyService().Disable();
    m_provider.Initialize(m_dtm.GetStatus(), m_dtm.GetFrameInterfaces());
    m_provider.SetDispatchMessagesOnWait(dispatchWhileWaiting);
    m_access.SetCommunicationProvider(&m_provider);
    m_dtm.GetTagAndAddress().UpdateConnectionParameters();
    // The worker sends most of the requests: it keeps the parent channel at hand.
    return m_worker.Push(CRequestWorker::Place::Front,
                         {.run = [this](const std::stop_token&) { m_provider.StartOptimization(); }});
}

bool CCommunication::PrepareToRelease()
{
    // An end already under way skips this test: a repeated call is not refused but goes on to
    // BeginEnd.
    if (CHARTDeviceModel* const device = m_dtm.FindDevice();
        device && !m_dtm.GetGate().IsUnderWay(CGate::Use::CommunicationEnd) && !device->GetOperations().IsIdle())
    {
        m_dtm.GetNotification().SignalError(GetLanguageText("METHOD_CANNOT_CANCEL"));
        return false;
    }
    // The DTM lasts until it is over, and ends on the frame's thread.
    auto shutDown = [self = Com::Ptr<CDTMBase>(&m_dtm), this]() mutable {
        Shutdown();
        m_hasShutDown = true;
        SignalPrepared();
        m_dtm.Post([last = std::move(self)] {});
    };
    if (!BeginEnd())
    {
        // Who asks again hears of it again, when it is over.
        if (m_hasShutDown)
            SignalPrepared();
        return true;
    }
    try
    {
        // Passed without a move, since the catch below still calls it when no thread can be had.
        const System::Thread shutdown = RunThread(shutDown);
        const std::scoped_lock lock(m_lock);
        m_shutdown = shutdown;
    }
    catch (const CBaseException&)
    {
        // No thread is left: the frame has to wait.
        if (!m_dtm.CanWaitForThreads())
        {
            // Without this the next call would take the end for begun and wait for a shutdown that
            // nobody runs.
            GiveBack();
            throw;
        }
        shutDown();
    }
    return true;
}

// False when the end has begun already.
bool CCommunication::BeginEnd()
{
    const std::scoped_lock lock(m_lock);
    if (m_end)
        return false;
    m_end = m_dtm.GetGate().Begin(CGate::Use::CommunicationEnd);
    return true;
}

void CCommunication::GiveBack()
{
    const std::scoped_lock lock(m_lock);
    m_end.reset();
}

// The frame may release the communication within this call, and that waits for the end of the shutdown.
void CCommunication::SignalPrepared()
{
    m_dtm.Post([this] { m_dtm.GetNotification().SignalPreparedToReleaseCommunication(); });
}

void CCommunication::AwaitShutdown()
{
    // Joined through a copy and outside the lock: the wait serves incoming calls, and one that
    // reaches BeginEnd on this thread would block on m_lock.
    System::Thread shutdown;
    {
        const std::scoped_lock lock(m_lock);
        shutdown = m_shutdown;
    }
    shutdown.Join(System::forever, System::Serve::Everything);
}

// Lets no exception out, so that the caller still sets m_hasShutDown and signals the frame after a
// failure.
void CCommunication::Shutdown()
try
{
    CProgressTicker progress([this](const std::string& title, std::uint16_t percent, bool show) {
        m_dtm.GetNotification().SignalProgress(title, percent, show);
    });
    progress.RunProgress(System::Milliseconds(500), 10, GetLanguageText("DTMCOREIMPL_SHUTDOWN_THREAD"));
    EndRequests([this] {
        m_access.Close();
        m_provider.StopOptimization();
    });
    m_provider.Uninitialize();
}
catch (...)
{
    LogCurrentException(m_dtm.GetTagAndAddress().GetTag());
}

void CCommunication::Release()
{
    // Without a finished shutdown the lines below have to wait for threads.
    if (!m_hasShutDown && !m_dtm.CanWaitForThreads())
        throw CBaseException(ErrorCode::Busy);
    AwaitShutdown();
    EndWork();
    m_hasShutDown = false;
    GiveBack(); // printing needs no device
}

void CCommunication::Close()
{
    AwaitShutdown();
    BeginEnd();
    EndRequests();
}

void CCommunication::EndWork()
{
    BeginEnd();
    EndRequests();
    m_provider.Uninitialize();
}
