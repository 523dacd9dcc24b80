#pragma once

#include "DeviceModel/Views/MenuDescription.h"
#include "DeviceModel/Views/UIServiceBase.h"
#include "Platform/Xml/Xml.h"

#include <span>

// Makes the user interfaces from the device's menus: each user sees the menus that are meant for him.
class CMenuBuilder : public CUIServiceBase
{
public:
    CMenuBuilder(std::span<const UserInterfaceDescription> userInterfaces, DeviceContext& context,
                 COperations& operations)
        : CUIServiceBase(context, operations), m_userInterfaces(userInterfaces)
    {
    }

    std::string GetLayoutDescription(const CUserInfo& user, std::string_view uiId, std::int32_t storeId) const override;
    std::string GetLayoutDescriptionForMenu(const CUserInfo& user, std::string_view uiId, std::int32_t storeId,
                                            std::uint32_t viewId) const override;
    std::string GetNavigationDescription(const CUserInfo& user, std::string_view uiId,
                                         std::int32_t storeId) const override;
    std::optional<std::uint32_t> FindView(const CUserInfo& user, std::string_view uiId,
                                          std::string_view name) const override;

private:
    const UserInterfaceDescription* FindUserInterface(std::string_view uiId) const;

    std::span<const UserInterfaceDescription> m_userInterfaces;
};
