#include "Framework/Core/EditSessions.h"

#include "DeviceModel/Methods/MethodPage.h"
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "DeviceModel/Services/ValueText.h"
#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/AtEnd.h"

#include <algorithm>

using Action = Fdt::EditSessionAction;
using Place = CRequestWorker::Place;

namespace
{
constexpr auto offlineKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Offline);
constexpr auto onlineKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Online);
constexpr auto simulationKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Simulation);

bool IsOnline(std::int32_t uiKind)
{
    return uiKind == 0 || uiKind == onlineKind;
}
}

std::int32_t CEditSessions::GetDataSet(std::int32_t uiKind)
{
    switch (uiKind)
    {
    case 0:
    case onlineKind:
    case 4:
    case 12:
        return CParameters::online;
    case simulationKind:
    case CParameters::test:
        m_dtm.GetSimulation();
        return CParameters::test;
    default:
        return uiKind;
    }
}

bool CEditSessions::Push(Place place, std::function<void(const std::stop_token&)> run)
{
    return m_dtm.GetWorker().HasRoom() && m_dtm.GetWorker().Push(place, {.run = std::move(run)});
}

bool CEditSessions::PushForDevice(Place place, std::function<void()> run)
{
    return Push(place,
                [this, device = m_dtm.GetSession().GetDevice(), run = std::move(run)](const std::stop_token& stop) {
                    if (m_dtm.GetSession().Prepare(stop, device))
                        run();
                });
}

bool CEditSessions::Manage(std::int32_t uiKind, Action action, const std::string& data)
{
    const std::int32_t dataSet = GetDataSet(uiKind);
    const bool isOnline = IsOnline(uiKind);
    switch (action)
    {
    case Action::Start:
        if (!isOnline)
            break;
        return Push(Place::Front, [this, cancel = m_dtm.GetSession().Announce()](const std::stop_token& stop) {
            // The window names the device by its tag.
            if (m_dtm.GetSession().Prepare(stop, {}, cancel))
                RequestRead({}, StandardParameter::tag, Place::Front);
        });
    case Action::CancelConsistencyUpload:
        if (data != "CancelConsistencyUpload")
            break;
        m_dtm.GetSession().CancelPreparation();
        return false;
    case Action::ApplyChanges:
        return uiKind == offlineKind && ApplyOfflineChanges();
    case Action::DiscardChanges:
        return DiscardChanges(dataSet);
    case Action::ReadParameter:
        if (!isOnline)
            break;
        return m_dtm.GetWorker().HasRoom() && RequestRead({}, CConversions::to_unsigned_long(data), Place::Back);
    case Action::WriteParameter:
        if (!isOnline)
            break;
        return m_dtm.GetWorker().HasRoom() && RequestWrite({}, CConversions::to_unsigned_long(data), Place::Front);
    case Action::CancelReads:
        if (isOnline)
            CancelRequests(CommandRequest::Kind::ParameterRead, {});
        return true;
    case Action::CancelWrites:
        if (isOnline)
            CancelRequests(CommandRequest::Kind::ParameterWrite, {});
        return true;
    case Action::Print:
        m_dtm.GetNotification().SignalPrint(CConversions::to_long(data), true);
        return true;
    case Action::RegisterDocumentation:
        RegisterDocumentation(data);
        return true;
    case Action::ReportFailedUpload:
        break;
    case Action::ExecutePreEditActions:
        return isOnline && HasPreEditAction(dataSet, data) &&
               PushEditAction(
                   [this, dataSet, data] { m_dtm.Device().GetUIService().ExecutePreEditActions(dataSet, data); },
                   "PREEDIT_ACTION_DEVICE_DISCONNECT");
    case Action::ExecutePostEditAction: {
        const std::uint32_t id = CConversions::to_unsigned_long(data);
        return isOnline && HasPostEditAction(dataSet, id) &&
               PushEditAction([this, dataSet, id] { m_dtm.Device().GetUIService().ExecutePostEditAction(dataSet, id); },
                              "POSTEDIT_ACTION_DEVICE_DISCONNECT");
    }
    case Action::MayClose:
        return MayClose(uiKind);
    case Action::ApplyData:
        return ApplyData(data);
    case Action::Reevaluate:
        if (dataSet == CParameters::offline)
            UpdateOfflineNavigation();
        return false;
    case Action::ExecuteCommand:
        if (!isOnline)
            break;
        return PushForDevice(Place::Back, [this, data] {
            m_dtm.Device().GetHartCommunicationService().ExecuteCommand(ParseCommandIdentifier(data),
                                                                        m_dtm.GetStore(CParameters::online));
        });
    }
    // Nothing to do. A control may take a no for a full queue, and ask again.
    return m_dtm.GetWorker().HasRoom();
}

// Single values

bool CEditSessions::RequestRead(const std::string& key, std::uint32_t parameterId, Place place)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    auto* const parameter = dynamic_cast<CPrimitiveParameter*>(online.FindParameter(parameterId));
    if (!parameter || !parameter->IsTransmittable())
        return false;
    if (!CDTMStateMachine::IsCommunicationState(m_dtm.GetStatus().GetState()))
    {
        m_dtm.GetSession().Invalidate(parameterId);
        return false;
    }
    const auto isSame = [&](const CommandRequest& request) {
        return request.kind == CommandRequest::Kind::ParameterRead && request.key == key &&
               request.parameterId == parameterId;
    };
    if (m_dtm.GetWorker().IsWaiting(isSame))
        return true;

    const std::uint32_t before = online.GetArrivalCount();
    const auto read = [this, parameter, parameterId, &online, before, device = m_dtm.GetSession().GetDevice(),
                       cancel = m_dtm.GetSession().Announce()](const std::stop_token& stop) {
        if (!m_dtm.GetSession().Prepare(stop, device, cancel))
            return m_dtm.GetSession().Invalidate(parameterId);
        const auto hasCome = [&] {
            const auto lock = LockValues(online);
            return parameter->IsValueValid() && static_cast<std::int32_t>(parameter->GetArrival() - before) > 0;
        };
        // One command brings several values.
        if (hasCome())
            return;
        try
        {
            m_dtm.Device().GetCommunicationService().ReadParameter(parameterId, online);
        }
        catch (const CBaseException&) // the user has been told
        {
            if (!stop.stop_requested())
                m_dtm.GetSession().OnReadFailed();
        }
    };
    return m_dtm.GetWorker().Push(
        place, {.kind = CommandRequest::Kind::ParameterRead, .key = key, .parameterId = parameterId, .run = read});
}

bool CEditSessions::RequestWrite(const std::string& key, std::uint32_t parameterId, Place place)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const CParameterBase* const parameter = online.FindParameter(parameterId);
    if (!parameter || !parameter->IsTransmittable())
        return false;
    {
        const auto lock = LockValues(online);
        online.AwaitDelivery(parameterId);
    }
    const auto run = [this, parameterId](const std::stop_token& stop) {
        Deliver(parameterId, m_dtm.GetSession().Prepare(stop));
    };
    const auto drop = [this, parameterId] { Deliver(parameterId, false); };
    const bool isAccepted = m_dtm.GetWorker().Push(place, {.kind = CommandRequest::Kind::ParameterWrite,
                                                           .key = key,
                                                           .parameterId = parameterId,
                                                           .run = run,
                                                           .drop = drop});
    if (!isAccepted)
        drop();
    return isAccepted;
}

// Without the device nobody knows its value any more.
void CEditSessions::Deliver(std::uint32_t parameterId, bool isDeviceReady)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto change = [&](void (CVirtualMemory::*step)(std::uint32_t)) {
        const auto lock = LockValues(online);
        (online.*step)(parameterId);
    };
    change(&CVirtualMemory::BeginDelivery);
    const System::AtEnd end([&] { change(&CVirtualMemory::EndDelivery); });
    if (isDeviceReady)
        Write(parameterId);
    else
        m_dtm.GetSession().Invalidate(parameterId);
}

void CEditSessions::Write(std::uint32_t parameterId)
{
    if (!AgreesToChangeLoop(parameterId))
    {
        // What the user entered is not what the device has.
        m_dtm.GetSession().Invalidate(parameterId);
        RequestRead({}, parameterId, Place::Front);
        return;
    }
    try
    {
        m_dtm.Device().GetCommunicationService().WriteParameter(parameterId, m_dtm.GetStore(CParameters::online),
                                                                CCommunicationService::Dependents::ReadAgain);
    }
    catch (const CBaseException&)
    {
        // The device keeps a value of its own, and the user wants to see that.
        RequestRead({}, parameterId, Place::Front);
        throw;
    }
    m_dtm.GetTagAndAddress().FollowDevice(parameterId);
    m_dtm.GetStatus().SetDataSetState(Fdt::DataSetState::ValidModified);
}

bool CEditSessions::AgreesToChangeLoop(std::uint32_t parameterId) const
{
    const auto movesLoop = m_dtm.Device().GetDescription().movesLoop;
    return std::ranges::find(movesLoop, parameterId) == movesLoop.end() ||
           m_dtm.GetDialog().Ask({Fdt::MessageType::Exclamation,
                                  GetLanguageText("DTMCOREIMPL_DEVICE_LOOP_WARNING_VARIABLES_DLG_TITLE"),
                                  GetLanguageText("DTMCOREIMPL_DEVICE_LOOP_WARNING_VARIABLES_MSG"),
                                  Fdt::Buttons::OkCancel, Fdt::Button::Cancel}) == Fdt::Button::Ok;
}

void CEditSessions::CancelRequests(CommandRequest::Kind kind, const std::string& key)
{
    m_dtm.GetWorker().Drop(
        [&](const CommandRequest& request) { return request.kind == kind && (key.empty() || request.key == key); });
}

// The device methods around an edit

bool CEditSessions::HasPreEditAction(std::int32_t dataSet, const std::string& listOfControls) const
{
    const std::string viewData = m_dtm.Device().GetUIService().GetViewData(dataSet, listOfControls);
    const Xml::Document document = GetXMLLoader().LoadFromString(viewData, XmlCheck::WellFormed);
    return CXMLUtilities::GetNodeValue(document, "/ViewData/@preEditActionFlag") == "1";
}

bool CEditSessions::HasPostEditAction(std::int32_t dataSet, std::uint32_t parameterId) const
{
    const auto* const parameter =
        dynamic_cast<const CPrimitiveParameter*>(m_dtm.GetStore(dataSet).FindParameter(parameterId));
    return parameter && parameter->GetPostEditAction() != 0;
}

// The controls show a page from the begin to the end, whatever becomes of the request.
bool CEditSessions::PushEditAction(std::function<void()> run, std::string_view disconnectedKey)
{
    if (!m_dtm.GetWorker().HasRoom())
        return false;
    IUIManager& controls = m_dtm.GetUIManager();
    CGate::Pass pass = m_dtm.GetGate().Enter(CGate::Use::Method);
    const auto finish = [&controls] { controls.NotifyAll(Fdt::Notification::EditActionFinished, {}); };
    controls.NotifyAll(Fdt::Notification::EditActionStarted,
                       CMethodPage(GetLanguageText("DTMCOREIMPL_EDITACTION_RUN")).GetDocument().ToXml());
    auto runAndFinish = [this, run = std::move(run), disconnectedKey, finish,
                         pass = std::move(pass)](const std::stop_token&) mutable {
        try
        {
            const bool isConnected = CDTMStateMachine::IsCommunicationState(m_dtm.GetStatus().GetState()) &&
                                     m_dtm.Device().GetIdentificationService().IsSameDeviceConnected();
            if (isConnected)
                run();
            else
                m_dtm.GetNotification().SignalError(GetLanguageText(disconnectedKey));
        }
        catch (...)
        {
            LogCurrentException(m_dtm.GetStatus().GetTag());
        }
        pass.reset();
        finish();
    };
    const bool isAccepted = m_dtm.GetWorker().Push(
        Place::Back, {.kind = CommandRequest::Kind::Method, .run = std::move(runAndFinish), .drop = finish});
    if (!isAccepted)
        finish();
    return isAccepted;
}

// Edits of the data set

std::string CEditSessions::SetEngineeringValue(std::int32_t uiKind, std::uint32_t parameterId, const std::string& value)
{
    const std::int32_t dataSet = GetDataSet(uiKind);
    if (dataSet == CParameters::offline && !m_dtm.GetGate().Accepts(CGate::Use::Edit))
        return GetLanguageText("DATA_SET_IN_TRANSFER");
    if (dataSet == CParameters::test)
        return m_dtm.GetSimulation().SetValue(parameterId, value);
    std::string refusal = EnterValue(dataSet, parameterId, value);
    if (dataSet == CParameters::offline)
        UpdateOfflineNavigation();
    const auto* const parameter =
        dynamic_cast<const CPrimitiveParameter*>(m_dtm.GetStore(dataSet).FindParameter(parameterId));
    if (parameter && parameter->HasUpdaters())
        m_dtm.GetUIManager().NotifyAll(Fdt::Notification::RelationsEvaluated, {});
    return refusal;
}

// What changes is told to the frame's audit trail, but for passwords.
std::string CEditSessions::EnterValue(std::int32_t dataSet, std::uint32_t parameterId, const std::string& value)
{
    const CVirtualMemory& store = m_dtm.GetStore(dataSet);
    const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.FindParameter(parameterId));
    const auto getText = [&] {
        return parameter && !parameter->GetDescription().secret ? GetValueText(*parameter) : std::string();
    };
    auto lock = LockValues(store);
    const std::string before = getText();
    std::string refusal = m_dtm.Device().GetUIService().SetEngineeringValue(dataSet, parameterId, value);
    const std::string after = getText();
    lock.unlock();
    if (after != before)
    {
        m_dtm.GetNotification().SignalAuditTrailEvent(
            AuditTrailEvent::GetVariableEvent(GetOptionalText(parameter->GetLabel()), before, after));
    }
    return refusal;
}

void CEditSessions::UpdateOfflineNavigation()
{
    const std::string control(Fdt::offlineUserInterface);
    m_dtm.GetUIManager().NotifyControl(
        control, Fdt::Notification::NavigationChanged,
        m_dtm.Device().GetUIService().GetNavigationDescription(m_dtm.GetUserInfo(), control, CParameters::offline));
}

// One value that was entered in the online control, but belongs to the data set.
bool CEditSessions::ApplyData(const std::string& data)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(data, XmlCheck::Schema);
    const auto read = [&](std::string_view name) {
        return CXMLUtilities::GetAttributeValue(document, "//ApplyData", name, Presence::Required);
    };
    const std::uint32_t id = CConversions::to_unsigned_long(read("parameterId"));
    return SetEngineeringValue(offlineKind, id, read("newValue")).empty() && ApplyOfflineChanges();
}

// False when the data set is locked by somebody else; the edits then stay as they are.
bool CEditSessions::ApplyOfflineChanges()
{
    if (!m_dtm.GetGate().Accepts(CGate::Use::Edit))
    {
        m_dtm.GetNotification().SignalError(GetLanguageText("DATA_SET_IN_TRANSFER"));
        return false;
    }
    const CDataSetLock frameLock(m_dtm.GetPersistenceManager());
    if (!frameLock)
    {
        m_dtm.GetNotification().SignalError(CBaseException(ErrorCode::DataSetCannotBeLocked).GetErrorMessage());
        return false;
    }
    CVirtualMemory& dataSet = m_dtm.GetStore(CParameters::offline);
    bool isNewTag = false;
    const bool isChange = [&] {
        const auto lock = LockValues(dataSet);
        isNewTag = !dataSet.GetPrimitiveParameter(StandardParameter::tag).GetValueWrapper().IsUnmodified();
        return dataSet.ApplyEdit();
    }();
    if (isNewTag)
    {
        m_dtm.GetTagAndAddress().TakeTagOfDataSet();
        m_dtm.GetNotification().SignalParameterChanged();
    }
    if (!isChange)
        return true;
    m_dtm.GetStatus().SetDataSetState(Fdt::DataSetState::ValidModified);
    m_dtm.GetPersistenceManager().SetDirty();
    m_dtm.GetPersistenceManager().Publish(CPersistenceManager::Rebuild::Always);
    return true;
}

bool CEditSessions::DiscardChanges(std::int32_t dataSet)
{
    if (dataSet == CParameters::offline && !m_dtm.GetGate().Accepts(CGate::Use::Edit))
        return false;
    CVirtualMemory& store = m_dtm.GetStore(dataSet);
    const auto lock = LockValues(store);
    store.CancelEdit();
    return true;
}

// Edits are kept until the user says plainly that they are not wanted.
bool CEditSessions::MayClose(std::int32_t uiKind)
{
    const auto isModified = [&] {
        const CVirtualMemory& dataSet = m_dtm.GetStore(CParameters::offline);
        const auto lock = LockValues(dataSet);
        return dataSet.IsModified();
    };
    if (uiKind != offlineKind || !isModified())
        return true;
    const Fdt::Button answer = m_dtm.GetDialog().Ask(
        {Fdt::MessageType::Question, GetLanguageText("OFFLINEUI_MSGBOX_TITLE"),
         GetLanguageText("OFFLINEUI_ASK_USER_CLOSE_UI_V11"), Fdt::Buttons::YesNo, Fdt::Button::No});
    if (answer == Fdt::Button::Yes)
        return ApplyOfflineChanges();
    if (answer != Fdt::Button::No)
        return false;
    return DiscardChanges(CParameters::offline);
}

void CEditSessions::RegisterDocumentation(const std::string& data)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(data, XmlCheck::Schema);
    const std::string functionId =
        CXMLUtilities::GetAttributeValue(document, "//UserDocumentation", "functionId", Presence::Required);
    m_dtm.Device().GetDocumentationService().RegisterFunctionDocumentation(
        CConversions::to_long(functionId), document.Select("//UserDocumentation/DocumentationData").ToXml());
}
