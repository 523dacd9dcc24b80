/*
 * Splits a schema's version text into the number before the point and up to three single digits
 * behind it.
 */
#include "Framework/HART/SchemaVersion.h"

#include "Infrastructure/BaseException.h"
#include "Platform/Text/Text.h"

SchemaVersion SchemaVersion::Parse(std::string_view text)
{
    const std::size_t point = text.find('.');
    const auto major = Text::ParseInt32(text.substr(0, point));
    if (point == text.npos || !major)
        throw CBaseException(ErrorCode::SchemaVersionError, std::string(text));

    const std::string_view digits = text.substr(text.rfind('.') + 1);
    // A place without a digit counts as 0, so "1.2" gives 1.2.0.0.
    const auto part = [&](std::size_t index) {
        return index < digits.size() && digits[index] >= '0' && digits[index] <= '9' ? digits[index] - '0' : 0;
    };
    return {*major, part(0), part(1), part(2)};
}
