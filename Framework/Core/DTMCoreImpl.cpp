#include "Framework/Core/DTMCoreImpl.h"

#include "DtmSpecific/FactorySettings.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/Transmitter.h"
#include "Framework/Documents/DTMInformationDocument.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Paths.h"
#include "Infrastructure/Threading/ProgressTicker.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/Apartment.h"
#include "Platform/System/Desktop.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::array dtmFunctions{
    DtmFunction{.id = 2,
                .progId = offlineUserInterface,
                .applicationId = Fdt::ApplicationId::OfflineParameterize,
                .labelKey = {},
                .available = DtmFunction::Available::Always,
                .isPrintable = true},
    DtmFunction{.id = 3,
                .progId = onlineUserInterface,
                .applicationId = Fdt::ApplicationId::OnlineParameterize,
                .labelKey = {},
                .available = DtmFunction::Available::WithCommunication,
                .isPrintable = true},
    // The about view of the product family.
    DtmFunction{.id = 10,
                .progId = "Rindle11.UICtrl",
                .applicationId = std::nullopt,
                .labelKey = "DTMCOREIMPL_ABOUTDTM_FUNCTION_LABEL",
                .available = DtmFunction::Available::Always,
                .isPrintable = false},
};

// A tag must fit into the device: eight characters of six bits, where small letters become capitals.
void CheckTag(const std::string& tag)
{
    constexpr std::size_t longestTag = 8;
    const auto isAllowed = [](unsigned char character) {
        return (character >= ' ' && character <= '_') || (character >= 'a' && character <= 'z');
    };
    if (Text::Length(tag) > longestTag)
        throw CBaseException("The length of tag should not exceed 8 characters.");
    if (!std::ranges::all_of(tag, isAllowed))
        throw CBaseException("The tag should only contain Packed ASCII characters.");
}

std::string GetDefaultTag(TransmitterModel model)
{
    return model == TransmitterModel::Model3719 ? "3719HART" : "KV90";
}
}

void CDTMCoreImpl::EndWork()
{
    EndRequests();
    m_provider.Uninitialize();
}

bool CDTMCoreImpl::Initialize()
{
    m_settings = DTMSettings::Read(MakeAbsolutePath("XML/DTMSettings.xml"));
    if (!CDTMBase::Initialize())
        return false;
    // Without it the DTM works, and its documents lack what the file says.
    m_branding.Initialize("XML/DTMInfo.xml");
    CStateTracker& tracker = GetStateTracker();
    tracker.AddTransitionTrigger(FdtState::CommunicationSet, FdtState::Configured, *this);
    tracker.AddTransitionTrigger(FdtState::Configured, FdtState::CommunicationSet, *this);
    tracker.AddStateTrigger(FdtState::ExistingCreated, *this);
    return true;
}

CHARTDeviceModel& CDTMCoreImpl::Device() const
{
    if (!m_device)
        throw CBaseException(ErrorCode::NotInitialized, "The DTM has no device type yet");
    return *m_device;
}

std::unique_ptr<IUIManager> CDTMCoreImpl::CreateUIManager()
{
    return std::make_unique<CUIManager>(GetContainerServices(), GetNotification());
}

std::unique_ptr<CFunctionManager> CDTMCoreImpl::CreateFunctionManager(IUIManager& uiManager)
{
    auto functions =
        std::make_unique<CFunctionManagerImpl>(dtmFunctions, GetStatus(), dynamic_cast<CUIManager&>(uiManager));
    m_functions = functions.get();
    return functions;
}

// The language

void CDTMCoreImpl::Callback_SetLanguage(const std::string& lcid)
{
    GetLanguageSupport().SetUserLanguage(MakeAbsolutePath("NLS/Language.xml"), lcid);
    GetUIManager().NotifyAll(Notification::DtmInformation, "<DTMInfo languageChanged='1'/>");
}

// The device type

void CDTMCoreImpl::Callback_FillInformationDocument(CDTMInformationDocument& document)
{
    document.LoadTemplate(m_branding.GetDTMInformation().ToXml());
    for (CDeviceType& deviceType : document.GetDeviceTypes())
        if (const std::string icon = m_branding.GetDeviceIconPath(deviceType.GetVerInfo_Name()); !icon.empty())
            deviceType.AddDeviceIcon(std::nullopt, icon);
}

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
    StartDevice(deviceType);
    // A frame may give the device type back without its number.
    if (const auto model = FindTransmitterModel(FindOwnDeviceType(deviceType).GetDeviceTypeId()))
    {
        SelectTransmitterModel(*m_device, *model);
        ApplyFactorySettings(GetStore(CParameters::offline));
        SetTag(GetDefaultTag(*model));
    }
    SetSlaveAddress(0);

    CPersistenceManager& persistence = GetPersistenceManager();
    persistence.AddPersistentObject(m_tag);
    persistence.AddPersistentObject(m_address);
    persistence.AddPersistentObject(m_device->GetPersistenceService());
}

void CDTMCoreImpl::StartDevice(const CDeviceType& deviceType)
{
    m_device = std::make_unique<CHARTDeviceModel>(transmitter, m_access, m_host);
    m_branding.SetDeviceTypeName(deviceType.GetVerInfo_Name());
    m_device->GetUIService().SetBrandingManager(m_branding);
    m_device->GetHartCommunicationService().SetAutoReadMoreStatus(false);

    GetStore(CParameters::offline).AddNotificationTarget(std::string(offlineUserInterface));
    CVirtualMemory& online = GetStore(CParameters::online);
    for (const std::string_view control : {onlineUserInterface, std::string_view("Lumeo11.UICtrl")})
        online.AddNotificationTarget(std::string(control));
    for (const std::uint32_t id : {Parameter::polling_address, Parameter::tag})
        online.GetPrimitiveParameter(id).AddParameterObserver(*this);
    // A new assignment of the variables changes what the views show.
    for (const std::uint32_t id : {Parameter::primary_variable_code, Parameter::secondary_variable_code,
                                   Parameter::tertiary_variable_code, Parameter::quaternary_variable_code})
        online.GetPrimitiveParameter(id).AddUpdater([](CVirtualMemory&) {});

    CDocumentationService& documentation = m_device->GetDocumentationService();
    documentation.RegisterDocumentation(
        2,
        {.title = "Offline UI", .userInterface = std::string(offlineUserInterface), .storeId = CParameters::offline});
    documentation.RegisterDocumentation(
        3, {.title = "Online UI", .userInterface = std::string(onlineUserInterface), .storeId = CParameters::online});
}

void CDTMCoreImpl::OnStateChanged(FdtState /*from*/, FdtState to, const std::string& /*text*/)
{
    // The stored values have come, each for itself.
    if (to == FdtState::ExistingCreated)
        SetSlaveAddress(m_address.Get());
    GetNotification().SignalFunctionChanged();
}

// Tag and bus address: the DTM and the connection follow the last change, be it by the frame, by an edit of the data
// set, or in the device. What the data set has for the device stays, as all its values do.

namespace
{
// Writes one value into the stored data, and leaves all other edits as they are.
void SetStoredValue(CVirtualMemory& store, std::uint32_t id, const std::string& text)
{
    const auto lock = LockValues(store);
    CPrimitiveParameter& parameter = store.GetPrimitiveParameter(id);
    std::string message;
    if (parameter.GetEngineeringValue() == text && parameter.GetValueWrapper().IsUnmodified())
        return;
    if (!parameter.SetFromEngineeringValue(text, message))
        throw CBaseException(message, text);
    parameter.GetValueWrapper().CommitValue();
    store.Notify(ParameterEvent::ValueSet, id);
}
}

std::string CDTMCoreImpl::GetTagOfDataSet() const
{
    const CVirtualMemory& dataSet = GetStore(CParameters::offline);
    const auto lock = LockValues(dataSet);
    return dataSet.GetPrimitiveParameter(Parameter::tag).GetEngineeringValue();
}

void CDTMCoreImpl::TakeTagOfDataSet()
{
    // The device knows no small letters.
    if (const std::string tag = GetTagOfDataSet(); !Text::EqualsIgnoringCase(tag, m_tag.GetValue()))
        m_tag.SetValue(tag);
    UpdateConnectionParameters();
}

void CDTMCoreImpl::SetTag(const std::string& tag)
{
    SetStoredValue(GetStore(CParameters::offline), Parameter::tag, Text::ToUpper(tag));
    m_tag.SetValue(tag);
    UpdateConnectionParameters();
}

void CDTMCoreImpl::SetSlaveAddress(std::uint8_t address)
{
    for (const std::int32_t store : {CParameters::offline, CParameters::online})
        SetStoredValue(GetStore(store), Parameter::polling_address, std::to_string(address));
    m_address.Set(address);
    UpdateConnectionParameters();
}

void CDTMCoreImpl::UpdateConnectionParameters()
{
    m_access.SetConnectionParameters(
        {.tag = m_tag.GetValue(), .shortAddress = m_address.Get(), .systemTag = {}, .version = {}});
}

void CDTMCoreImpl::FollowDevice(std::uint32_t parameterId)
{
    if (parameterId != Parameter::tag && parameterId != Parameter::polling_address)
        return;
    const CVirtualMemory& online = GetStore(CParameters::online);
    const auto lock = LockValues(online);
    const std::string value = online.GetPrimitiveParameter(parameterId).GetEngineeringValue();
    if (parameterId == Parameter::tag)
    {
        if (Text::EqualsIgnoringCase(value, m_tag.GetValue()))
            return;
        m_tag.SetValue(value);
        UpdateConnectionParameters();
    }
    else
    {
        const std::uint8_t address = CConversions::to_unsigned_char(value);
        if (address == m_address.Get())
            return;
        SetSlaveAddress(address);
    }
    // Not now: the values are locked.
    m_worker.Push(CRequestWorker::Place::Back, {.run = [this](const std::stop_token&) {
                      LockPublishUnlockSequence();
                      GetNotification().SignalParameterChanged();
                  }});
}

void CDTMCoreImpl::Callback_FillParameterDocument(CDTMParameterDocument& document)
{
    document.SetBusInformation(m_address.GetInformation());
    Device().GetExportService().WriteExportedVariables(document.GetDocument());
}

// Everything is checked before anything is taken.
bool CDTMCoreImpl::Callback_SetParameterDocument(const CDTMParameterDocument& document)
{
    const std::string tag = document.GetTag();
    CheckTag(tag);
    CSlaveAddressInfo address;
    document.AssignTo(address);
    const std::uint8_t newAddress = address.GetSlaveAddress();

    const std::string oldTagOfDataSet = GetTagOfDataSet();
    bool isChange = Device().GetExportService().ReadExportedParameters(document.GetDocument());
    if (tag != m_tag.GetValue())
    {
        SetTag(tag);
        isChange = true;
    }
    else if (GetTagOfDataSet() != oldTagOfDataSet)
        TakeTagOfDataSet();
    if (newAddress != m_address.Get())
    {
        SetSlaveAddress(newAddress);
        isChange = true;
    }
    return isChange;
}

// The communication

void CDTMCoreImpl::AcceptRequests()
{
    if (m_device)
        m_device->GetOperations().Open();
    m_worker.Open();
}

void CDTMCoreImpl::EndRequests(std::function<void()> last)
{
    if (m_device)
        m_device->GetOperations().Close();
    m_worker.Close(std::move(last));
}

bool CDTMCoreImpl::Callback_SetCommunication()
{
    m_shutdown.Join(System::forever, System::Serve::Everything);
    m_hasShutDown = false;
    m_session.Reset();
    Device().GetOnlineConsistencyService().Disable();
    m_provider.Initialize(GetStatus(), GetFrameInterfaces());
    m_provider.SetDispatchMessagesOnWait(m_settings.dispatchWhileWaiting);
    m_access.SetCommunicationProvider(&m_provider);
    UpdateConnectionParameters();
    AcceptRequests();
    // The worker sends most of the requests: it keeps the parent channel at hand.
    return m_worker.Push(CRequestWorker::Place::Front,
                         {.run = [this](const std::stop_token&) { m_provider.StartOptimization(); }});
}

bool CDTMCoreImpl::Callback_PrepareToReleaseCommunication(bool& signalsLater)
{
    if (m_device && !m_device->GetOperations().IsIdle())
    {
        GetNotification().SignalError(::GetLanguageText("METHOD_CANNOT_CANCEL"));
        return false;
    }
    signalsLater = true;
    // A thread that has done its work says so once; who asks again gets another answer.
    if (m_hasShutDown.exchange(false))
        m_shutdown.Join(System::forever, System::Serve::Everything);
    // The DTM lasts until it is over, and ends on the frame's thread.
    if (m_shutdown.Join(System::Milliseconds(0)))
        m_shutdown = RunThread([self = Com::Ptr<CDTMBase>(this), this]() mutable {
            Run({}, [this] { Shutdown(); });
            m_hasShutDown = true;
            // The frame may release the communication within this call, and that waits for the end of this thread.
            Post([this, last = std::move(self)] { GetNotification().SignalPreparedToReleaseCommunication(); });
        });
    return true;
}

void CDTMCoreImpl::Shutdown()
{
    CProgressTicker progress([this](const std::string& title, std::uint16_t percent, bool show) {
        GetNotification().SignalProgress(title, percent, show);
    });
    progress.RunProgress(System::Milliseconds(500), 10, ::GetLanguageText("DTMCOREIMPL_SHUTDOWN_THREAD"));
    EndRequests([this] {
        CloseConnection();
        m_provider.StopOptimization();
    });
    m_provider.Uninitialize();
}

void CDTMCoreImpl::CloseConnection()
{
    try
    {
        if (m_access.IsConnected())
            m_access.Disconnect();
    }
    catch (...)
    {
        LogCurrentException(m_tag.GetValue());
        m_access.Abort();
    }
}

bool CDTMCoreImpl::Callback_ReleaseCommunication()
{
    // The caller may be one of the threads that are to end.
    if (Com::IsServingCall() && !m_hasShutDown)
        throw CBaseException(ErrorCode::Busy);
    m_shutdown.Join(System::forever, System::Serve::Everything);
    EndWork();
    AcceptRequests(); // printing needs no device
    return true;
}

bool CDTMCoreImpl::Callback_PrepareToRelease()
{
    m_shutdown.Join(System::forever, System::Serve::Everything);
    EndRequests();
    return true;
}

// The controls' named values

std::string CDTMCoreImpl::GetAboutViewPath() const
{
    const std::uint32_t model = GetStore(CParameters::offline)
                                    .GetPrimitiveParameter(Parameter::var_DTMDeviceType)
                                    .GetValueWrapper()
                                    .GetUInt32();
    const bool is4927 = model == static_cast<std::uint32_t>(TransmitterModel::Model4927);
    const auto path = m_branding.GetUserData(is4927 ? "./AboutFile4927" : "./AboutFile3719", "path");
    return path ? MakeAbsolutePath(*path).string() : std::string();
}

Com::Variant CDTMCoreImpl::Callback_GetItem(const std::string& name)
{
    if (name == "CompanyLogoPath")
        return Com::Variant(m_branding.GetCompanyLogoPath());
    if (name == "CompanyHomePageURL")
        return Com::Variant(m_branding.GetCompanyHomePageURL());
    if (name == "DeviceCategory")
        return Com::Variant(::GetLanguageText("ID_CATEGORY_OF_DEVICE"));
    if (name == "DTMVersion")
        return Com::Variant(
            CXMLUtilities::GetNodeValue(m_branding.GetDTMInformation(), "//DtmInfo/fdt:VersionInformation/@version"));
    if (name == "IsIdentityCheckNeeded")
        return Com::Variant(m_session.IsIdentityCheckNeeded() ? "1" : "0");
    if (name == "CyclicTimeInterval")
        return Com::Variant(static_cast<std::uint32_t>(m_settings.cyclicReadingInterval.count()))
            .ChangeType(Com::VT_UINT);
    if (!m_device)
        return {};
    if (name == "Manufacturer")
        return Com::Variant(GetDeviceType().GetVerInfo_Vendor());
    if (name == "DeviceImagePath")
        return Com::Variant(m_branding.GetDevicePicturePath(GetDeviceType().GetVerInfo_Name()));
    if (name == "ABOUT_VIEW_URL")
        return Com::Variant(GetAboutViewPath());
    if (name == "OfflineUIIcons")
        return Com::Variant(Device().GetUIService().GetNavigationDescription(GetUserInfo(), offlineUserInterface,
                                                                             CParameters::offline));
    if (name == "IsConsistencyUploadNeeded")
        return Com::Variant(Device().GetOnlineConsistencyService().IsEnabled() ? "0" : "1");
    return {};
}

bool CDTMCoreImpl::Callback_SetItem(const std::string& name, const Com::Variant& value)
{
    if (name == "MaxNumberOfWorkerQueueItems")
        m_maxRequests = CConversions::to_unsigned_long(value.ToText());
    else if (name == "PrintRequest")
        GetNotification().SignalPrint(CConversions::to_long(value.ToText()), true);
    else if (name == "ShowHelp")
        return ShowHelp(CConversions::to_long(value.ToText()));
    else
        throw CBaseException(ErrorCode::ItemNotFound, name);
    return true;
}

// The help is a page whose topics are its anchors.
bool CDTMCoreImpl::ShowHelp(std::int32_t topic) const
{
    if (!GetStatus().IsPrivateDialogEnabled())
        return true;
    const std::filesystem::path page = MakeAbsolutePath(::GetLanguageText("DTM_ONLINE_HELP"));
    return std::filesystem::is_regular_file(page) &&
           System::OpenOnDesktop("file://" + page.string() + "#" + std::to_string(topic));
}
