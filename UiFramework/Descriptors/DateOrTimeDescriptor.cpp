/*
 * Splits the value text of date and time parameters into numbers. Read picks the form by the value
 * type. All forms but the time value go through Scan, which gives either all numbers of a form or
 * none, so their members change only after a full match. Text and type come from the base class,
 * which must have stored them before Read runs.
 */
#include "UiFramework/Descriptors/DateOrTimeDescriptor.h"

#include "Platform/Text/Text.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <optional>
#include <vector>

namespace
{
constexpr std::size_t anyWidth = std::numeric_limits<std::size_t>::max();

// One number of a fixed form, and the character that must follow it; a blank stands for any white space, 0 for
// anything.
struct Field
{
    // The most characters the number may take, a sign included; fewer will do.
    std::size_t width;
    char separator;
};

std::string_view SkipBlanks(std::string_view text)
{
    // For a text of blanks alone the search gives npos; the minimum with the size then removes the
    // whole text and no more.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n\v\f"), text.size()));
    return text;
}

// All numbers, or none.
std::optional<std::vector<std::int32_t>> Scan(std::string_view text, std::initializer_list<Field> fields)
{
    std::vector<std::int32_t> numbers;
    for (const Field& field : fields)
    {
        text = SkipBlanks(text);
        const std::string_view digits = text.substr(0, field.width);
        // std::from_chars takes a minus but no plus, so a leading plus is stepped over here.
        const std::size_t sign = digits.starts_with('+') ? 1 : 0;
        std::int32_t number = 0;
        const auto [end, error] = std::from_chars(digits.data() + sign, digits.data() + digits.size(), number);
        if (error != std::errc())
            return std::nullopt;
        numbers.push_back(number);
        // Only what was read is removed, not the full width. In "2024-3-15" the second field looks
        // at "3-", reads 3 and leaves the hyphen for the check below.
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        // Nothing is removed here: the next round skips blanks by itself, and whatever follows the
        // last number is ignored.
        if (field.separator == 0 || field.separator == ' ')
            continue;
        if (!text.starts_with(field.separator))
            return std::nullopt;
        text.remove_prefix(1);
    }
    return numbers;
}
}

bool CDateOrTimeParameterDescriptor::IsDateOrTime(EValueType type)
{
    return type == EValueType::Date || type == EValueType::Time || type == EValueType::FFTimeValue ||
           type == EValueType::FFDateAndTime || type == EValueType::FFDuration;
}

void CDateOrTimeParameterDescriptor::Read(const Xml::Node&)
{
    switch (GetValueType())
    {
    case EValueType::Date:
        return ReadDate();
    case EValueType::Time:
    case EValueType::FFDuration:
        return ReadNumberPair();
    case EValueType::FFTimeValue:
        return ReadTimeValue();
    case EValueType::FFDateAndTime:
        return ReadDateAndTime();
    // A later load can bring another value type; the numbers read before then stay.
    default:
        return;
    }
}

void CDateOrTimeParameterDescriptor::ReadDate()
{
    if (const auto numbers = Scan(GetValue(), {{4, '-'}, {2, '-'}, {2, 0}}))
        m_date = {(*numbers)[0], (*numbers)[1], (*numbers)[2]};
}

void CDateOrTimeParameterDescriptor::ReadNumberPair()
{
    const auto numbers = Scan(GetValue(), {{anyWidth, '-'}, {anyWidth, 0}});
    if (!numbers)
        return;
    // "3600000-2" gives 3600000 milliseconds and 2 days; hour, minute and second are not touched.
    m_time.milliseconds = (*numbers)[0];
    m_days = (*numbers)[1];
}

void CDateOrTimeParameterDescriptor::ReadTimeValue()
{
    const std::string_view text = Text::NumberPart(GetValue());
    // std::from_chars leaves its target alone when it fails, so a text without a number gives this
    // 0. A number too large for 64 bits becomes the limit on the side of its sign.
    m_timeValue = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), m_timeValue).ec == std::errc::result_out_of_range)
        m_timeValue =
            text.starts_with('-') ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
}

void CDateOrTimeParameterDescriptor::ReadDateAndTime()
{
    // "2024-03-15 10:20:30.250 5 1" gives the date, the time with 250 milliseconds, and the flags
    // 5 and 1. If one of the nine numbers is missing, nothing is taken over.
    const auto numbers =
        Scan(GetValue(), {{4, '-'}, {2, '-'}, {2, ' '}, {2, ':'}, {2, ':'}, {2, '.'}, {3, ' '}, {1, ' '}, {1, 0}});
    if (!numbers)
        return;
    m_date = {(*numbers)[0], (*numbers)[1], (*numbers)[2]};
    m_time = {(*numbers)[3], (*numbers)[4], (*numbers)[5], (*numbers)[6]};
    m_flags[0] = (*numbers)[7];
    m_flags[1] = (*numbers)[8];
}
