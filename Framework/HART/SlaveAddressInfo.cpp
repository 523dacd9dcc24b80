/*
 * Holds a slave address with its optional access rights, and converts them to and from the bus
 * information XML. The address is kept as text and becomes a number only when asked for. Parsing
 * replaces the whole object, while setting the address marks it as modified.
 */
#include "Framework/HART/SlaveAddressInfo.h"

#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

std::uint8_t CSlaveAddressInfo::GetSlaveAddress() const
{
    return CConversions::to_unsigned_char(m_slaveAddress);
}

void CSlaveAddressInfo::SetSlaveAddress(std::int32_t address)
{
    std::string text = std::to_string(address);
    // The same address again is no modification. The texts are compared, so 5 does replace a
    // parsed "05".
    if (text == m_slaveAddress)
        return;
    m_slaveAddress = std::move(text);
    SetModified();
}

std::string CSlaveAddressInfo::WriteToXML() const
{
    constexpr std::string_view parameters = "x-schema:DTMParameterSchema.xml";
    const Xml::Node information = Xml::Document::Create().AppendElement("BusInformation", parameters);
    // The prefix is declared only when one of the access attributes below uses it.
    if (!m_readAccess.empty() || !m_writeAccess.empty())
        information.SetAttribute("xmlns:fdt", "x-schema:FDTDataTypesSchema.xml");
    const Xml::Node address = information.AppendElement("SlaveAddress").SetAttribute("slaveAddress", m_slaveAddress);
    if (!m_readAccess.empty())
        address.SetAttribute("fdt:readAccess", m_readAccess);
    if (!m_writeAccess.empty())
        address.SetAttribute("fdt:writeAccess", m_writeAccess);
    return information.ToXml();
}

void CSlaveAddressInfo::Parse(const std::string& xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
    // Reading into a new object leaves this one as it was if anything raises. Without an address
    // element, the defaults of the new object take over.
    CSlaveAddressInfo read;
    if (const Xml::Node address = document.Select("//BusInformation/SlaveAddress"))
    {
        read.m_slaveAddress = CXMLUtilities::GetNodeValue(address, "@slaveAddress", Presence::Required);
        // The number is dropped: the conversion serves as a check, and the text stays as it was
        // written.
        CConversions::to_unsigned_long(read.m_slaveAddress);
        read.m_readAccess = CXMLUtilities::GetNodeValue(address, "@fdt:readAccess");
        read.m_writeAccess = CXMLUtilities::GetNodeValue(address, "@fdt:writeAccess");
    }
    *this = std::move(read);
}

bool CSlaveAddressInfo::IsEqual(const CBusInformation& other) const
{
    const auto* const slave = dynamic_cast<const CSlaveAddressInfo*>(&other);
    // Another type of bus information gives a null pointer and so is unequal. Access rights don't
    // count.
    return slave && slave->m_slaveAddress == m_slaveAddress;
}

std::unique_ptr<CBusInformation> CSlaveAddressInfo::Clone() const
{
    auto clone = std::make_unique<CSlaveAddressInfo>(*this);
    clone->SetModified();
    return clone;
}
