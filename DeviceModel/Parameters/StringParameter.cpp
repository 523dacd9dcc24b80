/*
 * Converts text and date values between the bytes of the working data and the text the user sees.
 * CStringParameter picks the encoding by data type. An entry is raised to upper case where the
 * encoding asks for it, compared with the current text, checked against the rules from GetEncoding
 * and only then encoded and stored. A refused entry leaves the working data alone. Dates have
 * three bytes, and their fields are checked by range.
 */
#include "DeviceModel/Parameters/StringParameter.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdio>

namespace
{
using Bytes = std::vector<std::uint8_t>;

// Four characters of six bits in three bytes. Codes below 0x20 are the letters from 0x40 on.
std::string UnpackAscii(std::span<const std::uint8_t> bytes)
{
    // A device that was never given a text answers zeros and means "?".
    const bool blank = std::ranges::all_of(bytes, [](std::uint8_t byte) { return byte == 0; });
    std::string text;
    for (std::size_t index = 0; index + 2 < bytes.size(); index += 3)
    {
        // All ones give four codes of 0x3F, which is "?". Otherwise the bytes 0x04 0x20 0xC3 split
        // into the codes 1, 2, 3, 3 and read "ABCC".
        const std::uint32_t group = blank ? 0xFFFFFF : bytes[index] << 16 | bytes[index + 1] << 8 | bytes[index + 2];
        for (const int shift : {18, 12, 6, 0})
        {
            const auto code = static_cast<char>(group >> shift & 0x3F);
            text += code < 0x20 ? static_cast<char>(code + 0x40) : code;
        }
    }
    // Removes the padding. For a text of blanks alone find_last_not_of gives npos, and npos + 1 is
    // 0, so the whole text goes.
    text.erase(text.find_last_not_of(' ') + 1);
    return text;
}

// The length counts characters and has to be a multiple of four, so that each group fills its
// three bytes. "AB" with length 4 is padded with two blanks to the codes 1, 2, 0x20, 0x20 and
// gives 0x04 0x28 0x20.
Bytes PackAscii(std::u32string text, std::size_t length)
{
    text.resize(length, U' ');
    Bytes bytes;
    for (std::size_t index = 0; index < length; index += 4)
    {
        std::uint32_t group = 0;
        for (const char32_t character : text.substr(index, 4))
            group = group << 6 | (character & 0x3F);
        for (const int shift : {16, 8, 0})
            bytes.push_back(static_cast<std::uint8_t>(group >> shift));
    }
    return bytes;
}

// One byte a character; 0xFF fills places that hold none, zeros end the text.
std::string FromAscii(std::span<const std::uint8_t> bytes)
{
    std::u32string text;
    for (const std::uint8_t byte : bytes)
        if (byte != 0xFF)
            text += byte;
    text.erase(text.find_last_not_of(U'\0') + 1);
    return Text::FromCharacters(text);
}

std::string ToBits(std::span<const std::uint8_t> bytes)
{
    std::string text;
    for (const std::uint8_t byte : bytes)
        text += fmt::format("{:08b}", byte);
    return text;
}

Bytes FromBits(const std::u32string& text)
{
    Bytes bytes(text.size() / 8);
    // The first character ends up in the highest bit: "00000101" gives 0x05.
    for (std::size_t index = 0; index < bytes.size() * 8; ++index)
        bytes[index / 8] = static_cast<std::uint8_t>(bytes[index / 8] << 1 | (text[index] == U'1'));
    return bytes;
}

// Nobody would find it again in the device.
bool IsInvisible(char32_t character)
{
    constexpr char32_t softHyphen = 0xAD;
    return character < 0x20 || (character >= 0x7F && character < 0xA0) || character == softHyphen;
}

// The rules an entry must meet. charactersPerUnit scales the description's length: an octet string
// of length 4 takes 8 hexadecimal digits, and with fixedLength exactly that many.
struct Encoding
{
    std::size_t charactersPerUnit;
    bool fixedLength;
    bool upperCase;
    bool (*isAllowed)(char32_t character);
    std::string_view refusal;
};

const Encoding& GetEncoding(DataType type)
{
    // The range 0x20 to 0x5F holds the 64 characters that six bits can tell apart; lower case has
    // been raised before the test.
    static constexpr Encoding packedAscii{1, false, true, [](char32_t c) { return c >= 0x20 && c < 0x60; },
                                          "EDMERROR_INVALID_PACKED_ASCII_STRING"};
    // 0xFF is left out because FromAscii skips it as filling, so it would be lost on reading.
    static constexpr Encoding ascii{1, false, false, [](char32_t c) { return c < 0xFF; },
                                    "EDMERROR_INVALID_ASCII_STRING"};
    static constexpr Encoding bitString{1, true, false, [](char32_t c) { return c == U'0' || c == U'1'; },
                                        "EDMERROR_INVALID_BIT_STRING_FORMAT"};
    static constexpr Encoding octetString{
        2, true, true, [](char32_t c) { return (c >= U'0' && c <= U'9') || (c >= U'A' && c <= U'F'); },
        "FF_OCTET_PARAMETER_INVALID_FORMAT"};
    switch (type)
    {
    case DataType::PackedAscii:
        return packedAscii;
    case DataType::BitString:
        return bitString;
    case DataType::OctetString:
        return octetString;
    default:
        return ascii;
    }
}
}

CStringParameter::CStringParameter(CVirtualMemory& store, const ParameterDescription& description)
    : CPrimitiveParameter(store, description)
{
}

std::string CStringParameter::GetEngineeringValue() const
{
    const std::span<const std::uint8_t> bytes = GetValueWrapper().GetWorkingData();
    switch (GetDataType())
    {
    case DataType::PackedAscii:
        return UnpackAscii(bytes);
    case DataType::BitString:
        return ToBits(bytes);
    case DataType::OctetString:
        return CConversions::to_hex_string(bytes);
    default:
        return FromAscii(bytes);
    }
}

bool CStringParameter::SetFromEngineeringValue(std::string_view text, std::string& message)
{
    const Encoding& encoding = GetEncoding(GetDataType());
    const std::string prepared = encoding.upperCase ? Text::ToUpper(text) : std::string(text);
    const std::u32string characters = Text::ToCharacters(prepared);
    const std::uint32_t length = GetDescription().length;
    const std::size_t longest = length * encoding.charactersPerUnit;

    message.clear();
    // A device may hold what nobody could enter.
    if (prepared == GetEngineeringValue())
        return true;
    // Comes before the encoding's own test, since that of ASCII lets control characters pass.
    if (std::ranges::any_of(characters, IsInvisible))
        message = GetLanguageText("EDMERROR_INVISIBLE_CHARACTERS");
    else if (characters.size() > longest || (encoding.fixedLength && characters.size() != longest))
        message = Text::Format(GetLanguageText("EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED"), length);
    else if (!std::ranges::all_of(characters, encoding.isAllowed))
        message = GetLanguageText(encoding.refusal);
    if (!message.empty())
        return false;
    GetValueWrapper().SetWorkingData(Encode(characters));
    return true;
}

std::vector<std::uint8_t> CStringParameter::Encode(const std::u32string& characters) const
{
    switch (GetDataType())
    {
    case DataType::PackedAscii:
        return PackAscii(characters, GetDescription().length);
    case DataType::BitString:
        return FromBits(characters);
    case DataType::OctetString:
        return CConversions::to_byte_array(Text::FromCharacters(characters));
    default:
        // The characters were checked to be below 0xFF, so none is cut when narrowed to a byte.
        // The resize adds zeros, which FromAscii drops again.
        Bytes bytes(characters.begin(), characters.end());
        bytes.resize(GetDescription().length);
        return bytes;
    }
}

void CStringParameter::ApplyDefaultValue()
{
    const std::string_view text = GetDescription().defaultText;
    std::string message;
    // An empty packed text is blanks, not zeros.
    const bool hasDefault = !text.empty() || GetDataType() == DataType::PackedAscii;
    // A default goes through the same checks as an entry, so a bit string of length 8 with the
    // default "0101" throws. Without a default the working data stays as it was.
    if (hasDefault && !SetFromEngineeringValue(text, message))
        throw CBaseException(ErrorCode::InvalidArgument, message);
}

CDateParameter::CDateParameter(CVirtualMemory& store, const ParameterDescription& description)
    : CPrimitiveParameter(store, description)
{
}

std::string CDateParameter::GetEngineeringValue() const
{
    const std::span<const std::uint8_t> date = GetValueWrapper().GetWorkingData();
    // The year byte counts from 1900: 124 is shown as 2024.
    return fmt::format("{:04}-{:02}-{:02}", date[2] + 1900, date[1], date[0]);
}

bool CDateParameter::SetFromEngineeringValue(std::string_view text, std::string& message)
{
    int year = 0;
    int month = 0;
    int day = 0;
    // The day is read with up to nine digits, so that 310 is seen as 310 and refused, not cut to
    // 31. The copy supplies the terminating zero that a string_view need not have.
    const bool complete = std::sscanf(std::string(text).c_str(), "%4d-%2d-%9d", &year, &month, &day) == 3;
    // 2155 is the last year that one byte can hold: 1900 + 255.
    if (!complete || year < 1900 || year > 2155 || month < 1 || month > 12 || day < 1 || day > 31)
    {
        message = GetLanguageText("DATEPARAMETER_INVALID_DATE_FORMAT");
        return false;
    }
    message.clear();
    GetValueWrapper().SetWorkingData(std::array{static_cast<std::uint8_t>(day), static_cast<std::uint8_t>(month),
                                                static_cast<std::uint8_t>(year - 1900)});
    return true;
}

void CDateParameter::ApplyDefaultValue()
{
    GetValueWrapper().SetWorkingData(std::array<std::uint8_t, 3>{1, 1, 100});
}
