/*
 * Joins the device model to the simulated transmitter and to a host that records calls instead of
 * showing anything. CTransmitterModel owns these parts, selects the transmitter model and gives
 * access to the offline data set by text. What the device model reports is kept in the host's
 * public fields; a test sets answer and keepsData beforehand to choose how the host replies.
 */
#pragma once

#include "DeviceModel/Context/IDeviceModelHost.h"
#include "DeviceModel/HartDeviceModel.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/Transmitter.h"
#include "Infrastructure/LanguageSupport.h"
#include "tests/DeviceModel/TransmitterAccess.h"

// Keeps what the device model tells its host.
struct CRecordingHost : IDeviceModelHost
{
    std::vector<std::string> errors;
    std::vector<std::string> dialogs;
    std::vector<int> progress;
    std::vector<std::string> notifications;
    bool isProgressShown = false;
    bool isModifiedInDevice = false;
    int questions = 0;
    bool answer = false;
    bool keepsData = true;
    int transfers = 0;

    void SignalError(const std::string& message) override { errors.push_back(message); }
    void SignalProgress(const std::string&, int percent, bool show) override
    {
        // The percentages pile up while the flag keeps the latest state, so a test can check both
        // the whole course and its end.
        progress.push_back(percent);
        isProgressShown = show;
    }
    void ShowError(const std::string&, const std::string& message) override { dialogs.push_back(message); }
    void ShowInformation(const std::string&, const std::string& message) override { dialogs.push_back(message); }
    bool AskUser(const std::string&, const std::string&) override
    {
        ++questions;
        return answer;
    }
    void NotifyAll(Fdt::Notification notification, const std::string& text) override
    {
        // Number and text are joined, as in "142 success".
        notifications.push_back(fmt::format("{} {}", static_cast<std::int32_t>(notification), text));
    }
    void NotifyByFunctionId(const std::string&, Fdt::Notification, const std::string&) override {}
    std::shared_ptr<void> BeginMethod() override { return std::make_shared<int>(); }
    void SetIsModifiedInDevice() override { isModifiedInDevice = true; }
    bool KeepTransferredData() override
    {
        ++transfers;
        return keepsData;
    }
};

// The system's own texts, for the time of a test.
class CEnglish
{
public:
    CEnglish() { GetLanguageSupport().SetLanguage(SOURCE_DIR "/NLS/Language.xml", "1033", replace); }
    ~CEnglish()
    {
        GetLanguageSupport().SetLanguageFromString(
            R"(<nls><languages><language lcid="1033" code="en"/></languages></nls>)", "1033", replace);
    }
    // A copy would replace the texts in its destructor while the first object still needs them.
    CEnglish(const CEnglish&) = delete;
    CEnglish& operator=(const CEnglish&) = delete;

private:
    static constexpr auto replace = CLanguageSupport::Load::Replace;
};

// A device model with its transmitter.
struct CTransmitterModel
{
    explicit CTransmitterModel(const std::string& options = {}) : access(options)
    {
        SelectTransmitterModel(device, TransmitterModel::Model4927);
    }

    std::string GetText(std::uint32_t id) { return dataSet.GetPrimitiveParameter(id).GetEngineeringValue(); }
    // The edit stays pending until ApplyEdit. A refused text ends the test case here.
    void Edit(std::uint32_t id, std::string_view text)
    {
        std::string message;
        REQUIRE(dataSet.GetPrimitiveParameter(id).SetFromEngineeringValue(text, message));
    }

    // The order of the members counts: device is built from access and host, and dataSet from
    // device. Destruction runs backwards, so the device model ends before its host, its connection
    // and the texts.
    CEnglish english;
    CTransmitterAccess access;
    CRecordingHost host;
    CHARTDeviceModel device{transmitter, access, host};
    CVirtualMemory& dataSet = device.GetParameters().GetVirtualMemory(CParameters::offline);
};
