#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"

// What every HART device has without its description saying so.
extern const std::span<const ParameterDescription> standardHartParameters;
