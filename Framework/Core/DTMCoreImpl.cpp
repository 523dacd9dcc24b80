/*
 * Joins the frame's callbacks to the device model, the tag and address, the branding and the
 * communication. Initialize reads the settings and sets the state triggers; the device exists only
 * after Callback_InitNew has called StartDevice, and until then Device() throws. Stored values are
 * loaded later into the objects registered there, and OnStateChanged completes this. Parameter
 * documents go through the export service, with tag and address handled beside it, and the
 * callbacks for the communication pass straight on to CCommunication.
 */
#include "Framework/Core/DTMCoreImpl.h"

#include "Framework/Documents/DTMInformationDocument.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Paths.h"

#include <mutex>

bool CDTMCoreImpl::Initialize()
{
    m_settings = DTMSettings::Read(MakeAbsolutePath("XML/DTMSettings.xml"), m_description.logFolder);
    // When the base fails, no trigger is set, and Create gives the frame no object.
    if (!CDTMBase::Initialize())
        return false;
    // Without it the DTM works, and its documents lack what the file says.
    m_branding.Initialize(m_description.informationFile);
    // OnStateChanged is registered for these changes only; another one that matters needs its own
    // trigger here.
    CStateTracker& tracker = GetStateTracker();
    tracker.AddTransitionTrigger(FdtState::CommunicationSet, FdtState::Configured, *this);
    tracker.AddTransitionTrigger(FdtState::Configured, FdtState::CommunicationSet, *this);
    tracker.AddStateTrigger(FdtState::ExistingCreated, *this);
    return true;
}

// For code that can't go on without a device. Where it may be missing, as when the communication
// ends, FindDevice is asked instead.
CHARTDeviceModel& CDTMCoreImpl::Device() const
{
    if (!m_device)
        throw CBaseException(ErrorCode::NotInitialized, "The DTM has no device type yet");
    return *m_device;
}

CTestSimulateSetValueFromCommunication& CDTMCoreImpl::GetSimulation()
{
    const std::scoped_lock lock(Device().GetParameters().GetLock()); // several threads may ask at once
    if (!m_simulation)
        m_simulation = std::make_unique<CTestSimulateSetValueFromCommunication>(*this);
    // The reference holds only until StartDevice throws the simulation away.
    return *m_simulation;
}

void CDTMCoreImpl::PublishLater()
{
    // Goes behind the requests already waiting. Whether the worker takes it isn't reported to the
    // caller.
    GetWorker().Push(CRequestWorker::Place::Back,
                     {.run = [this](const std::stop_token&) { LockPublishUnlockSequence(); }});
}

std::unique_ptr<IUIManager> CDTMCoreImpl::CreateUIManager()
{
    return std::make_unique<CUIManager>(GetContainerServices(), GetNotification());
}

std::span<const DtmFunction> CDTMCoreImpl::GetDtmFunctions() const
{
    // Static, because the returned span only points to it.
    static constexpr DtmFunction functions[] = {offlineParameterize, onlineParameterize};
    return functions;
}

std::unique_ptr<CFunctionManager> CDTMCoreImpl::CreateFunctionManager(IUIManager& uiManager)
{
    auto functions =
        std::make_unique<CFunctionManagerImpl>(GetDtmFunctions(), *this, dynamic_cast<CUIManager&>(uiManager));
    // Kept as the derived type beside the owning pointer, which goes to the caller; it is valid
    // only as long as the manager lives.
    m_functions = functions.get();
    return functions;
}

// The language

void CDTMCoreImpl::Callback_SetLanguage(const std::string& lcid)
{
    // The language changes before the controls are told, so that texts they then fetch are already
    // the new ones.
    GetLanguageSupport().SetUserLanguage(MakeAbsolutePath("NLS/Language.xml"), lcid);
    GetUIManager().NotifyAll(Fdt::Notification::DtmInformation, "<DTMInfo languageChanged='1'/>");
}

// The device type

void CDTMCoreImpl::Callback_FillInformationDocument(CDTMInformationDocument& document)
{
    document.LoadTemplate(m_branding.GetDTMInformation().ToXml());
    for (CDeviceType& deviceType : document.GetDeviceTypes())
        if (const std::string icon = m_branding.GetDeviceIconPath(deviceType.GetVerInfo_Name()); !icon.empty())
            deviceType.AddDeviceIcon(std::nullopt, icon);
}

// Matches by name alone. The result may be empty, which Callback_IsDeviceTypeSupported reads as
// not supported.
CDeviceType CDTMCoreImpl::FindOwnDeviceType(const CDeviceType& deviceType) const
{
    CDTMInformationDocument information(GetStatus());
    information.LoadTemplate(m_branding.GetDTMInformation().ToXml());
    return information.FindDeviceType(deviceType.GetVerInfo_Name());
}

bool CDTMCoreImpl::Callback_IsDeviceTypeSupported(const CDeviceType& deviceType)
{
    return bool(FindOwnDeviceType(deviceType));
}

std::string CDTMCoreImpl::Callback_GetDeviceIdentificationInformation(const CDeviceType& deviceType,
                                                                      const std::string& protocolId)
{
    return m_branding.GetDeviceIdentInformation(deviceType.GetVerInfo_Name(), protocolId).ToXml();
}

void CDTMCoreImpl::Callback_InitNew(CDeviceType& deviceType)
{
    // Has to come first: the persistence service registered below belongs to the device made here.
    // Address 0 holds for a new data set; for an existing one the stored address follows.
    StartDevice(deviceType);
    m_tagAndAddress.SetAddress(0);

    CPersistenceManager& persistence = GetPersistenceManager();
    m_tagAndAddress.AddTo(persistence);
    persistence.AddPersistentObject(m_device->GetPersistenceService());
}

void CDTMCoreImpl::StartDevice(const CDeviceType& deviceType)
{
    // Made for the device that is now replaced; GetSimulation makes another on demand.
    m_simulation.reset();
    m_device = std::make_unique<CHARTDeviceModel>(m_description, m_communication.GetAccess(), m_host);
    m_branding.SetDeviceTypeName(deviceType.GetVerInfo_Name());
    m_device->GetUIService().SetBrandingManager(m_branding);
    m_device->GetHartCommunicationService().SetAutoReadMoreStatus(false);

    // Changes in the offline store are reported to the offline interface, those in the online
    // store to both the online and the observing one.
    GetStore(CParameters::offline).AddNotificationTarget(std::string(Fdt::offlineUserInterface));
    CVirtualMemory& online = GetStore(CParameters::online);
    for (const std::string_view control : {Fdt::onlineUserInterface, Fdt::observeUserInterface})
        online.AddNotificationTarget(std::string(control));
    m_tagAndAddress.Observe(online);

    CDocumentationService& documentation = m_device->GetDocumentationService();
    documentation.RegisterDocumentation(Fdt::offlineFunction, {.userInterface = std::string(Fdt::offlineUserInterface),
                                                               .storeId = CParameters::offline});
    documentation.RegisterDocumentation(
        Fdt::onlineFunction, {.userInterface = std::string(Fdt::onlineUserInterface), .storeId = CParameters::online});
}

// Setting the address to its own value is deliberate: after loading, it came from storage and not
// through SetAddress.
void CDTMCoreImpl::OnStateChanged(FdtState /*from*/, FdtState to, const std::string& /*text*/)
{
    // The stored values have come, each for itself.
    if (to == FdtState::ExistingCreated)
        m_tagAndAddress.SetAddress(m_tagAndAddress.GetAddress());
    GetNotification().SignalFunctionChanged();
}

// The parameters for the frame

void CDTMCoreImpl::Callback_FillParameterDocument(CDTMParameterDocument& document)
{
    document.SetBusInformation(m_tagAndAddress.GetBusInformation());
    Device().GetExportService().WriteExportedVariables(document.GetDocument());
}

// Everything is checked before anything is taken.
bool CDTMCoreImpl::Callback_SetParameterDocument(const CDTMParameterDocument& document)
{
    const std::string tag = document.GetTag();
    // This check and the reading of the address may throw; up to here nothing has been altered.
    CTagAndAddress::CheckTag(tag);
    const std::uint8_t newAddress = m_tagAndAddress.ReadAddress(document);

    // Remembered because reading the parameters may change it. With tag "A" here and in the
    // document, but "B" among its parameters, the DTM takes over "B". If the document itself says
    // "C", "C" is set, whatever the parameters hold.
    const std::string oldTagOfDataSet = m_tagAndAddress.GetTagOfDataSet();
    bool isChange = Device().GetExportService().ReadExportedParameters(document.GetDocument());
    if (tag != m_tagAndAddress.GetTag())
    {
        m_tagAndAddress.SetTag(tag);
        isChange = true;
    }
    else if (m_tagAndAddress.GetTagOfDataSet() != oldTagOfDataSet)
        m_tagAndAddress.TakeTagOfDataSet();
    if (newAddress != m_tagAndAddress.GetAddress())
    {
        m_tagAndAddress.SetAddress(newAddress);
        isChange = true;
    }
    return isChange;
}

// The communication

bool CDTMCoreImpl::Callback_PrepareToReleaseCommunication(bool& signalsLater)
{
    // Both answers are the same: either the frame gets a signal later, or the release is refused.
    signalsLater = m_communication.PrepareToRelease();
    return signalsLater;
}

bool CDTMCoreImpl::Callback_ReleaseCommunication()
{
    m_communication.Release();
    return true;
}

bool CDTMCoreImpl::Callback_PrepareToRelease()
{
    // The gate pass is not given back on this way, so no further requests are accepted.
    m_communication.Close();
    return true;
}
