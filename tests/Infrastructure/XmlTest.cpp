/*
 * Checks the XML helpers on small documents: loading and validating with schemas, reading and
 * writing values by path, building an FDT document, comparing device types and translating
 * attribute values. Most tests parse a literal, call one helper and compare the resulting text or
 * result. FailureOf turns an expected error into its code number and description, so that both are
 * checked in one comparison.
 */
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/Translator.h"
#include "Infrastructure/Xml/XmlComparer.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "tests/TemporaryFolder.h"

#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>
#include <unistd.h>

TEST_SUITE_BEGIN("threads");

namespace
{
// The code and description with which a call fails.
std::string FailureOf(const std::function<void()>& call)
{
    try
    {
        call();
        // Returned when nothing was thrown, so it matches no expected failure. Exceptions of other
        // types pass through and fail the test.
        return "none";
    }
    catch (const CBaseException& error)
    {
        return std::to_string(static_cast<int>(error.Code())) + " " + error.GetDescription();
    }
}

Xml::Node Parse(std::string_view xml)
{
    return GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed).Root();
}

// A folder tree of schema files that exists as long as the object. It mixes usable files with a
// name used twice, an upper-case extension, a hidden folder, a foreign extension and a broken
// file.
class SchemaFolder
{
public:
    SchemaFolder()
    {
        Write("First.xml", "<Schema><ElementType name='FDT' content='empty' model='closed'/></Schema>");
        Write("sub/Second.XML", "<Schema><ElementType name='Other'/></Schema>");
        Write("sub/First.xml", "<Schema/>");
        Write(".hidden/Third.xml", "<Schema/>");
        Write("Third.xml.bak", "<Schema/>");
        Write("Broken.xml", "<Schema>");
    }
    ~SchemaFolder() { std::filesystem::remove_all(path); }

    // Initialized before the constructor body runs, which already writes into it. The process id
    // keeps test runs at the same time apart.
    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("kestrane-loader-" + std::to_string(getpid()));

private:
    void Write(const std::filesystem::path& name, std::string_view text) const
    {
        std::filesystem::create_directories((path / name).parent_path());
        std::ofstream(path / name) << text;
    }
};
}

TEST_CASE("a document that isn't well formed is refused with its place")
{
    const CXMLLoader loader;
    CHECK(
        FailureOf([&] { loader.LoadFromString("<a>\n<b>", XmlCheck::WellFormed); }).starts_with("526 Error #: c00ce5"));
    // Validate puts a line with the caller's name before the parser's report; LoadFromString above
    // gives the report alone.
    const std::string failure = FailureOf([&] { loader.Validate("CChannel::Set", "<a", XmlCheck::WellFormed); });
    CHECK(failure.starts_with("526 XML validation at -->CChannel::Set<-- failed!\nError #: "));
    CHECK(failure.find("\n Line #: 1\n LinePos #: ") != std::string::npos);
    CHECK(!loader.IsValid("here", "", XmlCheck::Schema));
    // The namespace is x, and the description of the error is the one that was expected, y.
    CHECK(FailureOf([&] {
              CXMLLoader::CheckNamespace(loader.LoadFromString("<a xmlns='x'/>", XmlCheck::Schema), "y");
          }) == "526 y");
}

TEST_CASE("a data file is read once, so that a further DTM needs no descriptor")
{
    const TemporaryFolder folder;
    const System::Path file = folder.path / "data.xml";
    CXMLLoader loader;
    // The failure must not be remembered, or the load after the file is written would fail as
    // well.
    CHECK_THROWS_AS(loader.LoadDataFile(file), CBaseException);
    REQUIRE(System::WriteFile(file, "<Data/>"));
    CHECK(loader.LoadDataFile(file).Root().Name() == "Data");
    std::filesystem::remove(file);
    // The file is gone, so this document can only come from what the loader kept.
    CHECK(loader.LoadDataFile(file).Root().Name() == "Data");
}

TEST_CASE("the frame's schemas can be forgotten and loaded while others validate")
{
    const SchemaFolder folder;
    CXMLLoader loader;
    const auto isValid = [&](std::string_view xml) { return loader.IsValid("test", xml, XmlCheck::Schema); };
    // Has text where the schema First.xml demands empty content. As long as that schema isn't
    // loaded there is nothing to check against, and the document passes.
    constexpr std::string_view Wrong = "<FDT xmlns='x-schema:First.xml'>text</FDT>";
    CHECK(isValid(Wrong));

    CHECK(loader.LoadSchemasFromFolder(folder.path, Subfolders::Skip));
    // False, as the second call finds nothing new to load.
    CHECK(!loader.LoadSchemasFromFolder(folder.path, Subfolders::Skip));
    CHECK(!isValid(Wrong));
    // The schema lies in the subfolder that was skipped, so the undeclared element still passes.
    CHECK(isValid("<Unknown xmlns='x-schema:Second.XML'/>"));
    CHECK(loader.LoadSchemasFromFolder(folder.path, Subfolders::Include));
    // The name with the upper-case extension was accepted, and Unknown isn't declared in it.
    CHECK(!isValid("<Unknown xmlns='x-schema:Second.XML'/>"));
    CHECK(!loader.LoadSchemasFromFolder(folder.path / "none", Subfolders::Include));

    // This document is valid with the schema and also without it, so each answer must be true at
    // whatever moment the other loop resets the loader. The jthread is joined at the end of the
    // test, before the loader is destroyed.
    std::jthread other([&] {
        for (int i = 0; i < 200; ++i)
            CHECK(isValid("<FDT xmlns='x-schema:First.xml'/>"));
    });
    for (int i = 0; i < 20; ++i)
    {
        loader.Reset();
        loader.AddSchemas(folder.path, {"First.xml"});
    }
}

TEST_CASE("values are read and written where they stand")
{
    const Xml::Node root = Parse("<R xmlns:f='t' f:tag='T' b='1'><!-- c --><f:A/><B>text</B></R>");
    // Found by its local name without the prefix f. A path of "." and an empty one both mean the
    // node itself.
    CHECK(CXMLUtilities::GetAttributeValue(root, ".", "tag") == "T");
    CHECK(CXMLUtilities::GetAttributeValue(root, "", "f:tag") == "T");
    CHECK(CXMLUtilities::GetAttributeValue(root, "//B", "none").empty());
    CHECK(CXMLUtilities::GetNodeValue(root, "//@b") == "1");
    CHECK(CXMLUtilities::GetNodeValue(root, "//@none").empty());
    // Without Presence::Required a missing value reads as empty. With it, a missing attribute is
    // reported by its name, a missing node by its path.
    CHECK(FailureOf([&] { CXMLUtilities::GetAttributeValue(root, "//B", "x", Presence::Required); }) == "545 x");
    CHECK(FailureOf([&] { CXMLUtilities::GetAttributeValue(root, "//C", "x", Presence::Required); }) == "558 //C");
    CHECK(FailureOf([&] { CXMLUtilities::GetNodeValue(root, "//C", Presence::Required); }) == "558 //C");
    CHECK(FailureOf([&] { CXMLUtilities::GetNodeValue({}, "//C"); }) == "551 ");

    CXMLUtilities::SetAttributeValue(root, "//B", "new", "2");
    // No node matches, so nothing is written; the same goes for //@c below. The final text shows
    // neither.
    CXMLUtilities::SetAttributeValue(root, "//C", "new", "3");
    CXMLUtilities::SetNodeValue(root, "//@b", "4");
    CXMLUtilities::SetNodeValue(root, "//@c", "5");
    // The name A also matches f:A, and X matches nothing, so the new element goes between f:A and
    // B.
    root.InsertElement("Behind", CXMLUtilities::FindPlaceAfter(root, {"A", "X"}));
    // The last matching child in the document decides, not the last name in the list: B stands
    // behind "Behind" by now, so "Last" goes to the end.
    root.InsertElement("Last", CXMLUtilities::FindPlaceAfter(root, {"A", "B", "Behind"}));
    CHECK(root.ToXml() ==
          "<R xmlns:f=\"t\" f:tag=\"T\" b=\"4\"><!-- c --><f:A/><Behind/><B new=\"2\">text</B><Last/></R>");
}

TEST_CASE("an FDT document is written node by node")
{
    const Xml::Node root = CreateFdtDocument("x");
    // SetAttribute returns its element, which allows the chain. The element takes over the default
    // namespace x, so no xmlns of its own is written.
    root.AppendElement("A").SetAttribute("a", "<1>").SetAttribute("b", "2");
    root.AppendElement("fdt:B");
    CHECK(root.Select("fdt:B").NamespaceUri() == "x-schema:FDTDataTypesSchema.xml");
    CHECK(root.Owner().ToXmlWithDeclaration() ==
          "<?xml version=\"1.0\"?><FDT xmlns=\"x\" xmlns:fdt=\"x-schema:FDTDataTypesSchema.xml\">"
          "<A a=\"&lt;1>\" b=\"2\"/><fdt:B/></FDT>");
    // A document has one root, so a second one is refused.
    CHECK_THROWS_AS(root.Owner().AppendElement("second"), Com::ComError);
}

TEST_CASE("device types are equal when their attributes are")
{
    struct Case
    {
        std::string_view first;
        std::string_view second;
        bool areEqual;
    };
    // Ignored are the order of attributes and siblings, namespace declarations, comments, text and
    // elements without attributes, whose names may even differ, as R and S do in the second case.
    // Where an element has attributes, its name counts, and so does how often it occurs.
    const Case cases[] = {
        {"<R a='1' b='2'><A x='1'/><B y='1'/></R>",
         "<R b='2' a='1' xmlns:f='f'><!----><B y='1'>t</B><C/><A x='1'/></R>", true},
        {"<R><A x='1'/></R>", "<S><A x='1'/></S>", true},
        {"<R a='1'/>", "<S a='1'/>", false},
        {"<R><A x='1'/><B/></R>", "<R><A/><B x='1'/></R>", false},
        {"<R><A x='1'/></R>", "<R><A x='1'/><A x='1'/></R>", false},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.first);
        CHECK(CXMLComparer::Compare(Parse(row.first), Parse(row.second)) == row.areEqual);
    }
}

TEST_CASE("text keys become texts in the whole document")
{
    const Xml::Node root = Parse("<R a='{no such key}' b='{' c='x{y}'><A d='{}' e='{A}{B}'/></R>");
    // Gets a child, yet the attribute of the root is translated too.
    CTranslator::TranslateAttributeValues(root.FirstChild());
    // Only a value that starts with { and ends with } is a key, so "{" and "x{y}" stay. What lies
    // between the outer braces is one key: "{A}{B}" gives A}{B, and "{}" an empty key. The ##
    // marks keys without a text.
    CHECK(root.ToXml() == "<R a=\"##no such key\" b=\"{\" c=\"x{y}\"><A d=\"##\" e=\"##A}{B\"/></R>");
    CHECK(FailureOf([] { CTranslator::TranslateAttributeValues({}); }) == "551 ");
}
