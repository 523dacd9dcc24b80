/*
 * Finds out what an entry does to the settings that depend on it. The constructor runs before the
 * entry and keeps each one's text and whether its meaning was lost. GetChanges and GetWarning
 * describe the same parameters again and report the differences, so the parameters must outlive
 * this object.
 */
#include "Framework/Core/Consequences.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/LanguageSupport.h"

#include <fmt/format.h>

namespace
{
std::string Join(std::string_view headingKey, const std::string& lines)
{
    return lines.empty() ? std::string() : GetLanguageText(headingKey) + lines;
}
}

CConsequences::CConsequences(const CPrimitiveParameter& entered)
{
    for (const CPrimitiveParameter* const parameter : entered.GetDependentParameters())
    {
        const ParameterDescription& description = parameter->GetDescription();
        // A dynamic value can change by itself, so a difference would say nothing about the entry.
        if (description.handling == Handling::ReadWrite && description.transmittable && !description.dynamic)
            m_before.push_back(
                {parameter, DescribeValue(*parameter), parameter->GetStore().HasLostMeaning(*parameter)});
    }
}

std::vector<CConsequences::Change> CConsequences::GetChanges() const
{
    std::vector<Change> changes;
    for (const auto& [parameter, before, hadLostMeaning] : m_before)
        if (std::string after = DescribeValue(*parameter); after != before)
            changes.push_back({GetOptionalText(parameter->GetLabel()), before, std::move(after)});
    return changes;
}

std::string CConsequences::GetWarning() const
{
    std::string changed;
    std::string lost;
    for (const auto& [parameter, before, hadLostMeaning] : m_before)
    {
        const std::string label = GetOptionalText(parameter->GetLabel());
        // A setting whose meaning was lost before the entry adds nothing, not even to the changes.
        // One that has a unit parameter is left out of them, as a new unit alone alters its text.
        if (parameter->GetStore().HasLostMeaning(*parameter))
            lost += hadLostMeaning ? "" : fmt::format("\n{} ({})", label, parameter->GetUnitText());
        else if (const std::string after = DescribeValue(*parameter); !parameter->GetUnitParameter() && after != before)
            changed += fmt::format("\n{}: {} → {}", label, before, after);
    }
    const std::string warning = Join("ENTRY_CHANGES_OTHERS", changed);
    return warning + (changed.empty() || lost.empty() ? "" : "\n\n") + Join("SETTINGS_TO_ENTER", lost);
}
