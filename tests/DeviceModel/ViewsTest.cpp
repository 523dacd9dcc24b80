/*
 * Checks the XML that a device model hands out for its user interface and its printed documents:
 * control data, layouts, navigation states, view data and document sections. Each case builds its
 * own model, changes a store or a registration, asks a service for text, parses that text and
 * looks up attributes by XPath. Within a case the order matters, since later checks depend on
 * earlier edits, on the age of values already read and on the number of requests sent so far.
 * Expected messages and labels are mostly fetched with GetLanguageText rather than spelled out, so
 * the wording can change without touching the checks.
 */
#include "DeviceModel/Descriptions/UILayoutDescription.h"
#include "DeviceModel/Documents/UserInfo.h"
#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Views/DocumentationService.h"
#include "DeviceModel/Views/LayoutBuilder.h"
#include "DeviceModel/Views/MenuBuilder.h"
#include "Platform/System/Clock.h"
#include "tests/DeviceModel/TransmitterModel.h"
#include "tests/TemporaryFolder.h"

#include <fstream>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using namespace Parameter;

constexpr auto onlineId = "Kestrane_Online.UICtrl";
constexpr auto offlineId = "Kestrane_Offline.UICtrl";

// Goes through LoadFromXML, so the flags are written as 1 or 0 the way the parser expects them.
// The level is inserted without escaping and must not hold characters that are special in XML.
CUserInfo MakeUser(const std::string& level, bool isAdministrator = false, bool isOemService = false)
{
    CUserInfo user;
    user.LoadFromXML(fmt::format(R"(<FDT xmlns="x-schema:FDTUserInformationSchema.xml"><FDTUserInformation )"
                                 R"(userLevel="{}" administrator="{}" oemService="{}"/></FDT>)",
                                 level, isAdministrator ? 1 : 0, isOemService ? 1 : 0));
    return user;
}

struct CUserInterfaceModel : CTransmitterModel
{
    // Refers to the service of the device in the base class, which is built before this member. A
    // copy of the model would still refer to the service of the original.
    CUIServiceBase& ui = device.GetUIService();
    CUserInfo engineer = MakeUser("planningEngineer");

    Xml::Node Describe(std::int32_t store, std::uint32_t id) const
    {
        // The call needs a variable for the type, whose content is dropped. The parsed document is
        // a temporary, so callers depend on a node keeping its tree alive.
        ParameterType type{};
        return Xml::Document::Parse(ui.GetParameterDescription(store, id, type)).Root();
    }
    Xml::Document GetView(std::string_view userInterface, std::int32_t store, std::uint32_t id) const
    {
        return Xml::Document::Parse(ui.GetLayoutDescriptionForMenu(engineer, userInterface, store, id));
    }
};

// Turns a missing attribute into a text of its own, so that a check can tell it from one that is
// there but empty. Parameter 999999, which does not exist, is recognised this way by its missing
// tag.
std::string Get(const Xml::Node& node, std::string_view attribute)
{
    return node.Attribute(attribute).value_or("(none)");
}
}

TEST_CASE("control data says what a control shows and what the user may do")
{
    CUserInterfaceModel model;
    model.Edit(tag, "PUMP");
    // The braces must come back untouched. In a label of a layout file they mark a text to look
    // up, as {pv} does in the last case, but a value typed by the user is no such key.
    model.Edit(longTag, "{ABC}");
    model.Edit(Parameter::date, "2024-03-09");

    struct Case
    {
        std::uint32_t id;
        const char* attribute;
        const char* value;
    };
    // The edits above must come first, since the rows for value and modified depend on them. The
    // percentRange rows show a read-only parameter: it is disabled, and offline it has no
    // refreshing attribute at all.
    const Case cases[] = {
        {tag, "valueType", "EPackedAscii"},
        {tag, "stringLength", "8"},
        {tag, "value", "PUMP"},
        {longTag, "value", "{ABC}"},
        {tag, "modified", "1"},
        {tag, "enabled", "1"},
        {Parameter::date, "value", "2024-03-09"},
        {current_output_0, "unit", "mA"},
        {current_output_0, "editFormat", "%.4f"},
        {current_output_0, "handling", "ParameterHandlingBoth"},
        {percentRange, "enabled", "0"},
        {percentRange, "handling", "ParameterHandlingRead"},
        {percentRange, "refreshing", "(none)"},
        {write_protect_password, "value", ""},
        {999999, "tag", "(none)"},
    };
    for (const Case& expected : cases)
    {
        // All rows share one CHECK, so a failure can be traced to its row only through the
        // captured id and attribute.
        CAPTURE(expected.id);
        CAPTURE(expected.attribute);
        CHECK(Get(model.Describe(CParameters::offline, expected.id), expected.attribute) == expected.value);
    }
    // The counterpart of the offline row in the table: the same parameter gets the attribute once
    // the online store is asked.
    CHECK(Get(model.Describe(CParameters::online, percentRange), "refreshing") == "1");

    const Xml::Node probe = model.Describe(CParameters::offline, dv0ProbeType);
    // selectedIndex counts from zero in the order of the choices, so 0 means the first Choice. A
    // missing attribute makes stoul throw and an index past the end makes at() throw, and either
    // ends the case.
    const Xml::Node choice = probe.SelectAll("./ChoiceCollection/Choice").at(std::stoul(Get(probe, "selectedIndex")));
    CHECK(Get(choice, "tag") == Get(probe, "value"));
    const Xml::Node variable = model.Describe(CParameters::offline, primary_variable_code);
    CHECK(variable.SelectAll("./ChoiceCollection/Choice").size() == 5);
}

TEST_CASE("a value of the device is available for as long as it is young")
{
    // Built before the model and destroyed after it, so the model spends its whole life under this
    // clock.
    const System::SteeredClock clock(System::Now());
    CUserInterfaceModel model;
    CHECK(Get(model.Describe(CParameters::online, tag), "available") == "0"); // it never came
    // Brings the value into the online store, and its age counts from here. At 10 seconds it is
    // still available, at 11 no longer, so the default limit includes the tenth second.
    model.device.GetCommunicationService().ReadParameter(
        tag, model.device.GetParameters().GetVirtualMemory(CParameters::online));
    System::Sleep(std::chrono::seconds(10));
    CHECK(Get(model.Describe(CParameters::online, tag), "available") == "1");
    System::Sleep(std::chrono::seconds(1));
    CHECK(Get(model.Describe(CParameters::online, tag), "available") == "0");
    // Age matters for the online store only: the offline value is available at the same moment.
    CHECK(Get(model.Describe(CParameters::offline, tag), "available") == "1");
    // No new read follows. The value is still 11 seconds old and becomes available again, so its
    // age is compared with the limit at each request and not stored as a verdict.
    model.ui.SetValueAgeLimit(240);
    CHECK(Get(model.Describe(CParameters::online, tag), "available") == "1");
}

TEST_CASE("an entry is taken, or refused with a reason that the navigation shows too")
{
    CUserInterfaceModel model;
    CHECK(model.ui.SetEngineeringValue(CParameters::offline, tag, "PUMP") == "");
    CHECK(model.GetText(tag) == "PUMP");
    // A refusal comes back as the returned text, not as an exception. A parameter that does not
    // exist and a store that does not exist, here 77, each get their own message.
    CHECK(model.ui.SetEngineeringValue(CParameters::offline, 999999, "1") ==
          GetLanguageText("UISERVICE_NONEXISTENT_PARAM"));
    CHECK(model.ui.SetEngineeringValue(77, tag, "1") == GetLanguageText("UISERVICE_UNKNOWN_ERROR"));

    const std::string reason = model.ui.SetEngineeringValue(CParameters::offline, final_assembly_number, "abc");
    CHECK(reason == GetLanguageText("EDMERROR_INVALID_NUMBER_FORMAT"));
    // Has to be asked for after the refused entry and for the same store, because it reports the
    // state that entry left behind.
    const Xml::Document states =
        Xml::Document::Parse(model.ui.GetNavigationDescription(model.engineer, offlineId, CParameters::offline));
    // One refused control is enough to mark the view it belongs to, and the view repeats the
    // reason word for word.
    const Xml::Node root = states.Select("//ApplicationView[@viewID='1010002']");
    CHECK(Get(root, "state") == "7");
    CHECK(Get(root, "semanticError") == reason);
}

TEST_CASE("the data of a view comes in the order of its controls, methods among them")
{
    CUserInterfaceModel model;
    model.Edit(tag, "OFFLINE");
    // Parameter 2 is tag, which is listed twice on purpose. The online store is asked for, yet the
    // first control, with showInstanceDatasetIcon, gets the edited offline value, while the second
    // gets the online one.
    const Xml::Document data = Xml::Document::Parse(model.ui.GetViewData(
        CParameters::online,
        R"(<ListOfControls><Control tag="2" showInstanceDatasetIcon="1"/><Control tag="2"/>)"
        R"(<Control tag="write_protect_on"/><Control tag=""/><Control tag="6"/></ListOfControls>)"));
    const std::vector<Xml::Node> controls = data.SelectAll("/ViewData/ControlData");
    // Five controls were asked for and four come back: the one with an empty tag is skipped and
    // the repeated one is kept. The checks below index the list, so a wrong count must stop the
    // case here.
    REQUIRE(controls.size() == 4);
    CHECK(Get(data.Root(), "preEditActionFlag") == "0");
    CHECK(Get(controls[0], "value") == "OFFLINE");
    CHECK(Get(controls[1], "value") != "OFFLINE");
    // A tag that is a name instead of a number stands for a method, and it keeps its place between
    // the parameters.
    CHECK(Get(controls[2], "onlineMethod") == "1");
    CHECK_FALSE(Get(controls[2], "label").starts_with("##"));
    CHECK(Get(controls[3], "tag") == "6");

    // A view by its id; the choices of its controls are no controls.
    const Xml::Document view =
        Xml::Document::Parse(model.ui.GetViewData(model.engineer, offlineId, CParameters::offline, 1010003));
    CHECK(view.SelectAll("/ViewData/ControlData").size() == 4);
}

TEST_CASE("a view has the control that suits each parameter")
{
    CUserInterfaceModel model;
    const Xml::Document root = model.GetView(onlineId, CParameters::online, 1005017);
    const Xml::Node view = root.Select("//GenericView[@viewId='1005017']");
    CHECK(Get(view, "label") == "Device");
    CHECK(Get(view, "layoutManager") == "SingleColumnLayout");
    // The path starts with a dot, so only a control directly inside the view found above counts.
    CHECK(Get(view.Select("./FdtAnalogDisplayControl[@tag='68']"), "enabled") == "0");

    // The second variable is another measurement now.
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    // The layout follows the value in the store at the time of each call. Code 1 must give a
    // control for the parameter dv0Value + 1 and code 4 one for dv0Value + 4, so the ids of these
    // values have to stay consecutive in the order of the codes.
    for (const std::uint8_t code : {1, 4})
    {
        online.GetPrimitiveParameter(secondary_variable_code).SetRawValue(std::span(&code, 1));
        const Xml::Document dynamic = model.GetView(onlineId, CParameters::online, 1005019);
        CHECK(dynamic.Select(fmt::format("//FdtAnalogDisplayControl[@tag='{}']", dv0Value + code)));
    }

    const Xml::Document service = model.GetView(onlineId, CParameters::online, 1005020);
    CHECK(service.Select("//FdtButtonControl[@tag='device_master_reset']"));
    CHECK(Get(service.Root(), "progId") == onlineId);
    // Ids are compared with regard to case: the lower-case spelling matches no interface, and the
    // root comes back without a progId instead of the call failing.
    CHECK_FALSE(model.GetView("kestrane_online.uictrl", CParameters::online, 1005020).Root().Attribute("progId"));
}

TEST_CASE("menus show what their user may see, in columns and tabs")
{
    static constexpr MenuEntry columns[] = {{.id = tag},
                                            {.kind = MenuEntry::Kind::NewColumn},
                                            {.id = Parameter::date, .readOnly = true, .width = 120},
                                            {.kind = MenuEntry::Kind::NewRow},
                                            {.kind = MenuEntry::Kind::Method, .text = "no such method"},
                                            {.id = message}};
    // The first number is the depth of a menu and the second its id, so 2 lies below 1, while 4
    // and 5 are the tabs of 3. Access flags joined with | are alternatives: menu 2 opens for
    // maintenance staff and also for an observer who is administrator.
    static constexpr MenuDescription menus[] = {
        {1, 1, "tag", columns},
        {2, 2, "tag", {}, MenuDescription::Kind::View, MenuAccess::maintenance | MenuAccess::administrator},
        {1, 3, "tag", {}, MenuDescription::Kind::TabContainer},
        {2, 4, "date", columns},
        {2, 5, "message", columns, MenuDescription::Kind::View, MenuAccess::maintenance | MenuAccess::oemService},
    };
    static constexpr UserInterfaceDescription userInterfaces[] = {{"Own", menus}};

    CTransmitterModel model;
    // Built directly on the context and operations of the device instead of using its own service,
    // so that the menus above are the ones shown.
    const CMenuBuilder ui(userInterfaces, model.device.GetContext(), model.device.GetOperations());
    const auto getView = [&](const CUserInfo& user, std::uint32_t id) {
        return Xml::Document::Parse(ui.GetLayoutDescriptionForMenu(user, "Own", CParameters::offline, id));
    };
    const auto countEntries = [&](const CUserInfo& user) {
        return Xml::Document::Parse(ui.GetLayoutDescription(user, "Own", CParameters::offline))
            .SelectAll("//Entry")
            .size();
    };
    const CUserInfo observer = MakeUser("observer");
    // An observer gets menus 1 and 3. Maintenance staff and administrators get menu 2 as well,
    // which makes 3. The tabs 4 and 5 are no entries of the navigation.
    CHECK(countEntries(observer) == 2);
    CHECK(countEntries(MakeUser("maintenance")) == 3);
    CHECK(countEntries(MakeUser("observer", true)) == 3);
    // Access is checked for the layout too, so knowing the id of a hidden menu does not open it.
    CHECK_FALSE(getView(observer, 2).Select("//GenericView[@viewId='2']"));
    // Tabs are filtered one by one: the container stays, and the observer finds only tab 4 in it.
    // Tab 5 needs maintenance or the OEM flag.
    CHECK(getView(observer, 3).SelectAll("//TabbedContainer/GenericView").size() == 1);
    for (const CUserInfo& user : {MakeUser("maintenance"), MakeUser("observer", false, true)})
        CHECK(getView(user, 3).SelectAll("//TabbedContainer/GenericView").size() == 2);

    // Six entries give three controls. NewColumn and NewRow only steer positions, and the method
    // that does not exist is left out without an error.
    const std::vector<Xml::Node> controls = getView(observer, 1).SelectAll("//GenericView[@viewId='1']/*");
    REQUIRE(controls.size() == 3);
    // Pairs of newRow and column: tag starts at column 0, date moves to column 1 after NewColumn,
    // and message is back at column 0 after NewRow.
    const std::pair<const char*, const char*> places[] = {{"1", "0"}, {"0", "1"}, {"0", "0"}};
    for (std::size_t control = 0; control < 3; ++control)
    {
        CAPTURE(control);
        CHECK(Get(controls[control].Select("./Location"), "newRow") == places[control].first);
        CHECK(Get(controls[control].Select("./Location"), "column") == places[control].second);
    }
    CHECK(Get(controls[1].Select("./OverwriteSize"), "controlWidth") == "120");
}

TEST_CASE("a printed document has the values of each view, read anew when the device is there")
{
    CUserInterfaceModel model;
    CDocumentationService& service = model.device.GetDocumentationService();
    REQUIRE(service.RegisterDocumentation(3, {.userInterface = onlineId, .storeId = CParameters::online}));
    // The first registration of an id stays in force, and a second one is turned down by the
    // return value.
    CHECK_FALSE(service.RegisterDocumentation(3, {.title = "Other"}));
    CHECK(service.GetDocumentation(4, {.user = model.engineer, .heading = {}}).empty());

    CDocumentationService::Request request{.user = model.engineer, .heading = {}, .isOnline = true};
    request.heading.name = "DTM";
    request.heading.version = "1.2";
    // Captures the request by reference, so each change of isOnline below takes effect at the next
    // call.
    const auto print = [&] { return Xml::Document::Parse(service.GetDocumentation(3, request)); };

    const auto getShown = [](const Xml::Document& document, std::string_view label) {
        // The label is set between single quotes in the path, so its text must not contain an
        // apostrophe.
        return Get(document.Select(fmt::format("//DocumentVariable[@fdt:name='{}']", GetLanguageText(label))),
                   "fdt:display");
    };
    // Must come before the first online print, which reads the values from the device. Only until
    // then is there an unread value to show.
    request.isOnline = false;
    const std::string unread = getShown(print(), "loop_current_mode");
    CHECK(unread == GetLanguageText("VALUE_NOT_AVAILABLE"));
    request.isOnline = true;
    const Xml::Document first = print();
    // Counts from the start of the model. The later check for twice this number holds only if
    // nothing was requested before the first online print: with 30 reads per print, the second
    // must end at exactly 60.
    const std::size_t reads = model.access.requests.size();
    CHECK(reads > 10);
    CHECK(Get(first.Root(), "title") == "DTM 1.2");
    CHECK(getShown(first, "loop_current_mode") != unread);
    CHECK(getShown(first, "primary_variable_is") == "Sensor 1");
    const std::string primary = fmt::format("//DocumentVariables[@fdt:name='{}']", GetLanguageText("pv"));
    CHECK(first.SelectAll(primary + "/DocumentVariable").size() == 3);
    CHECK_FALSE(model.host.isProgressShown);

    print();
    // The second print reads everything again, although the values have only just arrived.
    CHECK(model.access.requests.size() == 2 * reads);
    request.isOnline = false;
    print();
    // The count stays the same, since an offline print uses what the store holds.
    CHECK(model.access.requests.size() == 2 * reads);
    CHECK(model.host.errors.empty());
}

TEST_CASE("a document of sections names the bits that are set and the range of a number")
{
    CUserInterfaceModel model;
    CDocumentationService& service = model.device.GetDocumentationService();
    service.RegisterDocumentation(9, {.title = "Report",
                                      .sections = {{"", {tag, 999999, write_protect_password}},
                                                   {"Output", {number_events_supported, device_specific_status_0}}}});
    const CVirtualMemory& dataSet = model.dataSet;
    // The cast is to a reference, so it throws if the parameter is not a bit field, instead of
    // letting the case go on with a wrong type.
    const auto& bits = dynamic_cast<const CBitEnumParameter&>(dataSet.GetPrimitiveParameter(device_specific_status_0));
    const EnumEntries entries = bits.GetPossibleValues();
    // Sets two bits at once, written as one decimal number: entries with the values 1 and 2 would
    // give 3.
    model.Edit(device_specific_status_0, std::to_string(entries[0].value | entries[1].value));

    const Xml::Document document =
        Xml::Document::Parse(service.GetDocumentation(9, {.user = model.engineer, .heading = {}}));
    const std::vector<Xml::Node> lists = document.SelectAll("/FDT/DocumentVariables/DocumentVariables");
    REQUIRE(lists.size() == 2);
    CHECK(Get(lists[0], "fdt:name") == "General");
    // Three ids were registered for this section. The unknown one and the password are left out,
    // so only tag remains.
    CHECK(lists[0].SelectAll("./DocumentVariable").size() == 1);
    // The names appear in the order of the entries, joined by a bar, and not as the number that
    // was entered.
    CHECK(Get(lists[1].SelectAll("./DocumentVariable").at(1), "fdt:display") ==
          GetLanguageText(bits.GetDescriptionKey(entries[0])) + " | " +
              GetLanguageText(bits.GetDescriptionKey(entries[1])));

    CHECK(lists[1].SelectAll("./DocumentVariable/fdt:Ranges").size() == 1);

    // Takes the place of the sections registered under the same id. The text is passed on as it
    // is, for this one could not be parsed.
    service.RegisterFunctionDocumentation(9, "not XML");
    CHECK(service.GetDocumentation(9, {.user = model.engineer, .heading = {}}) == "not XML");
}

TEST_CASE("a page for the user is written control by control")
{
    CTransmitterModel model;
    // The layout writes into the tree of this document, so the checks below can query page itself.
    const Xml::Document page = Xml::Document::Parse("<Page><UILayoutDescription/></Page>");
    CUILayoutDescription layout(page);
    // A control needs a view to go into, so AddGenericView has to be called first.
    CHECK_THROWS(layout.AddCaptionControl(1, "Too early"));
    layout.AddGenericView(1);
    layout.AddParameterControl(2, model.dataSet.GetPrimitiveParameter(write_protect_password), "Password");
    // Applies to the control added last, so it has to follow the password control and precede the
    // button. A size of -1 is left out, which is why controlHeight is missing below.
    layout.AddOverwriteSize(180, -1);
    layout.AddButtonControl(3, "ok", "OK");
    // Like the size, this goes to the control added last, here the button.
    layout.SetGroupType(1);

    const Xml::Node view = page.Select("/Page/UILayoutDescription/ApplicationArea/GenericView[@viewId='1']");
    CHECK(Get(view.Select("./FdtTextControl"), "isPassword") == "1");
    CHECK(Get(view.Select("./FdtTextControl/OverwriteSize"), "controlWidth") == "180");
    CHECK(Get(view.Select("./FdtTextControl/OverwriteSize"), "controlHeight") == "(none)");
    CHECK(Get(view.Select("./FdtButtonControl"), "groupType") == "1");
}

TEST_CASE("a device without menus takes its layouts from a file")
{
    CTransmitterModel model;
    const TemporaryFolder folder;
    const std::string file = (folder.path / "layout.xml").string();
    // The stream is a temporary, so the file is flushed and closed at the end of this statement,
    // before a builder opens it.
    std::ofstream(file)
        << R"(<Layouts><UILayoutDescription label="{pv}"/><UILayoutDescription progId="Own" label="a"/>)"
           "</Layouts>";
    const auto getLabel = [&](const std::string& path, std::string_view id) {
        const CLayoutBuilder ui(path, model.device.GetContext(), model.device.GetOperations());
        return Get(Xml::Document::Parse(ui.GetLayoutDescription({}, id, CParameters::offline)).Root(), "label");
    };
    CHECK(getLabel(file, "Own") == "a");
    // An id that no layout names falls back to the layout without a progId, whose label in braces
    // is looked up as a text. The id Own gets its own layout although that stands second.
    CHECK(getLabel(file, "Other") == GetLanguageText("pv"));
    CHECK(model.host.errors.empty());
    // A missing file does not throw: the root simply has no label, and the host is told once.
    CHECK(getLabel("no such file", "Own") == "(none)");
    CHECK(model.host.errors.size() == 1);
}
