#pragma once

#include "DeviceModel/Context/IDeviceModelHost.h"
#include "Framework/Core/RequestWorker.h"

#include <cstdint>
#include <string>

class CDTMCoreImpl;

// What a control asks for while its user works with values: edits of the data set that are applied or discarded, and
// the device methods around an edit. `uiKind` tells online from offline controls.
class CEditSessions
{
public:
    explicit CEditSessions(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // The data set that a kind of user interface works with. That of the simulation is made when it is first asked for.
    std::int32_t GetDataSet(std::int32_t uiKind);

    // Answers whether the action was accepted, or for MayClose whether the control may close.
    bool Manage(std::int32_t uiKind, Fdt::EditSessionAction action, const std::string& data);

    // Gives the reason for a refusal; empty when the value was accepted.
    std::string SetEngineeringValue(std::int32_t uiKind, std::uint32_t parameterId, const std::string& value);

private:
    std::string EnterValue(std::int32_t dataSet, std::uint32_t parameterId, const std::string& value);
    bool Push(CRequestWorker::Place place, std::function<void(const std::stop_token&)> run);
    // Runs when the expected device is there.
    bool PushForDevice(CRequestWorker::Place place, std::function<void(const std::stop_token&)> run);
    bool PushEditAction(std::function<void()> run, std::string_view disconnectedKey);

    bool HasPreEditAction(std::int32_t dataSet, const std::string& listOfControls) const;
    bool HasPostEditAction(std::int32_t dataSet, std::uint32_t parameterId) const;

    bool ApplyData(const std::string& data);
    bool ApplyOfflineChanges();
    bool DiscardChanges(std::int32_t dataSet);
    bool MayClose(std::int32_t uiKind);
    void UpdateOfflineNavigation();
    void RegisterDocumentation(const std::string& data);

    CDTMCoreImpl& m_dtm;
};
