#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"

// What every HART device has without its description saying so.
namespace StandardParameter
{
enum Id : std::uint32_t
{
    device_status = 0,
    polling_address = 1,
    tag = 2,
};
}
extern const std::span<const ParameterDescription> standardHartParameters;
