#pragma once

#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Fdt/ControlProtocol.h"

#include <memory>
#include <string>

// Brings a store's events to the user interface that is registered under a function id. Must only queue them.
class IParameterNotificationSink
{
public:
    virtual ~IParameterNotificationSink() = default;
    virtual void NotifyByFunctionId(const std::string& functionId, Fdt::Notification event,
                                    const std::string& payload) = 0;
};

// What the device model asks of the DTM around it, from any thread.
class IDeviceModelHost : public IParameterNotificationSink
{
public:
    // Tells the frame of a failure.
    virtual void SignalError(const std::string& message) = 0;
    // Moves the frame's progress display, or hides it.
    virtual void SignalProgress(const std::string& title, int percent, bool show) = 0;
    // Asks the frame to show the user a message and waits until it was read.
    virtual void ShowError(const std::string& title, const std::string& message) = 0;
    // The same for what is no failure, and without waiting.
    virtual void ShowInformation(const std::string& title, const std::string& message) = 0;
    // True when the user answers OK and not Cancel.
    virtual bool AskUser(const std::string& title, const std::string& question) = 0;
    // Queues a notification for every user interface.
    virtual void NotifyAll(Fdt::Notification notification, const std::string& text) = 0;

    // Asked before each device method. Empty when none may begin; else it is held until the method's end.
    virtual std::shared_ptr<void> BeginMethod() = 0;

    // A value in the device was changed.
    virtual void SetIsModifiedInDevice() = 0;
    // Device and data set agree now. False, and the frame was told why, when the data set must stay as it was.
    virtual bool KeepTransferredData() = 0;
};
