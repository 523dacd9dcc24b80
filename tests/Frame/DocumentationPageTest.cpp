/*
 * Builds a documentation with nested variable lists, turns its XML into an HTML page and searches
 * that page for the visible pieces. The input mixes ordinary values with awkward ones: markup
 * characters in the title, blank fields, a list without values and a list that only holds another
 * list.
 */
#include "Frame/DocumentationPage.h"
#include "DeviceModel/Documents/Documentation.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Frame");

TEST_CASE("a documentation becomes a page with each value under its heading")
{
    CDocumentation documentation(
        {.title = "Pump <7>", .name = "DTM", .vendor = "", .version = "1.0", .date = "", .listName = ""});
    documentation.PushVariableList("Device");
    documentation.PushVariableList("Setup");
    documentation.PushVariableList("Output");
    // Unit and range join the variable added just before them, so these calls end up as "2.5 s"
    // and "0 to 60".
    documentation.AddDocumentVariable("Damping", "2.5");
    documentation.AddUnit("s");
    documentation.AddRange("0", "60");
    documentation.PopVariableList();
    // One pop has left Output, so Tag belongs to Setup again. The page must show it before the
    // Output heading although it is added later.
    documentation.AddDocumentVariable("Tag", "");
    documentation.PushVariableList("Functions"); // has no values
    documentation.PopVariableList();
    documentation.PushVariableList("Sensors"); // has none of its own
    documentation.PushVariableList("First");
    documentation.AddDocumentVariable("Wires", "3");
    documentation.PopVariableList();
    documentation.PopVariableList();

    const std::string page = MakeDocumentationPage(documentation.GetXML());
    CHECK(page.starts_with("<!DOCTYPE html>"));
    // In reading order: what belongs to a heading comes before the headings below it.
    std::size_t place = 0;
    // Each search starts where the last part was found. A part that is missing or stands too early
    // gives npos, and the searches after it then fail too.
    for (const char* const part : {"<title>Pump &lt;7", "DTM · 1.0", "Setup", "Tag", "–", "Output", "Damping", "2.5 s",
                                   "0 to 60", "Setup \u203a Sensors \u203a </span><span>First"})
    {
        CAPTURE(part);
        place = page.find(part, place);
        CHECK(place != std::string::npos);
    }
    CHECK(page.find("Functions") == std::string::npos);
    // Sensors may appear in the path that leads to First, but gets no heading of its own.
    CHECK(page.find("<span>Sensors") == std::string::npos);
    // Browsers take "<td/>" for an opening tag.
    CHECK(page.find("/>", page.find("<body")) == std::string::npos);
    // An FDT element without content is refused with an exception instead of giving an empty page.
    CHECK_THROWS(MakeDocumentationPage("<FDT/>"));
}
