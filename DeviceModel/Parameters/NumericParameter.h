#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"

#include <string>
#include <utility>
#include <vector>

// An integer, a float, or an index into an index array. The stored number and the shown one differ by scaling and
// offset.
class CNumericParameter : public CPrimitiveParameter
{
public:
    CNumericParameter(CVirtualMemory& store, const ParameterDescription& description);

    std::string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::string_view text, std::string& message) override;
    bool ValidateValue(std::string& message) const override;
    void ApplyDefaultValue() override;

    // The pattern of every text of the value; integers have one of their own when the description gives none.
    std::string_view GetDisplayFormat() const;

    // Judges a stored number; true when there are no ranges.
    bool IsInRange(double value) const;
    // The value itself, whatever the user entered last.
    bool IsValueInRange() const;
    // True when every value that the type can hold is allowed.
    bool IsFullTypeRange() const;
    // The bounds of the first range, as shown.
    std::string GetMinimumText() const;
    std::string GetMaximumText() const;
    // Both bounds of each range that says more than the type, as shown.
    std::vector<std::pair<std::string, std::string>> GetRangeTexts() const;

private:
    double ToEngineering(double stored) const;
    double ToStored(double engineering) const;
    // False when the type cannot hold the value, even rounded.
    bool SetStored(double value);
    bool IsScaledInteger() const;
    std::string Format(double engineering) const;
    // Cut to what the type can hold.
    NumericRange Cut(const NumericRange& range) const;
    NumericRange GetFirstRange() const;
    std::string GetOutOfRangeText() const;
};
