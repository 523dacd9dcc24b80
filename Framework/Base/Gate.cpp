/*
 * Lets a use in or refuses it by a table that says whether it needs a data set and which uses
 * under way rule it out. Enter asks the status first and the counters second, then counts the use;
 * the pass takes it off again when its last copy goes. Check and count happen under one mutex, so
 * no other use can slip in between. Begin counts without asking, and Accepts checks without
 * counting.
 */
#include "Framework/Base/Gate.h"

#include "Framework/Context/IDTMStatus.h"

#include <fmt/format.h>
#include <initializer_list>
#include <string_view>

namespace
{
using enum CGate::Use;

// A row lists what refuses its own use, and this need not be mutual: a print is refused during a
// method, but a method may start during a print.
struct UseRow
{
    constexpr UseRow(std::string_view newName, bool newNeedsDevice, std::initializer_list<CGate::Use> uses)
        : name(newName), needsDevice(newNeedsDevice)
    {
        for (const CGate::Use use : uses)
            refusedDuring[static_cast<std::size_t>(use)] = true;
    }

    std::string_view name;
    bool needsDevice;
    std::array<bool, static_cast<std::size_t>(CGate::Use::Count)> refusedDuring{};
};

// In the order of CGate::Use.
constexpr UseRow rows[] = {
    {"a question", false, {}},
    {"the use of values", true, {}},
    {"an edit", true, {Transfer, Release}},
    {"a request", true, {CommunicationEnd, Release}},
    {"a device method", true, {CommunicationEnd, Release}},
    {"a print", true, {Method, CommunicationEnd, Release}},
    {"a transfer of the data set", true, {Edit}},
    {"a step of the DTM's life", false, {Step, Release}},
    {"the end", false, {Step, Release}},
    {"the end of the communication", false, {}},
    {"the release", false, {}},
};
// Catches a missing or surplus row, but not two rows in the wrong order.
static_assert(std::size(rows) == static_cast<std::size_t>(CGate::Use::Count));

const UseRow& RowOf(CGate::Use use)
{
    return rows[static_cast<std::size_t>(use)];
}

// A device model that is still being made, or whose data could not be read, is nobody's.
bool IsClosed(FdtState state)
{
    return state == FdtState::Up || state == FdtState::NewCreated || state == FdtState::NewEnabled;
}

// CommunicationEnd and Release never come from a condition; a caller has to name them. Nothing has
// an empty row, so for the default only the state check decides.
CGate::Use UseOf(FdtCondition condition)
{
    switch (condition)
    {
    case FdtCondition::PersistInitNew:
    case FdtCondition::PersistLoad:
    case FdtCondition::DtmEnvironment:
    case FdtCondition::DtmInitNew:
    case FdtCondition::DtmConfig:
    case FdtCondition::DtmSetCommunication:
        return Step;
    case FdtCondition::DtmPrepareToReleaseCommunication:
    case FdtCondition::DtmReleaseCommunication:
    case FdtCondition::DtmPrepareToDelete:
    case FdtCondition::DtmPrepareToRelease:
        return End;
    case FdtCondition::DtmOnlineParameter:
        return Request;
    default:
        return Nothing;
    }
}
}

CGate::Needs::Needs(FdtCondition newCondition) : use(UseOf(newCondition)), condition(newCondition) {}

CGate::Pass CGate::Enter(const Needs& needs)
{
    // One look at state and passes: who has just left may have changed the state.
    const std::scoped_lock lock(m_lock);
    // The status is asked with the mutex held, so it must not call back into the gate. If it
    // throws, nothing has been counted.
    if (needs.condition)
        m_status.VerifyCondition(*needs.condition);
    if (const auto refusal = FindRefusal(needs.use))
        throw *refusal;
    return Count(needs.use);
}

CGate::Pass CGate::Begin(Use use)
{
    const std::scoped_lock lock(m_lock);
    return Count(use);
}

bool CGate::Accepts(Use use) const
{
    const std::scoped_lock lock(m_lock);
    return !FindRefusal(use);
}

bool CGate::IsUnderWay(Use use) const
{
    const std::scoped_lock lock(m_lock);
    return m_underWay[static_cast<std::size_t>(use)] > 0;
}

std::optional<CBaseException> CGate::FindRefusal(Use use) const
{
    const UseRow& row = RowOf(use);
    if (row.needsDevice && IsClosed(m_status.GetState()))
        return CBaseException(ErrorCode::NotInitialized, "The DTM has no data set yet");
    if (use == End && m_status.IsBusy())
        return CBaseException(ErrorCode::Busy);
    // A use may stand in its own row: a second step is refused during a first. With one transfer
    // counted, an edit fails with "an edit during a transfer of the data set".
    for (std::size_t other = 0; other < m_underWay.size(); ++other)
        if (row.refusedDuring[other] && m_underWay[other] > 0)
            return CBaseException(ErrorCode::Busy, fmt::format("{} during {}", row.name, rows[other].name));
    return std::nullopt;
}

CGate::Pass CGate::Count(Use use)
{
    ++m_underWay[static_cast<std::size_t>(use)];
    // The pass points to the gate without owning it, so the gate must outlive all passes. Its
    // deleter takes the mutex, so a last copy must not be dropped while the same thread holds it.
    return {this, [use](CGate* gate) {
                const std::scoped_lock lock(gate->m_lock);
                --gate->m_underWay[static_cast<std::size_t>(use)];
            }};
}
