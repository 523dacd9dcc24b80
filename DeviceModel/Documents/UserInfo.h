#pragma once

#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Xml/Xml.h"

#include <string_view>

// Who works with the DTM, as the frame has told it.
class CUserInfo
{
public:
    // A document that is refused leaves the user as it was.
    void LoadFromXML(std::string_view xml);

    // An observer, until the frame has named a user.
    Fdt::UserLevel GetUserLevel() const;
    // These raise ErrorCode::NotInitialized until then.
    bool IsAdministrator() const;
    bool IsOEMService() const;

private:
    bool HasRole(std::string_view attribute) const;

    Xml::Document m_document;
};
