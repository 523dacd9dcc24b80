/*
 * Takes one menu with many kinds of line through both ways a layout can come about: built from the
 * menu description, and read from a layout file. The first model produces the XML, which is
 * written to a file for a second model that has no menus. The second model's layout is then loaded
 * into a real window, filled with the first one's data, and its controls are counted.
 */
#include "DeviceModel/Documents/UserInfo.h"
#include "OfflineUi/EditModel.h"
#include "UiFramework/Controls/FdtControlBase.h"
#include "tests/DeviceModel/TransmitterModel.h"
#include "tests/TemporaryFolder.h"
#include "tests/UiFramework/ControlFixture.h"

#include <QAbstractButton>
#include <fstream>

namespace
{
using Kind = MenuEntry::Kind;

// The two methods share their label; the second also has a picture and a button text, so both
// looks of a method button occur.
constexpr MethodDescription methods[] = {
    {.id = 1, .name = "plain", .label = "loop_test", .help = {}},
    {.id = 2, .name = "labelled", .label = "loop_test", .help = {}, .icon = "test_picture", .buttonText = "pv"},
};
// Every kind of line, also those that the transmitter's own menus don't have.
constexpr MenuEntry lines[] = {
    {.kind = Kind::Caption, .text = "pv"},
    {.id = Parameter::tag, .autoSize = true},
    {.id = Parameter::descriptor, .width = 120, .helpContextId = 3},
    {.id = Parameter::device_specific_status_0, .bitMask = 1},
    {.kind = Kind::FloatBar, .id = Parameter::percentRange},
    {.kind = Kind::FloatBar, .id = Parameter::dv0Value, .isVertical = true},
    {.kind = Kind::NewColumn},
    {.kind = Kind::StaticText, .text = "loop_test"},
    {.kind = Kind::Image, .text = "test_picture"},
    {.kind = Kind::Method, .text = "plain"},
    {.kind = Kind::NewRow},
    {.kind = Kind::Method, .text = "labelled"},
    {.kind = Kind::CustomDialog, .id = 7},
};
// NewColumn and NewRow only place the lines after them and get no control. Adding another such
// line to the table means raising this number: 13 lines less 2 make 11 controls.
constexpr std::size_t placements = 2;
constexpr MenuDescription menus[] = {{.level = 1, .id = 5, .title = "pv", .entries = lines}};
constexpr UserInterfaceDescription userInterfaces[] = {{.id = "Own", .menus = menus}};
}

TEST_CASE("a control shows every kind of menu line, and what a layout file says")
{
    const CEnglish english;
    // Merged, so that the texts already loaded stay; it adds only the key that the image line and
    // the second method use for their picture.
    GetLanguageSupport().SetLanguageFromString(
        R"(<nls><languages><language lcid="1033" code="en"/></languages>)"
        R"(<text key="test_picture"><locale code="en">XML/Pictures/Transmitter.png</locale></text></nls>)",
        "1033", CLanguageSupport::Load::Merge);
    CTransmitterAccess access;
    CRecordingHost host;
    DeviceDescription description = transmitter;
    description.methods = methods;
    description.userInterfaces = userInterfaces;
    // Has to stand on its own from here on: description loses its menus further down, and this
    // model is still asked for view data after that.
    CHARTDeviceModel withMenus(description, access, host);
    const CUserInfo user;
    const CUIServiceBase& menuUi = withMenus.GetUIService();
    const auto parse = [](const std::string& xml) { return Xml::Document::Parse(xml); };
    // The parsed document is a temporary that lives until the end of the statement, so the
    // selected part is turned into text at once.
    const std::string navigation =
        parse(menuUi.GetLayoutDescription(user, "Own", CParameters::offline)).Select("//NavigationArea").ToXml();
    const std::string views = parse(menuUi.GetLayoutDescriptionForMenu(user, "Own", CParameters::offline, 5))
                                  .Select("//ApplicationArea")
                                  .ToXml();

    const TemporaryFolder folder;
    const std::string file = (folder.path / "layout.xml").string();
    // The unnamed stream is closed at the end of the statement, so the file is complete before the
    // second model gets its path.
    std::ofstream(file) << "<UILayoutDescription>" << navigation << views << "</UILayoutDescription>";
    // With the menus gone, the file is the one source left for the second model's layout.
    description.userInterfaces = {};
    description.layoutFile = file;
    CHARTDeviceModel withFile(description, access, host);
    CDocumentationService& documentation = withFile.GetDocumentationService();
    documentation.RegisterDocumentation(2, {.userInterface = "Own", .storeId = CParameters::offline});
    CHECK(parse(documentation.GetDocumentation(2, {.user = user, .heading = {}}))
              .SelectAll("//DocumentVariable")
              .size() >= 5);

    ControlFixture fixture(std::make_unique<OfflineUi::CEditModel>());
    REQUIRE(fixture.Open());
    fixture.Controller().LoadLayout(withFile.GetUIService().GetLayoutDescription(user, "Own", CParameters::offline));
    fixture.Controller().ShowView(5);
    // The file holds the layout but no values; those come from the model with menus, for the same
    // view 5.
    fixture.Controller().LoadViewData(5, menuUi.GetViewData(user, "Own", CParameters::offline, 5));
    fixture.Settle();
    fixture.Picture("core-layout");
    // A line that the file or the window drops shows up here as a missing control.
    CHECK(fixture.window->findChildren<CFdtControlBase*>().size() == std::size(lines) - placements);
    const auto buttons = fixture.window->findChildren<QAbstractButton*>();
    // The second method's button text is the key "pv", shown here as its translation. The caption
    // with the same key is no button and isn't counted.
    CHECK(std::ranges::count(buttons, QString("Primary variable"), &QAbstractButton::text) == 1);
    CHECK(host.errors.empty());
}
