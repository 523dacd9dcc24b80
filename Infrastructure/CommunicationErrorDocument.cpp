/*
 * Builds an FDT document whose one inner element carries the error as its word and the tag, and
 * returns it as XML text.
 */
#include "Infrastructure/CommunicationErrorDocument.h"

#include "Platform/Xml/Xml.h"

std::string BuildCommunicationErrorXml(Fdt::CommunicationError error, std::string_view tag)
{
    const Xml::Document document = Xml::Document::Create();
    const Xml::Node element =
        document.AppendElement("FDT").AppendElement("fdt:CommunicationError", "x-schema:FDTDataTypesSchema.xml");
    element.SetAttribute("communicationError", Fdt::CommunicationErrorToString(error));
    element.SetAttribute("tag", tag);
    return document.ToXml();
}
