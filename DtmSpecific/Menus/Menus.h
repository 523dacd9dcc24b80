#pragma once

#include "DeviceModel/Views/MenuDescription.h"

#include <span>

// The online and the offline user interface of the transmitter, and that of the simulation.
extern const std::span<const UserInterfaceDescription> transmitterUserInterfaces;
