#pragma once

#include "DeviceModel/Parameters/PrimitiveParameter.h"

#include <cstdint>
#include <map>
#include <span>
#include <vector>

// Measured values that a method sets, to send them: what it sends is no reading, and neither is the device's echo of
// it. At the method's end the last readings are back, and asked for anew.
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

private:
    struct Reading
    {
        std::vector<std::uint8_t> bytes;
        std::uint32_t arrival;
    };

    CVirtualMemory& m_store;
    std::map<std::uint32_t, Reading> m_readings;
};
