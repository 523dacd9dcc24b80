/*
 * Runs a whole control on a fake core. A test fills in `core` and the hooks of CTestModel, calls
 * Open, acts on the window or the controller, and reads what came to the model and the core. The
 * model links the two: it loads the layout at the start, fetches a view when one is requested, and
 * fetches the data once a view is activated. What it hears goes into `seen` as text, so the order
 * is compared too. Notifications are delivered by the event loop, which is why Settle often stands
 * before a check.
 */
#include "tests/UiFramework/ControlFixture.h"

#include "Platform/Com/Apartment.h"
#include "Platform/Com/InterfaceTable.h"
#include "UiFramework/Areas/IActionArea.h"
#include "UiFramework/Areas/IIdentificationArea.h"
#include "UiFramework/Areas/IStatusArea.h"
#include "UiFramework/EditModel/EditModelBase.h"
#include "UiFramework/Views/IApplicationView.h"

#include <QApplication>
#include <QLineEdit>
#include <QPointer>
#include <QPushButton>
#include <QTest>
#include <QTreeWidget>
#include <doctest/doctest.h>

namespace
{
using Seen = std::vector<std::string>;

// Shows the core's layout, and keeps what reached it.
class CTestModel final : public CEditModelBase
{
public:
    // The hook comes before the layout, so it can add buttons, notify or throw while no view
    // exists yet.
    void Start() override
    {
        if (onStart)
            onStart();
        const auto access = BaseServices().As<Fdt::IParameterAccess>();
        if (!access)
            return;
        Com::Bstr layout;
        Com::Check(access->GetLayoutDescription(nullptr, 0, layout.Receive()));
        Controller().LoadLayout(layout.Text());
    }
    // Recorded before the hook runs, so whatever the hook sets off comes later in `seen`.
    void UpdateUI(std::int32_t id, const std::string& text) override
    {
        seen.push_back(fmt::format("{} {}", id, text));
        if (onNotification)
            onNotification(id);
    }
    bool CanClose() override { return canClose; }
    void OnHelpRequest(std::uint32_t viewId, std::uint32_t contextId) override
    {
        seen.push_back(fmt::format("help {} {}", viewId, contextId));
    }

    using CEditModelBase::Controller;

    Seen seen;
    std::function<void()> onStart;
    std::function<void(std::int32_t)> onNotification;
    std::function<void()> onAction;
    bool canClose = true;
    bool allowsViewChange = true;

private:
    bool OnStatusAreaEvent(CStatusAreaEvent& event) override
    {
        seen.push_back(fmt::format("pane {} {}", event.GetPaneId(), event.GetState()));
        return true;
    }
    bool OnViewChangingEvent(CViewChangingEvent& event) override
    {
        seen.push_back(fmt::format("from {} to {}", event.GetCurrentViewId(), event.GetRequestedViewId()));
        // The answer travels in the event; the return value is true whether the change is allowed
        // or not.
        event.SetAllowed(allowsViewChange);
        return true;
    }
    bool OnActionEvent(CActionEvent&) override
    {
        // Unlike the other hooks this one is called unchecked: a test that sends an action has to
        // set it, or std::bad_function_call is thrown.
        onAction();
        return true;
    }
    // Comes for a view that the loaded layout lacks. LoadLayout adds it to those already there, so
    // the view can be shown afterwards.
    bool OnViewRequestEvent(CViewRequestEvent& event) override
    {
        Com::Bstr layout;
        Com::Check(BaseServices().As<Fdt::IParameterAccess>()->GetViewLayout(
            nullptr, 0, static_cast<std::int32_t>(event.GetViewId()), layout.Receive()));
        Controller().LoadLayout(layout.Text());
        return true;
    }
    bool OnViewActivatedEvent(CViewActivatedEvent& event) override
    {
        seen.push_back(fmt::format("activated {}", event.GetViewId()));
        Com::Bstr data;
        // The view itself lists the controls whose data it needs; for a tabbed view these are the
        // controls of the page in front.
        const std::string request = Controller().GetView(event.GetViewId())->GetListOfControls();
        Com::Check(
            BaseServices().As<Fdt::IParameterAccess>()->GetViewDataEx(0, Com::Bstr(request).Get(), data.Receive()));
        Controller().LoadViewData(event.GetViewId(), data.Text());
        return true;
    }
};

struct Fixture : ControlFixture
{
    Fixture() : Fixture(std::make_unique<CTestModel>()) {}

    // The model belongs to the control, so this must not be used once the control has been let go
    // and the event loop has run.
    CTestModel& model;

private:
    // The reference is taken while the pointer still holds the model. The next constructor takes
    // the pointer as an rvalue reference, so nothing is moved before ControlFixture receives it.
    explicit Fixture(std::unique_ptr<CTestModel> editModel) : Fixture(*editModel, std::move(editModel)) {}
    Fixture(CTestModel& created, std::unique_ptr<CTestModel>&& editModel)
        : ControlFixture(std::move(editModel)), model(created)
    {
    }
};

// Runs `onAction` as part of an event being handled, and returns before anything posted meanwhile
// is delivered.
void Act(const ControlFixture& fixture)
{
    CActionEvent event(1);
    fixture.Controller().DispatchEvent(event);
}

// Two plain views, with an entry each.
std::string TwoViews(std::string_view first, std::string_view second)
{
    // The views have different help contexts, 11 and 12, so an answer shows which of them was
    // meant.
    return fmt::format(R"(<L><NavigationArea><Entry label="One" assignedApplicationViewId="1"/>
        <Entry label="Two" assignedApplicationViewId="2"/></NavigationArea><ApplicationArea>
        <GenericView viewId="1" helpContextId="11" layoutManager="SingleColumnLayout">{}</GenericView>
        <GenericView viewId="2" helpContextId="12" layoutManager="SingleColumnLayout">{}</GenericView>
        </ApplicationArea></L>)",
                       first, second);
}

class CListener : public INotifiedWidget
{
public:
    // Several listeners write into one list, which shows the order among them. The list has to
    // outlive them.
    explicit CListener(std::string name, Seen& seen) : m_name(std::move(name)), m_seen(seen) {}
    void UpdateUI(std::int32_t id, const std::string& text) override
    {
        m_seen.push_back(fmt::format("{} {} {}", m_name, id, text));
    }
    // The height of 30 is what a test later expects of the dialog in its place.
    QSize sizeHint() const override { return {120, 30}; }

private:
    std::string m_name;
    Seen& m_seen;
};
}

TEST_CASE("a control registers with the core and shows what it describes")
{
    Fixture fixture;
    fixture.core->texts["TT900"] = "Messumformer";
    fixture.core->layout = R"(<UILayoutDescription>
        <NavigationArea><Entry label="Device" assignedApplicationViewId="7" tag="RootItem">
            <Entry label="Sensor" assignedApplicationViewId="8"/></Entry></NavigationArea>
        <ApplicationArea><GenericView viewId="7" layoutManager="SingleColumnLayout">
            <FdtTextControl tag="100" label="Tag"/><FdtTextControl tag="101" label="Long tag"/>
        </GenericView></ApplicationArea></UILayoutDescription>)";
    // View 8 has an entry in the tree but is missing from the layout above, so it has to be
    // requested from the core.
    fixture.core->viewLayouts[8] = R"(<UILayoutDescription><ApplicationArea><GenericView viewId="0"/>
        <TabbedContainer viewId="8"><GenericView viewId="81" label="Sensor 1"><FdtTextControl tag="5" label="Type"/>
        </GenericView><GenericView viewId="82" label="Sensor 2"/></TabbedContainer>
        </ApplicationArea></UILayoutDescription>)";
    fixture.core->controlData["100"] = "<ControlData tag='100' value='TT-4711'/>";
    REQUIRE(fixture.Open());
    // Registration has to be the first call; nothing may be asked of the core before it.
    CHECK(fixture.core->calls.front() == "RegisterActiveXControl Test.UICtrl tag -1");
    CHECK(fixture.Controller().IsEditable());
    // The view of the first entry is shown without being asked for, and its data is fetched once.
    CHECK(fixture.Controller().GetActiveViewId() == 7);
    CHECK(fixture.core->CountCalls("GetViewDataEx 7") == 1);
    fixture.Picture("window-view");

    // Another one is fetched when it is asked for; of a tabbed one the page in front.
    fixture.Controller().ShowView(8);
    CHECK(fixture.Controller().GetActiveViewId() == 8);
    CHECK(fixture.core->CountCalls("GetViewDataEx 81") == 1);
    // Index 1 is the second page. Its data is fetched only now that it comes to the front.
    fixture.Controller().GetView(8)->SetPosition({1, {}});
    CHECK(fixture.core->CountCalls("GetViewDataEx 82") == 1);
    fixture.Picture("window-tabs");

    // There is none such: what is on show stays.
    fixture.Controller().ShowView(9);
    CHECK(fixture.Controller().GetActiveViewId() == 8);
    // Turning to another page activates view 8 a second time. The request for view 9 leaves no
    // entry.
    CHECK(fixture.model.seen == Seen{"activated 7", "activated 8", "activated 8"});
}

TEST_CASE("the Tab key goes from the tree through the fields of the view to the buttons below")
{
    Fixture fixture;
    fixture.core->layout = R"(<L><NavigationArea><Entry label="Device" assignedApplicationViewId="7"/></NavigationArea>
        <ApplicationArea><GenericView viewId="7" layoutManager="SingleColumnLayout"><FdtTextControl tag="1"/>
        <FdtTextControl tag="read-only"/><FdtTextControl tag="2"/></GenericView></ApplicationArea></L>)";
    // The core has no data for the tag "read-only", so that field is not enabled by it.
    for (const char* tag : {"1", "2"})
        fixture.core->controlData[tag] = fmt::format("<ControlData tag='{0}' value='{0}' enabled='1'/>", tag);
    fixture.model.onStart = [&] { fixture.Controller().GetActionArea().AddAction(1, "OK"); };
    fixture.Open();
    fixture.window->activateWindow();
    // Without an active window no widget has the focus, and focusWidget would return null.
    REQUIRE(QTest::qWaitForWindowActive(fixture.window));
    // What is read-only when its view comes on show keeps its place.
    fixture.Controller().LoadViewData(7, "<ViewData><ControlData tag='1' value='1' enabled='0'/>"
                                         "<ControlData tag='read-only' value='read-only' enabled='0'/></ViewData>");
    // Field 1 is read-only while the view comes on show and is enabled just afterwards. It must
    // still be the first stop in the view, before field 2.
    fixture.Controller().ShowView(7);
    fixture.Controller().LoadViewData(7, "<ControlData tag='1' value='1' enabled='1'/>");
    fixture.window->findChild<QTreeWidget*>()->setFocus();

    QStringList passed;
    for (int press = 0; press < 4; ++press)
    {
        QWidget* const focus = QApplication::focusWidget();
        REQUIRE(focus);
        // A widget is noted by its class, unless it is a field or a button, which are told apart
        // by their text.
        passed.append(focus->metaObject()->className());
        if (const auto* const field = qobject_cast<QLineEdit*>(focus))
            passed.back() = field->text();
        if (const auto* const button = qobject_cast<QPushButton*>(focus))
            passed.back() = button->text();
        QTest::keyClick(focus, Qt::Key_Tab);
    }
    CHECK(passed.join(" ").toStdString() == "QTreeWidget 1 2 OK");
}

TEST_CASE("a field that the Tab key enters from outside the view is scrolled into sight")
{
    Fixture fixture;
    std::string fields;
    // Forty fields are more than the window can show at once, so the first and the last are never
    // in sight together.
    for (int tag = 100; tag < 140; ++tag)
        fields += fmt::format("<FdtTextControl tag='{}'/>", tag);
    fixture.core->layout = TwoViews(fields, "");
    fixture.model.onStart = [&] { fixture.Controller().GetActionArea().AddAction(1, "OK"); };
    fixture.Open();
    fixture.window->activateWindow();
    REQUIRE(QTest::qWaitForWindowActive(fixture.window));

    const auto isInSight = [] {
        const auto* const field = qobject_cast<QLineEdit*>(QApplication::focusWidget());
        // The visible part equals the whole rectangle only if no edge of the field is cut off.
        return field && field->visibleRegion().boundingRect() == field->rect();
    };
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    CHECK(isInSight());
    for (auto* const button : fixture.window->findChildren<QPushButton*>())
        if (button->text() == "OK")
            button->setFocus();
    // Entered backwards from OK, the view gives the focus to a field at its lower end, while it is
    // still scrolled to the top.
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Backtab);
    CHECK(isInSight());
}

TEST_CASE("of two controls with one id a view has the first")
{
    Fixture fixture;
    fixture.core->layout =
        TwoViews("<FdtTextControl controlId='5' tag='1'/><FdtTextControl controlId='5' tag='2'/>", "");
    fixture.Open();
    CHECK(fixture.Controller().GetView(1)->findChildren<QLineEdit*>().size() == 1);
    // One field alone would not tell which of the two was kept; the tag in the request does.
    CHECK(fixture.Controller().GetView(1)->GetListOfControls().find("tag=\"1\"") != std::string::npos);
}

TEST_CASE("whoever asks for help is answered for the place where he is")
{
    Fixture fixture;
    fixture.core->layout = TwoViews("<FdtTextControl tag='1'/><FdtTextControl tag='2' helpContextID='99'/>", "");
    fixture.Open();
    fixture.window->activateWindow();
    REQUIRE(QTest::qWaitForWindowActive(fixture.window));
    // Drops the activation from the start, so that only help requests are compared.
    fixture.model.seen.clear();

    for (int press = 0; press < 3; ++press)
    {
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_F1);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    }
    fixture.Controller().GetActionArea().ShowHelpButton(true);
    for (auto* const button : fixture.window->findChildren<QPushButton*>())
        if (button->accessibleName() == "##BUTTON_LABEL_HELP")
            QTest::mouseClick(button, Qt::LeftButton);
    fixture.Controller().RemoveAllViews();
    fixture.window->findChild<QTreeWidget*>()->setFocus();
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_F1);
    // The tree and field 1 have no context of their own and get that of the view, 11. Field 2 has
    // 99. The help button asks for the view again, and without any view both numbers are 0.
    CHECK(fixture.model.seen == Seen{"help 1 11", "help 1 11", "help 1 99", "help 1 11", "help 0 0"});
}

TEST_CASE("the edit model may forbid that another view is shown")
{
    Fixture fixture;
    fixture.core->layout = TwoViews("", "");
    fixture.Open();
    // Has the model asked before a click in the tree changes the view.
    fixture.Controller().SetConfirmViewChange(true);
    auto& tree = *fixture.window->findChild<QTreeWidget*>();
    const auto click = [&](int entry) {
        fixture.model.seen.clear();
        QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, tree.visualItemRect(tree.topLevelItem(entry)).center());
        fixture.Settle();
    };
    fixture.model.allowsViewChange = false;
    click(1);
    CHECK(fixture.model.seen == Seen{"from 1 to 2"});
    CHECK(fixture.Controller().GetActiveViewId() == 1);
    // The click has already moved the tree's selection, so a refusal must take it back. The
    // current item is separate from the selection in Qt and is where the arrow keys go on from, so
    // it has to return as well.
    CHECK(tree.selectedItems() == QList{tree.topLevelItem(0)});
    CHECK(tree.currentItem() == tree.topLevelItem(0));
    fixture.model.allowsViewChange = true;
    click(1);
    // The question comes first, and the activation only after the consent.
    CHECK(fixture.model.seen == Seen{"from 1 to 2", "activated 2"});
}

TEST_CASE("a registered dialog stands in whichever view is on show, and hears the core as the view and the header do")
{
    Fixture fixture;
    const std::string place = "<FdtCustomDialogControl tag='7'/><FdtTextControl tag='1'/>";
    fixture.core->layout = TwoViews(place, place);
    Seen heard;
    const QPointer<QWidget> dialog = new CListener("dialog", heard);
    IUIController& controller = fixture.Controller();
    // Registered before the layout is loaded, so that the place with tag 7 finds its dialog.
    REQUIRE(controller.RegisterCustomDialog(7, static_cast<CListener*>(dialog.data())));
    CListener other("other", heard);
    // The tag is taken. The refused widget stays with its maker, which matters here as it lives on
    // the stack.
    CHECK_FALSE(controller.RegisterCustomDialog(7, &other));
    fixture.Open();
    // A widget has one parent at a time, so the dialog must move into each view as it is shown,
    // and also back into one that has been shown before.
    for (const std::uint32_t view : {1, 2, 1})
    {
        controller.ShowView(view);
        fixture.Settle();
        CHECK(dialog->isVisible());
        CHECK(controller.GetView(view)->isAncestorOf(dialog));
        CHECK(dialog->height() == 30);
    }
    // The dialog is no control of the core, so no data may be requested for its tag.
    CHECK(controller.GetView(1)->GetListOfControls().find("tag=\"7\"") == std::string::npos);

    controller.GetIdentificationArea().SetEmbeddedView(new CListener("header", heard));
    fixture.Settle();
    fixture.Picture("window-dialog");
    fixture.core->Notify(100, "a");
    fixture.Settle();
    // Each hears the notification once, the header before the dialog.
    CHECK(heard == Seen{"header 100 a", "dialog 100 a"});

    controller.RemoveAllViews();
    fixture.Settle();
    // The dialog stood inside a view, but removing the views must not delete it. Each case below
    // runs the test from the beginning.
    REQUIRE(dialog);
    SUBCASE("it goes with the window")
    {
        delete fixture.window;
        CHECK_FALSE(dialog);
    }
    SUBCASE("its maker may delete it before")
    {
        delete dialog;
        // The controller must have noticed the deletion, because the layout loaded next has a
        // place for tag 7 again.
        CHECK_FALSE(controller.GetCustomDialog(7));
        controller.LoadLayout(fixture.core->layout);
        fixture.core->Notify(100, "b");
        fixture.Settle();
        CHECK(heard.back() == "header 100 b");
    }
}

TEST_CASE("the diagnosis of the device can be clicked while there is one")
{
    Fixture fixture;
    fixture.Open();
    IStatusArea& status = fixture.Controller().GetStatusArea();
    const auto click = [&](const char* text) {
        // Clicks only a visible pane with this very name; if there is none, nothing happens.
        for (auto* const pane : fixture.window->findChildren<QWidget*>())
            if (pane->accessibleName() == text && pane->isVisible())
                QTest::mouseClick(pane, Qt::LeftButton);
    };
    status.SetDiagnosisState(DiagnosisState::MaintenanceRequired);
    click("Maintenance required");
    status.EnableDiagnosisClick(false);
    click("Maintenance required");
    status.EnableDiagnosisClick(true);
    status.SetDiagnosisState(DiagnosisState::Unknown);
    click("Maintenance required");
    // Only the first click counts: at the second the pane was not clickable, and at the third the
    // text was no longer shown.
    CHECK(fixture.model.seen == Seen{"pane 6 4"});
}

TEST_CASE("labels give way to the fields while the window is narrow")
{
    Fixture fixture;
    fixture.core->layout = R"(<L><NavigationArea><Entry label="Device" assignedApplicationViewId="7"/></NavigationArea>
        <ApplicationArea><GenericView viewId="7" layoutManager="SingleColumnLayout">
        <FdtTextControl tag="1" label="Lower range value"/></GenericView></ApplicationArea></L>)";
    fixture.Open();
    const auto* const field = fixture.Controller().GetView(7)->findChild<QLineEdit*>();
    REQUIRE(field);
    const auto place = [&](int width) {
        fixture.window->resize(width, 600);
        fixture.Settle();
        // Measured within the view, so a change in the width of the tree does not count.
        return field->mapTo(fixture.Controller().GetView(7), QPoint()).x();
    };
    const int wide = place(1200);
    // In the narrow window the field starts further to the left, and back at the old width it must
    // return to the very same place.
    CHECK(place(600) < wide);
    CHECK(place(1200) == wide);
}

TEST_CASE("notifications wait for the end of what is being handled, and keep their order")
{
    Fixture fixture;
    fixture.core->layout = R"(<L><ApplicationArea><GenericView viewId="1"/></ApplicationArea></L>)";
    fixture.model.onStart = [&] { fixture.core->Notify(100, "during the start"); };
    fixture.Open();
    // Takes the list and empties it for the next part. No entry names view 1, so it has not been
    // activated by now.
    CHECK(std::exchange(fixture.model.seen, {}) == Seen{"100 during the start"});

    fixture.model.onAction = [&] {
        fixture.core->Notify(100, "a");
        // An event within the event, and a dialog that lets the event loop run.
        fixture.Controller().ShowView(1);
        fixture.core->Notify(100, "b");
        QCoreApplication::processEvents();
        fixture.model.seen.push_back("handled");
    };
    // The event loop also runs while a notification is being handled; the next one must still not
    // overtake it.
    fixture.model.onNotification = [&](std::int32_t) { QCoreApplication::processEvents(); };
    Act(fixture);
    fixture.core->Notify(100, "c");
    fixture.Settle();
    // ShowView acts at once, so its activation comes first. Both notifications wait for the outer
    // event, although processEvents ran inside it, and c, sent afterwards, comes last.
    CHECK(fixture.model.seen == Seen{"activated 1", "handled", "100 a", "100 b", "100 c"});
}

TEST_CASE("a view outlives the event in which it is removed")
{
    Fixture fixture;
    fixture.core->layout = R"(<L><ApplicationArea><GenericView viewId="1"/></ApplicationArea></L>)";
    fixture.Open();
    const QPointer<IApplicationView> view = fixture.Controller().GetView(1);
    REQUIRE(view);
    fixture.model.onAction = [&] { fixture.Controller().RemoveAllViews(); };
    Act(fixture);
    // The view may have started the event that removes it, so the object has to live until the
    // event loop runs. The controller forgets it at once.
    CHECK(view);
    CHECK_FALSE(fixture.Controller().GetView(1));
    fixture.Settle();
    CHECK_FALSE(view);
}

TEST_CASE("the frame may let go of a control while the control is at work")
{
    Fixture fixture;
    fixture.Open();
    const QPointer<QWidget> window = fixture.window;
    // What a frame does at the end: it prepares the release and then gives up its reference, here
    // the one that the fixture holds.
    const auto release = [&] {
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        fixture.control->PrepareToRelease(&ok);
        fixture.control.Reset();
    };
    SUBCASE("in an event of its window")
    {
        fixture.model.onAction = release;
        Act(fixture);
        // The function that is running belongs to a model owned by the control, so the window must
        // last at least until the event has returned.
        CHECK(window);
    }
    SUBCASE("in a call of the core that the control has let in")
    {
        // The task runs when Settle turns the event loop, outside any event of the window.
        System::TaskQueue::OfThisThread()->Post(release);
    }
    fixture.Settle();
    CHECK_FALSE(window);
}

TEST_CASE("an event that fails is rejected with the reason")
{
    Fixture fixture;
    fixture.Open();
    fixture.model.onAction = [] { throw std::runtime_error("no connection"); };
    CActionEvent event(1);
    // The exception does not leave DispatchEvent. It becomes a false result, with its text as the
    // reason in the event.
    CHECK_FALSE(fixture.Controller().DispatchEvent(event));
    CHECK(event.GetRejectionText() == "no connection");
}

TEST_CASE("a control closes when its edit model agrees, and gives back what it holds")
{
    Fixture fixture;
    bool locked = true;
    // Empty, so that doctest also runs the test once with nothing changed.
    SUBCASE("with the data set") {}
    SUBCASE("without it")
    {
        locked = fixture.core->grantsLock = false;
    }
    // A refused lock does not keep the control from opening; it only makes it not editable.
    REQUIRE(fixture.Open());
    CHECK(fixture.Controller().IsEditable() == locked);

    const auto release = [&] {
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        // The call succeeds even when the model declines; the answer is in `ok`.
        REQUIRE(fixture.control->PrepareToRelease(&ok) == Com::S_OK);
        return ok == Com::VARIANT_TRUE;
    };
    fixture.model.canClose = false;
    CHECK_FALSE(release());
    // After a refusal the control goes on working, so it has to stay registered.
    CHECK(fixture.core->registeredControl);
    fixture.model.canClose = true;
    CHECK(release());
    // The last argument tells whether a lock is given back: -1 is the true of a VARIANT_BOOL and 0
    // its false.
    CHECK(fixture.core->calls.back() ==
          (locked ? "UnregisterActiveXControl tag -1" : "UnregisterActiveXControl tag 0"));
    // Asking again is agreed to as well, without a second call to the core.
    CHECK(release());
    CHECK(fixture.core->CountCalls("UnregisterActiveXControl") == 1);
}

TEST_CASE("a control that cannot start is not left registered")
{
    Fixture fixture;
    SUBCASE("the core refuses it")
    {
        fixture.core->registrationResult = Com::E_FAIL;
        CHECK_FALSE(fixture.Open());
    }
    SUBCASE("its edit model fails")
    {
        // The model starts after the registration, so a failure here has to undo it.
        fixture.model.onStart = [] { throw std::runtime_error("no layout"); };
        CHECK_FALSE(fixture.Open());
        CHECK(fixture.core->CountCalls("UnregisterActiveXControl") == 1);
    }
    SUBCASE("the frame destroys its window")
    {
        fixture.Open();
        delete fixture.window;
        CHECK(fixture.core->CountCalls("UnregisterActiveXControl") == 1);
        // The core may still hold the control when its window is gone, so a late notification has
        // to be accepted without one.
        CHECK(fixture.control->UpdateUI(100, Com::VARIANT()) == Com::S_OK);
    }
    CHECK_FALSE(fixture.core->registeredControl);
}

TEST_CASE("the core notifies from a thread of its own while the event loop runs")
{
    Fixture fixture;
    fixture.Open();
    std::uint32_t cookie = 0;
    // COM does not let an interface pointer be used directly in another apartment. The global
    // table hands the other thread a pointer of its own in exchange for the cookie.
    REQUIRE(Com::RegisterInterfaceInGlobal(fixture.core->registeredControl.Get(), Fdt::IUpdateUI::Iid, &cookie) ==
            Com::S_OK);
    const System::Thread core([cookie] {
        const Com::Apartment apartment;
        void* control = nullptr;
        Com::Check(Com::GetInterfaceFromGlobal(cookie, Fdt::IUpdateUI::Iid, &control));
        // The call above returns a pointer that is already counted, so Adopt takes it over without
        // adding a reference.
        Com::Ptr<Fdt::IUpdateUI>::Adopt(static_cast<Fdt::IUpdateUI*>(control))
            ->UpdateUI(100, Com::Variant(std::string_view("4711")).Get());
    });
    QElapsedTimer time;
    time.start();
    // The control belongs to this thread, so the notification needs this loop to arrive. Joining
    // the thread first could leave both waiting for each other.
    while (fixture.model.seen.empty() && time.elapsed() < 10000)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
    CHECK(fixture.model.seen == Seen{"100 4711"});
    REQUIRE(core.Join(std::chrono::seconds(10)));
    // Revoked only after the thread has ended, as it needs the cookie to get its pointer.
    Com::RevokeInterfaceFromGlobal(cookie);
}
