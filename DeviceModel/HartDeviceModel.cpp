/*
 * Assembles the model of one device from its description: the stores for the device's values and
 * for the data set, the services that work on them, and the user interface. The constructor first
 * wires the services together, then fills both stores with the same parameters, calculates
 * dependent values and only then connects the stores to the host. The description is kept by
 * reference and must outlive the model.
 */
#include "DeviceModel/HartDeviceModel.h"

#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DeviceModel/Views/LayoutBuilder.h"
#include "DeviceModel/Views/MenuBuilder.h"
#include "Infrastructure/LanguageSupport.h"

namespace
{
std::unique_ptr<CUIServiceBase> CreateUIService(const DeviceDescription& device, DeviceContext& context,
                                                COperations& operations)
{
    if (device.layoutFile.empty())
        return std::make_unique<CMenuBuilder>(device.userInterfaces, context, operations);
    return std::make_unique<CLayoutBuilder>(device.layoutFile, context, operations);
}
}

// Members are initialized in the order of their declaration in the class, not of this list. The
// order matters: m_documentation dereferences m_ui, which in turn is given m_context and
// m_operations.
CHARTDeviceModel::CHARTDeviceModel(const DeviceDescription& device, IHartAccess& access, IDeviceModelHost& host)
try : m_device(device), m_context(host),
    m_onlineStore(m_context.services, "OnlineParameters", CVirtualMemory::Mirrors::Device),
    m_offlineStore(m_context.services, "OfflineParameters", CVirtualMemory::Mirrors::DataSet), m_identification(access),
    m_hartCommunication(device.commands, access, m_identification, m_context),
    m_communication(m_hartCommunication, m_context),
    m_upload(device.uploaded, device.uploadCommands, m_communication, m_identification, m_context),
    m_download(device.downloaded, device.downloadCommands, m_communication, m_identification, m_context),
    m_observe(m_context), m_persistence(m_context),
    m_operations(m_context, m_hartCommunication, m_communication, m_identification, device.methods,
                 [&device](CVirtualMemory& store) { CreateParameters(device, store, nullptr); }),
    m_export(m_context), m_onlineConsistency(m_communication, m_context),
    m_ui(CreateUIService(device, m_context, m_operations)), m_documentation(m_context, m_communication, *m_ui)
{
    // The communication service is constructed before the operations, which take it as an
    // argument, so it learns of them only here.
    m_communication.SetOperations(m_operations);

    m_onlineStore.JoinDataSets(m_context.stores, CParameters::online);
    m_offlineStore.JoinDataSets(m_context.stores, CParameters::offline);

    // Both stores have the same names.
    CreateParameters(device, m_onlineStore, &m_context.services.GetLookupService());
    CreateParameters(device, m_offlineStore, nullptr);
    for (CVirtualMemory* const store : {&m_offlineStore, &m_onlineStore})
    {
        // The updaters run before the sink is set, so the changes they make here are not announced
        // to the host through it.
        store->RunAllUpdaters();
        store->SetNotificationSink(&host);
    }
    // No value has come from the device yet.
    m_onlineStore.InvalidateDeviceValues();
    m_offlineStore.BeginEdit();
    for (const std::uint32_t id : device.uploaded)
        m_export.AddExportedParameter(id);
    m_context.services.GetLogger().LogInfo("Device Model is up and running!");
}
catch (...)
{
    // The members are already destroyed here, so only the constructor's arguments may be used. At
    // the end of this handler the language rethrows the exception by itself.
    LogCurrentException();
    host.SignalError(GetLanguageText("ERROR_CREATING_DEVICE_MODEL"));
}

// The lock keeps two threads from each making a store. The new store is filled in a local variable
// first, so if that fails, m_testStore stays empty and the next call tries again.
CVirtualMemory& CHARTDeviceModel::GetTestStore()
{
    const std::scoped_lock lock(m_context.stores.GetLock());
    if (!m_testStore)
    {
        auto store =
            std::make_unique<CVirtualMemory>(m_context.services, "TestParameters", CVirtualMemory::Mirrors::DataSet);
        CreateParameters(m_device, *store, nullptr);
        store->JoinDataSets(m_context.stores, CParameters::test);
        m_testStore = std::move(store);
    }
    return *m_testStore;
}

void CHARTDeviceModel::CreateParameters(const DeviceDescription& device, CVirtualMemory& store, CLookupService* names)
{
    // The standard HART parameters come first, so the device's own function finds them in the
    // store when it adds its parameters and relations.
    CParameterFactory factory(store, names);
    for (const ParameterDescription& description : standardHartParameters)
        factory.Create(description);
    device.createParameters(store, names);
}
