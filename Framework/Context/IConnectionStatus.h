#pragma once

#include "Framework/Context/FdtState.h"

#include <string>

// As much of the DTM's status as the connection to the device follows and changes.
class IConnectionStatus
{
public:
    virtual ~IConnectionStatus() = default;

    // A transition that the life cycle doesn't have raises ErrorCode::InvalidStateTransition. The observers, and with
    // them the frame, are told before it returns, also of the communication error that was the cause.
    virtual void SetState(FdtState state, const std::string& communicationError = {}) = 0;
    virtual FdtState GetState() const = 0;
    // Raises ErrorCode::RejectedByStateMachine when the present state doesn't allow the call.
    virtual void VerifyCondition(FdtCondition condition) const = 0;
    // The device's name for its users; it marks the DTM's records in the log.
    virtual std::string GetTag() const = 0;
};
