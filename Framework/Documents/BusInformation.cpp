#include "Framework/Documents/BusInformation.h"

#include "Infrastructure/Xml/XmlUtilities.h"

std::string CBusInformation::WriteAddress(std::string_view name, Attributes attributes) const
{
    const Xml::Node information =
        Xml::Document::Create().AppendElement("BusInformation", "x-schema:DTMParameterSchema.xml");
    if (!m_readAccess.empty() || !m_writeAccess.empty())
        information.SetAttribute("xmlns:fdt", "x-schema:FDTDataTypesSchema.xml");
    const Xml::Node address = information.AppendElement(name);
    for (const auto& [attribute, value] : attributes)
        address.SetAttribute(attribute, value);
    if (!m_readAccess.empty())
        address.SetAttribute("fdt:readAccess", m_readAccess);
    if (!m_writeAccess.empty())
        address.SetAttribute("fdt:writeAccess", m_writeAccess);
    return information.ToXml();
}

void CBusInformation::ReadAccessRights(const Xml::Node& address)
{
    m_readAccess = CXMLUtilities::GetNodeValue(address, "@fdt:readAccess");
    m_writeAccess = CXMLUtilities::GetNodeValue(address, "@fdt:writeAccess");
}
