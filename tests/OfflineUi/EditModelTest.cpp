/*
 * Drives the offline control against a core that is simulated and records its calls. The fixture
 * describes two views and one text value; a test enters, clicks or closes, and then compares the
 * buttons that can be pressed and the calls that decide about the changes. What ties both sides
 * together is the state of the views in OfflineUIIcons: the core's handler reports it anew when a
 * value is set, applied or dropped, and the control derives from it what the user may do.
 */
#include "tests/UiFramework/ControlFixture.h"

#include "OfflineUi/EditModel.h"
#include "UiFramework/Basics/UIEvents.h"

#include <QAbstractButton>
#include <QLineEdit>
#include <QTest>
#include <doctest/doctest.h>

namespace
{
using Texts = std::vector<std::string>;

// The offline control on a data set with one value.
struct Fixture : ControlFixture
{
    Fixture() : ControlFixture(std::make_unique<OfflineUi::CEditModel>(), "Kestrane_Offline.UICtrl")
    {
        core->layout = R"(<UILayoutDescription><NavigationArea hide="0">
            <Entry label="Device" assignedApplicationViewId="1" tag="RootItem"/>
            <Entry label="Sensor" assignedApplicationViewId="2" tag="RootItem"/></NavigationArea><ApplicationArea>
            <GenericView viewId="1" layoutManager="SingleColumnLayout"><FdtTextControl tag="100" label="Tag"/>
            </GenericView><GenericView viewId="2"/></ApplicationArea></UILayoutDescription>)";
        core->controlData["100"] = "<ControlData tag='100' parameterID='100' value='TT-4711' enabled='1'/>";
        core->texts = {{"BUTTON_LABEL_OK", "OK"}, {"BUTTON_LABEL_CANCEL", "Cancel"}, {"BUTTON_LABEL_APPLY", "Apply"}};
        // The core keeps changes until they are applied or dropped.
        core->onCall = [this](const std::string& call) {
            // An entry puts the first view into state 3, and applying (2) or dropping (3) puts
            // both views back to 0. A test that replaces this handler gets a core whose states
            // stay as they are, whatever the control calls.
            if (call.starts_with("SetEngineeringValue"))
                Report(3, 0);
            if (call.starts_with("ManageEditSession 2") || call.starts_with("ManageEditSession 3"))
                Report(0, 0);
        };
    }

    // The item is stored before the notification, so that a control that asks the core finds the
    // same states as it was told. As long as no control is registered, only the item changes. In
    // these tests 3 allows applying, and a 7 in either view forbids it.
    void Report(int first, int second)
    {
        const std::string states = fmt::format(
            "<L><ApplicationView viewID='1' state='{}'/><ApplicationView viewID='2' state='{}'/></L>", first, second);
        core->items["OfflineUIIcons"] = states;
        if (core->registeredControl)
            core->Notify(131, states);
    }
    // Gives back the reason of a refusal, or an empty text if the value was taken.
    std::string Enter(const std::string& value) const
    {
        CTextDataSetEvent event({1, 0, "100", false}, value, true);
        Controller().DispatchEvent(event);
        Settle();
        return event.GetRejectionText();
    }
    QAbstractButton& Button(const QString& text) const
    {
        // isHidden is true only for a button that was itself hidden, not for one whose parent is
        // out of sight. A button that is not found throws, so the test ends there and not at a
        // null pointer.
        for (QAbstractButton* const button : window->findChildren<QAbstractButton*>())
            if (button->text() == text && !button->isHidden())
                return *button;
        throw std::runtime_error("no button " + text.toStdString());
    }
    void Click(const QString& text) const
    {
        QTest::mouseClick(&Button(text), Qt::LeftButton);
        Settle();
    }
    // "OK Cancel": those that can be pressed.
    std::string Enabled() const
    {
        std::string texts;
        for (const char* const text : {"OK", "Cancel", "Apply"})
            if (Button(text).isEnabled())
                texts += std::string(texts.empty() ? "" : " ") + text;
        return texts;
    }
    bool Close() const
    {
        // Starts as false, so a control that leaves the answer untouched counts as one that
        // refuses to close.
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        control->PrepareToRelease(&ok);
        return ok == Com::VARIANT_TRUE;
    }
    // Works on a copy and keeps the order, so that "apply, then close" can be told from the
    // reverse. An empty result means that the control has neither applied nor dropped anything,
    // nor asked to be closed.
    Texts Decisions() const
    {
        Texts calls = core->calls;
        std::erase_if(calls, [](const std::string& call) {
            return !call.starts_with("ManageEditSession 2") && !call.starts_with("ManageEditSession 3") &&
                   !call.starts_with("CloseRequest");
        });
        return calls;
    }
};

// The blank at the end belongs to the recorded call, and the calls are compared as whole strings.
const std::string apply = "ManageEditSession 2 ";
const std::string discard = "ManageEditSession 3 ";
const std::string closeRequest = "CloseRequest tag";
}

TEST_CASE("offline: changes can be applied while all are valid")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    // Cancel can be pressed without any change, because it also closes the window.
    CHECK(fixture.Enabled() == "Cancel");
    CHECK(fixture.Enter("TT-1") == "");
    fixture.Picture("offline");
    CHECK(fixture.Enabled() == "OK Cancel Apply");

    // One view hides nothing of another.
    fixture.Report(3, 5);
    fixture.Settle();
    CHECK(fixture.Enabled() == "OK Cancel Apply");
    // A 7 in the second view is enough to forbid applying, though the first still has a valid
    // change.
    fixture.Report(3, 7);
    fixture.Settle();
    CHECK(fixture.Enabled() == "Cancel");
    fixture.Report(3, 0);
    // An observer may not change anything, so even a valid change cannot be applied.
    fixture.core->Notify(1, "<DTMInfo userLevel='observer'/>");
    fixture.Settle();
    CHECK(fixture.Enabled() == "Cancel");
}

TEST_CASE("offline: a click on OK takes along what is being typed")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    auto& field = *fixture.window->findChild<QLineEdit*>();
    field.setFocus();
    QTest::keyClicks(&field, "x");
    // The typed text has not been sent yet, but the buttons must already be enabled, or the click
    // on OK would have no effect.
    CHECK(fixture.Enabled() == "OK Cancel Apply");
    fixture.Click("OK");
    // The value must reach the core before the apply call, and just once, though the click could
    // also take the focus from the field.
    CHECK(fixture.core->CountCalls("SetEngineeringValue 100 xTT-4711") == 1);
    CHECK(fixture.Decisions() == Texts{apply, closeRequest});
}

TEST_CASE("offline: a refused value is told, and nothing is pending")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.core->errorTexts[100] = "Too long";
    // A core that refuses a value has no change to report, so the handler of the fixture must not
    // set state 3.
    fixture.core->onCall = [](const std::string&) {};
    CHECK(fixture.Enter("TT-123456789") == "Too long");
    CHECK(fixture.Enabled() == "Cancel");
}

TEST_CASE("offline: OK applies and closes, Apply stays, Cancel drops and closes")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Enter("TT-1");
    // The test runs from its beginning for each subcase, so each has a new window with one entry.
    SUBCASE("OK")
    {
        fixture.Click("OK");
        CHECK(fixture.Decisions() == Texts{apply, closeRequest});
    }
    SUBCASE("Apply")
    {
        fixture.Click("Apply");
        CHECK(fixture.Decisions() == Texts{apply});
        // The core has answered the apply call with state 0, so nothing is left to apply.
        CHECK(fixture.Enabled() == "Cancel");
    }
    SUBCASE("Cancel")
    {
        fixture.Click("Cancel");
        CHECK(fixture.Decisions() == Texts{discard, closeRequest});
        // The changes were dropped by the click already; closing must not ask about them again.
        CHECK(fixture.Close());
        CHECK(fixture.core->CountCalls("AskQuestion") == 0);
    }
    SUBCASE("OK, when the core keeps a change")
    {
        // The apply call now changes no state. The view is still in state 3, so the control tells
        // the user and does not ask to be closed.
        fixture.core->onCall = [](const std::string&) {};
        fixture.Click("OK");
        CHECK(fixture.Decisions() == Texts{apply});
        CHECK(fixture.core->CountCalls("ShowMessage") == 1);
    }
    SUBCASE("an entry after Cancel counts again")
    {
        fixture.Click("Cancel");
        fixture.Enter("TT-2");
        // The earlier Cancel must not cover the later entry, or TT-2 would be lost without a
        // question.
        CHECK_FALSE(fixture.Close());
        CHECK(fixture.core->CountCalls("AskQuestion") == 1);
    }
}

TEST_CASE("offline: closing with changes asks what becomes of them")
{
    struct Case
    {
        int state;
        std::int32_t answer;
        bool closes;
        Texts decisions;
    };
    // In state 3 the answer 6 applies, 7 drops, and 5 or 0 keeps the window open. In state 7 there
    // is nothing valid to apply, and only 4 drops and closes. In state 0 it closes even with the
    // answer 0, and the session still ends with a drop.
    const Case cases[] = {
        {0, 0, true, {discard}}, {3, 6, true, {apply}},   {3, 7, true, {discard}}, {3, 5, false, {}},
        {3, 0, false, {}},       {7, 4, true, {discard}}, {7, 5, false, {}},       {7, 0, false, {}},
    };
    for (const auto& [state, answer, closes, decisions] : cases)
    {
        CAPTURE(state);
        CAPTURE(answer);
        Fixture fixture;
        REQUIRE(fixture.Open());
        // Not yet reported to the control.
        fixture.core->items["OfflineUIIcons"] = fmt::format("<L><ApplicationView viewID='2' state='{}'/></L>", state);
        fixture.core->answerToQuestions = answer;
        // No notification has told the control of this state, so it has to ask the core when it
        // closes. The last state it knew would be out of date.
        CHECK(fixture.Close() == closes);
        CHECK(fixture.Decisions() == decisions);
    }
}

TEST_CASE("offline: a control without the data set leaves another's changes alone")
{
    Fixture fixture;
    // Has to be set before Open, where the control asks for the lock.
    fixture.core->grantsLock = false;
    fixture.Open();
    fixture.Report(3, 0);
    fixture.Settle();
    CHECK(fixture.Enabled() == "Cancel");
    CHECK(fixture.Close());
    // Not even a drop is allowed here: it would hit the changes of whoever holds the data set.
    CHECK(fixture.Decisions().empty());
}

TEST_CASE("offline: a refused entry is lost neither by OK nor by closing")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.core->errorTexts[100] = "Too long";
    fixture.core->onCall = [](const std::string&) {};
    // A valid change in the other view enables OK, although the entry in this one will be refused.
    fixture.Report(0, 3);
    fixture.Settle();
    auto& field = *fixture.window->findChild<QLineEdit*>();
    field.setFocus();
    QTest::keyClicks(&field, "x");

    SUBCASE("OK")
    {
        fixture.Click("OK");
        CHECK(fixture.core->CountCalls("ShowMessage") == 1);
    }
    SUBCASE("closing")
    {
        CHECK_FALSE(fixture.Close());
        CHECK(fixture.core->CountCalls("AskQuestion") == 1);
    }
    // Both subcases end here: with one entry refused, the valid change of the other view must be
    // neither applied nor dropped.
    CHECK(fixture.Decisions().empty());
    CHECK(field.text().toStdString() == "xTT-4711");

    // The user gives it up.
    fixture.Click("Cancel");
    // The field is looked up again, because Cancel may have replaced the widget.
    CHECK(fixture.window->findChild<QLineEdit*>()->text() == "TT-4711");
    CHECK(fixture.Close());
}

TEST_CASE("offline: a refused entry outlives its view")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.core->errorTexts[100] = "Too long";
    fixture.core->onCall = [](const std::string&) {};
    fixture.window->findChild<QLineEdit*>()->setFocus();
    QTest::keyClicks(fixture.window->focusWidget(), "x");
    // The view with the refused text is left and the views are rebuilt, so the text has to be kept
    // outside the widget.
    fixture.Controller().ShowView(2);
    fixture.core->Notify(130, "");
    fixture.Settle();
    CHECK_FALSE(fixture.Close());
    CHECK(fixture.core->CountCalls("AskQuestion") == 1);

    fixture.Controller().ShowView(1);
    auto& field = *fixture.window->findChild<QLineEdit*>();
    CHECK(field.text() == "xTT-4711");
    // The reason comes back together with the text, so the user still sees why it was refused.
    CHECK(field.accessibleDescription() == "Too long");
}

TEST_CASE("offline: changes that the core could not save are not taken for applied")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Enter("TT-1");
    // The handler that reports state 0 after an apply call is still in place. The states therefore
    // look as if all went well, and only the result of the call tells the control otherwise.
    fixture.core->appliesChanges = false;
    fixture.Click("OK");
    CHECK(fixture.Decisions() == Texts{apply});
    CHECK(fixture.core->CountCalls("ShowMessage") == 1);
}

TEST_CASE("offline: what changes in the data set is shown")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.core->controlData["100"] = "<ControlData tag='100' parameterID='100' value='TT-5' enabled='1'/>";
    // The first 100 is the number of the notification, the second the id of the parameter that has
    // changed.
    fixture.core->Notify(100, "100");
    fixture.Settle();
    CHECK(fixture.window->findChild<QLineEdit*>()->text() == "TT-5");
}

TEST_CASE("offline: a window that stays open after a method was aborted can be used again")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    fixture.Enter("TT-1");
    CActionEvent start(5, "trim");
    fixture.Controller().DispatchEvent(start);
    // Yes, abort it; but then the changes are too dear.
    fixture.core->onCall = [&fixture, questions = 0](const std::string& call) mutable {
        // The answer is set while the question is being asked. The first question, about the
        // method, gets 6 and the method is aborted; the second, about the changes, gets 5 and the
        // window stays.
        if (call.starts_with("AskQuestion"))
            fixture.core->answerToQuestions = ++questions == 1 ? 6 : 5;
    };
    CHECK_FALSE(fixture.Close());
    CHECK(fixture.core->CountCalls("AbortMethod") == 1);
    // The window is usable again only when the end of the method is reported, not when the abort
    // is requested.
    fixture.core->Notify(5001, "");
    fixture.Settle();
    CHECK(fixture.Enabled() == "OK Cancel Apply");
    CHECK(fixture.Controller().IsEditable());
}

TEST_CASE("offline: nothing can be pressed while data go to or from the device, then all is shown anew")
{
    Fixture fixture;
    REQUIRE(fixture.Open());
    // From here until 503 the data are under way and the buttons are disabled.
    fixture.core->Notify(500, "");
    fixture.core->Notify(501, "");
    fixture.core->Notify(502, "");
    fixture.Settle();
    CHECK(fixture.Enabled() == "");
    const std::size_t layouts = fixture.core->CountCalls("GetLayoutDescription");
    fixture.core->Notify(130, "");
    fixture.Settle();
    // The rebuild that 130 asks for is put off, not lost: after 503 the layout is fetched exactly
    // once more.
    CHECK(fixture.core->CountCalls("GetLayoutDescription") == layouts);
    // Not even by closing does it meddle with them.
    SUBCASE("closing")
    {
        CHECK_FALSE(fixture.Controller().IsEditable());
        CHECK(fixture.Close());
        CHECK(fixture.Decisions().empty());
        // The window is closed, so the rest of the test does not apply to it.
        return;
    }
    fixture.core->Notify(503, "");
    fixture.Settle();
    CHECK(fixture.core->CountCalls("GetLayoutDescription") == layouts + 1);
    CHECK(fixture.Enabled() == "Cancel");
}
