#pragma once

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/DeviceDescription.h"
#include "DeviceModel/Methods/Operations.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/CommunicationService.h"
#include "DeviceModel/Services/Documents/ExportService.h"
#include "DeviceModel/Services/Documents/ObserveService.h"
#include "DeviceModel/Services/Documents/PersistenceService.h"
#include "DeviceModel/Services/Transfer/DownloadService.h"
#include "DeviceModel/Services/Transfer/OnlineConsistencyService.h"
#include "DeviceModel/Services/Transfer/UploadService.h"
#include "DeviceModel/Views/DocumentationService.h"
#include "DeviceModel/Views/UIServiceBase.h"

#include <memory>

// All that the DTM knows of its device, and the services that work on it. Made in one step; a failure is told to the
// frame and thrown.
//
//     CHARTDeviceModel device(transmitter, access, host);
//     device.GetIdentificationService().SetExpectedDeviceTypes({{.manufacturer = 109, .deviceType = 235}});
//     if (device.GetUploadService().PerformUploadFromDevice() != TransferResult::Success) ...
//     CVirtualMemory& dataSet = device.GetParameters().GetVirtualMemory(CParameters::offline);
//     for (const std::uint32_t id : device.GetUploadService().GetParameterIds())
//     {
//         const CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(id);
//         parameter.GetName(), GetLanguageText(parameter.GetLabel()), GetValueText(parameter), parameter.GetUnitText()
//     }
//
// To change the device: `SetFromEngineeringValue` of the data set's parameters (found by name through the lookup
// service), the data set's `ApplyEdit`, and a download.
class CHARTDeviceModel
{
public:
    CHARTDeviceModel(const DeviceDescription& device, IHartAccess& access, IDeviceModelHost& host);
    CHARTDeviceModel(const CHARTDeviceModel&) = delete;
    CHARTDeviceModel& operator=(const CHARTDeviceModel&) = delete;

    const DeviceDescription& GetDescription() const { return m_device; }
    DeviceContext& GetContext() { return m_context; }
    CCommonServices& GetCommonServices() { return m_context.services; }
    // The data set (CParameters::offline) is open for edits, and the device's values (CParameters::online) are current.
    CParameters& GetParameters() { return m_context.stores; }
    // A third set of the same parameters, where values are tried out. Made when it is first asked for.
    CVirtualMemory& GetTestStore();
    CHARTCommunicationService& GetHartCommunicationService() { return m_hartCommunication; }
    CCommunicationService& GetCommunicationService() { return m_communication; }
    CHARTIdentificationService& GetIdentificationService() { return m_identification; }
    CUploadService& GetUploadService() { return m_upload; }
    const CUploadService& GetUploadService() const { return m_upload; }
    CDownloadService& GetDownloadService() { return m_download; }
    CObserveService& GetObserveService() { return m_observe; }
    CPersistenceService& GetPersistenceService() { return m_persistence; }
    COperations& GetOperations() { return m_operations; }
    CExportService& GetExportService() { return m_export; }
    COnlineConsistencyService& GetOnlineConsistencyService() { return m_onlineConsistency; }
    CUIServiceBase& GetUIService() { return *m_ui; }
    CDocumentationService& GetDocumentationService() { return m_documentation; }

private:
    static void CreateParameters(const DeviceDescription& device, CVirtualMemory& store, CLookupService* names);

    const DeviceDescription& m_device;
    DeviceContext m_context;
    CVirtualMemory m_onlineStore;
    CVirtualMemory m_offlineStore;
    std::unique_ptr<CVirtualMemory> m_testStore;
    CHARTIdentificationService m_identification;
    CHARTCommunicationService m_hartCommunication;
    CCommunicationService m_communication;
    CUploadService m_upload;
    CDownloadService m_download;
    CObserveService m_observe;
    CPersistenceService m_persistence;
    COperations m_operations;
    CExportService m_export;
    COnlineConsistencyService m_onlineConsistency;
    std::unique_ptr<CUIServiceBase> m_ui;
    CDocumentationService m_documentation;
};
