/*
 * Fills a virtual memory with CParameterInitializer and checks what its parameters then hold,
 * offer and lead to. No device takes part: values are set through a wrapper or as raw bytes, and
 * the parameters that depend on them are expected to have followed by the next line. The
 * Transmitter fixture also runs all updaters once, so its tests start from a settled store. The
 * test of change notifications builds its store by hand, because it matters there when notifying
 * is switched on.
 */
#include "DtmSpecific/ParameterInitializer.h"

#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Context/IDeviceModelHost.h"
#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Parameters/StandardHartParameters.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/Parameters/ParameterTable.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("DtmSpecific");

namespace
{
// The store is constructed from services, so services has to be declared first; it is then also
// destroyed last.
struct Transmitter
{
    CCommonServices services;
    CVirtualMemory store{services, "Transmitter", CVirtualMemory::Mirrors::DataSet};

    Transmitter()
    {
        // The initializer is a temporary and already gone when the updaters run.
        CParameterInitializer(store, &services.GetLookupService()).Initialize();
        store.RunAllUpdaters();
    }

    // Throws std::bad_cast if the parameter is not an enumeration.
    CEnumParameter& Enum(std::uint32_t id) { return dynamic_cast<CEnumParameter&>(store.GetPrimitiveParameter(id)); }

    void Set(std::uint32_t id, std::uint32_t value) { Enum(id).GetValueWrapper().SetUInt32(value); }

    // Keeps the order in which the values are offered, so a comparison with Values checks the
    // order too.
    std::vector<std::uint32_t> Offers(std::uint32_t id)
    {
        std::vector<std::uint32_t> values;
        for (const EnumEntry& entry : Enum(id).GetPossibleValues())
            values.push_back(entry.value);
        return values;
    }
};

using Values = std::vector<std::uint32_t>;
}

TEST_CASE("who asks for it hears when something about a parameter changes")
{
    struct Sink : IParameterNotificationSink
    {
        void NotifyByFunctionId(const std::string&, Fdt::Notification, const std::string& id) override { heard += id; }
        std::string heard;
    };
    CCommonServices services;
    CVirtualMemory store(services, "Transmitter", CVirtualMemory::Mirrors::DataSet);
    CParameterFactory factory(store);
    for (const ParameterDescription& description : standardHartParameters)
        factory.Create(description);
    CParameterInitializer initializer(store);
    initializer.Initialize();
    Sink sink;
    store.SetNotificationSink(&sink);
    store.AddNotificationTarget("control");

    // GetDescription returns a reference to the description in use, not a copy, so a description
    // has to live as long as the parameter uses it. That is why this one is static.
    static constexpr ParameterDescription hidden{
        .id = Parameter::dv0ProbeType, .type = DataType::Enum8, .visible = false};
    CPrimitiveParameter& probe = store.GetPrimitiveParameter(hidden.id);
    const ParameterDescription& shown = probe.GetDescription();
    probe.SetDescription(hidden);
    CHECK(sink.heard == "");
    initializer.EnableChangeNotification();
    probe.SetDescription(shown);
    // The sink strings the ids together, so a second notice of the same parameter would make this
    // 1818.
    CHECK(sink.heard == "18");
}

TEST_CASE("the store comes up with everything that the device description has")
{
    Transmitter transmitter;
    for (const ParameterDescription& row : transmitterParameters)
    {
        CAPTURE(row.id);
        // The addresses are compared: the parameter has to use this very row, not merely an equal
        // one.
        CHECK(&transmitter.store.GetPrimitiveParameter(row.id).GetDescription() == &row);
    }
    for (const auto& groups : {transmitterCollections, transmitterIndexArrays})
        for (const GroupDescription& group : groups)
        {
            CAPTURE(group.id);
            CHECK(dynamic_cast<CParameterGroup*>(transmitter.store.FindParameter(group.id)));
            for (const GroupMember& member : group.members)
                CHECK(transmitter.store.HasParameter(member.parameterId));
        }
    // Those that follow the unit, and those that must be read again.
    CHECK(transmitter.Enum(Parameter::dv0Units).GetDependentParameters().size() == 6 + 43);
}

TEST_CASE_FIXTURE(Transmitter, "a time of day is shown as one, and a trend's values have its unit")
{
    CPrimitiveParameter& time = store.GetPrimitiveParameter(Parameter::trend_0_time_stamp);
    // The value counts 32 steps to the millisecond: 13:05:09 is 47109 seconds, and times 32000
    // that is 1507488000. A whole day, 2764800000, fits into 32 bits only without a sign, hence
    // the u.
    time.GetValueWrapper().SetUInt32((13 * 3600 + 5 * 60 + 9) * 32000u);
    CHECK(time.GetEngineeringValue() == "13:05:09");
    CHECK(time.GetUnitText().empty());
    CHECK(store.GetPrimitiveParameter(Parameter::trend_value_11).GetUnitParameter() ==
          &store.GetPrimitiveParameter(Parameter::trend_digital_units));
}

TEST_CASE("a model offers what it has, and values that it lacks give way")
{
    Transmitter transmitter;
    CHECK(transmitter.Offers(Parameter::device_type) == Values{28139});
    CHECK(transmitter.Offers(Parameter::dv0CjcType) == Values{1, 2, 240, 3});
    transmitter.Set(Parameter::dv0CjcType, 240);
    transmitter.Set(Parameter::dv1CjcType, 3);

    // This model offers only 2 and 3 for the Cjc types. dv0CjcType holds 240 and falls to 2, the
    // first on offer; dv1CjcType holds 3 and keeps it.
    transmitter.Set(Parameter::var_DTMDeviceType, 3719);

    CHECK(transmitter.Offers(Parameter::device_type) == Values{28138});
    CHECK(transmitter.Enum(Parameter::device_type).GetValue() == 28138);
    CHECK(transmitter.Offers(Parameter::dv0CjcType) == Values{2, 3});
    CHECK(transmitter.Enum(Parameter::dv0CjcType).GetValue() == 2);
    CHECK(transmitter.Enum(Parameter::dv1CjcType).GetValue() == 3);
    CHECK(transmitter.Offers(Parameter::Tolvane_model_code) == Values{223, 238, 239, 28127, 28142, 28143, 234, 28138});
    CHECK(transmitter.Offers(Parameter::device_type_code).size() == 858);
    CHECK(transmitter.Enum(Parameter::device_type_code).GetValueDescription(28138) ==
          "device_type_code_28138_EnumDescr");
}

TEST_CASE("sensor 2 has the probe type of sensor 1 or none")
{
    Transmitter transmitter;
    const CEnumParameter& second = transmitter.Enum(Parameter::dv1ProbeType);
    CHECK(transmitter.Offers(Parameter::dv1ProbeType) == Values{1, 251});
    transmitter.Set(Parameter::dv1ProbeType, 1);

    // This takes 1 off the list for sensor 2, so its value has to give way. It falls to 251, the
    // entry for none, and not to 73, although 73 stands first.
    transmitter.Set(Parameter::dv0ProbeType, 73);
    CHECK(transmitter.Offers(Parameter::dv1ProbeType) == Values{73, 251});
    CHECK(second.GetValueDescription(73) == "dv1ProbeType_33_enumDescr11");
    CHECK(second.GetValue() == 251);

    SUBCASE("an unknown probe type from the device leaves the value alone")
    {
        // Type 200 is not a known one, so nothing at all is offered for sensor 2. With no value to
        // fall to, 251 stays.
        const std::uint8_t unknown[] = {200};
        transmitter.store.SetParameterValue(Parameter::dv0ProbeType, unknown);
        CHECK(transmitter.Offers(Parameter::dv1ProbeType).empty());
        CHECK(second.GetValue() == 251);
        CHECK(transmitter.Enum(Parameter::dv0ProbeType).GetCurrentValueDescription() == "UNKNOWN_VALUE");
    }
}

TEST_CASE("a dynamic variable follows its code, and a code without a variable spoils nothing else")
{
    Transmitter transmitter;
    const CReferenceStep path[] = {0, Member::deviceVariables, Member::DIGITAL_UNITS};
    // The path is resolved anew at each call, so the result follows the variable code of the
    // moment: code 2 leads to dv2Units.
    const auto unit = [&] {
        return ResolveParameterReference(transmitter.store, IndexArray::dynamic_variables, path)->GetId();
    };
    CHECK(unit() == Parameter::dv0Units);

    const std::uint8_t third[] = {2};
    transmitter.store.SetParameterValue(Parameter::primary_variable_code, third);
    CHECK(unit() == Parameter::dv2Units);

    const std::uint8_t notUsed[] = {250};
    transmitter.store.SetParameterValue(Parameter::primary_variable_code, notUsed);
    CHECK_THROWS_AS(unit(), CBaseException);
    // Code 250 stands for no variable, so the first entry throws. The second entry has a code of
    // its own and must still resolve.
    const CReferenceStep secondary[] = {1, Member::deviceVariables, Member::DIGITAL_UNITS};
    CHECK(ResolveParameterReference(transmitter.store, IndexArray::dynamic_variables, secondary)->GetId() ==
          Parameter::dv0Units);
}
