#pragma once

#include "DeviceModel/Context/DeviceModelHost.h"

#include <string>

// The device model's surroundings in a terminal: messages and the progress go to the standard error stream.
class CConsoleHost final : public IDeviceModelHost
{
public:
    void SignalError(const std::string& message) override;
    void SignalProgress(const std::string& title, int percent, bool show) override;
    void ShowError(const std::string& title, const std::string& message) override;
    // Nobody is there to answer: nothing is done that needs an agreement.
    bool AskUser(const std::string& title, const std::string& question) override;

    void NotifyAll(Notification notification, const std::string& text) override;
    void NotifyByFunctionId(const std::string&, std::int32_t, const std::string&) override {}
    void SetIsModifiedInDevice() override {}
    void SetDataSetState(Fdt::DataSetState) override {}
    void PublishDataSet() override {}

private:
    void EndProgressLine();

    std::string m_progress;
};
