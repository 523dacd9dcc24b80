#pragma once

#include "Framework/Context/StateTracker.h"

#include <deque>
#include <string_view>

// Keeps the DTM's place in its life cycle: which state may follow, and which of the frame's calls a state allows.
class CDTMStateMachine
{
public:
    FdtState GetState() const;
    // Raises ErrorCode::InvalidStateTransition for a state that may not follow. The observers hear of all changes in
    // their order: before this returns, unless they are just being told of an earlier change.
    void SetState(FdtState state, const std::string& text = {});
    bool IsTransitionAllowed(FdtState to) const;
    bool CheckCondition(FdtCondition condition) const;
    CStateTracker& GetStateTracker() { return m_tracker; }

    // While the DTM holds its parent's communication interface.
    static bool IsCommunicationState(FdtState state);
    static std::string_view GetStateName(FdtState state);
    static std::string_view GetConditionName(FdtCondition condition);

private:
    struct Change
    {
        FdtState from;
        FdtState to;
        std::string text;
    };

    void TellObservers();

    mutable std::mutex m_lock;
    FdtState m_state = FdtState::Up;
    std::deque<Change> m_news; // not yet told
    bool m_isTelling = false;
    CStateTracker m_tracker;
};
