/*
 * Keeps the DTM's state, permits only the transitions listed in a table, and tells which FDT calls
 * each state admits. Sets of states are bit masks, so both the transition check and the condition
 * check come down to testing one bit. SetState records a change under the lock and then has
 * TellObservers deliver it with the lock released. Changes wait in a queue, so observers hear of
 * them in the order in which they happened.
 */
#include "Framework/Base/DTMStateMachine.h"

#include "Infrastructure/BaseException.h"

#include <array>
#include <fmt/format.h>
#include <span>

namespace
{
// A set of states.
using States = std::uint32_t;

// Sets one bit per state, at the position of its enumerator. With NewCreated as 1 and
// ExistingCreated as 3, as their rows stand, the result is 2 | 8 = 10. At least one state is
// needed, as the fold has no value for none, and 32 bits limit the enumerators to 0 to 31.
template <class... State>
constexpr States In(State... states)
{
    return ((States{1} << static_cast<std::uint32_t>(states)) | ...);
}

constexpr bool Contains(States states, FdtState state)
{
    return (states >> static_cast<std::uint32_t>(state) & 1U) != 0;
}

using enum FdtState;

// `next` holds the states that may directly follow. No row lists its own state, since SetState
// deals with a repeated state before it looks here.
struct StateRow
{
    std::string_view name;
    States next;
};

// In the order of FdtState.
constexpr std::array stateRows = {
    StateRow{"Up", In(NewCreated, ExistingCreated)},
    StateRow{"NewCreated", In(NewEnabled)},
    StateRow{"NewEnabled", In(Running, Zombie)},
    StateRow{"ExistingCreated", In(Running)},
    StateRow{"Running", In(Configured)},
    StateRow{"Configured", In(Destroyed, CommunicationSet, Zombie)},
    StateRow{"GoingOffline", In(Online, CommunicationSet)},
    StateRow{"Online", In(GoingOffline, CommunicationSet)},
    StateRow{"GoingOnline", In(Online, CommunicationSet)},
    StateRow{"Destroyed", In(Zombie)},
    StateRow{"CommunicationSet", In(Configured, GoingOnline)},
    StateRow{"Zombie", In(NewCreated, ExistingCreated)},
};

// Zombie stands beside Up because its row also leads to the two created states, so a DTM can be
// initialized or loaded again from there.
constexpr States outOfUse = In(Up, Zombie);
constexpr States created = In(NewCreated, ExistingCreated);
constexpr States newEnabled = In(NewEnabled);
constexpr States running = In(Running);
constexpr States configured = In(Configured);
constexpr States communicationSet = In(CommunicationSet);
constexpr States releasable = In(NewEnabled, Configured, Destroyed);
constexpr States languageChangeable = In(NewEnabled, Running, Configured, CommunicationSet);
// From here on each set contains the one before it, so a state added to one is admitted by the
// wider ones too. Online is in all five, Configured only from inUse onwards.
constexpr States exchanging = In(Online, GoingOnline, CommunicationSet);
constexpr States communicating = exchanging | In(GoingOffline);
constexpr States inUse = communicating | configured;
constexpr States sinceRunning = inUse | running;
constexpr States sinceEnabled = sinceRunning | newEnabled;

struct ConditionRow
{
    std::string_view name;
    States allowed;
};

// In the order of FdtCondition.
constexpr ConditionRow conditionRows[] = {
    {"IPersistXXX::InitNew", outOfUse},
    {"IPersistXXX::Load", outOfUse},
    {"IPersistXXX::Save", inUse},
    {"IDtm::Environment", created},
    {"IDtm::InitNew", newEnabled},
    {"IDtm::Config", running},
    {"IDtm::SetCommunication", configured},
    {"IDtm::ReleaseCommunication", communicationSet},
    {"IDtm::PreparedToDelete", configured},
    {"IDtm::PrepareToRelease", releasable},
    {"IDtm::SetLanguage", languageChangeable},
    {"IDtm::InvokeFunctionRequest", inUse},
    {"IDtm::PrepareToReleaseCommunication", communicating},
    {"IDtm::PrivateDialogEnabled", inUse},
    {"IDtm::GetFunctions", sinceRunning},
    {"IDtmActiveXInformation", sinceRunning},
    {"IDtmApplication", inUse},
    {"IDtmChannel", sinceRunning},
    {"IDtmDocumentation", inUse},
    {"IDtmDiagnosis", inUse},
    {"IDtmInformation", sinceEnabled},
    {"IDtmImportExport", configured},
    {"IDtmOnlineDiagnosis", exchanging},
    {"IDtmOnlineParameter", exchanging},
    {"IDtmParameter", inUse},
    {"IFdtCommunicationEvents", communicating},
    {"IFdtEvents", sinceRunning},
    {"IFdtChannel", sinceRunning},
    {"IFdtChannelActiveXInformation", sinceRunning},
    {"IFdtChannelSubTopology::OnAddChild", sinceRunning},
    {"IFdtChannelSubTopology::OnRemoveChild", sinceRunning},
    {"IFdtChannelSubTopology::ScanRequest", exchanging},
    {"IFdtChannelSubTopology::ValidateAddChild", sinceRunning},
    {"IFdtChannelSubTopology::ValidateRemoveChild", sinceRunning},
    {"IFdtCommunication::Abort", communicating},
    {"IFdtCommunication::ConnectRequest", communicating},
    {"IFdtCommunication::DisconnectRequest", communicating},
    {"IFdtCommunication::TransactionRequest", communicating},
    {"IFdtCommunication::GetSupportedProtocols", inUse},
    {"IFdtCommunication::SequenceBegin", communicating},
    {"IFdtCommunication::SequenceStart", communicating},
    {"IFdtCommunication::SequenceEnd", communicating},
    {"IFdtFunctionBlockData", inUse},
    {"IDtm2::Environment2", created},
    {"IDtm2::SetSystemGuiLabel", sinceEnabled},
    {"IDtmInformation2", sinceEnabled},
    {"IDtmHardwareIdentification", communicating},
    {"IFdtCommunicationEvents2", communicating},
    {"IFdtChannelSubTopology2::SetChildrenAddresses", sinceRunning},
    {"IFdtChannelScan::ScanRequest", exchanging},
    {"IFdtChannelScan::CancelAction", exchanging},
    {"IDtmSingleInstanceDataAccess::GetItemList", inUse},
    {"IDtmSingleInstanceDataAccess::Read", inUse},
    {"IDtmSingleInstanceDataAccess::Write", inUse},
    {"IDtmSingleDeviceDataAccess::CancelRequest", communicating},
    {"IDtmSingleDeviceDataAccess::ItemListRequest", inUse},
    {"IDtmSingleDeviceDataAccess::ReadRequest", exchanging},
    {"IDtmSingleDeviceDataAccess::WriteRequest", exchanging},
};
// Rows are found by position, so a row missing or left over would shift the meaning of others.
// This check catches a wrong count but not two rows in the wrong order.
static_assert(std::size(conditionRows) ==
              static_cast<std::size_t>(FdtCondition::SingleDeviceDataAccessWriteRequest) + 1);

// An index beyond the table gives null. A negative enumerator becomes a huge size_t and is
// rejected by the same comparison.
template <class Row, class Index>
const Row* Find(std::span<const Row> rows, Index index)
{
    const auto position = static_cast<std::size_t>(index);
    return position < rows.size() ? &rows[position] : nullptr;
}

const StateRow* Find(FdtState state)
{
    return Find(std::span<const StateRow>(stateRows), state);
}

const ConditionRow* Find(FdtCondition condition)
{
    return Find(std::span<const ConditionRow>(conditionRows), condition);
}

bool MayFollow(FdtState from, FdtState to)
{
    const StateRow* const row = Find(from);
    // Find(to) rejects an unknown target before its value is used as a shift count. For Running to
    // Configured, bit 5 of `next` is tested and found set.
    return row && Find(to) && Contains(row->next, to);
}
}

FdtState CDTMStateMachine::GetState() const
{
    const std::scoped_lock lock(m_lock);
    return m_state;
}

void CDTMStateMachine::SetState(FdtState state, const std::string& text)
{
    {
        const std::scoped_lock lock(m_lock);
        // Setting the current state again is no error and tells nobody, although
        // IsTransitionAllowed returns false for it.
        if (state == m_state)
            return;
        if (!MayFollow(m_state, state))
        {
            throw CBaseException(ErrorCode::InvalidStateTransition,
                                 fmt::format("{} -> {}", GetStateName(m_state), GetStateName(state)));
        }
        // Queued before m_state is overwritten, because the entry needs the old state. A refused
        // transition has thrown by now, leaving state and queue as they were.
        m_news.push_back({m_state, state, text});
        m_state = state;
    }
    TellObservers();
}

// The observers may change the state in turn.
void CDTMStateMachine::TellObservers()
{
    std::unique_lock lock(m_lock);
    // Another thread, or a SetState further up this stack, is already delivering and will take the
    // new entry too. If an observer of Running to Configured sets CommunicationSet, its call
    // returns here and the outer loop reports that change next. SetState can thus return before
    // the observers have heard.
    if (m_isTelling)
        return;
    m_isTelling = true;
    while (!m_news.empty())
    {
        const Change change = std::move(m_news.front());
        m_news.pop_front();
        // Observers may call GetState or SetState, which take this same lock. The state may have
        // moved on by the time they run, so they should rely on the change they are given.
        lock.unlock();
        m_tracker.Notify(change.from, change.to, change.text);
        lock.lock();
    }
    m_isTelling = false;
}

bool CDTMStateMachine::IsTransitionAllowed(FdtState to) const
{
    // The answer holds only for the moment of the call; SetState checks again under its own lock.
    return MayFollow(GetState(), to);
}

bool CDTMStateMachine::CheckCondition(FdtCondition condition) const
{
    const ConditionRow* const row = Find(condition);
    // An unknown condition is refused in every state.
    return row && Contains(row->allowed, GetState());
}

bool CDTMStateMachine::IsCommunicationState(FdtState state)
{
    return Contains(communicating, state);
}

std::string_view CDTMStateMachine::GetStateName(FdtState state)
{
    const StateRow* const row = Find(state);
    return row ? row->name : "?Unknown State?";
}

std::string_view CDTMStateMachine::GetConditionName(FdtCondition condition)
{
    const ConditionRow* const row = Find(condition);
    return row ? row->name : "? Unknown Condition ?";
}
