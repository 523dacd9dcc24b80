/*
 * Builds up and takes down one DTM's link with its frame and guards changes to its stored data.
 * Initialize takes over the managers, and until then the two getters throw; Terminate, which the
 * destructor also calls, ends the link but leaves the managers in place. The instances share one
 * count of running DTMs, which decides when the process-wide XML and language data are dropped.
 */
#include "Framework/Base/DTMBaseImpl.h"

#include "Framework/Base/OnlineStateObserver.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"

namespace
{
// The frame's schemas are shared by the DTMs of the process and go with the last of them.
std::atomic<int> dtmCount = 0;
}

CDTMBaseImpl::CDTMBaseImpl(IDTMBaseCallback& callback, Post post) : m_callback(callback), m_post(std::move(post)) {}

CDTMBaseImpl::~CDTMBaseImpl()
{
    Terminate();
}

void CDTMBaseImpl::Initialize(std::unique_ptr<IUIManager> uiManager, std::unique_ptr<CFunctionManager> functionManager,
                              Com::Ptr<CChannelDictionary> channels)
{
    m_channels = std::move(channels);
    m_uiManager = std::move(uiManager);
    m_functionManager = std::move(functionManager);
    m_status.SetUIManager(m_uiManager.get());
    m_onlineStateObserver = std::make_unique<COnlineStateObserver>(m_status.GetStateMachine().GetStateTracker(),
                                                                   m_frame, m_status, *m_uiManager);
    ++dtmCount;
    m_isRunning = true;
}

void CDTMBaseImpl::Terminate()
{
    // The exchange lets one call through per Initialize, so the destructor may follow an explicit
    // Terminate without lowering dtmCount twice. A DTM that was never initialized stops here,
    // before its null managers are used.
    if (!m_isRunning.exchange(false))
        return;
    m_uiManager->Terminate();
    m_persistence.ReturnLock();
    m_onlineStateObserver.reset();
    m_status.GetStateMachine().GetStateTracker().RemoveAllTriggers();
    m_frame.SetCommunication(nullptr);
    m_frame.SetContainer(nullptr);
    m_channels->Reset();
    if (m_containerServices.GetBorrowedCount() != 0)
    {
        GetLogger().Log(LogLevel::Warning, m_status.GetTag(), FormatSourceLocation(std::source_location::current()),
                        "Imbalance between GetDTMForSystemTag and ReleaseDTMForSystemTag detected!");
    }
    if (--dtmCount == 0)
    {
        GetXMLLoader().Reset();
        GetLanguageSupport().ForgetLanguage();
    }
}

IUIManager& CDTMBaseImpl::GetUIManager() const
{
    if (!m_uiManager)
        throw CBaseException(ErrorCode::NotInitialized);
    return *m_uiManager;
}

CFunctionManager& CDTMBaseImpl::GetFunctionManager() const
{
    if (!m_functionManager)
        throw CBaseException(ErrorCode::NotInitialized);
    return *m_functionManager;
}

bool CDTMBaseImpl::BeginChange()
{
    if (!m_persistence.Lock())
        return false;
    // An empty answer means no objection, and the lock then stays held until EndChange. On a
    // refusal it is given back here, so a caller that gets false must not call EndChange.
    if (m_persistence.AskToChange().empty())
        return true;
    m_persistence.Unlock();
    return false;
}
