#include "DtmSpecific/Menus/Menus.h"

#include "DtmSpecific/Menus/OfflineMenus.h"
#include "DtmSpecific/Menus/OnlineMenus.h"
#include "DtmSpecific/Menus/SimulationMenu.h"

namespace
{
constexpr UserInterfaceDescription userInterfaces[] = {
    {.id = "Kestrane_Online.UICtrl", .menus = OnlineMenus::menus},
    {.id = "Kestrane_Offline.UICtrl", .menus = OfflineMenus::menus},
    {.id = "Quassa.UICtrl", .menus = SimulationMenu::menus},
};
}

constinit const std::span<const UserInterfaceDescription> transmitterUserInterfaces = userInterfaces;
