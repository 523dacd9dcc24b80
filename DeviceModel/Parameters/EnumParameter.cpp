#include "DeviceModel/Parameters/EnumParameter.h"

#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <mutex>

namespace
{
constexpr std::string_view unknownValue = "UNKNOWN_VALUE";

// One for all parameters: it is held only to copy a reference to a list.
std::mutex listLock;

const EnumEntry* Find(EnumEntries entries, std::uint32_t value)
{
    const auto found = std::ranges::find(entries, value, &EnumEntry::value);
    return found == entries.end() ? nullptr : &*found;
}
}

CEnumParameter::CEnumParameter(CVirtualMemory& store, const ParameterDescription& description)
    : CPrimitiveParameter(store, description), m_entries(description.entries)
{
}

EnumEntries CEnumParameter::GetPossibleValues() const
{
    const std::scoped_lock lock(listLock);
    return m_entries;
}

void CEnumParameter::SetPossibleValues(EnumEntries entries)
{
    const std::scoped_lock lock(listLock);
    m_entries = entries;
}

const EnumEntry* CEnumParameter::FindEntry(std::uint32_t value) const
{
    return Find(GetPossibleValues(), value);
}

const EnumEntry* CEnumParameter::FindKnownEntry(std::uint32_t value) const
{
    const EnumEntry* const entry = FindEntry(value);
    return entry ? entry : Find(GetDescription().entries, value);
}

std::string CEnumParameter::CompleteEntryKey(std::string_view key, std::uint32_t value) const
{
    std::string complete = CompleteKey(key);
    if (const std::size_t place = complete.find('#'); place != std::string::npos && key.starts_with('_'))
        complete.replace(place, 1, std::to_string(value));
    return complete;
}

std::string CEnumParameter::GetDescriptionKey(const EnumEntry& entry) const
{
    return CompleteEntryKey(entry.description, entry.value);
}

std::string CEnumParameter::GetHelpKey(const EnumEntry& entry) const
{
    return CompleteEntryKey(entry.help, entry.value);
}

std::string CEnumParameter::GetValueDescription(std::uint32_t value) const
{
    const EnumEntry* const entry = FindEntry(value);
    return entry ? GetDescriptionKey(*entry) : std::string(unknownValue);
}

std::string CEnumParameter::GetValueHelp(std::uint32_t value) const
{
    const EnumEntry* const entry = FindEntry(value);
    return entry ? GetHelpKey(*entry) : std::string(unknownValue);
}

std::string CEnumParameter::GetCurrentValueName() const
{
    const EnumEntry* const entry = FindKnownEntry(GetValue());
    return entry ? GetDescriptionKey(*entry) : std::string(unknownValue);
}

std::size_t CEnumParameter::GetCurrentValueIndex() const
{
    const EnumEntries entries = GetPossibleValues();
    const auto found = std::ranges::find(entries, GetValue(), &EnumEntry::value);
    return found == entries.end() ? 0 : static_cast<std::size_t>(found - entries.begin());
}

std::string CEnumParameter::GetEngineeringValue() const
{
    return std::to_string(GetValue());
}

bool CEnumParameter::SetFromEngineeringValue(std::string_view text, std::string& message)
{
    message.clear();
    const std::optional<std::uint32_t> value = Text::ParseUInt32(text);
    if (text.empty())
        message = GetLanguageText("ENUMPARAMETER_EMPTY_STRING");
    else if (!value || *value > GetTypeRange(GetDataType()).maximum)
        message = GetLanguageText("ENUMPARAMETER_INVALID_VALUE");
    // One that the device had before its list was known can stay.
    else if (!IsAccepted(*value) && *value != GetValue())
        message = GetLanguageText("ENUMPARAMETER_VALUE_NOT_DEFINED");
    if (!message.empty())
        return false;
    GetValueWrapper().SetUInt32(*value);
    return true;
}

void CEnumParameter::ApplyDefaultValue()
{
    const EnumEntries entries = GetPossibleValues();
    if (const std::optional<double>& value = GetDescription().defaultValue)
        GetValueWrapper().SetUInt32(static_cast<std::uint32_t>(*value));
    else if (!entries.empty())
        GetValueWrapper().SetUInt32(entries.front().value);
}

void CBitEnumParameter::ApplyDefaultValue()
{
    GetValueWrapper().SetUInt32(static_cast<std::uint32_t>(GetDescription().defaultValue.value_or(0)));
}
