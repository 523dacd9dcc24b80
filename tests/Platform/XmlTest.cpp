/*
 * Pins down how XML documents are parsed, selected from, changed and written again. Three cases
 * run over tables, whose outcome is brought to one string or line number for each row. Reparsed
 * sends a node through its text, to show that what holds in memory also survives writing. Wrong
 * use of a node throws Com::ComError, whereas malformed input gives a document that converts to
 * false and fills a ParseError.
 */
#include "Platform/Xml/Xml.h"

#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

TEST_SUITE_BEGIN("Platform");

namespace
{
// Gives one word for each node, parted by spaces: the id of an element, or - without one, and the
// value of anything else. Elements 3 and 7 give "3 7".
std::string Joined(const std::vector<Xml::Node>& nodes)
{
    std::string text;
    for (const Xml::Node& node : nodes)
        text += (text.empty() ? "" : " ") +
                (node.Type() == Xml::NodeType::Element ? node.Attribute("id").value_or("-") : node.Value());
    return text;
}

Xml::Document Reparsed(const Xml::Node& node)
{
    const Xml::Document document = Xml::Document::Parse(node.ToXml());
    REQUIRE(document);
    return document;
}
}

TEST_CASE("selections follow the frame's world")
{
    // The text is UTF-8 in memory, so the utf-16 of its declaration must not be applied. The
    // prefixes fdt and other share a namespace, yet //fdt:B finds 4 and not 6: a path goes by the
    // prefix as written.
    const Xml::Document document = Xml::Document::Parse(R"(<?xml version='1.0' encoding='utf-16'?>
        <FDT id='1' xmlns='x-schema:Main' xmlns:fdt='x-schema:Types' xmlns:other='x-schema:Types' fdt:tag='T'>
            <!-- <A id='no'/> -->
            <A id='2'><B id='3' name='it'/><fdt:B id='4' tag='x y'/></A>
            <A id='5'><other:B id='6'/><B id='7' name='me' kind='k'/></A>
            <C id='8'>text</C>
        </FDT>)");
    REQUIRE(document);

    struct Case
    {
        std::string path;
        std::string result;
    };
    // An index counts from 0, unlike standard XPath: //A[1] is the second A, with id 5. Names
    // without a prefix find elements of the default namespace, and an undeclared prefix finds
    // nothing rather than failing.
    const Case cases[] = {
        {"//B", "3 7"},
        {"//fdt:B", "4"},
        {"//unknown:B", ""},
        {"/FDT/A", "2 5"},
        {"/A", ""},
        {"//A/*", "3 4 6 7"},
        {"//A[1]", "5"},
        {"//A[0]/B/@name", "it"},
        {"//@name", "it me"},
        {"//@fdt:tag", "T"},
        {"//@tag", "x y"},
        {"//B[@name='me']/@kind", "k"},
        {"//B[not(@kind)]", "3"},
        {"//A[fdt:B/@tag='x y']", "2"},
        {"//A[not(fdt:B)]", "5"},
        {"//B[@name='me' and @kind='k']", "7"},
        {"(//fdt:B|//C)", "4 8"},
        {".//B", "3 7"},
        {"./@id", ""},
        {"//B/..", "2 5"},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.path);
        CHECK(Joined(document.SelectAll(row.path)) == row.result);
    }

    const Xml::Node second = document.Select("//A[1]");
    CHECK(Joined(second.SelectAll(".//B")) == "7");
    // A path with // starts at the document even when asked of a node; .// stays below the node.
    CHECK(Joined(second.SelectAll("//B")) == "3 7");
    CHECK(Joined(second.SelectAll("B/@name")) == "me");
    CHECK(second.Select("./@id").Select("../@id").Value() == "5");
    CHECK(document.Select("//C").FirstChild().SelectAll("./@id").empty());
    // The apostrophe in it's ends the literal early, so the path can't be read.
    CHECK_THROWS_AS(document.Select("//A[@id='it's']"), Com::ComError);
    CHECK_THROWS_AS(Xml::Node().Select("//A"), Com::ComError);
}

TEST_CASE("a document is brought to known prefixes and keeps its meaning")
{
    struct Case
    {
        std::string_view written;
        std::string_view names;
    };
    // Prefixes may change, namespaces may not. In the second row p becomes the default, x becomes
    // t, and x:c loses its prefix on an element of the same namespace. The undeclared q stays and
    // reports an empty namespace, hence the two spaces before q:A.
    const Case cases[] = {
        {"<R xmlns='m' xmlns:t='types' t:a='1'><t:B c='2'/></R>", "m R t:a, types t:B c"},
        {"<p:R xmlns:p='m' xmlns:x='types' x:a='1'><x:B x:c='2'/></p:R>", "m R t:a, types t:B c"},
        {"<R xmlns='m'><B xmlns='types' c='2'><R xmlns='m'/></B></R>", "m R, types t:B c, m R"},
        {"<t:R xmlns:t='m' xmlns='types' xml:lang='en'><B/></t:R>", "m R xml:lang, types t:B"},
        {"<p:R xmlns:p='m' xmlns='other'><A/><q:A/></p:R>", "m R, other A,  q:A"},
        {"<p:R xmlns:p='m'><A/></p:R>", "m R,  A"},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.written);
        const Xml::Document document = Xml::Document::Parse(row.written);
        document.UsePrefixes({{"t", "types"}, {"", "m"}});
        std::string names;
        for (const Xml::Node& element : Reparsed(document).SelectAll("//*"))
        {
            names += (names.empty() ? "" : ", ") + element.NamespaceUri() + " " + element.Name();
            for (const Xml::Node& attribute : element.Attributes())
                if (!attribute.Name().starts_with("xmlns"))
                    names += " " + attribute.Name();
        }
        CHECK(names == row.names);
    }
}

TEST_CASE("any text comes back from an attribute, without what XML can't hold")
{
    // A parser turns raw line breaks and tabs in an attribute into spaces, so they come back only
    // if written as character references.
    const std::string text = "<a b=\"1\" c='&amp;'>\r\n\t\"x\" ü </a> ";
    const Xml::Document document = Xml::Document::Create();
    document.AppendElement("R").SetAttribute("x", text);
    // The length is given because of the zero byte. The bytes 00, 01 and 1F are dropped, while FF
    // becomes U+FFFD.
    document.Root().SetAttribute("y", std::string_view("a\0b\x01\x1F\xFF", 6));
    document.Root().AppendElement("T").SetText(" <&>\n]]> ");

    const Xml::Node root = Reparsed(document).Root();
    CHECK(root.Attribute("x") == text);
    CHECK(root.Attribute("y") == "ab\xEF\xBF\xBD");
    CHECK(root.Text() == " <&>\n]]> ");
    CHECK(Xml::Document::Parse("<a><b /></a>").ToXml() == "<a><b/></a>");
}

TEST_CASE("nodes keep their namespaces wherever they go")
{
    const Xml::Document source =
        Xml::Document::Parse("<R xmlns='m' xmlns:f='t' xmlns:g='u'><f:A f:x='1'><B/></f:A><C/></R>");
    const Xml::Document target = Xml::Document::Parse("<R xmlns='m' xmlns:f='other'><Z/></R>");
    const Xml::Node original = source.Select("//f:A");

    // A node from another document goes in as a copy and the original stays. Here f means other,
    // so the copy must bring its own declaration for t; the default is m already and g is unused,
    // so neither comes along.
    const Xml::Node copy = target.Root().InsertBefore(original, target.Select("//Z"));
    CHECK(target.Root().FirstChild() == copy);
    CHECK(copy.NamespaceUri() == "t");
    CHECK(copy.FirstChild().NamespaceUri() == "m");
    CHECK(!copy.Attribute("xmlns"));
    CHECK(!copy.Attribute("xmlns:g"));

    // Written alone, the node must take along the declarations that its ancestors made.
    CHECK(Reparsed(original).Root().NamespaceUri() == "t");
    CHECK(Reparsed(original).Select("//B").NamespaceUri() == "m");
    original.Remove();
    CHECK(!source.Select("//f:A"));
    CHECK(!original.Parent());
    CHECK(original.NamespaceUri() == "t");
    CHECK(source.Root().Append(original).Select(".//B"));

    const Xml::Document hiding = Xml::Document::Parse("<R xmlns:f='outer'><M xmlns:f='other'><f:A/></M></R>");
    CHECK(target.Root().Append(hiding.Select("//f:A")).NamespaceUri() == "other");

    // Without a namespace given, the prefix is looked up where the element goes, and f means other
    // there.
    const Xml::Node made = target.Root().AppendElement("f:New");
    CHECK(made.NamespaceUri() == "other");
    CHECK(target.Select("//f:New") == made);
    CHECK(made.AppendElement("f:Other", "t").NamespaceUri() == "t");
    // Each namespace comes once and sorted; in order of appearance t would precede other.
    CHECK(target.UsedNamespaces() == std::vector<std::string>{"m", "other", "t"});
}

TEST_CASE("a removed attribute is known to be gone")
{
    const Xml::Document document = Xml::Document::Parse("<a b='1' c='2'/>");
    const Xml::Node attribute = document.Select("//@b");
    document.Root().RemoveAttribute("b");
    // The node outlives its attribute, and reading it has to throw rather than give the old value.
    CHECK_THROWS_AS(attribute.Value(), Com::ComError);
    CHECK(!document.Root().Attribute("b"));
    CHECK_NOTHROW(document.Root().RemoveAttribute("b"));
    CHECK_THROWS_AS(document.AppendElement("second"), Com::ComError);
    CHECK_THROWS_AS(document.Root().AppendElement("#text"), Com::ComError);
}

TEST_CASE("what is not well formed is refused with its place")
{
    struct Case
    {
        std::string text;
        int line;
    };
    std::string deep;
    for (int i = 0; i < 100'000; ++i)
        deep += "<a>";
    // This text is well formed and refused all the same, so nesting has a limit. So is the element
    // with 100,000 attributes.
    std::string closed = deep;
    for (int i = 0; i < 100'000; ++i)
        closed += "</a>";
    std::string wide = "<a";
    for (int i = 0; i < 100'000; ++i)
        wide += " b" + std::to_string(i) + "=''";
    const Case cases[] = {
        {wide + "/>", 1},
        {"", 1},
        {"text", 1},
        {"<a>", 1},
        {"<a></b>", 1},
        {"<a>\n<b x='1' x='2'/></a>", 2},
        {"<a/>\n<b/>", 2},
        {"<a/>text", 1},
        {"<a x='<'/>", 1},
        {"<a>&unknown;</a>", 1},
        {"<a>&#xD800;&#99999999999;</a>", 1},
        {"<!DOCTYPE a [<!ENTITY e SYSTEM 'file:///etc/passwd'>]>\n<a>&e;</a>", 2},
        {"<!DOCTYPE a [<!ENTITY e 'xx'>]><a b='&e;'/>", 1},
        {deep, 1},
        {closed, 1},
        {std::string("\0\xFF<\x01", 4), 1},
    };
    for (const Case& row : cases)
    {
        // The nested text has 300,000 characters, so a failure shows only the first 80.
        CAPTURE(row.text.substr(0, 80));
        Xml::ParseError error;
        CHECK(!Xml::Document::Parse(row.text, &error));
        CHECK(error.line == row.line);
        CHECK(!error.reason.empty());
    }
}

TEST_CASE("files are read in the encoding they declare")
{
    const std::string folder = std::filesystem::temp_directory_path() / "kestrane-xml-";
    const auto load = [&](std::string_view bytes) {
        const std::string file = folder + std::to_string(getpid());
        // The stream is a temporary and closes at the end of this statement, so the file is
        // complete before Load reads it.
        std::ofstream(file, std::ios::binary) << bytes;
        const Xml::Document document = Xml::Document::Load(file);
        std::filesystem::remove(file);
        return document ? document.Root().Text() : "refused";
    };
    CHECK(load("\xEF\xBB\xBF<a>\xC3\xBC</a>") == "ü");
    CHECK(load("<?xml version='1.0' encoding='ISO-8859-1' ?><a>\xFC</a>") == "ü");
    CHECK(load("<?xml version='1.0' encoding=\"windows-1252\"?><a>\x80</a>") == "€");
    CHECK(load("<?xml version='1.0' encoding='EBCDIC'?><a/>") == "refused");
    // UTF-16 without a declaration is known by its mark: two bytes for that and eight units make
    // 18 bytes.
    CHECK(load(std::string_view("\xFF\xFE<\0a\0>\0\xFC\0<\0/\0a\0>\0", 18)) == "ü");

    Xml::ParseError error;
    CHECK(!Xml::Document::Load("/nowhere/none.xml", &error));
    CHECK(error.url == "/nowhere/none.xml");
}
