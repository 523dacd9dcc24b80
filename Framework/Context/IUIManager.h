#pragma once

#include "DeviceModel/Context/IDeviceModelHost.h"
#include "Platform/Com/Unknown.h"

#include <string>

// The controls that are open on the DTM. A control is named by the system tag that the frame gave it; the user
// interface that it shows by its id, normally the control's ProgID.
class IUIManager
{
public:
    virtual ~IUIManager() = default;

    // Queued for every control, or for the one that shows the user interface; never waits for a control.
    virtual void NotifyAll(Fdt::Notification notification, const std::string& text) = 0;
    virtual void NotifyControl(const std::string& uiId, Fdt::Notification notification, const std::string& text) = 0;

    virtual void RegisterControl(const std::string& uiId, const std::string& systemTag,
                                 const Com::Ptr<Com::IUnknown>& control) = 0;
    // False when no control has this tag, in whatever case.
    virtual bool UnregisterControl(const std::string& systemTag) = 0;
    virtual bool HasRegisteredControls() const = 0;
    // Asks the frame to close the control, from another thread.
    virtual bool CloseActiveXRequest(const std::string& systemTag) = 0;
    // Closes the controls and ends the notifications.
    virtual void Terminate() = 0;
};
