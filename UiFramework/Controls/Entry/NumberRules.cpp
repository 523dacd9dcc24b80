/*
 * Decides which texts can grow into a number and which already are one. The value type sets the
 * first limits, then a format that is understood replaces or narrows them, so the order in the
 * constructor matters. The tests cut accepted characters off the front of a view, one part of the
 * number after the other, and whatever is left at the end makes the text fail.
 */
#include "UiFramework/Controls/Entry/NumberRules.h"

#include "Platform/Text/Text.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::string_view decimalDigits = "0123456789";
constexpr std::string_view hexadecimalDigits = "0123456789abcdefABCDEF";

std::string_view TakeDigits(std::string_view& text, std::string_view digits = decimalDigits)
{
    // Without any other character the search gives `npos`, and `substr` takes the whole text.
    const std::string_view taken = text.substr(0, text.find_first_not_of(digits));
    text.remove_prefix(taken.size());
    return taken;
}

bool TakeAny(std::string_view& text, std::string_view characters)
{
    if (text.empty() || characters.find(text.front()) == std::string_view::npos)
        return false;
    text.remove_prefix(1);
    return true;
}
}

CNumberRules::CNumberRules(std::string_view valueType, std::string_view editFormat)
{
    ApplyValueType(valueType);
    ApplyEditFormat(editFormat);
}

void CNumberRules::ApplyValueType(std::string_view name)
{
    struct Row
    {
        std::string_view name;
        Kind kind;
        std::size_t length;
        std::size_t exponentDigits = 0;
    };
    // The lengths count every character, the sign too: "-128" needs 4 and "16777215" needs 8. They
    // do not check the range, so "999" passes for EUInt8.
    static constexpr auto rows = std::to_array<Row>({{"EUInt8", Kind::Unsigned, 3},
                                                     {"EUInt16", Kind::Unsigned, 5},
                                                     {"EUInt24", Kind::Unsigned, 8},
                                                     {"EUInt32", Kind::Unsigned, 10},
                                                     {"EInt8", Kind::Signed, 4},
                                                     {"EInt16", Kind::Signed, 6},
                                                     {"EInt24", Kind::Signed, 8},
                                                     {"EInt32", Kind::Signed, 11},
                                                     {"EFloat", Kind::Float, 40, 2},
                                                     {"EDouble", Kind::Float, 310, 3}});
    const auto row = std::ranges::find(rows, name, &Row::name);
    if (row == rows.end())
        return;
    m_kind = row->kind;
    m_length = row->length;
    m_exponentDigits = row->exponentDigits;
}

void CNumberRules::ApplyEditFormat(std::string_view format)
{
    if (!TakeAny(format, "%"))
        return;
    const auto width = Text::ParseUInt32(TakeDigits(format));
    std::string_view precision;
    const bool hasPrecision = TakeAny(format, ".");
    if (hasPrecision)
        precision = TakeDigits(format);
    // Either a point with digits or neither: "%8.3f" and "%f" are formats for fractions, "%8.f" is
    // not.
    const bool isFloat = format == "f" && hasPrecision != precision.empty();
    const bool isHexadecimal = (format == "x" || format == "X") && !hasPrecision;
    // A format that is not understood leaves the rules of the value type untouched.
    if (!isFloat && !isHexadecimal && (format != "d" || hasPrecision))
        return;

    // The length from the value type counts sign and point as well, so it gives way to the
    // separate digit counts. "%8.3f" allows 8 digits before the point and 3 after it, as in
    // "-12345678.123".
    m_length = unlimited;
    if (width.value_or(0) > 0)
        m_digits = *width;
    if (isHexadecimal)
        m_kind = Kind::Hexadecimal;
    else if (isFloat)
    {
        m_kind = Kind::Float;
        m_exponentDigits = 2;
        if (const auto digits = Text::ParseUInt32(precision); digits.value_or(0) > 0)
            m_fractionDigits = *digits;
    }
    else if (m_kind == Kind::Float)
        m_kind = Kind::Signed;
}

bool CNumberRules::CanBecomeNumber(std::string_view text) const
{
    // Must come first, as the steps below shorten `text`.
    if (text.size() > m_length)
        return false;
    if (m_kind == Kind::Hexadecimal)
        return TakeDigits(text, hexadecimalDigits).size() <= m_digits && text.empty();

    if (m_kind != Kind::Unsigned)
        TakeAny(text, "-");
    if (TakeDigits(text).size() > m_digits)
        return false;
    if (m_kind == Kind::Float)
    {
        // Each part may be missing or unfinished, so "-", "12." and "1e-" pass. "12.5e-3" is used
        // up as "12", ".", "5", "e", "-" and "3".
        if (TakeAny(text, ".") && TakeDigits(text).size() > m_fractionDigits)
            return false;
        if (TakeAny(text, "eE"))
        {
            TakeAny(text, "-+");
            if (TakeDigits(text).size() > m_exponentDigits)
                return false;
        }
    }
    return text.empty();
}

bool CNumberRules::IsNumber(std::string_view text) const
{
    // The parser alone would not know the digit counts, and the typing rules alone would let an
    // unfinished "-" through.
    if (!CanBecomeNumber(text))
        return false;
    return m_kind == Kind::Hexadecimal ? Text::ParseUInt32(text, 16).has_value() : Text::ParseDouble(text).has_value();
}
