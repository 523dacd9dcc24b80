#include "DeviceModel/Services/ValueText.h"

#include "DeviceModel/Parameters/EnumParameter.h"
#include "Infrastructure/LanguageSupport.h"

std::string GetValueText(const CPrimitiveParameter& parameter, std::string_view separator)
{
    const auto* const bits = dynamic_cast<const CBitEnumParameter*>(&parameter);
    if (!bits)
    {
        const auto* const enumeration = dynamic_cast<const CEnumParameter*>(&parameter);
        return enumeration ? GetLanguageText(enumeration->GetCurrentValueDescription())
                           : parameter.GetEngineeringValue();
    }
    std::string text;
    for (const EnumEntry& entry : bits->GetPossibleValues())
    {
        if ((bits->GetValue() & entry.value) == 0)
            continue;
        text.append(text.empty() ? "" : separator).append(GetLanguageText(bits->GetDescriptionKey(entry)));
    }
    return text;
}
