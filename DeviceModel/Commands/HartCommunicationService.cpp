#include "DeviceModel/Commands/HartCommunicationService.h"

#include "DeviceModel/Commands/HartAccess.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/Clock.h"
#include "Platform/Text/Text.h"
#include "Platform/Xml/Xml.h"

#include <fmt/format.h>

namespace
{
using namespace std::chrono_literals;

constexpr std::uint32_t deviceStatusParameter = 0;
constexpr std::uint8_t moreStatusAvailable = 0x10;
constexpr CCommandIdentifier moreStatus{48, 0};
constexpr std::uint8_t extendedCommand = 31; // carries the commands whose numbers need two bytes

constexpr std::uint8_t busy = 32;
constexpr int maxBusyRetries = 11;
constexpr auto busyPause = 200ms;

bool IsBusy(const CDataExchangeStatus& status)
{
    return status.kind == CDataExchangeStatus::Kind::ResponseCode && status.code == busy;
}
}

// Shows the user interfaces that communication is under way.
class CHARTCommunicationService::CCommunicating
{
public:
    explicit CCommunicating(CHARTCommunicationService& service) : m_service(service)
    {
        service.SetIsCommunicating(true);
    }
    ~CCommunicating() { m_service.SetIsCommunicating(false); }
    CCommunicating(const CCommunicating&) = delete;
    CCommunicating& operator=(const CCommunicating&) = delete;

private:
    CHARTCommunicationService& m_service;
};

CHARTCommunicationService::CHARTCommunicationService(const CCommandTable& table, IHartAccess& access,
                                                     DeviceContext& context)
    : m_table(table), m_access(access), m_context(context), m_optimizer(table, context)
{
}

const CCommandIdentifier& CHARTCommunicationService::GetCommandIdentifierForParameter(
    std::uint32_t parameterId, CCommandRoute::Direction direction) const
{
    if (const CCommandIdentifier* const identifier = m_table.GetRoute(parameterId, direction))
        return *identifier;

    const bool reading = direction == CCommandRoute::Direction::Read;
    m_context.GetLogger().Log(
        LogLevel::Error, fmt::format("No command to {} parameter with ID {}", reading ? "read" : "write", parameterId));
    throw CBaseException(
        GetLanguageText(reading ? "COMMAND_SELECTOR_NO_COMMAND_READ" : "COMMAND_SELECTOR_NO_COMMAND_WRITE"));
}

CCommandAssembler CHARTCommunicationService::GetCommandAssembler(const CCommandIdentifier& identifier) const
{
    return {m_context.services, m_context.stores.GetCurrentVirtualMemory(), m_table, identifier};
}

CDataExchangeStatus CHARTCommunicationService::ExecuteCommand(const CCommandIdentifier& identifier)
{
    const CStoreSelection store(m_context.stores);
    const CCommunicating communicating(*this);
    const CDeviceModelLogger& logger = m_context.GetLogger();

    CDataExchangeStatus status;
    for (int retries = 0;; ++retries)
    {
        Transfer(identifier, 10s, status);
        Analyse(identifier, status);
        if (!IsBusy(status) || retries == maxBusyRetries)
            break;
        logger.Log(
            LogLevel::Warning,
            fmt::format("HART Command {}, Transaction {} failed because the device is busy. Retry to communicate.",
                        identifier.command, identifier.transaction));
        System::Sleep(busyPause);
    }
    if (IsBusy(status))
    {
        const std::string message = DescribeStatus(identifier, status);
        m_context.host.SignalError(message);
        logger.Log(LogLevel::Error, message);
        return status;
    }
    ReadMoreStatus(identifier, status);
    return status;
}

std::vector<std::uint8_t> CHARTCommunicationService::ExecuteCommandRaw(const CCommandIdentifier& identifier,
                                                                       CDataExchangeStatus& status)
{
    const CCommunicating communicating(*this);
    return Transfer(identifier, 5s, status);
}

std::vector<std::uint8_t> CHARTCommunicationService::Transfer(const CCommandIdentifier& identifier,
                                                              std::chrono::milliseconds timeout,
                                                              CDataExchangeStatus& status)
{
    CVirtualMemory& store = m_context.stores.GetCurrentVirtualMemory();
    const CCommandAssembler assembler(m_context.services, store, m_table, identifier);
    std::vector<std::uint8_t> request;
    {
        const std::scoped_lock lock(*this);
        const auto values = LockValues(store); // the index must not change before the request has it
        assembler.ApplyIndexCondition();
        request = assembler.GetRequestData();
    }
    try
    {
        const std::vector<std::uint8_t> response = Exchange(assembler, identifier.command, request, timeout, status);

        const std::scoped_lock lock(*this);
        {
            const auto values = LockValues(store);
            store.SetParameterValue(deviceStatusParameter, {&status.deviceStatus, 1});
        }
        if (IsSuccess(identifier, status) && !response.empty())
            m_optimizer.SetArrived(assembler.SetResponseData(response));
        return response;
    }
    catch (...)
    {
        LogCurrentException();
        m_optimizer.Reset();
        {
            const auto values = LockValues(store);
            assembler.InvalidateResponseParameters();
            store.RunAllUpdaters();
        }
        m_context.host.SignalError(GetLanguageText("COMMUNICATION_SERVICE_ERROR_COMM_SYNC"));
        throw;
    }
}

std::vector<std::uint8_t> CHARTCommunicationService::Exchange(const CCommandAssembler& assembler, std::int32_t command,
                                                              std::span<const std::uint8_t> request,
                                                              std::chrono::milliseconds timeout,
                                                              CDataExchangeStatus& status)
{
    if (command < 0 || command > 0xFFFF)
        throw CBaseException(ErrorCode::InvalidArgument, fmt::format("There is no HART command {}", command));

    const bool isExtended = command > 0xFF;
    const std::string prefix = isExtended ? fmt::format("{:04X}", command) : std::string();
    const std::string data = prefix + CConversions::to_hex_string(request);
    const CDeviceModelLogger& logger = m_context.GetLogger();
    logger.Log(LogLevel::Trace, fmt::format("Command execution started with Command number: {}", command));
    logger.Log(LogLevel::Trace, data.empty() ? "No data sent to the device" : "Raw Data Sent to the device",
               assembler.GetLogText(data));

    const CAutoHARTAccessRelease channel(m_access, timeout);
    if (!m_access.IsConnected())
        m_access.Connect();
    status = {};
    std::string answer =
        m_access.DataExchange(isExtended ? extendedCommand : static_cast<std::uint8_t>(command), data, status);

    logger.Log(
        LogLevel::Trace, "Raw data received from device",
        fmt::format("{} {}, Device Status: {}, {}",
                    status.kind == CDataExchangeStatus::Kind::ResponseCode ? "Response Code:" : "Communication Status:",
                    status.code, status.deviceStatus, assembler.GetLogText(answer)));

    // The answer to an extended command repeats its number.
    if (isExtended && !answer.empty())
    {
        if (!answer.starts_with(prefix))
        {
            throw CBaseException(ErrorCode::InvalidCommunicationData,
                                 "Mismatch of request and response command number.");
        }
        answer.erase(0, prefix.size());
    }
    return CConversions::to_byte_array(answer);
}

const CHARTResponseCode* CHARTCommunicationService::FindResponseCode(const CCommandIdentifier& identifier,
                                                                     const CDataExchangeStatus& status) const
{
    const CHARTCommand* const command = m_table.GetCommand(identifier.command);
    return command ? command->GetResponseCode(status.code) : nullptr;
}

bool CHARTCommunicationService::IsSuccess(const CCommandIdentifier& identifier, const CDataExchangeStatus& status) const
{
    if (status.code == 0)
        return true;
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
        return false;
    const CHARTResponseCode* const meaning = FindResponseCode(identifier, status);
    return meaning && !meaning->IsError();
}

std::string CHARTCommunicationService::DescribeStatus(const CCommandIdentifier& identifier,
                                                      const CDataExchangeStatus& status) const
{
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
        return fmt::format("{} ({})", GetLanguageText("DEVICE_COMMUNICATION_ERROR"), status.code);
    if (IsBusy(status))
    {
        return Text::Format(GetLanguageText("COMMUNICATION_HART_RETRIES_EXCEEDED"), identifier.command,
                            identifier.transaction);
    }
    const CHARTResponseCode* const meaning = FindResponseCode(identifier, status);
    return Text::Format(GetLanguageText("HART_COMMUNICATION_SERVICE_RESPONSE_CODE_MESSAGE"), identifier.command,
                        identifier.transaction, status.code,
                        GetLanguageText(meaning ? meaning->descriptionKey : "RES_UNDEF"));
}

// Tells the user what the device answered. Never fails the command.
void CHARTCommunicationService::Analyse(const CCommandIdentifier& identifier, const CDataExchangeStatus& status)
try
{
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
    {
        if (status.code != 0)
            m_context.host.NotifyAll(Notification::CommunicationStatus, fmt::to_string(status.code));
        return;
    }
    if (m_suppressResponseCodes)
        return;

    const CHARTResponseCode* const meaning = FindResponseCode(identifier, status);
    const Xml::Node information = Xml::Document::Create().AppendElement("ResponseCodeInfo");
    information.SetAttribute("commandNumber", fmt::to_string(identifier.command))
        .SetAttribute("commandTransaction", fmt::to_string(identifier.transaction))
        .SetAttribute("responseCode", fmt::to_string(status.code))
        .SetAttribute("responseCodeType", meaning ? fmt::to_string(static_cast<int>(meaning->type)) : std::string())
        .SetAttribute("responseCodeDescription", meaning ? GetLanguageText(meaning->descriptionKey) : std::string())
        .SetAttribute("responseCodeHelp", "");
    m_context.host.NotifyAll(Notification::ResponseCode, information.ToXml());

    const CDeviceModelLogger& logger = m_context.GetLogger();
    if (!meaning)
    {
        logger.Log(LogLevel::Warning, "Unknown response code received",
                   fmt::format("No response code defined for Command {} Transaction {}. Command response was: {}",
                               identifier.command, identifier.transaction, status.code));
    }
    else if (status.code != 0)
    {
        const std::string message = DescribeStatus(identifier, status);
        if (meaning->IsError() && !IsBusy(status))
            m_context.host.ShowError(GetLanguageText("RESPONSE_CODE"), message);
        logger.Log(LogLevel::Trace, message);
    }
}
catch (...)
{
    LogCurrentException();
}

void CHARTCommunicationService::ReadMoreStatus(const CCommandIdentifier& identifier, const CDataExchangeStatus& status)
try
{
    const bool isAvailable = (status.deviceStatus & moreStatusAvailable) != 0;
    if (!isAvailable || !m_autoReadMoreStatus || identifier.command == moreStatus.command)
        return;
    const bool isNeeded =
        std::ranges::any_of(GetCommandAssembler(moreStatus).GetResponseParameters(),
                            [&](const CPrimitiveParameter* part) { return !m_optimizer.IsCurrent(part->GetId()); });
    if (isNeeded)
        ExecuteCommand(moreStatus);
}
catch (...)
{
    LogCurrentException();
}

void CHARTCommunicationService::SetIsCommunicating(bool communicating)
{
    if (m_communicating.exchange(communicating) != communicating)
        m_context.host.NotifyAll(Notification::DtmInformation,
                                 fmt::format("<DTMInfo isCommunicating='{}' />", communicating ? 1 : 0));
}

CCommandIdentifier ParseCommandIdentifier(std::string_view xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
    const auto read = [&](std::string_view name) {
        return CConversions::to_unsigned_char(
            CXMLUtilities::GetAttributeValue(document, "//CommandIdentifier", name, Presence::Required));
    };
    return {.command = read("commandNumber"), .transaction = read("commandTransaction")};
}
