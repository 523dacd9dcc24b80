/*
 * Sends the commands of a method and judges each answer by its status bytes: it is returned, the
 * command goes out again, or the method ends with an exception. The three public ways to send
 * differ only in the effect that they pass to Execute, whose Note keeps what has become of the
 * changes for the texts shown later. DisplayResponseStatus keeps the text that SetFailed takes as
 * the reason, so that page has to come first.
 */
#include "DeviceModel/Methods/HartBuiltInLibrary.h"

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/Clock.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <bit>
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
    using Status = std::pair<std::uint8_t, CHARTBuiltInMasks::Mask>;

    // False, after a pause, when it is to be sent again.
    bool IsAccepted(const CHARTAnswer& answer, std::initializer_list<Status> status)
    {
        const auto shares = [&](std::uint8_t CHARTBuiltInMasks::Mask::*mask) {
            return std::ranges::any_of(status,
                                       [&](const Status& byte) { return (byte.first & byte.second.*mask) != 0; });
        };
        const bool isToBeSentAgain = shares(&CHARTBuiltInMasks::Mask::retry);
        // Abort outranks retry: with both masks at 255 a communication error ends the method at
        // once. With retry alone the counter reads 0, 1 and 2 for three repetitions; the fourth
        // answer that asks for one finds 3 and throws.
        if (shares(&CHARTBuiltInMasks::Mask::abort) ||
            (isToBeSentAgain && m_retries++ == CHARTBuiltInMasks::maxRetries))
            // What was done can only be followed by the report of a malfunction.
            throw CBuiltInAbortException(answer.IsDone() ? GetLanguageText("METHOD_DEVICE_MALFUNCTION")
                                                         : answer.GetDescription());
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
    return Execute({command, transaction}, Effect::None);
}

CHARTAnswer CHARTBuiltInLibrary::SendChange(std::int32_t command, std::int32_t transaction)
{
    return Execute({command, transaction}, Effect::Change);
}

CHARTAnswer CHARTBuiltInLibrary::SendConfiguration(std::int32_t command, std::int32_t transaction)
{
    return Execute({command, transaction}, Effect::Configuration);
}

CHARTAnswer CHARTBuiltInLibrary::Execute(const CCommandIdentifier& command, Effect effect)
{
    CHARTCommunicationService& hart = GetEnvironment().hart;
    const std::vector<CPrimitiveParameter*> sent = hart.GetCommandAssembler(command, GetStore()).GetRequestParameters();
    GetReadings().BeginSending(sent);
    // Made once, inside the try below, and used for every repetition; a failure to make it ends
    // the method with its reason, like a failed exchange.
    std::optional<CHARTRequest> request;
    for (CRetries retries;;)
    {
        // New for each attempt, so that the outcome and the further device status never come from
        // an earlier one.
        CExchange exchange{.store = GetStore(), .stop = GetStop()};
        CHARTAnswer answer;
        std::string failure;
        try
        {
            if (!request)
                request.emplace(hart.MakeRequest(command, GetStore()));
            answer = hart.ExecuteCommand(*request, exchange);
            // The store would still have what stood there before.
            if (answer.IsDone() && answer.bytes.empty() && !request->assembler.IsResponseEcho())
                failure = answer.status.code != 0
                              ? answer.GetDescription()
                              : CBaseException(ErrorCode::InvalidCommunicationData).GetErrorMessage();
        }
        catch (...)
        {
            // Nothing is thrown yet: the outcome of this attempt has to be noted first.
            failure = CBaseException::FromCurrent().GetErrorMessage();
        }
        Note(exchange.outcome, effect);
        // A stop turns a failure or a pending answer into a cancel; any other answer is still
        // judged below.
        if (GetStop().stop_requested() && (!failure.empty() || answer.IsPending()))
            throw cancel_exception();
        if (!failure.empty())
            throw CBuiltInAbortException(failure);
        if (answer.IsDone())
        {
            GetReadings().Confirm(sent);
            m_refused.erase(command.command);
        }

        // The same number means different things for each kind, so each has its mask. By default
        // response code 16 aborts, as it shares a bit with 80 (64 + 16), while 8 shares none and
        // passes.
        CHARTBuiltInMasks::Mask codeMask =
            answer.status.kind == Kind::ResponseCode ? m_masks.responseCode : m_masks.communicationStatus;
        // What the device has carried out is not ended by its code; the retry bits and the device
        // status still count.
        if (answer.IsDone())
            codeMask.abort = 0;
        if (retries.IsAccepted(answer, {{answer.status.deviceStatus, m_masks.deviceStatus},
                                        {answer.status.code, codeMask},
                                        {exchange.furtherDeviceStatus, m_masks.xmtrDeviceStatus}}))
            return answer;
    }
}

void CHARTBuiltInLibrary::Note(Outcome outcome, Effect effect)
{
    m_outcome = outcome;
    if (outcome == Outcome::NotDone || effect == Effect::None)
        return;
    // A change that was not done has returned above, so it cannot hide an earlier one that was:
    // Done followed by NotDone stays Done.
    m_changes = outcome;
    if (effect == Effect::Configuration)
        GetEnvironment().context.host.SetIsModifiedInDevice();
    // Who cancels gets no page any more that says it.
    if (outcome == Outcome::Uncertain && GetStop().stop_requested())
        SignalError("METHOD_CHANGES_UNCERTAIN");
}

std::string CHARTBuiltInLibrary::GetChangesText() const
{
    switch (m_changes)
    {
    case Outcome::Done:
        return GetLanguageText("METHOD_CHANGES_CONFIRMED");
    case Outcome::Uncertain:
        return GetLanguageText("METHOD_CHANGES_UNCERTAIN");
    case Outcome::NotDone:
        break;
    }
    return GetLanguageText("METHOD_CHANGES_NONE");
}

// A failed exchange gives nothing, but a status that the masks refuse still throws
// CBuiltInAbortException, because IsAccepted stands outside the try.
std::optional<CHARTAnswer> CHARTBuiltInLibrary::GetMoreStatus()
{
    if (!GetEnvironment().identification.IsSameDeviceConnected())
        return {};
    for (CRetries retries;;)
    {
        CHARTAnswer answer;
        try
        {
            CExchange exchange{.store = GetStore()};
            answer = GetEnvironment().hart.ExecuteCommandRaw(moreStatus, exchange);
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
    if (!answer.IsDone())
        m_refused.insert(answer.command.command);
    // The method may end with this page.
    const bool isUncertain = m_outcome == Outcome::Uncertain && m_changes == Outcome::Uncertain;
    // The kept status stays without the remark on the changes, so that SetFailed takes over the
    // device's reason alone.
    ShowStatus(isUncertain ? m_lastStatus + "\n" + GetChangesText() : m_lastStatus);
}

void CHARTBuiltInLibrary::DisplayXmtrStatus(std::uint32_t parameterId, std::uint32_t mask)
{
    std::string text;
    const auto& bits = dynamic_cast<const CBitEnumParameter&>(GetStore().GetPrimitiveParameter(parameterId));
    // Takes the set bits from the lowest up, as each step clears the lowest: a mask of 10 gives
    // bit 1, leaves 8, then gives bit 3 and leaves 0.
    for (; mask != 0; mask &= mask - 1)
    {
        const int number = std::countr_zero(mask);
        const std::uint32_t bit = 1U << number;
        text += bits.IsPossibleValue(bit) ? GetLanguageText(bits.GetValueDescription(bit))
                                          : Text::Format(GetLanguageText("STATUS_BIT"), GetShownName(bits), number);
        text += "\r\n";
    }
    ShowStatus(text);
}

void CHARTBuiltInLibrary::AddAbortMethod(std::uint32_t id)
{
    // An id added twice stands twice in the list, and RemoveAbortMethod takes out only the first.
    // An unknown one leaves the list as it was.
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

void CHARTBuiltInLibrary::SetFailed()
{
    m_hasFailed = true;
    // A copy, so that statuses shown later do not change the reason; empty when none has been
    // shown yet.
    m_failure = m_lastStatus;
}

void CHARTBuiltInLibrary::Abort() const
{
    throw method_abort_exception();
}
