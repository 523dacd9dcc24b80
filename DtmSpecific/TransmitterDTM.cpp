/*
 * Connects the transmitter to the frame application: offers its functions, sets up a new instance
 * for the device type that the frame has chosen, and finds the about page. The model selected at
 * the start stays in the offline store, where the about page looks it up later.
 */
#include "DtmSpecific/TransmitterDTM.h"

#include "DtmSpecific/FactorySettings.h"
#include "Infrastructure/Paths.h"

std::span<const DtmFunction> CTransmitterDTM::GetDtmFunctions() const
{
    // Static, because the returned span only points to the array.
    static constexpr DtmFunction functions[] = {
        offlineParameterize,
        onlineParameterize,
        // The about view of the product family.
        {.id = Fdt::aboutFunction,
         .progId = Fdt::aboutUserInterface,
         .labelKey = "DTMCOREIMPL_ABOUTDTM_FUNCTION_LABEL"},
    };
    return functions;
}

void CTransmitterDTM::Callback_InitNew(CDeviceType& deviceType)
{
    CDTMCore::Callback_InitNew(deviceType);
    // A new assignment of the variables changes what the views show.
    for (const std::uint32_t id : dynamicVariableCodes)
        GetStore(CParameters::online).GetPrimitiveParameter(id).AddUpdater([](CVirtualMemory&) {});

    // A frame may give the device type back without its number.
    const auto model = FindTransmitterModel(FindOwnDeviceType(deviceType).GetDeviceTypeId());
    // Without a known model the instance keeps the state that the base class gave it: no factory
    // settings and no tag.
    if (!model)
        return;
    SelectTransmitterModel(Device(), *model);
    // Comes after the selection, which has put the model into the store.
    ApplyFactorySettings(GetStore(CParameters::offline));
    GetTagAndAddress().SetTag(model == TransmitterModel::Model3719 ? "3719HART" : "KV90");
}

Com::Variant CTransmitterDTM::Callback_GetItem(const std::string& name)
{
    // Without a device there is no store to ask for the model, so the base class answers.
    return name == "ABOUT_VIEW_URL" && FindDevice() ? Com::Variant(GetAboutViewPath())
                                                    : CDTMCore::Callback_GetItem(name);
}

std::string CTransmitterDTM::GetAboutViewPath() const
{
    const std::uint32_t model = GetStore(CParameters::offline)
                                    .GetPrimitiveParameter(Parameter::var_DTMDeviceType)
                                    .GetValueWrapper()
                                    .GetUInt32();
    const bool is4927 = model == static_cast<std::uint32_t>(TransmitterModel::Model4927);
    const auto path = GetBranding().GetUserData(is4927 ? "./AboutFile4927" : "./AboutFile3719", "path");
    // Empty if the branding names no file for the model.
    return path ? MakeAbsolutePath(*path).string() : std::string();
}
