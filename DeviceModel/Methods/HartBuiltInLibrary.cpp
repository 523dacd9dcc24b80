#include "DeviceModel/Methods/HartBuiltInLibrary.h"

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DeviceModel/Parameters/EnumParameter.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/Clock.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

using Kind = CDataExchangeStatus::Kind;

namespace
{
constexpr CCommandIdentifier moreStatus{48, 0};

constexpr System::Milliseconds repetitionPause(200);

bool IsCommunicationError(const CHARTAnswer& answer)
{
    return answer.status.kind == Kind::CommunicationStatus && answer.status.code != 0;
}

// How often one built-in sends its command.
class CRetries
{
public:
    // False, after a pause, when it is to be sent again.
    bool IsAccepted(const CHARTAnswer& answer,
                    std::initializer_list<std::pair<std::uint8_t, CHARTBuiltInMasks::Mask>> status)
    {
        const auto shares = [&](std::uint8_t CHARTBuiltInMasks::Mask::*mask) {
            return std::ranges::any_of(status, [&](const auto& byte) { return (byte.first & byte.second.*mask) != 0; });
        };
        const bool isToBeSentAgain = shares(&CHARTBuiltInMasks::Mask::retry);
        if (shares(&CHARTBuiltInMasks::Mask::abort) ||
            (isToBeSentAgain && m_retries++ == CHARTBuiltInMasks::maxRetries))
            throw CBuiltInAbortException(answer.GetDescription());
        if (isToBeSentAgain)
            System::Sleep(repetitionPause);
        return !isToBeSentAgain;
    }

private:
    int m_retries = 0;
};
}

CHARTAnswer CHARTBuiltInLibrary::Send(std::int32_t command, std::int32_t transaction)
{
    const std::vector<CPrimitiveParameter*> sent =
        GetEnvironment().hart.GetCommandAssembler({command, transaction}, GetStore()).GetRequestParameters();
    GetReadings().BeginSending(sent);
    bool isSent = false;
    for (CRetries retries;;)
    {
        CExchange exchange{GetStore()};
        CHARTAnswer answer;
        try
        {
            answer = GetEnvironment().hart.ExecuteCommand({command, transaction}, exchange);
        }
        catch (...)
        {
            const std::string reason = CBaseException::FromCurrent().GetErrorMessage();
            if (isSent || exchange.isConnected)
                throw CBuiltInAbortException(reason);
            throw CNotSentException(reason);
        }
        isSent = true;
        const bool isResponse = answer.status.kind == Kind::ResponseCode;
        const CHARTBuiltInMasks::Mask& codeMask = isResponse ? m_masks.responseCode : m_masks.communicationStatus;
        if (retries.IsAccepted(answer, {{answer.status.deviceStatus, m_masks.deviceStatus},
                                        {answer.status.code, codeMask},
                                        {exchange.furtherDeviceStatus, m_masks.xmtrDeviceStatus}}))
        {
            if (!answer.IsRefusal())
                GetReadings().Confirm(sent);
            return answer;
        }
    }
}

CHARTAnswer CHARTBuiltInLibrary::SendChange(std::int32_t command, std::int32_t transaction)
{
    const Changes before = std::exchange(m_changes, Changes::Uncertain);
    try
    {
        CHARTAnswer answer = Send(command, transaction);
        m_changes = answer.IsRefusal() ? before : Changes::Confirmed;
        return answer;
    }
    catch (const CNotSentException&)
    {
        m_changes = before;
        throw;
    }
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
    for (CRetries retries;;)
    {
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
        if (retries.IsAccepted(answer, {{answer.status.deviceStatus, m_masks.xmtrDeviceStatus}}))
            return answer;
    }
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
