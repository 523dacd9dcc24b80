#include "DeviceModel/Methods/HartBuiltInLibrary.h"

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DeviceModel/Parameters/EnumParameter.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/Clock.h"

#include <algorithm>
#include <utility>

using Kind = CDataExchangeStatus::Kind;

namespace
{
constexpr CCommandIdentifier moreStatus{48, 0};

constexpr std::uint8_t delayedResponseInitiated = 33;
constexpr std::uint8_t delayedResponseRunning = 34;
constexpr System::Milliseconds delayedResponsePause(200);
constexpr int longestDelayedResponse = 300; // pauses

bool IsCommunicationError(const CHARTAnswer& answer)
{
    return answer.status.kind == Kind::CommunicationStatus && answer.status.code != 0;
}

bool IsDelayed(const CHARTAnswer& answer)
{
    return answer.status.kind == Kind::ResponseCode &&
           (answer.status.code == delayedResponseInitiated || answer.status.code == delayedResponseRunning);
}
}

CHARTAnswer CHARTBuiltInLibrary::Send(std::int32_t command)
{
    CExchange exchange{GetStore()};
    CHARTAnswer answer;
    try
    {
        answer = GetEnvironment().hart.ExecuteCommand({command, 0}, exchange);
        for (int pauses = 0; IsDelayed(answer) && pauses < longestDelayedResponse; ++pauses)
        {
            // The same command again fetches the response.
            System::Sleep(delayedResponsePause);
            answer = GetEnvironment().hart.ExecuteCommand({command, 0}, exchange);
        }
    }
    catch (...)
    {
        throw CBuiltInAbortException(CBaseException::FromCurrent().GetErrorMessage());
    }
    const auto& [deviceStatus, kind, code] = answer.status;
    const bool isMasked = (kind == Kind::ResponseCode && (code & m_masks.responseCodeAbortMask) != 0) ||
                          (deviceStatus & m_masks.deviceStatusAbortMask) != 0 ||
                          (exchange.furtherDeviceStatus & m_masks.xmtrDeviceStatusAbortMask) != 0;
    if (IsCommunicationError(answer) || isMasked)
        throw CBuiltInAbortException(answer.GetDescription());
    return answer;
}

CHARTAnswer CHARTBuiltInLibrary::SendChange(std::int32_t command)
{
    const Changes before = std::exchange(m_changes, Changes::Uncertain);
    CHARTAnswer answer = Send(command);
    m_changes = answer.IsRefusal() ? before : Changes::Confirmed;
    return answer;
}

std::string CHARTBuiltInLibrary::GetChangesText() const
{
    switch (m_changes)
    {
    case Changes::Confirmed:
        return GetLanguageText("METHOD_CHANGES_CONFIRMED");
    case Changes::Uncertain:
        return GetLanguageText("METHOD_CHANGES_UNCERTAIN");
    case Changes::None:
        break;
    }
    return GetLanguageText("METHOD_CHANGES_NONE");
}

std::optional<CHARTAnswer> CHARTBuiltInLibrary::GetMoreStatus()
{
    if (!GetEnvironment().identification.IsSameDeviceConnected())
        return {};
    CHARTAnswer answer;
    try
    {
        answer = GetEnvironment().hart.ExecuteCommandRaw(moreStatus, GetStore());
    }
    catch (...)
    {
        LogCurrentException();
        return {};
    }
    if (IsCommunicationError(answer))
        return {};
    if ((answer.status.deviceStatus & m_masks.xmtrDeviceStatusAbortMask) != 0)
        throw CBuiltInAbortException(answer.GetDescription());
    return answer;
}

void CHARTBuiltInLibrary::DisplayResponseStatus(const CHARTAnswer& answer)
{
    m_lastStatus = GetLanguageText("DISPLAY_RESPONSE_STATUS") + ": " + GetLanguageText(answer.GetMeaningKey());
    ShowStatus(m_lastStatus);
}

void CHARTBuiltInLibrary::DisplayXmtrStatus(std::uint32_t parameterId, std::uint32_t mask)
{
    std::string text;
    const auto& bits = dynamic_cast<const CBitEnumParameter&>(GetStore().GetPrimitiveParameter(parameterId));
    for (const EnumEntry& bit : bits.GetPossibleValues())
        if ((bit.value & mask) != 0)
            text += GetLanguageText(bits.GetDescriptionKey(bit)) + "\r\n";
    ShowStatus(text);
}

void CHARTBuiltInLibrary::AddAbortMethod(std::uint32_t id)
{
    if (const MethodDescription* const method = GetEnvironment().GetMethod(id))
        m_abortMethods.push_back(method);
    GetEnvironment().session.SetHasAbortMethods(!m_abortMethods.empty());
}

void CHARTBuiltInLibrary::RemoveAbortMethod(std::uint32_t id)
{
    const auto found = std::ranges::find(m_abortMethods, id, &MethodDescription::id);
    if (found != m_abortMethods.end())
        m_abortMethods.erase(found);
    GetEnvironment().session.SetHasAbortMethods(!m_abortMethods.empty());
}

void CHARTBuiltInLibrary::Abort() const
{
    throw method_abort_exception();
}
