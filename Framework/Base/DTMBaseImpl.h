#pragma once

#include "DeviceModel/Documents/UserInfo.h"
#include "Framework/Base/ChannelDictionary.h"
#include "Framework/Base/ContainerServices.h"
#include "Framework/Base/DTMNotification.h"
#include "Framework/Base/DTMStatus.h"
#include "Framework/Base/FrameAccess.h"
#include "Framework/Base/FunctionManager.h"
#include "Framework/Base/IDTMBaseCallback.h"
#include "Framework/Base/PersistenceManager.h"
#include "Framework/Channel/ChannelHandlers.h"
#include "Framework/Context/IUIManager.h"
#include "Framework/Documents/DeviceType.h"
#include "Framework/Documents/LinkedDTMList.h"

#include <atomic>
#include <functional>
#include <memory>

class COnlineStateObserver;

// The DTM's services towards its frame, and what the frame has told it. They last as long as the DTM: after `Terminate`
// they still answer, but there is no frame any more.
class CDTMBaseImpl final : private IChannelOwner
{
public:
    // Runs a task later on the DTM's own thread; false when that has ended.
    using Post = std::function<bool(std::function<void()>)>;

    CDTMBaseImpl(IDTMBaseCallback& callback, Post post);
    ~CDTMBaseImpl() override;
    CDTMBaseImpl(const CDTMBaseImpl&) = delete;
    CDTMBaseImpl& operator=(const CDTMBaseImpl&) = delete;

    void Initialize(std::unique_ptr<IUIManager> uiManager, std::unique_ptr<CFunctionManager> functionManager,
                    Com::Ptr<CChannelDictionary> channels);
    // Ends all connections with the frame.
    void Terminate();

    IDTMBaseCallback& GetCallback() { return m_callback; }
    const Post& GetPost() const { return m_post; }
    CDTMStatus& Status() { return m_status; }
    const CDTMStatus& Status() const { return m_status; }
    CDTMNotification& Notification() { return m_notification; }
    CFrameAccess& Frame() { return m_frame; }
    const CFrameAccess& Frame() const { return m_frame; }
    CPersistenceManager& Persistence() { return m_persistence; }
    const CPersistenceManager& Persistence() const { return m_persistence; }
    CContainerServices& GetContainerServices() override { return m_containerServices; }
    // These raise ErrorCode::NotInitialized before `Initialize`.
    IUIManager& GetUIManager() const;
    CFunctionManager& GetFunctionManager() const;

    // Empty until the frame, or a stored data set, has named it.
    CDeviceType& DeviceType() { return m_deviceType; }
    const CDeviceType& DeviceType() const { return m_deviceType; }
    CUserInfo& UserInfo() { return m_userInfo; }
    const CUserInfo& UserInfo() const { return m_userInfo; }
    CChannelDictionary& Channels() { return *m_channels; }
    CLinkedDTMList& LinkedDTMs() { return m_linkedDTMs; }
    // For the channels that the DTM makes.
    std::weak_ptr<IChannelOwner> AsChannelOwner() const { return m_channelOwner; }
    // What the frame still has of them refuses all from now on.
    void EndChannels() { m_channelOwner.reset(); }

private:
    const IDTMStatus& GetStatus() const override { return m_status; }
    CRepository& GetRepository() override { return m_persistence.GetRepository(); }
    bool BeginChange() override;
    void EndChange() override { m_persistence.Unlock(); }
    void PublishChange() override { m_persistence.Publish(); }
    void SignalError(const std::string& message) override { m_notification.SignalError(message); }

    IDTMBaseCallback& m_callback;
    const Post m_post;
    CFrameAccess m_frame;
    CDTMNotification m_notification{*this};
    CDTMStatus m_status{m_callback, m_notification};
    CContainerServices m_containerServices{*this};
    CLinkedDTMList m_linkedDTMs{m_containerServices};
    CPersistenceManager m_persistence{*this};
    CDeviceType m_deviceType;
    CUserInfo m_userInfo;
    Com::Ptr<CChannelDictionary> m_channels;
    std::unique_ptr<IUIManager> m_uiManager;
    std::unique_ptr<CFunctionManager> m_functionManager;
    std::unique_ptr<COnlineStateObserver> m_onlineStateObserver;
    std::atomic<bool> m_isRunning = false;
    std::shared_ptr<IChannelOwner> m_channelOwner{static_cast<IChannelOwner*>(this),
                                                  [](IChannelOwner*) {}}; // owns nothing
};
