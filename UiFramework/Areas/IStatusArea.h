#pragma once

#include "UiFramework/Basics/ValueState.h"

#include <string>

// Where a changed value goes.
enum class EditTarget
{
    DataSet,
    DataSetLocked,
    Device,
    DeviceLocked,
    DeviceAndDataSet,
    DeviceAndDataSetLocked
};

// What the device says of its own health.
enum class DiagnosisState
{
    Deactivated,
    Failure,
    FunctionalCheck,
    OffSpecification,
    MaintenanceRequired,
    Ok,
    Unknown
};

// The bar along the bottom edge that tells how things stand.
class IStatusArea
{
public:
    virtual ~IStatusArea() = default;

    // A device that does not answer is not shown as connected, whatever the core says of the connection.
    virtual void SetAnswering(bool answers) = 0;
    virtual void SetInfoText(const std::string& text) = 0;
    virtual void SetEditTarget(EditTarget target) = 0;
    // Changes go to the device at once.
    virtual void SetDirectMode(bool direct) = 0;
    // The worst state of all views; the harmless ones show nothing.
    virtual void SetValueState(ValueState worst) = 0;
    // An unknown one shows nothing. A click on it raises a `CStatusAreaEvent`.
    virtual void SetDiagnosisState(DiagnosisState state) = 0;
    virtual void EnableDiagnosisClick(bool enable) = 0;
    // From now on the core's reports of it are passed over.
    virtual void HideDataSetState() = 0;
    virtual void ShowProgress(bool show) = 0;
    // Per cent at first.
    virtual void SetProgressRange(int minimum, int maximum) = 0;
    virtual void SetProgressPos(int position) = 0;
    virtual void OffsetProgressPos(int delta) = 0;
};
