/*
 * Holds the instrument's values and turns them into command data and back. The constructor makes
 * one entry for each row of Fields(), or eight when the row belongs to the device variables or
 * burst messages, and Find resolves a name such as pv.unit through the value of the field before
 * the dot. Encode and Decode walk a layout item by item and leave the conversion to ToBytes and
 * FromBytes. These share m_unit, which the last unit met has set, so a layout must name the unit
 * before the measured values it applies to.
 */
#include "Frame/Transmitter/Memory.h"

#include <bit>
#include <cctype>
#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <stdexcept>
#include <vector>

namespace
{
// The five device variables (the burst messages are fewer), percent of range, loop current, and "not used", which
// stands in for every number that does not exist.
constexpr int notUsed = 250;
constexpr int elements[] = {0, 1, 2, 3, 4, 244, 245, notUsed};

// Calculations can yield NaNs with various bits; on the line they all get this one pattern.
constexpr std::uint32_t notANumber = 0x7FA00000;

// The width is 4 at most, since a shift by 32 bits or more is undefined. Higher bytes that don't
// fit drop out. 300 in two bytes is 01 2C.
std::string ToBigEndian(std::uint32_t number, std::size_t width)
{
    std::string bytes;
    while (width-- > 0)
        bytes += static_cast<char>(number >> 8 * width);
    return bytes;
}

std::uint32_t FromBigEndian(std::string_view bytes)
{
    std::uint32_t number = 0;
    for (const unsigned char byte : bytes)
        number = number << 8 | byte;
    return number;
}

// Four characters in three bytes.
std::string Pack(std::string text, std::size_t width)
{
    // The width has to be a multiple of three. Six bytes hold eight characters, so "TT-100" gets
    // two blanks, and a longer text is cut.
    text.resize(width / 3 * 4, ' ');
    std::string packed;
    for (std::size_t start = 0; start < text.size(); start += 4)
    {
        std::uint32_t group = 0;
        // The low six bits of each character count: "TT-1" gives 14, 14, 2D and 31, packed as 51
        // 4B 71. Lower-case letters would turn into other characters.
        for (const char character : text.substr(start, 4))
            group = group << 6 | (character & 0x3F);
        packed += ToBigEndian(group, 3);
    }
    return packed;
}

// How a value reads in its unit. The instrument calculates in degrees Celsius, ohms and millivolts.
struct Scale
{
    double factor = 1;
    double zero = 0;
};

Scale ScaleOf(Kind kind, bool isDifference, int unit)
{
    Scale scale;
    if (kind == Kind::Float)
        return scale;
    if (unit == 33) // degrees Fahrenheit
        scale = {1.8, 32};
    else if (unit == 34) // degrees Rankine
        scale = {1.8, 491.67};
    else if (unit == 35) // Kelvin
        scale = {1, 273.15};
    else if (unit == 58 || unit == 163) // volts, kiloohms
        scale.factor = 0.001;
    // A span of 10 degrees Celsius is 18 degrees Fahrenheit, not 50.
    if (kind == Kind::Span || isDifference)
        scale.zero = 0;
    return scale;
}

std::vector<std::string_view> Split(std::string_view layout)
{
    std::vector<std::string_view> items;
    while (!layout.empty())
    {
        items.push_back(layout.substr(0, layout.find(' ')));
        // The last item has no blank behind it, hence the std::min. Two blanks in a row would give
        // an empty item, on which the callers' front() is undefined.
        layout.remove_prefix(std::min(items.back().size() + 1, layout.size()));
    }
    return items;
}

bool IsConstant(std::string_view item)
{
    return std::isdigit(static_cast<unsigned char>(item.front()));
}

bool IsMember(std::string_view item)
{
    return item.find('.') != item.npos;
}
}

CMemory::CMemory()
{
    for (const Field& field : Fields())
    {
        std::string text(field.text);
        if (field.kind == Kind::PackedText)
            text = Pack(text, field.width);
        text.resize(field.width);

        const auto add = [&](const std::string& name, int element) {
            // The step sets the elements apart: dv2.serial starts at 70001 + 2 * 1 = 70003.
            m_values[name] = {&field, name.starts_with("dv4."), field.number + element * field.step, text};
        };
        if (!field.name.starts_with("dv.") && !field.name.starts_with("burst."))
            add(std::string(field.name), 0);
        else
            for (const int element : elements)
                add(std::string(field.name).insert(field.name.find('.'), std::to_string(element)), element);
    }
}

CMemory::Value& CMemory::Find(std::string_view name)
{
    auto found = m_values.find(name);
    if (found == m_values.end() && IsMember(name))
    {
        const auto dot = name.find('.');
        const std::string_view selector = name.substr(0, dot);
        const std::string_view group = selector == "burst" ? "burst" : "dv";
        const auto findElement = [&](double element) {
            return m_values.find(fmt::format("{}{}{}", group, static_cast<int>(element), name.substr(dot)));
        };
        // With sv at 2, "sv.value" is looked up as "dv2.value". The selector has no dot itself, so
        // Find calls itself just once.
        found = findElement(Number(selector));
        if (found == m_values.end())
            found = findElement(notUsed);
    }
    if (found == m_values.end())
        throw std::logic_error(fmt::format("the tables have no field '{}'", name));
    return found->second;
}

std::string CMemory::Encode(std::string_view layout)
{
    std::string data;
    for (const std::string_view item : Split(layout))
        if (item.front() == '(')
            m_unit = static_cast<int>(Number(item.substr(1, item.size() - 2)));
        else if (IsConstant(item))
            data += static_cast<char>(std::stoi(std::string(item)));
        else
            data += ToBytes(Find(item));
    return data;
}

// Command 108 sends burst.command ahead of burst: the first pass stores burst, and the second then
// files the command under that message.
void CMemory::Decode(std::string_view layout, std::string_view data)
{
    // A member belongs to the device variable or burst message that the same data select, maybe behind it.
    for (const bool members : {false, true})
    {
        std::size_t offset = 0;
        for (const std::string_view item : Split(layout))
        {
            // In the second pass this encodes a givenUnit that the first pass has stored, and so
            // sets m_unit for the pv.upperRange behind it.
            const std::size_t width = Length(item); // and takes note of a unit
            if (width > 0 && !IsConstant(item) && IsMember(item) == members)
                FromBytes(Find(item), data.substr(offset, width));
            offset += width;
        }
    }
}

std::string CMemory::ToBytes(const Value& value)
{
    const auto& [field, isDifference, number, text] = value;
    if (field->kind == Kind::Text || field->kind == Kind::PackedText)
        return text;
    if (field->kind == Kind::Unit)
        m_unit = static_cast<int>(number);
    if (field->kind == Kind::Unit || field->kind == Kind::Number)
        return ToBigEndian(static_cast<std::uint32_t>(number), field->width);
    const Scale scale = ScaleOf(field->kind, isDifference, m_unit);
    // 25 degrees Celsius in unit 33 is 25 * 1.8 + 32 = 77, sent as 42 9A 00 00.
    const auto reading = static_cast<float>(number * scale.factor + scale.zero);
    return ToBigEndian(std::isnan(reading) ? notANumber : std::bit_cast<std::uint32_t>(reading), field->width);
}

void CMemory::FromBytes(Value& value, std::string_view bytes)
{
    auto& [field, isDifference, number, text] = value;
    if (field->kind == Kind::Text || field->kind == Kind::PackedText)
    {
        // Packed text stays packed in memory, as the constructor stores it, so ToBytes can send it
        // unchanged.
        text = bytes;
        return;
    }
    number = FromBigEndian(bytes);
    if (field->kind == Kind::Unit)
        m_unit = static_cast<int>(number);
    if (field->kind == Kind::Unit || field->kind == Kind::Number)
        return;
    const Scale scale = ScaleOf(field->kind, isDifference, m_unit);
    // The reverse of ToBytes: 77 in unit 33 is stored as (77 - 32) / 1.8 = 25. This replaces the
    // integer reading from above.
    number = (std::bit_cast<float>(FromBigEndian(bytes)) - scale.zero) / scale.factor;
}
