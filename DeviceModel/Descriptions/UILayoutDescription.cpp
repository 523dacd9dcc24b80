/*
 * Builds a page layout as XML, from the root through one application area and its views down to
 * the controls. The builder remembers the view and the control added last: a new control goes into
 * that view, and the calls for sizes, group type and choices change that control. A view must
 * therefore be added before its controls, and a control before the calls that adjust it. The
 * functions of CSharedUITags take the element as an argument instead and also serve elements
 * outside a layout.
 */
#include "DeviceModel/Descriptions/UILayoutDescription.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "Infrastructure/LanguageSupport.h"

#include <string>

namespace
{
// Lets repeated calls share one container: the first AddChoice creates `ChoiceCollection`, and the
// next ones find it and append to it.
Xml::Node FindOrAppend(const Xml::Node& parent, const std::string& name)
{
    const Xml::Node found = parent.Select(name);
    return found ? found : parent.AppendElement(name);
}

std::string_view GetControlName(DataType type)
{
    switch (type)
    {
    case DataType::Index8:
    case DataType::Index16:
    case DataType::Index24:
    case DataType::Index32:
    case DataType::Enum8:
    case DataType::Enum16:
    case DataType::Enum24:
    case DataType::Enum32:
        return "FdtComboBoxControl";
    case DataType::BitEnum8:
    case DataType::BitEnum16:
    case DataType::BitEnum24:
    case DataType::BitEnum32:
        return "FdtBitEnumeratedControl";
    case DataType::PackedAscii:
        return "FdtPackedAsciiControl";
    case DataType::Ascii:
    case DataType::BitString:
    case DataType::OctetString:
        return "FdtTextControl";
    case DataType::Date:
        return "FdtDatePickerControl";
    // Integers and floating point numbers end here, as does a type without a case of its own.
    default:
        return "FdtNumericControl";
    }
}
}

void CSharedUITags::AddChoice(const Xml::Node& control, std::string_view caption, std::string_view tag)
{
    FindOrAppend(control, "ChoiceCollection")
        .AppendElement("Choice")
        .SetAttribute("caption", caption)
        .SetAttribute("tag", tag);
}

void CSharedUITags::AddBitEnumerator(const Xml::Node& control, std::string_view label, std::uint32_t value,
                                     std::string_view tooltip, std::string_view status)
{
    FindOrAppend(control, "BitEnumeratorList")
        .AppendElement("BitEnumerator")
        .SetAttribute("label", label)
        .SetAttribute("value", std::to_string(value))
        .SetAttribute("tooltip", tooltip)
        .SetAttribute("status", status);
}

void CSharedUITags::AddValidator(const Xml::Node& control, std::string_view type, std::string_view minimum,
                                 std::string_view maximum)
{
    // A control has one validator, so a second call overwrites its type and limits instead of
    // adding another.
    FindOrAppend(control, "Validator")
        .SetAttribute("type", type)
        .SetAttribute("min", minimum)
        .SetAttribute("max", maximum);
}

CUILayoutDescription::CUILayoutDescription(const Xml::Document& document)
{
    // A document that already holds a layout is continued: the root is found at any depth and its
    // area is used again, so new views follow the existing ones.
    Xml::Node root = document.Select("//UILayoutDescription");
    if (!root)
        root = document.AppendElement("UILayoutDescription");
    m_applicationArea = FindOrAppend(root, "ApplicationArea");
}

void CUILayoutDescription::AddGenericView(std::uint32_t viewId, const PageOptions& options)
{
    // The current control is not reset: until the next one is added, AddChoice and the overwrite
    // calls still change the last control of the previous view.
    m_view = m_applicationArea.AppendElement("GenericView")
                 .SetAttribute("layoutManager", "SingleColumnLayout")
                 .SetAttribute("viewId", std::to_string(viewId));
    if (options.fitsLabels)
        m_view.SetAttribute("autoSizeLables", "1");
    // An id of 0 means that the page has no help, and the attribute is left out.
    if (options.helpContextId != 0)
        m_view.SetAttribute("helpContextId", std::to_string(options.helpContextId));
}

void CUILayoutDescription::AddControl(std::string_view element, std::uint32_t controlId, std::string_view label)
{
    m_control =
        m_view.AppendElement(element).SetAttribute("controlId", std::to_string(controlId)).SetAttribute("label", label);
}

void CUILayoutDescription::AddCaptionControl(std::uint32_t controlId, std::string_view label)
{
    AddControl("FdtCaptionControl", controlId, label);
}

void CUILayoutDescription::AddStaticTextControl(std::uint32_t controlId, std::string_view tag, std::string_view label)
{
    AddControl("FdtStaticTextControl", controlId, label);
    // A static text need not belong to anything, so an empty tag is left out rather than written.
    if (!tag.empty())
        m_control.SetAttribute("tag", tag);
}

void CUILayoutDescription::AddComboBoxControl(std::uint32_t controlId, std::string_view tag, std::string_view label)
{
    AddControl("FdtComboBoxControl", controlId, label);
    m_control.SetAttribute("tag", tag).SetAttribute("showInstanceDatasetIcon", "0");
    // Present even when no choice follows. AddChoice finds this collection and fills it.
    m_control.AppendElement("ChoiceCollection");
}

void CUILayoutDescription::AddButtonControl(std::uint32_t controlId, std::string_view tag, std::string_view label)
{
    AddControl("FdtButtonControl", controlId, label);
    m_control.SetAttribute("resizingAllowed", "0").SetAttribute("tag", tag).SetAttribute("actionId", "0");
}

void CUILayoutDescription::AddEntryControl(std::uint32_t controlId, DataType type, std::string_view tag,
                                           std::string_view label)
{
    AddControl(GetControlName(type), controlId, label);
    m_control.SetAttribute("tag", tag).SetAttribute("showInstanceDatasetIcon", "0");
}

void CUILayoutDescription::AddParameterControl(std::uint32_t controlId, const CPrimitiveParameter& parameter,
                                               std::string_view label)
{
    // The tag is the parameter's id in decimal, the same text as the `tag` of its `ControlData`,
    // so the two can be matched. An empty label stands for the parameter's own one in the user's
    // language.
    AddEntryControl(controlId, parameter.GetDataType(), std::to_string(parameter.GetId()),
                    label.empty() ? GetLanguageText(parameter.GetLabel()) : std::string(label));
    if (parameter.GetDescription().secret)
        m_control.SetAttribute("isPassword", "1");

    // The bits are part of the layout, without a status. For a parameter shown as a combo box no
    // choices are added here.
    const auto* const bits = dynamic_cast<const CBitEnumParameter*>(&parameter);
    if (!bits)
        return;
    for (const EnumEntry& bit : bits->GetPossibleValues())
    {
        CSharedUITags::AddBitEnumerator(m_control, GetLanguageText(bits->GetDescriptionKey(bit)), bit.value,
                                        GetOptionalText(bits->GetHelpKey(bit)));
    }
}

void CUILayoutDescription::AddOverwriteSize(std::int32_t width, std::int32_t height) const
{
    // A width or height of 0 or less is left to the control: 120 and 0 write `controlWidth` alone.
    // The element is appended in any case, and once more with each call.
    const Xml::Node size = m_control.AppendElement("OverwriteSize");
    if (width > 0)
        size.SetAttribute("controlWidth", std::to_string(width));
    if (height > 0)
        size.SetAttribute("controlHeight", std::to_string(height));
}

void CUILayoutDescription::AddOverwriteLabelLines(std::int32_t lines) const
{
    m_control.AppendElement("OverwriteLabelLines").SetAttribute("labelLines", std::to_string(lines));
}

void CUILayoutDescription::AddOverwriteLabelWidth(std::int32_t width) const
{
    m_control.AppendElement("OverwriteLabelWidth").SetAttribute("labelWidth", std::to_string(width));
}

void CUILayoutDescription::SetGroupType(std::int32_t groupType) const
{
    // As an attribute it is replaced by a second call, whereas the overwrite elements would be
    // appended again.
    m_control.SetAttribute("groupType", std::to_string(groupType));
}

void CUILayoutDescription::AddChoice(std::string_view caption, std::string_view tag) const
{
    CSharedUITags::AddChoice(m_control, caption, tag);
}
