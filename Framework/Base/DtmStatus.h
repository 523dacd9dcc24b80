#pragma once

#include "Framework/Base/FdtState.h"
#include "Infrastructure/FdtEnumerations.h"

#include <string>

// What the DTM is doing, for all its parts and from any of its threads.
class IDTMStatus
{
public:
    enum class Communicating
    {
        Stopped = 1,
        Started,
        // Reported again and again during long work; the views are not told each time.
        StillRunning
    };

    virtual ~IDTMStatus() = default;

    // A transition that the life cycle doesn't have raises ErrorCode::InvalidStateTransition. The observers, and with
    // them the frame, are told before it returns, also of the communication error that was the cause.
    virtual void SetState(FdtState state, const std::string& communicationError = {}) = 0;
    virtual FdtState GetState() const = 0;
    // Raise ErrorCode::RejectedByStateMachine when the present state doesn't allow the call.
    virtual void VerifyCondition(FdtCondition condition) const = 0;
    virtual void VerifyCondition(FrameCall call) const = 0;

    virtual void SetDataSetState(Fdt::DataSetState state) = 0;
    virtual Fdt::DataSetState GetDataSetState() const = 0;
    virtual void SetIsModifiedInDevice(bool isModified) = 0;
    virtual bool IsModifiedInDevice() const = 0;
    virtual void SetIsCommunicating(Communicating mode) = 0;
    virtual void SetIsCommunicating(bool isCommunicating) = 0;
    // A busy DTM refuses to be released.
    virtual void SetBusy(bool isBusy) = 0;
    virtual bool IsBusy() const = 0;
    virtual void CanOpenPrivateDialog(bool isEnabled) = 0;
    virtual bool IsPrivateDialogEnabled() const = 0;

    // The device's name for its users; it marks the DTM's records in the log.
    virtual std::string GetTag() const = 0;
    // The DTM's name in the frame's project.
    virtual std::string GetSystemTag() const = 0;
    virtual std::string GetVersionInfo() const = 0;
    virtual std::string GetLanguage() const = 0;
    virtual bool IsFdt121() const = 0;
};
