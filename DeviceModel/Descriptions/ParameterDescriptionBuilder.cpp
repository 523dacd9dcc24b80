/*
 * Turns a parameter of a store into the attributes and child elements of one `ControlData`
 * element. A request for a description leads to Describe, which writes defaults first, then what
 * the parameter says, and last what its state changes, so later steps replace the attributes of
 * earlier ones. The store's values stay locked during all of this, and a failure leaves an empty
 * element. Which details are written depends on the parameter's class, and on its data type where
 * the class does not tell enough.
 */
#include "DeviceModel/Descriptions/ParameterDescriptionBuilder.h"

#include "DeviceModel/Descriptions/UILayoutDescription.h"
#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/ImageParameter.h"
#include "DeviceModel/Parameters/NumericParameter.h"
#include "DeviceModel/Parameters/ParameterGroup.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/Clock.h"

#include <algorithm>

namespace
{
struct TypeName
{
    DataType type;
    std::string_view name;
};

constexpr TypeName typeNames[] = {
    {DataType::UInt8, "EUInt8"},
    {DataType::UInt16, "EUInt16"},
    {DataType::UInt24, "EUInt24"},
    {DataType::UInt32, "EUInt32"},
    {DataType::Int8, "EInt8"},
    {DataType::Int16, "EInt16"},
    {DataType::Int24, "EInt24"},
    {DataType::Int32, "EInt32"},
    {DataType::Index8, "EIndex8"},
    {DataType::Index16, "EIndex16"},
    {DataType::Index24, "EIndex24"},
    {DataType::Index32, "EIndex32"},
    {DataType::Float, "EFloat"},
    {DataType::Double, "EDouble"},
    {DataType::Enum8, "EEnum8"},
    {DataType::Enum16, "EEnum16"},
    {DataType::Enum24, "EEnum24"},
    {DataType::Enum32, "EEnum32"},
    {DataType::BitEnum8, "EBitEnum8"},
    {DataType::BitEnum16, "EBitEnum16"},
    {DataType::BitEnum24, "EBitEnum24"},
    {DataType::BitEnum32, "EBitEnum32"},
    {DataType::PackedAscii, "EPackedAscii"},
    {DataType::Ascii, "EAscii"},
    {DataType::BitString, "EBitString"},
    {DataType::OctetString, "EOctetString"},
    {DataType::Date, "EDate"},
};

// The text of the `valueType` attribute. A type that the table lacks gets a name of its own
// instead of making the description fail.
std::string_view GetValueTypeName(DataType type)
{
    const auto found = std::ranges::find(typeNames, type, &TypeName::type);
    return found != std::end(typeNames) ? found->name : "EUnknownValueType";
}

std::string_view GetHandlingName(Handling handling)
{
    switch (handling)
    {
    case Handling::ReadOnly:
        return "ParameterHandlingRead";
    case Handling::WriteOnly:
        return "ParameterHandlingWrite";
    case Handling::ReadWrite:
        return "ParameterHandlingBoth";
    // None leaves the switch instead of returning, so a value outside the enumeration ends in the
    // same name.
    case Handling::None:
        break;
    }
    return "ParameterHandlingNone";
}

// How grave a set bit is, by the status number of its entry.
std::string_view GetStatusName(std::uint8_t status)
{
    constexpr std::string_view names[] = {
        "ok", "warning", "error", "normal", "maintenance_required", "out_of_specification", "function_check", "failure",
    };
    // Status 4 gives "maintenance_required"; 8 and above have no name and count as "ok".
    return status < std::size(names) ? names[status] : names[0];
}

// A value that the device has although no choice stands for it: it is shown, and can't be chosen.
void AddUnlistedValue(const CPrimitiveParameter& parameter, const Xml::Node& controlData)
{
    // The comparison is on text, and the choices are read back from the element, so they must have
    // been added before. With the tags 0, 1 and 2, a value of "7" sets `unlistedValue`. Without
    // any choice none_of is true, and the value counts as unlisted too.
    const std::string value = parameter.GetEngineeringValue();
    const std::vector<Xml::Node> choices = controlData.SelectAll("ChoiceCollection/Choice/@tag");
    if (std::ranges::none_of(choices, [&](const Xml::Node& tag) { return tag.Value() == value; }))
        controlData.SetAttribute("unlistedValue", GetValueText(parameter));
}

// Relies on the order of the DataType enumerators: the tests go from the highest group down, so
// the bit types must stand below PackedAscii and above the enum types. Date is taken out first, so
// its own place does not matter. The index types need both bounds, because types between them and
// Enum8 are to stay numeric. A new enumerator in the wrong place would silently change the control
// a user sees.
ParameterType GetTypeOf(DataType type)
{
    if (type == DataType::Date)
        return ParameterType::Date;
    if (type >= DataType::PackedAscii)
        return ParameterType::Text;
    if (type >= DataType::BitEnum8)
        return ParameterType::Bits;
    if (type >= DataType::Enum8 || (type >= DataType::Index8 && type <= DataType::Index32))
        return ParameterType::Choice;
    return ParameterType::Numeric;
}
}

std::string CParameterDescriptionBuilder::GetParameterDescription(std::uint32_t id, Access access) const
{
    const Xml::Document document = Xml::Document::Create();
    AppendParameterDescription(document, id, access);
    return document.ToXml();
}

void CParameterDescriptionBuilder::AppendParameterDescription(const Xml::Node& parent, std::uint32_t id,
                                                              Access access) const
{
    // Appended before the lookup, so an unknown id still leaves an element without attributes.
    const Xml::Node controlData = parent.AppendElement("ControlData");
    try
    {
        // Taken before the lookup and held until the description is complete, so that value,
        // modified mark and state belong to the same moment.
        const auto lock = LockValues(m_store);
        if (const CParameterBase* const parameter = m_store.GetParameter(id))
            Describe(*parameter, access, controlData);
    }
    catch (...)
    {
        // The failure may come after some attributes were written. The half-filled element is
        // replaced by an empty one, and the exception is logged and not passed on, so one bad
        // parameter does not spoil a larger document.
        LogCurrentException();
        controlData.Remove();
        parent.AppendElement("ControlData");
    }
}

void CParameterDescriptionBuilder::Describe(const CParameterBase& parameter, Access access,
                                            const Xml::Node& controlData) const
{
    // Each description starts with the same attributes, so a kind that sets few of them, such as
    // an image, still has an empty `name`, `value` and `unit`.
    for (const std::string_view name : {"tag", "name", "label", "value", "unit"})
        controlData.SetAttribute(name, "");
    controlData.SetAttribute("dynamic", "0")
        .SetAttribute("available", "1")
        .SetAttribute("enabled", "1")
        .SetAttribute("modified", "0");

    AddParameterAttributes(parameter, controlData);
    const auto* const primitive = dynamic_cast<const CPrimitiveParameter*>(&parameter);
    // AddParameterAttributes has written the stored value already; for a write-only parameter it
    // is taken back here.
    if (primitive && primitive->GetDescription().handling == Handling::WriteOnly)
        controlData.SetAttribute("value", "");
    // Access can only disable. A parameter that is read-only by its own description was disabled
    // before, and Editable does not enable it again.
    if (access == Access::ReadOnly)
        controlData.SetAttribute("enabled", "0");
    // Not available does not mean blank: a value that is merely outdated keeps its last text. It
    // is blanked below when it is also invalid, has not arrived yet and has no entry in the store.
    const State state = GetParameterState(parameter);
    controlData.SetAttribute("available", Xml::FromBool(state.isAvailable));
    // What the store holds before the device has said anything is no value at all.
    if (primitive && m_store.IsOnline() && primitive->IsTransmittable() && !primitive->IsValueValid() &&
        primitive->GetArrival() == 0 && !m_store.GetEntries().Contains(primitive->GetId()))
        controlData.SetAttribute("value", "").SetAttribute("unit", "").RemoveAttribute("unlistedValue");
    // Replaces the message that AddPrimitiveAttributes may have set. The qualified call there is
    // bound to the check of CPrimitiveParameter itself, while GetParameterState makes the
    // unqualified call. Without an error here the earlier message stays.
    if (state.semanticError)
        controlData.SetAttribute("semanticError", *state.semanticError);
}

void CParameterDescriptionBuilder::AddParameterAttributes(const CParameterBase& parameter,
                                                          const Xml::Node& controlData) const
{
    // The kind decides which static_cast is valid, so GetKind must agree with the object's real
    // class. Other kinds, such as a collection, add nothing and keep the defaults of Describe.
    if (parameter.GetKind() == CParameterBase::Kind::Primitive)
        AddPrimitiveAttributes(static_cast<const CPrimitiveParameter&>(parameter), controlData);
    if (parameter.GetKind() == CParameterBase::Kind::Image)
    {
        // The path goes through the language texts, so each language can have its own image.
        const auto& image = static_cast<const CImageParameter&>(parameter);
        controlData.SetAttribute("tag", std::to_string(parameter.GetId()))
            .SetAttribute("imagePath", GetLanguageText(image.GetImagePath()));
    }
}

void CParameterDescriptionBuilder::AddPrimitiveAttributes(const CPrimitiveParameter& parameter,
                                                          const Xml::Node& controlData) const
{
    // A secret parameter gets an empty `value`, whatever the store holds.
    const ParameterDescription& description = parameter.GetDescription();
    const std::string id = std::to_string(parameter.GetId());
    controlData.SetAttribute("tag", id)
        .SetAttribute("parameterID", id)
        .SetAttribute("name", parameter.GetName())
        .SetAttribute("label", GetOptionalText(parameter.GetLabel()))
        .SetAttribute("value", description.secret ? std::string() : parameter.GetEngineeringValue())
        .SetAttribute("unit", parameter.GetUnitText());
    if (const std::string help = parameter.GetHelp(); !help.empty())
        controlData.SetAttribute("tooltip", GetLanguageText(help));
    // An entry in the store counts as a modification even while the value itself is still
    // unmodified.
    const bool isModified =
        !parameter.GetValueWrapper().IsUnmodified() || m_store.GetEntries().Contains(parameter.GetId());
    controlData.SetAttribute("modified", Xml::FromBool(isModified));

    // The mark depends on the store as well: the same dynamic parameter has none in an offline
    // store.
    if (description.dynamic && m_store.IsOnline())
        controlData.SetAttribute("refreshing", "1");
    // Also of a parameter that is not visible: what was refused.
    if (std::string message; !parameter.CPrimitiveParameter::ValidateValue(message))
        controlData.SetAttribute("semanticError", message);
    controlData.SetAttribute("handling", GetHandlingName(description.handling));
    if (description.handling == Handling::ReadOnly)
        controlData.SetAttribute("enabled", "0");
    controlData.SetAttribute("visible", Xml::FromBool(description.visible))
        .SetAttribute("valueType", GetValueTypeName(description.type));
    AddTypeAttributes(parameter, controlData);
    // Optional, and run after the general attributes, so that a parameter's own function finds
    // them complete and can replace them. The state that Describe adds still comes later.
    if (description.describe)
        description.describe(parameter, controlData);
}

void CParameterDescriptionBuilder::AddTypeAttributes(const CPrimitiveParameter& parameter,
                                                     const Xml::Node& controlData) const
{
    const ParameterDescription& description = parameter.GetDescription();
    // The first branch that fits wins. An index is recognised by its data type and is tested
    // before the numeric class, so it gets choices and no limits, whatever class it has.
    if (const auto* const bits = dynamic_cast<const CBitEnumParameter*>(&parameter))
    {
        for (const EnumEntry& bit : bits->GetPossibleValues())
        {
            CSharedUITags::AddBitEnumerator(controlData, GetLanguageText(bits->GetDescriptionKey(bit)), bit.value,
                                            GetOptionalText(bits->GetHelpKey(bit)), GetStatusName(bit.status));
        }
    }
    else if (const auto* const enumeration = dynamic_cast<const CEnumParameter*>(&parameter))
    {
        for (const EnumEntry& entry : enumeration->GetPossibleValues())
        {
            CSharedUITags::AddChoice(controlData, GetLanguageText(enumeration->GetDescriptionKey(entry)),
                                     std::to_string(entry.value));
        }
        controlData.SetAttribute("selectedIndex", std::to_string(enumeration->GetCurrentValueIndex()));
        AddUnlistedValue(parameter, controlData);
    }
    else if (GetTypeOf(description.type) == ParameterType::Choice)
        AddIndexChoices(parameter, controlData);
    else if (const auto* const number = dynamic_cast<const CNumericParameter*>(&parameter))
    {
        controlData.SetAttribute("min", number->GetMinimumText()).SetAttribute("max", number->GetMaximumText());
        // The edit format goes before the display format. When both are empty and the value is
        // neither scaled nor converted, the attribute is left out.
        std::string_view format = description.editFormat.empty() ? description.displayFormat : description.editFormat;
        // A scaled integer is entered with its fraction.
        if (format.empty() && (description.scaling != 1 || description.converter))
            format = number->GetDisplayFormat();
        if (!format.empty())
            controlData.SetAttribute("editFormat", format);
    }
    else if (GetTypeOf(description.type) == ParameterType::Text)
    {
        // A byte is entered as two digits.
        const std::uint32_t length = description.length * (description.type == DataType::OctetString ? 2 : 1);
        // An octet string of length 6 allows 12 characters, an Ascii text of length 6 allows 6.
        controlData.SetAttribute("stringLength", std::to_string(length));
    }
}

void CParameterDescriptionBuilder::AddIndexChoices(const CPrimitiveParameter& index, const Xml::Node& controlData) const
{
    // The choices are the elements of the array that the index selects from. When that parameter
    // is missing or is no index array, the cast gives null, the list stays empty and the present
    // value is shown as unlisted.
    const CParameterBase* const array = m_store.GetParameter(index.GetDescription().indexArray);
    if (const auto* const elements = dynamic_cast<const CHARTIndexArray*>(array))
    {
        for (const GroupMember& element : elements->GetMembers())
        {
            CSharedUITags::AddChoice(controlData, GetOptionalText(element.description),
                                     std::to_string(element.selector));
        }
    }
    // Takes the selectors to count up from 0 in the order of the members: a value of 2 then picks
    // the third choice.
    controlData.SetAttribute("selectedIndex", std::to_string(index.GetValueWrapper().GetUInt32()));
    AddUnlistedValue(index, controlData);
}

CParameterDescriptionBuilder::State CParameterDescriptionBuilder::GetParameterState(
    const CParameterBase& parameter) const
{
    State state;
    // Age concerns transmittable parameters of every kind, but only in the online store; offline
    // values do not grow old.
    if (parameter.IsTransmittable() && m_store.IsOnline() && IsValueOutdated(parameter))
        state.isAvailable = false;
    if (parameter.GetKind() != CParameterBase::Kind::Primitive)
        return state;
    const auto& primitive = static_cast<const CPrimitiveParameter&>(parameter);
    // A parameter that is not visible is judged by its age alone and reports no error.
    if (!primitive.GetDescription().visible)
        return state;

    if (!primitive.IsValueValid() && m_store.IsOnline())
        state.isAvailable = false;
    // Must follow the tests of age and validity, because it overrules both: a write-only parameter
    // stays available without a valid value, and so does one with an entry in the store.
    if (primitive.GetDescription().handling == Handling::WriteOnly || m_store.GetEntries().Contains(parameter.GetId()))
        state.isAvailable = true;
    if (std::string message; !primitive.ValidateValue(message))
        state.semanticError = message;
    // Looks at the value alone, while the `modified` attribute also counts entries in the store.
    state.isModified = !primitive.GetValueWrapper().IsUnmodified();
    return state;
}

bool CParameterDescriptionBuilder::IsValueOutdated(const CParameterBase& parameter) const
{
    // The current time is cut to whole seconds, and the limit itself still counts as fresh: with a
    // limit of 10, an age of 10 seconds is current and 11 is outdated. A timestamp ahead of the
    // clock gives a negative age and is current.
    const auto now = std::chrono::floor<std::chrono::seconds>(System::Now());
    return now - parameter.GetTimestamp() > std::chrono::seconds(m_valueAgeLimit);
}

ParameterType CParameterDescriptionBuilder::GetParameterType(std::uint32_t id) const
{
    // Reads the kind and the data type but no value, and takes no lock on the values. An image
    // ends as Other, like an unknown id.
    const CParameterBase* const parameter = m_store.FindParameter(id);
    if (!parameter)
        return ParameterType::Other;
    if (parameter->GetKind() == CParameterBase::Kind::Primitive)
        return GetTypeOf(static_cast<const CPrimitiveParameter*>(parameter)->GetDataType());
    return parameter->GetKind() == CParameterBase::Kind::Collection ? ParameterType::Collection : ParameterType::Other;
}
