/*
 * Writes each request as a new FDT document under the HART communication schema, with one request
 * element in it, and returns it as text with an XML declaration. Nothing is kept between the calls
 * but the version, and that affects only the connect request. Disconnect and abort share a helper,
 * since they carry just the connection's reference.
 */
#include "Framework/HART/HartXmlBuilder.h"

#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/FdtDocument.h"

namespace
{
// The request element in a new document.
Xml::Node MakeRequest(std::string_view name)
{
    return CreateFdtDocument("x-schema:FDTHARTCommunicationSchema.xml").AppendElement(name);
}

std::string MakeRequest(std::string_view name, std::string_view communicationReference)
{
    return MakeRequest(name)
        .SetAttribute("communicationReference", communicationReference)
        .Owner()
        .ToXmlWithDeclaration();
}
}

std::string CHartXMLBuilder::BuildConnectRequest(std::string_view tag, std::uint8_t shortAddress,
                                                 std::string_view systemTag) const
{
    const Xml::Node request = MakeRequest("ConnectRequest");
    request.SetAttribute("fdt:tag", tag);
    if (m_version >= SchemaVersion{1, 2, 1, 0} && !systemTag.empty())
        request.SetAttribute("fdt:systemTag", systemTag);
    // The address is written as a decimal number: 5 becomes "5", not the character with that code.
    request.AppendElement("ShortAddress").SetAttribute("shortAddress", std::to_string(shortAddress));
    return request.Owner().ToXmlWithDeclaration();
}

std::string CHartXMLBuilder::BuildDisconnectRequest(std::string_view communicationReference) const
{
    return MakeRequest("DisconnectRequest", communicationReference);
}

std::string CHartXMLBuilder::BuildDataExchangeRequest(std::uint8_t command, std::string_view communicationReference,
                                                      std::span<const std::uint8_t> bytes) const
{
    const Xml::Node request = MakeRequest("DataExchangeRequest");
    request.SetAttribute("commandNumber", std::to_string(command));
    request.SetAttribute("communicationReference", communicationReference);
    // A command without data gets no data element at all, rather than one with an empty array.
    if (!bytes.empty())
        request.AppendElement("fdt:CommunicationData").SetAttribute("byteArray", CConversions::to_hex_string(bytes));
    return request.Owner().ToXmlWithDeclaration();
}

std::string CHartXMLBuilder::BuildAbort(std::string_view communicationReference) const
{
    return MakeRequest("Abort", communicationReference);
}
