/*
 * Lets COM create the online user interface: the factory makes a control under the online
 * interface's name and gives it a new online edit model to own.
 */
#include "OnlineUi/EditModel.h"
#include "Platform/Com/ServerClass.h"
#include "UiFramework/Shell/UICtrl.h"

using Com::operator""_guid;

const Com::ServerClass Com::serverClass = {
    "{6a02cafa-f456-44a6-9db9-c4bc8a791890}"_guid, Fdt::onlineUserInterface, []() -> Com::Ptr<Com::IUnknown> {
        const auto control =
            Com::Make<CUICtrl>(std::string(Fdt::onlineUserInterface), std::make_unique<OnlineUi::CEditModel>());
        return Com::Ptr<Fdt::IDtmActiveXControl>(control);
    }};
