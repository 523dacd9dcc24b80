/*
 * Asks one text provider the same questions without and with a core, to show where a text comes
 * from: first the core, then the built-in texts, and last the key itself.
 */
#include "UiFramework/Basics/TextProvider.h"

#include "tests/UiFramework/FakeCore.h"

#include <doctest/doctest.h>

TEST_CASE("texts come from the core, else from the control")
{
    CTextProvider texts;
    CHECK(texts.GetTextById(UiText::ButtonDisabled) == "This button is currently disabled!");
    CHECK(texts.GetText("KEY") == "##KEY");
    CHECK(texts.TranslateText("TT900") == "TT900");

    const auto core = Com::Make<CFakeCore>();
    core->texts = {{"UI_TEXT_27", "Gesperrt"}, {"UI_TEXT_28", ""}, {"KEY", "Wert"}};
    texts.SetBaseServices(Com::Ptr<Fdt::IDTMBaseServices>(core.Get()));
    CHECK(texts.GetTextById(UiText::ButtonDisabled) == "Gesperrt");
    // An empty text from the core counts as an answer; the next id is missing there and falls
    // back.
    CHECK(texts.GetTextById(UiText::ValueNotAvailable) == "");
    CHECK(texts.GetTextById(UiText::ValueReadPeriodically) == "This value is read from device periodically!");
    CHECK(texts.GetTextById(static_cast<UiText>(12)) == "##UI_TEXT_12");
    CHECK(texts.TranslateText("KEY") == "Wert");
    CHECK(texts.TranslateText("TT900") == "TT900");
}
