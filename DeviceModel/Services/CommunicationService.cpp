/*
 * Reads and writes parameter values by sending the commands that carry them, with the
 * description's methods run before and after. The steps of a call share one CExchange, which knows
 * what has arrived, which commands were written or have failed, and how the last write ended. A
 * read goes from ReadParameter to Read, which calls ReadParameter again for values the command
 * needs first. A write goes from WriteParameter to Write, with ReadCompanions before it when the
 * store is online and a single value is written. Failures of a parameter are reported by Fail.
 */
#include "DeviceModel/Services/CommunicationService.h"

#include "DeviceModel/Context/IOperations.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/Sending.h"
#include "DeviceModel/Services/ValueText.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>

namespace
{
using Direction = CCommandRoute::Direction;

// The user has been told the reason already.
struct CToldException : CBaseException
{
    using CBaseException::CBaseException;
};

// The command has failed a moment ago, for another of its values.
struct CFailedBeforeException : CToldException
{
    using CToldException::CToldException;
};

// Rethrows the current exception to learn its type, so it may be called only while one is being
// handled; otherwise the program ends.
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

// "Timeout" with "no reply" becomes "Timeout: no reply"; "Timeout." with "no reply" becomes
// "Timeout. no reply".
std::string DescribeWhole(const CBaseException& cause)
{
    std::string text = cause.GetErrorMessage();
    if (!cause.GetDescription().empty())
        text += (text.ends_with('.') ? " " : ": ") + cause.GetDescription();
    return text;
}

// Why a value did not come or go, in the user's words.
std::string DescribeReason(const CBaseException& cause)
{
    const bool isExplained =
        cause.Code() == ErrorCode::InvalidCommunicationData || cause.Code() == ErrorCode::FdtCommunicationError;
    return isExplained ? DescribeWhole(cause) : cause.GetErrorMessage();
}

// The HART service tells of a refusal, but neither of a damaged request nor of what may have been done.
bool IsTold(const CHARTAnswer& answer)
{
    return answer.GetOutcome() == Outcome::NotDone && answer.status.kind == CDataExchangeStatus::Kind::ResponseCode;
}

[[noreturn]] void ThrowFailure(const CHARTAnswer& answer)
{
    // The type decides what Fail tells the frame later: for a told exception it leaves the reason
    // out.
    if (IsTold(answer))
        throw CToldException(answer.GetDescription());
    throw CBaseException(answer.GetDescription());
}

bool IsAllowed(const CPrimitiveParameter& parameter, Direction direction)
{
    const ParameterDescription& description = parameter.GetDescription();
    const Handling only = direction == Direction::Read ? Handling::ReadOnly : Handling::WriteOnly;
    return description.visible && (description.handling == only || description.handling == Handling::ReadWrite);
}

// Does the action for each number below the count. False when it was asked to stop.
template <class Action>
bool ForEach(std::size_t count, const CExchange& exchange, const CCommunicationService::Progress& progress,
             Action action)
try
{
    for (std::size_t i = 0; i < count; ++i)
    {
        // A stop is noticed between elements. An action that stops in the middle throws
        // CStoppedException, which ends in the same false; other exceptions go on to the caller.
        if (exchange.stop.stop_requested())
            return false;
        action(i);
        if (progress)
            progress(i + 1, count);
    }
    return true;
}
catch (const CStoppedException&)
{
    return false;
}

bool IsInDevice(std::uint32_t id, CVirtualMemory& store)
{
    const auto lock = LockValues(store);
    const CEntries::SharedEntry entry = store.GetEntries().FindWaiting(id);
    return entry && entry->carried == CEntries::Carried::Yes;
}

// While it lives, a value that is to be written stands like an entry of the user: what is read before does not replace
// it.
class CHeldValue
{
public:
    // If an entry waits already, m_entry stays null and the destructor leaves that entry alone.
    CHeldValue(std::uint32_t id, CVirtualMemory& store) : m_id(id), m_store(store)
    {
        const auto lock = LockValues(store);
        if (store.GetEntries().IsWaiting(id))
            return;
        store.GetEntries().Request(id, {});
        m_entry = store.GetEntries().Begin(id);
    }
    ~CHeldValue()
    {
        if (!m_entry)
            return;
        const auto lock = LockValues(m_store);
        m_store.GetEntries().End(m_id, m_entry);
    }
    // A copy would end the same entry twice.
    CHeldValue(const CHeldValue&) = delete;
    CHeldValue& operator=(const CHeldValue&) = delete;

private:
    std::uint32_t m_id;
    CVirtualMemory& m_store;
    CEntries::SharedEntry m_entry;
};
}

void CCommunicationService::ReadParameter(std::uint32_t id, CVirtualMemory& store)
{
    CExchange exchange{store};
    ReadParameter(id, exchange);
}

bool CCommunicationService::ReadParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store,
                                           const std::stop_token& stop, const Progress& progress)
{
    CExchange exchange{.store = store, .stop = stop};
    // If the command for the first id also brings the second, the second is found in arrived and
    // costs no command, but still counts as progress.
    return ForEach(ids.size(), exchange, progress, [&](std::size_t i) {
        if (!exchange.arrived.contains(ids[i]))
            ReadParameter(ids[i], exchange);
    });
}

void CCommunicationService::ReadParameter(std::uint32_t id, CExchange& exchange)
try
{
    const CPrimitiveParameter& parameter = exchange.store.GetPrimitiveParameter(id);
    if (IsAllowed(parameter, Direction::Read) && m_hart.GetCommandTable().GetRoute(id, Direction::Read))
        Read(id, exchange);
}
catch (const CFailedBeforeException&)
{
    // Not reported again: the handler below did so when it noted the command as failed.
    throw;
}
catch (...)
{
    // After a stop request any failure counts as the stop: nothing is reported, and the command is
    // not noted as failed.
    if (exchange.stop.stop_requested())
        throw CStoppedException(ErrorCode::RequestDenied);
    // Noted before Fail throws, so that another value of this command fails at once in Read when
    // the same exchange is used.
    if (const CCommandIdentifier* const command = m_hart.GetCommandTable().GetRoute(id, Direction::Read))
        exchange.failed.push_back(*command);
    Fail(id, exchange.store, "Error reading parameter", "COMMUNICATION_SERVICE_ERROR_READING_PARAM");
}

void CCommunicationService::Read(std::uint32_t id, CExchange& exchange)
{
    const CCommandIdentifier& identifier = m_hart.GetCommandIdentifierForParameter(id, Direction::Read);
    if (std::ranges::count(exchange.failed, identifier) > 0)
        throw CFailedBeforeException("The command has failed before.");
    const CCommandAssembler assembler = m_hart.GetCommandAssembler(identifier, exchange.store);
    assembler.ApplyIndexCondition();
    const std::vector<CPrimitiveParameter*> parameters = assembler.GetResponseParameters();
    // A method that refuses keeps the command from being sent.
    if (!ExecuteActions(parameters, &CPrimitiveParameter::GetPreReadAction))
        throw CToldException("Error executing action");
    ReadDecidingParameters(assembler, exchange);
    // ReadDependentParameters sets hasUnits, so dependents are read without asking for their units
    // first.
    if (!exchange.hasUnits)
        ReadMissingUnits(assembler, exchange);

    // The reads above may have brought this value already. It is taken out so that the test below
    // speaks of this command's answer alone.
    exchange.arrived.erase(id);
    exchange.subject = GetShownName(exchange.store.GetPrimitiveParameter(id));
    const CHARTAnswer answer = m_hart.ExecuteCommand(identifier, exchange);
    const bool hasValue = exchange.arrived.contains(id);
    if (!hasValue)
        assembler.InvalidateResponseParameters();
    // A value that has come counts as success even with a status code other than 0. Without it,
    // such a code gives the answer's own description, and code 0 the general message below.
    if (!hasValue && answer.status.code != 0)
        ThrowFailure(answer);
    if (!hasValue)
        throw CBaseException(ErrorCode::InvalidCommunicationData, "The response does not have the value.");
    // The result is not used: the value has been read, whatever the methods say.
    ExecuteActions(parameters, &CPrimitiveParameter::GetPostReadAction);
}

void CCommunicationService::ReadDecidingParameters(const CCommandAssembler& assembler, CExchange& exchange)
{
    // Looked up anew for each id, since reading one may bring the next.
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

void CCommunicationService::WriteParameter(std::uint32_t id, CVirtualMemory& store, Dependents dependents,
                                           const std::stop_token& stop)
{
    CExchange exchange{.store = store, .stop = stop, .isConnected = true};
    WriteParameter(id, exchange, store.IsOnline() ? Companions::ReadFirst : Companions::AsTheyAre);
    // Not reached when the write throws. The dependents get an exchange of their own, so what
    // arrived during the write does not keep them from being read.
    if (dependents == Dependents::ReadAgain)
        ReadDependentParameters(id, store, stop);
}

bool CCommunicationService::WriteParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store,
                                            const std::stop_token& stop, const Progress& progress)
{
    for (const std::uint32_t id : ids)
        CheckNumbers(id, store);
    // Shared by the whole list: written lets a later value of a command already sent be passed
    // over, and adjusted gathers the texts for one message at the end.
    CExchange exchange{.store = store, .stop = stop, .isConnected = true};
    const bool isComplete = ForEach(ids.size(), exchange, progress,
                                    [&](std::size_t i) { WriteParameter(ids[i], exchange, Companions::AsTheyAre); });
    if (isComplete && !exchange.adjusted.empty())
        m_context.host.ShowInformation(GetLanguageText("VALUES_ADJUSTED"), exchange.adjusted);
    return isComplete;
}

bool CCommunicationService::ExecuteCommands(std::span<const CCommandIdentifier> commands, CVirtualMemory& store,
                                            const std::stop_token& stop, const Progress& progress)
{
    CExchange exchange{.store = store, .stop = stop, .isConnected = true};
    return ForEach(commands.size(), exchange, progress, [&](std::size_t i) {
        // These commands do not pass through Fail, so a failure is signalled here unless it has
        // been told. The first one ends the list.
        const CHARTAnswer answer = m_hart.ExecuteCommand(commands[i], exchange);
        if (answer.IsDone())
            return;
        if (!IsTold(answer))
            m_context.host.SignalError(answer.GetDescription());
        ThrowFailure(answer);
    });
}

void CCommunicationService::WriteParameter(std::uint32_t id, CExchange& exchange, Companions companions)
{
    // The exchange may come from an earlier value of the list, whose outcome must not decide how a
    // failure of this one is described.
    exchange.outcome = Outcome::NotDone;
    // Write replaces this with the id that the sending names, so Fail may speak of another value
    // of the same command.
    std::uint32_t entry = id;
    try
    {
        if (!IsAllowed(exchange.store.GetPrimitiveParameter(id), Direction::Write))
            return;
        const CCommandIdentifier& identifier = m_hart.GetCommandIdentifierForParameter(id, Direction::Write);
        if (std::ranges::count(exchange.written, identifier) > 0)
            return;
        if (companions == Companions::AsTheyAre)
        {
            // Without a unit to compare, Write cannot answer false, so one call is enough.
            Write(id, identifier, exchange, {}, entry);
            return;
        }
        if (IsInDevice(id, exchange.store))
            return;
        // Must stand before the companions are read: an answer may carry this value as well and
        // would replace what is to be written.
        const CHeldValue held(id, exchange.store);
        // False means that the unit of the entry changed after ReadCompanions looked at it.
        // Nothing was sent, so the companions are read again for the new unit.
        while (!Write(id, identifier, exchange, ReadCompanions(id, identifier, exchange), entry))
        {
        }
    }
    catch (...)
    {
        if (exchange.store.IsOnline())
            InvalidateWritten(id, exchange.store);
        // A stop is reported as one only while the device cannot have taken the value. With any
        // other outcome the failure is told as uncertain.
        if (exchange.stop.stop_requested() && exchange.outcome == Outcome::NotDone)
            throw CStoppedException(ErrorCode::RequestDenied);
        Fail(entry, exchange.store, "Error writing parameter",
             exchange.outcome == Outcome::NotDone ? "ERROR_WRITING_PARAM" : "WRITE_UNCERTAIN");
    }
}

// What the command carries besides the entry goes to the device as the device has it now: a second master may have
// changed it since it was read. Where the command leaves the unit out, the device must have the one in which the entry
// stands.
ValueUnit CCommunicationService::ReadCompanions(std::uint32_t id, const CCommandIdentifier& identifier,
                                                const CExchange& exchange)
{
    CVirtualMemory& store = exchange.store;
    const CPrimitiveParameter& entry = store.GetPrimitiveParameter(id);
    std::vector<CPrimitiveParameter*> companions = m_hart.GetCommandAssembler(identifier, store).GetRequestParameters();
    std::erase_if(companions, [&](const CPrimitiveParameter* parameter) {
        return parameter == &entry || parameter->GetId() == identifier.indexParameter;
    });
    CPrimitiveParameter* const unit = entry.GetUnitParameter();
    struct State
    {
        ValueUnit unit;
        std::string text;
        bool isOnItsWay; // the device still has another one
    };
    // One lock for all three, so that the unit and its text belong together.
    const auto getState = [&]() -> State {
        const auto lock = LockValues(store);
        return {entry.GetUnit(), entry.GetUnitText(),
                unit && store.GetEntries().GetUnitOfDevice(unit->GetId()).has_value()};
    };
    const State before = getState();
    if (unit && std::ranges::count(companions, unit) == 0)
    {
        // With 50 entered in °F and the device still in °C, the unit is written first; otherwise
        // the device would take 50 as °C.
        if (before.isOnItsWay)
            WriteParameter(unit->GetId(), store, Dependents::ReadAgain, exchange.stop);
        companions.push_back(unit);
    }
    // A new exchange, so that values which came earlier do not count as read and each companion is
    // fetched again.
    CExchange reading{.store = store, .stop = exchange.stop, .isConnected = true};
    for (const CPrimitiveParameter* const companion : companions)
        if (!reading.arrived.contains(companion->GetId()))
            ReadParameter(companion->GetId(), reading);
    // An entry made in bar must not go to a device that has turned out to use psi. If the user
    // chose the other unit meanwhile, it is still on its way: that is no failure here, but Write
    // notices the difference and the loop in WriteParameter starts over.
    if (const State now = getState(); now.unit != before.unit && !now.isOnItsWay)
        throw CBaseException(Text::Format(GetLanguageText("UNIT_CHANGED_IN_DEVICE"), before.text, now.text));
    return before.unit;
}

bool CCommunicationService::Write(std::uint32_t id, const CCommandIdentifier& identifier, CExchange& exchange,
                                  const std::optional<ValueUnit>& unit, std::uint32_t& entry)
{
    CVirtualMemory& store = exchange.store;
    const CCommandAssembler assembler = m_hart.GetCommandAssembler(identifier, store);
    assembler.ApplyIndexCondition();
    const std::vector<CPrimitiveParameter*> parameters = assembler.GetRequestParameters();
    // Runs before the sending is built, so that what the methods set in the store can still go
    // into the command.
    if (!ExecuteActions(parameters, &CPrimitiveParameter::GetPreWriteAction))
        throw CToldException("Error executing action");

    // The unit is compared and the sending built under the same locks, so the unit cannot change
    // in between. Both locks are released before the command is executed.
    const auto send = [&]() -> std::optional<CSending> {
        const std::scoped_lock lock(m_hart);
        const auto values = LockValues(store);
        const CPrimitiveParameter& parameter = store.GetPrimitiveParameter(id);
        if (unit && parameter.GetUnit() != *unit)
            return {};
        return CSending(parameter, identifier, m_hart, m_context.stores.GetVirtualMemory(CParameters::online));
    };
    const std::optional<CSending> sending = send();
    if (!sending)
        return false;
    // Set before the command goes out, so that a failure from here on is told for the right value.
    entry = sending->GetNamedId();
    exchange.subject = sending->Describe();

    // Runs however the method is left, also by ThrowFailure. An uncertain outcome marks the device
    // as modified too, as the test is for anything but NotDone.
    const System::AtEnd note([&] {
        sending->NoteOutcome(exchange.outcome);
        if (exchange.outcome != Outcome::NotDone)
            m_context.host.SetIsModifiedInDevice();
    });
    if (const CHARTAnswer answer = m_hart.ExecuteCommand(sending->GetRequest(), exchange); !answer.IsDone())
        ThrowFailure(answer);
    exchange.written.push_back(identifier);
    if (const std::string adjusted = sending->DescribeAdjusted(); !adjusted.empty())
        exchange.adjusted += (exchange.adjusted.empty() ? "" : "\n") + adjusted;
    // A method that refuses now does not make the write a failure: the device has the value.
    ExecuteActions(parameters, &CPrimitiveParameter::GetPostWriteAction);
    return true;
}

// So that nothing is written when a later value cannot be.
void CCommunicationService::CheckNumbers(std::uint32_t id, CVirtualMemory& store) const
try
{
    // Values without a write command, or that may not be written, are not checked: WriteParameter
    // passes them over as well.
    const CCommandIdentifier* const identifier = m_hart.GetCommandTable().GetRoute(id, Direction::Write);
    const auto lock = LockValues(store);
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
    // Covers the whole request, as the other values went out in the same command.
    if (const CCommandIdentifier* const identifier = m_hart.GetCommandTable().GetRoute(id, Direction::Write))
        m_hart.GetCommandAssembler(*identifier, store).InvalidateRequestParameters();
}

void CCommunicationService::ReadDependentParameters(std::uint32_t id, CVirtualMemory& store,
                                                    const std::stop_token& stop)
{
    CExchange exchange{.store = store, .stop = stop, .hasUnits = true};
    const std::vector<CPrimitiveParameter*>& dependents = store.GetPrimitiveParameter(id).GetDependentParameters();
    // The result is dropped: a stop ends the reading quietly, since the write itself is done.
    ForEach(dependents.size(), exchange, {}, [&](std::size_t i) {
        if (!exchange.arrived.contains(dependents[i]->GetId()))
            ReadParameter(dependents[i]->GetId(), exchange);
    });
}

// Stops at the first method that refuses or fails.
bool CCommunicationService::ExecuteActions(std::span<CPrimitiveParameter* const> parameters, Action action) const
try
{
    return std::ranges::all_of(parameters, [&](const CPrimitiveParameter* parameter) {
        // Method 0 stands for none. Until SetOperations is called, methods are skipped and count
        // as done.
        const std::uint32_t method = (parameter->*action)();
        return method == 0 || !m_operations || m_operations->ExecuteAction(method, parameter->GetStore());
    });
}
catch (...)
{
    m_context.GetLogger().Log("Error executing action", CBaseException::FromCurrent());
    return false;
}

// Must be called from a handler, as the cause is the current exception.
void CCommunicationService::Fail(std::uint32_t id, const CVirtualMemory& store, std::string_view logMessage,
                                 std::string_view textKey) const
{
    const CBaseException cause = CBaseException::FromCurrent();
    std::string message = Text::Format(GetLanguageText("COMMUNICATION_SERVICE_PARAM_NOT_EXIST"), id);
    if (const CParameterBase* const parameter = store.FindParameter(id))
        message = Text::Format(GetLanguageText(textKey), GetShownName(*parameter));
    const std::string reason = DescribeWhole(cause);
    // The log gets the full reason in any case, while the frame gets it only if the user has not
    // been told.
    m_context.GetLogger().Log(LogLevel::Error, logMessage, message + ' ' + reason);
    m_context.host.SignalError(IsCurrentTold() ? message : message + ' ' + DescribeReason(cause));
    // Thrown as told: when a deciding parameter fails, the Fail for the outer value names that
    // value without repeating the reason.
    throw CToldException(message, reason);
}
