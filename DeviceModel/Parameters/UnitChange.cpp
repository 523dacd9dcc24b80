#include "DeviceModel/Parameters/UnitChange.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"

#include <cmath>
#include <limits>

CUnitChange::CUnitChange(const CPrimitiveParameter& driver)
{
    for (CPrimitiveParameter* const dependent : driver.GetDependentParameters())
        if (IsFloatingPoint(dependent->GetDataType()))
            m_before.emplace_back(dependent, dependent->GetUnit());
}

void CUnitChange::ConvertValues() const
{
    for (const auto& [parameter, unit] : m_before)
        KeepMeaning(*parameter, unit);
}

void CUnitChange::ConvertStoredValues() const
{
    ConvertValues();
    for (const auto& [parameter, unit] : m_before)
        if (parameter->GetUnit() != unit)
            parameter->GetValueWrapper().CommitValue();
}

void KeepMeaning(CPrimitiveParameter& parameter, const ValueUnit& before)
{
    const ValueUnit unit = parameter.GetUnit();
    if (unit == before)
        return;
    const CVirtualMemory::Origin origin = parameter.GetStore().GetOrigin(parameter, before);
    // The device may hold something else than a number: that has no unit either.
    if (!IsUnit(origin.unit.code) || !std::isfinite(origin.number))
        return;
    std::optional<double> number;
    // A value and a difference of two are never the same, though their numbers may be in one unit.
    if (origin.unit.isDifference == unit.isDifference)
        number = Convert(origin.number, origin.unit.code, unit);
    if (number && std::abs(*number) > GetTypeRange(parameter.GetDataType()).maximum)
        number.reset();
    parameter.GetStore().Follow(parameter, number.value_or(std::numeric_limits<double>::quiet_NaN()), origin);
    parameter.GetStore().GetEntries().Follow(parameter.GetId());
    if (!number)
        parameter.SetValueValid(false);
}
