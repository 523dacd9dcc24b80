/*
 * Walks the menus of the first two user interfaces and resolves each entry by its kind: a caption
 * in the language texts, a method in the operations of the device, and the rest as parameter
 * references in the data set of the model.
 */
#include "DtmSpecific/Menus/Menus.h"
#include "DeviceModel/Parameters/ParameterGroup.h"
#include "tests/DeviceModel/TransmitterModel.h"

#include <set>

TEST_SUITE_BEGIN("DtmSpecific");

TEST_CASE("every line of the menus leads somewhere and has its text")
{
    CTransmitterModel model;
    std::set<std::uint32_t> ids;
    // The third one shows parameters that are made for the simulation.
    for (const UserInterfaceDescription& userInterface : std::span(transmitterUserInterfaces).first(2))
    {
        int level = 0;
        for (const MenuDescription& menu : userInterface.menus)
        {
            CAPTURE(menu.id);
            CHECK(ids.insert(menu.id).second);
            // A menu may lie at most one level deeper than the one before it but may go back up by
            // any number: after level 2, 3 passes and 4 fails.
            CHECK(menu.level <= level + 1);
            level = menu.level;
            CHECK(GetLanguageSupport().FindText(menu.title));
            for (const MenuEntry& entry : menu.entries)
            {
                CAPTURE(entry.id);
                CAPTURE(entry.text);
                if (entry.kind == MenuEntry::Kind::Caption)
                    CHECK((entry.text.empty() || GetLanguageSupport().FindText(entry.text)));
                else if (entry.kind == MenuEntry::Kind::Method)
                    CHECK(model.device.GetOperations().GetMethodByName(entry.text));
                else
                    CHECK(ResolveParameterReference(model.dataSet, entry.id, entry.path));
            }
        }
    }
}
