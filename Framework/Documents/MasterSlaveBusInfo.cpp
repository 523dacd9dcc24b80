/*
 * Keeps a master-slave bus address as text and converts it to a number only when asked. Parse
 * reads the BusInformation element into a fresh object and then replaces this one, so a failing
 * document leaves the old values. WriteToXML hands both stored texts to WriteAddress, while
 * IsEqual and Clone compare and copy through the base class.
 */
#include "Framework/Documents/MasterSlaveBusInfo.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"

std::uint8_t CMasterSlaveBusInfo::GetBusAddress() const
{
    return CConversions::to_unsigned_char(m_busAddress);
}

std::string CMasterSlaveBusInfo::WriteToXML() const
{
    return WriteAddress("MasterSlaveBus",
                        {{"busAddress", m_busAddress}, {"busMasterConfigurationPart", m_busMasterConfigurationPart}});
}

void CMasterSlaveBusInfo::Parse(const std::string& xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
    CMasterSlaveBusInfo read;
    if (const Xml::Node information = document.Select("//BusInformation"))
    {
        const auto getRequired = [&](std::string_view path) {
            return CXMLUtilities::GetNodeValue(information, path, Presence::Required);
        };
        // Going through a number stores plain decimal text, whatever spelling the document used.
        read.m_busAddress = std::to_string(CConversions::to_unsigned_long(getRequired("MasterSlaveBus/@busAddress")));
        read.m_busMasterConfigurationPart = getRequired("MasterSlaveBus/@busMasterConfigurationPart");
        read.ReadAccessRights(information.Select("MasterSlaveBus"));
    }
    *this = std::move(read);
}

bool CMasterSlaveBusInfo::IsEqual(const CBusInformation& other) const
{
    // GetBusAddress throws when the text is no address; such an object equals nothing, not even
    // itself.
    try
    {
        const auto* const bus = dynamic_cast<const CMasterSlaveBusInfo*>(&other);
        return bus && bus->GetBusAddress() == GetBusAddress() &&
               bus->m_busMasterConfigurationPart == m_busMasterConfigurationPart;
    }
    catch (...)
    {
        LogCurrentException();
        return false;
    }
}

std::unique_ptr<CBusInformation> CMasterSlaveBusInfo::Clone() const
{
    auto clone = std::make_unique<CMasterSlaveBusInfo>(*this);
    clone->SetModified();
    return clone;
}
