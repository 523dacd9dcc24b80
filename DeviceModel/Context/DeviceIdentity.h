#pragma once

#include <cstdint>

// Who a device is, by its answer to command 0: no two devices of one type have the same number.
struct DeviceIdentity
{
    std::uint8_t manufacturer = 0;
    std::uint8_t deviceType = 0;
    std::uint32_t number = 0;

    bool operator==(const DeviceIdentity&) const = default;
};
