#pragma once

#include "Infrastructure/FdtEnumerations.h"

#include <optional>
#include <string_view>

// Who works with the DTM, as the frame has told it.
class CUserInfo
{
public:
    // A document that is refused leaves the user as it was.
    void LoadFromXML(std::string_view xml);

    // An observer, until the frame has named a user.
    Fdt::UserLevel GetUserLevel() const { return m_user ? m_user->level : Fdt::UserLevel::Observer; }
    // These raise ErrorCode::NotInitialized until then.
    bool IsAdministrator() const { return GetUser().isAdministrator; }
    bool IsOEMService() const { return GetUser().isOEMService; }

private:
    struct User
    {
        Fdt::UserLevel level;
        bool isAdministrator;
        bool isOEMService;
    };

    const User& GetUser() const;

    std::optional<User> m_user;
};
