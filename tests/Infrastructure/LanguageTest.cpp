/*
 * Loads texts into a CLanguageSupport from a string, a file path and a binary file, and checks
 * which texts and which language id it holds afterwards. The cases cover merging against
 * replacing, loads that fail after a good one, and a binary file that breaks off inside an entry.
 */
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "tests/TemporaryFolder.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

namespace
{
constexpr std::string_view twoLanguages = R"(<nls>
    <languages><language lcid="1033" code="en"/><language lcid="1031" code="de"/></languages>
    <text key="OPEN"><locale code="en">Open</locale><locale code="de">Öffnen</locale></text>
    <text key="UNIT"><locale code="en">Unit</locale></text>
</nls>)";

template <class Action>
ErrorCode CodeOf(Action action)
{
    try
    {
        action();
    }
    catch (const CBaseException& error)
    {
        return error.Code();
    }
    // Reached when nothing was thrown, so a check for another code fails in that case too.
    return ErrorCode::NotSpecified;
}
}

TEST_CASE("a merged language keeps the texts that it lacks")
{
    using Load = CLanguageSupport::Load;
    CLanguageSupport language;
    language.SetLanguageFromString(twoLanguages, "1033", Load::Replace);
    CHECK(language.GetText("OPEN") == "Open");
    // Keys are case-sensitive, and a key without a text comes back with ## before it.
    CHECK(language.GetText("open") == "##open");
    language.SetLanguageFromString(twoLanguages, "1031", Load::Merge);
    CHECK(language.GetText("OPEN") == "Öffnen");
    CHECK(language.GetText("UNIT") == "Unit");
    CHECK(language.GetLanguage() == "1031");
    language.SetLanguageFromString(twoLanguages, "1031", Load::Replace);
    // UNIT has an English text only, so replacing with German drops it, where merging kept it.
    CHECK_FALSE(language.FindText("UNIT"));
}

TEST_CASE("a language that cannot be loaded leaves the texts as they were")
{
    using Load = CLanguageSupport::Load;
    CLanguageSupport language;
    language.SetLanguageFromString(twoLanguages, "1033", Load::Replace);
    // Four loads fail in turn on the same object; the checks after them prove that none touched
    // the English texts.
    CHECK(CodeOf([&] { language.SetLanguage("/missing.xml", "1033", Load::Replace); }) == ErrorCode::MissingResource);
    CHECK(CodeOf([&] { language.SetUserLanguage("/missing.xml", "1033"); }) == ErrorCode::MissingResource);
    CHECK(CodeOf([&] { language.SetLanguageFromString("<nls>", "1033", Load::Replace); }) == ErrorCode::InvalidXml);
    // The quotes must be taken as part of an id that matches no language, not as part of a query.
    CHECK(CodeOf([&] { language.SetLanguageFromString(twoLanguages, "7' or '1'='1", Load::Replace); }) ==
          ErrorCode::LanguageNotSupported);
    CHECK(language.GetLanguage() == "1033");
    CHECK(language.GetText("OPEN") == "Open");
}

TEST_CASE("a binary language file is read up to its first incomplete entry")
{
    using namespace std::string_literals;
    const TemporaryFolder folder;
    const System::Path file = folder.path / "Language.bin";
    // A length of 1 and the key K, then a length of 2 and the text ok. The texts are in 16-bit
    // units with a zero unit behind them that the length doesn't count.
    const std::string entry = "\x01\0\0\0K\0\0\0\x02\0\0\0o\0k\0\0\0"s;
    // The last length would wrap around when doubled in 32 bits.
    System::WriteFile(file, "\x09\x04\0\0"s + entry + "\xFF\xFF\xFF\x7Fxxxx"s);
    CLanguageSupport language;
    language.SetLanguageFromBinaryFile(file, CLanguageSupport::Load::Replace);
    // The file starts with the bytes 09 04, which read low byte first are 0x0409, that is 1033.
    CHECK(language.GetLanguage() == "1033");
    CHECK(language.GetText("K") == "ok");
}
