/*
 * Builds the printable FDT document as a tree, with two nodes that mark where to write. m_list is
 * the list now open, moved by PushVariableList and PopVariableList; m_variable is the variable
 * added last, to which AddUnit and AddRange attach their data. Each move to another list clears
 * m_variable, so a variable has to be added before its unit or range.
 */
#include "DeviceModel/Documents/Documentation.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlUtilities.h"

namespace
{
constexpr std::string_view listElement = "DocumentVariables";
constexpr std::string_view variableElement = "DocumentVariable";
}

CDocumentation::CDocumentation(const Heading& heading)
{
    const Xml::Node root = CreateFdtDocument("x-schema:DTMDocumentationSchema.xml");
    root.SetAttribute("title", heading.title);
    root.AppendElement("fdt:VersionInformation")
        .SetAttribute("name", heading.name)
        .SetAttribute("vendor", heading.vendor)
        .SetAttribute("version", heading.version)
        .SetAttribute("date", heading.date);
    m_list = root.AppendElement(listElement).SetAttribute("fdt:name", heading.listName);
}

void CDocumentation::PushVariableList(std::string_view name)
{
    // The place is sought behind the lists already there, whereas variables are appended at the
    // end of their list.
    m_list = m_list.InsertElement(listElement, CXMLUtilities::FindPlaceAfter(m_list, {listElement}));
    m_list.SetAttribute("fdt:name", name);
    m_variable = {};
}

void CDocumentation::PopVariableList()
{
    // The parent of the outermost list is the document's root, which has another name, so one call
    // too many leaves m_list where it is.
    if (const Xml::Node parent = m_list.Parent(); parent.Name() == listElement)
        m_list = parent;
    m_variable = {};
}

void CDocumentation::AddDocumentVariable(std::string_view label, std::string_view displayText,
                                         std::optional<Fdt::Severity> status)
{
    m_variable = m_list.AppendElement(variableElement);
    m_variable.SetAttribute("fdt:name", label).SetAttribute("fdt:display", displayText);
    if (status)
        m_variable.SetAttribute("fdt:statusFlag", Fdt::SeverityToString(*status));
}

void CDocumentation::AddUnit(std::string_view unit)
{
    const Xml::Node& variable = GetVariable();
    if (unit.empty())
        return;
    // The unit goes in front of whatever the variable already holds, so it precedes the ranges
    // even when AddRange was called first.
    variable.InsertElement("fdt:Unit", variable.FirstChild())
        .AppendElement("fdt:EnumeratorVariable")
        .AppendElement("fdt:Variable")
        .AppendElement("fdt:EnumeratorEntry")
        .SetAttribute("index", "1")
        .SetAttribute("name", unit);
}

void CDocumentation::AddRange(std::string_view lowerLimit, std::string_view upperLimit)
{
    const Xml::Node& variable = GetVariable();
    if (lowerLimit.empty() && upperLimit.empty())
        return;
    // Both limits are written as soon as one is given: "0" with an empty upper limit yields a
    // LowerRange of "0" and an UpperRange whose number is empty.
    const Xml::Node range = variable.InsertElement("fdt:Ranges", CXMLUtilities::FindPlaceAfter(variable, {"fdt:Unit"}))
                                .AppendElement("fdt:Range");
    range.AppendElement("fdt:LowerRange").AppendElement("fdt:NumberData").SetAttribute("number", lowerLimit);
    range.AppendElement("fdt:UpperRange").AppendElement("fdt:NumberData").SetAttribute("number", upperLimit);
}

const Xml::Node& CDocumentation::GetVariable() const
{
    if (!m_variable)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_variable;
}
