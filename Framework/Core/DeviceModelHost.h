#pragma once

#include "DeviceModel/Context/IDeviceModelHost.h"
#include "Framework/Base/Gate.h"

#include <stop_token>

class CDTMCoreImpl;

// Passes on to the DTM what its device model asks for.
class CDeviceModelHost final : public IDeviceModelHost
{
public:
    // A device method that was accepted for a user and waits for its turn.
    struct AcceptedMethod
    {
        CGate::Pass pass;
        std::stop_token stop;
    };

    explicit CDeviceModelHost(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // On the worker: the next method to begin is this one.
    void SetNextMethod(AcceptedMethod method) { m_nextMethod = std::move(method); }

    void NotifyByFunctionId(const std::string& functionId, Fdt::Notification event,
                            const std::string& payload) override;
    void NotifyAll(Fdt::Notification notification, const std::string& text) override;
    void SignalError(const std::string& message) override;
    void SignalProgress(const std::string& title, int percent, bool show) override;
    void ShowError(const std::string& title, const std::string& message) override;
    void ShowInformation(const std::string& title, const std::string& message) override;
    bool AskUser(const std::string& title, const std::string& question) override;
    std::shared_ptr<void> BeginMethod() override;
    void SetIsModifiedInDevice() override;
    bool KeepTransferredData() override;

private:
    CDTMCoreImpl& m_dtm;
    AcceptedMethod m_nextMethod;
};
