#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"

// Every parameter of the transmitter, by ascending id.
extern const std::span<const ParameterDescription> transmitterParameters;
