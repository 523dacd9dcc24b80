#include "DeviceModel/Parameters/NumericParameter.h"

#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace
{
std::string FormatFloat(double value)
{
    constexpr double largestPlain = 1e9;
    if (std::abs(value) > largestPlain)
        return Text::Format("%G", value);
    const std::string text = Text::Format("%.2f", value);
    return text == "-0.00" ? "0.00" : text;
}

// Enough for 1/32 millisecond in seconds; the zeros at the end are not shown.
constexpr std::string_view scaledIntegerFormat = "%.8f";

std::string FormatScaledInteger(double value)
{
    std::string text = Text::Format(scaledIntegerFormat, value);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    return text;
}
}

CNumericParameter::CNumericParameter(CVirtualMemory& store, const ParameterDescription& description)
    : CPrimitiveParameter(store, description)
{
}

double CNumericParameter::ToEngineering(double stored) const
{
    const ParameterDescription& description = GetDescription();
    return description.converter ? description.converter->toEngineering(stored)
                                 : description.scaling * (stored + description.offset);
}

double CNumericParameter::ToStored(double engineering) const
{
    const ParameterDescription& description = GetDescription();
    return description.converter ? description.converter->toStored(engineering)
                                 : engineering / description.scaling - description.offset;
}

bool CNumericParameter::IsScaledInteger() const
{
    return (GetDescription().scaling != 1 || GetDescription().converter) && !IsFloatingPoint(GetDataType());
}

std::string_view CNumericParameter::GetDisplayFormat() const
{
    const ParameterDescription& description = GetDescription();
    if (!description.displayFormat.empty() || IsFloatingPoint(description.type))
        return description.displayFormat;
    if (IsScaledInteger())
        return scaledIntegerFormat;
    return IsSigned(description.type) ? "%d" : "%u";
}

std::string CNumericParameter::Format(double engineering) const
{
    if (IsScaledInteger() && GetDescription().displayFormat.empty())
        return FormatScaledInteger(engineering);
    const std::string_view format = GetDisplayFormat();
    if (format.empty() || (IsFloatingPoint(GetDataType()) && format.find('g') != std::string_view::npos))
        return FormatFloat(engineering);
    const bool showsFraction = format.find_first_of("feEgG") != std::string_view::npos;
    return Text::Format(format, showsFraction ? engineering : std::trunc(engineering));
}

std::string CNumericParameter::GetEngineeringValue() const
{
    const double value = ToEngineering(GetValueWrapper().GetDouble());
    if (std::isnan(value))
        return "-/-";
    if (std::isinf(value))
        return value > 0 ? ">>>" : "<<<";
    if (GetDescription().timeOfDay)
    {
        const auto seconds = static_cast<std::uint32_t>(value);
        return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    }
    return Format(value);
}

bool CNumericParameter::SetFromEngineeringValue(std::string_view text, std::string& message)
{
    message.clear();
    const std::optional<double> engineering = Text::ParseDouble(text);
    if (!engineering)
        message = GetLanguageText("EDMERROR_INVALID_NUMBER_FORMAT");
    else if (const double stored = ToStored(*engineering); !IsInRange(stored) || !SetStored(stored))
        message = GetOutOfRangeText();
    GetStore().SetRefusal(GetId(), message);
    return message.empty();
}

bool CNumericParameter::SetStored(double value)
{
    if (!IsFloatingPoint(GetDataType()))
        value = std::round(value);
    const NumericRange type = GetTypeRange(GetDataType());
    // A converter makes no number of an entry that has no equal.
    if (std::isnan(value) || value < type.minimum || value > type.maximum)
        return false;
    if (IsFloatingPoint(GetDataType()))
        GetValueWrapper().SetDouble(value);
    else
        GetValueWrapper().SetInteger(static_cast<std::int64_t>(value));
    return true;
}

bool CNumericParameter::ValidateValue(std::string& message) const
{
    message = GetEntryProblem();
    if (message.empty() && !IsValueInRange())
        message = GetOutOfRangeText();
    return message.empty() && PassesCheck(message);
}

bool CNumericParameter::IsValueInRange() const
{
    const double value = GetValueWrapper().GetDouble();
    return std::isfinite(value) && IsInRange(value);
}

void CNumericParameter::ApplyDefaultValue()
{
    SetStored(ToStored(GetDescription().defaultValue.value_or(0)));
}

bool CNumericParameter::IsInRange(double value) const
{
    constexpr double tolerance = 0.00001;
    const auto& ranges = GetDescription().ranges;
    return ranges.empty() || std::ranges::any_of(ranges, [value](const NumericRange& range) {
               return value >= range.minimum - tolerance && value <= range.maximum + tolerance;
           });
}

NumericRange CNumericParameter::Cut(const NumericRange& range) const
{
    const NumericRange type = GetTypeRange(GetDataType());
    return {std::max(range.minimum, type.minimum), std::min(range.maximum, type.maximum)};
}

NumericRange CNumericParameter::GetFirstRange() const
{
    const auto& ranges = GetDescription().ranges;
    return Cut(ranges.empty() ? NumericRange() : ranges.front());
}

bool CNumericParameter::IsFullTypeRange() const
{
    return GetDescription().ranges.size() <= 1 && GetFirstRange() == GetTypeRange(GetDataType());
}

std::string CNumericParameter::GetMinimumText() const
{
    return Format(ToEngineering(GetFirstRange().minimum));
}

std::string CNumericParameter::GetMaximumText() const
{
    return Format(ToEngineering(GetFirstRange().maximum));
}

std::vector<std::pair<std::string, std::string>> CNumericParameter::GetRangeTexts() const
{
    std::vector<std::pair<std::string, std::string>> texts;
    for (const NumericRange& range : GetDescription().ranges)
    {
        const NumericRange cut = Cut(range);
        if (cut != GetTypeRange(GetDataType()))
            texts.emplace_back(Format(ToEngineering(cut.minimum)), Format(ToEngineering(cut.maximum)));
    }
    return texts;
}

std::string CNumericParameter::GetOutOfRangeText() const
{
    const NumericRange range = GetFirstRange();
    return Text::Format(GetLanguageText("EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE"), ToEngineering(range.minimum),
                        ToEngineering(range.maximum));
}
