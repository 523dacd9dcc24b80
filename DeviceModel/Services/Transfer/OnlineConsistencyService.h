#pragma once

#include <atomic>
#include <stop_token>

class CCommonServices;
class CCommunicationService;
class CParameters;
class IDeviceModelHost;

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

    COnlineConsistencyService(CCommunicationService& communication, const CParameters& parameters,
                              const CCommonServices& services, IDeviceModelHost& host)
        : m_communication(communication), m_parameters(parameters), m_services(services), m_host(host)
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
    const CParameters& m_parameters;
    const CCommonServices& m_services;
    IDeviceModelHost& m_host;
    std::atomic<bool> m_isConsistent = false;
};
