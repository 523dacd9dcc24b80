#include "DeviceModel/Views/MenuView.h"

#include "DeviceModel/Descriptions/UILayoutDescription.h"
#include "DeviceModel/Methods/Operations.h"
#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/ImageParameter.h"
#include "DeviceModel/Parameters/NumericParameter.h"
#include "DeviceModel/Parameters/ParameterGroup.h"
#include "DeviceModel/Parameters/StringParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"

#include <algorithm>

namespace
{
using Kind = MenuEntry::Kind;

bool IsPlacement(const MenuEntry& entry)
{
    return entry.kind == Kind::NewColumn || entry.kind == Kind::NewRow;
}

bool IsShown(const MenuEntry& entry, const CVirtualMemory& store)
{
    return !entry.isShown || entry.isShown(store);
}

std::string_view GetBitsElement(const MenuEntry& entry, EnumStyle style)
{
    if (entry.bitMask != 0)
        return "FdtBitControl";
    if (style == EnumStyle::Lamps)
        return "FdtLEDControl";
    return style == EnumStyle::LampsBelowLabel ? "FdtLEDControl2" : "FdtBitEnumeratedControl";
}
}

const CParameterBase* FindParameter(const MenuEntry& entry, const CVirtualMemory& store)
{
    if (!IsShown(entry, store))
        return nullptr;
    if (entry.kind == Kind::Parameter || entry.kind == Kind::OwnControl)
        return store.GetParameter(entry.id);
    if (entry.kind != Kind::IndexedParameter)
        return nullptr;
    try
    {
        return ResolveParameterReference(store, entry.id, entry.path);
    }
    catch (const CBaseException&)
    {
        // The device has no fourth variable, say.
        return nullptr;
    }
}

void CMenuView::Write(const Xml::Node& parent)
{
    m_hasTwoColumns = std::ranges::any_of(m_menu.entries, IsPlacement);
    m_view = parent.AppendElement("GenericView")
                 .SetAttribute("viewId", std::to_string(m_menu.id))
                 .SetAttribute("label", GetOptionalText(m_menu.title))
                 .SetAttribute("layoutManager", m_hasTwoColumns ? "DoubleColumnLayout" : "SingleColumnLayout");
    if (m_hasTwoColumns)
        m_view.SetAttribute("verticalDivider", Xml::FromBool(m_menu.verticalDivider));
    if (m_menu.helpContextId >= 0)
        m_view.SetAttribute("helpContextId", std::to_string(m_menu.helpContextId));

    for (const MenuEntry& entry : m_menu.entries)
    {
        if (!IsShown(entry, m_store) || IsRepeated(entry))
            continue;
        WriteEntry(entry);
        if (!IsPlacement(entry))
            m_isNewRow = false;
    }
    const bool hasOnlyTitle = m_menu.entries.size() == 1 && m_menu.entries.front().kind == Kind::Caption;
    if (m_menu.entries.empty() || hasOnlyTitle)
        WriteImage(m_devicePicture);
}

bool CMenuView::IsRepeated(const MenuEntry& caption) const
{
    const auto isLine = [](const MenuEntry& entry) { return entry.kind != Kind::Caption && !IsPlacement(entry); };
    const auto below = m_menu.entries.subspan(static_cast<std::size_t>(&caption - m_menu.entries.data()) + 1);
    if (caption.kind != Kind::Caption || below.empty() || !isLine(below[0]) || (below.size() > 1 && isLine(below[1])))
        return false;
    const CParameterBase* const parameter = FindParameter(below[0], m_store);
    return parameter && GetOptionalText(parameter->GetLabel()) == GetOptionalText(caption.text);
}

void CMenuView::WriteEntry(const MenuEntry& entry)
{
    switch (entry.kind)
    {
    case Kind::Parameter:
    case Kind::IndexedParameter:
        return WriteParameter(entry);
    case Kind::Method:
        return WriteMethod(entry.text);
    case Kind::Caption:
        return Place(AddControl("FdtCaptionControl").SetAttribute("label", GetOptionalText(entry.text)));
    case Kind::StaticText:
        return Place(AddControl("FdtStaticTextControl").SetAttribute("staticText", GetOptionalText(entry.text)));
    case Kind::Image:
        return WriteImage(GetOptionalText(entry.text));
    case Kind::FloatBar:
        if (dynamic_cast<const CNumericParameter*>(m_store.GetParameter(entry.id)))
            Place(AddControl("FdtFloatBarControl")
                      .SetAttribute("tag", std::to_string(entry.id))
                      .SetAttribute("horizontalBar", Xml::FromBool(!entry.isVertical))
                      .SetAttribute("showInstanceDatasetIcon", Xml::FromBool(entry.showsDatasetIcon)));
        return;
    case Kind::CustomDialog:
        AddControl("FdtCustomDialogControl").SetAttribute("tag", std::to_string(entry.id));
        return;
    case Kind::OwnControl:
        if (const CParameterBase* const parameter = FindParameter(entry, m_store))
            Place(AddParameterControl(entry.text, entry, *parameter));
        return;
    case Kind::NewColumn:
        m_isRightColumn = true;
        return;
    case Kind::NewRow:
        m_isNewRow = true;
        m_isRightColumn = false;
        return;
    }
}

void CMenuView::WriteParameter(const MenuEntry& entry)
{
    const CParameterBase* const parameter = FindParameter(entry, m_store);
    if (const auto* const image = dynamic_cast<const CImageParameter*>(parameter))
        WriteImage(GetLanguageText(image->GetImagePath()), std::to_string(image->GetId()));
    const auto* const primitive = dynamic_cast<const CPrimitiveParameter*>(parameter);
    if (primitive && primitive->GetDescription().visible)
        WritePrimitive(entry, *primitive);
}

void CMenuView::WritePrimitive(const MenuEntry& entry, const CPrimitiveParameter& parameter)
{
    switch (parameter.GetDataType())
    {
    case DataType::Index8:
    case DataType::Index16:
    case DataType::Index24:
    case DataType::Index32:
        return WriteText("FdtCustomComboBoxControl", entry, parameter);
    case DataType::Enum8:
    case DataType::Enum16:
    case DataType::Enum24:
    case DataType::Enum32: {
        const ParameterDescription& description = parameter.GetDescription();
        if (description.style == EnumStyle::OptionButtons)
            return WriteOptions(entry, parameter);
        const bool isFixed =
            description.handling == Handling::ReadOnly || entry.readOnly || description.style == EnumStyle::Text;
        return WriteText(isFixed ? "FdtEnumTextControl" : "FdtCustomComboBoxControl", entry, parameter);
    }
    case DataType::BitEnum8:
    case DataType::BitEnum16:
    case DataType::BitEnum24:
    case DataType::BitEnum32:
        return WriteBits(entry, parameter);
    case DataType::PackedAscii:
        return WriteText("FdtPackedAsciiControl", entry, parameter);
    case DataType::Ascii:
    case DataType::BitString:
    case DataType::OctetString:
        return WriteText("FdtTextControl", entry, parameter);
    case DataType::Date:
        return WriteText("FdtDatePickerControl", entry, parameter);
    default:
        return WriteNumber(entry, parameter);
    }
}

void CMenuView::WriteText(std::string_view element, const MenuEntry& entry, const CPrimitiveParameter& parameter)
{
    const Xml::Node control = AddParameterControl(element, entry, parameter);
    if (entry.width != -1)
        control.AppendElement("OverwriteSize").SetAttribute("controlWidth", std::to_string(entry.width));
    if (entry.autoSize && dynamic_cast<const CStringParameter*>(&parameter))
    {
        control.SetAttribute("autoSize", "1")
            .SetAttribute("stringLength", std::to_string(parameter.GetDescription().length));
    }
    if (parameter.GetDescription().secret)
        control.SetAttribute("isPassword", "1");
    Place(control);
}

void CMenuView::WriteNumber(const MenuEntry& entry, const CPrimitiveParameter& parameter)
{
    const ParameterDescription& description = parameter.GetDescription();
    if (description.timeOfDay)
        return WriteText("FdtTextControl", entry, parameter);
    const bool isDisplay = description.dynamic && (description.handling == Handling::ReadOnly || entry.readOnly);
    const Xml::Node control =
        AddParameterControl(isDisplay ? "FdtAnalogDisplayControl" : "FdtNumericControl", entry, parameter);
    if (!description.editFormat.empty())
        control.SetAttribute("editFormat", description.editFormat);
    Place(control);
}

void CMenuView::WriteOptions(const MenuEntry& entry, const CPrimitiveParameter& parameter)
{
    const auto& options = dynamic_cast<const CEnumParameter&>(parameter);
    const std::uint32_t eachLine = parameter.GetDescription().optionsEachLine;
    constexpr std::uint32_t noLimit = 0xFFFFFFFF;
    const Xml::Node control = AddParameterControl("FdtOptionControl", entry, parameter)
                                  .SetAttribute("enabled", Xml::FromBool(!entry.readOnly))
                                  .SetAttribute("horizontal", Xml::FromBool(eachLine != 0))
                                  .SetAttribute("itemsEachLine", std::to_string(eachLine != 0 ? eachLine : noLimit));
    for (const EnumEntry& option : options.GetPossibleValues())
    {
        CSharedUITags::AddChoice(control, GetLanguageText(options.GetDescriptionKey(option)),
                                 std::to_string(option.value));
    }
    Place(control);
}

void CMenuView::WriteBits(const MenuEntry& entry, const CPrimitiveParameter& parameter)
{
    const auto& bits = dynamic_cast<const CBitEnumParameter&>(parameter);
    const Xml::Node control =
        AddParameterControl(GetBitsElement(entry, parameter.GetDescription().style), entry, parameter);
    if (entry.bitMask != 0)
        control.SetAttribute("bitMask", std::to_string(entry.bitMask));
    for (const EnumEntry& bit : bits.GetPossibleValues())
    {
        if (entry.bitMask == 0 || bit.value == entry.bitMask)
        {
            CSharedUITags::AddBitEnumerator(control, GetLanguageText(bits.GetDescriptionKey(bit)), bit.value,
                                            GetOptionalText(bits.GetHelpKey(bit)));
        }
    }
    Place(control);
}

void CMenuView::WriteMethod(std::string_view name)
{
    const MethodDescription* const method = m_operations.GetMethodByName(name);
    if (!method)
    {
        GetLogger().Log(LogLevel::Error, {}, {}, "A menu names a method that the device doesn't have", name);
        return;
    }
    const bool hasLabel = !method->icon.empty() || !method->buttonText.empty();
    const Xml::Node button = AddControl(hasLabel ? "FdtLabelButtonControl" : "FdtButtonControl")
                                 .SetAttribute("tag", name)
                                 .SetAttribute("actionId", std::to_string(method->id));
    if (!method->icon.empty())
        button.SetAttribute("icon", GetLanguageText(method->icon));
    if (!method->buttonText.empty())
        button.SetAttribute("buttonText", GetLanguageText(method->buttonText));
    Place(button);
}

void CMenuView::WriteImage(std::string_view path, std::string_view tag)
{
    Place(AddControl("FdtImageControl").SetAttribute("tag", tag).SetAttribute("imagePath", path));
}

Xml::Node CMenuView::AddControl(std::string_view element)
{
    return m_view.AppendElement(element);
}

Xml::Node CMenuView::AddParameterControl(std::string_view element, const MenuEntry& entry,
                                         const CParameterBase& parameter)
{
    const Xml::Node control = AddControl(element).SetAttribute("tag", std::to_string(parameter.GetId()));
    if (entry.readOnly)
        control.SetAttribute("enabled", "0");
    if (entry.helpContextId != -1)
        control.SetAttribute("helpContextID", std::to_string(entry.helpContextId));
    return control.SetAttribute("showInstanceDatasetIcon", Xml::FromBool(entry.showsDatasetIcon));
}

void CMenuView::Place(const Xml::Node& control) const
{
    if (!m_hasTwoColumns)
        return;
    control.AppendElement("Location")
        .SetAttribute("newRow", Xml::FromBool(m_isNewRow))
        .SetAttribute("column", Xml::FromBool(m_isRightColumn));
}
