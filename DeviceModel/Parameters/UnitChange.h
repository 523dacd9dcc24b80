#pragma once

#include "DeviceModel/Parameters/ValueUnit.h"

#include <utility>
#include <vector>

class CPrimitiveParameter;

// Lets values keep their meaning when a parameter changes on which their units hang. Made before the change.
class CUnitChange
{
public:
    explicit CUnitChange(const CPrimitiveParameter& driver);

    void ConvertValues() const;
    // After a value from the device, which is no edit.
    void ConvertStoredValues() const;

private:
    std::vector<std::pair<CPrimitiveParameter*, ValueUnit>> m_before;
};

// Converts a number that was meant in the given unit to the parameter's present one. Where none is the same, the value
// becomes none (NaN): it must be entered, or read, anew.
void KeepMeaning(CPrimitiveParameter& parameter, const ValueUnit& before);
