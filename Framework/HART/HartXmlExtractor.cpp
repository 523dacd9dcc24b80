/*
 * Loads a response once and raises a reported communication error while constructing, so that the
 * getters only ever see a response without one. They search the document on each call; values that
 * must be there go through `Require`, which checks presence, and `RequireByte`, which checks the
 * range.
 */
#include "Framework/HART/HartXmlExtractor.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

namespace
{
// What the frame's channel said, in terms that the user is told.
[[noreturn]] void ThrowCommunicationError(const std::string& error)
{
    // Timeout and lost connection have error codes of their own; any other error keeps its text as
    // the detail.
    if (error == Fdt::CommunicationErrorToString(Fdt::CommunicationError::Timeout))
        throw CBaseException(ErrorCode::NoResponse);
    if (error == Fdt::CommunicationErrorToString(Fdt::CommunicationError::NoConnection))
        throw CBaseException(ErrorCode::NoConnection);
    throw CBaseException(ErrorCode::FdtCommunicationError, error);
}
}

CHartXMLExtractor::CHartXMLExtractor(std::string_view response)
    : m_document(GetXMLLoader().LoadFromString(response, XmlCheck::WellFormed))
{
    if (m_document.Select("//fdt:CommunicationError"))
        ThrowCommunicationError(CXMLUtilities::GetNodeValue(m_document, "//@communicationError"));
}

std::uint8_t CHartXMLExtractor::GetCommandNumber() const
{
    return RequireByte("//@commandNumber");
}

std::vector<std::uint8_t> CHartXMLExtractor::GetByteArray() const
{
    return CConversions::to_byte_array(CXMLUtilities::GetNodeValue(m_document, "//@byteArray"));
}

CDataExchangeStatus CHartXMLExtractor::GetStatus() const
{
    CDataExchangeStatus status;
    status.deviceStatus = RequireByte("//Status/@deviceStatus");
    // A status is of one kind or the other. Without a communication status the command response
    // must exist, and the kind keeps its default.
    if (m_document.Select("//Status/CommunicationStatus"))
        status.kind = CDataExchangeStatus::Kind::CommunicationStatus;
    else
        Require("//Status/CommandResponse");
    // The wildcard fits both kinds, as each holds its code in the same attribute.
    status.code = RequireByte("//Status/*/@value");
    return status;
}

Xml::Node CHartXMLExtractor::Require(std::string_view path) const
{
    if (const Xml::Node node = m_document.Select(path))
        return node;
    throw CBaseException(ErrorCode::MissingXmlAttribute, std::string(path));
}

std::uint8_t CHartXMLExtractor::RequireByte(std::string_view path) const
{
    const auto number = Text::ParseUInt32(Require(path).Value());
    if (!number)
        throw Com::ComError(Com::DISP_E_TYPEMISMATCH);
    // The cast would turn 256 into 0, which could pass for a good status, so larger numbers are
    // refused.
    if (*number > 0xFF)
        throw Com::ComError(Com::DISP_E_OVERFLOW);
    return static_cast<std::uint8_t>(*number);
}
