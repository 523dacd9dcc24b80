/*
 * Checks the conversions between texts and values, above all where they refuse: a text counts only
 * as a whole, and the message says what is wrong with it. Each row of the table runs a conversion
 * that has to throw and compares the message.
 */
#include "Infrastructure/Conversions.h"

#include <doctest/doctest.h>
#include <functional>
#include <limits>
#include <stdexcept>

TEST_SUITE_BEGIN("Framework");

using namespace CConversions;

TEST_CASE("a text is a number as a whole or an error that says why")
{
    // Space is accepted before a number, but the rows below refuse it after one.
    CHECK(to_long(" 42") == 42);
    CHECK(to_long("-2147483648") == std::numeric_limits<std::int32_t>::min());
    CHECK(to_unsigned_long("+4294967295") == 4294967295);
    CHECK(to_double("1.5e3") == 1500);
    CHECK(to_bool("true"));
    CHECK_FALSE(to_bool(""));

    struct Row
    {
        std::function<void()> convert;
        std::string message;
    };
    // 2147483648, 65536 and 256 are each one more than their type can hold. A negative text for an
    // unsigned type is a wrong format and does not wrap around.
    for (const Row& row :
         {Row{[] { to_long(""); }, "Input is empty"}, Row{[] { to_long("42 "); }, "Input format is not valid"},
          Row{[] { to_long("+-1"); }, "Input format is not valid"},
          Row{[] { to_long("2147483648"); }, "Value is out of range"},
          Row{[] { to_unsigned_long(" -1"); }, "Input format is not valid"},
          Row{[] { to_unsigned_short("65536"); }, "Value is out of range"},
          Row{[] { to_unsigned_char("256"); }, "Value is out of range"},
          Row{[] { to_double("1,5"); }, "Input format is not valid"},
          Row{[] { to_double("inf"); }, "Input format is not valid"},
          Row{[] { to_double("1e400"); }, "Value is out of range"},
          Row{[] { to_bool("TRUE"); }, "Input format is not valid"},
          Row{[] {
                  to_byte_array("0A F");
                  to_byte_array("0G");
              },
              "Input format is not valid"},
          Row{[] { to_byte_array("-5"); }, "Input format is not valid"},
          Row{[] { to_byte_array("+5"); }, "Input format is not valid"},
          Row{[] { to_byte_array("0AF"); }, "Invalid argument at CConversions::to_byte_array"}})
    {
        // It stays empty if nothing is thrown, and then the row fails, since no row expects an
        // empty message.
        std::string message;
        try
        {
            row.convert();
        }
        catch (const std::exception& error)
        {
            message = error.what();
        }
        CHECK(message == row.message);
    }
}

TEST_CASE("values become texts that read back")
{
    // These are 18 significant digits; a double needs 17 to be read back exactly. Whole numbers
    // get no zeros after them.
    CHECK(to_string(0.1) == "0.100000000000000006");
    CHECK(to_string(100.0) == "100");
    // Small letters are read, too, but capitals are written.
    CHECK(to_hex_string(to_byte_array("0aFF")) == "0AFF");
}
