/*
 * Validates small documents against two schemas in the XDR dialect, then single values against
 * data types. The main schema refers to the other by its namespace, and both are written to disk
 * because the cache loads them from files. Each row of a table holds an input and the outcome
 * expected for it, so a new rule usually needs just another row.
 */
#include "Platform/Xml/DataType.h"
#include "Platform/Xml/SchemaCache.h"

#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

TEST_SUITE_BEGIN("Platform");

namespace
{
// The two blanks between the enumeration's values are meant to be there: the list has to be split
// at any run of them. The default is expected later in documents that leave the attribute out.
constexpr const char* Types = R"(<Schema name='Types' xmlns='urn:xdr' xmlns:dt='urn:datatypes'>
    <AttributeType name='tag' dt:type='string' dt:maxLength='4'/>
    <AttributeType name='kind' dt:type='enumeration' dt:values='read  write' default='read'/>
    <AttributeType name='id' dt:type='id'/>
    <ElementType name='Unit' content='empty' model='closed'>
        <AttributeType name='index' dt:type='ui1' required='yes'/>
        <attribute type='index'/>
    </ElementType>
    <ElementType name='Date' content='textOnly' dt:type='date'/>
</Schema>)";

// The outer order is fixed, while the repeated group takes one of A or B at a time and so allows
// any mixture of them. Open states no model and is therefore open, which lets in content that it
// doesn't declare.
constexpr const char* Main = R"(<Schema name='Main' xmlns='urn:xdr' xmlns:dt='urn:datatypes' xmlns:t='x-schema:T.xml'>
    <ElementType name='FDT' content='eltOnly' model='closed' order='seq'>
        <attribute type='t:tag' required='yes'/>
        <attribute type='t:kind'/>
        <element type='t:Unit' minOccurs='0' maxOccurs='*'/>
        <group order='one' minOccurs='0' maxOccurs='*'><element type='A'/><element type='B'/></group>
        <element type='t:Date'/>
        <element type='Open' minOccurs='0'/>
    </ElementType>
    <ElementType name='A' content='empty' model='closed'><attribute type='t:id'/></ElementType>
    <ElementType name='B' content='mixed' model='closed' order='many'><element type='A'/><element type='B'/></ElementType>
    <ElementType name='Open' content='eltOnly'><element type='A'/></ElementType>
</Schema>)";

// Owns a folder named after the process, so that parallel runs don't meet, and removes it with its
// content at the end.
class SchemaFolder
{
public:
    SchemaFolder() { std::filesystem::create_directories(m_folder); }
    ~SchemaFolder() { std::filesystem::remove_all(m_folder); }

    std::string Write(const std::string& name, std::string_view text) const
    {
        // The stream is a temporary, so the file is flushed and closed before its path is returned
        // to be loaded.
        std::ofstream(m_folder / name) << text;
        return m_folder / name;
    }

private:
    std::filesystem::path m_folder =
        std::filesystem::temp_directory_path() / ("kestrane-schemas-" + std::to_string(getpid()));
};
}

TEST_CASE("the first violation of a schema is found with its line")
{
    const SchemaFolder folder;
    Xml::SchemaCache cache;
    // Added before the schema it refers to has been written, so Add must not insist on resolving
    // references.
    REQUIRE(cache.Add("x-schema:M.xml", folder.Write("M.xml", Main)));
    REQUIRE(cache.Add("x-schema:T.xml", folder.Write("T.xml", Types)));
    CHECK(cache.Has("x-schema:M.xml"));

    struct Case
    {
        std::string content;
        int line; // 0 when it is valid
        std::string reason;
    };
    // The required Date element, on a leap day. The same day a year earlier doesn't exist and
    // serves as a wrong value below.
    const std::string date = "<t:Date>2024-02-29</t:Date>";
    const Case cases[] = {
        {" t:tag='T'>" + date, 0, ""},
        {" t:tag=''><t:Unit index='255'/><t:Unit index='1'/><B/><A/><B>text<B/><A/></B>" + date, 0, ""},
        {">" + date, 1, "needs the attribute 't:tag'"},
        {" t:tag='TOO LONG'>" + date, 1, "'TOO LONG'"},
        {" t:tag='T' t:kind='none'>" + date, 1, "'enumeration'"},
        {" t:tag='T' other='1'>" + date, 1, "'other' isn't allowed"},
        {" t:tag='T'>\n<t:Unit index='256'/>" + date, 2, "'ui1'"},
        {" t:tag='T'>\n<A/>\n<t:Unit index='1'/>" + date, 3, "'t:Unit' isn't expected"},
        {" t:tag='T'><A/>", 1, "isn't complete"},
        {" t:tag='T'>text" + date, 1, "may not hold text"},
        {" t:tag='T'><t:Date>2023-02-29</t:Date>", 1, "'date'"},
        {" t:tag='T'>\n<A t:id='a'/><A t:id='b'/>\n<A t:id='a'/>" + date, 3, "occurs twice"},
        {" t:tag='T'>" + date + "<Open free='1'><x xmlns='unknown' y='1'/><A/></Open>", 0, ""},
        {" t:tag='T'>" + date + "\n<Open><C/><A/></Open>", 2, "'C' isn't declared"},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.content);
        const Xml::Document document =
            Xml::Document::Parse("<FDT xmlns='x-schema:M.xml' xmlns:t='x-schema:T.xml'" + row.content + "</FDT>");
        REQUIRE(document);
        const auto violation = cache.Validate(document);
        CHECK((violation ? violation->line : 0) == row.line);
        // A valid row has an empty reason, which is found in any text, so this check holds for it
        // as well.
        CHECK((violation ? violation->reason : "").find(row.reason) != std::string::npos);
        // No valid row sets this attribute, so its value shows that validation has filled in the
        // default from the schema.
        if (!violation)
            CHECK(document.Root().Attribute("t:kind") == "read");
    }
    // The root belongs to no namespace with a schema, so there is nothing that it could violate.
    CHECK(!cache.Validate(Xml::Document::Parse("<ListOfControls any='thing'><Free/></ListOfControls>")));

    Xml::ParseError error;
    CHECK(!cache.Add("x-schema:N.xml", folder.Write("N.xml", "<NoSchema/>"), &error));
    CHECK(error.reason == "The root element must be Schema.");
}

TEST_CASE("a value fits its data type or not")
{
    struct Case
    {
        std::string type;
        std::vector<std::string> good;
        std::vector<std::string> bad;
    };
    // Values are taken as they stand: a blank before a number is wrong, a plus sign is not. In
    // fixed.14.4 up to 14 digits may precede the point and 4 follow it, so 12.34567 has one too
    // many. A char counts characters, not bytes, as the umlaut takes two in UTF-8. A time zone is
    // accepted just by the type ending in tz, and there it needs two digits for the minutes.
    const Case cases[] = {
        {"i1", {"-128", "+127"}, {"128", "1.0", "x", " 1"}},
        {"ui4", {"4294967295"}, {"4294967296", "-1"}},
        {"r4", {"1.5e3", "-2"}, {"1,5", "abc"}},
        {"fixed.14.4", {"12.3456"}, {"12.34567", "123456789012345"}},
        {"boolean", {"0", "1"}, {"true", "2"}},
        {"char", {"ü"}, {"ab"}},
        {"bin.hex", {"00fF"}, {"0G"}},
        {"bin.base64", {"ab+/="}, {"a-b"}},
        {"uuid", {"01234567-89ab-cdef-0123-456789ABCDEF"}, {"0123"}},
        {"date", {"2024-02-29"}, {"2024-2-9", "2024-13-01", "2024-01-01T00:00:00"}},
        {"time", {"23:59:59", "08:30", "08:30:00.25"}, {"24:00:00", "08:30:00Z"}},
        {"dateTime", {"2024-01-01T08:30:00", "2024-01-01"}, {"2024-01-01 08:30", "2024-01-01T08:30:00Z"}},
        {"dateTime.tz", {"2024-01-01T08:30:00+01:00", "2024-01-01T08:30:00Z"}, {"2024-01-01T08:30:00+1"}},
        {"nmtoken", {"1a-b"}, {"a b"}},
        {"string", {"any thing"}, {}},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.type);
        for (const std::string& value : row.good)
            CHECK_MESSAGE(Xml::Fits(value, {row.type, {}}), value);
        // The value is passed as the message, since CAPTURE names only the type and a row holds
        // several values.
        for (const std::string& value : row.bad)
            CHECK_MESSAGE(!Xml::Fits(value, {row.type, {}}), value);
    }
}
