#include "DtmSpecific/ParameterIds.h"
#include "Framework/Core/DTMCore.h"
#include "Framework/Core/TestSimulateSetValueFromCommunication.h"
#include "tests/Framework/DTMFixture.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

TEST_CASE("a simulated value arrives as one from the device")
{
    const auto frame = Com::Make<DTMFixture::CFrame>();
    const auto dtm = Com::Make<CDTMCore>();
    REQUIRE(dtm->Initialize());
    REQUIRE(dtm->CDTMBase::InitNew() == Com::S_OK);
    REQUIRE(DTMFixture::Ok([&](auto* ok) { return dtm->Environment(Com::Bstr("tag-1").Get(), frame.Get(), ok); }));
    const Com::Bstr type(DTMFixture::DeviceType("KV90"));
    REQUIRE(DTMFixture::Ok([&](auto* ok) { return dtm->InitNew(type.Get(), ok); }));

    using Simulation = CTestSimulateSetValueFromCommunication;
    Simulation simulation(*dtm);
    simulation.SetTestValue(Simulation::AllParameters, "nothing is selected");
    simulation.SelectParameter(Simulation::AllParameters, Parameter::dv0DampingValue);
    simulation.SetTestValue(Simulation::AllParameters, "2.5");
    const CPrimitiveParameter& damping =
        dtm->GetStore(CParameters::online).GetPrimitiveParameter(Parameter::dv0DampingValue);
    CHECK(damping.GetEngineeringValue() == "2.50");
    simulation.SetTestValue(Simulation::AllParameters, "fast");
    CHECK(damping.GetEngineeringValue() == "2.50");
}
