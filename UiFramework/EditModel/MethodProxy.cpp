/*
 * Leads the user through the pages of a device method or edit action. Entering remembers the
 * active view and the focus; each page from the core then replaces the last one in the method
 * view. Entries are written into the page's own XML, and a button sends that XML back as the
 * response. Input is accepted only from the arrival of a page until its answer. The core alone
 * ends the run, by a notification that brings the old view and focus back.
 */
#include "UiFramework/EditModel/MethodProxy.h"

#include "UiFramework/Areas/IStatusArea.h"
#include "UiFramework/Basics/Drafts.h"
#include "UiFramework/Basics/HelpContext.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/EditModel/ActionIds.h"
#include "UiFramework/Views/IApplicationView.h"

#include <QApplication>

namespace
{
// So that the keyboard goes on where the user looks.
void FocusFirstControl(QWidget* view)
{
    if (!view)
        return;
    // The focus chain is a ring through the whole window, so the search ends when it is back at
    // the view, and widgets outside the view are skipped.
    for (QWidget* widget = view->nextInFocusChain(); widget != view; widget = widget->nextInFocusChain())
        if (view->isAncestorOf(widget) && widget->isVisibleTo(view) && widget->isEnabled() &&
            widget->focusPolicy() & Qt::TabFocus)
            return widget->setFocus(Qt::TabFocusReason);
}
}

void CMethodProxy::StartMethod(const std::string& name)
{
    // Nothing changes here when the core refuses the method or another one still runs.
    if (IsRunning() || !m_core.StartMethod(name))
        return;
    // The method need not wait for values that nobody looks at meanwhile.
    m_core.CancelReads();
    Enter(Running::Method);
}

void CMethodProxy::EnterEditActionMode()
{
    if (!IsRunning())
        Enter(Running::EditAction);
}

void CMethodProxy::AbortMethod()
{
    // The exchange tests and marks in one step, so a second call does not reach the core.
    // `m_running` stays set until the core reports the end.
    if (!IsRunning() || std::exchange(m_isAborted, true))
        return;
    m_acceptsInput = false;
    m_core.AbortMethod();
}

void CMethodProxy::Enter(Running running)
{
    m_running = running;
    m_isAborted = false;
    m_previousView = m_controller.GetActiveViewId();
    // Otherwise it would wander through the view as that is disabled, and scroll it.
    m_previousFocus = QApplication::focusWidget();
    m_controller.GetMainWindow()->setFocus();
}

void CMethodProxy::Leave()
{
    m_running = Running::Nothing;
    m_acceptsInput = false;
    m_page = {};
    m_controller.GetDrafts(methodView).Clear();
    // The old view comes up before the page is removed, so the page is no longer the one on show
    // when it goes.
    m_controller.ShowView(m_previousView);
    // Its state would count among those of the device's views.
    m_controller.RemoveView(methodView);
    m_controller.OnViewStateChanged(m_previousView);
    // What is disabled takes no focus.
    m_controller.UpdateReadOnlyStates();
    // The pointer is a `QPointer`: it is null if the widget was deleted meanwhile, and then the
    // first usable control of the view gets the focus.
    if (m_previousFocus && m_previousFocus->isVisible() && m_previousFocus->isEnabled())
        m_previousFocus->setFocus();
    else
        FocusFirstControl(m_controller.GetView(m_previousView));
}

// A notification about methods or edit actions counts as handled even when it is ignored, for
// instance an end that belongs to no run. Only other ids go back to the caller.
bool CMethodProxy::OnNotification(std::int32_t notificationId, const std::string& text)
{
    switch (static_cast<Fdt::Notification>(notificationId))
    {
    case Fdt::Notification::EditActionStarted:
        if (m_running == Running::EditAction)
            ShowPage(text);
        return true;
    case Fdt::Notification::EditActionFinished:
        if (m_running == Running::EditAction)
            Leave();
        return true;
    case Fdt::Notification::MethodPage:
        // After an abort no further page may appear, since `ShowPage` would accept input again.
        if (IsRunning() && !m_isAborted)
            ShowPage(text);
        return true;
    case Fdt::Notification::MethodFinished:
        if (m_running == Running::Method)
            Leave();
        return true;
    case Fdt::Notification::MethodPageData:
        if (IsRunning())
            m_controller.LoadViewData(methodView, text);
        return true;
    default:
        return false;
    }
}

void CMethodProxy::ShowPage(const std::string& text)
{
    // A text that is no XML leaves the present page and its state as they are.
    const Xml::Document page = Xml::Document::Parse(text);
    if (!page)
        return;

    m_page = page;
    m_acceptsInput = true;
    // Whatever ids the core gave, the page has to load as the method view, the id by which
    // everything here finds it.
    for (const Xml::Node& viewId : page.SelectAll("//@viewId"))
        viewId.SetValue(std::to_string(methodView));
    m_controller.GetDrafts(methodView).Clear();
    m_controller.LoadLayout(page.ToXml());
    // A page without help has that of the view that the method was started from.
    QWidget* const view = m_controller.GetView(methodView);
    const QWidget* const previous = m_controller.GetView(m_previousView);
    if (view && previous && GetHelpContextId(*view) == 0)
        SetHelpContextId(*view, GetHelpContextId(*previous));
    m_controller.LoadViewData(methodView, page.ToXml());
    m_controller.ShowView(methodView);
    FocusFirstControl(m_controller.GetView(methodView));
}

bool CMethodProxy::DispatchEvent(CUIEventBase& event)
{
    return m_controller.GetActiveViewId() == methodView && event.Accept(*this);
}

bool CMethodProxy::OnViewActivatedEvent(CViewActivatedEvent& event)
{
    return event.GetViewId() == methodView;
}

bool CMethodProxy::OnActionEvent(CActionEvent& event)
{
    // The buttons around the page are not its answer.
    return !IsActionOfWindow(event.GetActionId()) && Answer(event.GetText());
}

bool CMethodProxy::Answer(const std::string& button)
{
    // A second click comes too late.
    if (!m_acceptsInput)
        return true;
    IApplicationView* const view = m_controller.GetView(methodView);
    // Must precede the check and the sending, since committing an entry can still change the state
    // and the response.
    if (view)
        view->Commit();
    // Only "ok" needs valid values; any other button goes through. The event counts as handled and
    // the page stays.
    if (view && button == "ok" && view->GetState() == ValueState::Invalid)
        return true;

    m_page.Select("//Response").SetAttribute("clicked", button);
    // Cleared before the call, so that a click handled while the core is busy is ignored. The next
    // page sets it again.
    m_acceptsInput = false;
    try
    {
        m_core.SetMethodResponse(m_page.ToXml());
    }
    catch (const std::exception& error)
    {
        // The method still waits: the user can answer again.
        m_acceptsInput = true;
        m_controller.GetStatusArea().SetInfoText(error.what());
    }
    return true;
}

// Sets each entry that bears the tag. An unknown tag changes nothing, but the event is still
// handled.
bool CMethodProxy::SetResponseValue(const CValueSetEvent& event, const std::string& value)
{
    for (const Xml::Node& entry : m_page.SelectAll("//Value"))
        if (entry.Attribute("tag") == event.GetTag())
            entry.SetAttribute("value", value);
    return true;
}

bool CMethodProxy::OnBitEnumSetEvent(CBitEnumSetEvent& event)
{
    return SetResponseValue(event, std::to_string(event.GetValue()));
}

bool CMethodProxy::OnComboBoxSetEvent(CComboBoxSetEvent& event)
{
    return SetResponseValue(event, event.GetChoice().tag);
}

bool CMethodProxy::OnOptionSetEvent(COptionSetEvent& event)
{
    return SetResponseValue(event, event.GetChoice().tag);
}

bool CMethodProxy::OnTextDataSetEvent(CTextDataSetEvent& event)
{
    // An invalid entry is kept out of the response, which goes on holding the former value.
    return !event.IsValid() || SetResponseValue(event, event.GetValue());
}

bool CMethodProxy::OnGenericSetEvent(CGenericSetEvent& event)
{
    return !event.IsValid() || SetResponseValue(event, event.GetValue());
}

void CMethodProxy::EnableOkButton(bool enable)
{
    if (m_controller.GetActiveViewId() == methodView)
        m_controller.LoadViewData(methodView, enable ? "<ControlData tag='ok' enabled='1'/>"
                                                     : "<ControlData tag='ok' enabled='0'/>");
}
