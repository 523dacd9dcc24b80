#include "Infrastructure/Xml/XmlComparer.h"

#include <fmt/format.h>
#include <set>

namespace
{
using Entries = std::multiset<std::string>;

void Collect(const Xml::Node& element, const std::string& key, const std::string& childPrefix, Entries& entries)
{
    for (const Xml::Node& attribute : element.Attributes())
        if (const std::string name = attribute.Name(); name.find("xmlns") == name.npos)
            entries.insert(fmt::format("{}/{}:{}", key, name, attribute.Value()));
    for (const Xml::Node& child : element.Children())
        if (child.Type() == Xml::NodeType::Element)
        {
            const std::string childKey = fmt::format("{}/{}", childPrefix, child.Name());
            Collect(child, childKey, childKey, entries);
        }
}

Entries EntriesOf(const Xml::Node& start)
{
    Entries entries;
    Collect(start, start.Name(), {}, entries);
    return entries;
}
}

bool CXMLComparer::Compare(const Xml::Node& first, const Xml::Node& second)
{
    return EntriesOf(first) == EntriesOf(second);
}
