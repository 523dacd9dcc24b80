/*
 * Builds a page for the user as one XML document that holds the layout, the data of the controls
 * and a proposed response. Lists and entries put their starting value into that response as they
 * are added, together with a click on OK. GetEntry reads a value back from an answer of the same
 * form, by the tag that the control was given.
 */
#include "DeviceModel/Methods/MethodPage.h"

#include "Infrastructure/LanguageSupport.h"

#include <algorithm>

namespace
{
constexpr std::string_view textTag = "static_control";
constexpr std::string_view listTag = "user_selection";

Xml::Document CreatePage()
{
    const Xml::Document document = Xml::Document::Create();
    const Xml::Node page = document.AppendElement("MethodPage");
    page.AppendElement("UILayoutDescription");
    page.AppendElement("ControlData");
    page.AppendElement("Response");
    return document;
}

std::string_view GetTag(CMethodPage::Button button)
{
    return button == CMethodPage::Button::Ok ? "ok" : "cancel";
}
}

CMethodPage::CMethodPage(std::string_view caption, const PageOptions& options)
    : m_document(CreatePage()), m_layout(m_document)
{
    m_layout.AddGenericView(1, options);
    m_layout.AddCaptionControl(1, caption);
}

void CMethodPage::AddText(std::string_view text, std::int32_t height)
{
    m_layout.AddStaticTextControl(2, textTag, "");
    m_layout.AddOverwriteSize(400, height);
    GetControlData().SetAttribute("tag", textTag).SetAttribute("label", text);
}

void CMethodPage::AddList(std::uint32_t controlId, std::string_view text, std::string_view options)
{
    m_layout.AddComboBoxControl(controlId, listTag, text);
    m_layout.AddOverwriteSize(180, -1);
    // A text of six lines gets six; a shorter one still gets four.
    m_layout.AddOverwriteLabelLines(std::max(4, CountLines(text)));
    // Empty options are skipped and take no number: "A;;B" gives A the value 0 and B the value 1.
    for (std::uint32_t index = 0; !options.empty();)
    {
        const std::string_view option = options.substr(0, options.find(';'));
        // The last option has no semicolon behind it, so one more than its size would reach past
        // the end.
        options.remove_prefix(std::min(option.size() + 1, options.size()));
        if (!option.empty())
            m_layout.AddChoice(option, std::to_string(index++));
    }
    GetControlData().SetAttribute("tag", listTag).SetAttribute("value", "0");
    Propose(listTag, "0");
}

Xml::Node CMethodPage::AddEntry(std::uint32_t controlId, DataType type, std::string_view tag, std::string_view label,
                                std::string_view value)
{
    m_layout.AddEntryControl(controlId, type, tag, label);
    Propose(tag, value);
    // The element is returned so that the caller can add further attributes to it.
    return m_document.Root().AppendElement("ControlData").SetAttribute("tag", tag).SetAttribute("value", value);
}

void CMethodPage::AddButton(std::uint32_t controlId, Button button, std::int32_t group)
{
    const std::string label =
        button == Button::Ok ? GetLanguageText("METHOD_LABEL_OK") : GetLanguageText("METHOD_LABEL_CANCEL");
    m_layout.AddButtonControl(controlId, GetTag(button), label);
    m_layout.SetGroupType(group);
}

void CMethodPage::Propose(Button clicked)
{
    m_document.Select("/MethodPage/Response").SetAttribute("clicked", GetTag(clicked));
}

// Also sets the click to OK, so a proposed Cancel holds only when it is set after the last list,
// entry or value.
void CMethodPage::Propose(std::string_view tag, std::string_view value)
{
    Propose(Button::Ok);
    m_document.Select("/MethodPage/Response")
        .AppendElement("Value")
        .SetAttribute("tag", tag)
        .SetAttribute("value", value);
}

// The first value with the tag counts. An empty result can mean a missing tag, a missing value or
// an empty entry.
std::string GetEntry(const Xml::Document& answer, std::string_view tag)
{
    for (const Xml::Node& value : answer.SelectAll("//Response/Value"))
        if (value.Attribute("tag") == tag)
            return value.Attribute("value").value_or("");
    return {};
}

// An empty text counts as one line, and a line break at the end adds another.
std::int32_t CountLines(std::string_view text)
{
    return 1 + static_cast<std::int32_t>(std::ranges::count(text, '\n'));
}
