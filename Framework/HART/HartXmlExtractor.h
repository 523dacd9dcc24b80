#pragma once

#include "DeviceModel/Commands/HartAnswer.h"
#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Reads a response of the parent channel. A required value that is absent raises ErrorCode::MissingXmlAttribute.
class CHartXMLExtractor
{
public:
    // A response that reports a communication error raises ErrorCode::NoResponse, NoConnection or
    // FdtCommunicationError.
    explicit CHartXMLExtractor(std::string_view response);

    std::uint8_t GetCommandNumber() const;
    // Empty when the device sent no data.
    std::vector<std::uint8_t> GetByteArray() const;
    CDataExchangeStatus GetStatus() const;

private:
    Xml::Node Require(std::string_view path) const;
    std::uint8_t RequireByte(std::string_view path) const;

    Xml::Document m_document;
};
