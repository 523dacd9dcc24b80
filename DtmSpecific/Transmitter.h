#pragma once

#include "DeviceModel/DeviceDescription.h"
#include "DtmSpecific/ParameterIds.h"

#include <cstdint>
#include <optional>

class CHARTDeviceModel;

extern const DeviceDescription transmitter;

// Which measurements are the device's variables.
constexpr std::uint32_t dynamicVariableCodes[] = {Parameter::primary_variable_code, Parameter::secondary_variable_code,
                                                  Parameter::tertiary_variable_code,
                                                  Parameter::quaternary_variable_code};

// The numbers are the names under which the models are sold.
enum class TransmitterModel : std::uint32_t
{
    Model3719 = 3719,
    Model4927 = 4927,
};

// By the device type that a device or the frame names.
std::optional<TransmitterModel> FindTransmitterModel(std::uint32_t deviceType);

// Which model the device model stands for: decides the device it accepts, and what some parameters offer.
void SelectTransmitterModel(CHARTDeviceModel& deviceModel, TransmitterModel model);
