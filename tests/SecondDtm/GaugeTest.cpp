#include "tests/Framework/Plant.h"
#include "tests/SecondDtm/GaugeDTM.h"
#include "tests/SecondDtm/Parameters.h"

namespace
{
// The frame with a gauge.
struct GaugePlant : Plant
{
    GaugePlant() : Plant([] { return Com::Ptr<CDTMCore>(Com::Make<CGaugeDTM>()); })
    {
        CreateNew("Gauge");
        channel.emplace(std::vector<std::string>{SOURCE_DIR "/tests/SecondDtm/Gauge"});
        Connect(channel->GetCommunication());
    }
};
}

TEST_CASE("another device is a description and a few overrides")
{
    const GaugePlant plant;
    CHECK(plant.Read(Gauge::pressure));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Gauge::pressure) == "4.50");

    CHECK(plant.Edit(Plant::online, Gauge::damping, "2.5") == "");
    CHECK(plant.Write(Gauge::damping));
    CHECK(plant.Read(Gauge::damping));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Gauge::damping) == "2.5");
}
