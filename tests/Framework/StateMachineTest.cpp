/*
 * Walks the state machine of a DTM through its permitted states and tries one that is not
 * permitted. A recorder registers with the tracker for a state or for one transition and writes
 * down what it is told. It can also react from within the call, which shows that changes made by
 * an observer are told in order and that its failure stops nothing.
 */
#include "Framework/Base/DTMStateMachine.h"
#include "Infrastructure/BaseException.h"

#include <doctest/doctest.h>
#include <fmt/format.h>
#include <functional>
#include <vector>

namespace
{
using enum FdtState;

class CRecorder final : public IStateObserver
{
public:
    void OnStateChanged(FdtState from, FdtState to, const std::string& text) override
    {
        // The text follows without a space, so the caller brings one: " lost" gives
        // "GoingOnline->CommunicationSet lost".
        heard.push_back(
            fmt::format("{}->{}{}", CDTMStateMachine::GetStateName(from), CDTMStateMachine::GetStateName(to), text));
        if (react)
            react(to);
    }

    std::vector<std::string> heard;
    std::function<void(FdtState)> react;
};

void Walk(CDTMStateMachine& machine, std::initializer_list<FdtState> states)
{
    // SetState throws when a state may not follow, so a wrong step ends the walk and fails the
    // test.
    for (const FdtState state : states)
        machine.SetState(state);
}
}

TEST_CASE("state machine: the life of a new and of a stored instance")
{
    CDTMStateMachine machine;
    CHECK(machine.CheckCondition(FdtCondition::PersistLoad));
    CHECK_FALSE(machine.CheckCondition(FdtCondition::DtmEnvironment));
    Walk(machine, {NewCreated, NewEnabled, Running, Configured, CommunicationSet, GoingOnline, Online, GoingOffline,
                   CommunicationSet, Configured, Destroyed, Zombie});
    // ExistingCreated may follow Zombie, so the same machine goes through the second life.
    Walk(machine, {ExistingCreated, Running, Configured});
    CHECK(machine.CheckCondition(FdtCondition::PersistSave));
    CHECK_FALSE(machine.CheckCondition(FdtCondition::DtmPrepareToReleaseCommunication));
}

TEST_CASE("state machine: a state that may not follow is refused and changes nothing")
{
    CDTMStateMachine machine;
    CRecorder recorder;
    machine.GetStateTracker().AddStateTrigger(Running, recorder);
    try
    {
        machine.SetState(Running);
        FAIL("accepted");
    }
    catch (const CBaseException& error)
    {
        CHECK(error.Code() == ErrorCode::InvalidStateTransition);
        CHECK(error.GetDescription() == "Up -> Running");
    }
    CHECK(machine.GetState() == Up);
    CHECK(recorder.heard.empty());
}

TEST_CASE("state machine: observers hear what they asked for, in the order of the changes")
{
    CDTMStateMachine machine;
    CRecorder first;
    CRecorder second;
    CStateTracker& tracker = machine.GetStateTracker();
    tracker.AddStateTrigger(CommunicationSet, first);
    tracker.AddTransitionTrigger(Configured, CommunicationSet, second);
    tracker.AddStateTrigger(GoingOnline, second);
    // It changes the state before the others have heard of the last change, and fails then.
    first.react = [&](FdtState) {
        first.react = nullptr;
        machine.SetState(GoingOnline);
        throw 1;
    };
    // The last step tells `first`, which moves on to GoingOnline and throws. The walk still
    // returns normally, and the next line starts from GoingOnline.
    Walk(machine, {NewCreated, NewEnabled, Running, Configured, CommunicationSet});
    machine.SetState(CommunicationSet, " lost");
    CHECK(first.heard ==
          std::vector<std::string>{"Configured->CommunicationSet", "GoingOnline->CommunicationSet lost"});
    // `second` hears of the outer change first, though the inner one was made before its turn. The
    // last change is not for it, as it asked for CommunicationSet only when coming from
    // Configured.
    CHECK(second.heard == std::vector<std::string>{"Configured->CommunicationSet", "CommunicationSet->GoingOnline"});
}
