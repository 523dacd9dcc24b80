#pragma once

#include "DeviceModel/Context/DeviceModelHost.h"

class CDTMCoreImpl;

// Passes on to the DTM what its device model asks for.
class CDeviceModelHost final : public IDeviceModelHost
{
public:
    explicit CDeviceModelHost(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    void NotifyByFunctionId(const std::string& functionId, Fdt::Notification event,
                            const std::string& payload) override;
    void NotifyAll(Fdt::Notification notification, const std::string& text) override;
    void SignalError(const std::string& message) override;
    void SignalProgress(const std::string& title, int percent, bool show) override;
    void ShowError(const std::string& title, const std::string& message) override;
    bool AskUser(const std::string& title, const std::string& question) override;
    void SetIsModifiedInDevice() override;
    void SetDataSetState(Fdt::DataSetState state) override;
    void PublishDataSet() override;

private:
    CDTMCoreImpl& m_dtm;
};
