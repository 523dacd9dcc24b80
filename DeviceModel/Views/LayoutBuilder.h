#pragma once

#include "DeviceModel/Views/UIServiceBase.h"

#include <string_view>

// Takes the user interfaces of a device without menus from a file: a `UILayoutDescription` for each `progId`, and one
// without for all others. Everybody sees the same.
class CLayoutBuilder : public CUIServiceBase
{
public:
    // The path is absolute or relative to the core's folder. A file that cannot be loaded is told to the frame; the
    // user interfaces are empty then.
    CLayoutBuilder(std::string_view path, DeviceContext& context, COperations& operations);

    std::string GetLayoutDescription(const CUserInfo& user, std::string_view uiId, std::int32_t storeId) const override;
    // The whole layout has all views already, so that these two are empty.
    std::string GetLayoutDescriptionForMenu(const CUserInfo& user, std::string_view uiId, std::int32_t storeId,
                                            std::uint32_t viewId) const override;
    std::string GetNavigationDescription(const CUserInfo& user, std::string_view uiId,
                                         std::int32_t storeId) const override;

private:
    Xml::Document m_file;
};
