#include "Platform/Com/Guid.h"

#include <fmt/format.h>
#include <random>

namespace Com
{
Guid Guid::Create()
{
    std::random_device random;
    const auto next = [&random] { return static_cast<std::uint32_t>(random()); };
    Guid guid;
    guid.data1 = next();
    guid.data2 = static_cast<std::uint16_t>(next());
    // Version 4, variant 1: made of random numbers.
    guid.data3 = static_cast<std::uint16_t>((next() & 0x0FFF) | 0x4000);
    for (std::uint8_t& byte : guid.data4)
        byte = static_cast<std::uint8_t>(next());
    guid.data4[0] = (guid.data4[0] & 0x3F) | 0x80;
    return guid;
}

std::string Guid::ToString() const
{
    return fmt::format("{:08x}-{:04x}-{:04x}-{:02x}{:02x}-{:02x}{:02x}{:02x}{:02x}{:02x}{:02x}", data1, data2, data3,
                       data4[0], data4[1], data4[2], data4[3], data4[4], data4[5], data4[6], data4[7]);
}
}
