/*
 * Plays the user of the simulation control: first a parameter is selected, then a value is entered
 * for it. The value has to reach the online store and the open view like one that was read, but
 * without an entry in the audit trail.
 */
#include "DeviceModel/Views/SimulationMenu.h"
#include "tests/Framework/Plant.h"

TEST_SUITE_BEGIN("Framework");

TEST_CASE("a value from the simulation control arrives as one from the device")
{
    constexpr auto simulation = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Simulation);
    const std::string damping = std::to_string(Parameter::dv0DampingValue);
    Plant plant;
    plant.CreateNew();
    const auto view = plant.Show(Fdt::onlineUserInterface);

    const Xml::Document layout = Xml::Document::Parse(DTMFixture::Answer([&](auto* text) {
        return plant.dtm->GetViewLayout(Com::Bstr(Fdt::simulationUserInterface).Get(), simulation,
                                        SimulationMenu::menus[0].id, text);
    }));
    CHECK(layout.SelectAll("//FdtCustomComboBoxControl").size() == 2);
    CHECK(layout.SelectAll("//FdtTextControl").size() == 2);

    // Nothing is selected yet.
    CHECK(plant.Edit(simulation, SimulationMenu::valueOfParameter, "1") == "");
    CHECK(plant.Edit(simulation, SimulationMenu::allParameters, "77777") != "");
    // The selection is itself an entry, whose value is the id of the parameter as text. The next
    // entry applies to that parameter.
    CHECK(plant.Edit(simulation, SimulationMenu::allParameters, damping) == "");
    CHECK(plant.Edit(simulation, SimulationMenu::valueOfParameter, "2.5") == "");
    CHECK(plant.GetValue(Plant::online, Parameter::dv0DampingValue) == "2.50");
    // The news may come later than the store changes, so this waits.
    CHECK(Plant::WaitUntil([&] { return view->Count("100 " + damping) > 0; }));
    // A text that is no number must leave the 2.50 from before in place.
    plant.Edit(simulation, SimulationMenu::valueOfParameter, "fast");
    CHECK(plant.GetValue(Plant::online, Parameter::dv0DampingValue) == "2.50");
    CHECK(plant.frame->auditTrail.empty());
}
