#pragma once

#include <cstdint>
#include <string>

// What the device model asks of the DTM around it.
class IDeviceModelHost
{
public:
    virtual ~IDeviceModelHost() = default;

    // Tells the frame of a failure.
    virtual void SignalError(const std::string& message) = 0;
    // Asks the frame to show the user a message and waits until it was read.
    virtual void ShowError(const std::string& title, const std::string& message) = 0;
    // Queues a notification for every user interface.
    virtual void NotifyAll(std::int32_t notification, const std::string& text) = 0;
    // A value in the device was changed.
    virtual void SetIsModifiedInDevice() = 0;
};
