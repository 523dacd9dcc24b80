#include "Frame/Variables.h"

#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <algorithm>

namespace
{
constexpr std::string_view variablesPath = "//ExportedVariables//fdt:DtmVariable";
constexpr std::string_view listEntry = "fdt:Value/fdt:Variant/fdt:EnumeratorVariable/fdt:Variable/fdt:EnumeratorEntry";
constexpr std::string_view bitEntry =
    "fdt:Value/fdt:Variant/fdt:BitEnumeratorVariable/fdt:BitVariable/fdt:EnumeratorEntry";

// The attribute that holds the value.
Xml::Node FindValue(const Xml::Node& variable)
{
    for (const std::string_view path : {"fdt:NumberData/@number", "fdt:StringData/@string", "fdt:TimeData/@time"})
        if (const Xml::Node value = variable.Select("fdt:Value/fdt:Variant/" + std::string(path)))
            return value;
    for (const std::string_view path : {listEntry, bitEntry})
        if (const Xml::Node value = variable.Select(std::string(path) + "/@index"))
            return value;
    return {};
}

bool IsBits(const Xml::Node& variable)
{
    return bool(variable.Select(bitEntry));
}
}

CVariables::CVariables(const std::string& parameterDocument, GetText getText)
    : m_getText(std::move(getText)), m_document(GetXMLLoader().LoadFromString(parameterDocument, XmlCheck::WellFormed))
{
    for (const Xml::Node& variable : m_document.SelectAll(variablesPath))
        m_variables.push_back(Read(variable));
}

CVariables::Entries CVariables::ReadEntries(const Xml::Node& variable) const
{
    Entries entries;
    for (const Xml::Node& entry : variable.SelectAll("fdt:Value/fdt:Variant/*/fdt:EnumeratorEntries/*"))
        entries.push_back({entry.Attribute("index").value_or(""), m_getText(entry.Attribute("name").value_or(""))});
    return entries;
}

std::string CVariables::DescribeBits(const Entries& entries, std::string_view number)
{
    const std::uint32_t value = Text::ParseUInt32(number).value_or(0);
    std::string names;
    for (const Entry& entry : entries)
        if ((value & Text::ParseUInt32(entry.index).value_or(0)) != 0)
            names += (names.empty() ? "" : ", ") + entry.name;
    return names;
}

Variable CVariables::Read(const Xml::Node& variable) const
{
    const Xml::Node value = FindValue(variable);
    Variable result{.name = variable.Attribute("name").value_or(""),
                    .value = value ? value.Value() : std::string(),
                    .unit = CXMLUtilities::GetNodeValue(variable, "fdt:Unit//fdt:EnumeratorEntry/@name"),
                    .choice = {}};
    const Entries entries = ReadEntries(variable);
    if (IsBits(variable))
        result.value = DescribeBits(entries, result.value);
    else if (const Xml::Node current = variable.Select(listEntry))
        result.value = m_getText(current.Attribute("name").value_or(""));
    for (const Entry& entry : entries)
        result.choice += (result.choice.empty() ? "" : "; ") + entry.name;
    return result;
}

const Variable* CVariables::Find(std::string_view name) const
{
    const auto found = std::ranges::find(m_variables, name, &Variable::name);
    return found == m_variables.end() ? nullptr : &*found;
}

// A text that names no entry stays as it is: the DTM says what it thinks of it.
std::string CVariables::FindNumber(const Entries& entries, std::string_view text, bool isBits)
{
    const auto find = [&](std::string_view name) {
        return std::ranges::find_if(entries,
                                    [&](const Entry& entry) { return Text::EqualsIgnoringCase(entry.name, name); });
    };
    if (const auto entry = find(text); entry != entries.end())
        return entry->index;
    if (!isBits)
        return std::string(text);
    std::uint32_t bits = 0;
    for (std::string_view names = text; !names.empty();)
    {
        const std::size_t comma = std::min(names.find(','), names.size());
        const auto entry = find(Text::Trim(names.substr(0, comma)));
        if (entry == entries.end())
            return std::string(text);
        bits |= Text::ParseUInt32(entry->index).value_or(0);
        names.remove_prefix(std::min(comma + 1, names.size()));
    }
    return std::to_string(bits);
}

std::string CVariables::MakeChange(std::string_view name, std::string_view value) const
{
    const Xml::Document document = Xml::Document::Parse(m_document.ToXml());
    bool isFound = false;
    for (const Xml::Node& variable : document.SelectAll(variablesPath))
    {
        if (variable.Attribute("name") != name)
        {
            variable.Remove();
            continue;
        }
        isFound = true;
        FindValue(variable).SetValue(FindNumber(ReadEntries(variable), value, IsBits(variable)));
        variable.Select("fdt:StatusInformation").SetAttribute("writeAccess", "1");
    }
    return isFound ? document.ToXmlWithDeclaration() : std::string();
}
