#include "DeviceModel/Context/CommonServices.h"

#include <fmt/format.h>

CDeviceModelLogger::CDeviceModelLogger()
{
    LogInfo("Device Model Logger created.");
}

CDeviceModelLogger::~CDeviceModelLogger()
{
    LogInfo("Device Model Logger terminated.");
}

void CDeviceModelLogger::Log(LogLevel level, std::string_view message, std::string_view description) const
{
    GetLogger().Log(level, ">>DeviceModel<<", {}, message, description);
}

void CDeviceModelLogger::Log(std::string_view message, const CBaseException& error) const
{
    Log(LogLevel::Error, message,
        fmt::format("{} {} {}", error.GetSource(), error.GetErrorMessage(), error.GetDescription()));
}

void CDeviceModelLogger::LogInfo(std::string_view message, std::string_view description) const
{
    Log(LogLevel::Info, message, description);
}
