/*
 * Turns parameter values into text for a reader. GetValueText picks the form by the parameter's
 * type, and the two Describe functions build on the parameter's texts to add units and names.
 * These two lock the store themselves, whereas GetValueText and GetShownName do not, so a caller
 * that needs steady values holds the lock around them.
 */
#include "DeviceModel/Services/ValueText.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/ParameterGroup.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/LanguageSupport.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
std::string GetUnknownValueText(const CPrimitiveParameter& parameter)
{
    // A value of 7 without a name becomes the translated word followed by (7), so the reader still
    // sees the number.
    return fmt::format("{} ({})", GetLanguageText("UNKNOWN_VALUE"), parameter.GetEngineeringValue());
}

// What an index selects, such as the device variable behind the primary one; empty when that has no name.
std::string GetSelectedName(const CPrimitiveParameter& index)
{
    const std::uint32_t arrayId = index.GetDescription().indexArray;
    const auto* const array =
        arrayId == 0 ? nullptr : dynamic_cast<const CHARTIndexArray*>(index.GetStore().FindParameter(arrayId));
    if (!array)
        return {};
    // An index of 3 takes the description of the member whose selector is 3. Without such a member
    // the text for unknown values is returned, which is not empty and so keeps GetValueText from
    // showing the bare number.
    const auto found = std::ranges::find(
        array->GetMembers(), static_cast<std::int32_t>(index.GetValueWrapper().GetUInt32()), &GroupMember::selector);
    return found == array->GetMembers().end() ? GetUnknownValueText(index) : GetOptionalText(found->description);
}
}

std::string GetValueText(const CPrimitiveParameter& parameter, std::string_view separator)
{
    const auto* const bits = dynamic_cast<const CBitEnumParameter*>(&parameter);
    if (!bits)
    {
        if (const auto* const enumeration = dynamic_cast<const CEnumParameter*>(&parameter))
        {
            return enumeration->HasCurrentValueName() ? GetLanguageText(enumeration->GetCurrentValueName())
                                                      : GetUnknownValueText(parameter);
        }
        const std::string selected = GetSelectedName(parameter);
        return selected.empty() ? parameter.GetEngineeringValue() : selected;
    }
    std::string text;
    for (const EnumEntry& entry : bits->GetPossibleValues())
    {
        // A value of 5 with entries for 1, 2 and 4 gives the names of 1 and 4. Set bits without an
        // entry are left out, and a value of 0 gives an empty text.
        if ((bits->GetValue() & entry.value) == 0)
            continue;
        text.append(text.empty() ? "" : separator).append(GetLanguageText(bits->GetDescriptionKey(entry)));
    }
    return text;
}

std::string GetShownName(const CParameterBase& parameter)
{
    const std::string label = parameter.GetLabel();
    return label.empty() ? std::string(parameter.GetName()) : GetLanguageText(label);
}

std::string DescribeValue(const CPrimitiveParameter& parameter)
{
    const auto lock = LockValues(parameter.GetStore());
    const std::string unit = parameter.GetUnitText();
    // A secret value is never turned into text here; its unit is still shown.
    const std::string value = parameter.GetDescription().secret ? "***" : GetValueText(parameter);
    return value + (unit.empty() ? "" : " ") + unit;
}

std::string DescribeSettingsToEnter(const CVirtualMemory& store, std::string (*getName)(const CParameterBase&))
{
    const auto lock = LockValues(store);
    std::string names;
    for (const std::uint32_t id : store.GetSettingsToEnter())
    {
        const CPrimitiveParameter& parameter = store.GetPrimitiveParameter(id);
        // The first name begins with a space and later ones with a comma and a space, so the list
        // can follow the introductory text directly.
        names += fmt::format("{} {} ({})", names.empty() ? "" : ",", getName(parameter), parameter.GetUnitText());
    }
    return names.empty() ? names : GetLanguageText("SETTINGS_TO_ENTER") + names;
}
