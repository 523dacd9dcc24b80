#pragma once

#include "DeviceModel/Documents/BrandingManager.h"
#include "DeviceModel/HartDeviceModel.h"
#include "Framework/Base/DTMBase.h"
#include "Framework/Base/StringObject.h"
#include "Framework/Core/DTMSettings.h"
#include "Framework/Core/DeviceAddress.h"
#include "Framework/Core/DeviceModelHost.h"
#include "Framework/Core/FunctionManagerImpl.h"
#include "Framework/Core/OnlineSession.h"
#include "Framework/Core/RequestWorker.h"
#include "Framework/Core/UIManager.h"
#include "Framework/Core/UserDialog.h"
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"

#include <memory>
#include <string>
#include <string_view>

constexpr std::string_view onlineUserInterface = "Kestrane_Online.UICtrl";
constexpr std::string_view offlineUserInterface = "Kestrane_Offline.UICtrl";

// The DTM of the temperature transmitters: joins the generic DTM with the device model, the connection to the device,
// and the worker that uses both. What frame and controls ask for is answered in CDTMCore.
class CDTMCoreImpl : public CDTMBase, private IStateObserver, private IParameterObserver
{
public:
    CDTMCoreImpl() = default;
    ~CDTMCoreImpl() override { EndWork(); }

    bool Initialize() override;

    // Raises ErrorCode::NotInitialized until the frame has named the device type.
    CHARTDeviceModel& Device() const;
    CVirtualMemory& GetStore(std::int32_t id) const { return Device().GetParameters().GetVirtualMemory(id); }
    CRequestWorker& GetWorker() { return m_worker; }
    COnlineSession& GetSession() { return m_session; }
    CUserDialog GetDialog() { return CUserDialog(GetContainerServices()); }
    CFunctionManagerImpl& GetFunctionManagerImpl() const { return *m_functions; }

    // The limit for the wishes of the controls.
    bool HasRoomForRequest() const { return m_worker.GetCount() < m_maxRequests; }
    // Another one each time; empty while there is none.
    std::string GetConnection() const { return m_provider.GetCommunicationReference(); }
    // On the worker.
    void CloseConnection();
    // The DTM is called as its data set says.
    void TakeTagOfDataSet();
    // When this value is the device's tag or bus address: the DTM is called, and looks for the device, as that says.
    void FollowDevice(std::uint32_t parameterId);

protected:
    // Before anything goes that requests use.
    void EndWork();

    std::unique_ptr<IUIManager> CreateUIManager() override;
    std::unique_ptr<CFunctionManager> CreateFunctionManager(IUIManager& uiManager) override;

    std::string Callback_GetTag() const override { return m_tag.GetValue(); }
    Com::Guid Callback_GetClassID() const override { return Fdt::dtmCoreClass; }
    void Callback_GetLoggerConfiguration() override { m_settings.ConfigureLogger(); }
    void Callback_SetLanguage(const std::string& lcid) override;
    bool Callback_IsDeviceTypeSupported(const CDeviceType& deviceType) override;
    void Callback_InitNew(CDeviceType& deviceType) override;
    bool Callback_SetCommunication() override;
    bool Callback_PrepareToReleaseCommunication(bool& signalsLater) override;
    bool Callback_ReleaseCommunication() override;
    bool Callback_PrepareToRelease() override;
    void Callback_FillInformationDocument(CDTMInformationDocument& document) override;
    std::string Callback_GetDeviceIdentificationInformation(const CDeviceType& deviceType,
                                                            const std::string& protocolId) override;
    void Callback_FillParameterDocument(CDTMParameterDocument& document) override;
    bool Callback_SetParameterDocument(const CDTMParameterDocument& document) override;
    Com::Variant Callback_GetItem(const std::string& name) override;
    bool Callback_SetItem(const std::string& name, const Com::Variant& value) override;

private:
    void OnStateChanged(FdtState from, FdtState to, const std::string& text) override;
    void OnParameterEvaluated(std::uint32_t, std::int32_t) override {}
    void OnParameterValueSet(std::uint32_t parameterId, std::int32_t) override { FollowDevice(parameterId); }

    // As the DTM itself describes it; empty when it serves none of this name.
    CDeviceType FindOwnDeviceType(const CDeviceType& deviceType) const;
    void StartDevice(const CDeviceType& deviceType);
    void Shutdown();
    void AcceptRequests();
    // Carries out a last request, if given.
    void EndRequests(std::function<void()> last = {});
    std::string GetTagOfDataSet() const;
    void SetTag(const std::string& tag);
    void SetSlaveAddress(std::uint8_t address);
    // For the next connection.
    void UpdateConnectionParameters();
    bool ShowHelp(std::int32_t topic) const;
    std::string GetAboutViewPath() const;

    DTMSettings m_settings;
    CBrandingManager m_branding;
    CStringObject m_tag;
    CDeviceAddress m_address;
    CDeviceModelHost m_host{*this};
    CHartAccessSynchron m_access;
    CCommunicationProvider m_provider;
    std::unique_ptr<CHARTDeviceModel> m_device;
    COnlineSession m_session{*this};
    // Made for the generic DTM, which owns it.
    CFunctionManagerImpl* m_functions = nullptr;
    std::atomic<std::uint32_t> m_maxRequests = 20;
    // Ends the communication while the frame's thread goes on.
    System::Thread m_shutdown;
    std::atomic<bool> m_hasShutDown = false;
    // Uses all the others.
    CRequestWorker m_worker;
};
