#pragma once

#include <cstdint>
#include <string>
#include <vector>

class CParameters;
class IDeviceModelHost;

// The values that an observing view shows, in the order in which they were added. Belongs to the frame's thread.
class CObserveService
{
public:
    CObserveService(const CParameters& parameters, IDeviceModelHost& host) : m_parameters(parameters), m_host(host) {}

    // The user interfaces hear of every change.
    void AddParameter(std::uint32_t id);
    void RemoveParameter(std::uint32_t id);
    // A document with id, name, label and unit of each; empty after a failure, which is logged.
    std::string GetObserveUIParams() const;

private:
    const CParameters& m_parameters;
    IDeviceModelHost& m_host;
    std::vector<std::uint32_t> m_ids;
};
