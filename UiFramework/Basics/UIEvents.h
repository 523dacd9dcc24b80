#pragma once

#include "UiFramework/Basics/Choices.h"

#include <cstdint>
#include <string>
#include <utility>

class IUIEventCallback;

// What the user did, on its way from a control, an area or a view to the edit model. It lives on the raiser's stack for
// one `IUIController::DispatchEvent`; whoever receives it keeps no reference.
class CUIEventBase
{
public:
    virtual ~CUIEventBase() = default;

    // Calls the one operation of the callback that takes this kind of event.
    virtual bool Accept(IUIEventCallback& callback) = 0;

    // For the receiver that refuses a value; the raiser shows the text beside it.
    void Reject(std::string text)
    {
        m_rejected = true;
        m_rejectionText = std::move(text);
    }
    bool IsRejected() const { return m_rejected; }
    const std::string& GetRejectionText() const { return m_rejectionText; }

protected:
    CUIEventBase() = default;
    CUIEventBase(const CUIEventBase&) = default;
    CUIEventBase& operator=(const CUIEventBase&) = default;

private:
    bool m_rejected = false;
    std::string m_rejectionText;
};

// A control as the events name it. The tag is the parameter id, in decimal, or a name on a method page.
struct EventSource
{
    std::uint32_t viewId = 0;
    std::uint32_t controlId = 0;
    std::string tag;
    // The value goes straight to the instance data set.
    bool instanceDataSet = false;
    // The user has given up an entry that was refused: the value is the one before it.
    bool isTakenBack = false;
};

// The user changed the value of a control.
class CValueSetEvent : public CUIEventBase
{
public:
    std::uint32_t GetSenderId() const { return m_source.viewId; }
    std::uint32_t GetControlId() const { return m_source.controlId; }
    const std::string& GetTag() const { return m_source.tag; }
    bool IsInstanceDataSet() const { return m_source.instanceDataSet; }
    bool IsTakenBack() const { return m_source.isTakenBack; }

protected:
    explicit CValueSetEvent(EventSource source) : m_source(std::move(source)) {}

private:
    EventSource m_source;
};

// A text or a number was entered; `valid` is the control's own check.
class CTextDataSetEvent final : public CValueSetEvent
{
public:
    CTextDataSetEvent(EventSource source, std::string value, bool valid)
        : CValueSetEvent(std::move(source)), m_value(std::move(value)), m_valid(valid)
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    const std::string& GetValue() const { return m_value; }
    bool IsValid() const { return m_valid; }

private:
    std::string m_value;
    bool m_valid;
};

// A date was entered.
class CGenericSetEvent final : public CValueSetEvent
{
public:
    CGenericSetEvent(EventSource source, std::string value, bool valid)
        : CValueSetEvent(std::move(source)), m_value(std::move(value)), m_valid(valid)
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    const std::string& GetValue() const { return m_value; }
    bool IsValid() const { return m_valid; }

private:
    std::string m_value;
    bool m_valid;
};

// A bit was set or cleared; the value is the whole new mask.
class CBitEnumSetEvent final : public CValueSetEvent
{
public:
    CBitEnumSetEvent(EventSource source, std::uint32_t value, bool valid)
        : CValueSetEvent(std::move(source)), m_value(value), m_valid(valid)
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    std::uint32_t GetValue() const { return m_value; }
    bool IsValid() const { return m_valid; }

private:
    std::uint32_t m_value;
    bool m_valid;
};

// Another entry of a combo box was chosen.
class CComboBoxSetEvent final : public CValueSetEvent
{
public:
    CComboBoxSetEvent(EventSource source, CChoice choice)
        : CValueSetEvent(std::move(source)), m_choice(std::move(choice))
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    const CChoice& GetChoice() const { return m_choice; }

private:
    CChoice m_choice;
};

// Another option button was chosen.
class COptionSetEvent final : public CValueSetEvent
{
public:
    COptionSetEvent(EventSource source, CChoice choice) : CValueSetEvent(std::move(source)), m_choice(std::move(choice))
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    const CChoice& GetChoice() const { return m_choice; }

private:
    CChoice m_choice;
};

// What a button did: a check button now stands checked or unchecked, any other was pressed.
enum class ButtonState
{
    Checked,
    Unchecked,
    Pressed
};

// A button of the action area, the toolbar or a view was pressed. The text is the tag of a view's button.
class CActionEvent final : public CUIEventBase
{
public:
    explicit CActionEvent(std::int32_t actionId, std::string text = {}, ButtonState state = ButtonState::Pressed)
        : m_actionId(actionId), m_text(std::move(text)), m_state(state)
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    std::int32_t GetActionId() const { return m_actionId; }
    const std::string& GetText() const { return m_text; }
    ButtonState GetState() const { return m_state; }

private:
    std::int32_t m_actionId;
    std::string m_text;
    ButtonState m_state;
};

// A view is to be shown that does not exist yet; the receiver loads its layout.
class CViewRequestEvent final : public CUIEventBase
{
public:
    explicit CViewRequestEvent(std::uint32_t viewId) : m_viewId(viewId) {}

    bool Accept(IUIEventCallback& callback) override;
    std::uint32_t GetViewId() const { return m_viewId; }

private:
    std::uint32_t m_viewId;
};

// A view, or another page of a tabbed view, is now on show; it is to be filled. The id is that of the whole view.
class CViewActivatedEvent final : public CUIEventBase
{
public:
    explicit CViewActivatedEvent(std::uint32_t viewId) : m_viewId(viewId) {}

    bool Accept(IUIEventCallback& callback) override;
    std::uint32_t GetViewId() const { return m_viewId; }

private:
    std::uint32_t m_viewId;
};

// A pane of the status area was clicked, while it showed this state.
class CStatusAreaEvent final : public CUIEventBase
{
public:
    CStatusAreaEvent(std::int32_t paneId, std::int32_t state) : m_paneId(paneId), m_state(state) {}

    bool Accept(IUIEventCallback& callback) override;
    std::int32_t GetPaneId() const { return m_paneId; }
    std::int32_t GetState() const { return m_state; }

private:
    std::int32_t m_paneId;
    std::int32_t m_state;
};

// Another entry of the navigation tree is being chosen; either may be without a view. Whoever handles the event may
// forbid the change.
class CViewChangingEvent final : public CUIEventBase
{
public:
    CViewChangingEvent(std::uint32_t currentViewId, std::uint32_t requestedViewId)
        : m_currentViewId(currentViewId), m_requestedViewId(requestedViewId)
    {
    }

    bool Accept(IUIEventCallback& callback) override;
    std::uint32_t GetCurrentViewId() const { return m_currentViewId; }
    std::uint32_t GetRequestedViewId() const { return m_requestedViewId; }
    void SetAllowed(bool allowed) { m_allowed = allowed; }
    bool IsAllowed() const { return m_allowed; }

private:
    std::uint32_t m_currentViewId;
    std::uint32_t m_requestedViewId;
    bool m_allowed = true;
};

// Receives each kind of event; true when it was handled.
class IUIEventCallback
{
public:
    virtual ~IUIEventCallback() = default;

    virtual bool OnActionEvent(CActionEvent& event) = 0;
    virtual bool OnViewActivatedEvent(CViewActivatedEvent& event) = 0;
    virtual bool OnViewRequestEvent(CViewRequestEvent& event) = 0;
    virtual bool OnBitEnumSetEvent(CBitEnumSetEvent& event) = 0;
    virtual bool OnComboBoxSetEvent(CComboBoxSetEvent& event) = 0;
    virtual bool OnTextDataSetEvent(CTextDataSetEvent& event) = 0;
    virtual bool OnGenericSetEvent(CGenericSetEvent& event) = 0;
    virtual bool OnOptionSetEvent(COptionSetEvent& event) = 0;
    virtual bool OnStatusAreaEvent(CStatusAreaEvent&) { return false; }
    virtual bool OnViewChangingEvent(CViewChangingEvent&) { return false; }
};
