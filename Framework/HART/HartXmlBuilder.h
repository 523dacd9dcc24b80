#pragma once

#include "Framework/HART/SchemaVersion.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Writes the requests to the parent channel as FDT HART communication documents.
class CHartXMLBuilder
{
public:
    // The version in which the following requests are written; 0.0.0.0 at first.
    void SetSchemaVersion(const SchemaVersion& version) { m_version = version; }

    // A parent before FDT 1.2.1 knows no system tag: it is left out.
    std::string BuildConnectRequest(std::string_view tag, std::uint8_t shortAddress, std::string_view systemTag) const;
    std::string BuildDisconnectRequest(std::string_view communicationReference) const;
    std::string BuildDataExchangeRequest(std::uint8_t command, std::string_view communicationReference,
                                         std::span<const std::uint8_t> bytes) const;
    std::string BuildAbort(std::string_view communicationReference) const;

private:
    SchemaVersion m_version;
};
