#pragma once

#include "Platform/Xml/Xml.h"

namespace Xml
{
// Translates a selection, as Node::Select takes it, to the XPath of pugixml, which matches names as they are written.
std::string ToXPath(std::string_view path);
}
