/*
 * Checks the two stages that an entry passes: CNumberRules judges text while it is being typed,
 * and the validator from CreateValidator judges the finished entry against the limits and steps of
 * an XML description. Both tests are tables, so a new case is one more row. An empty problem text
 * means that the entry is accepted.
 */
#include "UiFramework/Controls/Entry/Validators.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Controls/Entry/NumberRules.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("UiFramework");

TEST_CASE("an entry outside the limits, off the steps or unreadable is refused with the reason")
{
    struct Row
    {
        std::string element;
        std::string entry;
        std::string problem;
    };
    // 0F is 15 and lies below the minimum, which the message gives in decimal: 16. FF is 255 and
    // passes, although neither 255 nor 239, its distance from the minimum, is a multiple of 7.
    const std::string hexadecimal = "<C><Validator type='numericRange_hex' min='0x10' max='255' step='7'/></C>";
    // The base comes from the edit format here: 101 is 5 and passes, 110 is 6 and does not.
    // Without a min the lower limit is 0.
    const std::string binary = "<C editFormat='%b'><Validator type='numericRange' max='5' step='2'/></C>";
    const std::string unsignedRange =
        "<C valueType='EUInt8'><Validator type='numericRange' min='10' max='100' step='5'/></C>";
    // Steps count from zero and not from the minimum: -8 is a multiple of 4 and passes, while -6
    // is refused although it lies exactly 4 above -10. For -11, which breaks both rules, the
    // limits are named.
    const std::string signedRange = "<C><Validator type='numericRange' min='-10' max='10' step='4'/></C>";
    // The limits have a small tolerance, so that 1.500009 still passes for 1.5. "nan" is refused
    // as unreadable and doesn't get as far as the limits.
    const std::string real = "<C><Validator type='numericRange_double' min='0.5' max='1.5'/></C>";
    const std::string whole = "Input is not a valid whole number";
    const std::string number = "Input is not a valid floating number";
    const auto within = [](const std::string& min, const std::string& max) {
        return "Numeric value must be within " + min + " and " + max;
    };

    const CTextProvider texts;
    for (const Row& row :
         {Row{hexadecimal, "FF", ""}, Row{hexadecimal, "0F", within("16", "255")}, Row{hexadecimal, "G1", whole},
          Row{binary, "101", ""}, Row{binary, "110", within("0", "5")}, Row{binary, "2", whole},
          Row{unsignedRange, "15", ""}, Row{unsignedRange, "17", "Input value must be divisible by 5"},
          Row{unsignedRange, "105", within("10", "100")}, Row{unsignedRange, " -15", whole}, Row{signedRange, "-8", ""},
          Row{signedRange, "-6", "Input value must be divisible by 4"}, Row{signedRange, "-11", within("-10", "10")},
          Row{signedRange, "", whole}, Row{real, "1.500009", ""}, Row{real, "1.6", within("0.5", "1.5")},
          Row{real, "abc", number}, Row{real, "nan", number}, Row{real, "", number}})
    {
        INFO(row.element, " ", row.entry);
        const auto validator = CreateValidator(Xml::Document::Parse(row.element).Root(), texts);
        REQUIRE(validator);
        CHECK(validator->Validate(row.entry) == row.problem);
    }
    // All 32 bits, in whatever way an entry would be written.
    CHECK(CreateValidator(Xml::Document::Parse("<C><Validator type='numericRange_bin'/></C>").Root(), texts)
              ->ValidateNumber(0xFFFFFFFF)
              .empty());
    // Without a validator element, with an unknown type or with a limit that can't be read there
    // is no validator at all, so callers must be ready for null.
    for (const char* none :
         {"<C/>", "<C><Validator type='other'/></C>", "<C><Validator type='numericRange' max='x'/></C>"})
        CHECK_FALSE(CreateValidator(Xml::Document::Parse(none).Root(), texts));
}

TEST_CASE("what can be typed follows value type and edit format")
{
    struct Row
    {
        std::string valueType;
        std::string editFormat;
        std::string text;
        // Whether more typing could still make a number of it: "-" can for a signed type, but it
        // isn't one yet.
        bool canBecome;
        bool isNumber;
    };
    // Digits are counted rather than values compared: 256 passes for EUInt8 because it has three
    // digits, 2561 doesn't. In %8.3f the 8 limits the digits before the point, so 12345678.123
    // fits and 123456789 is too long. 1FFFFFFFF may be typed under %X, which has no width, but it
    // needs more than 32 bits and so is no number.
    for (const Row& row : {Row{"EUInt8", "", "256", true, true},
                           Row{"EUInt8", "", "2561", false, false},
                           Row{"EUInt8", "", "-1", false, false},
                           Row{"EInt16", "", "-", true, false},
                           Row{"EInt16", "", "-5-", false, false},
                           Row{"EInt32", "", "-2147483648", true, true},
                           Row{"EFloat", "", "1.x", false, false},
                           Row{"EFloat", "", "1e-12", true, true},
                           Row{"EFloat", "%8.3f", "12345678.123", true, true},
                           Row{"EFloat", "%8.3f", "123456789", false, false},
                           Row{"EFloat", "%8.3f", "1.1234", false, false},
                           Row{"EFloat", "%8.3f", "1e123", false, false},
                           Row{"EFloat", "%.2f", "123456789.12", true, true},
                           Row{"EFloat", "%5.24f", "0.000000000001", true, true},
                           Row{"EUInt32", "%.8f", "0.03125", true, true},
                           Row{"EUInt16", "%4x", "ff0A", true, true},
                           Row{"EUInt16", "%4x", "ff0A1", false, false},
                           Row{"EUInt16", "%d", "-5", false, false},
                           Row{"EUInt32", "%X", "1FFFFFFFF", true, false},
                           Row{"EUInt32", "%8u", "12", true, true},
                           Row{"EFloat", "%5.2lf", "1.123", true, true},
                           Row{"", "", "", true, false}})
    {
        INFO(row.valueType, " ", row.editFormat, " ", row.text);
        // Type and format work together: %.8f lets a fraction into an EUInt32, but %d doesn't let
        // a minus into an EUInt16.
        const CNumberRules rules(row.valueType, row.editFormat);
        CHECK(rules.CanBecomeNumber(row.text) == row.canBecome);
        CHECK(rules.IsNumber(row.text) == row.isNumber);
    }
}
