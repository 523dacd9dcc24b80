#pragma once

#include "DeviceModel/Views/SimulationMenu.h"
#include "DtmSpecific/Menus/OfflineMenus.h"
#include "DtmSpecific/Menus/OnlineMenus.h"
#include "Platform/Fdt/ControlProtocol.h"

// The online and the offline user interface of the transmitter, and that of the simulation.
constexpr UserInterfaceDescription transmitterUserInterfaces[] = {
    {.id = Fdt::onlineUserInterface, .menus = OnlineMenus::menus},
    {.id = Fdt::offlineUserInterface, .menus = OfflineMenus::menus},
    {.id = Fdt::simulationUserInterface, .menus = SimulationMenu::menus},
};
