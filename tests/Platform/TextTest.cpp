/*
 * Checks the text helpers against literal values: conversion between UTF-8 and UTF-16, printf-like
 * formatting, number parsing and comparison without case. No test case shares state with another.
 * Most characters beyond ASCII are written as escapes, so the expected values don't hang on the
 * source file's encoding.
 */
#include "Platform/Text/Text.h"

#include <cmath>
#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Platform");

TEST_CASE("text survives the way to UTF-16 and back, malformed input becomes U+FFFD")
{
    const std::string text = "Pt100 \u00B0C \u03A9 \U0001F321";
    CHECK(Text::ToUtf8(Text::ToUtf16(text)) == text);
    CHECK(Text::ToUtf16("\U0001F321") == u"\U0001F321");
    // Code points are counted: the last character is one here, though it takes four bytes in UTF-8
    // and two units in UTF-16.
    CHECK(Text::Length(text) == 12);

    struct Row
    {
        std::string malformed;
        std::string expected;
    };
    for (const Row& row :
         {Row{"a\xFFz", "a\uFFFDz"}, Row{"\xC0\x80", "\uFFFD"}, Row{"\xE2\x82", "\uFFFD"}, Row{"\xE2\x82x", "\uFFFDx"},
          Row{"\xED\xA0\x80", "\uFFFD"}, Row{"\xF5\x80\x80\x80", "\uFFFD"}})
        CHECK(Text::ToUtf8(Text::ToUtf16(row.malformed)) == row.expected);
    CHECK(Text::ToUtf8(std::u16string{0xD800, u'x', 0xDC00}) == "\uFFFDx\uFFFD");
}

TEST_CASE("a format from data takes any argument and never reads beyond its arguments")
{
    CHECK(Text::Format("%04d-%02d %s %.2f %u%%", 7, 3, "ab", 1.005, 5U) == "0007-03 ab 1.00 5%");
    // An l counts as 32 bits, so -1 gives eight digits even where long is wider.
    CHECK(Text::Format("%04X %lx %ld", 0x2Fu, -1, std::int32_t{-2}) == "002F ffffffff -2");
    CHECK(Text::Format("%.18g", 0.1) == "0.100000000000000006");
    CHECK(Text::Format("%G", 1e-7) == "1E-07");
    CHECK(Text::Format("%u %u", 12.0, 0.5) == "12 0.5");
    // A place without an argument is left as written.
    CHECK(Text::Format("%s %s %d", 4.5, 7) == "4.5 7 %d");
    CHECK(Text::Format("%s %n %", "a", "b") == "a %n %");
    CHECK(Text::Format("%d %f", "text", "more") == "text more");
    // The width is cut to 400; the bar is the 401st character.
    CHECK(Text::Format("%99999999999d|", 1).size() == 401);
    CHECK(Text::Format("%f", std::nan("")) == "nan");
}

TEST_CASE("a number is the whole text")
{
    CHECK(Text::ParseInt32("  -12") == -12);
    CHECK(Text::ParseUInt32("+fF", 16) == 255);
    CHECK(Text::ParseDouble("-1.5e3") == -1500.0);
    for (const char* text : {"", " ", "12 ", "1,5", "2147483648", "+-1", "0x10"})
        CHECK_FALSE(Text::ParseInt32(text));
    for (const char* text : {"", "inf", "nan", "0x1p3", "1.5 ", "1e999"})
        CHECK_FALSE(Text::ParseDouble(text));
}

TEST_CASE("letters compare without regard to case")
{
    CHECK(Text::EqualsIgnoringCase("036d1498-\u00E4", "036D1498-\u00C4"));
    CHECK_FALSE(Text::EqualsIgnoringCase("a", "ab"));
    // U+00F7 is the division sign among the small letters and must not be shifted by 0x20 as they
    // are.
    CHECK(Text::ToUpper("a\u00E9\u00F7") == "A\u00C9\u00F7");
}
