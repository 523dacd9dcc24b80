#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include <cstdint>
#include <string>
#include <vector>

// The values that an observing view shows, in the order in which they were added. Belongs to the frame's thread.
class CObserveService
{
public:
    CObserveService(DeviceContext& context) : m_context(context) {}

    // The user interfaces hear of every change.
    void AddParameter(std::uint32_t id);
    void RemoveParameter(std::uint32_t id);
    // A document with id, name, label and unit of each; empty after a failure, which is logged.
    std::string GetObserveUIParams() const;

private:
    DeviceContext& m_context;
    std::vector<std::uint32_t> m_ids;
};
