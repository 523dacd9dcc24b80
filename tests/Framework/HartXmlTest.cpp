/*
 * Checks the HART communication documents in both directions, as plain text without a frame or a
 * device. CHartXMLBuilder's requests are compared character by character, while CHartXMLExtractor
 * and some free functions read responses of several shapes. Response puts content into a complete
 * envelope, and FailureOf turns what is thrown into an error code that can be compared. Schema
 * versions are covered as well, because the builder chooses attributes by them.
 */
#include "Framework/HART/ConnectionXml.h"
#include "Framework/HART/HartXmlBuilder.h"
#include "Framework/HART/HartXmlExtractor.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/CommunicationErrorDocument.h"
#include "Infrastructure/Xml/XmlUtilities.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

TEST_SUITE_BEGIN("Framework");

namespace
{
// The content is inserted unescaped, so it can be whole elements, and it may use the prefix fdt
// that is declared here.
std::string Response(std::string_view content)
{
    return fmt::format(
        "<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
        "<DataExchangeResponse commandNumber='3' communicationReference='R'>{}</DataExchangeResponse></FDT>",
        content);
}

// Reads in a fixed order, the document, the command number, then the status, and the first failure
// decides the code. The data bytes are not read, so a fault in them would not show. Without a
// failure the result is the enumeration's zero value.
ErrorCode FailureOf(std::string_view response)
{
    try
    {
        const CHartXMLExtractor extractor(response);
        extractor.GetCommandNumber();
        extractor.GetStatus();
        return {};
    }
    catch (...)
    {
        return CBaseException::FromCurrent().Code();
    }
}
}

TEST_CASE("requests are written as the parent channel reads them")
{
    CHartXMLBuilder builder;
    const std::string head =
        "<?xml version=\"1.0\"?>"
        "<FDT xmlns=\"x-schema:FDTHARTCommunicationSchema.xml\" xmlns:fdt=\"x-schema:FDTDataTypesSchema.xml\">";
    // Before 1.2.1 the system tag "S" is left out, whatever the last part of the version says. The
    // same call with {1, 2, 1, 0} below writes it.
    builder.SetSchemaVersion({1, 2, 0, 9});
    CHECK(builder.BuildConnectRequest("T&1", 255, "S") ==
          head + "<ConnectRequest fdt:tag=\"T&amp;1\"><ShortAddress shortAddress=\"255\"/></ConnectRequest></FDT>");
    builder.SetSchemaVersion({1, 2, 1, 0});
    CHECK(builder.BuildConnectRequest("", 0, "S") ==
          head + "<ConnectRequest fdt:tag=\"\" fdt:systemTag=\"S\"><ShortAddress "
                 "shortAddress=\"0\"/></ConnectRequest></FDT>");
    // Each byte becomes two upper-case digits, with its leading zero: 0x00 and 0xFF give "00FF".
    CHECK(builder.BuildDataExchangeRequest(200, "R", std::vector<std::uint8_t>{0x00, 0xFF}) ==
          head + "<DataExchangeRequest commandNumber=\"200\" communicationReference=\"R\">"
                 "<fdt:CommunicationData byteArray=\"00FF\"/></DataExchangeRequest></FDT>");
    // Without data the element is left out altogether, not written with an empty array.
    CHECK(builder.BuildDataExchangeRequest(3, "R", {}).find("CommunicationData") == std::string::npos);
    CHECK(builder.BuildDisconnectRequest("R") == head + "<DisconnectRequest communicationReference=\"R\"/></FDT>");
    CHECK(builder.BuildAbort("R") == head + "<Abort communicationReference=\"R\"/></FDT>");
}

TEST_CASE("a response tells data and status")
{
    const CHartXMLExtractor answered(Response("<fdt:CommunicationData byteArray='41A0'/>"
                                              "<Status deviceStatus='64'><CommandResponse value='32'/></Status>"));
    CHECK(answered.GetCommandNumber() == 3);
    CHECK(answered.GetByteArray() == std::vector<std::uint8_t>{0x41, 0xA0});
    // The name of the element inside Status decides the kind: CommandResponse gives ResponseCode,
    // CommunicationStatus keeps its own.
    CHECK(answered.GetStatus() == CDataExchangeStatus{64, CDataExchangeStatus::Kind::ResponseCode, 32});

    const CHartXMLExtractor failed(Response("<Status deviceStatus='0'><CommunicationStatus value='136'/></Status>"));
    // A response without data is no error: the array is just empty.
    CHECK(failed.GetByteArray().empty());
    CHECK(failed.GetStatus() == CDataExchangeStatus{0, CDataExchangeStatus::Kind::CommunicationStatus, 136});

    // The same content with the namespaces the other way round: here the data types have no prefix
    // and the HART elements do. Equal results show that namespaces count, not prefixes.
    const CHartXMLExtractor prefixed(
        "<h:FDT xmlns:h='x-schema:FDTHARTCommunicationSchema.xml' xmlns='x-schema:FDTDataTypesSchema.xml'>"
        "<h:DataExchangeResponse commandNumber='3'><CommunicationData byteArray='41A0'/>"
        "<h:Status deviceStatus='64'><h:CommandResponse value='32'/></h:Status></h:DataExchangeResponse></h:FDT>");
    CHECK(prefixed.GetByteArray() == answered.GetByteArray());
    CHECK(prefixed.GetStatus() == answered.GetStatus());
}

TEST_CASE("a response that can't be used says why")
{
    CHECK(FailureOf("<FDT") == ErrorCode::InvalidXml);
    CHECK(FailureOf(Response("<fdt:CommunicationError communicationError='busy'/>")) ==
          ErrorCode::FdtCommunicationError);
    // The tag has to be escaped on writing, otherwise this would end as InvalidXml. A timeout is
    // told apart from other communication errors by a code of its own.
    CHECK(FailureOf(BuildCommunicationErrorXml(Fdt::CommunicationError::Abort, "TT<1>")) ==
          ErrorCode::FdtCommunicationError);
    CHECK(FailureOf(BuildCommunicationErrorXml(Fdt::CommunicationError::Timeout, "TT1")) == ErrorCode::NoResponse);
    CHECK(FailureOf(Response("<Status deviceStatus='0'><Other value='1'/></Status>")) ==
          ErrorCode::MissingXmlAttribute);
    // A CommunicationError from another namespace doesn't count as one, so the complaint is about
    // the command number that is missing.
    CHECK(FailureOf("<FDT><e:CommunicationError xmlns:e='other'/></FDT>") == ErrorCode::MissingXmlAttribute);
    // A number out of range is refused like a text that is no number. Cut to eight bits, 300 would
    // pass as 44.
    CHECK(FailureOf("<FDT commandNumber='300'/>") == ErrorCode::CaughtComError);
    CHECK(FailureOf("<FDT commandNumber='x'/>") == ErrorCode::CaughtComError);
}

TEST_CASE("schema versions are read and compared part by part")
{
    // The digits after the dot are separate parts, so "1.21" is 1, 2, 1 and not 1, 21. Parts that
    // aren't given are zero, but the dot is required.
    CHECK(SchemaVersion::Parse("1.21") == SchemaVersion{1, 2, 1, 0});
    CHECK(SchemaVersion::Parse("1.2") == SchemaVersion{1, 2, 0, 0});
    CHECK_THROWS_AS(SchemaVersion::Parse("121"), CBaseException);
    CHECK_THROWS_AS(SchemaVersion::Parse("x.2"), CBaseException);
    // The first part that differs decides: 3 beats 2 although the next part is smaller, and below
    // a release of 1 beats a build of 5.
    CHECK(SchemaVersion{1, 2, 1, 0} < SchemaVersion{1, 3, 0, 0});
    CHECK(SchemaVersion{1, 2, 1, 0} > SchemaVersion{1, 2, 0, 5});
}

TEST_CASE("connect responses name reference, failure and the parent's version")
{
    CHECK(ReadCommunicationReference("<FDT communicationReference='R'/>") == "R");
    // The attribute is found with a prefix too, whatever namespace it stands for.
    CHECK(ReadCommunicationReference("<FDT xmlns:fftypes='f' fftypes:communicationReference='F'/>") == "F");
    CHECK(ReadCommunicationReference("<a communicationReference='00000000-0000-0000-0000-000000000000'/>").empty());
    CHECK(HasCommunicationError("<FDT><Error communicationError='noConnection'/></FDT>"));
    CHECK(!HasCommunicationError("<FDT/>"));

    CHECK(ReadParentVersion("<FDT xmlns:d='x-schema:DTMInformationSchema.xml'>"
                            "<d:FDTVersion major='1' minor='2' release='1' build='0'/></FDT>") ==
          SchemaVersion{1, 2, 1, 0});
    // A missing version and an unreadable document give the same default without an exception, so
    // a caller can't tell them apart.
    CHECK(ReadParentVersion("<FDT/>") == SchemaVersion{});
    CHECK(ReadParentVersion("no XML") == SchemaVersion{});
}

TEST_CASE("a peer's reference can't change the shutdown document")
{
    // Put unescaped between single quotes, this would end the value, add an attribute and open a
    // second Abort. Reading it back unchanged shows that it stays one value.
    const std::string reference = "R' other='x'/><Abort y='";
    const Xml::Document document = Xml::Document::Parse(BuildShutdownAbort(reference));
    CHECK(CXMLUtilities::GetNodeValue(document, "/FDT/Abort/@communicationReference") == reference);
    CHECK(BuildShutdownAbort("R") == R"(<?xml version="1.0"?><FDT><Abort communicationReference="R"/></FDT>)");
}
