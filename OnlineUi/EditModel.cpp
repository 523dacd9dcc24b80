/*
 * Asks the core for the device's values, shows them as they arrive and sends accepted entries on
 * to the device. FillView requests the values of the view on show; notifications, offered to the
 * uploader first, take the ids that have arrived out of `m_unread` and `m_awaited`, and these two
 * sets decide how the controls are marked. While the uploader is active, editing waits unless a
 * device method runs, and cyclic reading pauses. When it ends, OnReadingEnded has everything
 * rebuilt or starts a retry. Attach must come before Start, which uses the uploader.
 */
#include "OnlineUi/EditModel.h"

#include "Platform/System/Files.h"
#include "Platform/Text/Text.h"
#include "UiFramework/Areas/IActionArea.h"
#include "UiFramework/Areas/INavigationArea.h"
#include "UiFramework/Areas/IStatusArea.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/EditModel/ActionIds.h"
#include "UiFramework/Views/IApplicationView.h"

#include <algorithm>
#include <chrono>

namespace OnlineUi
{
namespace
{
constexpr std::size_t openViews = 20;
constexpr std::uint32_t usualInterval = 5000; // milliseconds
constexpr std::uint32_t shortestInterval = 100;

bool IsCommunicating(std::string_view dtmState)
{
    // A connection that was lost or refused can be asked for again.
    return dtmState == "CommunicationSet" || dtmState == "GoingOnline" || dtmState == "Online" ||
           dtmState == "GoingOffline" || dtmState == "Aborted";
}
}

CEditModel::CEditModel() : CDtmEditModel(Fdt::UserInterfaceKind::Online, openViews)
{
    QObject::connect(&m_refreshTimer, &QTimer::timeout, [this] { ReadRefreshingValues(); });
    m_retryTimer.setSingleShot(true);
    QObject::connect(&m_retryTimer, &QTimer::timeout, [this] { OpenView(); });
    m_infoTextTimer.setSingleShot(true);
    m_infoTextTimer.setInterval(std::chrono::seconds(5));
    QObject::connect(&m_infoTextTimer, &QTimer::timeout, [this] { Controller().GetStatusArea().SetInfoText({}); });
}

void CEditModel::Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                        const std::string& systemTag)
{
    // The base class goes first, since the uploader is given Core() here and keeps a reference to
    // it, not a copy.
    CDtmEditModel::Attach(controller, textProvider, dtm, systemTag);
    m_uploader = std::make_unique<CConsistencyUploaderProxy>(controller, textProvider, Core(),
                                                             [this](auto end) { OnReadingEnded(end); });
}

void CEditModel::Start()
{
    if (!Core().HasParameterAccess())
        return;

    // Text that is no number gives 5000, and small numbers are raised: "20" becomes 100, "2000"
    // stays. An interval of zero would have the timer fire on every pass of the event loop.
    const auto interval = Text::ParseUInt32(Core().GetItem("CyclicTimeInterval")).value_or(usualInterval);
    m_refreshTimer.setInterval(std::chrono::milliseconds(std::max(interval, shortestInterval)));
    Controller().SetSplitterProportion(0.3);
    Controller().GetNavigationArea().OfferPopupMenu();
    // Asked before the session begins, which makes the check.
    const bool isCheckNeeded = IsCheckNeeded();
    SetDtmState(SelectNodeValue(Xml::Document::Parse(Core().GetDTMInfo()), "//@state"));
    BuildUserInterface();
    // Awaited locks the view before the first notification comes. In a state without communication
    // no reading would come to end that wait, so it is not begun.
    if (isCheckNeeded && IsCommunicating(m_dtmState))
        m_uploader->Wait();
    ShowPossibilities();
}

void CEditModel::EndSession()
{
    Core().CancelReads();
    Core().ManageEditSession(Fdt::EditSessionAction::CancelConsistencyUpload, "CancelConsistencyUpload");
}

void CEditModel::Detach()
{
    // The timers' callbacks use the controller and the core, so they are stopped before the base
    // class detaches.
    m_refreshTimer.stop();
    m_retryTimer.stop();
    m_infoTextTimer.stop();
    CDtmEditModel::Detach();
}

bool CEditModel::IsCheckNeeded() const
{
    // An item that the core answers with nothing counts as needed; only an answer that reads as
    // false rules it out.
    const auto isNeeded = [this](const char* item) {
        const std::string answer = Core().GetItem(item);
        return answer.empty() || TextToBool(answer);
    };
    return isNeeded("IsIdentityCheckNeeded") || isNeeded("IsConsistencyUploadNeeded");
}

void CEditModel::BuildUserInterface()
{
    SetUpActionArea();
    FillIdentificationArea();
    RebuildViews();
    SetUpToolbar();
}

void CEditModel::SetUpActionArea()
{
    Controller().GetActionArea().AddAction(ActionId::Close, Texts().GetText("BUTTON_LABEL_CLOSE"));
    Controller().GetStatusArea().SetEditTarget(EditTarget::Device);
    Controller().GetStatusArea().SetDirectMode(true);
}

void CEditModel::EnableActions()
{
    // A running device method blocks closing, but a reading does not, as EndSession can cancel
    // that.
    Controller().GetActionArea().EnableAction(ActionId::Close, !Methods().IsRunning());
    Controller().HideToolbarArea(Methods().IsRunning() || m_uploader->IsActive());
}

void CEditModel::OnNotification(std::int32_t notificationId, const std::string& text)
{
    if (m_uploader->OnNotification(notificationId, text))
        return;
    switch (static_cast<Fdt::Notification>(notificationId))
    {
    case Fdt::Notification::DtmInformation:
        return OnDTMInfo(text);
    case Fdt::Notification::ValueSet:
        OnParameterChanged(text);
        Core().ManageEditSession(Fdt::EditSessionAction::Reevaluate, text);
        return;
    case Fdt::Notification::AttributeChanged:
        return OnParameterChanged(text);
    case Fdt::Notification::ViewChanged:
        return Renew(Rebuild::ActiveView);
    case Fdt::Notification::RelationsEvaluated:
        return Renew(Rebuild::All);
    case Fdt::Notification::NavigationChanged:
        return RefreshViewState(Controller().GetActiveViewId());
    case Fdt::Notification::DownloadFinished:
    case Fdt::Notification::UploadFinished:
        // What was known may be outdated after a transfer, so the view forgets it and reads its
        // values anew.
        return OpenView();
    default:
        return;
    }
}

void CEditModel::OnDTMInfo(const std::string& text)
{
    const Xml::Document info = Xml::Document::Parse(text);
    if (!info)
        return;

    const std::string state = SelectNodeValue(info, "//@state");
    // An empty or repeated state changes nothing here, but the language is still looked at below.
    if (!state.empty() && SetDtmState(state))
    {
        if (!IsCommunicating(state))
        {
            m_uploader->GiveUp();
            // No retry for a device that is out of reach. With the timer stopped and the uploader
            // idle, the test below lets the view be opened.
            m_retryTimer.stop();
        }
        // The core has only left a device that does not answer, which is soon asked again; or it is still trying, and
        // will tell how that ends.
        if (!m_retryTimer.isActive() && !m_uploader->IsActive())
            OpenView();
    }
    if (SelectNodeValue(info, "/DTMInfo/@languageChanged") == "1")
        Renew(Rebuild::All);
}

bool CEditModel::SetDtmState(const std::string& state)
{
    const bool isFirst = m_dtmState.empty();
    if (!isFirst && state == m_dtmState)
        return false;
    m_dtmState = state;
    // The session starts with the first state and on each later change to "CommunicationSet",
    // except while a retry is due, which will ask the device itself.
    if (isFirst || (state == "CommunicationSet" && !m_retryTimer.isActive()))
        Core().ManageEditSession(Fdt::EditSessionAction::Start);
    return true;
}

void CEditModel::OnParameterChanged(const std::string& parameterId)
{
    const std::uint32_t id = ParseULong(parameterId);
    // Once out of both sets, the value is no longer marked by a later ShowValues. Only this
    // parameter is loaded here, so the other controls stay as they are.
    m_unread.erase(id);
    m_awaited.erase(id);
    if (GetDeviceView() && m_values.contains(id))
        Controller().LoadViewData(Controller().GetActiveViewId(), Core().GetParameterDescription(id));
}

bool CEditModel::IsEditable() const
{
    // What is being read from the device would overwrite what the user enters meanwhile. The page of a device method
    // can be answered all the same.
    const bool isReady = m_dtmState == "Online" && !m_uploader->IsActive();
    return CDtmEditModel::IsEditable() && (isReady || Methods().IsRunning());
}

bool CEditModel::CanClose()
{
    if (!ConfirmEndOfMethod("ONLINEUI_MSGBOX_TITLE", "ONLINEUI_CANNOT_CLOSE_UI"))
        return false;
    if (!Drafts().IsEmpty() &&
        Core().Ask(Texts().GetText("ONLINEUI_MSGBOX_TITLE"), Texts().GetText("ONLINEUI_CLOSE_WITH_OPEN_ENTRIES"),
                   Fdt::Buttons::YesNo, Fdt::Button::No) != Fdt::Button::Yes)
    {
        ShowProblem();
        return false;
    }
    // Told only after both questions have passed, so that a close the user has stopped does not
    // reach the session.
    if (Core().HasParameterAccess())
        Core().ManageEditSession(Fdt::EditSessionAction::MayClose);
    return true;
}

bool CEditModel::OnActionEvent(CActionEvent& event)
{
    if (OnToolbarAction(event, Fdt::onlineFunction))
        return true;
    // An action that is neither of these two is taken to name a device method in its text.
    if (event.GetActionId() == ActionId::Close)
        Core().RequestClose();
    else if (event.GetActionId() == ActionId::ReadView)
        OpenView();
    else
        Methods().StartMethod(event.GetText());
    return true;
}

bool CEditModel::OnViewActivatedEvent(CViewActivatedEvent& event)
{
    CDtmEditModel::OnViewActivatedEvent(event);
    // What the view before it has asked for is no longer looked at.
    Core().CancelReads();
    FillView();
    return true;
}

void CEditModel::OpenView()
{
    // With nothing known, FillView treats each value of the view as unread. The timer must be
    // stopped before it too, or the same view would count as waiting and nothing would be
    // requested.
    m_values.clear();
    m_retryTimer.stop();
    FillView();
}

void CEditModel::FillView()
{
    m_refreshTimer.stop();
    const IApplicationView* const view = GetDeviceView();
    if (!view)
        return;

    const std::string controls = view->GetListOfControls();
    const ParameterIds known = std::exchange(m_values, GetDeviceValues(controls));
    // A view that is built anew does not lock what the user is already working with.
    const ParameterIds missing = std::exchange(m_unread, m_values);
    // Keeps unread what is new or was still missing. If 1, 2 and 3 were known, with 2 missing, and
    // the view now has 1, 2 and 4, then 2 and 4 remain unread and 1 stays usable.
    std::erase_if(m_unread, [&](std::uint32_t id) { return known.contains(id) && !missing.contains(id); });
    m_awaited = m_values;
    m_refreshing.clear();
    // Values that could not be read a moment ago are soon asked for again.
    const bool isSameView = std::exchange(m_filledView, view->GetViewId()) == view->GetViewId();
    // Only the view that failed waits for the retry; another one is asked for at once, even while
    // the timer runs.
    const bool waits = isSameView && m_retryTimer.isActive();
    if (waits)
        AwaitNothing();
    ShowValues();
    if (waits)
        return;
    if (!Methods().IsRunning() && Core().ManageEditSession(Fdt::EditSessionAction::ExecutePreEditActions, controls))
        Methods().EnterEditActionMode();
    // Nothing will be heard of what is not read.
    const std::size_t unread = std::erase_if(m_awaited, [this](std::uint32_t id) { return !Core().RequestRead(id); });
    std::erase_if(m_unread, [this](std::uint32_t id) { return !m_awaited.contains(id); });
    // The controls were loaded as awaited before the requests were refused, so they are loaded
    // again to release them.
    if (unread > 0)
        ShowValues();
    if (!m_refreshing.empty())
        m_refreshTimer.start();
}

void CEditModel::AwaitNothing()
{
    m_unread.clear();
    m_awaited.clear();
}

void CEditModel::ShowValues()
{
    const IApplicationView* const view = GetDeviceView();
    if (!view)
        return;
    const std::string viewData = Core().GetViewData(view->GetListOfControls());
    // Taken from the core's data before WithoutUnreadValues marks the unread values as refreshing
    // too. Taken afterwards, those would all be read again and again.
    m_refreshing = GetRefreshingValues(viewData);
    Controller().LoadViewData(Controller().GetActiveViewId(), WithoutUnreadValues(viewData, m_unread, m_awaited));
}

void CEditModel::ReadRefreshingValues()
{
    // Reading them would only hold up what the core does for the user.
    if (m_uploader->IsActive() || Methods().IsRunning())
        return;
    // An exception must not pass from a slot into Qt's event loop. A failure ends this round, and
    // the timer goes on with the next.
    try
    {
        for (const std::uint32_t id : m_refreshing)
            Core().RequestRead(id);
    }
    catch (const std::exception& error)
    {
        System::DebugOutput(std::string("Values could not be read again: ") + error.what());
    }
}

void CEditModel::OnReadingEnded(CConsistencyUploaderProxy::End end)
{
    m_infoTextTimer.start();
    // Stopped before Renew, since FillView would otherwise take the same view for one that waits
    // and request nothing.
    m_retryTimer.stop();
    Controller().GetStatusArea().SetAnswering(end == CConsistencyUploaderProxy::End::Done);
    if (end == CConsistencyUploaderProxy::End::Done)
        return Renew(Rebuild::All);
    // Every value that still waits would have the whole device read again, at once.
    Core().CancelReads();
    m_refreshTimer.stop();
    // With both sets empty, ShowValues shows what the core holds, without locking controls for
    // values that will not come now.
    AwaitNothing();
    ShowValues();
    // Asking a device that is not there takes long, and the user can only look meanwhile.
    m_retryTimer.start(std::chrono::seconds(end == CConsistencyUploaderProxy::End::NoDevice ? 15 : 5));
}

void CEditModel::WriteValue(CValueSetEvent& event, const std::string& value)
{
    const std::uint32_t id = ParseULong(event.GetTag());
    // A value of the data set goes to the edit session and is not written to the device. The whole
    // view is then shown again from the core's data.
    if (event.IsInstanceDataSet())
    {
        ApplyToDataSet(id, value);
        return ShowValues();
    }

    // What was refused stays as it was entered, with the reason beside it.
    if (const std::string refusal = Core().SetEngineeringValue(id, value); !refusal.empty())
        return event.Reject(refusal);
    // The device has what was taken back.
    if (!event.IsTakenBack())
        Core().RequestWrite(id);
    // The others are as old as they were.
    OnParameterChanged(event.GetTag());
    // Nothing was sent to the device for an entry taken back, so no post-edit action follows it.
    if (event.IsTakenBack())
        return;
    if (!Methods().IsRunning() &&
        Core().ManageEditSession(Fdt::EditSessionAction::ExecutePostEditAction, event.GetTag()))
        Methods().EnterEditActionMode();
}

void CEditModel::ApplyToDataSet(std::uint32_t parameterId, const std::string& value) const
{
    // Parameter 12 with the value 3.5 becomes one ApplyData element with parameterId 12 and
    // newValue 3.5.
    const Xml::Document data = Xml::Document::Create();
    data.AppendElement("ApplyData")
        .SetAttribute("parameterId", std::to_string(parameterId))
        .SetAttribute("newValue", value);
    Core().ManageEditSession(Fdt::EditSessionAction::ApplyData, data.ToXml());
}
}
