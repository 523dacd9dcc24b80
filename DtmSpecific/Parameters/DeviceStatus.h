/*
 * Describes the status bytes of the device as rows of eight bits, each with a list that gives a
 * text to its bits. All rows are read-only and dynamic, since the device alone decides these
 * values and they change while it runs. The lists stand first and the rows at the end pick them by
 * name, so a list has no effect until a row refers to it. Bits with texts shared between
 * parameters use written lists or reservedBit from CodeTables.h, while the standardized bytes
 * mostly give just their bit numbers as template arguments. A bit without an entry has no text
 * here, even if the device sets it.
 */
#pragma once

#include "DtmSpecific/Parameters/CodeTables.h"
#include "DtmSpecific/Parameters/ParameterRow.h"

// What the device reports of its own state.
// clang-format off
namespace ParameterTable
{
// Has the same bits as extendedDeviceStatusCodes in CodeTables.h, but bit 4 takes ownBitText here,
// where the code table has ownText. The two markers differ because this list describes bits of a
// BitEnum, so the lists cannot simply be merged.
constexpr EnumEntry extendedFldDeviceStatusBits[] = {
    {1, "maintenance_required"},
    {2, "device_variable_alert"},
    {4, ownBitText},
};

// The number in a key is the value of the bit and not its position: the third bit has the value 4
// and the key ends in 0_4_BitEnumDescr. Only three bits have a text. A byte of 5 is 4 + 1 and
// shows the first and the third.
constexpr EnumEntry specificStatus0Bits[] = {
    {1, "device_specific_status_0_1_BitEnumDescr"},
    {2, "device_specific_status_0_2_BitEnumDescr"},
    {4, "device_specific_status_0_4_BitEnumDescr"},
};

// The same bits as in the list for byte 0, but with other keys, because a bit means something
// different in each byte. The first digit of a key is the byte and the second the bit.
constexpr EnumEntry specificStatus1Bits[] = {
    {1, "device_specific_status_1_1_BitEnumDescr"},
    {2, "device_specific_status_1_2_BitEnumDescr"},
    {4, "device_specific_status_1_4_BitEnumDescr"},
};

// The bits 16 and 128 are not listed, so the series goes from 8 to 32. With a byte of 48, which is
// 32 + 16, only the part 32 finds a text. A new entry needs the value of its bit in the key as
// well, to keep to the pattern.
constexpr EnumEntry specificStatus2Bits[] = {
    {1, "device_specific_status_2_1_BitEnumDescr"},
    {2, "device_specific_status_2_2_BitEnumDescr"},
    {4, "device_specific_status_2_4_BitEnumDescr"},
    {8, "device_specific_status_2_8_BitEnumDescr"},
    {32, "device_specific_status_2_32_BitEnumDescr"},
    {64, "device_specific_status_2_64_BitEnumDescr"},
};

constexpr EnumEntry statusByte0[] = {
    {1, "fld_dev_stat0_1"}, {2, "fld_dev_stat0_2"}, {4, "fld_dev_stat0_3"}, {8, "fld_dev_stat0_4"},
    {16, "fld_dev_stat0_5"}, {32, "fld_dev_stat0_6"}, {64, "fld_dev_stat0_7"}, {128, "fld_dev_stat0_8"},
};

constexpr EnumEntry statusByte1[] = {
    {1, "fld_dev_stat1_1"}, {2, "fld_dev_stat1_2"}, {4, "fld_dev_stat1_3"}, {8, "fld_dev_stat1_4"},
    {16, "fld_dev_stat1_5"}, {32, "fld_dev_stat1_6"}, {64, "fld_dev_stat1_7"}, {128, "fld_dev_stat1_8"},
};

constexpr EnumEntry statusByte2[] = {
    {1, "fld_dev_stat2_1"}, {2, "fld_dev_stat2_2"}, {4, "fld_dev_stat2_3"}, {8, "fld_dev_stat2_4"},
    {16, "fld_dev_stat2_5"}, {32, "fld_dev_stat2_6"}, {64, "fld_dev_stat2_7"}, {128, "fld_dev_stat2_8"},
};

constexpr EnumEntry statusByte3[] = {
    {1, "fld_dev_stat3_1"}, {2, "fld_dev_stat3_2"}, {4, "fld_dev_stat3_3"}, {8, "fld_dev_stat3_4"},
    {16, "fld_dev_stat3_5"}, {32, "fld_dev_stat3_6"}, {64, "fld_dev_stat3_7"}, {128, "fld_dev_stat3_8"},
};

// In this list and the ones for the later bytes, all eight bits have an entry, and the key ends in
// the position of the bit, counted from 1. Bit 1 has the key fld_dev_stat4_1, bit 8 has
// fld_dev_stat4_4 and bit 128 has fld_dev_stat4_8. This differs from the lists for single
// device-specific bytes above, where the key ends in the value, so a key must not be copied from
// one kind to the other. A byte of 144 is 128 + 16 and shows the texts 8 and 5.
constexpr EnumEntry statusByte4[] = {
    {1, "fld_dev_stat4_1"}, {2, "fld_dev_stat4_2"}, {4, "fld_dev_stat4_3"}, {8, "fld_dev_stat4_4"},
    {16, "fld_dev_stat4_5"}, {32, "fld_dev_stat4_6"}, {64, "fld_dev_stat4_7"}, {128, "fld_dev_stat4_8"},
};

constexpr EnumEntry statusByte5[] = {
    {1, "fld_dev_stat5_1"}, {2, "fld_dev_stat5_2"}, {4, "fld_dev_stat5_3"}, {8, "fld_dev_stat5_4"},
    {16, "fld_dev_stat5_5"}, {32, "fld_dev_stat5_6"}, {64, "fld_dev_stat5_7"}, {128, "fld_dev_stat5_8"},
};

// The numbers jump from 5 to 14. They are the numbers of the status bytes and not a count of the
// lists, so the gap must not be closed by renumbering: the keys and the rows below use the same
// numbers.
constexpr EnumEntry statusByte14[] = {
    {1, "fld_dev_stat14_1"}, {2, "fld_dev_stat14_2"}, {4, "fld_dev_stat14_3"}, {8, "fld_dev_stat14_4"},
    {16, "fld_dev_stat14_5"}, {32, "fld_dev_stat14_6"}, {64, "fld_dev_stat14_7"}, {128, "fld_dev_stat14_8"},
};

constexpr EnumEntry statusByte15[] = {
    {1, "fld_dev_stat15_1"}, {2, "fld_dev_stat15_2"}, {4, "fld_dev_stat15_3"}, {8, "fld_dev_stat15_4"},
    {16, "fld_dev_stat15_5"}, {32, "fld_dev_stat15_6"}, {64, "fld_dev_stat15_7"}, {128, "fld_dev_stat15_8"},
};

constexpr EnumEntry statusByte16[] = {
    {1, "fld_dev_stat16_1"}, {2, "fld_dev_stat16_2"}, {4, "fld_dev_stat16_3"}, {8, "fld_dev_stat16_4"},
    {16, "fld_dev_stat16_5"}, {32, "fld_dev_stat16_6"}, {64, "fld_dev_stat16_7"}, {128, "fld_dev_stat16_8"},
};

constexpr EnumEntry statusByte17[] = {
    {1, "fld_dev_stat17_1"}, {2, "fld_dev_stat17_2"}, {4, "fld_dev_stat17_3"}, {8, "fld_dev_stat17_4"},
    {16, "fld_dev_stat17_5"}, {32, "fld_dev_stat17_6"}, {64, "fld_dev_stat17_7"}, {128, "fld_dev_stat17_8"},
};

constexpr EnumEntry statusByte18[] = {
    {1, "fld_dev_stat18_1"}, {2, "fld_dev_stat18_2"}, {4, "fld_dev_stat18_3"}, {8, "fld_dev_stat18_4"},
    {16, "fld_dev_stat18_5"}, {32, "fld_dev_stat18_6"}, {64, "fld_dev_stat18_7"}, {128, "fld_dev_stat18_8"},
};

constexpr EnumEntry statusByte19[] = {
    {1, "fld_dev_stat19_1"}, {2, "fld_dev_stat19_2"}, {4, "fld_dev_stat19_3"}, {8, "fld_dev_stat19_4"},
    {16, "fld_dev_stat19_5"}, {32, "fld_dev_stat19_6"}, {64, "fld_dev_stat19_7"}, {128, "fld_dev_stat19_8"},
};

constexpr EnumEntry statusByte20[] = {
    {1, "fld_dev_stat20_1"}, {2, "fld_dev_stat20_2"}, {4, "fld_dev_stat20_3"}, {8, "fld_dev_stat20_4"},
    {16, "fld_dev_stat20_5"}, {32, "fld_dev_stat20_6"}, {64, "fld_dev_stat20_7"}, {128, "fld_dev_stat20_8"},
};

constexpr EnumEntry statusByte21[] = {
    {1, "fld_dev_stat21_1"}, {2, "fld_dev_stat21_2"}, {4, "fld_dev_stat21_3"}, {8, "fld_dev_stat21_4"},
    {16, "fld_dev_stat21_5"}, {32, "fld_dev_stat21_6"}, {64, "fld_dev_stat21_7"}, {128, "fld_dev_stat21_8"},
};

constexpr EnumEntry statusByte22[] = {
    {1, "fld_dev_stat22_1"}, {2, "fld_dev_stat22_2"}, {4, "fld_dev_stat22_3"}, {8, "fld_dev_stat22_4"},
    {16, "fld_dev_stat22_5"}, {32, "fld_dev_stat22_6"}, {64, "fld_dev_stat22_7"}, {128, "fld_dev_stat22_8"},
};

constexpr EnumEntry statusByte23[] = {
    {1, "fld_dev_stat23_1"}, {2, "fld_dev_stat23_2"}, {4, "fld_dev_stat23_3"}, {8, "fld_dev_stat23_4"},
    {16, "fld_dev_stat23_5"}, {32, "fld_dev_stat23_6"}, {64, "fld_dev_stat23_7"}, {128, "fld_dev_stat23_8"},
};

// The last of the numbered bytes. A further one needs its list, with the byte number in all eight
// keys, and a row in deviceStatus that names the list.
constexpr EnumEntry statusByte24[] = {
    {1, "fld_dev_stat24_1"}, {2, "fld_dev_stat24_2"}, {4, "fld_dev_stat24_3"}, {8, "fld_dev_stat24_4"},
    {16, "fld_dev_stat24_5"}, {32, "fld_dev_stat24_6"}, {64, "fld_dev_stat24_7"}, {128, "fld_dev_stat24_8"},
};

// All rows are BitEnum8, so several texts can apply at the same time and a value of 0 means that
// no listed bit is set. From device_specific_status_3 on, the rows name their label and help
// explicitly, and the help key follows the pattern field_device_status_N_help with the number of
// the byte; the rows for bytes 0 to 2 name no texts. The highest bit of standardized_status_0 is
// 64, so 128 is not described there. The two analog channel rows list the same four bits, 1, 2, 4
// and 8, as their code tables in CodeTables.h, but as lists of their own.
constexpr Row deviceStatus[] = {
    BitEnum8(extended_fld_device_status, "extended_fld_device_status", extendedFldDeviceStatusBits)
        .Texts("extended_field_device_status", "extended_field_device_status_help").ReadOnly().Dynamic(),
    BitEnum8(standardized_status_0, "standardized_status_0", ownBits<1, 2, 4, 8, 16, 32, 64>).ReadOnly().Dynamic(),
    BitEnum8(standardized_status_1, "standardized_status_1", reservedBit).ReadOnly().Dynamic(),
    BitEnum8(standardized_status_2, "standardized_status_2", ownBits<1, 2>).ReadOnly().Dynamic(),
    BitEnum8(standardized_status_3, "standardized_status_3", ownBits<1, 4, 8>).ReadOnly().Dynamic(),
    BitEnum8(analog_channel_saturated1, "analog_channel_saturated1", ownBits<1, 2, 4, 8>)
        .Texts("analog_output_saturated", "analog_output_saturated_help").ReadOnly().Dynamic(),
    BitEnum8(analog_channel_fixed1, "analog_channel_fixed1", ownBits<1, 2, 4, 8>)
        .Texts("analog_output_fixed", "analog_output_fixed_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_0, "device_specific_status_0", specificStatus0Bits).ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_1, "device_specific_status_1", specificStatus1Bits).ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_2, "device_specific_status_2", specificStatus2Bits).ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_3, "device_specific_status_3", specificStatus2Bits)
        .Texts("device_specific_status_3", "field_device_status_3_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_4, "device_specific_status_4", statusByte4)
        .Texts("device_specific_status_4", "field_device_status_4_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_5, "device_specific_status_5", statusByte5)
        .Texts("device_specific_status_5", "field_device_status_5_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_14, "device_specific_status_14", statusByte14)
        .Texts("device_specific_status_14", "field_device_status_14_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_15, "device_specific_status_15", statusByte15)
        .Texts("device_specific_status_15", "field_device_status_15_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_16, "device_specific_status_16", statusByte16)
        .Texts("device_specific_status_16", "field_device_status_16_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_17, "device_specific_status_17", statusByte17)
        .Texts("device_specific_status_17", "field_device_status_17_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_18, "device_specific_status_18", statusByte18)
        .Texts("device_specific_status_18", "field_device_status_18_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_19, "device_specific_status_19", statusByte19)
        .Texts("device_specific_status_19", "field_device_status_19_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_20, "device_specific_status_20", statusByte20)
        .Texts("device_specific_status_20", "field_device_status_20_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_21, "device_specific_status_21", statusByte21)
        .Texts("device_specific_status_21", "field_device_status_21_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_22, "device_specific_status_22", statusByte22)
        .Texts("device_specific_status_22", "field_device_status_22_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_23, "device_specific_status_23", statusByte23)
        .Texts("device_specific_status_23", "field_device_status_23_help").ReadOnly().Dynamic(),
    BitEnum8(device_specific_status_24, "device_specific_status_24", statusByte24)
        .Texts("device_specific_status_24", "field_device_status_24_help").ReadOnly().Dynamic(),
};
}
