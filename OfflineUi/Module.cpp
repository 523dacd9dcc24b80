/*
 * Lets COM create the offline user interface: the factory makes a control under the offline
 * interface's name and gives it a new offline edit model to own.
 */
#include "OfflineUi/EditModel.h"
#include "Platform/Com/ServerClass.h"
#include "UiFramework/Shell/UICtrl.h"

using Com::operator""_guid;

const Com::ServerClass Com::serverClass = {
    "{e6fb4b3d-7adb-4cf5-ac7b-a47dace57223}"_guid, Fdt::offlineUserInterface, []() -> Com::Ptr<Com::IUnknown> {
        const auto control =
            Com::Make<CUICtrl>(std::string(Fdt::offlineUserInterface), std::make_unique<OfflineUi::CEditModel>());
        return Com::Ptr<Fdt::IDtmActiveXControl>(control);
    }};
