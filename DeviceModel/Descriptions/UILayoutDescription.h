#pragma once

#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string_view>

class CPrimitiveParameter;
enum class DataType : std::uint8_t;

// Writers of what layouts and control data have in common.
class CSharedUITags
{
public:
    // These two append one entry to the element's list.
    static void AddChoice(const Xml::Node& control, std::string_view caption, std::string_view tag);
    static void AddBitEnumerator(const Xml::Node& control, std::string_view label, std::uint32_t value,
                                 std::string_view tooltip, std::string_view status = "ok");
    // What judges entries: "numericRange", "numericRange_double", or one that the control of the device type knows. A
    // second one takes its place.
    static void AddValidator(const Xml::Node& control, std::string_view type, std::string_view minimum = {},
                             std::string_view maximum = {});
};

struct PageOptions
{
    bool fitsLabels = false; // their column is as wide as the widest of them
    std::uint32_t helpContextId = 0;
};

// Composes a page for the user interface: a view, its controls in order, and after each control its settings. Control
// ids are the caller's choice; texts are written as they are given.
//
//     CUILayoutDescription layout(page);
//     layout.AddGenericView(1);
//     layout.AddButtonControl(3, "ok", GetLanguageText("METHOD_LABEL_OK"));
//     layout.SetGroupType(1);
class CUILayoutDescription
{
public:
    // Writes into the document's `UILayoutDescription`, which is made when there is none.
    explicit CUILayoutDescription(const Xml::Document& document);

    void AddGenericView(std::uint32_t viewId, const PageOptions& options = {});

    // These and the settings below throw a ComError (E_POINTER) without a view or a control to write to.
    void AddCaptionControl(std::uint32_t controlId, std::string_view label);
    void AddStaticTextControl(std::uint32_t controlId, std::string_view tag, std::string_view label);
    void AddComboBoxControl(std::uint32_t controlId, std::string_view tag, std::string_view label);
    // A button of fixed size; the tag is the answer that it gives.
    void AddButtonControl(std::uint32_t controlId, std::string_view tag, std::string_view label);
    // The control in which a value of this type is entered. It need not be that of a parameter: the tag is the caller's
    // choice.
    void AddEntryControl(std::uint32_t controlId, DataType type, std::string_view tag, std::string_view label);
    // The control that suits the parameter, labelled with the parameter's own name when the label is empty. The choices
    // of an enumeration come with its control data.
    void AddParameterControl(std::uint32_t controlId, const CPrimitiveParameter& parameter, std::string_view label);

    // In pixels; a size that is not positive stays the control's own.
    void AddOverwriteSize(std::int32_t width, std::int32_t height) const;
    void AddOverwriteLabelLines(std::int32_t lines) const;
    void AddOverwriteLabelWidth(std::int32_t width) const;
    // Controls of one group stand together.
    void SetGroupType(std::int32_t groupType) const;
    void AddChoice(std::string_view caption, std::string_view tag) const;

private:
    void AddControl(std::string_view element, std::uint32_t controlId, std::string_view label);

    Xml::Node m_applicationArea;
    Xml::Node m_view;
    Xml::Node m_control;
};
