#pragma once

#include "Platform/Xml/Xml.h"

#include <string>
#include <string_view>
#include <vector>

// Whether a value that is absent is an error or reads as an empty text.
enum class Presence
{
    Optional,
    Required
};

// Reads and writes values that may be absent. An empty node raises ErrorCode::InvalidArgument.
class CXMLUtilities
{
public:
    // The value of the attribute or text that the path selects; required but absent it raises ErrorCode::InvalidXPath.
    static std::string GetNodeValue(const Xml::Node& node, std::string_view path,
                                    Presence presence = Presence::Optional);
    // Nothing happens when the path selects nothing.
    static void SetNodeValue(const Xml::Node& node, std::string_view path, std::string_view value);

    // Of the element that the path selects. The name may be written with or without its prefix. A required attribute
    // that is absent raises ErrorCode::MissingXmlAttribute.
    static std::string GetAttributeValue(const Xml::Node& node, std::string_view path, std::string_view name,
                                         Presence presence = Presence::Optional);
    static void SetAttributeValue(const Xml::Node& node, std::string_view path, std::string_view name,
                                  std::string_view value);

    // Where a new child belongs that follows those of the given names (with or without prefix), as schemas order them:
    // before the node given back, or at the end when that is empty.
    static Xml::Node FindPlaceAfter(const Xml::Node& parent, const std::vector<std::string_view>& names);
};
