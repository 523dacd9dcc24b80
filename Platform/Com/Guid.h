#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Com
{
// Identifies an interface, a class or a protocol. A literal reads "{036D1484-387B-11D4-86E1-00E0987270B9}"_guid.
struct Guid
{
    std::uint32_t data1 = 0;
    std::uint16_t data2 = 0;
    std::uint16_t data3 = 0;
    std::array<std::uint8_t, 8> data4{};

    auto operator<=>(const Guid&) const = default;
    bool IsNull() const { return *this == Guid(); }

    // With or without braces, in either case.
    static constexpr std::optional<Guid> Parse(std::string_view text);
    static Guid Create();

    // 36 characters in lower case, without braces.
    std::string ToString() const;
};

constexpr std::optional<Guid> Guid::Parse(std::string_view text)
{
    if (text.size() == 38 && text.front() == '{' && text.back() == '}')
        text = text.substr(1, 36);
    if (text.size() != 36)
        return std::nullopt;
    std::array<std::uint8_t, 16> bytes{};
    std::size_t digits = 0;
    for (std::size_t index = 0; index < text.size(); ++index)
    {
        const char character = text[index];
        if (index == 8 || index == 13 || index == 18 || index == 23)
        {
            if (character != '-')
                return std::nullopt;
            continue;
        }
        const int digit = character >= '0' && character <= '9'   ? character - '0'
                          : character >= 'a' && character <= 'f' ? character - 'a' + 10
                          : character >= 'A' && character <= 'F' ? character - 'A' + 10
                                                                 : -1;
        if (digit < 0)
            return std::nullopt;
        bytes[digits / 2] = static_cast<std::uint8_t>(bytes[digits / 2] << 4 | digit);
        ++digits;
    }
    Guid guid;
    guid.data1 =
        std::uint32_t{bytes[0]} << 24 | std::uint32_t{bytes[1]} << 16 | std::uint32_t{bytes[2]} << 8 | bytes[3];
    guid.data2 = static_cast<std::uint16_t>(bytes[4] << 8 | bytes[5]);
    guid.data3 = static_cast<std::uint16_t>(bytes[6] << 8 | bytes[7]);
    for (std::size_t index = 0; index < guid.data4.size(); ++index)
        guid.data4[index] = bytes[8 + index];
    return guid;
}

consteval Guid operator""_guid(const char* text, std::size_t length)
{
    return Guid::Parse({text, length}).value();
}
}
