/*
 * Makes the general DTM that of a pressure gauge, by a constant description handed to the base and
 * by overrides that add functions, a note, a service sheet and a channel for displays.
 * Callback_InitNew wires these up once the base has done its part. The service state is an atomic
 * flag that only SetInService changes and that the function table reads. The note is changed only
 * in Callback_SetItem, under the lock of the data set.
 */
#include "tests/SecondDtm/GaugeDTM.h"

#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Infrastructure/LanguageSupport.h"
#include "tests/SecondDtm/Commands.h"
#include "tests/SecondDtm/Menus.h"
#include "tests/SecondDtm/Methods.h"

namespace
{
// SOURCE_DIR is fixed when compiling, so the source tree must still be in its place when the DTM
// runs.
std::string PathOf(std::string_view file)
{
    return SOURCE_DIR "/tests/SecondDtm/" + std::string(file);
}

constexpr DeviceDescription gauge{
    .commands = Gauge::commands,
    .createParameters = Gauge::CreateParameters,
    .uploaded = Gauge::transferred,
    .downloaded = Gauge::transferred,
    .uploadCommands = Gauge::uploadCommands,
    .downloadCommands = Gauge::downloadCommands,
    .methods = Gauge::methods,
    .userInterfaces = Gauge::userInterfaces,
    .informationFile = SOURCE_DIR "/tests/SecondDtm/DTMInfo.xml",
};
}

CGaugeDTM::CGaugeDTM() : CDTMCore(gauge) {}

Com::Guid CGaugeDTM::Callback_GetClassID() const
{
    using namespace Com;
    return "{8F1C0A52-6B7E-4D0B-9C1B-3E5D2A7F4C10}"_guid;
}

void CGaugeDTM::Callback_SetLanguage(const std::string& lcid)
{
    // The base goes first, and the gauge's own texts are then merged in for the same language.
    CDTMCore::Callback_SetLanguage(lcid);
    GetLanguageSupport().SetLanguage(PathOf("Language.xml"), lcid, CLanguageSupport::Load::Merge);
}

void CGaugeDTM::Callback_InitNew(CDeviceType& deviceType)
{
    CDTMCore::Callback_InitNew(deviceType);
    CHARTDeviceModel& device = Device();
    device.GetIdentificationService().SetExpectedDeviceTypes({{.manufacturer = 250, .deviceType = 7, .revision = 1}});

    // Every device needs this much; what follows is for those that have more to say. The simple gauge counts no
    // overloads, and its unit stands on its face.
    if (deviceType.GetVerInfo_Name() != "Simple gauge")
        device.GetUploadService().AddParameterId(Gauge::overload_count);
    else
        device.GetDownloadService().RemoveParameterId(Gauge::pressure_unit);
    // Callback_GetItem looks the note up by this very name.
    device.GetPersistenceService().AddAdditionalData(m_note, "Note");

    // Its own control hears of all values, the plant's overview of the pressure alone.
    GetStore(CParameters::online).AddNotificationTarget(std::string(Gauge::ownUserInterface));
    // Targets other than the overview get every id: a change of damping reaches the gauge's own
    // control and is held back from the overview.
    GetStore(CParameters::online).SetNotificationFilter([](std::uint32_t id, std::string_view target) {
        return target != Fdt::observeUserInterface || id == Gauge::pressure;
    });

    // The sheet is registered before the observer is added, because each change the observer hears
    // of replaces this sheet through ChangeDocumentation.
    device.GetDocumentationService().RegisterDocumentation(Gauge::serviceFunction, MakeServiceSheet());
    GetStore(CParameters::offline).GetPrimitiveParameter(Gauge::alarm_action).AddParameterObserver(*this);

    GetFunctionManagerImpl().LoadTemplateFromFile(PathOf("Functions.xml"));
    GetFunctionManagerImpl().SetDefaultFunctionId(Fdt::offlineFunction);

    ResetChannelCollection();
    m_displayPort.AddToGauge();
}

std::string CGaugeDTM::GetDeviceDescription() const
{
    return ::GetLanguageText("gauge_menu");
}

namespace
{
constexpr std::int32_t inServiceFunction = 20;
constexpr std::int32_t forgetNoteFunction = 21;

constexpr Fdt::OperationPhase servicePhases[] = {Fdt::OperationPhase::Commissioning, Fdt::OperationPhase::Service};

// in_service and forget_note have no progId and are carried out in Callback_ExecuteFunction. The
// small functions get the base class and cast it to CGaugeDTM; a DTM of another class would make
// the cast throw.
constexpr DtmFunction functions[] = {
    offlineParameterize,
    onlineParameterize,
    {.id = inServiceFunction,
     .labelKey = "in_service",
     .phases = servicePhases,
     .isChecked = [](const CDTMBase& dtm) { return dynamic_cast<const CGaugeDTM&>(dtm).IsInService(); }},
    {.id = forgetNoteFunction,
     .labelKey = "forget_note",
     .available = DtmFunction::Available::WithoutCommunication,
     .isVisible = [](const CDTMBase& dtm) { return dynamic_cast<const CGaugeDTM&>(dtm).HasNote(); }},
    {.id = Gauge::serviceFunction,
     .progId = Gauge::ownUserInterface,
     .labelKey = "gauge_service",
     .available = DtmFunction::Available::WithCommunication,
     .isPrintable = true},
};
}

std::span<const DtmFunction> CGaugeDTM::GetDtmFunctions() const
{
    return functions;
}

// Any id but forgetNoteFunction switches the service on or off, so a further function needs its
// own branch ahead of that. Forgetting the note can return false, when the data set can't be
// locked; switching the service returns true.
bool CGaugeDTM::Callback_ExecuteFunction(std::int32_t functionId, const std::string&, bool&)
{
    if (functionId == forgetNoteFunction)
        return Callback_SetItem("Note", Com::Variant(""));
    SetInService(!m_isInService);
    // Whoever has done the service looks at the settings next.
    if (!m_isInService)
        GetFunctionManagerImpl().OpenActiveXRequest(Fdt::onlineFunction);
    return true;
}

void CGaugeDTM::SetInService(bool isInService)
{
    // exchange sets the flag and gives its old value in one step. If two callers begin the service
    // at once, one of them returns here, and the transactions stay paired.
    if (m_isInService.exchange(isInService) == isInService)
        return;
    const std::string_view text = isInService ? "service_begins" : "service_ends";
    if (isInService)
        GetNotification().SignalAuditTrailTransaction(true);
    // The event belongs inside the transaction: the beginning is signalled before it, the end
    // after it.
    GetNotification().SignalAuditTrailEvent(AuditTrailEvent::GetFunctionEvent(::GetLanguageText(text)));
    if (!isInService)
        GetNotification().SignalAuditTrailTransaction(false);
    // The frame has to ask for the functions again, as isChecked of in_service now answers
    // differently.
    GetNotification().SignalFunctionChanged();
}

void CGaugeDTM::LoadFrameSchemas()
{
    CDTMCore::LoadFrameSchemas();
    // The base has to load the schemas before one can be asked for.
    if (IsFrameSchemaAvailable("DTMStateSchema.xml"))
        SetFdtVersion(Fdt::FdtVersion::Fdt121);
}

CDTMParameterDocument CGaugeDTM::CreateParameterDocument() const
{
    return CDTMParameterDocument::LoadTemplateFromFile(PathOf("ParameterDocument.xml"));
}

// A service that nobody has ended ends with the DTM.
void CGaugeDTM::PublishIfConfigured()
{
    // Closes the audit trail's transaction before the base publishes. Without a running service it
    // does nothing, as the flag is already false.
    SetInService(false);
    CDTMCore::PublishIfConfigured();
}

CDMDocumentation CGaugeDTM::MakeServiceSheet() const
{
    CDMDocumentation sheet{.sections = {{.name = ::GetLanguageText("gauge_menu"),
                                         .parameters = {Gauge::damping, Gauge::location, Gauge::last_service}}}};
    // The offline values decide, the same store on which the observer of the alarm action is set.
    if (Gauge::HasAlarm(GetStore(CParameters::offline)))
        sheet.sections.push_back(
            {.name = ::GetLanguageText("gauge_alarms"), .parameters = {Gauge::lower_alarm, Gauge::upper_alarm}});
    return sheet;
}

void CGaugeDTM::OnParameterEvaluated(std::uint32_t, std::int32_t)
{
    Device().GetDocumentationService().ChangeDocumentation(Gauge::serviceFunction, MakeServiceSheet());
}

void CGaugeDTM::OnParameterValueSet(std::uint32_t parameterId, std::int32_t context)
{
    OnParameterEvaluated(parameterId, context);
}

bool CGaugeDTM::SetServiceReport(const std::string& report) const
{
    CDocumentationService& documentation = Device().GetDocumentationService();
    // The old report goes in any case, so an empty text is enough to remove it and counts as
    // success.
    documentation.UnregisterFunctionDocumentation(Gauge::serviceFunction);
    return report.empty() || documentation.RegisterFunctionDocumentation(Gauge::serviceFunction, report);
}

Com::Variant CGaugeDTM::Callback_GetItem(const std::string& name)
{
    if (name == "ServiceView")
    {
        const auto view = Device().GetUIService().FindView(GetUserInfo(), Gauge::ownUserInterface, "service");
        return view ? Com::Variant(std::to_string(*view)) : Com::Variant();
    }
    // FindDevice can return null. Then, as for a name without additional data, the base answers.
    CHARTDeviceModel* const device = FindDevice();
    const IPersistence* const data = device ? device->GetPersistenceService().GetAdditionalData(name) : nullptr;
    return data ? Com::Variant(data->WriteToXML()) : CDTMCore::Callback_GetItem(name);
}

bool CGaugeDTM::Callback_SetItem(const std::string& name, const Com::Variant& value)
{
    if (name == "ServiceReport")
        return SetServiceReport(value.ToText());
    if (name != "Note")
        return CDTMCore::Callback_SetItem(name, value);
    // Another user may be at work on the data set.
    const CDataSetLock lock(GetPersistenceManager());
    // Without the lock the note stays as it was. With it, the lock is held to the end of the
    // method and so covers Publish too.
    if (!lock)
        return false;
    m_note.SetValue(value.ToText());
    GetPersistenceManager().Publish();
    return true;
}
