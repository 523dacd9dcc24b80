/*
 * Drives the online control against a simulated core and device. A test plays the core's part with
 * numbered notifications: 1 tells the state of the connection, 100 that a value was read, 120 and
 * 130 that views have to be rebuilt, 150 and 151 frame the check of the device, 141 and 142 the
 * reading of it, 5000 brings a page of a method and 5001 its end. The control's part is read from
 * the calls that the core records, which Calls takes away, so that each check sees what came since
 * the one before. Much of it is about overlaps: what has to wait, or must be left alone, while
 * something else goes on.
 */
#include "tests/UiFramework/ControlFixture.h"

#include "OnlineUi/EditModel.h"
#include "UiFramework/Basics/HelpContext.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Views/IApplicationView.h"

#include <QAbstractButton>
#include <QLineEdit>
#include <QTest>
#include <QTreeWidget>
#include <doctest/doctest.h>

namespace
{
// The online control on a device with two views: 1 shows a tag and a temperature, 2 a limit.
struct Fixture : ControlFixture
{
    Fixture() : ControlFixture(std::make_unique<OnlineUi::CEditModel>(), "Kestrane_Online.UICtrl")
    {
        // The layout itself has only the empty view 0. The views in the navigation have layouts of
        // their own, which the core gives out by number.
        core->layout = R"(<UILayoutDescription><NavigationArea hide="0">
            <Entry label="Device" assignedApplicationViewId="1" tag="RootItem"/>
            <Entry label="Limits" assignedApplicationViewId="2" tag="RootItem"/></NavigationArea>
            <ApplicationArea><GenericView viewId="0"/></ApplicationArea></UILayoutDescription>)";
        core->viewLayouts[1] = View(1, R"(<FdtTextControl tag="100" label="Tag"/>
            <FdtTextControl tag="101" label="Temperature"/>)");
        core->viewLayouts[2] = View(2, R"(<FdtTextControl tag="200" label="Limit"/>)");
        core->controlData["100"] = Data(100, "TT-4711");
        // Marked as refreshing: of the two values in view 1, this is the one that is read again
        // cyclically.
        core->controlData["101"] = Data(101, "21.5", "refreshing='1'");
        core->controlData["200"] = Data(200, "80");
        // Neither a check nor a reading of the device comes first, so the control can be used
        // right after Open. A test that wants another start changes the items before it opens.
        core->items = {{"IsIdentityCheckNeeded", "0"}, {"IsConsistencyUploadNeeded", "0"}};
    }

    static std::string View(int id, const std::string& controls)
    {
        return fmt::format("<UILayoutDescription><NavigationArea hide='0'/><ApplicationArea><GenericView viewId='0'/>"
                           "<GenericView viewId='{}' layoutManager='SingleColumnLayout'>{}</GenericView>"
                           "</ApplicationArea></UILayoutDescription>",
                           id, controls);
    }
    // The tag is the parameter's id, so a request can be traced to its field. The value goes into
    // the XML as it is and must have no quotes or markup.
    static std::string Data(int id, const std::string& value, const std::string& more = {})
    {
        return fmt::format("<ControlData tag='{0}' parameterID='{0}' value='{1}' enabled='1' available='1' "
                           "handling='ParameterHandlingBoth' {2}/>",
                           id, value, more);
    }

    void Notify(std::int32_t id, const std::string& text = {}) const
    {
        core->Notify(id, text);
        Settle();
    }
    // What the control has asked the core for since the last time.
    std::vector<std::string> Calls(const std::string& beginning = {}) const
    {
        // The whole record is emptied, also of calls that do not match the beginning. To check two
        // things about the same calls, take them once and search the copy.
        std::vector<std::string> calls = std::exchange(core->calls, {});
        std::erase_if(calls, [&](const std::string& call) { return !call.starts_with(beginning); });
        return calls;
    }
    // Does not settle, unlike Press and Notify. ofDataSet chooses between a value of the data set
    // and one of the device.
    std::string Enter(std::uint32_t parameterId, const std::string& value, bool ofDataSet = false) const
    {
        CTextDataSetEvent event({1, 0, std::to_string(parameterId), ofDataSet}, value, true);
        Controller().DispatchEvent(event);
        return event.GetRejectionText();
    }
    void Press(std::int32_t actionId, const std::string& text = {}) const
    {
        CActionEvent event(actionId, text);
        Controller().DispatchEvent(event);
        Settle();
    }
    bool Close() const
    {
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        control->PrepareToRelease(&ok);
        return ok == Com::VARIANT_TRUE;
    }
    QAbstractButton* FindButton(const QString& text) const
    {
        // isVisibleTo tells whether the button would be seen if the window were shown. The
        // accessible name serves buttons without a text. Null is a valid result here: tests use it
        // to check that a button is gone.
        for (QAbstractButton* const button : window->findChildren<QAbstractButton*>())
            if (button->isVisibleTo(window) && (button->text() == text || button->accessibleName() == text))
                return button;
        return nullptr;
    }
};

using Texts = std::vector<std::string>;

// One text holds the layout, the data and the form of the answer. The second value has an
// apostrophe in its tag, so a control that builds a query from the tag has to quote it correctly.
std::string Page(const std::string& value = {})
{
    return "<MethodPage><UILayoutDescription><ApplicationArea><GenericView viewId='1'>"
           "<FdtTextControl tag='current' label='Measured current'/></GenericView></ApplicationArea>"
           "</UILayoutDescription><ControlData tag='current' value='4'/>"
           "<Response clicked=''><Value tag='current' value='" +
           value + "'/><Value tag=\"it's\" value=''/></Response></MethodPage>";
}
}

TEST_CASE("online: a view shows its values at once, and those of the device are read")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Picture("online");
    CHECK(fixture.Controller().GetActiveViewId() == 1);
    CHECK(fixture.Calls("RequestParameterRead") == Texts{"RequestParameterRead 100", "RequestParameterRead 101"});

    // A value that was read is shown, and the core may react to it.
    fixture.Notify(100, "100");
    // The new value is fetched before the core is told of it with 16. Nothing else may follow;
    // above all, no new request to read.
    CHECK(fixture.Calls() == Texts{"GetParameterDescription 100", "ManageEditSession 16 100"});

    // A button of the view that only has it read again.
    fixture.Press(12);
    CHECK(fixture.Calls("RequestParameterRead").size() == 2);

    // Another view: what the first has asked for is dropped.
    fixture.Controller().ShowView(2);
    const Texts calls = fixture.Calls();
    // Both positions are in the same list, so the smaller one came first. A cancel after the new
    // request would drop that as well. If there is no cancel, its position is the end and the
    // check fails.
    CHECK(std::ranges::find(calls, "CancelParameterReads") < std::ranges::find(calls, "RequestParameterRead 200"));
}

TEST_CASE("online: views are rebuilt around what the user is typing")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.window->activateWindow();
    // The field is looked up anew at each use, since a rebuild may replace the widget that has the
    // focus.
    const auto field = [&fixture] { return qobject_cast<QLineEdit*>(fixture.window->focusWidget()); };
    fixture.Notify(100, "100");
    fixture.window->findChild<QLineEdit*>()->setFocus();
    REQUIRE(field());
    QTest::keyClicks(field(), "TT-12");
    // Five characters were typed in front of TT-4711, so the cursor goes from 5 to 4. A position
    // in the middle shows that it is restored, not just set to an end.
    QTest::keyClick(field(), Qt::Key_Left);
    for (const std::int32_t rebuild : {130, 120})
    {
        fixture.Notify(rebuild);
        // A rebuild takes the focus away for a moment, but must not send the half typed value.
        CHECK(fixture.Calls("SetEngineeringValue").empty());
        REQUIRE(field());
        CHECK(field()->text().toStdString() == "TT-12TT-4711");
        CHECK(field()->cursorPosition() == 4);
    }
    QTest::keyClick(field(), Qt::Key_Return);
    CHECK(fixture.Calls("SetEngineeringValue") == Texts{"SetEngineeringValue 100 TT-12TT-4711"});
}

TEST_CASE("online: closing with a value that was refused asks")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Notify(100, "100");
    fixture.core->errorTexts[100] = "Too long";
    fixture.window->findChild<QLineEdit*>()->setFocus();
    QTest::keyClicks(fixture.window->focusWidget(), "x");
    // The answer that the core gives by itself keeps the window open. Only with 6 is the refused
    // text given up.
    CHECK_FALSE(fixture.Close());
    fixture.core->answerToQuestions = 6;
    CHECK(fixture.Close());
}

TEST_CASE("online: a value that the device cannot be asked for does not wait for it")
{
    Fixture fixture;
    // Set before Open, where the first requests are made.
    fixture.core->unreadable = {100};
    REQUIRE(fixture.Open());
    const auto fields = fixture.window->findChildren<QLineEdit*>();
    REQUIRE(fields.size() == 2);
    // No notification about a read value has come. The first field can be edited because its value
    // cannot be read at all, the second still waits for the device.
    CHECK_FALSE(fields[0]->isReadOnly());
    CHECK(fields[1]->isReadOnly());
}

TEST_CASE("online: what is still unread cannot be changed, and what can only be written has no value")
{
    // Gives the attributes enabled and available after the call, with a dash for one that is
    // absent: "0-" is disabled, with no word about available. The ids still unread are 7 and 9.
    const auto shown = [](const std::string& attributes) {
        const Xml::Document data = Xml::Document::Parse(
            OnlineUi::WithoutUnreadValues("<ViewData><ControlData " + attributes + "/></ViewData>", {7, 9}, {}));
        const Xml::Node control = data.Select("//ControlData");
        return control.Attribute("enabled").value_or("-") + control.Attribute("available").value_or("-");
    };
    CHECK(shown("parameterID='7' handling='ParameterHandlingBoth' enabled='1'") == "0-");
    // A value that can only be read needs no lock, so nothing is added.
    CHECK(shown("parameterID='7' handling='ParameterHandlingRead'") == "--");
    // 8 is not among the unread, so its attributes stay as they were.
    CHECK(shown("parameterID='8' handling='ParameterHandlingBoth' enabled='1' available='1'") == "11");
    // There is nothing to wait for in a value that can only be written: it is enabled at once, but
    // marked as having no value to show.
    CHECK(shown("parameterID='7' handling='ParameterHandlingWrite'") == "10");
    // An id that is no number matches none of the unread, and the element is left alone.
    CHECK(shown("parameterID='x' enabled='1'") == "1-");
    // 1 says 0 and 4 says nothing, so both are values of the device. 2 belongs to the data set,
    // "yes" is not taken for a 0, and an empty tag is skipped.
    CHECK(OnlineUi::GetDeviceValues("<ListOfControls><Control tag='1' showInstanceDatasetIcon='0'/>"
                                    "<Control tag='2' showInstanceDatasetIcon='1'/><Control tag=''/>"
                                    "<Control tag='3' showInstanceDatasetIcon='yes'/><Control tag='4'/>"
                                    "</ListOfControls>") == OnlineUi::ParameterIds{1, 4});
}

TEST_CASE("online: values that change are read again and again, but not while the core is busy")
{
    Fixture fixture;
    fixture.core->items["CyclicTimeInterval"] = "100";
    REQUIRE(fixture.Open());
    fixture.Calls();
    const auto isReadWithin = [&](int milliseconds) {
        // Returns as soon as a request is seen, so the long limit of 5000 ms costs time only in a
        // failure. The 300 ms below pass in full, because there no request is expected.
        return QTest::qWaitFor([&] { return fixture.core->CountCalls("RequestParameterRead") > 0; }, milliseconds);
    };
    CHECK(isReadWithin(5000));
    // 101 is the refreshing one; 100 is not read again.
    CHECK(fixture.Calls("RequestParameterRead").front() == "RequestParameterRead 101");

    fixture.Notify(141);
    // Requests made before the core became busy must not count.
    fixture.Calls();
    CHECK_FALSE(isReadWithin(300));
}

TEST_CASE("online: an entered value goes to the device, or is refused with the reason")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Calls();
    CHECK(fixture.Enter(100, "TT-1") == "");
    // The core takes the value first, then it is sent to the device. Only after that is the
    // display fetched again and the core told of the entry with 13.
    CHECK(fixture.Calls() == Texts{"SetEngineeringValue 100 TT-1", "RequestParameterWrite 100",
                                   "GetParameterDescription 100", "ManageEditSession 13 100"});

    fixture.core->errorTexts[100] = "Too long";
    CHECK(fixture.Enter(100, "TT-123456789") == "Too long");
    // A refusal ends it after the first step: nothing is sent to the device and no follow-up is
    // started.
    CHECK(fixture.Calls() == Texts{"SetEngineeringValue 100 TT-123456789"});

    // Nobody may take for written what the core could not take.
    fixture.core->onCall = [](const std::string& call) {
        // The value itself is accepted, but the request to write it fails. Enter must then return
        // a text, as for a refused value.
        if (call.starts_with("RequestParameterWrite"))
            throw Com::ComError(Com::E_FAIL);
    };
    CHECK(fixture.Enter(101, "5") != "");
}

TEST_CASE("online: what is typed is written when the Tab key leaves the field, and the next field has the focus")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    const QList<QLineEdit*> fields = fixture.window->findChildren<QLineEdit*>();
    REQUIRE(fields.size() == 2);
    // Not before it was read.
    CHECK((!fields[0]->isEnabled() || fields[0]->isReadOnly()));
    fixture.Notify(100, "100");
    // The notification is 100 again; the text names the parameter, here the second field's.
    fixture.Notify(100, "101");
    fixture.Calls();

    fields[0]->setFocus();
    // What is typed replaces the old value. Without the selection it would be joined to TT-4711.
    fields[0]->selectAll();
    QTest::keyClicks(fields[0], "TT-1");
    QTest::keyClick(fields[0], Qt::Key_Tab);
    fixture.Settle();
    CHECK(fixture.Calls("SetEngineeringValue") == Texts{"SetEngineeringValue 100 TT-1"});
    // These are still the pointers from before, so reading and writing must update the fields in
    // place; a rebuild would lose the focus that Tab has just moved.
    CHECK(fields[1]->hasFocus());
    CHECK_FALSE(fields[1]->isReadOnly());
}

TEST_CASE("online: a value of the data set is written there, whatever characters it has")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Calls();
    CHECK(fixture.Enter(102, "<it's> & \"more\"", true) == "");
    const Texts calls = fixture.Calls();
    REQUIRE(calls.front().starts_with("ManageEditSession 15 "));
    // The beginning "ManageEditSession 15 " has 21 characters; the XML follows. Parsing it and
    // comparing the result shows that quotes and angle brackets were escaped.
    const Xml::Document data = Xml::Document::Parse(calls.front().substr(21));
    CHECK(data.Select("//ApplyData/@newValue").Value() == "<it's> & \"more\"");
    CHECK(data.Select("//ApplyData/@parameterId").Value() == "102");
    // The entry belongs to the data set, so the device must not get it.
    CHECK(std::ranges::count_if(calls, [](auto& call) { return call.starts_with("RequestParameterWrite"); }) == 0);
}

TEST_CASE("online: only a connected device can be changed")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    CHECK(fixture.Controller().IsEditable());
    fixture.Notify(1, "<DTMInfo state='GoingOffline'/>");
    CHECK_FALSE(fixture.Controller().IsEditable());
    fixture.Notify(1, "<DTMInfo state='Online'/>");
    CHECK(fixture.Controller().IsEditable());
    // The device is still online. The user level alone is enough to forbid changes, and a
    // notification changes just what it names.
    fixture.Notify(1, "<DTMInfo userLevel='observer'/>");
    CHECK_FALSE(fixture.Controller().IsEditable());
}

TEST_CASE("online: a device that does not answer is left alone for a while, unless the frame connects anew")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Notify(150);
    // The check ends with 2, for a device that did not answer.
    fixture.Notify(151, "2");
    fixture.Calls();
    // So the core ends the connection.
    fixture.Notify(1, "<DTMInfo state='GoingOffline'/>");
    fixture.Notify(1, "<DTMInfo state='CommunicationSet'/>");
    // The connection is back, but the device was silent a moment ago, so the control starts
    // nothing by itself.
    CHECK(fixture.Calls().empty());
    // With Configured the connection is given up, so the next one counts as a new start and the
    // session is opened again, once.
    fixture.Notify(1, "<DTMInfo state='Configured'/>");
    fixture.Notify(1, "<DTMInfo state='CommunicationSet'/>");
    CHECK(fixture.Calls("ManageEditSession 0").size() == 1);
}

TEST_CASE("online: a connection that is refused is asked for again after a while, one that is lost at once")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Calls();
    // An abort without an attempt to connect before it is a lost connection: both values of the
    // view are requested at once.
    fixture.Notify(1, "<DTMInfo state='Aborted'/>");
    CHECK(fixture.Calls("RequestParameterRead").size() == 2);

    fixture.Notify(150);
    fixture.Notify(1, "<DTMInfo state='GoingOnline'/>");
    // An abort after GoingOnline is a refusal. Asking again at once would only be refused again,
    // in an endless circle.
    fixture.Notify(1, "<DTMInfo state='Aborted'/>");
    fixture.Notify(151, "2");
    fixture.Notify(1, "<DTMInfo state='GoingOnline'/>"); // by somebody else
    fixture.Notify(1, "<DTMInfo state='Aborted'/>");
    // The second refusal, of an attempt that the control did not make, must not trigger a request
    // either.
    CHECK(fixture.Calls("RequestParameterRead").empty());
}

TEST_CASE("online: a report that the core is talking to the device reads nothing")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Calls();
    fixture.Notify(1, "<DTMInfo isCommunicating='1'/>");
    fixture.Notify(1, "<DTMInfo state='Online'/>");
    // If such a report caused a read, the read would cause the next report, and so on without end.
    CHECK(fixture.Calls().empty());
}

TEST_CASE("online: a device method takes over the window, and its pages are answered")
{
    Fixture fixture;
    fixture.core->texts["BUTTON_LABEL_CLOSE"] = "Close";
    REQUIRE(fixture.Open());
    // Put on the view from which the method starts, to see below that the method's page takes it
    // over.
    SetHelpContextId(*fixture.Controller().GetView(1), 99);
    fixture.Press(5, "trim");
    // From the start until the first page there is nothing to answer, so the window can be neither
    // edited nor closed by the button.
    CHECK_FALSE(fixture.FindButton("Close")->isEnabled());
    CHECK_FALSE(fixture.Controller().IsEditable());

    fixture.Notify(5000, Page());
    fixture.Picture("online-method");
    CHECK(fixture.Controller().GetActiveViewId() == methodView);
    CHECK(fixture.Controller().IsEditable());
    CHECK(qobject_cast<QLineEdit*>(fixture.window->focusWidget()));
    CHECK(GetHelpContextId(*fixture.Controller().GetView(methodView)) == 99);

    fixture.Calls();
    // The event names view 1 and an unknown tag. It is passed over without a refusal and must not
    // appear in the answer.
    CHECK(fixture.Enter(0, "x") == ""); // no field of this page
    CTextDataSetEvent entered({methodView, 0, "current", false}, "4.02", true);
    fixture.Controller().DispatchEvent(entered);
    // Of the option's two texts it is the second, 3, that goes into the answer.
    COptionSetEvent chosen({methodView, 0, "it's", false}, {"Both", "3"});
    fixture.Controller().DispatchEvent(chosen);
    fixture.Press(6, "ok");
    fixture.Press(6, "ok"); // a second click
    const Texts calls = fixture.Calls("SetMethodResponse");
    REQUIRE(calls.size() == 1);
    // "SetMethodResponse " has 18 characters; the filled answer follows. The values are in the
    // order of the page: first the current, then the one with the apostrophe.
    const Xml::Document answer = Xml::Document::Parse(calls.front().substr(18));
    CHECK(answer.Select("//Response/@clicked").Value() == "ok");
    CHECK(answer.SelectAll("//Value/@value")[0].Value() == "4.02");
    CHECK(answer.SelectAll("//Value/@value")[1].Value() == "3");
    // Once answered, the page is locked until the next one or the end comes. That is also why the
    // second click sent nothing.
    CHECK_FALSE(fixture.Controller().IsEditable());

    fixture.Notify(5001);
    CHECK(fixture.Controller().GetActiveViewId() == 1);
    CHECK(fixture.FindButton("Close")->isEnabled());
    CHECK(fixture.Controller().IsEditable());
}

TEST_CASE("online: a device method keeps the window whatever else ends meanwhile")
{
    Fixture fixture;
    fixture.core->texts["BUTTON_LABEL_CLOSE"] = "Close";
    fixture.core->texts["TOOLBAR_PRINT_UI"] = "Print";
    REQUIRE(fixture.Open());
    const auto* const tree = fixture.window->findChild<QTreeWidget*>();
    fixture.Press(5, "trim");
    fixture.Notify(5000, Page());
    // Each of these would end another activity, rebuild the views or report a lost connection.
    // While the method runs, none may unlock the tree, bring back the buttons or replace the page.
    const std::pair<std::int32_t, const char*> news[] = {
        {151, "2"},     {150, ""},         {151, "1"}, {141, ""},
        {142, "error"}, {142, "canceled"}, {130, ""},  {1, "<DTMInfo state='Configured'/>"}};
    for (const auto& [id, text] : news)
    {
        CAPTURE(id);
        fixture.Notify(id, text);
        CHECK_FALSE(tree->isEnabled());
        // The Print button is gone during a method, not just disabled.
        CHECK_FALSE(fixture.FindButton("Print"));
        CHECK_FALSE(fixture.FindButton("Close")->isEnabled());
        CHECK(fixture.Controller().GetActiveViewId() == methodView);
        CHECK(fixture.Controller().IsEditable());
    }
    fixture.Notify(5001);
    CHECK(tree->isEnabled());
    CHECK(fixture.FindButton("Print"));
    CHECK(fixture.FindButton("Close")->isEnabled());
}

TEST_CASE("online: an answer that did not arrive can be given again")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Press(5, "trim");
    fixture.Notify(5000, Page());
    // Captured by reference, so the test can let the second attempt succeed without a new handler.
    bool fails = true;
    fixture.core->onCall = [&fails](const std::string& call) {
        if (fails && call.starts_with("SetMethodResponse"))
            throw Com::ComError(Com::E_FAIL);
    };
    fixture.Press(6, "ok");
    // After the failure the page must be unlocked again, or the method would wait for an answer
    // that the user cannot give.
    CHECK(fixture.Controller().IsEditable());
    fails = false;
    fixture.Press(6, "ok");
    // The failed attempt is in the record too, so the two calls are one failure and one
    // repetition.
    CHECK(fixture.core->CountCalls("SetMethodResponse") == 2);
}

TEST_CASE("online: views that change during a method are rebuilt once, when it has ended")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Press(5, "trim");
    fixture.Notify(5000, Page());
    fixture.Calls();
    fixture.Notify(130);
    fixture.Notify(120);
    // A third reason to rebuild, after 130 and 120. All three are remembered together and lead to
    // one fetch of the layout after the method.
    fixture.Notify(1, "<DTMInfo languageChanged='1'/>");
    CHECK(fixture.Calls("GetLayoutDescription").empty());
    fixture.Notify(5001);
    CHECK(fixture.Calls("GetLayoutDescription").size() == 1);
    CHECK(fixture.Controller().GetActiveViewId() == 1);
}

TEST_CASE("online: an edit action of the core shows its page like a method, and ends by itself")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    // The page arrives inside the call that starts the action, before the core has said that there
    // is one. The control must not discard the page when the answer follows. 13 is the action that
    // comes after an entered value.
    fixture.core->startsEditAction = [&fixture](std::int32_t action) {
        // The page comes before the answer.
        if (action == 13)
            fixture.core->Notify(1600, Page());
        return action == 13;
    };
    fixture.Enter(100, "TT-1");
    // Enter does not settle by itself.
    fixture.Settle();
    CHECK(fixture.Controller().GetActiveViewId() == methodView);
    fixture.Notify(5001); // of a method that is none
    CHECK(fixture.Controller().GetActiveViewId() == methodView);
    // An edit action has its own notification for the end; the end of a method must leave its page
    // open.
    fixture.Notify(1601);
    CHECK(fixture.Controller().GetActiveViewId() == 1);
}

TEST_CASE("online: the core first checks and reads the device, and meanwhile the user can only look")
{
    Fixture fixture;
    // Has to be set before Open, which decides whether a check comes first.
    fixture.core->items["IsIdentityCheckNeeded"] = "1";
    fixture.core->texts["TOOLBAR_PRINT_UI"] = "Print";
    REQUIRE(fixture.Open());
    // Locked from the start, even before the core reports with 150 that the check has begun.
    CHECK_FALSE(fixture.Controller().IsEditable());
    CHECK_FALSE(fixture.FindButton("Print"));

    const auto* const tree = fixture.window->findChild<QTreeWidget*>();
    CHECK(fixture.window->focusWidget() == tree);
    fixture.Notify(150);
    CHECK(fixture.window->focusWidget() == tree->parentWidget()); // not the Close button
    // The check ends well, so the control is usable until the reading begins with 141.
    fixture.Notify(151, "1");
    CHECK(fixture.window->focusWidget() == tree);
    CHECK(fixture.Controller().IsEditable());
    fixture.Notify(141);
    // Reports the progress of the reading; the lock stays on.
    fixture.Notify(140, "40");
    fixture.Picture("online-upload");
    CHECK_FALSE(fixture.Controller().IsEditable());
    fixture.Calls();
    fixture.Notify(130);
    // The request to rebuild is only noted while the device is being read.
    CHECK(fixture.Calls().empty());

    SUBCASE("it succeeds")
    {
        fixture.Notify(142, "success");
        CHECK(fixture.Calls("ShowMessage").empty());
    }
    SUBCASE("it fails")
    {
        fixture.Notify(142, "error");
        // Taken once, because three checks follow and Calls empties the record.
        const Texts calls = fixture.Calls();
        CHECK(std::ranges::count_if(calls, [](auto& call) { return call.starts_with("ShowMessage"); }) == 1);
        // What has asked for a rebuild gets it, but a device that has just failed is not asked again at once.
        CHECK(std::ranges::count(calls, "GetLayoutDescription") == 1);
        CHECK(std::ranges::count_if(calls, [](auto& call) { return call.starts_with("RequestParameterRead"); }) == 0);
    }
    SUBCASE("the device is lost")
    {
        // The loss of the connection has to end the reading by itself, as no 142 will come;
        // otherwise the window would stay locked after the new connection.
        fixture.Notify(1, "<DTMInfo state='Configured'/>");
        fixture.Notify(1, "<DTMInfo state='Online'/>");
    }
    // All three endings lead to the same state: the control can be edited and the Print button is
    // back.
    CHECK(fixture.Controller().IsEditable());
    CHECK(fixture.FindButton("Print"));
}

TEST_CASE("online: the window may be closed while a message of it is read")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    bool isClosed = false;
    fixture.core->onCall = [&](const std::string& call) {
        // Closes from within the message, while the control is still handling the notification
        // that caused it. After the message it may no longer rely on what closing has released.
        if (call.starts_with("ShowMessage"))
            isClosed = fixture.Close();
    };
    fixture.Notify(141);
    fixture.Notify(142, "error");
    CHECK(isClosed);
}

TEST_CASE("online: closing during a method asks, aborts it and closes")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    // The button only asks the frame to close the window. Closing itself comes with
    // PrepareToRelease, as the next steps show.
    fixture.Press(400);
    CHECK(fixture.core->CountCalls("CloseRequest tag") == 1);
    fixture.Press(5, "trim");
    CHECK_FALSE(fixture.Close());
    // As long as the question is not answered with 6, the method goes on.
    CHECK(fixture.core->CountCalls("AbortMethod") == 0);
    fixture.core->answerToQuestions = 6;
    CHECK(fixture.Close());
    CHECK(fixture.core->CountCalls("AbortMethod") == 1);
    // Closing also calls off a reading of the device, once, though none is running here.
    CHECK(fixture.core->CountCalls("ManageEditSession 1 CancelConsistencyUpload") == 1);
}

TEST_CASE("online: a hidden navigation tree stays hidden when the views are rebuilt")
{
    Fixture fixture;
    fixture.core->texts["TOOLBAR_SHOW_NAV_TREE"] = "Navigation";
    REQUIRE(fixture.Open());
    QTest::mouseClick(fixture.FindButton("Navigation"), Qt::LeftButton);
    CHECK(fixture.Controller().IsSinglePaneMode());
    fixture.Notify(130);
    CHECK(fixture.Controller().IsSinglePaneMode());
    // The new button must agree with the state that was kept, or the next click would seem to do
    // nothing.
    CHECK_FALSE(fixture.FindButton("Navigation")->isChecked());
    QTest::mouseClick(fixture.FindButton("Navigation"), Qt::LeftButton);
    CHECK_FALSE(fixture.Controller().IsSinglePaneMode());
}

TEST_CASE("the views used last stay open when there are too many")
{
    CViewHistory history(7);
    for (std::uint32_t view = 1; view <= 6; ++view)
        CHECK(history.Activate(view).empty());
    // Using view 1 again makes it the latest, so the order is now 1, 6, 5, 4, 3, 2.
    CHECK(history.Activate(1).empty());
    // The seventh view reaches the limit of 7, and the two that were not used for longest are
    // given back to be closed, 3 before 2. That leaves 7, 1, 6, 5 and 4, so the next new view does
    // not close one again at once.
    CHECK(history.Activate(7) == std::vector<std::uint32_t>{3, 2});
}
