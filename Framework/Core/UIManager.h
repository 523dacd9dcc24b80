#pragma once

#include "Framework/Context/IUIManager.h"
#include "Infrastructure/Threading/GlobalPointer.h"
#include "Infrastructure/Threading/WorkerQueue.h"
#include "Platform/Fdt/Controls.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

class IContainerServices;
class IDTMNotification;

// Brings notifications to the open controls on a thread of its own, one at a time and in the order sent. The thread
// begins with the first control.
class CUIManager final : public IUIManager
{
public:
    CUIManager(IContainerServices& frame, IDTMNotification& notification) : m_frame(frame), m_notification(notification)
    {
    }
    ~CUIManager() override { Terminate(); }

    void NotifyAll(Fdt::Notification notification, const std::string& text) override;
    void NotifyControl(const std::string& uiId, Fdt::Notification notification, const std::string& text) override;
    void RegisterControl(const std::string& uiId, const std::string& systemTag,
                         const Com::Ptr<Com::IUnknown>& control) override;
    bool UnregisterControl(const std::string& systemTag) override;
    bool HasRegisteredControls() const override;
    // Answers at once: the control may ask for it within a call of its own.
    bool CloseActiveXRequest(const std::string& systemTag) override;
    void Terminate() override;

    // Whether the user interface is shown, for this function if the control registered for one function only.
    bool IsControlOpen(const std::string& uiId, std::int32_t functionId) const;

private:
    struct Control
    {
        const std::string uiId;
        const std::string systemTag;
        CGlobalPointer<Fdt::IUpdateUI> updateUI;
    };
    struct Message
    {
        std::shared_ptr<const Control> control;
        Fdt::Notification notification;
        std::string text;
    };
    using Controls = std::vector<std::shared_ptr<Control>>;

    static void Deliver(const Message& message);
    static bool Matches(const Control& control, const std::string& uiId, std::int32_t functionId);
    std::shared_ptr<Control> TakeControl(const std::string& systemTag);
    void CloseAll();

    IContainerServices& m_frame;
    IDTMNotification& m_notification;
    // Before the queue's own.
    mutable std::mutex m_lock;
    Controls m_controls;
    bool m_isTerminating = false;
    Threading::CWorkerQueue<Message> m_messages;
};
