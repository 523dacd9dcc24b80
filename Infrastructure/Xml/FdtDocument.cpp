#include "Infrastructure/Xml/FdtDocument.h"

Xml::Node CreateFdtDocument(std::string_view schema)
{
    return Xml::Document::Create()
        .AppendElement("FDT", schema)
        .SetAttribute("xmlns:fdt", "x-schema:FDTDataTypesSchema.xml");
}
