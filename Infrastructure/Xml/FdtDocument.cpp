#include "Infrastructure/Xml/FdtDocument.h"

#include "Infrastructure/Xml/XmlLoader.h"

Xml::Node CreateFdtDocument(std::string_view schema)
{
    const Xml::Document document = Xml::Document::Create();
    document.SetSelectionNamespaces(GetFdtNamespaces());
    return document.AppendElement("FDT", schema).SetAttribute("xmlns:fdt", "x-schema:FDTDataTypesSchema.xml");
}
