#pragma once

#include "Platform/Xml/Xml.h"

#include <string_view>

// The root element of a new FDT document: `FDT` in the namespace of the document's schema, with the prefix `fdt` bound.
// What goes to the frame or to another DTM begins so, and leaves through `Xml::Document::ToXmlWithDeclaration`.
Xml::Node CreateFdtDocument(std::string_view schema);
