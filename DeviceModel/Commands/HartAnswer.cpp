#include "DeviceModel/Commands/HartAnswer.h"

#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <fmt/format.h>

namespace
{
constexpr std::uint8_t busy = 32;
}

bool CHARTAnswer::IsBusy() const
{
    return status.kind == CDataExchangeStatus::Kind::ResponseCode && status.code == busy;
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

std::string CHARTAnswer::GetDescription() const
{
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
        return Text::Format(GetLanguageText("DEVICE_COMMUNICATION_ERROR"), status.code);
    if (IsBusy())
        return Text::Format(GetLanguageText("COMMUNICATION_HART_RETRIES_EXCEEDED"), command.command,
                            command.transaction);
    return Text::Format(GetLanguageText("HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE"),
                        GetLanguageText(meaning ? meaning->descriptionKey : "RES_UNDEF"), command.command,
                        command.transaction, status.code);
}
