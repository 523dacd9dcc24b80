#include "DeviceModel/Commands/HartIdentificationService.h"

#include "DeviceModel/Commands/HartAccess.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
DeviceIdentity ReadIdentity(std::span<const std::uint8_t> response)
{
    constexpr std::size_t numberAt = 9;
    DeviceIdentity identity{.manufacturer = response[1], .deviceType = response[2]};
    for (std::size_t i = numberAt; i < std::min(response.size(), numberAt + 3); ++i)
        identity.number = identity.number << 8 | response[i];
    return identity;
}
}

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

std::optional<DeviceIdentity> CHARTIdentificationService::GetDevice() const
{
    const std::scoped_lock lock(m_lock);
    return m_device;
}

bool CHARTIdentificationService::IsExpectedDeviceTypeConnected()
{
    return Ask(&CHARTIdentificationService::BeginWork);
}

bool CHARTIdentificationService::IsSameDeviceConnected()
{
    return Ask(&CHARTIdentificationService::IsSameDevice);
}

bool CHARTIdentificationService::Ask(Check isRight)
try
{
    m_isOther = false;
    SetErrorMessage(GetLanguageText("ERROR_IDENTIFICATION"));
    const CAutoHARTAccessRelease channel(m_access, std::chrono::seconds(10));
    // No connection stays open to a device that is not known to be the right one.
    bool isKnown = m_access.IsConnected();
    const System::AtEnd close([&] {
        if (!isKnown)
            m_access.Close();
    });
    if (!isKnown)
        m_access.Connect();
    const bool isAccepted = (this->*isRight)(m_access.DataExchange(0, {}).bytes);
    isKnown = isAccepted || (isKnown && !m_isOther);
    return isAccepted;
}
catch (...)
{
    LogCurrentException();
    const CBaseException cause = CBaseException::FromCurrent();
    SetErrorMessage(cause.Code() == ErrorCode::InvalidCommunicationData
                        ? fmt::format("{}: {}", cause.GetErrorMessage(), cause.GetDescription())
                        : GetLanguageText("CANNOT_CONNECT_TO_DEVICE"));
    return false;
}

bool CHARTIdentificationService::BeginWork(std::span<const std::uint8_t> response)
{
    if (!IsExpectedDeviceResponse(response))
        return false;
    const std::scoped_lock lock(m_lock);
    m_device = ReadIdentity(response);
    return true;
}

bool CHARTIdentificationService::IsSameDevice(std::span<const std::uint8_t> response)
{
    const std::optional<DeviceIdentity> device = GetDevice();
    if (!device)
        return BeginWork(response);
    if (IsExpectedDeviceResponse(response) && ReadIdentity(response) == device)
        return true;
    if (response.empty())
        return false;
    m_isOther = true;
    SetErrorMessage(Text::Format(GetLanguageText("ERROR_OTHER_DEVICE"), device->number));
    return false;
}

bool CHARTIdentificationService::IsExpectedDeviceResponse(std::span<const std::uint8_t> response)
{
    if (response.empty())
        return false;
    if (response.size() < 6)
        throw CBaseException(
            ErrorCode::InvalidCommunicationData,
            fmt::format("{} bytes of identity: {}", response.size(), CConversions::to_hex_string(response)));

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
