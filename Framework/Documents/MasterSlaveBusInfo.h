#pragma once

#include "Framework/Documents/BusInformation.h"

#include <cstdint>

// The address of a device on a master-slave bus, with its part of the master's configuration.
class CMasterSlaveBusInfo final : public CBusInformation
{
public:
    // Throws for a text that is no address.
    std::uint8_t GetBusAddress() const;

    std::string WriteToXML() const override;
    void Parse(const std::string& xml) override;
    bool IsEqual(const CBusInformation& other) const override;
    std::unique_ptr<CBusInformation> Clone() const override;

private:
    std::string m_busAddress;
    std::string m_busMasterConfigurationPart;
};
