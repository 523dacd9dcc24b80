/*
 * Checks the conversions from text to numbers that the controls use, above all where they refuse
 * an input. A table holds the expected outcome of the three integer readers for each text. Shown
 * turns a result or a thrown error into one string, so that a cell can hold either of them.
 */
#include "UiFramework/Basics/ValueConversions.h"

#include <doctest/doctest.h>
#include <functional>
#include <stdexcept>
#include <string>

namespace
{
// Only errors derived from std::exception become text; anything else thrown would leave the test
// case.
std::string Shown(const std::function<std::string()>& convert)
{
    try
    {
        return convert();
    }
    catch (const std::exception& error)
    {
        return error.what();
    }
}

const std::string badFormat = "Input format is not valid";
const std::string outOfRange = "Value is out of range";
}

TEST_CASE("controls read numbers whole and strictly")
{
    struct Row
    {
        std::string text, asLong, asULong, asInt64;
    };
    // The readers differ at the edges. 2147483648 is one above the largest signed 32-bit number,
    // so ParseLong refuses it while ParseULong takes it. ParseInt64 accepts a trailing blank, and
    // reports a number one above its largest as a bad format, not as out of range.
    for (const Row& row : std::initializer_list<Row>{
             {"12", "12", "12", "12"},
             {" 12", "12", "12", "12"},
             {"12 ", badFormat, badFormat, "12"},
             {"+7", "7", "7", "7"},
             {"-0", "0", badFormat, "0"},
             {" -5", "-5", badFormat, "-5"},
             {"-+5", badFormat, badFormat, badFormat},
             {"1 2", badFormat, badFormat, badFormat},
             {"-", badFormat, badFormat, badFormat},
             {"", "Input is empty", "Input is empty", "Input is empty"},
             {"-2147483648", "-2147483648", badFormat, "-2147483648"},
             {"2147483648", outOfRange, "2147483648", "2147483648"},
             {"4294967296", outOfRange, outOfRange, "4294967296"},
             {"9223372036854775808", outOfRange, outOfRange, badFormat},
             {"-9223372036854775808", outOfRange, badFormat, "-9223372036854775808"},
         })
    {
        // Names the row in a failure message, since the checks below are the same lines for every
        // row.
        CAPTURE(row.text);
        CHECK(Shown([&] { return std::to_string(ParseLong(row.text)); }) == row.asLong);
        CHECK(Shown([&] { return std::to_string(ParseULong(row.text)); }) == row.asULong);
        CHECK(Shown([&] { return std::to_string(ParseInt64(row.text)); }) == row.asInt64);
    }
    CHECK(ParseULong("0xFF", 16) == 255);
    CHECK(ParseUInt8("255") == 255);
    CHECK_THROWS_WITH(ParseUInt8("256"), outOfRange.c_str());
}

TEST_CASE("controls read fractions with a point, and no infinite ones")
{
    CHECK(ParseDouble(" -1.5e3") == -1500);
    for (const char* text : {"1,5", "nan", "inf", "0x10", "1.5 ", "--1"})
        CHECK_THROWS_WITH(ParseDouble(text), badFormat.c_str());
    CHECK_THROWS_WITH(ParseDouble("1e999"), outOfRange.c_str());
}
