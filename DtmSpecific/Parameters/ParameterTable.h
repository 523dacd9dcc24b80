#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"

// Every parameter of the transmitter, by ascending id.
extern const std::span<const ParameterDescription> transmitterParameters;
// The records and the arrays that name the parameters.
extern const std::span<const GroupDescription> transmitterCollections;
extern const std::span<const GroupDescription> transmitterIndexArrays;
