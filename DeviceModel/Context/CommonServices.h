#pragma once

#include "DeviceModel/Context/LookupService.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"

#include <string_view>

// Marks the device model's records in the core's log.
class CDeviceModelLogger
{
public:
    CDeviceModelLogger();
    ~CDeviceModelLogger();
    CDeviceModelLogger(const CDeviceModelLogger&) = delete;
    CDeviceModelLogger& operator=(const CDeviceModelLogger&) = delete;

    void Log(LogLevel level, std::string_view message, std::string_view description = {}) const;
    // The whole failure as the description of a record.
    void Log(std::string_view message, const CBaseException& error) const;
    void LogInfo(std::string_view message, std::string_view description = {}) const;
};

// What every object of a device model shares.
class CCommonServices
{
public:
    const CDeviceModelLogger& GetLogger() const { return m_logger; }
    CLookupService& GetLookupService() { return m_lookupService; }

private:
    CDeviceModelLogger m_logger;
    CLookupService m_lookupService;
};
