#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"

// A text of fixed length in one of HART's encodings: packed ASCII, ASCII, a string of bits, or bytes in hexadecimal.
class CStringParameter : public CPrimitiveParameter
{
public:
    CStringParameter(CVirtualMemory& store, const ParameterDescription& description);

    std::string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::string_view text, std::string& message) override;
    void ApplyDefaultValue() override;

private:
    std::vector<std::uint8_t> Encode(const std::u32string& characters) const;
};

// Day, month and year in one byte each; shown as 2024-12-31. A device may hold any day with any month, so 2023-02-31 is
// taken as well.
class CDateParameter : public CPrimitiveParameter
{
public:
    CDateParameter(CVirtualMemory& store, const ParameterDescription& description);

    std::string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::string_view text, std::string& message) override;
    // 1 January 2000.
    void ApplyDefaultValue() override;
};
