#include "Framework/Documents/BusInformationRegistry.h"

#include "Framework/Documents/MasterSlaveBusInfo.h"
#include "Framework/Documents/SlaveAddressInfo.h"
#include "Platform/Text/Text.h"

void CUserDefinedBusInfos::Register(std::string protocolId, std::unique_ptr<CBusInformation> prototype)
{
    m_prototypes[std::move(protocolId)] = std::move(prototype);
}

const CBusInformation* CUserDefinedBusInfos::Find(std::string_view protocolId) const
{
    const auto found = m_prototypes.find(protocolId);
    return found == m_prototypes.end() ? nullptr : found->second.get();
}

CUserDefinedBusInfos& GetUserDefinedBusInfos()
{
    static CUserDefinedBusInfos registry;
    return registry;
}

std::unique_ptr<CBusInformation> CreateBusInformation(std::string_view protocolId)
{
    if (Text::EqualsIgnoringCase(protocolId, "036D1498-387B-11D4-86E1-00E0987270B9"))
        return std::make_unique<CSlaveAddressInfo>();
    if (Text::EqualsIgnoringCase(protocolId, "036D1499-387B-11D4-86E1-00E0987270B9"))
        return std::make_unique<CMasterSlaveBusInfo>();
    const CBusInformation* const prototype = GetUserDefinedBusInfos().Find(protocolId);
    return prototype ? prototype->Clone() : nullptr;
}
