/*
 * Fills a descriptor from the core's control data. LoadControlData parses the text and finds the
 * element, Load takes the attributes that all kinds of parameters share, and the virtual Read then
 * lets the derived class take its own. ValueTypeFromName turns the type name found in the data
 * into the enumeration by which descriptors choose how to read a value.
 */
#include "UiFramework/Descriptors/ParameterDescriptor.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <algorithm>
#include <array>

// Goes through a fixed table from top to bottom and takes the first match. A new value type needs
// an enumerator and a row here; without the row its name gives Unknown.
EValueType ValueTypeFromName(std::string_view name)
{
    struct Row
    {
        std::string_view name;
        EValueType type;
    };
    // std::to_array counts the rows itself, and the table is built at compile time, so calls share
    // one copy.
    static constexpr auto rows = std::to_array<Row>({{"EUInt8", EValueType::UInt8},
                                                     {"EUInt16", EValueType::UInt16},
                                                     {"EUInt24", EValueType::UInt24},
                                                     {"EUInt32", EValueType::UInt32},
                                                     {"EInt8", EValueType::Int8},
                                                     {"EInt16", EValueType::Int16},
                                                     {"EInt24", EValueType::Int24},
                                                     {"EInt32", EValueType::Int32},
                                                     {"EFloat", EValueType::Float},
                                                     {"EDouble", EValueType::Double},
                                                     {"EEnum8", EValueType::Enum8},
                                                     {"EEnum16", EValueType::Enum16},
                                                     {"EEnum24", EValueType::Enum24},
                                                     {"EEnum32", EValueType::Enum32},
                                                     {"EBitEnum8", EValueType::BitEnum8},
                                                     {"EBitEnum16", EValueType::BitEnum16},
                                                     {"EBitEnum24", EValueType::BitEnum24},
                                                     {"EBitEnum32", EValueType::BitEnum32},
                                                     {"EPackedAscii", EValueType::PackedAscii},
                                                     {"EAscii", EValueType::Ascii},
                                                     {"EBitString", EValueType::BitString},
                                                     {"EDate", EValueType::Date},
                                                     {"ETime", EValueType::Time},
                                                     {"EFFVisible", EValueType::FFVisible},
                                                     {"EFFTimeValue", EValueType::FFTimeValue},
                                                     {"EFFDateAndTime", EValueType::FFDateAndTime},
                                                     {"EFFDuration", EValueType::FFDuration},
                                                     {"EFFValueArray", EValueType::FFValueArray},
                                                     {"EBoolean", EValueType::Boolean},
                                                     {"EIndex8", EValueType::Index8},
                                                     {"EIndex16", EValueType::Index16},
                                                     {"EIndex24", EValueType::Index24},
                                                     {"EIndex32", EValueType::Index32}});
    const auto row = std::ranges::find_if(
        rows, [name](const Row& candidate) { return Text::EqualsIgnoringCase(candidate.name, name); });
    // The empty name of a missing attribute matches no row either and ends here as Unknown.
    return row == rows.end() ? EValueType::Unknown : row->type;
}

// Overwrites the shared fields on each call, so nothing of an earlier load remains in them. If
// Read throws, as that of a bit enumeration can, these fields already hold the new data while
// those of the derived class may be incomplete.
void CParameterDescriptor::Load(const Xml::Node& controlData)
{
    m_label = SelectNodeValue(controlData, "./@label");
    m_unit = SelectNodeValue(controlData, "./@unit");
    m_name = SelectNodeValue(controlData, "./@name");
    m_value = SelectNodeValue(controlData, "./@value");
    m_tooltip = SelectNodeValue(controlData, "./@tooltip");
    m_valueType = ValueTypeFromName(SelectNodeValue(controlData, "./@valueType"));
    // This must come last: the date and time descriptor reads from GetValue and GetValueType, and
    // would otherwise work on the text and type of the load before.
    Read(controlData);
}

void CParameterDescriptor::LoadControlData(std::string_view text)
{
    // The fields that Load sets are strings and an enumerator of their own, so they do not depend
    // on this document, which ends with the call.
    const Xml::Document document = Xml::Document::Parse(text);
    // A text that does not parse leaves the descriptor as its last load made it, and the caller
    // gets no sign of it.
    if (!document)
        return;
    // The path finds the element at any depth, so it may be wrapped in other elements.
    if (const Xml::Node controlData = document.Select("//ControlData"))
        Load(controlData);
}
