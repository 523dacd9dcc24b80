#pragma once

#include "DeviceModel/Commands/DataExchangeStatus.h"
#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string>
#include <string_view>

// Reads a response of the parent channel. A required value that is absent raises ErrorCode::MissingXmlAttribute.
class CHartXMLExtractor
{
public:
    // A response that reports a communication error raises ErrorCode::FdtCommunicationError.
    explicit CHartXMLExtractor(std::string_view response);

    std::uint8_t GetCommandNumber() const;
    // Hexadecimal text; empty when the device sent no data.
    std::string GetByteArray() const;
    CDataExchangeStatus GetStatus() const;

private:
    Xml::Node Require(std::string_view path) const;
    std::uint8_t RequireByte(std::string_view path) const;

    Xml::Document m_document;
};
