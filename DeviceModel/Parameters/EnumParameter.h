#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"

// A number whose values have names.
class CEnumParameter : public CPrimitiveParameter
{
public:
    CEnumParameter(CVirtualMemory& store, const ParameterDescription& description);

    // The list as it is at this moment; it stays valid when another one takes its place. Safe from any thread.
    EnumEntries GetPossibleValues() const;
    // The new list must be constant, as all lists are. The value is not touched.
    void SetPossibleValues(EnumEntries entries);

    bool IsPossibleValue(std::uint32_t value) const { return FindEntry(value) != nullptr; }
    // The keys of an entry's texts.
    std::string GetDescriptionKey(const EnumEntry& entry) const;
    std::string GetHelpKey(const EnumEntry& entry) const;
    // The keys for a value, "UNKNOWN_VALUE" when it is not in the list.
    std::string GetValueDescription(std::uint32_t value) const;
    std::string GetValueHelp(std::uint32_t value) const;

    std::uint32_t GetValue() const { return GetValueWrapper().GetUInt32(); }
    std::string GetCurrentValueDescription() const { return GetValueDescription(GetValue()); }
    std::string GetCurrentValueHelp() const { return GetValueHelp(GetValue()); }
    // As the description, but the device may have a value that is not possible as things stand: that has a name, too.
    std::string GetCurrentValueName() const;
    bool HasCurrentValueName() const { return FindKnownEntry(GetValue()) != nullptr; }
    // The place of the current value in the list, 0 when it is not there.
    std::size_t GetCurrentValueIndex() const;

    // The number, not its name.
    std::string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::string_view text, std::string& message) override;
    void ApplyDefaultValue() override;

protected:
    // Whether the user may enter this number.
    virtual bool IsAccepted(std::uint32_t value) const { return IsPossibleValue(value); }

private:
    const EnumEntry* FindEntry(std::uint32_t value) const;
    const EnumEntry* FindKnownEntry(std::uint32_t value) const;
    std::string CompleteEntryKey(std::string_view key, std::uint32_t value) const;

    EnumEntries m_entries;
};

// A number whose bits have names: each entry is one bit. Bits without a name are kept.
class CBitEnumParameter : public CEnumParameter
{
public:
    using CEnumParameter::CEnumParameter;

    void ApplyDefaultValue() override;

protected:
    bool IsAccepted(std::uint32_t) const override { return true; }
};
