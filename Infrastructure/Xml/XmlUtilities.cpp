#include "Infrastructure/Xml/XmlUtilities.h"

#include "Infrastructure/BaseException.h"

#include <algorithm>

namespace
{
Xml::Node SelectBelow(const Xml::Node& node, std::string_view path)
{
    if (!node)
        throw CBaseException(ErrorCode::InvalidArgument);
    return path.empty() ? node : node.Select(path);
}
}

std::string CXMLUtilities::GetNodeValue(const Xml::Node& node, std::string_view path, Presence presence)
{
    if (const Xml::Node selected = SelectBelow(node, path))
        return selected.Value();
    if (presence == Presence::Required)
        throw CBaseException(ErrorCode::InvalidXPath, std::string(path));
    return {};
}

void CXMLUtilities::SetNodeValue(const Xml::Node& node, std::string_view path, std::string_view value)
{
    if (const Xml::Node selected = node ? node.Select(path) : Xml::Node())
        selected.SetValue(value);
}

std::string CXMLUtilities::GetAttributeValue(const Xml::Node& node, std::string_view path, std::string_view name,
                                             Presence presence)
{
    const Xml::Node element = SelectBelow(node, path);
    const bool isElement = element.Type() == Xml::NodeType::Element;
    if (isElement)
        for (const Xml::Node& attribute : element.Attributes())
            if (attribute.Name() == name || attribute.LocalName() == name)
                return attribute.Value();
    if (presence == Presence::Required)
        throw isElement ? CBaseException(ErrorCode::MissingXmlAttribute, std::string(name))
                        : CBaseException(ErrorCode::InvalidXPath, std::string(path));
    return {};
}

void CXMLUtilities::SetAttributeValue(const Xml::Node& node, std::string_view path, std::string_view name,
                                      std::string_view value)
{
    if (const Xml::Node element = SelectBelow(node, path))
        element.SetAttribute(name, value);
}

Xml::Node CXMLUtilities::FindPlaceAfter(const Xml::Node& parent, const std::vector<std::string_view>& names)
{
    const auto isPassed = [&](const Xml::Node& child) {
        const auto isNamed = [&](std::string_view name) { return name == child.Name() || name == child.LocalName(); };
        return child.Type() == Xml::NodeType::Comment || std::ranges::any_of(names, isNamed);
    };
    Xml::Node child = parent.FirstChild();
    while (child && isPassed(child))
        child = child.NextSibling();
    return child;
}
