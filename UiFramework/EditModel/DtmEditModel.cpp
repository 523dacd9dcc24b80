/*
 * Joins a control's window to the DTM core. Notifications and user events both go to the device
 * method proxy first, and only what it leaves goes on to the control's own handlers. After either
 * path the navigation, the buttons and the read-only states are set afresh, so a handler need not
 * care for them. Views are loaded when they are asked for, and a history names those to close. A
 * rebuild that comes at a bad moment, during a method, a transfer or an open popup, is put off.
 * Nothing here works before `Attach`, which makes the core access and the objects built on it.
 */
#include "UiFramework/EditModel/DtmEditModel.h"

#include "Platform/System/AtEnd.h"
#include "Platform/System/Files.h"
#include "UiFramework/Areas/IIdentificationArea.h"
#include "UiFramework/Areas/INavigationArea.h"
#include "UiFramework/Areas/IToolbarArea.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/EditModel/ActionIds.h"
#include "UiFramework/Icons/Icons.h"
#include "UiFramework/Views/IApplicationView.h"

#include <QApplication>
#include <QTimer>
#include <algorithm>
#include <chrono>

namespace
{
// Spares the user the sight of views that come and go.
class CFrozenWindow
{
public:
    explicit CFrozenWindow(QWidget* window) : m_window(*window) { m_window.setUpdatesEnabled(false); }
    // Runs also when a rebuild throws, so the window cannot stay without updates. Two of these
    // must not be nested on one window: the inner one would end the freeze of the outer.
    ~CFrozenWindow() { m_window.setUpdatesEnabled(true); }
    CFrozenWindow(const CFrozenWindow&) = delete;
    CFrozenWindow& operator=(const CFrozenWindow&) = delete;

private:
    QWidget& m_window;
};
}

void CDtmEditModel::Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                           const std::string& systemTag)
{
    CEditModelBase::Attach(controller, textProvider, dtm, systemTag);
    m_core = std::make_unique<CCoreAccess>(dtm, m_kind, controller.GetUiId(), systemTag);
    m_descriptions = std::make_unique<CParameterDescriptionFactory>(dtm.As<Fdt::IParameterAccess>());
    // The proxy keeps a reference to `*m_core`, so the core access has to be made before it and
    // destroyed after it; the order of the members sees to the latter.
    m_methods = std::make_unique<CMethodProxy>(controller, *m_core);
}

// An error of the core is only logged, and the release goes on. The base comes last and empties
// `BaseServices()`, which is the sign by which `ShowPossibilities`, `RenewHeldBack` and the timer
// in `Renew` know that the control is closed.
void CDtmEditModel::Detach()
{
    try
    {
        m_methods->AbortMethod();
        if (m_core->HasParameterAccess())
            EndSession();
    }
    catch (const std::exception& error)
    {
        // The control goes all the same.
        System::DebugOutput(std::string("The core does not let the control go: ") + error.what());
    }
    m_descriptions.reset();
    m_core->LetGo();
    CEditModelBase::Detach();
}

void CDtmEditModel::UpdateUI(std::int32_t notificationId, const std::string& text)
{
    {
        // The inner braces make this run before `RenewHeldBack`, so the states are up to date when
        // a rebuild begins.
        const System::AtEnd show([this] { ShowPossibilities(); });
        if (!m_methods->OnNotification(notificationId, text))
            OnNotification(notificationId, text);
    }
    // The notification just handled may have ended the method or transfer that held a rebuild
    // back. If it did not, `Renew` keeps the rebuild for the next one.
    RenewHeldBack();
}

bool CDtmEditModel::DispatchEvent(CUIEventBase& event)
{
    const System::AtEnd show([this] { ShowPossibilities(); });
    // The base sees only what the proxy does not take, and the proxy takes nothing unless its page
    // is the active view.
    return m_methods->DispatchEvent(event) || CEditModelBase::DispatchEvent(event);
}

void CDtmEditModel::ShowPossibilities()
{
    // The event in hand may have closed the control.
    if (!BaseServices())
        return;
    Controller().GetNavigationArea().Enable(!IsOccupied());
    EnableActions();
    Controller().UpdateReadOnlyStates();
}

// Without a method the base decides by user level and lock. During one the user level no longer
// counts, but the data set must be locked and a page must be waiting, so between an answer and the
// next page nothing can be edited.
bool CDtmEditModel::IsEditable() const
{
    if (!m_methods->IsRunning())
        return CEditModelBase::IsEditable();
    // Whoever may start a method may answer it.
    return Controller().IsDataSetLocked() && m_methods->AcceptsInput();
}

void CDtmEditModel::RefreshViewState(std::uint32_t viewId)
{
    CEditModelBase::RefreshViewState(viewId);
    if (viewId != methodView)
        return;
    const IApplicationView* const page = Controller().GetView(methodView);
    // Without a page there is nothing invalid, which counts as enabled; `EnableOkButton` then does
    // nothing unless the page is the active view.
    m_methods->EnableOkButton(!page || page->GetState() != ValueState::Invalid);
}

bool CDtmEditModel::OnViewActivatedEvent(CViewActivatedEvent& event)
{
    // The history closes views in batches: with a limit of 8, the eighth different view leaves the
    // five used last and gives back the other three.
    for (const std::uint32_t viewId : m_viewHistory.Activate(event.GetViewId()))
        Controller().RemoveView(viewId);
    return true;
}

bool CDtmEditModel::OnViewRequestEvent(CViewRequestEvent& event)
{
    LoadViewLayout(event.GetViewId());
    return true;
}

bool CDtmEditModel::OnBitEnumSetEvent(CBitEnumSetEvent& event)
{
    // An invalid entry is not written, yet the event counts as handled.
    if (event.IsValid())
        WriteValue(event, std::to_string(event.GetValue()));
    return true;
}

bool CDtmEditModel::OnComboBoxSetEvent(CComboBoxSetEvent& event)
{
    // What goes on is the tag of the choice, and there is no validity to ask for as with typed
    // values.
    WriteValue(event, event.GetChoice().tag);
    return true;
}

bool CDtmEditModel::OnOptionSetEvent(COptionSetEvent& event)
{
    WriteValue(event, event.GetChoice().tag);
    return true;
}

bool CDtmEditModel::OnTextDataSetEvent(CTextDataSetEvent& event)
{
    if (event.IsValid())
        WriteValue(event, event.GetValue());
    return true;
}

bool CDtmEditModel::OnGenericSetEvent(CGenericSetEvent& event)
{
    if (event.IsValid())
        WriteValue(event, event.GetValue());
    return true;
}

void CDtmEditModel::FillIdentificationArea()
{
    IIdentificationArea& area = Controller().GetIdentificationArea();
    area.SetCompanyLogo(m_core->GetItem("CompanyLogoPath"));
    area.SetDevicePicture(m_core->GetItem("DeviceImagePath"));
    area.SetLine2Text(m_core->GetItem("DeviceCategory"));
    area.SetLine3Text(m_core->GetItem("Manufacturer"));
    area.SetCompanyHomePage(m_core->GetItem("CompanyHomePageURL"));
}

void CDtmEditModel::SetUpToolbar()
{
    IToolbarArea& toolbar = Controller().GetToolbarArea();
    // Taking the buttons out first lets this run again, with new texts, without doubling them.
    toolbar.RemoveButton(ActionId::NavigationTree);
    toolbar.RemoveButton(ActionId::Print);
    toolbar.AddButton(ActionId::NavigationTree, GetIcon(IconKey::NavigationTree),
                      Controller().IsSinglePaneMode() ? ButtonState::Unchecked : ButtonState::Checked,
                      Texts().GetText("TOOLBAR_SHOW_NAV_TREE"));
    toolbar.AddButton(ActionId::Print, GetIcon(IconKey::Print), ButtonState::Pressed,
                      Texts().GetText("TOOLBAR_PRINT_UI"));
}

void CDtmEditModel::EnableToolbar(bool enable)
{
    Controller().GetToolbarArea().EnableButton(ActionId::NavigationTree, enable);
    Controller().GetToolbarArea().EnableButton(ActionId::Print, enable);
}

bool CDtmEditModel::OnToolbarAction(const CActionEvent& event, std::int32_t printFunction)
{
    if (event.GetActionId() == ActionId::NavigationTree)
    {
        // Kept beyond this click, because `LoadLayout` imposes it on each later layout.
        m_hidesNavigation = event.GetState() == ButtonState::Unchecked;
        Controller().SetSinglePaneMode(*m_hidesNavigation);
        return true;
    }
    if (event.GetActionId() == ActionId::Print)
    {
        m_core->RequestPrint(printFunction);
        return true;
    }
    return false;
}

void CDtmEditModel::LoadLayout(const std::string& layout)
{
    Controller().LoadLayout(layout);
    // The first layout decides as long as the user has not. If it shows the tree, false is stored;
    // once the user hides the tree it is true, and the next full rebuild hides it again whatever
    // its layout says.
    if (!m_hidesNavigation)
        m_hidesNavigation = Controller().IsSinglePaneMode();
    Controller().SetSinglePaneMode(*m_hidesNavigation);
    Controller().GetNavigationArea().ExpandAll();
}

void CDtmEditModel::LoadViewLayout(std::uint32_t viewId)
{
    const bool hidesNavigation = Controller().IsSinglePaneMode();
    Controller().LoadLayout(m_core->GetViewLayout(viewId));
    // The layout of each view asks anew for what the user may have changed.
    Controller().SetSinglePaneMode(hidesNavigation);
}

void CDtmEditModel::Renew(Rebuild what)
{
    // Relies on the order of `Rebuild`: `ActiveView` followed by `All` keeps `All`, and so does
    // the reverse. One rebuild at the end thus covers all requests.
    if (m_methods->IsRunning() || IsTransferring())
        m_heldBack = std::max(m_heldBack, what);
    // The user is choosing from a list of the view.
    else if (QApplication::activePopupWidget())
        QTimer::singleShot(std::chrono::milliseconds(100), Controller().GetMainWindow(), [this, what] {
            // With the main window as context the call is dropped when the window is gone; this
            // test covers a control detached before that. `Renew` judges anew, so a popup still
            // open means another 100 ms, and a method started meanwhile holds the rebuild back.
            if (BaseServices())
                Renew(what);
        });
    else if (what == Rebuild::All)
        BuildUserInterface();
    else if (what == Rebuild::ActiveView)
        RebuildActiveView();
}

void CDtmEditModel::RenewHeldBack()
{
    // The exchange clears the member before `Renew` runs, which may set it again if the method or
    // transfer still goes on.
    if (BaseServices() && m_heldBack != Rebuild::Nothing)
        Renew(std::exchange(m_heldBack, Rebuild::Nothing));
}

void CDtmEditModel::RebuildViews()
{
    const std::string layout = m_core->GetLayoutDescription();
    // The views that are there are better than none.
    if (!Xml::Document::Parse(layout))
        return;

    const CFrozenWindow frozen(Controller().GetMainWindow());
    const std::uint32_t active = Controller().GetActiveViewId();
    const IApplicationView* const view = Controller().GetView(active);
    const ViewPosition position = view ? view->GetPosition() : ViewPosition();

    // From here on `view` may point to a view that is gone. It is only tested for null, so
    // everything needed from it has to be read above.
    Controller().RemoveAllViews();
    LoadLayout(layout);
    INavigationArea& navigation = Controller().GetNavigationArea();
    // One that the navigation does not offer was opened by its id.
    if (view && !navigation.HasView(active))
        Controller().ShowView(active);
    if (IApplicationView* const renewed = Controller().GetView(active))
        renewed->SetPosition(position);
    else
        navigation.SelectView(navigation.FindViewByTag("RootItem"));
}

void CDtmEditModel::RebuildActiveView()
{
    const std::uint32_t active = Controller().GetActiveViewId();
    const IApplicationView* const view = Controller().GetView(active);
    if (!view)
        return;

    const CFrozenWindow frozen(Controller().GetMainWindow());
    const ViewPosition position = view->GetPosition();
    // Loading may replace the view, hence the position is read before and the view is looked up
    // again after.
    LoadViewLayout(active);
    Controller().ShowView(active);
    if (IApplicationView* const renewed = Controller().GetView(active))
        renewed->SetPosition(position);
}

IApplicationView* CDtmEditModel::GetDeviceView() const
{
    const std::uint32_t active = Controller().GetActiveViewId();
    return active == methodView ? nullptr : Controller().GetView(active);
}

void CDtmEditModel::ShowProblem()
{
    const std::set<std::uint32_t> views = Drafts().GetViewsWithProblems();
    // The user stays put if the active view is one of those with problems. Otherwise the one with
    // the lowest id is chosen, as the set is ordered.
    if (!views.empty() && !views.contains(Controller().GetActiveViewId()))
        Controller().GetNavigationArea().SelectView(*views.begin());
}

// True may come while `IsRunning()` still holds: an abort only asks the core, and the end arrives
// as a notification. A method already aborted is not asked about again.
bool CDtmEditModel::ConfirmEndOfMethod(std::string_view titleKey, std::string_view questionKey)
{
    if (!m_methods->IsRunning() || m_methods->IsAborted())
        return true;
    const Fdt::Button answer =
        m_core->Ask(Texts().GetText(titleKey), Texts().GetText(questionKey), Fdt::Buttons::YesNo, Fdt::Button::No);
    if (answer == Fdt::Button::Yes)
        m_methods->AbortMethod();
    return answer == Fdt::Button::Yes;
}
