/*
 * Reads the current user from the frame's XML, once the text has passed the checks of schema and
 * namespace.
 */
#include "DeviceModel/Documents/UserInfo.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

void CUserInfo::LoadFromXML(std::string_view xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::Schema);
    CXMLLoader::CheckNamespace(document, "x-schema:FDTUserInformationSchema.xml");
    const auto read = [&](std::string_view path) { return CXMLUtilities::GetNodeValue(document, path); };
    // Assigned as a whole after all three reads, so an exception on the way keeps the earlier
    // user. Only "1" counts as true.
    m_user = {.level = Fdt::StringToUserLevel(read("//@userLevel")),
              .isAdministrator = read("//@administrator") == "1",
              .isOEMService = read("//@oemService") == "1"};
}

const CUserInfo::User& CUserInfo::GetUser() const
{
    if (!m_user)
        throw CBaseException(ErrorCode::NotInitialized);
    return *m_user;
}
