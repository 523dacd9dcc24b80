/*
 * Finds a parameter inside nested collections and index arrays by following a path of steps.
 * ResolveParameterReference starts at an id, turns a step into a selector and lets the group at
 * hand select the member. A member can itself be a reference with a path, so Select calls
 * ResolveParameterReference in turn.
 */
#include "DeviceModel/Parameters/ParameterGroup.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"

#include <algorithm>
#include <cmath>

namespace
{
[[noreturn]] void ThrowNotFound()
{
    throw CBaseException(GetLanguageText("COLLECTION_PARAMETER_NOT_FOUND"));
}

// An index that comes from a parameter follows its current value. The step -1 stands for itself.
std::int32_t ResolveStep(const CVirtualMemory& store, const CReferenceStep& step)
{
    if (!step.fromParameter || step.value == -1)
        return step.value;
    if (!store.HasParameter(static_cast<std::uint32_t>(step.value)))
        ThrowNotFound();
    const double value =
        store.GetPrimitiveParameter(static_cast<std::uint32_t>(step.value)).GetValueWrapper().GetDouble();
    // Written as a negation so that NaN is refused too, for which the comparison is false. What
    // passes fits the cast, which drops the fraction: 2.9 selects 2.
    if (!(std::abs(value) < std::numeric_limits<std::int32_t>::max()))
        ThrowNotFound();
    return static_cast<std::int32_t>(value);
}
}

CParameterGroup::CParameterGroup(CVirtualMemory& store, Kind kind, const GroupDescription& description)
    : CParameterBase(store, kind, description.id, description.name), m_members(description.members)
{
    // The search runs from the start, so it stops at an earlier member if one has the same
    // selector: for 1, 2, 1 the third member finds the first and the constructor throws.
    for (auto member = m_members.begin(); member != m_members.end(); ++member)
        if (std::ranges::find(m_members.begin(), member, member->selector, &GroupMember::selector) != member)
            throw CBaseException(GetLanguageText("COLLECTION_DUPLICATE_PARAMETER"));
}

CParameterBase& CParameterGroup::Select(std::int32_t selector, std::set<std::uint32_t>* deciding) const
{
    const auto member = std::ranges::find(m_members, selector, &GroupMember::selector);
    if (member == m_members.end())
        ThrowNotFound();
    CParameterBase* const parameter =
        ResolveParameterReference(GetStore(), member->parameterId, member->path, deciding);
    if (!parameter)
        ThrowNotFound();
    return *parameter;
}

CParameterBase* ResolveParameterReference(const CVirtualMemory& store, std::uint32_t startId,
                                          std::span<const CReferenceStep> path, std::set<std::uint32_t>* deciding)
{
    CParameterBase* parameter = store.GetParameter(startId);
    for (const CReferenceStep& step : path)
    {
        // The cast gives null for a null pointer too, so an unknown start id ends the loop and
        // null is returned.
        const auto* const group = dynamic_cast<const CParameterGroup*>(parameter);
        if (!group)
            break;
        // Recorded before the step is resolved, so the parameter is in the set even if the look-up
        // then throws.
        if (deciding && step.fromParameter && step.value != -1)
            deciding->insert(static_cast<std::uint32_t>(step.value));
        parameter = &group->Select(ResolveStep(store, step), deciding);
    }
    return parameter;
}
