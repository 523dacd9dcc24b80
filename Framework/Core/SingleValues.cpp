/*
 * Turns a control's wish to read or write one parameter into a request for the worker, and carries
 * it out there. A read goes from RequestRead through Read to the communication service. A write
 * starts with Enter, which keeps the entry in the online store; RequestWrite then queues it, and
 * the worker takes it through DeliverInOrder, Deliver and Write. What can't be sent ends in Lose,
 * which tells the user and invalidates the value. The entries are read and changed under the lock
 * of the online values, but the exchange with the device and the messages to the user run without
 * it.
 */
#include "Framework/Core/SingleValues.h"

#include "DeviceModel/Services/ValueText.h"
#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>

using Place = CRequestWorker::Place;

bool CSingleValues::RequestRead(const std::string& key, std::uint32_t parameterId, Place place)
{
    // Reads and writes work on the online store, which holds the values as the device has them;
    // the data set is left alone.
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    auto* const parameter = dynamic_cast<CPrimitiveParameter*>(online.FindParameter(parameterId));
    // The cast gives null for an unknown id as well as for a parameter that is not primitive, so
    // both end here.
    if (!parameter || !parameter->IsTransmittable())
        return false;
    if (!CDTMStateMachine::IsCommunicationState(m_dtm.GetStatus().GetState()))
    {
        // No answer can come in this state, so the old value must not go on looking like a present
        // one.
        m_dtm.GetSession().Invalidate(parameterId);
        return false;
    }
    // The key is part of the comparison: two controls that want the same parameter get a request
    // each, and cancelling one leaves the other's in place.
    const auto isSame = [&](const CommandRequest& request) {
        return request.kind == CommandRequest::Kind::ParameterRead && request.key == key &&
               request.parameterId == parameterId;
    };
    // The waiting request serves this call too. It stays where it is in the queue, even if this
    // call asks for another place.
    if (m_dtm.GetWorker().IsWaiting(isSame))
        return true;

    const std::uint32_t before = online.GetArrivalCount();
    // The captures with an initializer are evaluated now, not when the worker runs the request. So
    // the number, the device and the announcement belong to the moment of the request, and Read
    // can compare the number with later failures.
    const auto read = [this, parameter, parameterId, &online, before, request = ++m_reads,
                       device = m_dtm.GetSession().GetDevice(),
                       cancel = m_dtm.GetSession().Announce()](const std::stop_token& stop) {
        // The device may have gone or changed while the request waited.
        if (!m_dtm.GetSession().Prepare(stop, device, cancel))
            return m_dtm.GetSession().Invalidate(parameterId);
        // True when a valid value has arrived since the request was made. The signed difference
        // survives an overflow of the counter: with before at 0xFFFFFFFE and an arrival of 1 it is
        // 3, hence newer. With both at 10 it is 0, and the value still has to be read.
        const auto hasCome = [&] {
            const auto lock = LockValues(online);
            return parameter->IsValueValid() && static_cast<std::int32_t>(parameter->GetArrival() - before) > 0;
        };
        // One command brings several values.
        if (hasCome())
            return;
        Read(parameterId, request, stop);
    };
    return m_dtm.GetWorker().Push(
        place, {.kind = CommandRequest::Kind::ParameterRead, .key = key, .parameterId = parameterId, .run = read});
}

// A command that has failed since the request was made has its answer: it is neither sent nor told again for each of
// its values.
void CSingleValues::Read(std::uint32_t parameterId, std::uint32_t request, const std::stop_token& stop)
{
    CExchange exchange{.store = m_dtm.GetStore(CParameters::online), .stop = stop};
    // The commands known to have failed are handed over in the exchange. If a command failed when
    // seven requests had been made, its lastRequest is 7: requests 5 to 7 take that as their
    // answer, while for request 8 the difference is -1 and the command is sent again.
    for (const Failure& failure : m_failures)
        if (static_cast<std::int32_t>(failure.lastRequest - request) >= 0)
            exchange.failed.push_back(failure.command);
    // Marks where the failures of this call begin, as the list already holds the earlier ones.
    const std::size_t known = exchange.failed.size();
    try
    {
        m_dtm.Device().GetCommunicationService().ReadParameter(parameterId, exchange);
    }
    catch (const CBaseException&) // the user has been told
    {
        m_dtm.GetSession().Invalidate(parameterId);
        const auto failed = std::span(exchange.failed).subspan(known);
        for (const CCommandIdentifier& command : failed)
        {
            // Removing the old record first keeps one for each command, so the list can't grow
            // with repeated failures.
            std::erase_if(m_failures, [&](const Failure& failure) { return failure.command == command; });
            // Takes the present count and not the number of this request, so that requests made
            // while the command was under way are answered by its failure, too.
            m_failures.push_back({command, m_reads});
        }
        // Tells the session only of a new failure. One that was known before, or a read that was
        // stopped, says nothing new about the connection.
        if (!failed.empty() && !stop.stop_requested())
            m_dtm.GetSession().OnReadFailed();
    }
}

bool CSingleValues::RequestWrite(const std::string& key, std::uint32_t parameterId, Place place)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(online.FindParameter(parameterId));
    if (!parameter || !parameter->IsTransmittable())
        return false;
    // Filled under the lock and shown after it, so that the message does not hold up others who
    // need the values.
    std::string missing;
    {
        const auto lock = LockValues(online);
        if (const CPrimitiveParameter* const value = FindValueToEnter(*parameter))
        {
            // The entry stays, but no request is made for it. It goes along when the missing
            // number is written, through RequestCompanions, or is given up by DropHeld.
            online.GetEntries().Hold(parameterId);
            missing = Text::Format(GetLanguageText("ENTRY_NEEDS_VALUE"), GetShownName(*parameter), GetShownName(*value),
                                   value->GetUnitText());
        }
        else
            online.GetEntries().Request(parameterId, m_dtm.GetSession().GetDevice());
    }
    if (!missing.empty())
    {
        m_dtm.GetNotification().SignalError(missing);
        // True although nothing was queued, because the entry is kept and not refused.
        return true;
    }
    const auto drop = [this, parameterId] { Drop(parameterId); };
    // Runs later on the worker, so it captures the id by value. The companions are requested
    // first, because DeliverInOrder then asks the entries which of them come before this one.
    const auto deliver = [this, parameterId](const std::stop_token& stop) {
        RequestCompanions(parameterId);
        DeliverInOrder(parameterId, stop);
    };
    const bool isAccepted = m_dtm.GetWorker().Push(place, {.kind = CommandRequest::Kind::ParameterWrite,
                                                           .key = key,
                                                           .parameterId = parameterId,
                                                           .run = deliver,
                                                           .drop = drop});
    // Without a request nobody would ever fetch the entry, so it is given up at once and the user
    // is told.
    if (!isAccepted)
        drop();
    return isAccepted;
}

// Finds the command that writes the entry, takes the parameters in its request, and keeps those
// that are written by this same command. If it carries the entry, B and C, and C has a write
// command of its own, only B remains.
std::vector<CPrimitiveParameter*> CSingleValues::GetCompanions(const CPrimitiveParameter& entry) const
{
    CHARTCommunicationService& hart = m_dtm.Device().GetHartCommunicationService();
    const auto getCommand = [&](const CPrimitiveParameter& parameter) {
        return hart.GetCommandTable().GetRoute(parameter.GetId(), CCommandRoute::Direction::Write);
    };
    const CCommandIdentifier* const command = getCommand(entry);
    // An entry without a write command has no companions.
    if (!command)
        return {};
    std::vector<CPrimitiveParameter*> companions =
        hart.GetCommandAssembler(*command, entry.GetStore()).GetRequestParameters();
    std::erase_if(companions, [&](const CPrimitiveParameter* parameter) {
        const CCommandIdentifier* const other = getCommand(*parameter);
        return parameter == &entry || !other || *other != *command;
    });
    return companions;
}

const CPrimitiveParameter* CSingleValues::FindValueToEnter(const CPrimitiveParameter& entry) const
{
    const std::vector<CPrimitiveParameter*> companions = GetCompanions(entry);
    // The unit is new if it is the entry itself or a companion with a waiting entry. The search
    // among the companions comes first, so a null unit is never dereferenced.
    const auto isNewUnit = [&](const CPrimitiveParameter* unit) {
        return unit == &entry ||
               (std::ranges::count(companions, unit) > 0 && entry.GetStore().GetEntries().IsWaiting(unit->GetId()));
    };
    const auto found = std::ranges::find_if(companions, [&](const CPrimitiveParameter* value) {
        return value->GetStore().HasLostMeaning(*value) && isNewUnit(value->GetUnitParameter());
    });
    return found == companions.end() ? nullptr : *found;
}

// Called when the number is about to be written: entries that RequestWrite held back for it can
// now be sent before it.
void CSingleValues::RequestCompanions(std::uint32_t parameterId)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto lock = LockValues(online);
    for (const CPrimitiveParameter* const companion : GetCompanions(online.GetPrimitiveParameter(parameterId)))
        online.GetEntries().RequestEarlier(companion->GetId(), parameterId);
}

std::string CSingleValues::Enter(std::uint32_t parameterId, const std::string& text)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto lock = LockValues(online);
    const auto* const parameter = dynamic_cast<const CPrimitiveParameter*>(online.FindParameter(parameterId));
    // Copies the bytes, so that the state before the entry can be compared with the one after it.
    // An unknown parameter gives an empty copy.
    const auto getBytes = [&] {
        const auto bytes = parameter ? parameter->GetRawValue() : std::span<const std::uint8_t>();
        return CEntries::Bytes(bytes.begin(), bytes.end());
    };
    // Has to be checked before the value is set, since a refusal must leave the store as it was.
    if (parameter && MovesLoop(parameterId) && HasWaitingDependent(*parameter))
        return GetLanguageText("ENTRIES_STILL_WAIT");
    CEntries::Bytes before = getBytes();
    // Also called for an unknown parameter, whose refusal then comes from the service. An empty
    // text means that the entry was accepted.
    std::string refusal = m_dtm.Device().GetUIService().SetEngineeringValue(CParameters::online, parameterId, text);
    // A control that takes a refused entry back enters the old value, which is not to be sent.
    if (refusal.empty() && parameter && parameter->IsTransmittable() && getBytes() != before)
        online.GetEntries().Keep(parameterId, std::move(before), m_dtm.GetSession().GetDevice());
    return refusal;
}

// The lock ends with this call, so the exchange that follows does not block the values. The result
// is null when there is no entry to send.
CEntries::SharedEntry CSingleValues::Begin(std::uint32_t parameterId)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto lock = LockValues(online);
    return online.GetEntries().Begin(parameterId);
}

void CSingleValues::End(std::uint32_t parameterId, const CEntries::SharedEntry& entry)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto lock = LockValues(online);
    online.GetEntries().End(parameterId, entry);
}

void CSingleValues::DeliverInOrder(std::uint32_t parameterId, const std::stop_token& stop)
{
    const CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto findEarlier = [&] {
        const auto lock = LockValues(online);
        return online.GetEntries().FindEarlier(parameterId);
    };
    // Asks anew after each delivery, because the entries change meanwhile. The loop ends only when
    // no earlier entry is found, so Deliver must take each one out of the way even when it fails.
    // The failure of an earlier entry does not keep this one from being sent.
    while (const std::optional<std::uint32_t> earlier = findEarlier())
        try
        {
            Deliver(*earlier, stop);
        }
        catch (const CBaseException&) // the user has been told
        {
        }
    Deliver(parameterId, stop);
}

void CSingleValues::Deliver(std::uint32_t parameterId, const std::stop_token& stop)
{
    const CEntries::SharedEntry entry = Begin(parameterId);
    // Nothing is left to do, for instance when the DeliverInOrder of another request has already
    // sent this entry.
    if (!entry)
        return;
    // The entry was meant for the device that was there when it was made; it must not reach a
    // different one.
    if (!m_dtm.GetSession().Prepare(stop, entry->device))
        return Drop(parameterId);
    // Stands before the try block, so that the entry is also ended when Write throws something
    // other than a stop.
    const System::AtEnd end([&] { End(parameterId, entry); });
    try
    {
        Write(parameterId, entry, stop);
    }
    catch (const CStoppedException&)
    {
        Lose(parameterId, entry);
    }
}

// Does nothing when no entry is there, so a second call for the same parameter is harmless.
void CSingleValues::Drop(std::uint32_t parameterId)
{
    if (const CEntries::SharedEntry entry = Begin(parameterId))
        Lose(parameterId, entry);
}

void CSingleValues::Lose(std::uint32_t parameterId, const CEntries::SharedEntry& entry)
{
    const auto& parameter = m_dtm.GetStore(CParameters::online).GetPrimitiveParameter(parameterId);
    std::string message;
    {
        // The message is put together before the entry is ended and the value invalidated, because
        // it quotes that value. An entry that the device has certainly received, Carried::Yes,
        // gives no message.
        const auto lock = LockValues(parameter.GetStore());
        if (entry->carried == CEntries::Carried::No)
            message = Text::Format(GetLanguageText("ENTRY_NOT_SENT"),
                                   GetShownName(parameter) + ": " + DescribeValue(parameter));
        else if (entry->carried == CEntries::Carried::Perhaps)
            message = Text::Format(GetLanguageText("WRITE_UNCERTAIN"), GetShownName(parameter));
    }
    End(parameterId, entry);
    // Without the device nobody knows its value any more.
    m_dtm.GetSession().Invalidate(parameterId);
    if (!message.empty())
        m_dtm.GetNotification().SignalError(message);
}

void CSingleValues::DropHeld()
{
    const CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    // Works on a copy of the ids, since Drop takes the lock itself and changes the entries.
    const std::vector<std::uint32_t> held = [&] {
        const auto lock = LockValues(online);
        return online.GetEntries().GetHeld();
    }();
    for (const std::uint32_t id : held)
        Drop(id);
}

void CSingleValues::Write(std::uint32_t parameterId, const CEntries::SharedEntry& entry, const std::stop_token& stop)
{
    // An entry that the device already has is not asked about again.
    if (entry->carried != CEntries::Carried::Yes && !AgreesToChangeLoop(parameterId))
    {
        // What the user entered is not what the device has.
        m_dtm.GetSession().Invalidate(parameterId);
        // The empty key ties this read to no control, so cancelling the reads of a single control
        // leaves it in the queue.
        RequestRead({}, parameterId, Place::Front);
        return;
    }
    try
    {
        m_dtm.Device().GetCommunicationService().WriteParameter(parameterId, m_dtm.GetStore(CParameters::online),
                                                                CCommunicationService::Dependents::ReadAgain, stop);
    }
    catch (const CStoppedException&)
    {
        // Must be caught before the general case: after a stop no new read is to be queued.
        // Deliver turns it into a lost entry.
        throw;
    }
    catch (const CBaseException&)
    {
        // The device keeps a value of its own, and the user wants to see that.
        RequestRead({}, parameterId, Place::Front);
        throw;
    }
    // Reached only after a successful write, so the tag or address of the DTM changes only once
    // the device has it.
    m_dtm.GetTagAndAddress().FollowDevice(parameterId);
    m_dtm.GetStatus().SetDataSetState(Fdt::DataSetState::ValidModified);
}

bool CSingleValues::AgreesToChangeLoop(std::uint32_t parameterId) const
{
    // The question comes up only for parameters that move the loop, and any answer but Ok counts
    // as a refusal.
    return !MovesLoop(parameterId) ||
           m_dtm.GetDialog().Ask({Fdt::MessageType::Exclamation,
                                  GetLanguageText("DTMCOREIMPL_DEVICE_LOOP_WARNING_VARIABLES_DLG_TITLE"),
                                  GetLanguageText("DTMCOREIMPL_DEVICE_LOOP_WARNING_VARIABLES_MSG"),
                                  Fdt::Buttons::OkCancel, Fdt::Button::Cancel}) == Fdt::Button::Ok;
}

bool CSingleValues::MovesLoop(std::uint32_t parameterId) const
{
    const auto movesLoop = m_dtm.Device().GetDescription().movesLoop;
    return std::ranges::find(movesLoop, parameterId) != movesLoop.end();
}

// An entry such as a limit of the range was meant for the variable that is still the device's.
bool CSingleValues::HasWaitingDependent(const CPrimitiveParameter& parameter) const
{
    // Takes no lock of its own: Enter calls it while holding that of the online values.
    const CEntries& entries = m_dtm.GetStore(CParameters::online).GetEntries();
    return std::ranges::any_of(parameter.GetDependentParameters(), [&](const CPrimitiveParameter* dependent) {
        return entries.IsWaiting(dependent->GetId());
    });
}

void CSingleValues::CancelRequests(CommandRequest::Kind kind, const std::string& key)
{
    // The kind must match as well, so that cancelling the reads of a control leaves its writes
    // waiting.
    m_dtm.GetWorker().Drop(
        [&](const CommandRequest& request) { return request.kind == kind && (key.empty() || request.key == key); });
}
