/*
 * Describes the transmitter family to the general device model and binds a device model to one of
 * its two members. The table of identities serves both directions: from a device type to the
 * model, and from the model to the device types that are accepted. Selecting a model also writes
 * its number to both stores, from which the lists of possible values follow.
 */
#include "DtmSpecific/Transmitter.h"

#include "DeviceModel/HartDeviceModel.h"
#include "DtmSpecific/Commands/CommandTable.h"
#include "DtmSpecific/Menus/Menus.h"
#include "DtmSpecific/Methods/MethodTable.h"
#include "DtmSpecific/ParameterInitializer.h"
#include "DtmSpecific/TransferLists.h"
#include "Infrastructure/LanguageSupport.h"

#include <array>
#include <utility>
#include <vector>

// constinit guarantees initialization at compile time, so other static objects can use it
// regardless of the order of initialization.
constinit const DeviceDescription transmitter{
    .commands = transmitterCommands,
    .createParameters = [](CVirtualMemory& store,
                           CLookupService* names) { CParameterInitializer(store, names).Initialize(); },
    .uploaded = TransferList::uploaded,
    .downloaded = TransferList::downloaded,
    .methods = transmitterMethods,
    .userInterfaces = transmitterUserInterfaces,
    .informationFile = "XML/DTMInfo.xml",
    .logFolder = "Tolvane/Dtm/4927_3719/Logging",
    .movesLoop = dynamicVariableCodes,
};

namespace
{
struct Identity
{
    TransmitterModel model;
    CHARTIdentificationService::DeviceType device;
};

// A model answers with one of two manufacturer codes.
constexpr std::array<Identity, 4> identities{{
    {TransmitterModel::Model3719, {.manufacturer = 109, .deviceType = 234, .revision = 1}},
    {TransmitterModel::Model3719, {.manufacturer = 229, .deviceType = 234, .revision = 1}},
    {TransmitterModel::Model4927, {.manufacturer = 109, .deviceType = 235, .revision = 1}},
    {TransmitterModel::Model4927, {.manufacturer = 229, .deviceType = 103, .revision = 1}},
}};

std::string GetModelName(const CHARTIdentificationService::DeviceType& device)
{
    // The whole identity has to match: {229, 103, 1} gives the text for "4927", while {109, 103,
    // 1} gives an empty name.
    for (const Identity& identity : identities)
        if (identity.device == device)
            return GetLanguageText(std::to_string(static_cast<std::uint32_t>(identity.model)));
    return {};
}
}

std::optional<TransmitterModel> FindTransmitterModel(std::uint32_t deviceType)
{
    // Ignores the manufacturer, which is sound as long as no device type belongs to two models:
    // 234 gives 3719, 235 and 103 give 4927.
    for (const Identity& identity : identities)
        if (identity.device.deviceType == deviceType)
            return identity.model;
    return std::nullopt;
}

void SelectTransmitterModel(CHARTDeviceModel& deviceModel, TransmitterModel model)
{
    std::vector<CHARTIdentificationService::DeviceType> expected;
    for (const Identity& identity : identities)
        if (identity.model == model)
            expected.push_back(identity.device);
    deviceModel.GetIdentificationService().SetExpectedDeviceTypes(std::move(expected));
    deviceModel.GetIdentificationService().SetNames(GetModelName);

    // Held across both stores, so that nobody who takes the lock sees them with different models.
    const std::scoped_lock lock(deviceModel.GetParameters().GetLock());
    for (const std::int32_t id : {CParameters::online, CParameters::offline})
    {
        CVirtualMemory& store = deviceModel.GetParameters().GetVirtualMemory(id);
        store.GetPrimitiveParameter(Parameter::var_DTMDeviceType)
            .GetValueWrapper()
            .SetUInt32(static_cast<std::uint32_t>(model));
        store.ApplyEdit();
        // Has to follow ApplyEdit: choosing the model is not to count as a change of the data set.
        store.ClearDataSetModified();
    }
}
