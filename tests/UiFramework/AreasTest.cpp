/*
 * Tests the areas of the window one by one, without a core. A test makes an area on a fake
 * controller, calls its setters or sends it mouse and key events, and compares what reached the
 * controller with what the widgets show. Widgets are found by the texts that a user gets, not by
 * member names. The last test checks the icons alone. The include at the end brings in the
 * meta-object code that CBrowser needs.
 */
#include "FakeController.h"
#include "Platform/Xml/Xml.h"
#include "UiFramework/Areas/ActionArea.h"
#include "UiFramework/Areas/IdentificationArea.h"
#include "UiFramework/Areas/NavigationArea.h"
#include "UiFramework/Areas/StatusArea.h"
#include "UiFramework/Areas/TextLine.h"
#include "UiFramework/Areas/ToolbarArea.h"
#include "UiFramework/Icons/Icons.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDesktopServices>
#include <QMenu>
#include <QPointer>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTest>
#include <QTimer>
#include <doctest/doctest.h>

namespace
{
struct Action
{
    std::int32_t id;
    ButtonState state;

    bool operator==(const Action&) const = default;
};

// Keeps the actions that reach the controller.
class CActionRecorder : public CFakeController
{
public:
    CActionRecorder()
    {
        // The function holds `this`, so a recorder must stay where it was made. The cast throws
        // std::bad_cast for an event of another kind, so it suits areas that send nothing but
        // actions.
        onEvent = [this](CUIEventBase& event) {
            const auto& action = dynamic_cast<CActionEvent&>(event);
            actions.push_back({action.GetActionId(), action.GetState()});
        };
    }

    std::vector<Action> actions;
};

// By the text that a user hears or reads.
QAbstractButton& FindButton(const QWidget& area, const char* text)
{
    // isVisibleTo asks whether the button would show if the area did, so this also works before
    // `show`. Buttons hidden within the area are passed over, and of several matches the first is
    // taken.
    for (QAbstractButton* const button : area.findChildren<QAbstractButton*>())
        if (button->isVisibleTo(&area) && (button->text() == text || button->accessibleName() == text))
            return *button;
    throw std::runtime_error(std::string("no button ") + text);
}

// What the panes of the status bar say, from the left; an icon alone by its tool tip.
QStringList ShownIn(const CStatusArea& area)
{
    // The order is that of the area's children. A pane without an accessible name counts as empty
    // and is left out.
    QStringList texts;
    for (const CTextLine* const pane : area.findChildren<CTextLine*>())
        if (pane->isVisibleTo(&area) && !pane->accessibleName().isEmpty())
            texts.append(pane->accessibleName());
    return texts;
}

void Click(QTreeWidget& tree, const QTreeWidgetItem* item, Qt::MouseButton button = Qt::LeftButton)
{
    // The viewport gets the mouse events of a tree, and visualItemRect is in its coordinates.
    QTest::mouseClick(tree.viewport(), button, {}, tree.visualItemRect(item).center());
}

void Apply(CStatusArea& area, std::string_view attributes)
{
    // Attributes that are left out are missing from the document, and the area then keeps what it
    // knew of them.
    area.ApplyDTMInfo(Xml::Document::Parse("<DTMInfo " + std::string(attributes) + "/>"));
}
}

TEST_CASE("action area: buttons act on a click, on Space and on the press of Return, once")
{
    CActionRecorder controller;
    CActionArea area(controller, nullptr);
    area.AddAction(100, "Ja");
    area.AddAction(200, "Cancel");
    area.AddAction(100, "OK"); // the language has changed
    area.show();

    QAbstractButton& ok = FindButton(area, "OK");
    QTest::mouseClick(&ok, Qt::LeftButton);
    QTest::keyClick(&ok, Qt::Key_Space);
    QTest::keyPress(&ok, Qt::Key_Return);
    // The release alone belongs to a question that Return has just closed.
    QTest::keyRelease(&ok, Qt::Key_Return);
    QTest::keyRelease(&FindButton(area, "Cancel"), Qt::Key_Return);
    const Action pressed{100, ButtonState::Pressed};
    // One each for the mouse, Space and the press of Return. If a release counted, there would be
    // a fourth entry, or one with 200.
    CHECK(controller.actions == std::vector{pressed, pressed, pressed});

    area.EnableAction(100, false);
    QTest::mouseClick(&ok, Qt::LeftButton);
    CHECK(controller.actions.size() == 3);
}

TEST_CASE("action area: a button may be removed by its own click, and a long text is shown whole")
{
    CFakeController controller;
    CActionArea area(controller, nullptr);
    // The handler runs within the click of the very button that it removes, and at once adds
    // another with the same id.
    controller.onEvent = [&area](CUIEventBase&) {
        area.RemoveAction(400);
        area.AddAction(400, "Einstellungen vollständig übernehmen & schließen");
    };
    area.AddAction(400, "Close");
    area.show();

    const QPointer<QAbstractButton> clicked = &FindButton(area, "Close");
    QTest::mouseClick(clicked, Qt::LeftButton);
    // The old button can only go after its click has returned, so the event loop has to run before
    // the pointer is null.
    QTest::qWait(1);
    // In the text of a Qt button a single ampersand marks the shortcut key. The area has to double
    // it, so the text given with one is found with two.
    const QAbstractButton& button = FindButton(area, "Einstellungen vollständig übernehmen && schließen");
    CHECK_FALSE(clicked);
    // The text measured here has both ampersands, of which one is drawn, so the button may be a
    // little narrower than the measure.
    CHECK(button.minimumSizeHint().width() > button.fontMetrics().horizontalAdvance(button.text()) - 20);
}

TEST_CASE("action area: buttons on the left, a logo and the help button share the bar with the others")
{
    const QTemporaryDir folder;
    const std::string logo = folder.filePath("logo.png").toStdString();
    QPixmap(400, 200).save(QString::fromStdString(logo));
    CFakeController controller;
    CActionArea area(controller, nullptr);
    area.AddAction(1, "Close");
    area.AddAction(2, "Reset", IActionArea::Side::Left);
    area.AddAction(3, "Export", IActionArea::Side::Left);
    area.ShowHelpButton(true);
    CHECK_FALSE(area.SetLogoImage("none.png"));
    CHECK(area.SetLogoImage(logo));
    area.show();

    // From the left; those that find no room are hidden, from the right on.
    const auto shown = [&area](int width) {
        area.resize(width, area.height());
        QTest::qWait(1);
        // Sorted by x, so the texts are joined from left to right in whatever order the buttons
        // were made. The help button has no text and is named by its accessible name.
        std::map<int, std::string> texts;
        for (const QPushButton* const button : area.findChildren<QPushButton*>())
            if (button->isVisible())
                texts[button->mapTo(&area, QPoint()).x()] = (button->text() + button->accessibleName()).toStdString();
        std::string all;
        for (const auto& [x, text] : texts)
            all += text + ' ';
        return all;
    };
    // With room for all, the two left buttons come first in the order of their adding. At 400
    // Export goes, at 300 Reset as well, while Close and help stay.
    CHECK(shown(700) == "Reset Export Close BUTTON_LABEL_HELP ");
    CHECK(shown(400) == "Reset Close BUTTON_LABEL_HELP ");
    CHECK(shown(300) == "Close BUTTON_LABEL_HELP ");
    // Those that found no room were hidden and not removed, so they return with the width.
    CHECK(shown(700) == "Reset Export Close BUTTON_LABEL_HELP ");
    area.SetLogoText("R&D", QFont(), Qt::red);
    area.RemoveAction(2);
    CHECK(shown(700) == "Export Close BUTTON_LABEL_HELP ");
    // The help button is no action and outlasts this call.
    area.RemoveAllActions();
    CHECK(shown(700) == "BUTTON_LABEL_HELP ");
}

TEST_CASE("toolbar area: a check button tells how it stands, and a disabled one why it does nothing")
{
    CActionRecorder controller;
    CToolbarArea area(controller, nullptr);
    area.AddButton(10, GetIcon(IconKey::NavigationTree), ButtonState::Checked, "Navigation");
    area.AddButton(11, GetIcon(IconKey::Print), ButtonState::Pressed, "Print");
    area.show();

    QAbstractButton& navigation = FindButton(area, "Navigation");
    QTest::mouseClick(&navigation, Qt::LeftButton);
    QTest::keyClick(&navigation, Qt::Key_Space);
    QTest::mouseClick(&FindButton(area, "Print"), Qt::LeftButton);
    // The first button starts as checked, so the mouse reports Unchecked and Space turns it back
    // to Checked. Print does not toggle and reports Pressed.
    CHECK(controller.actions ==
          std::vector<Action>{{10, ButtonState::Unchecked}, {10, ButtonState::Checked}, {11, ButtonState::Pressed}});

    area.EnableButton(10, false);
    // The tool tip is replaced only while the button is disabled; enabling it brings back its own
    // text.
    CHECK(navigation.toolTip() == "This button is currently disabled!");
    QTest::mouseClick(&navigation, Qt::LeftButton);
    CHECK(controller.actions.size() == 3);
    area.EnableButton(10, true);
    CHECK(navigation.toolTip() == "Navigation");
}

TEST_CASE("navigation area: an entry shows its view, by mouse, key and program, and deleting entries shows none")
{
    CFakeController controller;
    CNavigationArea area(controller, nullptr);
    // Large enough for the rows to be in sight; a click on a row outside the viewport would miss.
    area.resize(300, 300);
    QTreeWidgetItem* const device = area.AddEntry(1, "Device", "RootItem", nullptr);
    QTreeWidgetItem* const sensor = area.AddEntry(2, "Sensor", "", device);
    area.AddEntry(3, "Output", "", device);
    area.AddEntry(noView, "Group", "", device);
    area.ExpandAll();
    area.show();

    Click(area, sensor);
    QTest::keyClick(&area, Qt::Key_Down);
    QTest::keyClick(&area, Qt::Key_Down); // an entry without a view
    CHECK(area.SelectView(1));
    CHECK_FALSE(area.SelectView(7));
    // The click gives 2 and the first Down 3. The second Down reaches the group, which has no view
    // and reports nothing. SelectView(1) adds 1, and the unknown 7 is refused without a trace.
    CHECK(controller.shownViews == std::vector<std::uint32_t>{2, 3, 1});
    CHECK(area.GetSelectedView() == 1);
    CHECK(area.FindViewByTag("RootItem") == 1);
    CHECK(area.FindViewByTag("other") == noView);

    area.DeleteAllItems();
    // Still 3: losing the selected entry must not be reported as a view to be shown.
    CHECK(controller.shownViews.size() == 3);
    CHECK(area.GetSelectedView() == noView);
    CHECK(area.GetFirstView() == noView);
}

TEST_CASE("navigation area: its popup menu collapses and expands the whole tree")
{
    CFakeController controller;
    CNavigationArea area(controller, nullptr);
    area.resize(300, 300);
    QTreeWidgetItem* const device = area.AddEntry(1, "Device", "", nullptr);
    QTreeWidgetItem* const sensor = area.AddEntry(2, "Sensor", "", device);
    area.AddEntry(3, "Limits", "", sensor);
    area.OfferPopupMenu();
    area.show();

    const auto choose = [&area](const QString& text) {
        // Set up before the event is sent, because the menu runs its own event loop and sendEvent
        // returns only after it has closed. For the same reason the text may be held by reference.
        QTimer::singleShot(0, [&text] {
            auto* const menu = dynamic_cast<QMenu*>(QApplication::activePopupWidget());
            REQUIRE(menu);
            // Return triggers the action that is active, so the wanted one is made active first.
            for (QAction* const action : menu->actions())
                if (action->text() == text)
                    menu->setActiveAction(action);
            QTest::keyClick(menu, Qt::Key_Return);
        });
        QContextMenuEvent event(QContextMenuEvent::Mouse, {5, 5}, area.mapToGlobal(QPoint(5, 5)));
        QApplication::sendEvent(area.viewport(), &event);
    };
    choose("Expand");
    // The sensor has a child of its own, so this shows that deeper levels open too. The extra
    // parentheses give doctest a single bool, as it cannot take apart an expression with && or ||.
    CHECK((device->isExpanded() && sensor->isExpanded()));
    choose("Collapse");
    CHECK_FALSE((device->isExpanded() || sensor->isExpanded()));
}

TEST_CASE("navigation area: the states that the core reports show beside all entries of a view")
{
    CFakeController controller;
    CNavigationArea area(controller, nullptr);
    QTreeWidgetItem* const device = area.AddEntry(1, "Device", "", nullptr);
    QTreeWidgetItem* const first = area.AddEntry(2, "Sensor", "", device);
    QTreeWidgetItem* const second = area.AddEntry(2, "Sensor again", "", nullptr);
    CHECK(first->icon(0).isNull());

    // View 2 has two entries and both must show state 3, which is Modified. View 1 comes without a
    // state and shows Normal. The viewID 'x' is no number, and its element must not disturb the
    // others.
    area.ApplyViewStates("<states><ApplicationView viewID='2' state='3'/><ApplicationView viewID='1'/>"
                         "<ApplicationView viewID='x' state='5'/></states>");
    // Icons have no comparison of their own, so their pictures are compared at one size.
    const auto picture = [](const QIcon& icon) { return icon.pixmap(16).toImage(); };
    const QImage modified = picture(GetStateIcon(ValueState::Modified));
    CHECK(picture(first->icon(0)) == modified);
    CHECK(picture(second->icon(0)) == modified);
    CHECK(picture(device->icon(0)) == picture(GetStateIcon(ValueState::Normal)));
    CHECK(area.HasState(3));

    // A text that is not XML leaves the states as they were.
    area.ApplyViewStates("no document");
    CHECK(area.HasState(3));

    // What the core does not know of shows all the same, also from above.
    area.MarkProblems({2});
    const QImage invalid = picture(GetStateIcon(ValueState::Invalid));
    CHECK(picture(first->icon(0)) == invalid);
    CHECK(picture(device->icon(0)) == invalid);
    // The problem only covered the state from the core, so Modified shows again once the list is
    // empty.
    area.MarkProblems({});
    CHECK(picture(first->icon(0)) == modified);
}

TEST_CASE("status area: shows what the core tells of connection and data set")
{
    CFakeController controller;
    CStatusArea area(controller, nullptr);
    Apply(area, "state='Running' dataSetState='validModified'");
    area.SetUserRole("planningEngineer");
    area.SetEditTarget(EditTarget::DataSetLocked);
    area.SetValueState(ValueState::Invalid);
    // Each value has its own text: Running gives Disconnected, validModified the unequal data
    // sets, and Invalid becomes Invalid modified.
    CHECK(ShownIn(area) == QStringList{"Disconnected", "Data set locked", "Instance data set not equal device data set",
                                       "Invalid modified", "Planning Engineer"});

    Apply(area, "state='Online' dataSetState='allDataLoaded'");
    Apply(area, "isCommunicating='0'");
    area.SetUserRole("somebody");
    area.SetValueState(ValueState::Refreshing);
    area.SetInfoText("Done");
    // The loaded data set, the unknown role and the value state Refreshing leave their panes
    // empty. The second document names no state, so Connected stays.
    CHECK(ShownIn(area) == QStringList{"Connected", "Data set locked", "Done"});
    area.SetAnswering(false);
    // A device that does not answer outweighs both of these connection states.
    for (const char* const state : {"Online", "CommunicationSet"})
    {
        area.SetConnectionState(state);
        CHECK(ShownIn(area) == QStringList{"Disturbed", "Data set locked", "Done"});
    }
}

TEST_CASE("status area: the activity icon alternates, and outlives a short pause but not a long one")
{
    CFakeController controller;
    CStatusArea area(controller, nullptr);
    // The pane has no name to find it by, so this relies on its being the second text line among
    // the area's children.
    const CTextLine& activity = *area.findChildren<CTextLine*>()[1];
    const auto picture = [&activity] { return activity.Icon().pixmap(16).toImage(); };

    Apply(area, "isCommunicating='1'");
    const QImage first = picture();
    Apply(area, "isCommunicating='0'");
    // The end of communication alone changes nothing yet; the picture changes with the next start.
    CHECK(picture() == first);
    Apply(area, "isCommunicating='1'");
    CHECK(picture() != first);
    CHECK_FALSE(activity.Icon().isNull());
    // Communication goes on during this wait, so the pause before it must not take the icon away.
    QTest::qWait(150);
    CHECK_FALSE(activity.Icon().isNull());

    Apply(area, "isCommunicating='0'");
    // Returns as soon as the icon is gone, and fails after two seconds.
    CHECK(QTest::qWaitFor([&activity] { return activity.Icon().isNull(); }, 2000));
}

// Takes the place of the desktop's browser.
class CBrowser : public QObject
{
    Q_OBJECT

public:
    // The scheme "file" is caught as well, so that a local path passed on to the desktop would be
    // recorded instead of opened. Qt calls the handler by its name, hence the slot.
    CBrowser()
    {
        for (const char* const scheme : {"https", "http", "file"})
            QDesktopServices::setUrlHandler(scheme, this, "Open");
    }
    // Qt would otherwise keep handing addresses to an object that is gone.
    ~CBrowser() override
    {
        for (const char* const scheme : {"https", "http", "file"})
            QDesktopServices::unsetUrlHandler(scheme);
    }

    QStringList opened;

public Q_SLOTS:
    void Open(const QUrl& url) { opened.append(url.toString()); }
};

TEST_CASE("identification area: the logo opens a web page, and nothing else")
{
    const QTemporaryDir folder;
    const QString logo = folder.filePath("logo.png");
    QPixmap(400, 200).save(logo);
    CFakeController controller;
    CIdentificationArea area(controller, nullptr);
    area.SetCompanyLogo(logo.toStdString());
    area.SetDevicePicture("missing.bmp");
    area.SetDevicePicture("");
    area.show();
    // Neither the missing picture nor the empty name puts a visible button beside the logo.
    CHECK(std::ranges::count_if(area.findChildren<QAbstractButton*>(), &QWidget::isVisible) == 1);
    const CBrowser browser;

    area.SetCompanyHomePage("https://example.org/");
    QAbstractButton& button = FindButton(area, "https://example.org/");
    // Made to fit, in its own proportions.
    CHECK(button.width() == 2 * button.height());
    // The picture is 400 by 200, so the button keeps a ratio of two to one.
    CHECK(button.height() < area.height());
    QTest::mouseClick(&button, Qt::LeftButton);
    QTest::keyClick(&button, Qt::Key_Space);
    CHECK(browser.opened == QStringList{"https://example.org/", "https://example.org/"});

    controller.isPrivateDialogEnabled = false;
    QTest::mouseClick(&button, Qt::LeftButton);
    controller.isPrivateDialogEnabled = true;
    area.SetCompanyHomePage("file:///bin/sh");
    QTest::mouseClick(&button, Qt::LeftButton);
    area.SetCompanyHomePage("/bin/sh");
    QTest::mouseClick(&button, Qt::LeftButton);
    // Still the two from before: one click came while private dialogs were disabled, and the other
    // two had a file address and a bare path.
    CHECK(browser.opened.size() == 2);
}

TEST_CASE("identification area: an embedded view gives way to the texts")
{
    CFakeController controller;
    CIdentificationArea area(controller, nullptr);
    area.SetLine1Text("A transmitter with a rather long name");
    const QPointer<QWidget> first = new INotifiedWidget;
    area.SetEmbeddedView(static_cast<INotifiedWidget*>(first.data()));
    auto* const view = new INotifiedWidget;
    view->setFixedWidth(150);
    area.SetEmbeddedView(view);
    // The area owns the view it is given and deletes it when another takes its place.
    CHECK_FALSE(first);
    area.show();
    // The wait lets the layout follow the new width before visibility is asked for.
    const auto isShown = [&](int width) {
        area.resize(width, area.height());
        QTest::qWait(1);
        return view->isVisible();
    };
    CHECK(isShown(800));
    CHECK(view->width() == 150);
    CHECK_FALSE(isShown(300));
    CHECK(isShown(800));
    // What counts is the room beside the text and not the width alone: at 800 the view is shown
    // beside a short line and hidden beside this one.
    area.SetLine1Text(std::string(300, 'W'));
    CHECK_FALSE(isShown(800));
    area.SetLine1Text("Short");
    CHECK(isShown(800));
    // Hidden on request, the view stays away even where there is room.
    area.ShowEmbeddedView(false);
    CHECK_FALSE(isShown(800));
}

TEST_CASE("icons: each has a picture, in the colour of the text around it")
{
    const QPalette palette = QApplication::palette();
    QApplication::setPalette(QPalette(QColor("#31363b"), QColor("#2a2e32")));
    // Relies on the values of IconKey running without gaps from 0 to Print.
    for (int key = 0; key <= static_cast<int>(IconKey::Print); ++key)
    {
        CAPTURE(key);
        // A new QImage has undefined contents and has to be filled. The format matters as well,
        // because images of different formats are unequal whatever they show.
        QImage blank(32, 32, QImage::Format_ARGB32_Premultiplied);
        blank.fill(Qt::transparent);
        CHECK(GetIcon(static_cast<IconKey>(key)).pixmap(32).toImage() != blank);
    }
    // Turned into an image while the dark palette is in force. The palette is restored before the
    // checks, so that later tests start from the usual one.
    const QImage onDark = GetIcon(IconKey::Locked).pixmap(32).toImage();
    QApplication::setPalette(palette);
    CHECK(onDark.pixelColor(16, 20).lightness() > 200);
    CHECK(GetIcon(IconKey::Locked).pixmap(32).toImage().pixelColor(16, 20).lightness() < 60);
}

#include "AreasTest.moc"
