/*
 * Builds controls from snippets of layout XML, drives them with simulated keys, clicks, focus
 * changes and data loads, and checks what they show, which state they take and which events they
 * send. ControlWindow is the fixture behind most tests: it hosts one control beside a second focus
 * target and turns each event into a string, so that expectations are plain lists of text. The
 * usual order is to build the window, load a first value as the core would, act as the user, then
 * compare text, state and recorded events. A table of entry cases runs the same rules over many
 * kinds of control, while the later tests take up single controls and their edge cases.
 */
#include "UiFramework/Layout/ControlFactory.h"
#include "tests/TemporaryFolder.h"
#include "tests/UiFramework/FakeController.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAccessible>
#include <QApplication>
#include <QCalendarWidget>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QTest>
#include <QToolButton>
#include <doctest/doctest.h>

TEST_SUITE_BEGIN("UiFramework");

namespace
{
// "VALUE" of a value event, "VALUE TEXT" of an action.
std::string Describe(CUIEventBase& event)
{
    // A pointer cast gives null for another type, so the chain falls through to the next kind of
    // event.
    if (const auto* const text = dynamic_cast<CTextDataSetEvent*>(&event))
        return text->GetValue();
    if (const auto* const date = dynamic_cast<CGenericSetEvent*>(&event))
        return date->GetValue();
    // Choices are described by tag and not by caption, so picking "On" in the lists below is
    // expected as "1".
    if (const auto* const choice = dynamic_cast<CComboBoxSetEvent*>(&event))
        return choice->GetChoice().tag;
    if (const auto* const option = dynamic_cast<COptionSetEvent*>(&event))
        return option->GetChoice().tag;
    // A bit value is written as one decimal number for the whole value, not bit by bit.
    if (const auto* const bits = dynamic_cast<CBitEnumSetEvent*>(&event))
        return std::to_string(bits->GetValue());
    // This cast is to a reference, so an event of a kind not listed above throws std::bad_cast
    // instead of passing with a made-up text.
    auto& action = dynamic_cast<CActionEvent&>(event);
    return std::to_string(action.GetActionId()) + ' ' + action.GetText();
}

// One control in a window, with a button that can take the focus from it.
struct ControlWindow
{
    explicit ControlWindow(const std::string& layout)
    {
        // Set before the control is created, so an event sent during creation would be recorded
        // too. The lambda keeps the address of this window, which must therefore stay where it is.
        controller.onEvent = [this](CUIEventBase& event) {
            // An entry the user withdraws is kept apart and does not reach answer. For an event
            // that is no value event the pointer is null and the event counts as a normal one.
            const auto* const value = dynamic_cast<CValueSetEvent*>(&event);
            if (value && value->IsTakenBack())
                return takenBack.push_back(Describe(event));
            // Recorded before answer runs, so a refused entry still appears in events.
            events.push_back(Describe(event));
            // The event goes on by reference while the control is still sending it, so a test can
            // reject it or load new data from inside.
            answer(event);
        };
        // The layout becomes the first child of the root, which is the node handed to
        // CreateControl.
        const auto document = Xml::Document::Parse("<GenericView>" + layout + "</GenericView>");
        control = CreateControl(document.Root().FirstChild(), controller, &window);
        // REQUIRE ends the test case here, because the helpers below dereference control without
        // asking.
        REQUIRE(control);
        neighbour->setFocusPolicy(Qt::StrongFocus);
        window.show();
        window.activateWindow();
        // QApplication::focusWidget() is null while no window is active, and Press would then do
        // nothing. The wait ends the test if the window does not become active in time.
        REQUIRE(QTest::qWaitForWindowActive(&window));
    }

    // Plays the part of the core. The attributes are pasted into the XML as they are, so callers
    // must write entities such as &gt; themselves; text that does not parse ends the test case.
    void Load(const std::string& attributes, const std::string& children = {})
    {
        const auto data = Xml::Document::Parse("<ControlData " + attributes + ">" + children + "</ControlData>");
        REQUIRE(data);
        control->SetFromControlData(data.Root());
    }
    // What takes the focus.
    QWidget& Field()
    {
        // The search goes through all descendants and skips hidden ones, because a control can
        // hold a list and a text of which one is hidden at the moment. Without a match the window
        // itself is returned.
        for (auto* const widget : control->findChildren<QWidget*>())
            if (widget->focusPolicy() & Qt::TabFocus && widget->isVisible())
                return *widget;
        return window;
    }
    // Needs a control that has a line edit, since the result is dereferenced unchecked.
    QLineEdit& Edit() { return *control->findChild<QLineEdit*>(); }
    std::string Text() { return Edit().text().toStdString(); }
    // Replaces the whole text, because everything is selected first. The characters come as single
    // key presses, so each one can be accepted or refused by itself, unlike a text pasted with
    // insert().
    void Type(const char* text)
    {
        Edit().setFocus();
        Edit().selectAll();
        QTest::keyClicks(&Edit(), QLatin1String(text));
    }
    // The key goes to whichever widget has the focus, so the test must have set it before.
    void Press(Qt::Key key)
    {
        if (QWidget* const focused = QApplication::focusWidget())
            QTest::keyClick(focused, key);
    }
    // setFocus() moves the focus for Qt::OtherFocusReason, which differs from the reason Qt gives
    // when the user changes to another window.
    void Leave() { neighbour->setFocus(); }
    void Click(const char* caption)
    {
        // Clicks each button with this caption near its left edge. Qt's check boxes and radio
        // buttons react only on their mark and caption, so the middle of a widely stretched one
        // could miss.
        for (auto* const button : control->findChildren<QAbstractButton*>())
            if (button->text() == QLatin1String(caption))
                QTest::mouseClick(button, Qt::LeftButton, {}, QPoint(8, button->height() / 2));
    }
    ValueState State() const { return control->GetDisplayState(); }

    // Members are destroyed in reverse order, so the window and its children go first, while the
    // controller, the lists and answer are still there for a late event.
    CFakeController controller;
    std::vector<std::string> events;
    std::vector<std::string> takenBack;
    // Starts as a function that does nothing, since calling an empty std::function would throw.
    std::function<void(CUIEventBase&)> answer = [](CUIEventBase&) {};
    QWidget window;
    // Declared after window because it needs it as parent. The window deletes it, so it must not
    // be deleted here.
    QWidget* neighbour = new QWidget(&window);
    CFdtControlBase* control = nullptr;
};

using Events = std::vector<std::string>;

// Picks an entry as a user would, by opening the list and pressing Return on it. Setting the index
// on the combo box itself would not emit activated(), which Qt keeps for the user's own choices.
void Choose(ControlWindow& window, const char* caption)
{
    auto& list = *window.control->findChild<QComboBox*>();
    list.setFocus();
    // Where nothing may be changed the list is hidden behind a text, and then there is nothing to
    // choose from.
    if (!list.isVisible())
        return;
    const int index = list.findText(QLatin1String(caption));
    list.showPopup();
    list.view()->setCurrentIndex(list.model()->index(index, 0));
    QTest::keyClick(list.view(), Qt::Key_Return);
}

// What the user does to enter a value, and how it looks and travels.
struct EntryCase
{
    // One row serves several tests. The values first and second come from the core and both differ
    // from reported, so that the entry is a real change against either of them.
    std::string layout;
    std::string data;
    const char* first;
    const char* second;
    // A plain function pointer, so the lambdas in the table can capture nothing and work only on
    // the window they are given.
    void (*enter)(ControlWindow&);
    const char* reported;

    // Joins the fixed attributes, the value and further flags into what Load expects. The
    // hexadecimal row with "0F" gives: valueType='EUInt16' editFormat='%4x' value='0F'.
    std::string Value(const char* text, const char* more = "") const { return data + " value='" + text + "' " + more; }
};

// Loaded with every row, also for controls without a list, for which the expectations stay the
// same.
const char* const choices = "<ChoiceCollection><Choice caption='Off' tag='0'/><Choice caption='On' tag='1'/>"
                            "<Choice caption='Auto' tag='2'/></ChoiceCollection>";
const EntryCase entryCases[] = {
    {"<FdtTextControl tag='7'/>", "", "old", "new", [](ControlWindow& w) { w.Type("mine"); }, "mine"},
    {"<FdtPackedAsciiControl tag='7'/>", "", "OLD", "NEW", [](ControlWindow& w) { w.Type("m`i{ne 1"); }, "MINE 1"},
    {"<FdtNumericControl tag='7'/>", "valueType='EFloat' editFormat='%8.3f' min='-200' max='850'", "1.5", "2.5",
     [](ControlWindow& w) { w.Type("-12,5x"); }, "-12.5"},
    {"<FdtNumericControl tag='7'/>", "valueType='EUInt16' editFormat='%4x'", "0F", "10",
     [](ControlWindow& w) { w.Type("ffg0A"); }, "65290"},
    {"<FdtDatePickerControl tag='7'/>", "valueType='EDate'", "2024-05-07", "2024-05-08",
     [](ControlWindow& w) { w.Type("2023-2-3"); }, "2023-02-03"},
    {"<FdtIPAddressControl tag='7'/>", "", "192.168.0.1", "192.168.0.2",
     [](ControlWindow& w) { w.Type("10.0.256.003"); }, "10.0.25.3"},
    {"<FdtComboBoxControl tag='7'/>", "", "0", "2", [](ControlWindow& w) { Choose(w, "On"); }, "1"},
    {"<FdtCustomComboBoxControl tag='7'/>", "", "0", "2", [](ControlWindow& w) { Choose(w, "On"); }, "1"},
    {"<FdtOptionControl tag='7'><Choice caption='Off' tag='0'/><Choice caption='On' tag='1'/><Choice caption='Auto' "
     "tag='2'/></FdtOptionControl>",
     "", "0", "2", [](ControlWindow& w) { w.Click("On"); }, "1"},
    {"<FdtBitEnumeratedControl tag='7'><BitEnumerator label='a' value='1'/><BitEnumerator label='b' value='6'/>"
     "</FdtBitEnumeratedControl>",
     "", "9", "8", [](ControlWindow& w) { w.Click("b"); }, "15"},
};
}

TEST_CASE("what the core sends is shown with its state, and never sent back")
{
    for (const EntryCase& row : entryCases)
    {
        INFO(row.layout, row.data);
        ControlWindow window(row.layout);
        // No data has come yet, so there is nothing to show as valid.
        CHECK(window.State() == ValueState::Unavailable);
        window.Load(row.Value(row.first), choices);
        CHECK(window.State() == ValueState::Normal);
        window.Field().setFocus();
        // Return and the loss of focus both end an entry. Without a change neither may report one,
        // which the empty list at the end proves.
        window.Press(Qt::Key_Return);
        window.Leave();
        window.Load(row.Value(row.second, "modified='1'"), choices);
        CHECK(window.State() == ValueState::Modified);
        window.Load(row.Value(row.second, "semanticError='Too high'"), choices);
        CHECK(window.State() == ValueState::Invalid);
        window.Load(row.Value(row.second, "available='0'"), choices);
        CHECK(window.State() == ValueState::Unavailable);
        // Data without a value attribute must not leave the earlier value standing as a current
        // one.
        window.Load("label='A label alone'");
        CHECK(window.State() == ValueState::Unavailable);
        CHECK(window.events.empty());
    }
}

TEST_CASE("an entry is reported once, and stands for the value until the core sends another")
{
    for (const EntryCase& row : entryCases)
    {
        INFO(row.layout, row.data);
        ControlWindow window(row.layout);
        window.Load(row.Value(row.first), choices);
        row.enter(window);
        window.Press(Qt::Key_Return);
        // The second Return and the loss of focus find nothing new, so the list holds the entry
        // exactly once.
        window.Press(Qt::Key_Return);
        window.Leave();
        CHECK(window.events == Events{row.reported});
        // The default answer loads nothing, so the entry stays Modified until the next Load
        // settles it.
        CHECK(window.State() == ValueState::Modified);
        window.Load(row.Value(row.second), choices);
        CHECK(window.State() == ValueState::Normal);
    }
}

TEST_CASE("going back to the first value is an entry too")
{
    const std::string list = "><Choice caption='Off' tag='0'/><Choice caption='On' tag='1'/></FdtOptionControl>";
    // The unary plus turns each lambda into a function pointer. All the tuples thereby have the
    // same type, which the braced list of the loop needs. The bit row clicks the same box twice,
    // from 0 to 1 and back.
    for (const auto& [layout, there, back] :
         {std::tuple{std::string("<FdtTextControl tag='7'/>"), +[](ControlWindow& w) { w.Type("1"); },
                     +[](ControlWindow& w) { w.Type("0"); }},
          std::tuple{std::string("<FdtComboBoxControl tag='7'/>"), +[](ControlWindow& w) { Choose(w, "On"); },
                     +[](ControlWindow& w) { Choose(w, "Off"); }},
          std::tuple{"<FdtOptionControl tag='7'" + list, +[](ControlWindow& w) { w.Click("On"); },
                     +[](ControlWindow& w) { w.Click("Off"); }},
          std::tuple{std::string("<FdtBitEnumeratedControl tag='7'><BitEnumerator label='On' value='1'/>"
                                 "</FdtBitEnumeratedControl>"),
                     +[](ControlWindow& w) { w.Click("On"); }, +[](ControlWindow& w) { w.Click("On"); }}})
    {
        CAPTURE(layout);
        ControlWindow window(layout);
        window.Load("value='0'", choices);
        there(window);
        window.Press(Qt::Key_Return);
        back(window);
        window.Leave();
        // The core has sent nothing since its "0". A control that compared an entry with the last
        // loaded value alone would take the way back for no change and drop it.
        CHECK(window.events == Events{"1", "0"});
    }
}

TEST_CASE("a choice that is gone from its list is no entry any more")
{
    ControlWindow window("<FdtComboBoxControl tag='7'/>");
    window.Load("value='0'", choices);
    auto& list = *window.control->findChild<QComboBox*>();
    list.setFocus();
    // Moves from Off to On, which stays an unreported entry because neither Return nor a change of
    // focus follows.
    window.Press(Qt::Key_Down);
    // The new list lacks tag 1, so the pending entry has nothing to stand on and the control falls
    // back to the loaded 0.
    window.Load("value='0'", "<ChoiceCollection><Choice caption='Off' tag='0'/></ChoiceCollection>");
    CHECK(list.currentText() == "Off");
    CHECK(window.State() == ValueState::Normal);
    window.Leave();
    CHECK(window.events.empty());
}

TEST_CASE("a refused entry stays with the reason until the user takes it back")
{
    for (const EntryCase& row : entryCases)
    {
        INFO(row.layout, row.data);
        ControlWindow window(row.layout);
        window.Load(row.Value(row.first), choices);
        // Loads new data while the control is still sending its event, and only then refuses it.
        // The control has to cope with SetFromControlData being called from inside its own report.
        window.answer = [&](CUIEventBase& event) {
            window.Load(row.Value(row.second), choices);
            event.Reject("Not <now>");
        };
        row.enter(window);
        window.Press(Qt::Key_Return);
        // A further refresh with a valid value must not wipe out the refused entry or its Invalid
        // state.
        window.Load(row.Value(row.second), choices);
        CHECK(window.State() == ValueState::Invalid);
        // Leaving the field must not send the refused entry a second time.
        window.Leave();
        CHECK(window.events == Events{row.reported});

        window.Field().setFocus();
        window.Press(Qt::Key_Escape);
        // Escape returns to the value loaded meanwhile. The withdrawal is told to the controller
        // once, as a taken-back event, and adds nothing to events.
        CHECK(window.State() == ValueState::Normal);
        CHECK(window.events.size() == 1);
        CHECK(window.takenBack.size() == 1);
    }
}

TEST_CASE("nothing can be entered where nothing may be changed")
{
    for (const EntryCase& row : entryCases)
    {
        INFO(row.layout, row.data);
        ControlWindow window(row.layout);
        window.Load(row.Value(row.first), choices);
        window.controller.isEditable = false;
        // Makes the control take over the changed flag of the controller, so the two lines belong
        // together.
        window.control->UpdateReadOnly();
        row.enter(window);
        window.Leave();
        CHECK(window.events.empty());
        CHECK(window.State() == ValueState::Normal);
    }
}

TEST_CASE("what was open or is not available takes no input")
{
    ControlWindow date("<FdtDatePickerControl tag='7'/>");
    date.Load("value='2024-05-07'");
    // Opens the calendar, so that the right to edit is lost while it is open.
    QTest::mouseClick(date.control->findChild<QToolButton*>(), Qt::LeftButton);
    auto& calendar = *date.control->findChild<QCalendarWidget*>();
    date.controller.isEditable = false;
    date.control->UpdateReadOnly();
    CHECK_FALSE(calendar.isVisible());
    // Sent by hand, as a click that arrives after the calendar has closed; the date must stay.
    Q_EMIT calendar.clicked(QDate(2024, 5, 9));
    CHECK(date.Text() == "2024-05-07");

    ControlWindow bits(
        "<FdtBitEnumeratedControl tag='7'><BitEnumerator label='a' value='1'/></FdtBitEnumeratedControl>");
    bits.Load("value='8' available='0'");
    bits.Click("a");
    CHECK(bits.events.empty());

    // The picture has to exist as a file, since an image control whose picture is missing is not
    // created.
    const TemporaryFolder folder;
    const std::string file = folder.path / "picture.png";
    QPixmap(8, 8).save(QString::fromStdString(file));
    ControlWindow picture("<FdtImageControl actionId='7' imagePath='" + file + "'/>");
    auto& button = *picture.control->findChild<QAbstractButton*>();
    picture.Load("enabled='0'");
    QTest::mouseClick(&button, Qt::LeftButton);
    CHECK(picture.events.empty());
    picture.Load("enabled='1'");
    QTest::mouseClick(&button, Qt::LeftButton);
    CHECK(picture.events.size() == 1);
}

TEST_CASE("what can never become a value is kept out, also in place of a selected text")
{
    ControlWindow number("<FdtNumericControl tag='7'/>");
    number.Load("value='125' valueType='EUInt8'");
    // Type selects all the text first. A refused x must leave that selection alone, or the field
    // would end up empty.
    number.Type("x");
    CHECK(number.Text() == "125");

    ControlWindow decimal("<FdtNumericControl tag='7'/>");
    decimal.Load("value='125' valueType='EFloat'");
    decimal.Edit().selectAll();
    decimal.Edit().insert("2,5"); // pasted
    CHECK(decimal.Text() == "2.5");
    decimal.Edit().selectAll();
    decimal.Edit().insert(" 12.5 \n");
    CHECK(decimal.Text() == "12.5");
    // From "12.5" with the cursor in front, " 3" gives "312.5" and "4" gives "3412.5". This works
    // only if the cursor lands behind the 3 and does not count the dropped space.
    decimal.Edit().home(false);
    decimal.Edit().insert(" 3");
    decimal.Edit().insert("4");
    CHECK(decimal.Text() == "3412.5");
    // Two numbers, of which the first begins as the old one; and what may be a sign.
    decimal.Edit().selectAll();
    // Dropping what separates the digits would join "3" and "5" to 35, and dropping the odd
    // characters before "10" could turn a negative number into a positive one. The whole text is
    // therefore refused.
    for (const char* const cells : {"3\t5\n", "3412.5 7", "3412.5\r\n7", "3\u200B5", "\uF02D10", "\u00AD10"})
    {
        decimal.Edit().insert(QString::fromUtf8(cells)); // the selection outlives the refusal
        CHECK(decimal.Text() == "3412.5");
    }
    // Selects from position 4 to the end, which is ".5" in "3412.5". Replacing it by the trimmed
    // ".7" gives "3412.7".
    decimal.Edit().setCursorPosition(4);
    QTest::keyClick(&decimal.Edit(), Qt::Key_End, Qt::ShiftModifier);
    decimal.Edit().insert("\t.7 \n");
    CHECK(decimal.Text() == "3412.7");
    decimal.Type("2.5000"); // as long as the old one, so that the undo leaves the cursor where it is
    decimal.Edit().undo();
    // Both earlier texts have six characters, and in the pasted one the tab follows six characters
    // too. The refusal must still bring back "3412.7".
    decimal.Edit().insert("1234.5\t7"); // the tab stands where the cursor was
    CHECK(decimal.Text() == "3412.7");

    ControlWindow text("<FdtTextControl tag='7'/>");
    text.Load("value='AB&#10;'"); // the device has it
    CHECK(text.Text() == "AB\n");
    text.Edit().setCursorPosition(1);
    // The line break inside becomes one space and the blanks at the end go, so "1 2" is inserted.
    // The cursor moves from 1 by three characters to 4, and the line feed that came from the
    // device stays.
    text.Edit().insert("1\r\n2\t\n");
    CHECK(text.Text() == "A1 2B\n");
    CHECK(text.Edit().cursorPosition() == 4);
    text.Edit().end(false);
    text.Edit().insert("X");
    CHECK(text.Text() == "A1 2B\nX");
    text.Edit().selectAll();
    text.Edit().insert("TT-300\n");
    CHECK(text.Text() == "TT-300");
    text.Edit().selectAll();
    // The inner line break becomes a space, while the zero-width character and the last line break
    // disappear.
    text.Edit().insert(QString::fromUtf8("TT-300\nTT-\u200B301\n")); // begins as the old one
    CHECK(text.Text() == "TT-300 TT-301");

    // The length is the largest 32-bit int, so a width worked out by multiplying it would
    // overflow.
    ControlWindow packed("<FdtPackedAsciiControl tag='7' stringLength='2147483647' autoSize='1'/>");
    packed.Load("value='ABCDEFGH'");
    // In Unicode the capital form of U+00DF is "SS" and that of U+0131 is "I". Raising the case
    // before checking the characters would let both in. The first text is refused whole, although
    // its "a" alone would be fine.
    for (const char* const text : {"a\u20AC", "\u00DF", "\u0131"})
    {
        packed.Edit().selectAll();
        packed.Edit().insert(QString::fromUtf8(text));
        CHECK(packed.Text() == "ABCDEFGH");
    }
    // The selection from the loop is still there after the refusal, so "AB" replaces all eight
    // characters.
    packed.Edit().insert("ab");
    CHECK(packed.Text() == "AB");
}

TEST_CASE("a text being typed outlives a refresh, and Escape gives way to the core's value")
{
    ControlWindow window("<FdtTextControl tag='7'/>");
    window.Load("value='one'");
    window.Type("half");
    window.Load("value='two'");
    CHECK(window.Text() == "half");
    CHECK(window.State() == ValueState::Modified);
    window.Press(Qt::Key_Escape);
    // The value loaded during typing was kept back, so Escape shows "two" and not the "one" from
    // which the typing began.
    CHECK(window.Text() == "two");

    // The core may write a value otherwise than it was typed.
    window.answer = [&](CUIEventBase&) { window.Load("value='Three'"); };
    // The answer arrives while the entry is being reported. Its writing replaces the typed one,
    // and the state is Normal because the value is now the core's.
    window.Type("three");
    window.Leave();
    CHECK(window.Text() == "Three");
    CHECK(window.State() == ValueState::Normal);

    // Looking something up in another window is no entry yet.
    window.Type("fo");
    // Qt gives this reason when another window becomes active. The unfinished "fo" must not be
    // reported then, unlike after Leave.
    QFocusEvent away(QEvent::FocusOut, Qt::ActiveWindowFocusReason);
    QApplication::sendEvent(&window.Edit(), &away);
    CHECK(window.events == Events{"three"});
}

TEST_CASE("a length limits typing, not what the core sends")
{
    ControlWindow window("<FdtTextControl tag='7' stringLength='4'/>");
    // QLineEdit cuts its text when a shorter maximum length is set, so setting that maximum to 4
    // alone would lose "56".
    window.Load("value='123456'");
    CHECK(window.Text() == "123456");
    CHECK(window.State() == ValueState::Normal);
    // It can be shortened by hand.
    window.Edit().setFocus();
    window.Edit().end(false);
    // Five characters are still too many for the limit of 4, yet a step towards it must be
    // allowed.
    window.Press(Qt::Key_Backspace);
    CHECK(window.Text() == "12345");
    window.Type("abcdef");
    CHECK(window.Text() == "abcd");
    // A length in the data replaces the one in the layout, and 0 stands for no limit.
    window.Load("value='12' stringLength='0'");
    window.Type("abcdef");
    CHECK(window.Text() == "abcdef");
}

TEST_CASE("a number that is none, or beyond its limits, is not reported")
{
    struct Row
    {
        // shown is the text left in the field. An empty reported means that nothing is sent and
        // the state has to be Invalid.
        const char* data;
        const char* typed;
        const char* shown;
        Events reported;
    };
    const char* const tiny = "valueType='EUInt8' min='5' max='20'";
    const char* const real = "valueType='EFloat' editFormat='%8.3f' min='-200' max='850'";
    // The "-1234" row loses its sign and its last digit, and the 123 left is still above 20.
    // "1.23456" is cut to the three decimals of the format and not rounded to 1.235. In "nan1" the
    // letters are refused one by one, so the 1 remains.
    for (const Row& row :
         {Row{tiny, "4", "4", {}}, Row{tiny, "20", "20", {"20"}}, Row{tiny, "-1234", "123", {}},
          Row{real, "-", "-", {}}, Row{real, ".", ".", {}}, Row{real, "1e", "1e", {}}, Row{real, "850.5", "850.5", {}},
          Row{real, "1.23456", "1.234", {"1.234"}}, Row{"valueType='EFloat'", "1e-7", "1e-7", {"1e-7"}},
          Row{"valueType='EFloat'", "nan1", "1", {"1"}}})
    {
        INFO(std::string(row.data), std::string(row.typed));
        ControlWindow window("<FdtNumericControl tag='7'/>");
        window.Load(std::string(row.data) + " value='  7 '");
        CHECK(window.Text() == "7");
        window.Type(row.typed);
        window.Leave();
        CHECK(window.Text() == row.shown);
        CHECK(window.events == row.reported);
        // Tests both directions: Invalid whenever nothing was reported, and not Invalid whenever
        // something was.
        CHECK((window.State() == ValueState::Invalid) == row.reported.empty());
    }
    ControlWindow window("<FdtNumericControl tag='7'/>");
    // The text is no number but comes from the core, so it is shown as it is, and passing through
    // the field reports nothing.
    window.Load(std::string(real) + " value='&gt;&gt;&gt;'");
    window.Edit().setFocus();
    window.Leave();
    CHECK(window.Text() == ">>>");
    CHECK(window.events.empty());
}

TEST_CASE("with the arrow keys a list is passed through, and the wheel leaves it alone")
{
    ControlWindow window("<FdtCustomComboBoxControl tag='7'/>");
    window.Load("value='0'", choices);
    auto& list = *window.control->findChild<QComboBox*>();
    list.setFocus();
    // One notch downwards, with which a plain QComboBox would go on to its next entry.
    QWheelEvent wheel({5, 5}, list.mapToGlobal(QPointF(5, 5)), {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(&list, &wheel);
    CHECK(list.currentText() == "Off");
    // Two steps go from Off over On to Auto. Only the entry reached when the list is left is
    // reported, so On never gets to the core.
    window.Press(Qt::Key_Down);
    window.Press(Qt::Key_Down);
    CHECK(window.events.empty());
    window.Leave();
    CHECK(window.events == Events{"2"});
    // The keyboard stays when a text takes the list's place for a while.
    list.setFocus();
    // With false the list is hidden and the focus must move to the text inside the same control;
    // with true it has to come back to the list.
    for (const bool editable : {false, true})
    {
        window.controller.isEditable = editable;
        window.control->UpdateReadOnly();
        CHECK(list.isVisible() == editable);
        CHECK(window.control->isAncestorOf(window.window.focusWidget()));
    }
    CHECK(window.window.focusWidget() == &list);
    // An unknown value is no choice, and not the one before.
    window.Load("value='9'", choices);
    // No choice has tag 9. Keeping the old index would show Auto for a value that is not Auto.
    CHECK(list.currentIndex() == -1);
    CHECK(window.State() == ValueState::Unavailable);
}

TEST_CASE("a value that no choice stands for is shown, and comes back when another is taken back")
{
    for (const char* const element : {"<FdtCustomComboBoxControl tag='7'/>", "<FdtEnumTextControl tag='7'/>"})
    {
        ControlWindow window(element);
        // The text sent for the unlisted value makes the state Normal; without it a value that no
        // choice has is Unavailable.
        window.Load("value='9' unlistedValue='Unknown value (9)'", choices);
        CHECK(window.Text() == "Unknown value (9)");
        CHECK(window.State() == ValueState::Normal);
        // Only one of the two elements has a list, so the part with the keys is left out for the
        // other.
        if (auto* const list = window.control->findChild<QComboBox*>())
        {
            list->setFocus();
            window.Press(Qt::Key_Down);
            CHECK(window.State() == ValueState::Modified);
            window.Press(Qt::Key_Escape);
            // Qt shows the placeholder text while the index is -1, which is how the unlisted value
            // comes back after Escape.
            CHECK(list->currentIndex() == -1);
            CHECK(list->placeholderText() == "Unknown value (9)");
            CHECK(window.events.empty());
        }
        window.Load("value='1'", choices);
        CHECK(window.Text() == "On");
    }
}

TEST_CASE("an enumeration shown as text has the caption of its value and cannot be changed")
{
    ControlWindow window("<FdtEnumTextControl tag='7'/>");
    window.Load("value='1'", choices);
    CHECK(window.Text() == "On");
    CHECK(window.Edit().isReadOnly());
    window.Load("value='7'", choices);
    // Here no text is given for the unlisted value, so the caption "On" has to go and nothing
    // takes its place.
    CHECK(window.Text().empty());
    CHECK(window.State() == ValueState::Unavailable);
}

TEST_CASE("no lamp and no gauge shows an old reading as a new one")
{
    const std::string bits =
        "<BitEnumerator label='a' value='1' status='failure'/><BitEnumerator label='b' value='6'/>";
    struct Row
    {
        const char* layout;
        std::string children;
        const char* good;
    };
    for (const Row& row :
         {Row{"<FdtLEDControl tag='7'/>", bits, "value='4'"}, Row{"<FdtLEDControl2 tag='7'/>", bits, "value='4'"},
          Row{"<FdtBitControl tag='7' bitMask='6'/>", bits, "value='4'"},
          Row{"<FdtAnalogDisplayControl tag='7'/>", {}, "value='12.5' min='0' max='100' unit='mA'"},
          Row{"<FdtFloatBarControl tag='7' horizontalBar='0'/>", {}, "value='12.5' min='0' max='100'"}})
    {
        INFO(std::string(row.layout));
        ControlWindow window(row.layout);
        CHECK(window.State() == ValueState::Unavailable);
        window.Load(row.good, row.children);
        CHECK(window.State() == ValueState::Normal);
        // Both flags are set, and refreshing has to win over modified.
        window.Load(std::string(row.good) + " refreshing='1' modified='1'", row.children);
        CHECK(window.State() == ValueState::Refreshing);
        // An empty value, one that is no number, one marked as not available and data without a
        // value must each end in Unavailable, although the control held a good reading before.
        for (const char* bad : {"value=''", "value='x'", "available='0' value='1'", "label='no value'"})
        {
            window.Load(bad, row.children);
            CHECK(window.State() == ValueState::Unavailable);
        }
    }

    ControlWindow lamps("<FdtLEDControl tag='7'/>");
    lamps.Load("value='4'", bits);
    const auto buttons = lamps.control->findChildren<QAbstractButton*>();
    // The value 4 shares no bit with mask 1 but one with mask 6, so the first lamp is off and the
    // second on. One bit of the mask is enough.
    CHECK_FALSE(buttons[0]->isChecked());
    CHECK(buttons[1]->isChecked());

    ControlWindow bar("<FdtFloatBarControl tag='7'/>");
    bar.Load("value='101' min='0' max='100'");
    CHECK(bar.State() == ValueState::Invalid);
    const int height = bar.control->sizeHint().height();
    bar.Load("value='5' min='-1e12' max='1e12'");
    // The much longer numbers of this range must not change the height, or the layout would jump
    // with the data.
    CHECK(bar.control->sizeHint().height() == height);
    // Paints the bar into a pixmap, so that the drawing code also runs with the huge range. There
    // is nothing to compare.
    bar.control->grab();
}

TEST_CASE("a button acts once for a click and for Return, and not at all where nothing may be changed")
{
    for (const char* name : {"FdtButtonControl", "FdtLabelButtonControl"})
    {
        ControlWindow window("<" + std::string(name) + " tag='reset' label='R&amp;D' buttonText='Go' actionId='12'/>");
        auto& button = *window.control->findChild<QAbstractButton*>();
        QTest::mouseClick(&button, Qt::LeftButton);
        button.setFocus();
        // The press that closed a question belongs to the question.
        QTest::keyRelease(&button, Qt::Key_Return);
        QTest::keyPress(&button, Qt::Key_Return);
        // The last argument marks the press as an automatic repeat, which must not act again. The
        // click and the first press make up the two expected events.
        QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, {}, {}, true);
        QApplication::sendEvent(&button, &held);
        CHECK(window.events == Events{"12 reset", "12 reset"});
        window.Load("enabled='0'");
        QTest::mouseClick(&button, Qt::LeftButton);
        CHECK(window.events.size() == 2);
    }
}

TEST_CASE("an element that makes no control leaves the others alone")
{
    CFakeController controller;
    QWidget view;
    // The control belongs to view, so the returned pointer is valid as long as view is, while the
    // document variable ends with the call.
    const auto create = [&](const char* element) {
        const auto document = Xml::Document::Parse(std::string("<V>") + element + "</V>");
        return CreateControl(document.Root().FirstChild(), controller, &view);
    };
    for (const char* element : {"<fdttextcontrol/>", "<!-- a note -->", "<FdtImageControl imagePath='none.png'/>",
                                "<FdtImageControl resourceId='7'/>", "<FdtTextControl groupType='x'/>",
                                "<FdtBitControl bitMask='-1'/>", "<FdtCustomDialogControl/>"})
        CHECK(create(element) == nullptr);
    // A failed creation must not leave a half-built widget behind in the view.
    CHECK(view.children().empty());

    // Attributes that cannot be read fall back instead of stopping the creation: column 'x'
    // becomes 1, and 'true' does not count as enabled.
    const CFdtControlBase& first = *create("<FdtTextControl enabled='true'><Location column='x'/></FdtTextControl>");
    CHECK(first.GetLayout().column == 1);
    CHECK_FALSE(first.GetLayout().enabled);
    // An id that is no number is replaced by a running one. This relies on no other control being
    // created since first.
    CHECK(create("<FdtTextControl controlId='abc'/>")->GetControlId() == first.GetControlId() + 1);
    // Zero items in a line would be a division by zero if it were used to work out rows and
    // columns.
    CHECK(create("<FdtOptionControl itemsEachLine='0'/>") != nullptr);
    CHECK(create("<FdtCustomDialogControl tag='7'/>")->sizeHint().isEmpty());
}

TEST_CASE("a layout may give first values, tool tips and pictures of the module")
{
    struct Row
    {
        const char* layout;
        ValueState state;
    };
    // No Load follows, so the state comes from the layout alone. In the third row 12 lies below
    // the validator's 20 to 30 and is Invalid.
    for (const Row& row :
         {Row{"<FdtIPAddressControl tag='7' value='10.0.0.1'/>", ValueState::Normal},
          Row{"<FdtAnalogDisplayControl tag='7' value='12' min='0' max='100'/>", ValueState::Normal},
          Row{"<FdtAnalogDisplayControl tag='7' value='12'><Validator type='numericRange' min='20' max='30'/>"
              "</FdtAnalogDisplayControl>",
              ValueState::Invalid},
          Row{"<FdtLEDControl tag='7' value='1'><BitEnumerator label='a' value='1'/></FdtLEDControl>",
              ValueState::Normal},
          Row{"<FdtIPAddressControl tag='7'/>", ValueState::Unavailable}})
    {
        INFO(std::string(row.layout));
        // The temporary window lives until the end of the full expression, so the state is read
        // while the control still exists.
        CHECK(ControlWindow(row.layout).State() == row.state);
    }
    ControlWindow button("<FdtButtonControl tag='reset' label='Reset' tooltip='All of it'/>");
    CHECK(button.control->findChild<QAbstractButton*>()->toolTip().contains("All of it"));
    ControlWindow picture("<FdtImageControl resourceId='102' width='32' height='32'/>");
    CHECK(picture.control->sizeHint() == QSize(32, 32));
}

TEST_CASE("a screen reader hears the label of a list, which Qt finds by its place alone")
{
    ControlWindow window("<FdtComboBoxControl tag='7' label='Unit &amp; scale'/>");
    window.Load("value='0'", choices);
    // Gives pairs of an accessible object and its relation, here the objects that label the list.
    const auto named =
        QAccessible::queryAccessibleInterface(window.control->findChild<QComboBox*>())->relations(QAccessible::Label);
    REQUIRE(named.size() == 1);
    // In Qt's label texts a single & can mark a shortcut key, so the name must come out with its &
    // neither lost nor doubled.
    CHECK(named.front().first->text(QAccessible::Name) == "Unit & scale");
    // So does the text that stands there when nothing can be chosen.
    window.controller.isEditable = false;
    window.control->UpdateReadOnly();
    CHECK(window.Edit().accessibleName() == "Unit & scale");
}

TEST_CASE("a long label takes more lines instead of being cut")
{
    ControlWindow window("<FdtTextControl tag='7' label='Short'/>");
    const int height = window.control->sizeHint().height();
    window.Load("value='' label='Zeitkonstante der D&#xE4;mpfung des Messwertes nach einem Wechsel des Sensors'");
    // Runs the pending layout events, so that the size hint is read after the label has been
    // wrapped.
    QApplication::processEvents();
    CHECK(window.control->sizeHint().height() > height);
    CHECK(window.Edit().accessibleName().startsWith("Zeitkonstante"));
}
