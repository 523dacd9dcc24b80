#include "DeviceModel/Commands/HartIdentificationService.h"

#include "DeviceModel/Commands/HartAccess.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>

CHARTIdentificationService::CHARTIdentificationService(IHartAccess& access)
    : m_access(access), m_errorMessage(GetLanguageText("ERROR_IDENTIFICATION"))
{
}

void CHARTIdentificationService::SetExpectedDeviceTypes(std::vector<DeviceType> expected)
{
    const std::scoped_lock lock(m_lock);
    m_expected = std::move(expected);
}

std::string CHARTIdentificationService::GetErrorMessage() const
{
    const std::scoped_lock lock(m_lock);
    return m_errorMessage;
}

void CHARTIdentificationService::SetErrorMessage(std::string message)
{
    const std::scoped_lock lock(m_lock);
    m_errorMessage = std::move(message);
}

bool CHARTIdentificationService::IsExpectedDeviceTypeConnected()
try
{
    m_isOther = false;
    SetErrorMessage(GetLanguageText("ERROR_IDENTIFICATION"));
    return IsExpectedDeviceResponse(ReadIdentity());
}
catch (...)
{
    LogCurrentException();
    SetErrorMessage(GetLanguageText("CANNOT_CONNECT_TO_DEVICE"));
    return false;
}

std::vector<std::uint8_t> CHARTIdentificationService::ReadIdentity()
{
    const CAutoHARTAccessRelease channel(m_access, std::chrono::seconds(10));
    if (!m_access.IsConnected())
        m_access.Connect();
    return m_access.DataExchange(0, {}).bytes;
}

bool CHARTIdentificationService::IsExpectedDeviceResponse(std::span<const std::uint8_t> response)
{
    if (response.empty())
        return false;
    if (response.size() < 6)
        throw CBaseException(ErrorCode::InvalidCommunicationData, "The device's identity is incomplete.");

    const DeviceType found{.manufacturer = response[1], .deviceType = response[2], .revision = response[5]};
    const std::scoped_lock lock(m_lock);
    if (std::ranges::find(m_expected, found) != m_expected.end())
        return true;
    m_isOther = true;
    m_errorMessage = DescribeOther(found);
    return false;
}

std::string CHARTIdentificationService::DescribeOther(const DeviceType& found) const
{
    const DeviceType expected = m_expected.empty() ? DeviceType() : m_expected.front();
    const std::string name = m_getName(found);
    if (const std::string expectedName = m_getName(expected); !name.empty() && name != expectedName)
        return Text::Format(GetLanguageText("ERROR_OTHER_MODEL"), name, expectedName);
    return Text::Format(GetLanguageText("ERROR_MISMATCH_COMMAND_0"), expected.manufacturer, expected.deviceType,
                        expected.revision, found.manufacturer, found.deviceType, found.revision);
}
