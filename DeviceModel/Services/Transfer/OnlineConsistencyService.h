#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include <atomic>
#include <stop_token>

class CCommunicationService;

// Sees to it that the device's values belong together before a user works on them: those on which others depend are
// read in one go, and the relations are evaluated.
class COnlineConsistencyService
{
public:
    enum class Selection
    {
        WithUpdaters,
        AllReadable,
    };

    COnlineConsistencyService(CCommunicationService& communication, DeviceContext& context)
        : m_communication(communication), m_context(context)
    {
    }

    // False when it failed, which is logged, or was cancelled. A stop takes effect before the next command.
    bool CreateConsistentOnlineDataSet(const std::stop_token& cancel = {},
                                       Selection selection = Selection::WithUpdaters);

    // Whether the values are known to belong together.
    bool IsEnabled() const { return m_isConsistent; }
    void Enable() { m_isConsistent = true; }
    void Disable() { m_isConsistent = false; }

private:
    void ReportProgress(std::size_t percent);
    bool ReadParameters(const std::stop_token& cancel, Selection selection);

    CCommunicationService& m_communication;
    DeviceContext& m_context;
    std::atomic<bool> m_isConsistent = false;
};
