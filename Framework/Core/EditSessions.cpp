/*
 * Carries out what controls ask for during an edit session: reads and writes of single values,
 * device methods around an edit, and changes to the data set. Manage maps the kind of control to a
 * data set, then acts at once or queues a request for the worker. Entered values pass through
 * SetEngineeringValue and stay edits until ApplyOfflineChanges or DiscardChanges settles them.
 * Edits of the offline data set first ask the gate, so that they do not mix with a transfer.
 */
#include "Framework/Core/EditSessions.h"

#include "DeviceModel/Methods/MethodPage.h"
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "DeviceModel/Services/ValueText.h"
#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Core/Consequences.h"
#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

#include <algorithm>

using Action = Fdt::EditSessionAction;
using Place = CRequestWorker::Place;

namespace
{
constexpr auto offlineKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Offline);
constexpr auto onlineKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Online);
constexpr auto configurationKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Configuration);
constexpr auto onlineParameterizationKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::OnlineParameterization);
constexpr auto simulationKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Simulation);

// Narrower than GetDataSet: configuration and online parameterization share the online data set,
// but Manage starts no reads, writes or device methods for them.
bool IsOnline(std::int32_t uiKind)
{
    return uiKind == 0 || uiKind == onlineKind;
}
}

// A kind without a case is taken as the number of a data set. The offline kind passes through this
// way, and the comparisons with CParameters::offline count on the two being equal.
std::int32_t CEditSessions::GetDataSet(std::int32_t uiKind)
{
    switch (uiKind)
    {
    case 0:
    case onlineKind:
    case configurationKind:
    case onlineParameterizationKind:
        return CParameters::online;
    case simulationKind:
    case CParameters::test:
        // Called for its effect alone: the simulation is made on the first request, before anyone
        // uses the test data set.
        m_dtm.GetSimulation();
        return CParameters::test;
    default:
        return uiKind;
    }
}

// False means that the request was not queued and run will not be called for it.
bool CEditSessions::Push(Place place, std::function<void(const std::stop_token&)> run)
{
    return m_dtm.GetWorker().HasRoom() && m_dtm.GetWorker().Push(place, {.run = std::move(run)});
}

bool CEditSessions::PushForDevice(Place place, std::function<void(const std::stop_token&)> run)
{
    // The device is noted when the request is made, not when its turn comes. If Prepare fails for
    // that device, run is skipped.
    return Push(place,
                [this, device = m_dtm.GetSession().GetDevice(), run = std::move(run)](const std::stop_token& stop) {
                    if (m_dtm.GetSession().Prepare(stop, device))
                        run(stop);
                });
}

// For queued work, true means accepted, not done; the outcome comes later from the worker. Actions
// that do not suit the control leave the switch by break.
bool CEditSessions::Manage(std::int32_t uiKind, Action action, const std::string& data)
{
    const std::int32_t dataSet = GetDataSet(uiKind);
    const bool isOnline = IsOnline(uiKind);
    switch (action)
    {
    case Action::Start:
        if (!isOnline)
            break;
        // Announce is called while the request is put together, so its cancel handle exists before
        // the worker reaches Prepare.
        return Push(Place::Front, [this, cancel = m_dtm.GetSession().Announce()](const std::stop_token& stop) {
            // The window names the device by its tag.
            if (m_dtm.GetSession().Prepare(stop, {}, cancel))
                m_dtm.GetSingleValues().RequestRead({}, StandardParameter::tag, Place::Front);
        });
    case Action::CancelConsistencyUpload:
        if (data != "CancelConsistencyUpload")
            break;
        // Called directly, because a queued request would have to wait behind the very preparation
        // it is meant to end.
        m_dtm.GetSession().CancelPreparation();
        return false;
    case Action::ApplyChanges:
        return uiKind == offlineKind && ApplyOfflineChanges();
    case Action::DiscardChanges:
        return DiscardChanges(dataSet);
    case Action::ReadParameter:
        if (!isOnline)
            break;
        return m_dtm.GetWorker().HasRoom() &&
               m_dtm.GetSingleValues().RequestRead({}, CConversions::to_unsigned_long(data), Place::Back);
    case Action::WriteParameter:
        if (!isOnline)
            break;
        // Writes go to the front and reads to the back, so an entered value overtakes the reads
        // that still wait.
        return m_dtm.GetWorker().HasRoom() &&
               m_dtm.GetSingleValues().RequestWrite({}, CConversions::to_unsigned_long(data), Place::Front);
    case Action::CancelReads:
        // For other controls there is nothing to cancel, and the answer is still yes.
        if (isOnline)
            m_dtm.GetSingleValues().CancelRequests(CommandRequest::Kind::ParameterRead, {});
        return true;
    case Action::CancelWrites:
        if (isOnline)
            m_dtm.GetSingleValues().CancelRequests(CommandRequest::Kind::ParameterWrite, {});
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
        // The checks run from left to right: without a pre-edit action nothing is queued and no
        // method page appears.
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
        // The data is copied into the request, since it is parsed only when the worker runs it.
        // The worker's stop token goes into the exchange.
        return PushForDevice(Place::Back, [this, data](const std::stop_token& stop) {
            CExchange exchange{.store = m_dtm.GetStore(CParameters::online), .stop = stop};
            m_dtm.Device().GetHartCommunicationService().ExecuteCommand(ParseCommandIdentifier(data), exchange);
        });
    }
    // Nothing to do. A control may take a no for a full queue, and ask again.
    return m_dtm.GetWorker().HasRoom();
}

// The device methods around an edit

bool CEditSessions::HasPreEditAction(std::int32_t dataSet, const std::string& listOfControls) const
{
    // The flag is found in the view data that the UI service builds for these controls. Anything
    // but "1", a missing flag included, means no action.
    const std::string viewData = m_dtm.Device().GetUIService().GetViewData(dataSet, listOfControls);
    const Xml::Document document = GetXMLLoader().LoadFromString(viewData, XmlCheck::WellFormed);
    return CXMLUtilities::GetNodeValue(document, "/ViewData/@preEditActionFlag") == "1";
}

bool CEditSessions::HasPostEditAction(std::int32_t dataSet, std::uint32_t parameterId) const
{
    // The cast gives null for an unknown id as well as for a parameter that is not primitive, and
    // both count as having no action.
    const auto* const parameter =
        dynamic_cast<const CPrimitiveParameter*>(m_dtm.GetStore(dataSet).FindParameter(parameterId));
    return parameter && parameter->GetPostEditAction() != 0;
}

// The controls show a page from the begin to the end, whatever becomes of the request.
bool CEditSessions::PushEditAction(std::function<void()> run, std::string_view disconnectedKey)
{
    // Asked before the controls are told of a start, so a queue already full shows no page.
    if (!m_dtm.GetWorker().HasRoom())
        return false;
    IUIManager& controls = m_dtm.GetUIManager();
    // Entered before queueing, so the gate counts the method while it still waits. The request
    // carries the pass with it.
    CGate::Pass pass = m_dtm.GetGate().Enter(CGate::Use::Method);
    const auto finish = [&controls] { controls.NotifyAll(Fdt::Notification::EditActionFinished, {}); };
    controls.NotifyAll(Fdt::Notification::EditActionStarted,
                       CMethodPage(GetLanguageText("DTMCOREIMPL_EDITACTION_RUN")).GetDocument().ToXml());
    auto runAndFinish = [this, run = std::move(run), disconnectedKey, finish, device = m_dtm.GetSession().GetDevice(),
                         pass = std::move(pass)](const std::stop_token&) mutable {
        // Nothing may escape from here, or the pass would not be given back in order and the
        // controls would keep showing the page.
        try
        {
            // The state is checked first, so the device is identified only while there is
            // communication. If it is connected but the session now means another device, the
            // action is left out without an error.
            const bool isConnected = CDTMStateMachine::IsCommunicationState(m_dtm.GetStatus().GetState()) &&
                                     m_dtm.Device().GetIdentificationService().IsSameDeviceConnected();
            if (isConnected && m_dtm.GetSession().IsMeant(device))
                run();
            else if (!isConnected)
                m_dtm.GetNotification().SignalError(GetLanguageText(disconnectedKey));
        }
        catch (...)
        {
            LogCurrentException(m_dtm.GetStatus().GetTag());
        }
        // Given back before the controls hear of the end, so that one which reacts at once does
        // not find this method still in the gate.
        pass.reset();
        finish();
    };
    // The end is told in each outcome: after the run, through drop when the request is discarded,
    // and below when the queue does not accept it.
    const bool isAccepted = m_dtm.GetWorker().Push(
        Place::Back, {.kind = CommandRequest::Kind::Method, .run = std::move(runAndFinish), .drop = finish});
    if (!isAccepted)
        finish();
    return isAccepted;
}

// Edits of the data set

std::string CEditSessions::SetEngineeringValue(std::int32_t uiKind, std::uint32_t parameterId, const std::string& value)
{
    // Returns an empty text when the value was taken, otherwise the reason for the refusal. The
    // value is only entered; applying it is a separate step.
    const std::int32_t dataSet = GetDataSet(uiKind);
    if (dataSet == CParameters::offline && !m_dtm.GetGate().Accepts(CGate::Use::Edit))
        return GetLanguageText("DATA_SET_IN_TRANSFER");
    // Simulated values leave here, so they cause no audit trail event and no update of the
    // navigation.
    if (dataSet == CParameters::test)
        return m_dtm.GetSimulation().SetValue(parameterId, value);
    std::string refusal = EnterValue(dataSet, parameterId, value);
    // Done after a refusal too, since the navigation is built anew from the data set as it now
    // stands.
    if (dataSet == CParameters::offline)
        UpdateOfflineNavigation();
    const auto* const parameter =
        dynamic_cast<const CPrimitiveParameter*>(m_dtm.GetStore(dataSet).FindParameter(parameterId));
    // Other parameters may depend on this one, so all controls are told, not just the one that
    // made the entry.
    if (parameter && parameter->HasUpdaters())
        m_dtm.GetUIManager().NotifyAll(Fdt::Notification::RelationsEvaluated, {});
    return refusal;
}

// What changes is told to the frame's audit trail, but for passwords.
std::string CEditSessions::EnterValue(std::int32_t dataSet, std::uint32_t parameterId, const std::string& value)
{
    const CVirtualMemory& store = m_dtm.GetStore(dataSet);
    const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(store.FindParameter(parameterId));
    // Empty for a secret or unknown parameter. Both texts are then equal, and no event is sent for
    // it.
    const auto getText = [&] {
        return parameter && !parameter->GetDescription().secret ? GetValueText(*parameter) : std::string();
    };
    // Held from the old text to the new one, so that no other thread's change is taken for a
    // result of this entry.
    auto lock = LockValues(store);
    const std::string before = getText();
    std::optional<CConsequences> consequences;
    // Made before the value is set, because it has to compare the dependent values with their
    // earlier state.
    if (parameter && dataSet == CParameters::offline)
        consequences.emplace(*parameter);
    std::string refusal = dataSet == CParameters::online
                              ? m_dtm.GetSingleValues().Enter(parameterId, value)
                              : m_dtm.Device().GetUIService().SetEngineeringValue(dataSet, parameterId, value);
    const std::string after = getText();
    const auto others = consequences ? consequences->GetChanges() : std::vector<CConsequences::Change>();
    const std::string warning = consequences ? consequences->GetWarning() : std::string();
    // Released before the frame is called, so no other thread waits for the values while the frame
    // handles the events.
    lock.unlock();
    // A difference also proves that the parameter was found, since an unknown one gives two empty
    // texts. That is why it is used here without a check for null.
    if (after != before)
    {
        m_dtm.GetNotification().SignalAuditTrailEvent(
            AuditTrailEvent::GetVariableEvent(GetOptionalText(parameter->GetLabel()), before, after));
    }
    for (const auto& [label, old, now] : others)
        m_dtm.GetNotification().SignalAuditTrailEvent(AuditTrailEvent::GetVariableEvent(label, old, now));
    // The control first shows the entry.
    if (!warning.empty())
        m_dtm.Post([this, warning] {
            m_dtm.GetDialog().ShowMessage(Fdt::MessageType::Information, GetLanguageText("OFFLINEUI_MSGBOX_TITLE"),
                                          warning);
        });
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
    // A refused value stops before the apply step. An accepted one is applied together with any
    // other edits that wait in the data set.
    return SetEngineeringValue(offlineKind, id, read("newValue")).empty() && ApplyOfflineChanges();
}

// What is refused stays an edit.
bool CEditSessions::ApplyOfflineChanges()
{
    if (!m_dtm.GetGate().Accepts(CGate::Use::Edit))
    {
        m_dtm.GetNotification().SignalError(GetLanguageText("DATA_SET_IN_TRANSFER"));
        return false;
    }
    // The frame and its user are asked first, and no transfer may begin meanwhile.
    const CGate::Pass edit = m_dtm.GetGate().Enter(CGate::Use::Edit);
    // Held until the method returns, so the question to the frame, the change and the publishing
    // happen under one lock.
    const CDataSetLock frameLock(m_dtm.GetPersistenceManager());
    if (const std::string refusal = m_dtm.GetPersistenceManager().AskToChange(); !refusal.empty())
    {
        m_dtm.GetNotification().SignalError(refusal);
        return false;
    }
    CVirtualMemory& dataSet = m_dtm.GetStore(CParameters::offline);
    // Checked before anything is applied, so an incomplete data set keeps its edits and the user
    // can fill in what is missing.
    if (const std::string missing = DescribeSettingsToEnter(dataSet); !missing.empty())
    {
        m_dtm.GetNotification().SignalError(missing);
        return false;
    }
    bool isNewTag = false;
    // The lambda limits the value lock to reading the mark and applying; the tag, the status and
    // the frame are dealt with after its release.
    const bool isChange = [&] {
        const auto lock = LockValues(dataSet);
        // Must be read before ApplyEdit, which takes the edits over; afterwards the mark could no
        // longer tell whether the tag was edited.
        isNewTag = !dataSet.GetPrimitiveParameter(StandardParameter::tag).GetValueWrapper().IsUnmodified();
        return dataSet.ApplyEdit();
    }();
    if (isNewTag)
        m_dtm.GetTagAndAddress().TakeTagOfDataSet();
    // Applying without a real change leaves the state alone, but the data set is still published
    // below.
    if (isChange)
        m_dtm.GetStatus().SetDataSetState(Fdt::DataSetState::ValidModified);
    m_dtm.GetPersistenceManager().Publish();
    // Sent after publishing, so a frame that reacts by reading finds the new tag.
    if (isNewTag)
        m_dtm.GetNotification().SignalParameterChanged();
    return true;
}

bool CEditSessions::DiscardChanges(std::int32_t dataSet)
{
    // Only the offline data set takes part in transfers, so the other data sets can be reset
    // without asking the gate.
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
    // The lock covers only this question. It must be free again before the dialog, which can stay
    // open for as long as the user likes.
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
    // With Yes the control closes only if applying succeeds; after a refusal it stays open with
    // its edits. An answer that is neither Yes nor No keeps it open too.
    if (answer == Fdt::Button::Yes)
        return ApplyOfflineChanges();
    if (answer != Fdt::Button::No)
        return false;
    return DiscardChanges(CParameters::offline);
}

void CEditSessions::RegisterDocumentation(const std::string& data)
{
    // The function id is required. The DocumentationData element is passed on as XML text and is
    // not interpreted here.
    const Xml::Document document = GetXMLLoader().LoadFromString(data, XmlCheck::Schema);
    const std::string functionId =
        CXMLUtilities::GetAttributeValue(document, "//UserDocumentation", "functionId", Presence::Required);
    m_dtm.Device().GetDocumentationService().RegisterFunctionDocumentation(
        CConversions::to_long(functionId), document.Select("//UserDocumentation/DocumentationData").ToXml());
}
