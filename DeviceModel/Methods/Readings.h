#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"

#include <cstdint>
#include <map>
#include <span>
#include <vector>

// Values of the device that a method sets, to send them: what it sends is no reading. At the method's end the last
// readings are back, and asked for anew, unless the device has taken what was sent. The echo of a measured value is no
// reading either.
class CReadings
{
public:
    explicit CReadings(CVirtualMemory& store) : m_store(store) {}
    ~CReadings();
    CReadings(const CReadings&) = delete;
    CReadings& operator=(const CReadings&) = delete;

    // Before the method sets the value.
    void Keep(const CPrimitiveParameter& parameter);
    // New ones have come.
    void Renew(std::span<const std::uint32_t> parameterIds);
    // A command that carries the values is about to be sent.
    void BeginSending(std::span<const CPrimitiveParameter* const> sent);
    // The device has taken them.
    void Confirm(std::span<const CPrimitiveParameter* const> sent);

private:
    struct Reading
    {
        std::vector<std::uint8_t> bytes;
        std::uint32_t arrival;
        bool comesBack; // a setting that was never sent is for the method's caller
    };

    CVirtualMemory& m_store;
    std::map<std::uint32_t, Reading> m_readings;
};
