#pragma once

#include "Platform/Xml/Xml.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/EditModel/CoreAccess.h"

#include <QPointer>
#include <QWidget>

class IUIController;

// Shows the pages of a device method, or of an edit action of the core, in a view of their own and brings the answers
// back. Until it has ended the user can do nothing else.
class CMethodProxy : private IUIEventCallback
{
public:
    CMethodProxy(IUIController& controller, const CCoreAccess& core) : m_controller(controller), m_core(core) {}

    void StartMethod(const std::string& name);
    // The core has begun an edit action by itself.
    void EnterEditActionMode();
    void AbortMethod();
    // Until the core tells the end, also after an abort.
    bool IsRunning() const { return m_running != Running::Nothing; }
    bool IsAborted() const { return m_isAborted; }
    // A page is on show and waits for its answer.
    bool AcceptsInput() const { return m_acceptsInput; }

    // Both are true when it concerned a method and is done with.
    bool OnNotification(std::int32_t notificationId, const std::string& text);
    bool DispatchEvent(CUIEventBase& event);
    // The page cannot be confirmed while one of its values is invalid.
    void EnableOkButton(bool enable);

private:
    enum class Running
    {
        Nothing,
        Method,
        EditAction
    };

    void Enter(Running running);
    void Leave();
    void ShowPage(const std::string& text);
    bool Answer(const std::string& button);
    bool SetResponseValue(const CValueSetEvent& event, const std::string& value);

    bool OnActionEvent(CActionEvent& event) override;
    bool OnViewActivatedEvent(CViewActivatedEvent& event) override;
    bool OnViewRequestEvent(CViewRequestEvent&) override { return false; }
    bool OnBitEnumSetEvent(CBitEnumSetEvent& event) override;
    bool OnComboBoxSetEvent(CComboBoxSetEvent& event) override;
    bool OnTextDataSetEvent(CTextDataSetEvent& event) override;
    bool OnGenericSetEvent(CGenericSetEvent& event) override;
    bool OnOptionSetEvent(COptionSetEvent& event) override;

    IUIController& m_controller;
    const CCoreAccess& m_core;
    Running m_running = Running::Nothing;
    bool m_isAborted = false;
    bool m_acceptsInput = false;
    std::uint32_t m_previousView = 0;
    QPointer<QWidget> m_previousFocus;
    Xml::Document m_page;
};
