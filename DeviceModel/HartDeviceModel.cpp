#include "DeviceModel/HartDeviceModel.h"

#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DeviceModel/Services/DeviceModelHost.h"
#include "Infrastructure/LanguageSupport.h"

CHARTDeviceModel::CHARTDeviceModel(const DeviceDescription& device, IHartAccess& access, IDeviceModelHost& host)
try : m_onlineStore(m_commonServices, "OnlineParameters", CVirtualMemory::Mirrors::Device),
    m_offlineStore(m_commonServices, "OfflineParameters", CVirtualMemory::Mirrors::DataSet),
    m_hartCommunication(device.commands, access, m_parameters, m_commonServices, host),
    m_communication(m_hartCommunication, m_parameters, m_commonServices, host), m_identification(access),
    m_upload(device.uploaded, m_communication, m_identification, m_parameters, m_commonServices, host),
    m_download(device.downloaded, m_communication, m_identification, m_parameters, m_commonServices, host),
    m_observe(m_parameters, host), m_persistence(m_parameters, m_commonServices, host), m_operations(m_commonServices),
    m_export(m_parameters, m_commonServices), m_onlineConsistency(m_communication, m_parameters, m_commonServices, host)
{
    m_communication.SetOperations(m_operations);

    m_parameters.AddVirtualMemory(m_onlineStore, CParameters::online);
    m_parameters.AddVirtualMemory(m_offlineStore, CParameters::offline);
    m_parameters.SelectVirtualMemory(CParameters::online);

    // Both stores have the same names.
    CreateParameters(device, m_onlineStore, &m_commonServices.GetLookupService());
    CreateParameters(device, m_offlineStore, nullptr);
    for (CVirtualMemory* const store : {&m_offlineStore, &m_onlineStore})
    {
        store->RunAllUpdaters();
        store->SetNotificationSink(&host);
    }
    m_offlineStore.BeginEdit();
    m_commonServices.GetLogger().LogInfo("Device Model is up and running!");
}
catch (...)
{
    LogCurrentException();
    host.SignalError(GetLanguageText("ERROR_CREATING_DEVICE_MODEL"));
}

void CHARTDeviceModel::CreateParameters(const DeviceDescription& device, CVirtualMemory& store, CLookupService* names)
{
    CParameterFactory factory(store, names);
    for (const ParameterDescription& description : standardHartParameters)
    {
        factory.Create(description);
    }
    device.createParameters(store, names);
}
