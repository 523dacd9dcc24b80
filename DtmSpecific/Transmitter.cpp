#include "DtmSpecific/Transmitter.h"

#include "DeviceModel/HartDeviceModel.h"
#include "DtmSpecific/Commands/CommandTable.h"
#include "DtmSpecific/ParameterInitializer.h"
#include "DtmSpecific/TransferLists.h"

const DeviceDescription transmitter{
    .commands = transmitterCommands,
    .createParameters = [](CVirtualMemory& store,
                           CLookupService* names) { CParameterInitializer(store, names).Initialize(); },
    .uploaded = TransferList::uploaded,
    .downloaded = TransferList::downloaded,
};

void SelectTransmitterModel(CHARTDeviceModel& deviceModel, TransmitterModel model)
{
    const bool is4927 = model == TransmitterModel::Model4927;
    deviceModel.GetIdentificationService().SetExpectedDeviceType(
        {.manufacturer = 109, .deviceType = static_cast<std::uint8_t>(is4927 ? 235 : 234), .revision = 1});

    const std::scoped_lock lock(deviceModel.GetParameters().GetLock());
    for (const std::int32_t id : {CParameters::online, CParameters::offline})
    {
        CVirtualMemory& store = deviceModel.GetParameters().GetVirtualMemory(id);
        store.GetPrimitiveParameter(Parameter::var_DTMDeviceType)
            .GetValueWrapper()
            .SetUInt32(static_cast<std::uint32_t>(model));
        store.ApplyEdit();
        store.ClearDataSetModified();
    }
}
