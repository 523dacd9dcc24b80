#pragma once

#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Xml/Xml.h"

#include <optional>
#include <string>
#include <string_view>

// The FDT document that a frame prints: lists of variables, which can hold further lists.
//
//     CDocumentation document({.title = "Device", .name = "DTM", ...});
//     document.PushVariableList("Sensor");
//     document.AddDocumentVariable("Damping", "2.0");
//     document.AddUnit("s");
//     document.PopVariableList();
//     document.GetXML();
class CDocumentation
{
public:
    struct Heading
    {
        std::string title;
        // Of the DTM.
        std::string name;
        std::string vendor;
        std::string version;
        std::string date;
        // Of the outermost list.
        std::string listName;
    };

    explicit CDocumentation(const Heading& heading);

    // Opens a list within the current one.
    void PushVariableList(std::string_view name);
    // Back to the list around it; the outermost stays open.
    void PopVariableList();

    void AddDocumentVariable(std::string_view label, std::string_view displayText,
                             std::optional<Fdt::Severity> status = std::nullopt);
    // Of the variable added last in the current list; without one they raise ErrorCode::NotInitialized. Empty texts add
    // nothing.
    void AddUnit(std::string_view unit);
    void AddRange(std::string_view lowerLimit, std::string_view upperLimit);

    std::string GetXML() const { return m_list.Owner().ToXmlWithDeclaration(); }

private:
    const Xml::Node& GetVariable() const;

    Xml::Node m_list;
    Xml::Node m_variable;
};
