#pragma once

#include "UiFramework/Basics/ValueState.h"

#include <QIcon>
#include <QPixmap>
#include <cstdint>
#include <string>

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
    // What the device says of itself.
    DiagnosisOff,
    DiagnosisFailure,
    DiagnosisFunctionalCheck,
    DiagnosisOffSpecification,
    DiagnosisMaintenanceRequired,
    DiagnosisOk,
    // Buttons.
    NavigationTree,
    Help,
    Print
};

QIcon GetIcon(IconKey key);

QIcon GetStateIcon(ValueState state);

// With the folder of this module for a relative path, or one that was added; null when there is none such. Where a
// picture has no transparent parts of its own, the colour of its corner counts as its background.
QPixmap LoadPicture(const std::string& path);
// One that this module brings along for layout descriptions; null when there is none with this number.
QPixmap LoadPicture(std::uint32_t resourceId);
// Stands for a file of this name from then on, in all windows of this module. False when there is one already.
bool AddPicture(const std::string& path, const QImage& picture);
