#pragma once

#include <optional>
#include <string>

class CDevice;

enum class ControlKind
{
    Online,
    Offline
};

// Shows a control of the DTM in a window until the user closes it. With a file name, writes a picture of what the
// window shows once it has settled, and closes it.
void ShowControl(CDevice& device, ControlKind kind, const std::optional<std::string>& picture);
