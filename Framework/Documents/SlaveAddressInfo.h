#pragma once

#include "Framework/Documents/BusInformation.h"

#include <cstdint>

// The polling address of a HART device, with the access rights that a document may name for it.
class CSlaveAddressInfo final : public CBusInformation
{
public:
    // True after reading a document that names no address.
    bool IsEmpty() const { return m_slaveAddress.empty(); }
    // Throws for a text that is no address.
    std::uint8_t GetSlaveAddress() const;
    void SetSlaveAddress(std::int32_t address);

    std::string WriteToXML() const override;
    void Parse(const std::string& xml) override;
    bool IsEqual(const CBusInformation& other) const override;
    std::unique_ptr<CBusInformation> Clone() const override;

private:
    std::string m_slaveAddress;
};
