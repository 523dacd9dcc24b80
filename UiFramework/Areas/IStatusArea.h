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

// The bar along the bottom edge that tells how things stand.
class IStatusArea
{
public:
    virtual ~IStatusArea() = default;

    virtual void SetInfoText(const std::string& text) = 0;
    virtual void SetEditTarget(EditTarget target) = 0;
    // Changes go to the device at once.
    virtual void SetDirectMode(bool direct) = 0;
    // The worst state of all views; the harmless ones show nothing.
    virtual void SetValueState(ValueState worst) = 0;
    virtual void ShowProgress(bool show) = 0;
    virtual void SetProgressPos(int percent) = 0;
};
