#include "Framework/Core/Communication.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Threading/ProgressTicker.h"
#include "Platform/Com/Apartment.h"

CCommunication::CCommunication(CDTMCoreImpl& dtm) : m_dtm(dtm), m_worker([&dtm] { dtm.TellCurrentException(); }) {}

void CCommunication::AcceptRequests()
{
    if (CHARTDeviceModel* const device = m_dtm.FindDevice())
        device->GetOperations().Open();
    m_worker.Open();
}

void CCommunication::EndRequests(std::function<void()> last)
{
    if (CHARTDeviceModel* const device = m_dtm.FindDevice())
        device->GetOperations().Close();
    m_worker.Close(std::move(last));
}

bool CCommunication::Begin(bool dispatchWhileWaiting)
{
    AwaitShutdown();
    m_hasShutDown = false;
    m_dtm.GetSession().Reset();
    m_dtm.Device().GetOnlineConsistencyService().Disable();
    m_provider.Initialize(m_dtm.GetStatus(), m_dtm.GetFrameInterfaces());
    m_provider.SetDispatchMessagesOnWait(dispatchWhileWaiting);
    m_access.SetCommunicationProvider(&m_provider);
    m_dtm.GetTagAndAddress().UpdateConnectionParameters();
    AcceptRequests();
    // The worker sends most of the requests: it keeps the parent channel at hand.
    return m_worker.Push(CRequestWorker::Place::Front,
                         {.run = [this](const std::stop_token&) { m_provider.StartOptimization(); }});
}

bool CCommunication::PrepareToRelease()
{
    if (CHARTDeviceModel* const device = m_dtm.FindDevice(); device && !device->GetOperations().IsIdle())
    {
        m_dtm.GetNotification().SignalError(GetLanguageText("METHOD_CANNOT_CANCEL"));
        return false;
    }
    // A thread that has done its work says so once; who asks again gets another answer.
    if (m_hasShutDown.exchange(false))
        AwaitShutdown();
    if (!m_shutdown.Join(System::Milliseconds(0)))
        return true;
    // The DTM lasts until it is over, and ends on the frame's thread.
    auto shutDown = [self = Com::Ptr<CDTMBase>(&m_dtm), this]() mutable {
        Shutdown();
        m_hasShutDown = true;
        // The frame may release the communication within this call, and that waits for the end of this thread.
        m_dtm.Post([this, last = std::move(self)] { m_dtm.GetNotification().SignalPreparedToReleaseCommunication(); });
    };
    try
    {
        m_shutdown = RunThread(shutDown);
    }
    catch (const CBaseException&)
    {
        shutDown(); // no thread is left: the frame has to wait
    }
    return true;
}

void CCommunication::Shutdown()
try
{
    CProgressTicker progress([this](const std::string& title, std::uint16_t percent, bool show) {
        m_dtm.GetNotification().SignalProgress(title, percent, show);
    });
    progress.RunProgress(System::Milliseconds(500), 10, GetLanguageText("DTMCOREIMPL_SHUTDOWN_THREAD"));
    EndRequests([this] {
        CloseConnection();
        m_provider.StopOptimization();
    });
    m_provider.Uninitialize();
}
catch (...)
{
    LogCurrentException(m_dtm.GetTagAndAddress().GetTag());
}

void CCommunication::CloseConnection()
{
    try
    {
        if (m_access.IsConnected())
            m_access.Disconnect();
    }
    catch (...)
    {
        LogCurrentException(m_dtm.GetTagAndAddress().GetTag());
        m_access.Abort();
    }
}

void CCommunication::Release()
{
    // The caller may be one of the threads that are to end.
    if (Com::IsServingCall() && !m_hasShutDown)
        throw CBaseException(ErrorCode::Busy);
    AwaitShutdown();
    EndWork();
    AcceptRequests(); // printing needs no device
}

void CCommunication::Close()
{
    AwaitShutdown();
    EndRequests();
}

void CCommunication::EndWork()
{
    EndRequests();
    m_provider.Uninitialize();
}
