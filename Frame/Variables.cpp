/*
 * Turns the variables of a DTM's parameter document into names, values, units and rules that a
 * person can read, and turns a person's settings back into such a document. Reading happens once,
 * in the constructor, and fills the list that lookups use. A change works on a fresh copy of the
 * kept document: each variable with an acceptable setting is rewritten there, the others are cut
 * out, and the settings that found no use are handed back. Enumerations are numbers in the
 * document but translated names outside it, so both directions go through the same entries.
 */
#include "Frame/Variables.h"

#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fmt/format.h>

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
    // For an enumeration this is the index of the current entry, not its name, so SetValue has to
    // write a number here.
    for (const std::string_view path : {listEntry, bitEntry})
        if (const Xml::Node value = variable.Select(std::string(path) + "/@index"))
            return value;
    return {};
}

bool IsDay(std::string_view text)
{
    int year = 0;
    unsigned month = 0;
    unsigned day = 0;
    int length = 0;
    // %n stores how many characters were read and doesn't count towards the 3, so trailing text
    // fails the length test. "2024-2-3" passes with length 8, while "2024-02-30" is read in full
    // but is no day of the calendar.
    return std::sscanf(std::string(text).c_str(), "%4d-%2u-%2u%n", &year, &month, &day, &length) == 3 &&
           static_cast<std::size_t>(length) == text.size() &&
           std::chrono::year_month_day(std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)).ok();
}

// It counts something, or is a name in digits. With a unit, a whole number can stand for a fraction.
bool IsWhole(const Xml::Node& variable)
{
    return variable.Select("fdt:Value/fdt:Variant[@dataType='int']") && !variable.Select("fdt:Unit");
}

bool IsBits(const Xml::Node& variable)
{
    return bool(variable.Select(bitEntry));
}
}

CVariables::CVariables(const std::string& parameterDocument, GetText getText)
    : m_getText(std::move(getText)), m_document(GetXMLLoader().LoadFromString(parameterDocument, XmlCheck::WellFormed))
{
    // Read translates names through m_getText, so the function must already work during
    // construction.
    for (const Xml::Node& variable : m_document.SelectAll(variablesPath))
        m_variables.push_back(Read(variable));
}

CVariables::Entries CVariables::ReadEntries(const Xml::Node& variable) const
{
    Entries entries;
    // The star takes in lists and bit fields alike. The names in the document are text keys, so
    // what users see and enter is the translated text.
    for (const Xml::Node& entry : variable.SelectAll("fdt:Value/fdt:Variant/*/fdt:EnumeratorEntries/*"))
        entries.push_back({entry.Attribute("index").value_or(""), m_getText(entry.Attribute("name").value_or(""))});
    return entries;
}

std::string CVariables::DescribeBits(const Entries& entries, std::string_view number)
{
    // With the entries 1 "A", 2 "B" and 4 "C", the number 5 gives "A, C". A number that can't be
    // parsed counts as 0 and gives no names.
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
                    .rule = {}};
    // Then the document has a number that means nothing.
    if (variable.Attribute("statusFlag") == "invalid")
        result.value = "-/-";
    const Entries entries = ReadEntries(variable);
    if (IsBits(variable))
        result.value = DescribeBits(entries, result.value);
    else if (const Xml::Node current = variable.Select(listEntry))
        result.value = m_getText(current.Attribute("name").value_or(""));
    // A single value's name can have a comma.
    const std::string_view separator = IsBits(variable) ? ", " : "; ";
    for (const Entry& entry : entries)
        result.rule += fmt::format("{}{}", result.rule.empty() ? "choose from: " : separator, entry.name);
    // Dates and whole numbers get a rule in words, because SetValue refuses other forms of them
    // itself.
    if (value && value.Name() == "time")
        result.rule = m_getText("DATEPARAMETER_INVALID_DATE_FORMAT");
    else if (IsWhole(variable))
        result.rule = m_getText("UI_TEXT_22");
    return result;
}

const Variable* CVariables::Find(std::string_view name) const
{
    // The list is filled only in the constructor, so the pointer stays good as long as this object
    // lives and isn't assigned to.
    const auto found = std::ranges::find(m_variables, name, &Variable::name);
    return found == m_variables.end() ? nullptr : &*found;
}

std::optional<std::string> CVariables::FindNumber(const Entries& entries, std::string_view text)
{
    // Compares with the translated names, in any case; of equal names the first one counts.
    const auto found =
        std::ranges::find_if(entries, [&](const Entry& entry) { return Text::EqualsIgnoringCase(entry.name, text); });
    return found == entries.end() ? std::nullopt : std::optional(found->index);
}

std::optional<std::string> CVariables::FindBits(const Entries& entries, std::string_view text)
{
    // "A, C" with the entries 1 "A" and 4 "C" gives "5". One unknown name fails the whole text,
    // and an empty text gives "0", which clears all bits.
    std::uint32_t bits = 0;
    while (!text.empty())
    {
        const std::size_t comma = std::min(text.find(','), text.size());
        const std::optional<std::string> number = FindNumber(entries, Text::Trim(text.substr(0, comma)));
        if (!number)
            return {};
        bits |= Text::ParseUInt32(*number).value_or(0);
        // The minimum keeps the cut within the text when no comma is left. After a trailing comma
        // nothing remains, so "A," is read like "A".
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
    return std::to_string(bits);
}

// Whether a number or a text is good, the DTM says. It takes any day with any month, since a device may hold that.
bool CVariables::SetValue(const Xml::Node& variable, std::string_view text) const
{
    // Taken before anything is written: the shown value and unit decide below whether the text is
    // unchanged and which unit it carries.
    const Variable now = Read(variable);
    const Xml::Node value = FindValue(variable);
    if (const bool isBits = IsBits(variable); isBits || variable.Select(listEntry))
    {
        const Entries entries = ReadEntries(variable);
        const auto number = isBits ? FindBits(entries, text) : FindNumber(entries, Text::Trim(text));
        if (number)
            value.SetValue(*number);
        // Text that repeats the shown value succeeds even when no entry bears that name, and the
        // number then stays as it is.
        return number.has_value() || text == now.value;
    }
    // The DTM would round a fraction, and 12.345 may be meant as thousands.
    if ((value.Name() == "time" && !IsDay(text)) || (IsWhole(variable) && text.find_first_of(".,") != text.npos))
        return text == now.value;
    // Many desktops have a comma for the decimal point.
    std::string number(text);
    if (value.Name() == "number")
        std::ranges::replace(number, ',', '.');
    // Blanks around the text are dropped only where there is a unit; a plain text keeps them.
    text = now.unit.empty() ? number : Text::Trim(number);
    const Xml::Node unit = variable.Select("fdt:Unit//fdt:EnumeratorEntry/@name");
    if (!unit)
    {
        value.SetValue(text);
        return true;
    }
    // A number alone is meant in the unit that the other settings lead to.
    std::string_view givenUnit = text.ends_with(now.unit) ? now.unit : std::string_view();
    // The current unit is tried first, as it may contain a blank or follow the number without one.
    // Otherwise the last word is the unit: with "°C" as the current unit, "12,5 K" has become
    // "12.5 K" and splits into "12.5" and "K".
    if (const std::size_t space = text.rfind(' '); givenUnit.empty() && space != text.npos)
        givenUnit = text.substr(space + 1);
    value.SetValue(Text::Trim(text.substr(0, text.size() - givenUnit.size())));
    if (givenUnit.empty())
        variable.Select("fdt:Unit").Remove();
    else
        unit.SetValue(givenUnit);
    return true;
}

CVariables::Change CVariables::MakeChange(const Settings& settings) const
{
    // SetValue writes through the nodes it is given, const or not, so it must get nodes of this
    // copy and not of m_document.
    const Xml::Document document = Xml::Document::Parse(m_document.ToXml());
    Change change{.document = {}, .impossible = settings};
    for (const Xml::Node& variable : document.SelectAll(variablesPath))
    {
        const std::string name = variable.Attribute("name").value_or("");
        // Of several, the last counts.
        const auto setting = std::ranges::find(settings.rbegin(), settings.rend(), name, &Settings::value_type::first);
        if (setting == settings.rend() || !SetValue(variable, setting->second))
        {
            // SetValue writes nothing when it refuses, and the variable goes altogether, so the
            // result holds only what is to change.
            variable.Remove();
            continue;
        }
        variable.Select("fdt:StatusInformation").SetAttribute("writeAccess", "1");
        // Removes earlier settings of the same name as well. What is left are unknown names and
        // refused values.
        std::erase_if(change.impossible, [&](const auto& done) { return done.first == name; });
    }
    // With three settings of which one is refused, 1 < 3 and the document is written. With no
    // settings at all, 0 < 0 fails and it stays empty.
    if (change.impossible.size() < settings.size())
        change.document = document.ToXmlWithDeclaration();
    return change;
}
