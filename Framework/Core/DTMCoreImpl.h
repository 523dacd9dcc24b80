#pragma once

#include "DeviceModel/Documents/BrandingManager.h"
#include "DeviceModel/HartDeviceModel.h"
#include "Framework/Base/DTMBase.h"
#include "Framework/Base/UserDialog.h"
#include "Framework/Core/Communication.h"
#include "Framework/Core/DTMSettings.h"
#include "Framework/Core/DeviceModelHost.h"
#include "Framework/Core/FunctionManagerImpl.h"
#include "Framework/Core/NamedValues.h"
#include "Framework/Core/OnlineSession.h"
#include "Framework/Core/SingleValues.h"
#include "Framework/Core/TagAndAddress.h"
#include "Framework/Core/TestSimulateSetValueFromCommunication.h"
#include "Framework/Core/UIManager.h"

#include <memory>
#include <string>
#include <string_view>

// Joins the generic DTM with a device model and with the communication that both need. What frame and controls ask for
// is answered in CDTMCore.
class CDTMCoreImpl : public CDTMBase, private IStateObserver
{
public:
    // The device lasts longer than the DTM.
    explicit CDTMCoreImpl(const DeviceDescription& device) : m_description(device) {}

    bool Initialize() override;

    // Raises ErrorCode::NotInitialized until the frame has named the device type.
    CHARTDeviceModel& Device() const;
    CVirtualMemory& GetStore(std::int32_t id) const { return Device().GetParameters().GetVirtualMemory(id); }
    // Null until the frame has named the device type.
    CHARTDeviceModel* FindDevice() const { return m_device.get(); }
    // Made for the first who asks for it.
    CTestSimulateSetValueFromCommunication& GetSimulation();
    CTagAndAddress& GetTagAndAddress() { return m_tagAndAddress; }
    CCommunication& GetCommunication() { return m_communication; }
    CRequestWorker& GetWorker() { return m_communication.GetWorker(); }
    COnlineSession& GetSession() { return m_session; }
    CSingleValues& GetSingleValues() { return m_singleValues; }
    CDeviceModelHost& GetDeviceModelHost() { return m_host; }
    // What has changed in the device, when the worker is free. The frame hears of it when it saves.
    void PublishLater();
    CUserDialog GetDialog() { return CUserDialog(GetContainerServices()); }
    CFunctionManagerImpl& GetFunctionManagerImpl() const { return *m_functions; }

protected:
    void EndWork() override { m_communication.EndWork(); }
    // Asked once, in `Initialize`.
    virtual std::span<const DtmFunction> GetDtmFunctions() const;
    const CBrandingManager& GetBranding() const { return m_branding; }
    // As the DTM itself describes it; empty when it serves none of this name.
    CDeviceType FindOwnDeviceType(const CDeviceType& deviceType) const;

    std::unique_ptr<IUIManager> CreateUIManager() override;
    std::unique_ptr<CFunctionManager> CreateFunctionManager(IUIManager& uiManager) override;

    std::string Callback_GetTag() const override { return m_tagAndAddress.GetTag(); }
    void Callback_GetLoggerConfiguration() override { m_settings.ConfigureLogger(); }
    void Callback_SetLanguage(const std::string& lcid) override;
    bool Callback_IsDeviceTypeSupported(const CDeviceType& deviceType) override;
    void Callback_InitNew(CDeviceType& deviceType) override;
    bool Callback_SetCommunication() override { return m_communication.Begin(m_settings.dispatchWhileWaiting); }
    bool Callback_PrepareToReleaseCommunication(bool& signalsLater) override;
    bool Callback_ReleaseCommunication() override;
    bool Callback_PrepareToRelease() override;
    void Callback_FillInformationDocument(CDTMInformationDocument& document) override;
    std::string Callback_GetDeviceIdentificationInformation(const CDeviceType& deviceType,
                                                            const std::string& protocolId) override;
    void Callback_FillParameterDocument(CDTMParameterDocument& document) override;
    bool Callback_SetParameterDocument(const CDTMParameterDocument& document) override;
    Com::Variant Callback_GetItem(const std::string& name) override { return m_namedValues.Get(name); }
    bool Callback_SetItem(const std::string& name, const Com::Variant& value) override
    {
        return m_namedValues.Set(name, value);
    }

private:
    void OnStateChanged(FdtState from, FdtState to, const std::string& text) override;

    void StartDevice(const CDeviceType& deviceType);

    const DeviceDescription& m_description;
    DTMSettings m_settings;
    CBrandingManager m_branding;
    CNamedValues m_namedValues{*this, m_branding, m_settings};
    CTagAndAddress m_tagAndAddress{*this};
    CDeviceModelHost m_host{*this};
    // The device model sends through it. It uses the others no more after `EndWork`.
    CCommunication m_communication{*this};
    std::unique_ptr<CHARTDeviceModel> m_device;
    std::unique_ptr<CTestSimulateSetValueFromCommunication> m_simulation;
    COnlineSession m_session{*this};
    CSingleValues m_singleValues{*this};
    // Made for the generic DTM, which owns it.
    CFunctionManagerImpl* m_functions = nullptr;
};
