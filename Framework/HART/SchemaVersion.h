#pragma once

#include <compare>
#include <cstdint>
#include <string_view>

// A version of the FDT standard, such as 1.2.1.0.
struct SchemaVersion
{
    std::int32_t major = 0;
    std::int32_t minor = 0;
    std::int32_t release = 0;
    std::int32_t build = 0;

    auto operator<=>(const SchemaVersion&) const = default;

    // As schemas write it: the digits behind the point are one part each, so that "1.21" is 1.2.1.0. Another text
    // raises ErrorCode::SchemaVersionError.
    static SchemaVersion Parse(std::string_view text);
};
