#include "DeviceModel/Documents/UserInfo.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

void CUserInfo::LoadFromXML(std::string_view xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::Schema);
    CXMLLoader::CheckNamespace(document, "x-schema:FDTUserInformationSchema.xml");
    m_document = document;
}

Fdt::UserLevel CUserInfo::GetUserLevel() const
{
    return m_document ? Fdt::StringToUserLevel(CXMLUtilities::GetNodeValue(m_document, "//@userLevel"))
                      : Fdt::UserLevel::Observer;
}

bool CUserInfo::IsAdministrator() const
{
    return HasRole("//@administrator");
}

bool CUserInfo::IsOEMService() const
{
    return HasRole("//@oemService");
}

bool CUserInfo::HasRole(std::string_view attribute) const
{
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return CXMLUtilities::GetNodeValue(m_document, attribute) == "1";
}
