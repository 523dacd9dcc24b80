/*
 * Defines the constant description rows of three HART parameters, the polling address, the tag and
 * the device status, and exposes them as one span.
 */
#include "DeviceModel/Parameters/StandardHartParameters.h"

namespace
{
constexpr NumericRange pollingAddresses[] = {{0, 63}};

enum Gravity : std::uint8_t
{
    Remark,
    Warning,
    Failure,
};

// Each value is a single bit, so states can be combined: a status byte of 48 has bits 16 and 32
// set, more_status_available and cold_start.
constexpr EnumEntry deviceStatusBits[] = {
    {1, "PV_out_of_limits", {}, Warning},           {2, "Non_PV_out_of_limits", {}, Warning},
    {4, "PV_analog_output_saturated", {}, Warning}, {8, "PV_analog_output_fixed", {}, Warning},
    {16, "more_status_available", {}, Remark},      {32, "cold_start", {}, Remark},
    {64, "configuration_changed", {}, Remark},      {128, "device_malfunction", {}, Failure},
};

constexpr ParameterDescription parameters[] = {
    {.id = StandardParameter::polling_address,
     .name = "polling_address",
     .type = DataType::UInt8,
     .label = "STANDARD_HART_ADDRESS_LABEL",
     .help = "STANDARD_HART_ADDRESS_HELP",
     .ranges = pollingAddresses},
    {.id = StandardParameter::tag,
     .name = "tag",
     .type = DataType::PackedAscii,
     .length = 8,
     .label = "STANDARD_HART_TAG_LABEL",
     .help = "STANDARD_HART_TAG_HELP"},
    {.id = StandardParameter::device_status,
     .name = "device_status",
     .type = DataType::BitEnum8,
     .label = "STANDARD_HART_DEVICE_STATUS_LABEL",
     .help = "FIELD_DEVICE_STATUS_HELP",
     .entries = deviceStatusBits,
     .style = EnumStyle::Lamps,
     .handling = Handling::ReadOnly,
     .dynamic = true},
};
}

// Views the array above, which has static storage, so the span stays valid for the whole run.
const std::span<const ParameterDescription> standardHartParameters = parameters;
