#include "DeviceModel/Services/Documents/AuditTrailEvent.h"

#include "Framework/Infrastructure/Xml/XmlLoader.h"

namespace
{
struct Event
{
    Xml::Document document = Xml::Document::Create();
    Xml::Node entry;

    Event()
    {
        const Xml::Node root = document.AppendElement("FDT", "x-schema:DTMAuditTrailSchema.xml");
        root.SetAttribute("xmlns:fdt", "x-schema:FDTDataTypesSchema.xml");
        entry = root.AppendElement("AuditTrailEvent");
    }

    std::string GetXml() const
    {
        std::string xml = document.ToXml();
        GetXMLLoader().Validate("CAuditTrailEvent::GetXML", xml, XmlCheck::Schema);
        return xml;
    }
};
}

std::string AuditTrailEvent::GetFunctionEvent(const std::string& text)
{
    const Event event;
    event.entry.AppendElement("AuditTrailFunctionEvent").SetAttribute("fdt:display", text);
    return event.GetXml();
}

std::string AuditTrailEvent::GetVariableEvent(const std::string& name, const std::string& before,
                                              const std::string& after)
{
    const Event event;
    const Xml::Node variable = event.entry.AppendElement("AuditTrailVariableEvent");
    variable.SetAttribute("fdt:name", name);
    variable.AppendElement("ChangedFrom").AppendElement("AuditTrailVariable").SetAttribute("fdt:display", before);
    variable.AppendElement("ChangedTo").AppendElement("AuditTrailVariable").SetAttribute("fdt:display", after);
    return event.GetXml();
}
