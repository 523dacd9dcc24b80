#include "DeviceModel/Services/Documents/AuditTrailEvent.h"

#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlLoader.h"

namespace
{
Xml::Node CreateEvent()
{
    return CreateFdtDocument("x-schema:DTMAuditTrailSchema.xml").AppendElement("AuditTrailEvent");
}

std::string GetXml(const Xml::Node& event)
{
    std::string xml = event.Owner().ToXmlWithDeclaration();
    GetXMLLoader().Validate("CAuditTrailEvent::GetXML", xml, XmlCheck::Schema);
    return xml;
}
}

std::string AuditTrailEvent::GetFunctionEvent(const std::string& text)
{
    const Xml::Node event = CreateEvent();
    event.AppendElement("AuditTrailFunctionEvent").SetAttribute("fdt:display", text);
    return GetXml(event);
}

std::string AuditTrailEvent::GetVariableEvent(const std::string& name, const std::string& before,
                                              const std::string& after)
{
    const Xml::Node event = CreateEvent();
    const Xml::Node variable = event.AppendElement("AuditTrailVariableEvent");
    variable.SetAttribute("fdt:name", name);
    variable.AppendElement("ChangedFrom").AppendElement("AuditTrailVariable").SetAttribute("fdt:display", before);
    variable.AppendElement("ChangedTo").AppendElement("AuditTrailVariable").SetAttribute("fdt:display", after);
    return GetXml(event);
}
