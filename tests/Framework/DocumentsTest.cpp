/*
 * Checks the XML documents of the framework and the device model: how they are built, read back
 * and rewritten for a frame's FDT version. The central path fills a document from fixed input,
 * validates it, sends it through the version's tag filter, then validates and reads what the frame
 * would receive. FaultIn returns an empty text for a valid document and the reason otherwise.
 * Values flattens selected nodes into one line, so that a single comparison covers content, order
 * and number. The remaining tests deal with branding data, bus addresses, users, documentation and
 * the calls a frame allows.
 */
#include "DeviceModel/Documents/BrandingManager.h"
#include "DeviceModel/Documents/Documentation.h"
#include "DeviceModel/Documents/UserInfo.h"
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "Framework/Documents/BusInformationRegistry.h"
#include "Framework/Documents/DTMInformationDocument.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Framework/Documents/FdtVersionExtender.h"
#include "Framework/Documents/SlaveAddressInfo.h"
#include "Infrastructure/Paths.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/Variant.h"
#include "tests/BareDtm.h"
#include "tests/Framework/FdtSchemas.h"

#include <doctest/doctest.h>
#include <filesystem>

TEST_SUITE_BEGIN("Framework");

using Com::BSTR;
using Com::HRESULT;
using Com::VARIANT_BOOL;

namespace
{
// The two ids differ only in their eighth digit, 8 against 9, and are written in different cases,
// so that comparisons have to cope with both.
constexpr std::string_view hart = "036D1498-387B-11D4-86E1-00E0987270B9";
constexpr std::string_view masterSlave = "036d1499-387b-11d4-86e1-00e0987270b9";

// A DTM with a fixed state, of which only the FDT version can be chosen.
class CStatus final : public CBareDtm
{
public:
    explicit CStatus(Fdt::FdtVersion version) : CBareDtm(nullptr), m_version(version) {}

    // Looks like a text key and holds characters that XML has to escape. It must come through the
    // tag filter unchanged.
    std::string GetTag() const override { return "{TT} & 'co'"; }
    Fdt::DataSetState GetDataSetState() const override { return Fdt::DataSetState::ValidModified; }
    // True for both versions, although the parameter document is expected to report it for FDT
    // 1.2.1 only.
    bool IsModifiedInDevice() const override { return true; }
    bool IsFdt121() const override { return m_version == Fdt::FdtVersion::Fdt121; }

private:
    const Fdt::FdtVersion m_version;
};

class CTestChannel final : public Com::Object<Fdt::IFdtChannel, Fdt::IChannelConfiguration>
{
public:
    // Only the last part, CH1, is expected as the reference in the parameter document.
    HRESULT GetChannelPath(BSTR* path) override { return Com::Return(path, "dtm/slot/CH1"); }
    // Two bits are set, 4 + 1, and the document is expected to name two modes, communication and
    // processValue. The comma makes S_OK the result.
    HRESULT GetChannelModes(std::int32_t* modes) override { return *modes = 5, Com::S_OK; }
    // Uses the prefix p where other documents have fdt, so a reader has to go by the namespace and
    // not by the prefix.
    HRESULT GetSupportedProtocolsXML(BSTR* protocols) override
    {
        return Com::Return(protocols, "<FDT xmlns='x-schema:DTMProtocolsSchema.xml'"
                                      " xmlns:p='x-schema:FDTDataTypesSchema.xml'><p:BusCategories><p:BusCategory"
                                      " busCategory='036D1498-387B-11D4-86E1-00E0987270B9'/></p:BusCategories></FDT>");
    }

    // The rest of the two interfaces is refused. A test that comes to need one of these methods
    // has to give it an answer first.
    HRESULT GetChannelParameters(BSTR, BSTR, BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT SetChannelParameters(BSTR, BSTR, BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SetParameterXML(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT GetParameterXML(BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT IsChannelProtected(VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT GetChannelId(BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT SetChannelId(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT GetChannelTag(BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT SetChannelTag(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT AddSupportedProtocol(BSTR, BSTR) override { return Com::E_NOTIMPL; }
};

class CTestChannels final : public Com::Object<Fdt::IFdtChannelCollection>
{
public:
    // Detach passes the reference on to the caller, who has to release it.
    HRESULT GetItem(Com::VARIANT index, Fdt::IFdtChannel** channel) override
    {
        // The collection counts from one, so with a count of 1 this is the only valid index.
        CHECK(index.lVal == 1);
        *channel = Com::Ptr<Fdt::IFdtChannel>(Com::Make<CTestChannel>().Get()).Detach();
        return Com::S_OK;
    }
    HRESULT GetCount(std::int32_t* count) override { return *count = 1, Com::S_OK; }
};

// Adds the parts in an order other than the schema's and some of them twice, so that sorting and
// replacing have something to do.
CDeviceType MakeDeviceType()
{
    CDeviceType type("<fdt:DtmDeviceType xmlns:fdt='x-schema:FDTDataTypesSchema.xml' classificationId='converter'/>");
    type.SetVersionInfo("3719HART", "Tolvane", "1.0", "2026-12-25");
    type.SetDtmDevTypeID("234");
    type.AddBusCategory(hart, "HART", CDeviceType::Communication::Required);
    type.AddDeviceIcon(Fdt::DocumentClassification::Diagnosis, "d.png");
    // Replaced by the next line, because both icons have no classification. The diagnosis icon has
    // one and stays.
    type.AddDeviceIcon(std::nullopt, "old.png");
    type.AddDeviceIcon(std::nullopt, "icon.png");
    type.AddDeviceBitmap(Fdt::DocumentClassification::Oem, "bitmap.png");
    type.AddDtmDocument(Fdt::DocumentType::Help, 1033, {.label = "Help", .location = "help.html"});
    // Added before there is a current format, and expected to be gone in the end: the ids read
    // back are 2 and 1.
    type.AddSupportedDataSetFormat("0", Fdt::PartialOrFull::Partial, "too early");
    type.AddCurrentDataSetFormat("2", "");
    type.AddSupportedDataSetFormat("1", Fdt::PartialOrFull::Full, "the first");
    return type;
}

// Elements give their name, other nodes their value, each followed by a space. An empty value
// therefore still shows as a space, and no match gives an empty text.
std::string Values(const Xml::Node& node, std::string_view path)
{
    std::string values;
    for (const Xml::Node& selected : node.SelectAll(path))
        values += (selected.Type() == Xml::NodeType::Element ? selected.Name() : selected.Value()) + " ";
    return values;
}
}

TEST_CASE("the product's data file describes both models, for frames of both versions")
{
    const FdtSchemas schemas;
    CBrandingManager branding;
    REQUIRE(branding.Initialize("XML/DTMInfo.xml"));
    // A file of another kind is refused, and the data loaded before must survive this, since the
    // rest of the test reads it.
    CHECK_FALSE(branding.Initialize("XML/DTMSettings.xml"));

    for (const auto version : {Fdt::FdtVersion::Fdt12, Fdt::FdtVersion::Fdt121})
    {
        const CStatus status(version);
        CDTMInformationDocument document(status);
        document.LoadTemplate(branding.GetDTMInformation().ToXml());
        // Taken by reference, so the icon goes into the document itself.
        for (CDeviceType& type : document.GetDeviceTypes())
        {
            type.AddDeviceIcon(std::nullopt, branding.GetDeviceIconPath(type.GetVerInfo_Name()));
            const Xml::Document identification = branding.GetDeviceIdentInformation(type.GetVerInfo_Name(), hart);
            CHECK(FdtSchemas::FaultIn(identification.ToXml()) == "");
            CHECK(type.GetManufacturerId() == 229);
        }
        // A 1.2 frame is later expected to see only the first two numbers, a 1.2.1 frame all four.
        document.SetFdtVersion({1, 2, 1, 0});
        // Two paths for one protocol are both kept, and the one added last comes first.
        document.AddSchemaPath(hart, "first");
        document.AddSchemaPath(hart, "last");
        CHECK(Values(document.GetDocument(), "//DtmInfo/*") ==
              "FDTVersion fdt:VersionInformation DtmSchemaPaths DtmDeviceTypes ");
        CHECK(Values(document.GetDocument(), "//DtmSchemaPath/@fdt:path") == "last first ");
        CHECK(FdtSchemas::FaultIn(document.GetXML()) == "");

        // From here on the test looks at what the frame gets, which depends on the version.
        const std::string sent =
            GetFdtVersionExtender(version).GetTagFilter().FilterInformationDocument(document.GetXML(), "TT");
        CHECK(FdtSchemas::FaultIn(sent) == "");
        const Xml::Document received = Xml::Document::Parse(sent);
        const bool isNew = version == Fdt::FdtVersion::Fdt121;
        CHECK(Values(received, "//@name") == "Tolvane temperature transmitters 3719HART KV90 ");
        // The filter takes the ids out for a 1.2 frame, whose FDT version doesn't know the
        // attribute.
        CHECK(Values(received, "//@dtmDevTypeID") == (isNew ? "234 103 " : ""));
        CHECK(Values(received, "//FDTVersion/@*") == (isNew ? "1 2 1 0 " : "1 2 "));
        // The path is tried just as it was sent, while those at the end of the test go through
        // MakeAbsolutePath first.
        CHECK(std::filesystem::exists(CXMLUtilities::GetNodeValue(received, "//fdt:DeviceIcon/@path")));

        // What comes back without its id is found again by its name.
        const CDeviceType chosen(received.Select("//DtmDeviceTypes").ToXml());
        CHECK(document.FindDeviceType(chosen.GetVerInfo_Name()).GetDtmDevTypeID() == "234");
        // For FDT 1.2 the id was filtered out, so the type as a whole no longer matches and only
        // the search by name leads to 234.
        CHECK(document.SupportsDeviceType(chosen) == isNew);
    }
    // A missing entry becomes "none", a path that isn't expected to exist, so it fails the check
    // like a missing file.
    for (const std::string& path :
         {branding.GetCompanyLogoPath(), branding.GetDevicePicturePath("KV90"), branding.GetLargeDevicePicturePath(),
          branding.GetUserData("./AboutFile4927", "path").value_or("none")})
        CHECK_MESSAGE(std::filesystem::exists(MakeAbsolutePath(path)), path);
}

TEST_CASE("without its data file, or with foreign names, the product's data reads as empty")
{
    CBrandingManager branding;
    // A missing file is reported by the result, not by an exception, and the getters still have to
    // work afterwards.
    CHECK_FALSE(branding.Initialize("XML/none.xml"));
    CHECK_FALSE(branding.GetDTMInformation());
    // The joined text is empty only if each of the three is.
    CHECK(branding.GetCompanyLogoPath() + branding.GetLargeDevicePicturePath() + branding.GetCompanyHomePageURL() ==
          "");
    REQUIRE(branding.Initialize("XML/DTMInfo.xml"));
    // Pasted between the quotes of an XPath condition, this name would make it true for every
    // node. It has to be compared as plain text and find nothing.
    CHECK(branding.GetDevicePicturePath("' or '1'='1") == "");
    // The model is known here, but not with this protocol.
    CHECK_FALSE(branding.GetDeviceIdentInformation("KV90", masterSlave));
    CHECK_FALSE(branding.GetUserData("./Other", "path"));
}

TEST_CASE("a device type keeps its parts in the schema's order and gives them back")
{
    const FdtSchemas schemas;
    CDeviceType type = MakeDeviceType();
    CHECK(FdtSchemas::FaultIn(type.WriteToXML()) == "");
    // The bitmap was added before the help document and yet has to stand after it. Of three icons
    // two are left.
    CHECK(Values(type.GetNode(), "*") == "fdt:VersionInformation fdt:BusCategories fdt:DeviceIcon fdt:DeviceIcon "
                                         "fdt:DtmDocuments fdt:DeviceBitmap fdt:DataSetFormats ");
    CHECK(type.GetDeviceIcon(std::nullopt) == "icon.png");
    CHECK(type.GetDeviceIcon(Fdt::DocumentClassification::Diagnosis) == "d.png");
    // The only bitmap is classified as Oem. A request without a classification doesn't fall back
    // on it.
    CHECK(type.GetDeviceBitmap(std::nullopt) == "");
    CHECK(type.GetDtmDocument(Fdt::DocumentType::Help, 1033)->location == "help.html");
    // The document exists for language 1033 only; another language gives an empty optional.
    CHECK_FALSE(type.GetDtmDocument(Fdt::DocumentType::Help, 1031));
    CHECK(type.GetCurrentDataSetFormat() == "2");
    CHECK(Values(type.GetNode(), "//@dataSetID") == "2 1 ");

    // The id was added in capitals and is found in small letters.
    CHECK(type.HasProtocol("036d1498-387b-11d4-86e1-00e0987270b9"));
    CHECK_FALSE(type.HasProtocol(masterSlave));
    // The one protocol was added as required, so there is no supported one to extract, which is an
    // error and not an empty list.
    CHECK_THROWS_AS(type.ExtractSupportedProtocols(), CBaseException);
    CHECK(FdtSchemas::FaultIn(type.ExtractRequiredProtocols()) == "");
    // A protocol that doesn't say what it is for is required.
    const CDeviceType silent("<f:DtmDeviceType xmlns:f='x-schema:FDTDataTypesSchema.xml'><f:BusCategories>"
                             "<f:BusCategory busCategory='036D1498-387B-11D4-86E1-00E0987270B9'/></f:BusCategories>"
                             "</f:DtmDeviceType>");
    CHECK(silent.ExtractRequiredProtocols().find("required") != std::string::npos);

    // Copies share one XML node: what is set on type afterwards shows in copy too. Only the text
    // taken in the next line keeps the earlier state.
    const CDeviceType copy = type;
    const std::string stored = type.WriteToXML();
    type.SetSubDeviceType("head");
    CHECK(copy.GetSubDeviceType() == "head");
    // The type rebuilt from the text lacks the sub device type "head", which is enough to make the
    // two differ.
    CHECK_FALSE(copy.IsSameDeviceType(CDeviceType(stored)));
    // Empty, foreign and unfinished XML all throw, and the name checked below shows that the
    // former content stays.
    for (const char* bad : {"", "<FDT/>", "<fdt:DtmDeviceType"})
        CHECK_THROWS_AS(type.ReadFromXML(bad), CBaseException);
    CHECK(type.GetVerInfo_Name() == "3719HART");
    // A type without content has no name to give, and says so by throwing.
    CHECK_THROWS_AS(CDeviceType().GetVerInfo_Name(), CBaseException);
}

TEST_CASE("the parameter document says how the DTM stands, and is the same when it is filled again")
{
    const FdtSchemas schemas;
    const CDeviceType deviceType = MakeDeviceType();
    const auto channels = Com::Make<CTestChannels>();
    CSlaveAddressInfo address;
    address.SetSlaveAddress(7);

    for (const auto version : {Fdt::FdtVersion::Fdt12, Fdt::FdtVersion::Fdt121})
    {
        CDTMParameterDocument document;
        // The second round has to replace what the first wrote. If it appended, the exact lists
        // below would show elements twice.
        for (int time = 0; time < 2; ++time)
        {
            document.Fill(CStatus(version), CDTMParameterDocument::StorageState::Transient, deviceType, channels.Get());
            document.SetBusInformation(address);
        }
        CHECK(FdtSchemas::FaultIn(document.GetXML()) == "");
        const Xml::Node root = document.GetDocument().Root();
        // Looks for two neighbouring values only, since the root has further attributes.
        CHECK(Values(root, "@*").find("transient validModified ") != std::string::npos);
        CHECK(Values(root, "*") == "fdt:DtmDeviceType DtmDevice ");
        CHECK(Values(root, "DtmDevice/*") == "fdt:ChannelReferences BusInformation ");
        // The reference comes from the path "dtm/slot/CH1", the modes from the value 5.
        CHECK(Values(root, "//@idref|//@channelMode") == "CH1 communication processValue ");
        CHECK(document.GetModifiedInDevice() == (version == Fdt::FdtVersion::Fdt121));

        const std::string sent =
            GetFdtVersionExtender(version).GetTagFilter().FilterParameterDocument(document.GetXML(), "TT");
        CHECK(FdtSchemas::FaultIn(sent) == "");
        const Xml::Document received = Xml::Document::Parse(sent);
        const bool isNew = version == Fdt::FdtVersion::Fdt121;
        // An FDT 1.2 frame must get neither the channel information nor the classifications.
        CHECK(bool(received.Select("//fdt:ChannelInformation")) == isNew);
        CHECK(bool(received.Select("//@classificationId")) == isNew);
        // The icon without a classification comes first, although it was added after d.png. For
        // FDT 1.2 it is the only one left.
        CHECK(Values(received, "//fdt:DeviceIcon/@path") == (isNew ? "icon.png d.png " : "icon.png "));

        // A user's text is nobody's text key.
        const CDTMParameterDocument read(sent);
        CHECK(read.GetTag() == "{TT} & 'co'");
        CHECK(read.GetDataSetState() == Fdt::DataSetState::ValidModified);
        // The address has to survive the whole way: set as 7, written, filtered, parsed and
        // assigned to a new object.
        CSlaveAddressInfo readAddress;
        read.AssignTo(readAddress);
        CHECK(readAddress.IsEqual(address));
    }
}

TEST_CASE("the schemas refuse malformed documents")
{
    const FdtSchemas schemas;
    struct Case
    {
        // Text to be replaced once in the valid document. If it isn't found, the document stays
        // valid and the row fails, unless its reason is empty.
        std::string from;
        std::string to;
        std::string reason;
    };
    // The first row changes nothing and has no reason: it shows that the document is valid before
    // the others spoil it.
    const Case cases[] = {
        {"'", "'", ""},
        {"fdt:storageState=\"persistent\"", "", "needs the attribute 'fdt:storageState'"},
        {"dataSetState=\"default\"", "dataSetState=\"modified\"", "'modified'"},
        {"fdt:tag=\"\"", "tag=\"\"", "'tag' isn't allowed"},
        {"<DtmDevice", "<Other/><DtmDevice", "'Other'"},
    };
    CDTMParameterDocument document;
    const CDeviceType deviceType = MakeDeviceType();
    // Persistent, the empty tag and the default state produce the very texts that the rows
    // replace, so they have to be changed together.
    document.Fill(CStatus(Fdt::FdtVersion::Fdt12), CDTMParameterDocument::StorageState::Persistent, deviceType,
                  nullptr);
    document.SetTag("");
    document.SetDataSetState(Fdt::DataSetState::Default);
    for (const Case& row : cases)
    {
        // Taken anew for each row, so that faults don't add up.
        std::string xml = document.GetXML();
        if (const auto place = xml.find(row.from); place != xml.npos)
            xml.replace(place, row.from.size(), row.to);
        const std::string fault = FdtSchemas::FaultIn(xml);
        // A fault has to appear exactly when the row gives a reason.
        CHECK_MESSAGE(fault.empty() == row.reason.empty(), row.to);
        // An empty reason is found in any text, so this passes for the first row as well.
        CHECK_MESSAGE(fault.find(row.reason) != fault.npos, fault);
    }
}

TEST_CASE("an FDT 1.2 frame gets standard functions that it doesn't know as ordinary ones")
{
    const CXMLTagFilter& filter = GetFdtVersionExtender(Fdt::FdtVersion::Fdt12).GetTagFilter();
    const FdtSchemas schemas;
    // Both functions have the same id and can be printed; they differ only in their application
    // id.
    const auto function = [](std::string_view id) {
        return "<StandardFunction functionId='2' printableStandardFunction='1'><Status/><appId:ApplicationId"
               " applicationId='" +
               std::string(id) + "'/></StandardFunction>";
    };
    const std::string sent = filter.FilterFunctionsDocument(
        "<FDT xmlns='x-schema:DTMFunctionsSchema.xml' xmlns:appId='x-schema:FDTApplicationIdSchema.xml'"
        " defaultFunctionId='2'><Functions label='All' moduleId='1'>" +
            function("fdtIdentify") + function("fdtObserve") + "</Functions></FDT>",
        "TT");
    CHECK(FdtSchemas::FaultIn(sent) == "");
    const Xml::Document received = Xml::Document::Parse(sent);
    // One of the two standard functions is turned into an ordinary one, and the order is kept.
    CHECK(Values(received, "//Functions/*") == "Function StandardFunction ");
    // The ordinary function has no application id, so the id's text becomes its label. That it can
    // be printed is carried over under the other attribute's name.
    CHECK(Values(received, "//Function/@label|//Function/@printable") == "fdtIdentify 1 ");
    CHECK(Values(received, "//@applicationId") == "fdtObserve ");
    // The attributes moduleId and defaultFunctionId are taken out for this version.
    CHECK(Values(received, "//@moduleId|//@defaultFunctionId") == "");
    // Text that can't be parsed comes back as it was, without an exception.
    CHECK(filter.FilterFunctionsDocument("<FDT", "TT") == "<FDT");
    // A device type can come from the frame, with a prefix of its own.
    CHECK(filter
              .FilterInformationDocument("<FDT xmlns:f='x-schema:FDTDataTypesSchema.xml'><DtmDeviceTypes>"
                                         "<f:DtmDeviceType dtmDevTypeID='1'/></DtmDeviceTypes></FDT>",
                                         "TT")
              .find("dtmDevTypeID") == std::string::npos);
}

TEST_CASE("an FDT 1.2.1 frame takes a call in some states only")
{
    struct Case
    {
        FrameCall call;
        FdtState state;
        bool isAllowed;
    };
    const Case cases[] = {
        {FrameCall::DownloadFinished, FdtState::Online, true},
        {FrameCall::DownloadFinished, FdtState::CommunicationSet, false},
        {FrameCall::PreparedToRelease, FdtState::Zombie, true},
        {FrameCall::BulkData, FdtState::NewEnabled, true},
        {FrameCall::BulkData, FdtState::ExistingCreated, false},
        {FrameCall::SingleInstanceDataAccessEvents, FdtState::Configured, true},
    };
    for (const Case& row : cases)
    {
        CHECK(GetFdtVersionExtender(Fdt::FdtVersion::Fdt121).IsCallAllowed(row.call, row.state) == row.isAllowed);
        // The older version sets no limits: the same calls pass in the states that FDT 1.2.1
        // refuses.
        CHECK(GetFdtVersionExtender(Fdt::FdtVersion::Fdt12).IsCallAllowed(row.call, row.state));
    }
    CHECK(CFdtVersionExtender::GetConditionName(FrameCall::Topology) == "IFdtTopology");
}

TEST_CASE("each protocol has its kind of bus address")
{
    const auto bus = CreateBusInformation(masterSlave);
    REQUIRE(bus);
    // Each address is read into a clone, so bus itself stays unchanged and the results can be
    // compared with each other.
    const auto read = [&](std::string_view address, std::string_view more = {}) {
        auto clone = bus->Clone();
        clone->ReadFromXML(
            "<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><BusInformation><MasterSlaveBus busAddress='" +
            std::string(address) + "' busMasterConfigurationPart='ab' " + std::string(more) +
            "/></BusInformation></FDT>");
        return clone;
    };
    // The address is kept as a number: "007" is written as 7. The other attribute is carried
    // along.
    CHECK(read("007")->WriteToXML() == "<BusInformation xmlns=\"x-schema:DTMParameterSchema.xml\"><MasterSlaveBus "
                                       "busAddress=\"7\" busMasterConfigurationPart=\"ab\"/></BusInformation>");
    // Access rights don't count in the comparison, nor do leading zeros.
    CHECK(read("7")->IsEqual(*read("007", "fdt:readAccess='1'")));
    CHECK_FALSE(read("7")->IsEqual(*read("8")));
    // 300 is read without an exception but equals nothing, not even another 300. Text that is no
    // number throws, as shown below.
    CHECK_FALSE(read("300")->IsEqual(*read("300")));
    // Reading isn't a change by the user.
    CHECK_FALSE(read("7")->IsModified());
    CHECK_THROWS(read("x"));
    // A bus address of another kind isn't accepted.
    CHECK_THROWS(bus->Parse("<BusInformation><SlaveAddress slaveAddress='1'/></BusInformation>"));

    // Addresses of different kinds can be compared and are unequal; this is no error.
    CHECK_FALSE(read("7")->IsEqual(*CreateBusInformation("036d1498-387b-11d4-86e1-00e0987270b9")));
    // An id in braces isn't recognised and gives no object.
    CHECK_FALSE(CreateBusInformation("{036D1498-387B-11D4-86E1-00E0987270B9}"));
    // The registry is shared, so the entry outlives this test. Its key needn't be a GUID.
    GetUserDefinedBusInfos().Register("own", read("9"));
    CHECK(CreateBusInformation("own")->IsEqual(*read("9")));
}

TEST_CASE("the user is who the frame has named last")
{
    const FdtSchemas schemas;
    const auto document = [](std::string_view attributes) {
        return "<FDT xmlns='x-schema:FDTUserInformationSchema.xml'><FDTUserInformation " + std::string(attributes) +
               "/></FDT>";
    };
    CUserInfo user;
    // Before the frame has named a user the level is the default, Observer, but asking for the
    // administrator's flag throws.
    CHECK(user.GetUserLevel() == Fdt::UserLevel::Observer);
    CHECK_THROWS_AS(user.IsAdministrator(), CBaseException);
    user.LoadFromXML(document("userLevel='maintenance' administrator='1'"));
    // A level in the wrong case, a document without the user element, and unfinished XML. After
    // each refusal the user named before has to stand.
    for (const std::string& refused :
         {document("userLevel='Operator'"), std::string("<FDT userLevel='operator'/>"), std::string("<FDT")})
        CHECK_THROWS_AS(user.LoadFromXML(refused), CBaseException);
    CHECK(user.GetUserLevel() == Fdt::UserLevel::Maintenance);
    CHECK(user.IsAdministrator());
    // The attribute was left out of the document, which counts as false once a user is known.
    CHECK_FALSE(user.IsOEMService());
}

TEST_CASE("a documentation holds lists before the variables of their list")
{
    const FdtSchemas schemas;
    CDocumentation document(
        {.title = "TT-101", .name = "DTM", .vendor = "", .version = "", .date = "", .listName = ""});
    // Only the outermost list is open, and it can't be closed: the call does nothing.
    document.PopVariableList();
    document.AddDocumentVariable("own", "1 < 2", Fdt::Severity::Error);
    document.PushVariableList("Sensor");
    // A unit belongs to the last variable of the open list, and the new list has none yet.
    CHECK_THROWS_AS(document.AddUnit("s"), CBaseException);
    document.AddDocumentVariable("damping", "2");
    document.AddRange("0", "");
    // Added after the range, yet expected before it in the document.
    document.AddUnit("s");
    // An empty unit adds no element: only one fdt:Unit is found below.
    document.AddUnit("");
    // Closed again without a variable. An empty list still appears in the document.
    document.PushVariableList("Wires");
    document.PopVariableList();
    document.PopVariableList();
    // Both inner lists are closed, so this one goes beside "own" in the outermost list.
    document.AddDocumentVariable("last", "");
    const std::string xml = document.GetXML();
    CHECK(FdtSchemas::FaultIn(xml) == "");
    const Xml::Document read = Xml::Document::Parse(xml);
    // The leading space is the empty name of the outermost list. "own" was added before Sensor was
    // opened but comes after it, because inner lists stand before variables.
    CHECK(Values(read, "/FDT/DocumentVariables//@fdt:name") == " Sensor Wires damping own last ");
    CHECK(Values(read, "//DocumentVariable[@fdt:name='damping']/*") == "fdt:Unit fdt:Ranges ");
    // Only "own" was given a severity; the other variables get no flag at all.
    CHECK(Values(read, "//@fdt:statusFlag") == "error ");
}
