/*
 * Builds audit trail entries as XML text: CreateEvent makes a new document with the root that both
 * kinds share, and each function adds its own element below it.
 */
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"

#include "Infrastructure/Xml/FdtDocument.h"

namespace
{
Xml::Node CreateEvent()
{
    return CreateFdtDocument("x-schema:DTMAuditTrailSchema.xml").AppendElement("AuditTrailEvent");
}
}

std::string AuditTrailEvent::GetFunctionEvent(const std::string& text)
{
    const Xml::Node event = CreateEvent();
    event.AppendElement("AuditTrailFunctionEvent").SetAttribute("fdt:display", text);
    // Owner leads back from the element to its document, so the text holds the whole document.
    return event.Owner().ToXmlWithDeclaration();
}

std::string AuditTrailEvent::GetVariableEvent(const std::string& name, const std::string& before,
                                              const std::string& after)
{
    const Xml::Node event = CreateEvent();
    const Xml::Node variable = event.AppendElement("AuditTrailVariableEvent");
    variable.SetAttribute("fdt:name", name);
    // Old and new value have the same form; the parent element alone tells them apart.
    variable.AppendElement("ChangedFrom").AppendElement("AuditTrailVariable").SetAttribute("fdt:display", before);
    variable.AppendElement("ChangedTo").AppendElement("AuditTrailVariable").SetAttribute("fdt:display", after);
    return event.Owner().ToXmlWithDeclaration();
}
