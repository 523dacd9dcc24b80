#pragma once

#include <cstdint>

// What a parameter's value is. The codes are stored and shown to the controls.
enum class DataType : std::uint8_t
{
    UInt8 = 10,
    UInt16 = 11,
    UInt24 = 12,
    UInt32 = 13,
    Int8 = 18,
    Int16 = 19,
    Int24 = 20,
    Int32 = 21,
    Index8 = 40,
    Index16 = 41,
    Index24 = 42,
    Index32 = 43,
    Float = 50,
    Double = 51,
    Enum8 = 60,
    Enum16 = 61,
    Enum24 = 62,
    Enum32 = 63,
    BitEnum8 = 70,
    BitEnum16 = 71,
    BitEnum24 = 72,
    BitEnum32 = 73,
    PackedAscii = 80,
    Ascii = 81,
    BitString = 82,
    OctetString = 83,
    Date = 90,
};

// What a user may do with a value.
enum class Handling : std::uint8_t
{
    Read = 0,
    Write = 1,
    ReadAndWrite = 2,
    None = 3,
};
