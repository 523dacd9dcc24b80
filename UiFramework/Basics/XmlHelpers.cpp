/*
 * Reads the text at a path, or a copy of the default when nothing is there.
 */
#include "UiFramework/Basics/XmlHelpers.h"

std::string SelectNodeValue(const Xml::Node& node, std::string_view path, std::string_view defaultValue)
{
    const Xml::Node found = node.Select(path);
    return found ? found.Value() : std::string(defaultValue);
}
