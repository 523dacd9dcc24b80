#pragma once

#include "Framework/Context/IConnectionStatus.h"
#include "Infrastructure/FdtEnumerations.h"

#include <string>

// What the DTM is doing, for all its parts and from any of its threads.
class IDTMStatus : public IConnectionStatus
{
public:
    enum class Communicating
    {
        Stopped = 1,
        Started,
        // Reported again and again during long work; the views are not told each time.
        StillRunning
    };

    using IConnectionStatus::VerifyCondition;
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

    // The DTM's name in the frame's project.
    virtual std::string GetSystemTag() const = 0;
    virtual std::string GetVersionInfo() const = 0;
    virtual std::string GetLanguage() const = 0;
    virtual bool IsFdt121() const = 0;
};
