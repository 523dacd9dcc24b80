/*
 * Pairs each of the three FDT user interface ids, online, offline and simulation, with the menu
 * table that belongs to it, and gathers the pairs in one constant list.
 */
#include "DtmSpecific/Menus/Menus.h"

#include "DeviceModel/Views/SimulationMenu.h"
#include "DtmSpecific/Menus/OfflineMenus.h"
#include "DtmSpecific/Menus/OnlineMenus.h"
#include "Platform/Fdt/ControlProtocol.h"

namespace
{
constexpr UserInterfaceDescription userInterfaces[] = {
    {.id = Fdt::onlineUserInterface, .menus = OnlineMenus::menus},
    {.id = Fdt::offlineUserInterface, .menus = OfflineMenus::menus},
    {.id = Fdt::simulationUserInterface, .menus = SimulationMenu::menus},
};
}

constinit const std::span<const UserInterfaceDescription> transmitterUserInterfaces = userInterfaces;
