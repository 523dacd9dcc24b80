#include "DeviceModel/Services/CommunicationService.h"

#include "DeviceModel/Context/IOperations.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace
{
using Direction = CCommandRoute::Direction;

// The user has been told the reason already.
struct CToldException : CBaseException
{
    using CBaseException::CBaseException;
};

bool IsCurrentTold()
try
{
    throw;
}
catch (const CToldException&)
{
    return true;
}
catch (...)
{
    return false;
}

// Why a value did not come or go, in the user's words.
std::string DescribeReason(const CBaseException& cause)
{
    const std::string message = cause.GetErrorMessage();
    const bool isExplained =
        cause.Code() == ErrorCode::InvalidCommunicationData || cause.Code() == ErrorCode::FdtCommunicationError;
    return isExplained ? message + ": " + cause.GetDescription() : message;
}

// The HART service tells of a refusal, but neither of a damaged answer nor of a response code that is not known.
bool IsTold(const CHARTAnswer& answer)
{
    return answer.IsRefusal() && answer.status.kind == CDataExchangeStatus::Kind::ResponseCode;
}

[[noreturn]] void ThrowFailure(const CHARTAnswer& answer)
{
    if (IsTold(answer))
        throw CToldException(answer.GetDescription());
    throw CBaseException(answer.GetDescription());
}

// A device may hold something else than a number, and have it back. From anywhere else it is refused.
void RefuseNonNumbers(const CCommandAssembler& assembler)
{
    for (const CPrimitiveParameter* const parameter : assembler.GetRequestParameters())
        if (!parameter->IsValueValid() && IsFloatingPoint(parameter->GetDataType()) &&
            !std::isfinite(parameter->GetValueWrapper().GetDouble()))
            throw CBaseException(
                fmt::format("{}: {}", GetShownName(*parameter), GetLanguageText("EDMERROR_INVALID_NUMBER_FORMAT")));
}

std::vector<std::string> DescribeValues(const std::vector<const CPrimitiveParameter*>& parameters)
{
    std::vector<std::string> values;
    for (const CPrimitiveParameter* const parameter : parameters)
        values.push_back(DescribeValue(*parameter));
    return values;
}

void AddLine(std::string& text, const std::string& line)
{
    text += (text.empty() ? "" : "\n") + line;
}

// What a write of the entry carries, as the user knows it. The device does not say which value it refuses: those that
// differ from its own come first.
std::vector<const CPrimitiveParameter*> GetEntries(const CPrimitiveParameter& entry, const CCommandAssembler& assembler,
                                                   const CVirtualMemory& device)
{
    const auto lock = LockValues(device);
    const std::vector<CPrimitiveParameter*> carried = assembler.GetRequestParameters();
    const auto isChanged = [&](const CPrimitiveParameter* parameter) {
        const auto* const now = dynamic_cast<const CPrimitiveParameter*>(device.FindParameter(parameter->GetId()));
        return now && !std::ranges::equal(now->GetRawValue(), parameter->GetRawValue());
    };
    const auto isShown = [&](const CPrimitiveParameter* parameter) {
        // A unit stands beside its value.
        const bool isUnit = std::ranges::count(carried, parameter, &CPrimitiveParameter::GetUnitParameter) > 0;
        return parameter != &entry && parameter->GetId() != assembler.GetIdentifier().indexParameter &&
               parameter->GetDescription().visible && (!isUnit || isChanged(parameter));
    };
    std::vector<const CPrimitiveParameter*> entries{&entry};
    std::ranges::copy_if(carried, std::back_inserter(entries), isShown);
    std::ranges::stable_partition(entries, isChanged);
    return entries;
}

bool IsAllowed(const CPrimitiveParameter& parameter, Direction direction)
{
    const ParameterDescription& description = parameter.GetDescription();
    const Handling only = direction == Direction::Read ? Handling::ReadOnly : Handling::WriteOnly;
    return description.visible && (description.handling == only || description.handling == Handling::ReadWrite);
}
}

void CCommunicationService::ReadParameter(std::uint32_t id, CVirtualMemory& store)
{
    CExchange exchange{store};
    ReadParameter(id, exchange);
}

bool CCommunicationService::ReadParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store,
                                           const Progress& progress)
{
    CExchange exchange{store};
    for (std::size_t i = 0; i < ids.size(); ++i)
    {
        if (exchange.arrived.contains(ids[i]))
            continue;
        ReadParameter(ids[i], exchange);
        if (!progress(i + 1, ids.size()))
            return false;
    }
    return true;
}

void CCommunicationService::ReadParameter(std::uint32_t id, CExchange& exchange)
try
{
    const CPrimitiveParameter& parameter = exchange.store.GetPrimitiveParameter(id);
    if (IsAllowed(parameter, Direction::Read) && m_hart.GetCommandTable().GetRoute(id, Direction::Read))
        Read(id, exchange);
}
catch (...)
{
    Fail(id, exchange.store, "Error reading parameter", "COMMUNICATION_SERVICE_ERROR_READING_PARAM");
}

void CCommunicationService::Read(std::uint32_t id, CExchange& exchange)
{
    const CCommandIdentifier& identifier = m_hart.GetCommandIdentifierForParameter(id, Direction::Read);
    const CCommandAssembler assembler = m_hart.GetCommandAssembler(identifier, exchange.store);
    assembler.ApplyIndexCondition();
    const std::vector<CPrimitiveParameter*> parameters = assembler.GetResponseParameters();
    if (!ExecuteActions(parameters, &CPrimitiveParameter::GetPreReadAction))
        throw CToldException("Error executing action");
    ReadDecidingParameters(assembler, exchange);
    if (!exchange.hasUnits)
        ReadMissingUnits(assembler, exchange);

    exchange.arrived.erase(id);
    exchange.subject = GetShownName(exchange.store.GetPrimitiveParameter(id));
    const CHARTAnswer answer = m_hart.ExecuteCommand(identifier, exchange);
    const bool hasValue = exchange.arrived.contains(id);
    if (!hasValue)
        assembler.InvalidateResponseParameters();
    if (answer.IsRefusal() || (!hasValue && answer.status.code != 0))
        ThrowFailure(answer);
    if (!hasValue)
        throw CBaseException(ErrorCode::InvalidCommunicationData, "The response does not have the value.");
    ExecuteActions(parameters, &CPrimitiveParameter::GetPostReadAction);
}

void CCommunicationService::ReadDecidingParameters(const CCommandAssembler& assembler, CExchange& exchange)
{
    for (const std::uint32_t id : assembler.GetDecidingParameters())
        if (!exchange.arrived.contains(id))
            ReadParameter(id, exchange);
}

// A value means nothing without its unit.
void CCommunicationService::ReadMissingUnits(const CCommandAssembler& assembler, CExchange& exchange)
{
    for (const std::uint32_t unit : assembler.GetMissingUnits())
        if (!exchange.arrived.contains(unit))
            ReadParameter(unit, exchange);
}

void CCommunicationService::WriteParameter(std::uint32_t id, CVirtualMemory& store, Dependents dependents)
{
    while (!ReadCompanions(id, store))
    {
    }
    CExchange exchange{.store = store, .isConnected = true};
    WriteParameter(id, exchange);
    if (dependents == Dependents::ReadAgain)
        ReadDependentParameters(id, store);
}

// What the command carries besides the entry goes to the device as the device has it now: a second master may have
// changed it since it was read.
bool CCommunicationService::ReadCompanions(std::uint32_t id, CVirtualMemory& store)
try
{
    const CCommandIdentifier* const identifier = m_hart.GetCommandTable().GetRoute(id, Direction::Write);
    if (!identifier || !store.IsOnline() || !IsAllowed(store.GetPrimitiveParameter(id), Direction::Write))
        return true;
    const CPrimitiveParameter& entry = store.GetPrimitiveParameter(id);
    std::vector<CPrimitiveParameter*> companions =
        m_hart.GetCommandAssembler(*identifier, store).GetRequestParameters();
    std::erase_if(companions, [&](const CPrimitiveParameter* parameter) {
        return parameter == &entry || parameter->GetId() == identifier->indexParameter;
    });
    CPrimitiveParameter* const unit = entry.GetUnitParameter();
    const auto isUnitOnItsWay = [&] {
        const auto lock = LockValues(store);
        return unit && store.GetEntries().GetUnitOfDevice(unit->GetId()).has_value();
    };
    // Where the command leaves the unit out, the device must have the one in which the entry stands.
    if (unit && std::ranges::count(companions, unit) == 0)
    {
        if (isUnitOnItsWay())
            WriteParameter(unit->GetId(), store, Dependents::ReadAgain);
        companions.push_back(unit);
    }

    const std::string before = entry.GetUnitText();
    // What was not entered by a user is held like an entry meanwhile.
    const bool isEntry = [&] {
        const auto lock = LockValues(store);
        const bool isKept = store.GetEntries().Contains(id);
        if (!isKept)
            store.GetEntries().Request(id, {});
        return isKept;
    }();
    const System::AtEnd end([&] {
        if (isEntry)
            return;
        const auto lock = LockValues(store);
        const CEntries::SharedEntry held = store.GetEntries().Begin(id);
        store.GetEntries().Send(id);
        store.GetEntries().End(id, held);
    });
    CExchange exchange{.store = store, .isConnected = true};
    for (const CPrimitiveParameter* const companion : companions)
        if (!exchange.arrived.contains(companion->GetId()))
            ReadParameter(companion->GetId(), exchange);
    if (entry.GetUnitText() == before)
        return true;
    if (isUnitOnItsWay())
        return false;
    throw CBaseException(Text::Format(GetLanguageText("UNIT_CHANGED_IN_DEVICE"), before, entry.GetUnitText()));
}
catch (...)
{
    InvalidateWritten(id, store);
    Fail(id, store, "Error writing parameter", "ERROR_WRITING_PARAM");
}

bool CCommunicationService::WriteParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store,
                                            const Progress& progress)
{
    for (const std::uint32_t id : ids)
        CheckNumbers(id, store);
    CExchange exchange{.store = store, .isConnected = true};
    for (std::size_t i = 0; i < ids.size(); ++i)
    {
        WriteParameter(ids[i], exchange);
        if (!progress(i + 1, ids.size()))
            return false;
    }
    if (!exchange.adjusted.empty())
        m_context.host.ShowInformation(GetLanguageText("VALUES_ADJUSTED"), exchange.adjusted);
    return true;
}

bool CCommunicationService::ExecuteCommands(std::span<const CCommandIdentifier> commands, CVirtualMemory& store,
                                            const Progress& progress)
{
    CExchange exchange{.store = store, .isConnected = true};
    for (std::size_t i = 0; i < commands.size(); ++i)
    {
        if (const CHARTAnswer answer = m_hart.ExecuteCommand(commands[i], exchange); !answer.IsSuccess())
        {
            if (!IsTold(answer))
                m_context.host.SignalError(answer.GetDescription());
            ThrowFailure(answer);
        }
        if (!progress(i + 1, commands.size()))
            return false;
    }
    return true;
}

void CCommunicationService::WriteParameter(std::uint32_t id, CExchange& exchange)
{
    std::uint32_t entry = id;
    try
    {
        if (IsAllowed(exchange.store.GetPrimitiveParameter(id), Direction::Write))
            Write(id, exchange, entry);
    }
    catch (...)
    {
        if (exchange.store.IsOnline())
            InvalidateWritten(id, exchange.store);
        Fail(entry, exchange.store, "Error writing parameter", "ERROR_WRITING_PARAM");
    }
}

void CCommunicationService::Write(std::uint32_t id, CExchange& exchange, std::uint32_t& entry)
{
    const CCommandIdentifier& identifier = m_hart.GetCommandIdentifierForParameter(id, Direction::Write);
    if (std::ranges::count(exchange.written, identifier) > 0)
        return;
    const CCommandAssembler assembler = m_hart.GetCommandAssembler(identifier, exchange.store);
    assembler.ApplyIndexCondition();
    RefuseNonNumbers(assembler);
    const std::vector<CPrimitiveParameter*> parameters = assembler.GetRequestParameters();
    if (!ExecuteActions(parameters, &CPrimitiveParameter::GetPreWriteAction))
        throw CToldException("Error executing action");

    {
        const auto lock = LockValues(exchange.store);
        exchange.store.GetEntries().Send(id);
    }
    const std::vector<const CPrimitiveParameter*> entries = GetEntries(
        exchange.store.GetPrimitiveParameter(id), assembler, m_context.stores.GetVirtualMemory(CParameters::online));
    const std::vector<std::string> sent = DescribeValues(entries);
    entry = entries.front()->GetId();
    exchange.subject.clear();
    for (std::size_t i = 0; i < entries.size(); ++i)
        AddLine(exchange.subject, GetShownName(*entries[i]) + ": " + sent[i]);

    const CHARTAnswer answer = m_hart.ExecuteCommand(identifier, exchange);
    if (!answer.IsRefusal())
        m_context.host.SetIsModifiedInDevice();
    if (!answer.IsSuccess())
        ThrowFailure(answer);
    exchange.written.push_back(identifier);
    const std::vector<std::string> kept = DescribeValues(entries);
    for (std::size_t i = 0; i < entries.size(); ++i)
        if (kept[i] != sent[i])
            AddLine(exchange.adjusted,
                    Text::Format(GetLanguageText("VALUE_ADJUSTED"), GetShownName(*entries[i]), kept[i], sent[i]));
    ExecuteActions(parameters, &CPrimitiveParameter::GetPostWriteAction);
}

// So that nothing is written when a later value cannot be.
void CCommunicationService::CheckNumbers(std::uint32_t id, CVirtualMemory& store) const
try
{
    const CCommandIdentifier* const identifier = m_hart.GetCommandTable().GetRoute(id, Direction::Write);
    if (identifier && IsAllowed(store.GetPrimitiveParameter(id), Direction::Write))
        RefuseNonNumbers(m_hart.GetCommandAssembler(*identifier, store));
}
catch (...)
{
    Fail(id, store, "Error writing parameter", "ERROR_WRITING_PARAM");
}

// What the device holds is not known: the store has what it was asked to take.
void CCommunicationService::InvalidateWritten(std::uint32_t id, CVirtualMemory& store) const
{
    if (const CCommandIdentifier* const identifier = m_hart.GetCommandTable().GetRoute(id, Direction::Write))
        m_hart.GetCommandAssembler(*identifier, store).InvalidateRequestParameters();
}

void CCommunicationService::ReadDependentParameters(std::uint32_t id, CVirtualMemory& store)
{
    CExchange exchange{.store = store, .hasUnits = true};
    for (const CPrimitiveParameter* const dependent : store.GetPrimitiveParameter(id).GetDependentParameters())
        if (!exchange.arrived.contains(dependent->GetId()))
            ReadParameter(dependent->GetId(), exchange);
}

// Stops at the first method that refuses or fails.
bool CCommunicationService::ExecuteActions(std::span<CPrimitiveParameter* const> parameters, Action action) const
try
{
    return std::ranges::all_of(parameters, [&](const CPrimitiveParameter* parameter) {
        const std::uint32_t method = (parameter->*action)();
        return method == 0 || !m_operations || m_operations->ExecuteAction(method, parameter->GetStore());
    });
}
catch (...)
{
    m_context.GetLogger().Log("Error executing action", CBaseException::FromCurrent());
    return false;
}

void CCommunicationService::Fail(std::uint32_t id, const CVirtualMemory& store, std::string_view logMessage,
                                 std::string_view textKey) const
{
    const CBaseException cause = CBaseException::FromCurrent();
    std::string message = Text::Format(GetLanguageText("COMMUNICATION_SERVICE_PARAM_NOT_EXIST"), id);
    if (const CParameterBase* const parameter = store.FindParameter(id))
        message = Text::Format(GetLanguageText(textKey), GetShownName(*parameter));
    std::string reason = cause.GetErrorMessage();
    if (!cause.GetDescription().empty())
        reason += ": " + cause.GetDescription();
    m_context.GetLogger().Log(LogLevel::Error, logMessage, message);
    m_context.host.SignalError(IsCurrentTold() ? message : message + ' ' + DescribeReason(cause));
    throw CToldException(message, reason);
}
