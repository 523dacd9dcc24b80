#include "DeviceModel/Commands/HartAnswer.h"

#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
constexpr std::uint8_t busy = 32;
constexpr std::uint8_t delayedResponseInitiated = 33;
constexpr std::uint8_t delayedResponseRunning = 34;

struct Meaning
{
    std::uint8_t code;
    std::string_view key;
};

// What a response code says in every command that does not list it.
constexpr Meaning commonMeanings[] = {
    {2, "invalid_selection"},           {3, "passed_parameter_too_large"},  {4, "passed_parameter_too_small"},
    {5, "too_few_data_bytes_recieved"}, {6, "xmtr_specific_command_error"}, {7, "in_write_protect_mode"},
    {16, "access_restricted"},          {64, "Command_not_implemented"},
};
}

bool CHARTAnswer::IsBusy() const
{
    return status.kind == CDataExchangeStatus::Kind::ResponseCode && status.code == busy;
}

bool CHARTAnswer::IsDelayed() const
{
    return status.kind == CDataExchangeStatus::Kind::ResponseCode &&
           (status.code == delayedResponseInitiated || status.code == delayedResponseRunning);
}

bool CHARTAnswer::IsSuccess() const
{
    return status.code == 0 || (!IsRefusal() && meaning);
}

bool CHARTAnswer::IsRefusal() const
{
    if (status.code == 0)
        return false;
    return status.kind == CDataExchangeStatus::Kind::CommunicationStatus || IsBusy() || (meaning && meaning->IsError());
}

std::string_view CHARTAnswer::GetMeaningKey() const
{
    if (meaning)
        return meaning->descriptionKey;
    const auto found = std::ranges::find(commonMeanings, status.code, &Meaning::code);
    return found == std::end(commonMeanings) ? "RES_UNDEF" : found->key;
}

std::string CHARTAnswer::GetDescription() const
{
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
        return Text::Format(GetLanguageText("DEVICE_COMMUNICATION_ERROR"), status.code);
    if (IsBusy())
        return Text::Format(GetLanguageText("COMMUNICATION_HART_RETRIES_EXCEEDED"), command.command,
                            command.transaction);
    return Text::Format(GetLanguageText("HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE"),
                        GetLanguageText(GetMeaningKey()), command.command, command.transaction, status.code);
}
