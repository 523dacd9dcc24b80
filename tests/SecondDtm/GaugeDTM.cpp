#include "tests/SecondDtm/GaugeDTM.h"

#include "DeviceModel/Parameters/ParameterFactory.h"
#include "Infrastructure/LanguageSupport.h"
#include "tests/SecondDtm/Commands.h"
#include "tests/SecondDtm/Menus.h"
#include "tests/SecondDtm/Methods.h"

namespace
{
void CreateParameters(CVirtualMemory& store, CLookupService* names)
{
    CParameterFactory factory(store, names);
    for (const ParameterDescription& description : Gauge::parameters)
        factory.Create(description);
    CPrimitiveParameter& unit = store.GetPrimitiveParameter(Gauge::pressure_unit);
    for (const std::uint32_t id : {Gauge::pressure, Gauge::lower_alarm, Gauge::upper_alarm})
    {
        CPrimitiveParameter& value = store.GetPrimitiveParameter(id);
        value.SetUnitParameter(&unit);
        unit.AddDependentParameter(value);
    }
}

constexpr DeviceDescription gauge{
    .commands = Gauge::commands,
    .createParameters = CreateParameters,
    .uploaded = Gauge::uploaded,
    .downloaded = Gauge::downloaded,
    .methods = Gauge::methods,
    .userInterfaces = Gauge::userInterfaces,
    .informationFile = SOURCE_DIR "/tests/SecondDtm/DTMInfo.xml",
};
}

CGaugeDTM::CGaugeDTM() : CDTMCore(gauge) {}

Com::Guid CGaugeDTM::Callback_GetClassID() const
{
    using namespace Com;
    return "{8F1C0A52-6B7E-4D0B-9C1B-3E5D2A7F4C10}"_guid;
}

void CGaugeDTM::Callback_SetLanguage(const std::string& lcid)
{
    CDTMCore::Callback_SetLanguage(lcid);
    GetLanguageSupport().SetLanguage(SOURCE_DIR "/tests/SecondDtm/Language.xml", lcid, CLanguageSupport::Load::Merge);
}

void CGaugeDTM::Callback_InitNew(CDeviceType& deviceType)
{
    CDTMCore::Callback_InitNew(deviceType);
    Device().GetIdentificationService().SetExpectedDeviceTypes({{.manufacturer = 250, .deviceType = 7, .revision = 1}});
}
