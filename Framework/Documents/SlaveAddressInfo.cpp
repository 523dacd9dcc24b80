/*
 * Keeps a slave address as text, which Parse and SetSlaveAddress fill and GetSlaveAddress converts
 * to a number. Parse fills a fresh object and assigns it last, so an exception leaves the old
 * address. A document without a SlaveAddress element makes the object empty.
 */
#include "Framework/Documents/SlaveAddressInfo.h"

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
    if (text == m_slaveAddress)
        return;
    m_slaveAddress = std::move(text);
    SetModified();
}

std::string CSlaveAddressInfo::WriteToXML() const
{
    return WriteAddress("SlaveAddress", {{"slaveAddress", m_slaveAddress}});
}

void CSlaveAddressInfo::Parse(const std::string& xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
    CSlaveAddressInfo read;
    if (const Xml::Node address = document.Select("//BusInformation/SlaveAddress"))
    {
        read.m_slaveAddress = CXMLUtilities::GetNodeValue(address, "@slaveAddress", Presence::Required);
        // The result is dropped; the call is here so that a conversion error stops Parse before
        // the assignment.
        CConversions::to_unsigned_long(read.m_slaveAddress);
        read.ReadAccessRights(address);
    }
    *this = std::move(read);
}

bool CSlaveAddressInfo::IsEqual(const CBusInformation& other) const
{
    const auto* const slave = dynamic_cast<const CSlaveAddressInfo*>(&other);
    // Texts are compared, so "05" and "5" count as different addresses.
    return slave && slave->m_slaveAddress == m_slaveAddress;
}

std::unique_ptr<CBusInformation> CSlaveAddressInfo::Clone() const
{
    auto clone = std::make_unique<CSlaveAddressInfo>(*this);
    clone->SetModified();
    return clone;
}
