/*
 * Describes, as compile-time constants, the parameters that identify the device: its codes,
 * revisions and serial numbers, and the tags and texts that a plant assigns. Most of what the
 * device reports about itself is read-only, while the tag, message, descriptor, date and assembly
 * number carry no such flag.
 */
#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/DeviceTypes.h"
#include "DtmSpecific/Parameters/Manufacturers.h"
#include "DtmSpecific/Parameters/ParameterRow.h"

// Who the device is, and how the plant names it.
// clang-format off
namespace ParameterTable
{
// The codes have a gap at 5, so an entry's position is not its code: the entry at position 5 has
// code 6. Look entries up by code.
constexpr EnumEntry physicalSignalingValues[] = {
    {0, "bell_202_current"},
    {1, "bell_202_voltage"},
    {2, "rs_485"},
    {3, "rs_232"},
    {4, ownText},
    {6, "special"},
};

// Bit weights that combine: 65 is 64 + 1, so psk_capable_device and Multisens_Dev are both set.
// The weights 16 and 32 have no entry.
constexpr EnumEntry deviceFlagsBits[] = {
    {1, "Multisens_Dev"},
    {2, "EEPROM_Ctrl"},
    {4, "protocol_bridge_device"},
    {8, ownBitText},
    {64, "psk_capable_device"},
    {128, "psk_loop_current_disabled"},
};

// Both ends belong to universal_revision: its default of 7 is the lower end, and 255 is the most a
// UInt8 can hold. If the lower end rises above 7, the default has to move with it.
constexpr NumericRange revisions[] = {{7, 255}};

// Texts sets the label and help keys, which often differ from the parameter name:
// transmitter_revision takes field_device_revision_help, and device_id takes
// device_identification. Renaming a parameter therefore leaves its texts alone. longTag is plain
// ASCII, whereas message and descriptor are packed ASCII, which in HART puts four characters into
// three bytes, so 32 characters take 24 bytes.
constexpr Row identity[] = {
    Ascii(deviceSerialNumber, "deviceSerialNumber", 24).Help({}).ReadOnly(),
    Enum8(physical_signaling_code, "physical_signaling_code", physicalSignalingValues)
        .Texts("physical_signalling_code", "physical_signalling_code_help").ReadOnly(),
    Enum8(operatingMode, "operatingMode", reservedValue).Texts("operating_mode_1", "operating_mode_1_help").ReadOnly(),
    BitEnum8(device_flags, "device_flags", deviceFlagsBits).Texts("device_flags", "field_device_flags_help").ReadOnly(),
    Enum8(device_profile, "device_profile", ownValues<1, 2, 3, 4, 129, 130, 131, 132, 140, 141, 142, 144>).ReadOnly(),
    Enum16(country_code, "country_code", ownValues<21843, 19024, 17477, 18002, 17747, 21077, 17230>),
    Enum8(si_control, "si_control", ownValues<0, 1>),
    Enum16(manufacturer_id, "manufacturer_id", ownValues<109>).Texts("manufacturer_id", "manufacturer_id_code_help")
        .ReadOnly(),
    Enum16(private_label_distributor, "private_label_distributor", ownValues<109>)
        .Texts("private_label_distributor", "private_label_distributor_help").ReadOnly(),
    Enum16(device_type, "device_type", ownValues<model4927>).Texts("device_type", "manufacturers_device_type_help")
        .ReadOnly(),
    UInt8(universal_revision, "universal_revision").Texts("universal_revision", "universal_revision_help")
        .Range(revisions).Default(7).ReadOnly(),
    UInt8(transmitter_revision, "transmitter_revision").Texts("transmitter_revision", "field_device_revision_help")
        .ReadOnly(),
    UInt8(software_revision, "software_revision").Texts("software_revision", "field_device_software_revision_help")
        .ReadOnly(),
    UInt8(hardware_revision, "hardware_revision").Texts("hardware_revision", "hardware_revision_help").ReadOnly(),
    UInt24(device_id, "device_id").Texts("device_identification", "field_device_identification_help").ReadOnly(),
    UInt8(max_num_device_variables, "max_num_device_variables")
        .Texts("maximum_number_of_device_variables", "maximum_number_of_device_variables_help").ReadOnly(),
    UInt16(config_change_counter, "config_change_counter")
        .Texts("configuration_change_counter", "configuration_change_counter_help").ReadOnly().Dynamic(),
    Ascii(longTag, "longTag", 32).Texts("long_tag", "long_tag_help"),
    PackedAscii(message, "message", 32).Texts("message", "message_help"),
    PackedAscii(descriptor, "descriptor", 16).Texts("descriptor", "discriptor_help"),
    Date(date, "date").Texts("date", "date_help"),
    UInt24(final_assembly_number, "final_assembly_number").Texts("final_assembly_number", "final_assembly_number_help")
        .Formats({}, "%8u"),
};
}
