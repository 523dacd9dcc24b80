#pragma once

#include "DeviceModel/Parameters/EnumEntry.h"
#include "DeviceModel/Parameters/ReferenceStep.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string_view>

class CPrimitiveParameter;

namespace Xml
{
class Node;
}

// What the value of a parameter is. The numbers appear in stored and exchanged documents.
enum class DataType : std::uint8_t
{
    UInt8 = 10,
    UInt16 = 11,
    UInt24 = 12,
    UInt32 = 13,
    Int8 = 18,
    Int16 = 19,
    Int24 = 20,
    Int32 = 21,
    Index8 = 40,
    Index16 = 41,
    Index24 = 42,
    Index32 = 43,
    Float = 50,
    Double = 51,
    Enum8 = 60,
    Enum16 = 61,
    Enum24 = 62,
    Enum32 = 63,
    BitEnum8 = 70,
    BitEnum16 = 71,
    BitEnum24 = 72,
    BitEnum32 = 73,
    PackedAscii = 80,
    Ascii = 81,
    BitString = 82,
    OctetString = 83,
    Date = 90,
};

// Numbers lie in the buffers least significant byte first and are turned round in HART messages; texts and dates are
// the same in both.
constexpr bool IsNumber(DataType type)
{
    return type < DataType::PackedAscii;
}

constexpr bool IsFloatingPoint(DataType type)
{
    return type == DataType::Float || type == DataType::Double;
}

constexpr bool IsSigned(DataType type)
{
    return type >= DataType::Int8 && type <= DataType::Int32;
}

// What the user may do with a value. The numbers appear in stored and exchanged documents.
enum class Handling : std::uint8_t
{
    ReadOnly = 0,
    WriteOnly = 1,
    ReadWrite = 2,
    None = 3,
};

// Which control shows an enumeration, or the bits of one.
enum class EnumStyle : std::uint8_t
{
    Usual,
    OptionButtons,
    Text,  // that can't be changed
    Lamps, // these two are for bits
    LampsBelowLabel,
};

// Bounds of the stored value, before scaling.
struct NumericRange
{
    double minimum = std::numeric_limits<double>::lowest();
    double maximum = std::numeric_limits<double>::max();

    bool operator==(const NumericRange&) const = default;
};

// Between the stored value and the shown one, where that is no straight line.
struct ValueConverter
{
    double (*toEngineering)(double stored);
    double (*toStored)(double engineering);
};

class CVirtualMemory;

// All that never changes about a parameter: one row of a constant table, shared by every store of the process. Rows,
// and what they refer to, outlive the parameters.
// Texts are keys of the language file; a key that begins with "_" continues the parameter's name.
struct ParameterDescription
{
    std::uint32_t id = 0;
    std::string_view name = {};
    DataType type = DataType::UInt8;
    std::uint32_t length = 0;     // of a string: in characters, of a bit string in bits, of an octet string in bytes
    std::uint32_t indexArray = 0; // of an index: the array whose elements it selects

    std::string_view label = {};
    std::string_view help = {};
    std::string_view unit = {};

    std::string_view displayFormat = {}; // printf patterns
    std::string_view editFormat = {};
    std::span<const NumericRange> ranges = {}; // none: whatever the type holds
    double scaling = 1;                        // shown value = scaling * (stored value + offset)
    double offset = 0;
    const ValueConverter* converter = nullptr; // in place of both
    bool timeOfDay = false;                    // seconds since midnight; only read

    EnumEntries entries = {};
    EnumStyle style = EnumStyle::Usual;
    std::uint8_t optionsEachLine = 0; // of the option buttons; 0: they stand below each other

    std::optional<double> defaultValue = {}; // as shown; an enumeration without one begins with its first entry
    std::string_view defaultText = {};
    // What is wrong with the value beside others of its store, as the key of a text; empty when nothing is. Such a
    // value is taken all the same, and shown with that text.
    std::string_view (*check)(const CVirtualMemory& store) = nullptr;

    Handling handling = Handling::ReadWrite;
    bool dynamic = false; // changes by itself in the device
    bool visible = true;
    bool transmittable = true; // lives in the device, not only in the DTM
    bool secret = false;       // a password: neither logged nor stored

    // Adds to the `ControlData` element what the control of this device type makes of the value.
    void (*describe)(const CPrimitiveParameter& parameter, const Xml::Node& controlData) = nullptr;
};

// One member of a collection or one element of an index array.
struct GroupMember
{
    std::int32_t selector = 0; // member id or index
    std::uint32_t parameterId = 0;
    std::string_view description = {};
    std::span<const CReferenceStep> path = {}; // leads on from that parameter
};

// A collection (members by id) or an index array (elements by index) as a constant row.
struct GroupDescription
{
    std::uint32_t id = 0;
    std::string_view name = {};
    std::span<const GroupMember> members = {};
};
