#pragma once

#include "DeviceModel/Context/DeviceIdentity.h"

#include <atomic>
#include <cstdint>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <vector>

class IHartAccess;

// Tells whether the connected device is of the type for which the DTM was set up, and whether it is still the one with
// which the present work began: after a lost connection another one may answer.
class CHARTIdentificationService
{
public:
    struct DeviceType
    {
        std::uint8_t manufacturer = 0;
        std::uint8_t deviceType = 0;
        std::uint8_t revision = 0;

        bool operator==(const DeviceType&) const = default;
    };

    explicit CHARTIdentificationService(IHartAccess& access);

    // Any of them will do.
    void SetExpectedDeviceTypes(std::vector<DeviceType> expected);
    // Gives the name by which users know such a device; empty for a foreign one.
    using GetName = std::string (*)(const DeviceType&);
    void SetNames(GetName getName) { m_getName = getName; }

    // Connects when needed and asks the device. Never throws: a failure is "no", with a reason. Work with the device
    // that answers can begin.
    bool IsExpectedDeviceTypeConnected();
    // The same for work that goes on: any device but the one with which it began is refused.
    bool IsSameDeviceConnected();
    // With which the present work began; none before the first.
    std::optional<DeviceIdentity> GetDevice() const;
    // The same for the answer to command 0 that someone else has got.
    bool IsExpectedDeviceResponse(std::span<const std::uint8_t> response);
    // Whether the last answer was "no" because another device is there.
    bool IsOtherDeviceConnected() const { return m_isOther; }
    // Why the last answer was "no", for the user.
    std::string GetErrorMessage() const;

private:
    using Check = bool (CHARTIdentificationService::*)(std::span<const std::uint8_t> response);

    bool Ask(Check isRight);
    bool BeginWork(std::span<const std::uint8_t> response);
    bool IsSameDevice(std::span<const std::uint8_t> response);
    std::string DescribeOther(const DeviceType& found) const;
    void SetErrorMessage(std::string message);

    IHartAccess& m_access;
    mutable std::mutex m_lock;
    std::vector<DeviceType> m_expected;
    std::optional<DeviceIdentity> m_device;
    GetName m_getName = [](const DeviceType&) { return std::string(); };
    std::string m_errorMessage;
    std::atomic<bool> m_isOther = false;
};
