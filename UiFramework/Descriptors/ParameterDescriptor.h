#pragma once

#include "Platform/Fdt/Controls.h"
#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string>
#include <string_view>

// Kinds of values, with the numbers that the core uses for them.
enum class EValueType : std::int32_t
{
    Unknown = 0,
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
    Date = 90,
    Time = 91,
    FFVisible = 100,
    FFTimeValue = 101,
    FFDateAndTime = 102,
    FFDuration = 103,
    FFValueArray = 104,
    Boolean = 110
};

// Of a name such as "EUInt8", in any mix of capital and small letters; `Unknown` for one that has none.
EValueType ValueTypeFromName(std::string_view name);

// One parameter as the core describes it. Each kind of parameter adds what it alone has.
class CParameterDescriptor
{
public:
    virtual ~CParameterDescriptor() = default;

    const std::string& GetLabel() const { return m_label; }
    const std::string& GetTooltip() const { return m_tooltip; }
    // As text, in the core's format.
    const std::string& GetValue() const { return m_value; }
    const std::string& GetUnit() const { return m_unit; }
    const std::string& GetName() const { return m_name; }
    EValueType GetValueType() const { return m_valueType; }

    // Takes over a `ControlData` element. What it lacks becomes empty.
    void Load(const Xml::Node& controlData);
    // The same from a text; one without such an element changes nothing.
    void LoadControlData(std::string_view text);

protected:
    virtual void Read(const Xml::Node&) {}

private:
    std::string m_label;
    std::string m_tooltip;
    std::string m_value;
    std::string m_unit;
    std::string m_name;
    EValueType m_valueType = EValueType::Unknown;
};
