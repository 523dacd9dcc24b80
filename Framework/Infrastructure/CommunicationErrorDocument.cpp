/*
 * Writes the document that reports a communication error, and recognises one in a given text.
 */
#include "Framework/Infrastructure/CommunicationErrorDocument.h"

#include "Platform/Xml/Xml.h"

namespace
{
constexpr std::string_view dataTypes = "x-schema:FDTDataTypesSchema.xml";
}

std::string BuildCommunicationErrorXml(Fdt::CommunicationError error, std::string_view tag)
{
    const Xml::Document document = Xml::Document::Create();
    const Xml::Node element = document.AppendElement("FDT").AppendElement("fdt:CommunicationError", dataTypes);
    element.SetAttribute("communicationError", Fdt::CommunicationErrorToString(error));
    element.SetAttribute("tag", tag);
    return document.ToXml();
}

bool ContainsCommunicationError(std::string_view xml)
{
    const Xml::Document document = Xml::Document::Parse(xml);
    // The query's prefix has to be bound to the namespace first. The match then goes by namespace,
    // whatever prefix the document itself uses.
    document.SetSelectionNamespaces({{"fdt", std::string(dataTypes)}});
    return bool(document.Select("//fdt:CommunicationError"));
}
