#include "UiFramework/Shell/UIController.h"

#include "Platform/Fdt/ControlProtocol.h"
#include "Platform/System/Files.h"
#include "UiFramework/Areas/ActionArea.h"
#include "UiFramework/Areas/IdentificationArea.h"
#include "UiFramework/Areas/NavigationArea.h"
#include "UiFramework/Areas/StatusArea.h"
#include "UiFramework/Areas/ToolbarArea.h"
#include "UiFramework/Basics/HelpContext.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Layout/LayoutDescriptionParser.h"

#include <QApplication>
#include <QSplitter>
#include <QStackedWidget>

namespace
{
class CHandling
{
public:
    explicit CHandling(CUIController& controller) : m_controller(controller) { m_controller.Suspend(); }
    ~CHandling() { m_controller.Resume(); }
    CHandling(const CHandling&) = delete;
    CHandling& operator=(const CHandling&) = delete;

private:
    CUIController& m_controller;
};

// Qt lets the Tab key go from widget to widget as they were made; a view is younger than the buttons below it.
void PutIntoTabOrder(QWidget& before, const QWidget& view)
{
    QWidget* last = &before;
    for (QWidget* widget : view.findChildren<QWidget*>())
        // The list of a combo box is a window of its own. What can only be read now may be a stop later.
        if (widget->focusPolicy() != Qt::NoFocus && !widget->focusProxy() && widget->window() == before.window())
        {
            QWidget::setTabOrder(last, widget);
            last = widget;
        }
}
}

void CUIController::UpdateUI(std::int32_t notificationId, std::string text)
{
    m_notifications.push_back({notificationId, std::move(text)});
    ScheduleDelivery();
}

void CUIController::Resume()
{
    --m_handling;
    ScheduleDelivery();
}

void CUIController::ScheduleDelivery()
{
    if (!IsHandling() && !m_notifications.empty())
        QMetaObject::invokeMethod(this, &CUIController::DeliverNotification, Qt::QueuedConnection);
}

void CUIController::DeliverNotification()
{
    // A dialog's event loop may come here while an event is handled; whoever ends that schedules anew.
    if (IsHandling() || m_notifications.empty())
        return;
    const Notification notification = std::move(m_notifications.front());
    m_notifications.pop_front();
    const CHandling handling(*this);
    try
    {
        Deliver(notification);
    }
    catch (const std::exception& error)
    {
        System::DebugOutput(std::string("A notification could not be handled: ") + error.what());
    }
}

void CUIController::Deliver(const Notification& notification)
{
    if (static_cast<Fdt::Notification>(notification.id) == Fdt::Notification::DtmInformation)
        if (const Xml::Document document = Xml::Document::Parse(notification.text))
            ApplyDTMInfo(document.Root());
    if (m_editModel)
        m_editModel->UpdateUI(notification.id, notification.text);
    NotifyWidgets(notification);
}

void CUIController::NotifyWidgets(const Notification& notification) const
{
    // One of them may have others deleted.
    std::vector<QPointer<INotifiedWidget>> widgets{m_areas.identification->GetEmbeddedView()};
    for (const auto& [id, view] : m_views)
        if (m_notifyAllViews || id == m_activeViewId)
            widgets.emplace_back(view);
    for (const auto& [number, dialog] : m_customDialogs)
        widgets.push_back(dialog);
    for (const QPointer<INotifiedWidget>& widget : widgets)
        if (widget)
            widget->UpdateUI(notification.id, notification.text);
}

void CUIController::ApplyDTMInfo(const Xml::Node& info)
{
    const auto read = [&info](const char* attribute) { return info.Attribute(attribute).value_or(""); };
    if (const std::string enabled = read("isPrivateDialogEnabled"); !enabled.empty())
        m_privateDialogEnabled = enabled == "1";
    if (const std::string level = read("userLevel"); !level.empty())
        SetUserLevel(level);
    if (info.Attribute("tag") || info.Attribute("name"))
        ShowDeviceName(info.Attribute("tag").value_or(m_tag), info.Attribute("name").value_or(m_deviceName));
    m_areas.status->ApplyDTMInfo(info);
}

void CUIController::ShowDeviceName(const std::string& tag, const std::string& name)
{
    m_tag = tag;
    m_deviceName = name;
    const std::string type = m_textProvider.TranslateText(name);
    m_areas.identification->SetLine1Text(tag.empty() || tag == name ? type : tag + " \u2013 " + type);
}

bool CUIController::DispatchEvent(CUIEventBase& event)
{
    if (!m_editModel)
        return false;
    const CHandling handling(*this);
    try
    {
        if (std::exchange(m_showsFailure, false))
            m_areas.status->SetInfoText({});
        return m_editModel->DispatchEvent(event);
    }
    catch (const std::exception& error)
    {
        // The user must not take for done what was not.
        event.Reject(error.what());
        m_areas.status->SetInfoText(error.what());
        m_showsFailure = true;
        return false;
    }
}

void CUIController::ShowView(std::uint32_t viewId)
{
    if (!GetView(viewId))
    {
        CViewRequestEvent request(viewId);
        DispatchEvent(request);
    }
    IApplicationView* const view = GetView(viewId);
    if (!view)
        return;
    // What was typed on the view that goes belongs to it.
    if (IApplicationView* const previous = GetView(m_activeViewId))
        previous->Commit();
    m_activeViewId = viewId;
    if (viewId != methodView && !m_areas.navigation->HasView(viewId))
        m_areas.navigation->ClearSelection();
    m_areas.views->setCurrentWidget(view);
    PutIntoTabOrder(*m_areas.navigation, *view);
    CViewActivatedEvent activated(viewId);
    DispatchEvent(activated);
}

IApplicationView* CUIController::GetView(std::uint32_t viewId) const
{
    const auto found = m_views.find(viewId);
    return found == m_views.end() ? nullptr : found->second;
}

void CUIController::AddView(std::uint32_t viewId, IApplicationView* view)
{
    RemoveView(viewId);
    m_views.emplace(viewId, view);
    m_areas.views->addWidget(view);
    if (viewId == m_activeViewId)
        m_areas.views->setCurrentWidget(view);
    connect(view, &IApplicationView::StateChanged, this, [this, viewId] { OnViewStateChanged(viewId); });
    connect(view, &IApplicationView::PageChanged, this, [this, viewId] {
        if (viewId != m_activeViewId)
            return;
        CViewActivatedEvent activated(viewId);
        DispatchEvent(activated);
    });
}

void CUIController::RemoveView(std::uint32_t viewId)
{
    const auto found = m_views.find(viewId);
    if (found == m_views.end())
        return;
    IApplicationView* const view = found->second;
    m_views.erase(found);
    m_areas.navigation->SetViewState({.viewId = viewId});
    view->disconnect(this);
    // Whoever is typing there has not left the field: nothing is confirmed.
    if (view->isAncestorOf(view->window()->focusWidget()))
        m_areas.views->setFocus(Qt::ActiveWindowFocusReason);
    // An empty page takes its place, not another view.
    if (m_areas.views->currentWidget() == view)
        m_areas.views->setCurrentIndex(0);
    m_areas.views->removeWidget(view);
    // One of its controls may have raised the event in hand.
    view->deleteLater();
}

void CUIController::RemoveAllViews()
{
    while (!m_views.empty())
        RemoveView(m_views.begin()->first);
}

QWidget* CUIController::GetMainWindow() const
{
    return m_areas.views;
}

void CUIController::LoadLayout(std::string_view layout)
{
    CLayoutDescriptionParser(*this).Parse(layout);
}

void CUIController::LoadViewData(std::uint32_t viewId, std::string_view viewData)
{
    if (IApplicationView* const view = GetView(viewId))
        view->LoadControlData(viewData);
}

void CUIController::UpdateReadOnlyStates()
{
    for (const auto& [id, view] : m_views)
        view->UpdateReadOnly();
}

void CUIController::OnViewStateChanged(std::uint32_t viewId)
{
    if (const IApplicationView* const view = GetView(viewId))
        m_areas.navigation->SetViewState(view->GetSummary());
    if (m_editModel)
        m_editModel->RefreshViewState(viewId);
}

IActionArea& CUIController::GetActionArea() const
{
    return *m_areas.action;
}

IIdentificationArea& CUIController::GetIdentificationArea() const
{
    return *m_areas.identification;
}

INavigationArea& CUIController::GetNavigationArea() const
{
    return *m_areas.navigation;
}

IStatusArea& CUIController::GetStatusArea() const
{
    return *m_areas.status;
}

IToolbarArea& CUIController::GetToolbarArea() const
{
    return *m_areas.toolbar;
}

void CUIController::HideActionArea(bool hide)
{
    m_areas.action->setVisible(!hide);
}

void CUIController::HideIdentificationArea(bool hide)
{
    m_areas.identification->setVisible(!hide);
}

void CUIController::HideStatusArea(bool hide)
{
    m_areas.status->setVisible(!hide);
}

void CUIController::HideToolbarArea(bool hide)
{
    m_areas.toolbar->setVisible(!hide);
}

void CUIController::SetSinglePaneMode(bool viewOnly)
{
    m_areas.navigation->setVisible(!viewOnly);
}

bool CUIController::IsSinglePaneMode() const
{
    return m_areas.navigation->isHidden();
}

void CUIController::SetUserLevel(const std::string& level)
{
    if (std::exchange(m_userLevel, level) != level)
        UpdateReadOnlyStates();
}

void CUIController::RequestHelp()
{
    if (!m_editModel)
        return;
    const QWidget* widget = QApplication::focusWidget();
    if (!widget || !m_areas.views->isAncestorOf(widget))
        widget = GetView(m_activeViewId);
    // The inmost counts: that of the field, else that of the page.
    std::uint32_t viewId = 0;
    std::uint32_t contextId = 0;
    for (; widget && widget != m_areas.views; widget = widget->parentWidget())
    {
        const auto* const view = qobject_cast<const IApplicationView*>(widget);
        if (view && viewId == 0)
            viewId = view->GetViewId();
        if (contextId == 0)
            contextId = GetHelpContextId(*widget);
    }
    m_editModel->OnHelpRequest(viewId, contextId);
}

bool CUIController::RegisterCustomDialog(std::uint32_t number, INotifiedWidget* dialog)
{
    if (GetCustomDialog(number))
        return false;
    m_customDialogs[number] = dialog;
    return true;
}

void CUIController::DeleteCustomDialogs()
{
    for (const auto& [number, dialog] : std::exchange(m_customDialogs, {}))
        delete dialog;
}

INotifiedWidget* CUIController::GetCustomDialog(std::uint32_t number) const
{
    const auto found = m_customDialogs.find(number);
    return found == m_customDialogs.end() ? nullptr : found->second;
}
