#pragma once

#include "UiFramework/Basics/ValueState.h"

#include <QIcon>

// The small pictures of the areas and the parameter controls. They take the colours of the palette, light or dark, and
// stay sharp at any size.
enum class IconKey
{
    // States of a value.
    ValueCurrent,
    ValueRefreshing,
    ValueOfDataSet,
    ValueModified,
    ValueInvalid,
    ValueNotAvailable,
    // Connection to the device.
    Connected,
    Disconnected,
    Connecting,
    Disconnecting,
    StandBy,
    Disturbed,
    Communicating,
    CommunicatingAgain, // alternates with the one before
    // Where changes go.
    DataSet,
    Device,
    DeviceAndDataSet,
    Locked,
    DirectMode,
    DataSetDiffers,
    // Buttons.
    NavigationTree,
    Print
};

QIcon GetIcon(IconKey key);

QIcon GetStateIcon(ValueState state);
