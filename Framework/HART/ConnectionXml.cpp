/*
 * Reads the version, the connection reference and the error mark from the parent channel's
 * documents, and writes the abort for an open connection. Each reader loads its text anew, checks
 * only that it is well-formed, and searches it at any depth. The version reader logs a failure and
 * goes on; the other two pass it to the caller.
 */
#include "Framework/HART/ConnectionXml.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

namespace
{
constexpr std::string_view NoReference = "00000000-0000-0000-0000-000000000000";

std::int32_t ReadPart(const Xml::Node& version, std::string_view name)
{
    const std::string text = CXMLUtilities::GetAttributeValue(version, ".", name, Presence::Required);
    const auto number = Text::ParseUInt32(text);
    // The limit is the largest std::int32_t. Without it, the cast would make 2147483648 negative,
    // and such a version would compare lower than every real one.
    if (!number || *number > 0x7FFFFFFF)
        throw CBaseException(ErrorCode::SchemaVersionError, text);
    return static_cast<std::int32_t>(*number);
}
}

SchemaVersion ReadParentVersion(std::string_view parentInformation)
{
    // A failure in any of the four parts discards those already read, so the result is never a
    // mix.
    try
    {
        const Xml::Document document = GetXMLLoader().LoadFromString(parentInformation, XmlCheck::WellFormed);
        const Xml::Node version = document.Select("//dtmInfo:FDTVersion");
        return {ReadPart(version, "major"), ReadPart(version, "minor"), ReadPart(version, "release"),
                ReadPart(version, "build")};
    }
    catch (...)
    {
        LogCurrentException();
        return {};
    }
}

std::string ReadCommunicationReference(std::string_view response)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(response, XmlCheck::WellFormed);
    std::string reference = CXMLUtilities::GetNodeValue(document, "//@communicationReference");
    // The reference may also come as an element of its own; the attribute goes first.
    if (reference.empty())
        reference = CXMLUtilities::GetNodeValue(document, "//@fftypes:communicationReference");
    return reference == NoReference ? std::string() : reference;
}

bool HasCommunicationError(std::string_view response)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(response, XmlCheck::WellFormed);
    return !CXMLUtilities::GetNodeValue(document, "//@communicationError").empty();
}

std::string BuildShutdownAbort(std::string_view communicationReference)
{
    return Xml::Document::Create()
        .AppendElement("FDT")
        .AppendElement("Abort")
        .SetAttribute("communicationReference", communicationReference)
        .Owner()
        .ToXmlWithDeclaration();
}
