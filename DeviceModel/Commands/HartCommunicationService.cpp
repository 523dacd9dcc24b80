#include "DeviceModel/Commands/HartCommunicationService.h"

#include "DeviceModel/Commands/HartAccess.h"
#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/AtEnd.h"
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

constexpr auto patience = 200ms;
constexpr int longestBusy = 11; // pauses
// Of a command that the device has begun with, or that waits for another one's end.
constexpr int longestDelay = 300;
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
                                                     CHARTIdentificationService& identification, DeviceContext& context)
    : m_table(table), m_access(access), m_identification(identification), m_context(context)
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

CCommandAssembler CHARTCommunicationService::GetCommandAssembler(const CCommandIdentifier& identifier,
                                                                 CVirtualMemory& store) const
{
    return {m_context.services, store, m_table, identifier};
}

CHARTRequest CHARTCommunicationService::MakeRequest(const CCommandIdentifier& identifier, CVirtualMemory& store)
{
    const CCommandAssembler assembler = GetCommandAssembler(identifier, store);
    const std::scoped_lock lock(*this);
    const auto values = LockValues(store); // the index must not change before the request has it
    assembler.ApplyIndexCondition();
    return {assembler, assembler.GetRequestData()};
}

CHARTAnswer CHARTCommunicationService::ExecuteCommand(const CHARTRequest& request, CExchange& exchange)
{
    exchange.outcome = Outcome::NotDone;
    if (exchange.stop.stop_requested())
        throw CBaseException(ErrorCode::RequestDenied);

    const CCommunicating communicating(*this);
    CHARTAnswer answer = Transfer(request, exchange, [&] { return AskUntilEnded(request, exchange); });
    if (!answer.IsPending())
        ReadMoreStatus(answer, exchange);
    else if (exchange.outcome == Outcome::NotDone && !exchange.stop.stop_requested())
        m_context.host.SignalError(answer.GetDescription());
    return answer;
}

CHARTAnswer CHARTCommunicationService::ExecuteCommandRaw(const CCommandIdentifier& identifier, CExchange& exchange)
{
    const CHARTRequest request = MakeRequest(identifier, exchange.store);
    const CCommunicating communicating(*this);
    return Transfer(request, exchange, [&] { return Ask(request, 5s, exchange); });
}

// Asks, and takes the answer's values.
template <class Asking>
CHARTAnswer CHARTCommunicationService::Transfer(const CHARTRequest& request, CExchange& exchange, Asking ask)
try
{
    CHARTAnswer answer = ask();
    TakeResponse(request, answer, exchange);
    return answer;
}
catch (...)
{
    OnFailure(request, exchange);
    throw;
}

CHARTAnswer CHARTCommunicationService::AskUntilEnded(const CHARTRequest& request, CExchange& exchange)
{
    CHARTAnswer answer;
    for (int pauses = 0;; ++pauses)
    {
        const bool wasBegun = answer.HasBegun();
        answer = Ask(request, 10s, exchange);
        answer.wasBegun = wasBegun;
        exchange.outcome = answer.GetOutcome();
        Analyse(answer, exchange);
        if (!answer.IsPending())
        {
            if (pauses > 0)
                m_context.GetLogger().Log(
                    LogLevel::Warning,
                    fmt::format("HART Command {}, Transaction {}: Retry of communication successful.",
                                answer.command.command, answer.command.transaction));
            return answer;
        }
        if (pauses == (answer.IsDelayed() ? longestDelay : longestBusy) || !System::Sleep(patience, exchange.stop))
            return answer;
    }
}

CHARTAnswer CHARTCommunicationService::Ask(const CHARTRequest& request, std::chrono::milliseconds timeout,
                                           CExchange& exchange)
{
    const CCommandAssembler& assembler = request.assembler;
    const CCommandIdentifier& identifier = assembler.GetIdentifier();
    const std::int32_t command = identifier.command;
    if (command < 0 || command > 0xFFFF)
        throw CBaseException(ErrorCode::InvalidArgument, fmt::format("There is no HART command {}", command));

    // An extended command's number goes before the data, and comes back before the answer's.
    const bool isExtended = command > 0xFF;
    std::vector<std::uint8_t> prefix;
    if (isExtended)
        prefix = {static_cast<std::uint8_t>(command >> 8), static_cast<std::uint8_t>(command)};
    std::vector<std::uint8_t> data = prefix;
    data.insert(data.end(), request.bytes.begin(), request.bytes.end());

    const CDeviceModelLogger& logger = m_context.GetLogger();
    logger.Log(LogLevel::Trace, fmt::format("Command execution started with Command number: {}, Transaction number: {}",
                                            command, identifier.transaction));
    logger.Log(LogLevel::Trace, data.empty() ? "No data sent to the device" : "Raw Data Sent to the device",
               assembler.GetLogText(CConversions::to_hex_string(data)));

    const CAutoHARTAccessRelease channel(m_access, timeout);
    if (!m_access.IsConnected())
    {
        if (exchange.isConnected)
            throw CBaseException(ErrorCode::NoConnection);
        if (!m_identification.IsSameDeviceConnected())
            throw CBaseException(m_identification.GetErrorMessage());
    }
    exchange.isConnected = true;
    exchange.outcome = Outcome::Uncertain; // until there is an answer
    CHARTAnswer answer = m_access.DataExchange(isExtended ? extendedCommand : static_cast<std::uint8_t>(command), data);
    const CDataExchangeStatus& status = answer.status;
    answer.command = identifier;
    if (status.kind == CDataExchangeStatus::Kind::ResponseCode)
        answer.meaning = GetMeaning(m_table, identifier, status.code);

    logger.Log(
        LogLevel::Trace, "Raw data received from device",
        fmt::format("{} {}, Device Status: {}, {}",
                    status.kind == CDataExchangeStatus::Kind::ResponseCode ? "Response Code:" : "Communication Status:",
                    status.code, status.deviceStatus, assembler.GetLogText(CConversions::to_hex_string(answer.bytes))));

    if (isExtended && !answer.bytes.empty())
    {
        if (answer.bytes.size() < prefix.size() || !std::equal(prefix.begin(), prefix.end(), answer.bytes.begin()))
        {
            throw CBaseException(ErrorCode::InvalidCommunicationData,
                                 "Mismatch of request and response command number.");
        }
        answer.bytes.erase(answer.bytes.begin(), answer.bytes.begin() + 2);
    }
    return answer;
}

void CHARTCommunicationService::TakeResponse(const CHARTRequest& request, const CHARTAnswer& answer,
                                             CExchange& exchange)
{
    CVirtualMemory& store = exchange.store;
    const std::scoped_lock lock(*this);
    const auto values = LockValues(store);
    store.SetParameterValue(deviceStatusParameter, {&answer.status.deviceStatus, 1});
    if (answer.GetOutcome() == Outcome::NotDone || answer.IsPending() || answer.bytes.empty())
        return;
    const std::vector<std::uint32_t> received = request.assembler.SetResponseData(answer.bytes);
    exchange.arrived.insert(received.begin(), received.end());
}

// After an exchange that has brought no answer, or a damaged one.
void CHARTCommunicationService::OnFailure(const CHARTRequest& request, const CExchange& exchange)
{
    LogCurrentException();
    {
        const auto values = LockValues(exchange.store);
        request.assembler.InvalidateResponseParameters();
        exchange.store.RunAllUpdaters();
    }
    // Who stops need not hear that the communication was interrupted.
    if (exchange.stop.stop_requested())
        return;
    const CBaseException cause = CBaseException::FromCurrent();
    if (m_identification.IsOtherDeviceConnected())
        m_context.host.SignalError(m_identification.GetErrorMessage());
    else if (cause.Code() == ErrorCode::InvalidCommunicationData)
        m_context.host.SignalError(cause.GetErrorMessage());
    else
        m_context.host.SignalError(GetLanguageText("COMMUNICATION_SERVICE_ERROR_COMM_SYNC"));
}

// Tells the user what the device answered. Never fails the command.
void CHARTCommunicationService::Analyse(const CHARTAnswer& answer, const CExchange& exchange)
try
{
    const std::uint8_t code = answer.status.code;
    if (answer.status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
    {
        if (code != 0)
            m_context.host.NotifyAll(Fdt::Notification::CommunicationStatus, fmt::to_string(code));
        return;
    }
    if (m_suppressResponseCodes)
        return;

    const std::optional<CHARTResponseCode>& meaning = answer.meaning;
    const Xml::Node information = Xml::Document::Create().AppendElement("ResponseCodeInfo");
    information.SetAttribute("commandNumber", fmt::to_string(answer.command.command))
        .SetAttribute("commandTransaction", fmt::to_string(answer.command.transaction))
        .SetAttribute("responseCode", fmt::to_string(code))
        .SetAttribute("responseCodeType", meaning ? fmt::to_string(static_cast<int>(meaning->type)) : std::string())
        .SetAttribute("responseCodeDescription", meaning ? GetLanguageText(meaning->descriptionKey) : std::string())
        .SetAttribute("responseCodeHelp", "");
    m_context.host.NotifyAll(Fdt::Notification::ResponseCode, information.ToXml());

    const CDeviceModelLogger& logger = m_context.GetLogger();
    // What comes of it shows after the last try.
    if (answer.IsPending())
        return logger.Log(
            LogLevel::Warning,
            fmt::format("HART Command {}, Transaction {} failed because the device is busy. Retry to communicate.",
                        answer.command.command, answer.command.transaction));
    if (!meaning)
    {
        logger.Log(LogLevel::Warning, "Unknown response code received",
                   fmt::format("No response code defined for Command {} Transaction {}. Command response was: {}",
                               answer.command.command, answer.command.transaction, code));
    }
    else if (code != 0)
    {
        const std::string message = answer.GetDescription();
        if (meaning->IsError())
            m_context.host.ShowError(GetLanguageText("RESPONSE_CODE"),
                                     exchange.subject.empty() ? message : message + '\n' + exchange.subject);
        logger.Log(meaning->IsError() ? LogLevel::Warning : LogLevel::Trace, message);
    }
}
catch (...)
{
    LogCurrentException();
}

void CHARTCommunicationService::ReadMoreStatus(const CHARTAnswer& answer, CExchange& exchange)
try
{
    if (answer.command.command == moreStatus.command)
        exchange.hasMoreStatus = true;
    const bool isAvailable = (answer.status.deviceStatus & moreStatusAvailable) != 0;
    if (!isAvailable || exchange.stop.stop_requested() || !m_autoReadMoreStatus || exchange.hasMoreStatus ||
        !m_table.GetCommand(moreStatus.command))
        return;
    const System::AtEnd keep([&, outcome = exchange.outcome] { exchange.outcome = outcome; });
    exchange.hasMoreStatus = true;
    exchange.subject.clear();
    exchange.furtherDeviceStatus = ExecuteCommand(moreStatus, exchange).status.deviceStatus;
}
catch (...)
{
    LogCurrentException();
}

void CHARTCommunicationService::SetIsCommunicating(bool communicating)
{
    if (m_communicating.exchange(communicating) != communicating)
        m_context.host.NotifyAll(Fdt::Notification::DtmInformation,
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
