/*
 * Translates the names that a user types for enumeration values and bits into their number, then
 * lets the parameter itself accept or refuse it. Text that matches no name is passed on unchanged,
 * so the parameter has the last word on it.
 */
#include "Frame/ParameterText.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <optional>

namespace
{
std::optional<std::uint32_t> FindValue(const CEnumParameter& parameter, std::string_view name)
{
    const EnumEntries entries = parameter.GetPossibleValues();
    const auto found = std::ranges::find_if(entries, [&](const EnumEntry& entry) {
        return Text::EqualsIgnoringCase(GetLanguageText(parameter.GetDescriptionKey(entry)), name);
    });
    return found == entries.end() ? std::nullopt : std::optional(found->value);
}

std::optional<std::uint32_t> FindBits(const CEnumParameter& parameter, std::string_view names)
{
    // Empty text gives 0, which is a value with no bits set and differs from nullopt, the result
    // for an unknown name.
    std::uint32_t bits = 0;
    while (!names.empty())
    {
        // For "A, B" the first round takes "A" and leaves " B", which is trimmed in the second.
        // Both min() calls keep the last name, which has no comma, within the text.
        const std::size_t comma = std::min(names.find(','), names.size());
        const std::optional<std::uint32_t> bit = FindValue(parameter, Text::Trim(names.substr(0, comma)));
        if (!bit)
            return std::nullopt;
        bits |= *bit;
        names.remove_prefix(std::min(comma + 1, names.size()));
    }
    return bits;
}

std::string GetChoice(const CEnumParameter& parameter)
{
    std::string names;
    for (const EnumEntry& entry : parameter.GetPossibleValues())
        names += (names.empty() ? "" : "; ") + GetLanguageText(parameter.GetDescriptionKey(entry));
    return names;
}
}

bool SetValueText(CPrimitiveParameter& parameter, std::string_view text, std::string& message)
{
    // A CBitEnumParameter is a CEnumParameter too, so bits have to be tried first below.
    const auto* const enumeration = dynamic_cast<const CEnumParameter*>(&parameter);
    std::optional<std::uint32_t> value;
    if (const auto* const bits = dynamic_cast<const CBitEnumParameter*>(&parameter))
        value = FindBits(*bits, text);
    else if (enumeration)
        value = FindValue(*enumeration, text);
    if (parameter.SetFromEngineeringValue(value ? std::to_string(*value) : text, message))
        return true;
    if (enumeration)
        message += " Choose from: " + GetChoice(*enumeration);
    return false;
}
