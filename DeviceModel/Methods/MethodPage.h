#pragma once

#include "DeviceModel/Descriptions/UILayoutDescription.h"
#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string>
#include <string_view>

// One small dialog: its layout, the data of its control, and the answer that it proposes. The user interface sends it
// back with the user's own answer in place.
class CMethodPage
{
public:
    enum class Button
    {
        Ok,
        Cancel
    };

    explicit CMethodPage(std::string_view caption, const PageOptions& options = {});

    CUILayoutDescription& GetLayout() { return m_layout; }
    void AddText(std::string_view text, std::int32_t height);
    // The options stand between semicolons; an empty one is none.
    void AddList(std::uint32_t controlId, std::string_view text, std::string_view options);
    // What the user enters comes back under the tag. The result can take what else the control is to know, such as a
    // `Validator`.
    Xml::Node AddEntry(std::uint32_t controlId, DataType type, std::string_view tag, std::string_view label,
                       std::string_view value = {});
    void AddButton(std::uint32_t controlId, Button button, std::int32_t group = 1);

    Xml::Node GetControlData() const { return m_document.Select("/MethodPage/ControlData"); }
    // Changes the text that the page shows.
    void SetText(std::string_view text) { GetControlData().SetAttribute("label", text); }
    void Propose(Button clicked);
    void Propose(std::string_view tag, std::string_view value);

    const Xml::Document& GetDocument() const { return m_document; }

private:
    Xml::Document m_document;
    CUILayoutDescription m_layout;
};

// What the user has entered under the tag.
std::string GetEntry(const Xml::Document& answer, std::string_view tag);

std::int32_t CountLines(std::string_view text);
