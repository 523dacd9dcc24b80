/*
 * Turns the XML documentation of a DTM into one HTML page that carries its own style sheet.
 * MakeDocumentationPage writes the head and the title block, then hands the outermost list to
 * AddList, which calls itself for the lists within and leaves the rows of each to AddVariables.
 * The page grows as an XML tree and becomes text only in the last step, so what the DTM supplies
 * goes in as node text and is not pasted into markup. The helpers share no state: each one appends
 * to the node that it is given.
 */
#include "Frame/DocumentationPage.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlLoader.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
// AddVariables and AddList rely on these selectors: "td + td" matches only the range cell, which
// follows the value cell, and ".path" greys the first part of a heading. Keep < and & out of this
// text: XML has to escape them, and a browser does not undo that inside a style element.
constexpr std::string_view style = R"(
:root { color-scheme: light; --line: #d5dae0; --quiet: #5b6672; --accent: #17547d; }
body { max-width: 54rem; margin: 2.5rem auto; padding: 0 1.5rem; color: #1b232b; background: #fff;
  font: 0.9375rem/1.45 "Segoe UI", "Noto Sans", "DejaVu Sans", Arial, sans-serif; }
header { border-bottom: 3px solid var(--accent); margin-bottom: 2rem; padding-bottom: 0.75rem; }
h1 { margin: 0; font-size: 1.75rem; line-height: 1.2; }
header p { margin: 0.35rem 0 0; color: var(--quiet); }
h2, h3, h4, h5, h6 { margin: 1.75rem 0 0.4rem; color: var(--accent); break-after: avoid; }
h2 { font-size: 1.375rem; } h3 { font-size: 1.15rem; } h4, h5, h6 { font-size: 1rem; }
.path { color: var(--quiet); font-weight: normal; }
table { width: 100%; border-collapse: collapse; }
th, td { padding: 0.3rem 0.75rem 0.3rem 0; border-bottom: 1px solid var(--line); text-align: left;
  vertical-align: top; overflow-wrap: anywhere; }
th { width: 42%; font-weight: normal; color: var(--quiet); }
td { font-weight: 600; font-variant-numeric: tabular-nums; }
td + td { width: 1%; padding-right: 0; text-align: right; white-space: nowrap; font-weight: normal; color: var(--quiet);
  font-size: 0.85em; }
tr { break-inside: avoid; }
@page { size: A4; margin: 18mm 16mm; }
@media print { body { max-width: none; margin: 0; padding: 0; font-size: 9.5pt; } }
)";

// Shown for a missing title, name or value.
constexpr std::string_view nothing = "\u2013";
// For the range cell of a variable that has no range: the cell has content and still looks empty.
constexpr std::string_view blank = "\u00a0";

std::string GetName(const Xml::Node& node)
{
    return node.Attribute("fdt:name").value_or("");
}

// Limits of 0 and 100, then 200 and 300, give "0 to 100, 200 to 300". The text is empty without
// ranges, and AddVariables decides by that whether the table gets a third column.
std::string GetRange(const Xml::Node& variable)
{
    std::string text;
    for (const Xml::Node& range : variable.SelectAll("./fdt:Ranges/fdt:Range"))
    {
        const auto limit = [&](const std::string& side) {
            const Xml::Node number = range.Select("./fdt:" + side + "/fdt:NumberData");
            return number ? number.Attribute("number").value_or("") : "";
        };
        text += fmt::format("{}{} to {}", text.empty() ? "" : ", ", limit("LowerRange"), limit("UpperRange"));
    }
    return text;
}

// A web page closes no element that has no content, so that every cell needs some.
void AddCell(const Xml::Node& row, std::string_view element, std::string_view text, std::string_view absent = nothing)
{
    row.AppendElement(element).SetText(text.empty() ? absent : text);
}

void AddVariables(const Xml::Node& page, const std::vector<Xml::Node>& variables)
{
    // Settled before the first row, because the column belongs to the whole table: one variable
    // with a range gives every row a third cell.
    const bool hasRanges =
        std::ranges::any_of(variables, [](const Xml::Node& variable) { return !GetRange(variable).empty(); });
    const Xml::Node table = page.AppendElement("table").AppendElement("tbody");
    for (const Xml::Node& variable : variables)
    {
        std::string value = variable.Attribute("fdt:display").value_or("");
        // "20" with the unit "mA" becomes "20 mA". A missing value gets no unit, so that it stays
        // empty and AddCell shows the dash.
        if (const Xml::Node unit = variable.Select("./fdt:Unit//fdt:EnumeratorEntry"); unit && !value.empty())
            value += " " + unit.Attribute("name").value_or("");
        const Xml::Node row = table.AppendElement("tr");
        AddCell(row, "th", GetName(variable));
        AddCell(row, "td", value);
        if (hasRanges)
            AddCell(row, "td", GetRange(variable), blank);
    }
}

// A list's own variables come before the lists within it. The path tells lists of one name apart, and names those that
// have no variables of their own: they get no heading.
void AddList(const Xml::Node& page, const Xml::Node& list, const std::string& path, int level)
{
    // Searches at any depth: a list that only holds filled lists is still walked, and one without
    // a variable anywhere leaves no trace.
    if (!list.Select(".//DocumentVariable"))
        return;
    const std::string name = GetName(list);
    const std::vector<Xml::Node> variables = list.SelectAll("./DocumentVariable");
    // The outermost list and those directly in it, levels 1 and 2, stay out of the paths. They get
    // a heading even without variables of their own.
    const bool isInPaths = level > 2;
    if (!name.empty() && (!variables.empty() || !isInPaths))
    {
        // HTML has no heading below h6, so level 8 gets h6 as well.
        const Xml::Node heading = page.AppendElement(fmt::format("h{}", std::min(level, 6)));
        if (!path.empty())
            heading.AppendElement("span").SetAttribute("class", "path").SetText(path);
        heading.AppendElement("span").SetText(name);
    }
    if (!variables.empty())
        AddVariables(page, variables);
    // "Sensor" at level 3 passes "Sensor › " down, and "Limits" within it passes "Sensor › Limits
    // › ". A list without a name passes on the path that it got.
    for (const Xml::Node& below : list.SelectAll("./DocumentVariables"))
        AddList(page, below, isInPaths && !name.empty() ? fmt::format("{}{} \u203a ", path, name) : path, level + 1);
}
}

std::string MakeDocumentationPage(std::string_view documentation)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(documentation, XmlCheck::WellFormed);
    const Xml::Node root = document.Select("/FDT");
    const Xml::Node variables = document.Select("/FDT/DocumentVariables");
    if (!variables)
        throw CBaseException(ErrorCode::InvalidXml, "This is no documentation of a DTM.");
    const std::string title = root.Attribute("title").value_or("");

    const Xml::Node html = Xml::Document::Create().AppendElement("html").SetAttribute("lang", "en");
    const Xml::Node head = html.AppendElement("head");
    head.AppendElement("meta").SetAttribute("charset", "utf-8");
    head.AppendElement("title").SetText(title.empty() ? nothing : title);
    head.AppendElement("style").SetText(style);

    const Xml::Node body = html.AppendElement("body");
    const Xml::Node header = body.AppendElement("header");
    header.AppendElement("h1").SetText(title.empty() ? nothing : title);
    if (const Xml::Node version = document.Select("/FDT/fdt:VersionInformation"))
    {
        std::string line;
        // Parts that are missing leave no separator behind: a name and a date alone are joined by
        // a single dot.
        for (const std::string_view attribute : {"name", "version", "vendor", "date"})
        {
            const std::string part = version.Attribute(attribute).value_or("");
            if (!part.empty())
                line += (line.empty() ? "" : " \u00b7 ") + part;
        }
        if (!line.empty())
            header.AppendElement("p").SetText(line);
    }
    AddList(body, variables, {}, 1);
    // Without the doctype, browsers lay out the page in quirks mode.
    return "<!DOCTYPE html>\n" + html.ToXml();
}
