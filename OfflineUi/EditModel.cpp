#include "OfflineUi/EditModel.h"

#include "Platform/Xml/Xml.h"
#include "UiFramework/Areas/IActionArea.h"
#include "UiFramework/Areas/INavigationArea.h"
#include "UiFramework/Areas/IStatusArea.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/EditModel/ActionIds.h"
#include "UiFramework/Views/IApplicationView.h"

#include <memory>

namespace OfflineUi
{
namespace
{
constexpr std::size_t openViews = 7;

// Of a view, as the core reports them.
constexpr std::uint32_t validChanges = 3;
constexpr std::uint32_t someInvalidChanges = 7;
}

CEditModel::CEditModel() : CDtmEditModel(Fdt::UserInterfaceKind::Offline, openViews) {}

void CEditModel::Start()
{
    if (!Core().HasParameterAccess())
        return;
    Controller().SetSplitterProportion(0.25);
    BuildUserInterface();
    Core().ManageEditSession(Fdt::EditSessionAction::Start);
}

void CEditModel::BuildUserInterface()
{
    SetUpActionArea();
    FillIdentificationArea();
    RebuildViews();
    SetUpToolbar();
    UpdateViewStates();
    EnableActions();
}

void CEditModel::SetUpActionArea()
{
    constexpr std::pair<std::int32_t, const char*> buttons[] = {{ActionId::Ok, "BUTTON_LABEL_OK"},
                                                                {ActionId::Cancel, "BUTTON_LABEL_CANCEL"},
                                                                {ActionId::Apply, "BUTTON_LABEL_APPLY"}};
    for (const auto& [id, textKey] : buttons)
        Controller().GetActionArea().AddAction(id, Texts().GetText(textKey));
    ShowEditTarget();
}

void CEditModel::ShowEditTarget() const
{
    const bool isOurs = Controller().IsDataSetLocked() && !m_isInUseElsewhere;
    Controller().GetStatusArea().SetEditTarget(isOurs ? EditTarget::DataSet : EditTarget::DataSetLocked);
}

void CEditModel::OnNotification(std::int32_t notificationId, const std::string& text)
{
    switch (static_cast<Fdt::Notification>(notificationId))
    {
    case Fdt::Notification::DtmInformation:
        if (const Xml::Document info = Xml::Document::Parse(text))
        {
            if (const std::string inUse = SelectNodeValue(info, "/DTMInfo/@dataSetInUse"); !inUse.empty())
            {
                m_isInUseElsewhere = inUse == "1";
                ShowEditTarget();
                Controller().GetStatusArea().SetInfoText(m_isInUseElsewhere ? Texts().GetText("DATA_SET_IN_USE") : "");
            }
            if (SelectNodeValue(info, "/DTMInfo/@languageChanged") == "1")
                Renew(Rebuild::All);
        }
        return;
    case Fdt::Notification::ValueSet:
    case Fdt::Notification::AttributeChanged:
        return ShowValue(text);
    case Fdt::Notification::ViewChanged:
        return Renew(Rebuild::ActiveView);
    case Fdt::Notification::RelationsEvaluated:
        return Renew(Rebuild::All);
    case Fdt::Notification::NavigationChanged:
        return Controller().GetNavigationArea().ApplyViewStates(text);
    case Fdt::Notification::DownloadStarted:
    case Fdt::Notification::UploadStarted:
        ++m_transfers;
        return;
    case Fdt::Notification::DownloadFinished:
    case Fdt::Notification::UploadFinished:
        m_transfers = std::max(0, m_transfers - 1);
        return Renew(Rebuild::All);
    default:
        return;
    }
}

void CEditModel::RefreshViewState(std::uint32_t viewId)
{
    CDtmEditModel::RefreshViewState(viewId);
    Controller().GetNavigationArea().MarkProblems(Drafts().GetViewsWithProblems());
    EnableActions();
}

void CEditModel::EnableActions()
{
    const bool isIdle = !IsTransferring() && !Methods().IsRunning();
    const INavigationArea& navigation = Controller().GetNavigationArea();
    const bool hasValidChanges = navigation.HasState(validChanges) && !navigation.HasState(someInvalidChanges);
    // The click on a button ends the entry in hand.
    const bool canApply = isIdle && IsEditable() && (hasValidChanges || !Drafts().IsEmpty());
    IActionArea& actions = Controller().GetActionArea();
    actions.EnableAction(ActionId::Ok, canApply);
    actions.EnableAction(ActionId::Cancel, isIdle);
    actions.EnableAction(ActionId::Apply, canApply);
    EnableToolbar(isIdle);
    Controller().HideToolbarArea(Methods().IsRunning());
}

bool CEditModel::OnViewActivatedEvent(CViewActivatedEvent& event)
{
    CDtmEditModel::OnViewActivatedEvent(event);
    ShowValues();
    return true;
}

void CEditModel::ShowValues()
{
    if (const IApplicationView* const view = GetDeviceView())
        Controller().LoadViewData(Controller().GetActiveViewId(), Core().GetViewData(view->GetListOfControls()));
}

void CEditModel::ShowValue(const std::string& parameterId)
{
    // The end of a transfer shows all.
    if (!IsTransferring() && GetDeviceView())
        Controller().LoadViewData(Controller().GetActiveViewId(),
                                  Core().GetParameterDescription(ParseULong(parameterId)));
}

void CEditModel::WriteValue(CValueSetEvent& event, const std::string& value)
{
    m_isSettled = false;
    // What was refused stays as it was entered, with the reason beside it.
    if (const std::string refusal = Core().SetEngineeringValue(ParseULong(event.GetTag()), value); !refusal.empty())
        return event.Reject(refusal);
    // The buttons may be waiting for it under the mouse.
    UpdateViewStates();
    ShowValues();
}

bool CEditModel::OnActionEvent(CActionEvent& event)
{
    if (OnToolbarAction(event, Fdt::offlineFunction))
        return true;
    switch (event.GetActionId())
    {
    case ActionId::Ok:
        if (Apply())
            Core().RequestClose();
        return true;
    case ActionId::Cancel:
        // First, since the frame may close the control at once.
        Discard();
        // It may as well leave it open.
        Renew(Rebuild::All);
        Core().RequestClose();
        return true;
    case ActionId::Apply:
        Apply();
        return true;
    default:
        Methods().StartMethod(event.GetText());
        return true;
    }
}

void CEditModel::UpdateViewStates() const
{
    Controller().GetNavigationArea().ApplyViewStates(Core().GetItem("OfflineUIIcons"));
}

CEditModel::Changes CEditModel::GetChanges() const
{
    // The last report may not have arrived yet.
    UpdateViewStates();
    const INavigationArea& navigation = Controller().GetNavigationArea();
    if (navigation.HasState(someInvalidChanges) || !Drafts().IsEmpty())
        return Changes::SomeInvalid;
    return navigation.HasState(validChanges) ? Changes::Valid : Changes::None;
}

bool CEditModel::Apply()
{
    if (!IsEditable())
        return false;
    if (IApplicationView* const view = GetDeviceView())
        view->Commit();
    if (GetChanges() == Changes::SomeInvalid)
    {
        ShowProblem();
        return TellOfFailedApply();
    }
    const bool isApplied = Core().ManageEditSession(Fdt::EditSessionAction::ApplyChanges);
    Renew(Rebuild::All);
    return (isApplied && GetChanges() == Changes::None) || TellOfFailedApply();
}

bool CEditModel::TellOfFailedApply() const
{
    Core().ShowMessage(Fdt::MessageType::Exclamation, Texts().GetText("OFFLINEUI_MSGBOX_TITLE"),
                       Texts().GetText(m_isInUseElsewhere ? "DATA_SET_IN_USE" : "OFFLINEUI_APPLY_FAILED"));
    return false;
}

void CEditModel::Discard()
{
    // Another control that holds the data set may have changes of its own.
    if (Controller().IsDataSetLocked())
        Core().ManageEditSession(Fdt::EditSessionAction::DiscardChanges);
    Drafts().Clear();
    m_isSettled = true;
}

bool CEditModel::CanClose()
{
    if (!ConfirmEndOfMethod("OFFLINEUI_MSGBOX_TITLE", "OFFLINEUI_CANNOT_CLOSE_UI"))
        return false;
    // What a transfer brings or takes along is no longer the user's to decide.
    const bool hasNoSay = !Core().HasParameterAccess() || !Controller().IsDataSetLocked() || m_transfers > 0;
    return m_isSettled || hasNoSay || SettleChanges();
}

bool CEditModel::SettleChanges()
{
    switch (GetChanges())
    {
    case Changes::None:
        Discard();
        return true;
    case Changes::Valid:
        switch (Ask("OFFLINE_UI_CLOSE_WITH_VALID_MODIFICATIONS", Fdt::Buttons::YesNoCancel, Fdt::Button::No))
        {
        case Fdt::Button::Yes:
            return Apply();
        case Fdt::Button::No:
            Discard();
            return true;
        default:
            return false;
        }
    case Changes::SomeInvalid:
        if (Ask("OFFLINE_UI_CLOSE_WITH_INVALID_AND_VALID_MODIFICATIONS", Fdt::Buttons::OkCancel, Fdt::Button::Cancel) !=
            Fdt::Button::Ok)
            return false;
        Discard();
        return true;
    }
    return true;
}

Fdt::Button CEditModel::Ask(std::string_view questionKey, Fdt::Buttons buttons, Fdt::Button defaultAnswer) const
{
    return Core().Ask(Texts().GetText("OFFLINEUI_MSGBOX_TITLE"), Texts().GetText(questionKey), buttons, defaultAnswer);
}
}
