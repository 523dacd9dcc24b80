#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"
#include "DtmSpecific/ParameterIds.h"

#include <array>

namespace ParameterTable
{
using namespace Parameter;

// One parameter of the device description. A row names what sets the parameter apart from others of its type:
//     Float(dv0Value, "dv0Value").Help("digital_value_help").Formats("%.2f", "%.4f").Dynamic()
struct Row : ParameterDescription
{
private:
    template <class Value>
    constexpr Row With(Value ParameterDescription::*attribute, std::type_identity_t<Value> value) const
    {
        Row row = *this;
        row.*attribute = value;
        return row;
    }

public:
    constexpr Row Label(std::string_view key) const { return With(&Row::label, key); }
    constexpr Row Help(std::string_view key) const { return With(&Row::help, key); }
    constexpr Row Texts(std::string_view labelKey, std::string_view helpKey) const
    {
        return Label(labelKey).Help(helpKey);
    }
    constexpr Row Unit(std::string_view key) const { return With(&Row::unit, key); }
    constexpr Row Formats(std::string_view display, std::string_view edit = {}) const
    {
        return With(&Row::displayFormat, display).With(&Row::editFormat, edit);
    }
    constexpr Row Range(std::span<const NumericRange> allowed) const { return With(&Row::ranges, allowed); }
    constexpr Row Default(double value) const { return With(&Row::defaultValue, value); }
    constexpr Row ReadOnly() const { return With(&Row::handling, Handling::ReadOnly); }
    constexpr Row WriteOnly() const { return With(&Row::handling, Handling::WriteOnly); }
    constexpr Row Password() const { return WriteOnly().With(&Row::secret, true); }
    constexpr Row Dynamic() const { return With(&Row::dynamic, true); }

    constexpr Row Length(std::uint32_t characters) const { return With(&Row::length, characters); }
    constexpr Row Selects(IndexArray::Id array) const { return With(&Row::indexArray, array); }

    // A time that the device counts in 1/32 ms and the user sees in seconds.
    constexpr Row Time() const { return Unit("_ConstantUnit").With(&Row::scaling, 1. / 32000); }
    constexpr Row TimeOfDay() const { return With(&Row::scaling, 1. / 32000).With(&Row::timeOfDay, true).ReadOnly(); }
    // Known to this software only.
    constexpr Row Local() const { return With(&Row::transmittable, false); }
    // Local, and set by the software itself.
    constexpr Row Internal() const { return Local().With(&Row::handling, Handling::None); }
    // Holds no value of the device, only what the codes of a standard table mean.
    constexpr Row CodeTable() const { return Internal().Texts({}, {}); }
};

constexpr Row Typed(DataType type, Id id, std::string_view name, EnumEntries entries = {})
{
    return {{.id = id, .name = name, .type = type, .label = "_Label", .help = "_Help", .entries = entries}};
}

constexpr Row UInt8(Id id, std::string_view name)
{
    return Typed(DataType::UInt8, id, name);
}

constexpr Row UInt16(Id id, std::string_view name)
{
    return Typed(DataType::UInt16, id, name);
}

constexpr Row UInt24(Id id, std::string_view name)
{
    return Typed(DataType::UInt24, id, name);
}

constexpr Row UInt32(Id id, std::string_view name)
{
    return Typed(DataType::UInt32, id, name);
}

constexpr Row Float(Id id, std::string_view name)
{
    return Typed(DataType::Float, id, name);
}

constexpr Row Date(Id id, std::string_view name)
{
    return Typed(DataType::Date, id, name);
}

constexpr Row Enum8(Id id, std::string_view name, EnumEntries entries)
{
    return Typed(DataType::Enum8, id, name, entries);
}

constexpr Row Enum16(Id id, std::string_view name, EnumEntries entries)
{
    return Typed(DataType::Enum16, id, name, entries);
}

constexpr Row BitEnum8(Id id, std::string_view name, EnumEntries entries)
{
    return Typed(DataType::BitEnum8, id, name, entries);
}

constexpr Row BitEnum16(Id id, std::string_view name, EnumEntries entries)
{
    return Typed(DataType::BitEnum16, id, name, entries);
}

constexpr Row Ascii(Id id, std::string_view name, std::uint32_t length)
{
    return Typed(DataType::Ascii, id, name).Length(length);
}

constexpr Row PackedAscii(Id id, std::string_view name, std::uint32_t length)
{
    return Typed(DataType::PackedAscii, id, name).Length(length);
}

constexpr Row Index8(Id id, std::string_view name, IndexArray::Id array)
{
    return Typed(DataType::Index8, id, name).Selects(array);
}

constexpr NumericRange atLeastOne[] = {{1, 255}};

// The texts that a value has under the name of its parameter.
constexpr std::string_view ownText = "_#_EnumDescr";
constexpr std::string_view ownBitText = "_#_BitEnumDescr";
constexpr std::string_view ownHelp = "_#_EnumHelp";

// Lists whose values all have texts of their own.
template <std::uint32_t... values>
inline constexpr std::array ownValues{EnumEntry{values, ownText}...};

template <std::uint32_t... values>
inline constexpr std::array ownValuesWithHelp{EnumEntry{values, ownText, ownHelp}...};

template <std::uint32_t... bits>
inline constexpr std::array ownBits{EnumEntry{bits, ownBitText}...};
}
