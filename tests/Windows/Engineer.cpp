/*
 * Plays the user of the real windows: finds widgets by what they show, sends them mouse and key
 * events, and waits in the event loop until the expected state is there. PlantDevice supplies the
 * device and a transmitter in a process of its own, which signals can halt and resume. Answers and
 * Beats run on timers, so they also work while a modal dialog or a wait keeps the test itself from
 * going on.
 */
#include "tests/Windows/Engineer.h"

#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/ParentChannel.h"

#include <QApplication>
#include <QComboBox>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QMessageBox>
#include <QPushButton>
#include <QScrollArea>
#include <QTest>
#include <QTreeWidget>
#include <algorithm>
#include <csignal>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

PlantDevice::PlantDevice(const std::string& systemTag, const std::string& deviceType)
    : console(std::make_unique<CConsole>()), m_model(deviceType == "KV90" ? "4927" : "3719"),
      m_processFile(std::filesystem::temp_directory_path() /
                    ("transmitter-" + systemTag + "-" + std::to_string(getpid())))
{
    // A local static is initialized once, so the servers are registered with the first device and
    // not again for later ones.
    static const bool isRegistered = (RegisterServers(), true);
    REQUIRE(isRegistered);
    device = std::make_unique<CDevice>(*console, systemTag, deviceType);
    windows = std::make_unique<CDeviceWindows>(*device);
}

PlantDevice::~PlantDevice()
{
    // Windows go before the device that they show. Channel and console are members declared
    // earlier than these two and are destroyed after this body.
    windows.reset();
    device.reset();
    // Without Connect there is no such file, and remove then just returns false.
    std::filesystem::remove(m_processFile);
}

void PlantDevice::Connect(const std::vector<std::string>& options)
{
    // The shell names the process that it becomes.
    std::vector<std::string> program{
        "/bin/sh", "-c", "echo $$ >\"$0\"; exec \"$@\"", m_processFile, BINARY_DIR "/transmitter", "--model", m_model};
    // The test's options follow the model given above, so that a second --model can stand in for
    // it and connect a device of the wrong type.
    program.insert(program.end(), options.begin(), options.end());
    channel = std::make_unique<CParentChannel>(program, std::chrono::milliseconds(500));
    device->SetCommunication(channel->GetCommunication());
}

void PlantDevice::Signal(int signal) const
{
    pid_t process = 0;
    // The shell writes its number some time after the start, so it has to be waited for. The test
    // for more than 0 matters: kill with 0 would hit the test's own process group.
    REQUIRE(QTest::qWaitFor([&] { return std::ifstream(m_processFile) >> process && process > 0; }));
    REQUIRE(kill(process, signal) == 0);
}

void PlantDevice::PullLine() const
{
    // A halted process still exists, so the line falls silent instead of being closed.
    Signal(SIGSTOP);
}

void PlantDevice::PutLineBack() const
{
    Signal(SIGCONT);
}

void Engineer::Await(const std::string& what, const std::function<bool()>& condition, Milliseconds limit)
{
    // Events are handled between the tries, so the condition is called many times and must not
    // rely on widgets found in an earlier try.
    const bool hasCome = QTest::qWaitFor(condition, static_cast<int>(limit.count()));
    if (!hasCome)
        Picture("missing");
    INFO("waiting for: " << what);
    REQUIRE(hasCome);
}

// As a desktop does it when somebody clicks.
void Engineer::Activate()
{
    m_window.activateWindow();
    REQUIRE(QTest::qWaitForWindowActive(&m_window));
}

void Engineer::Watch(Milliseconds time)
{
    QTest::qWait(static_cast<int>(time.count()));
}

void Engineer::OpenView(const std::string& path)
{
    auto* const tree = m_window.findChild<QTreeWidget*>();
    QTreeWidgetItem* found = nullptr;
    Await(path, [&] {
        for (QTreeWidgetItemIterator item(tree); *item; ++item)
        {
            QString whole = (*item)->text(0);
            for (const QTreeWidgetItem* parent = (*item)->parent(); parent; parent = parent->parent())
                whole = parent->text(0) + '/' + whole;
            // The slash in front of both keeps to whole names: "Sensor 1" fits "/Setup/Sensor 1"
            // but wouldn't fit "/Setup/Other Sensor 1". If several entries fit, the last one in
            // the tree is taken.
            if (('/' + whole).endsWith('/' + QString::fromStdString(path)))
                found = *item;
        }
        return found && tree->isEnabled();
    });
    // Opens closed parents and brings the entry into sight; before that its rectangle would be no
    // place to click.
    tree->scrollToItem(found);
    QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, tree->visualItemRect(found).center());
}

namespace
{
QWidget* FindField(const QWidget& window, const std::string& label)
{
    // Fields of hidden views may have the same label, so only visible ones count.
    for (QWidget* const widget : window.findChildren<QWidget*>())
        if (widget->isVisible() && widget->accessibleName() == QString::fromStdString(label))
            return widget;
    return nullptr;
}

void Click(QWidget& widget)
{
    // From the inside out through all scroll areas around it, since a widget may lie in nested
    // ones.
    for (QWidget* parent = widget.parentWidget(); parent; parent = parent->parentWidget())
        if (auto* const area = qobject_cast<QScrollArea*>(parent))
            area->ensureWidgetVisible(&widget);
    QTest::mouseClick(&widget, Qt::LeftButton);
}
}

bool Engineer::Sees(const std::string& label)
{
    return FindField(m_window, label);
}

QWidget& Engineer::Find(const std::string& label)
{
    Await(label, [&] { return Sees(label); });
    // Looked up again after the wait. The reference holds until the view is rebuilt, so callers
    // use it at once.
    return *FindField(m_window, label);
}

std::string Engineer::Read(const std::string& label)
{
    const QWidget& field = Find(label);
    if (const auto* const line = qobject_cast<const QLineEdit*>(&field))
        return line->text().toStdString();
    if (const auto* const list = qobject_cast<const QComboBox*>(&field))
        return list->currentText().toStdString();
    // The field may be a label itself or a frame around one.
    const auto* const self = qobject_cast<const QLabel*>(&field);
    if (const auto* const text = self ? self : field.findChild<QLabel*>())
        return text->text().toStdString();
    FAIL("nothing to read in " << std::string(field.metaObject()->className()));
    return {};
}

std::string Engineer::ReadState(const std::string& label)
{
    return Find(label).accessibleDescription().toStdString();
}

void Engineer::AwaitValue(const std::string& label, const std::string& value)
{
    // Sees comes first because Read and ReadState would otherwise start a wait of their own inside
    // this one and end the test. The state must be empty, so that an outdated value with the right
    // text doesn't count.
    Await(label + ": " + value, [&] { return Sees(label) && Read(label) == value && ReadState(label).empty(); });
}

// From the last wait on nothing else happens in the window: what the core tells may replace the whole view.

void Engineer::Enter(const std::string& label, const std::string& text)
{
    Activate();
    QLineEdit* field = nullptr;
    Await(label + " to be entered", [&] {
        field = qobject_cast<QLineEdit*>(FindField(m_window, label));
        return field && field->isEnabled() && !field->isReadOnly();
    });
    Click(*field);
    // Selects the old text, which the first typed character then replaces. Tab takes the focus
    // away, as a user does who has finished the field.
    QTest::keyClick(field, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClicks(field, QString::fromStdString(text));
    QTest::keyClick(field, Qt::Key_Tab);
}

void Engineer::Choose(const std::string& label, const std::string& choice)
{
    Activate();
    QComboBox* list = nullptr;
    Await(label + " with the choice " + choice, [&] {
        list = qobject_cast<QComboBox*>(FindField(m_window, label));
        return list && list->isEnabled() && list->findText(QString::fromStdString(choice)) >= 0;
    });
    Click(*list);
    // Chosen in the open list and confirmed with Return, as by hand. Setting the index on the box
    // itself wouldn't send the signal for a choice made by the user.
    QAbstractItemView* const items = list->view();
    REQUIRE(items->isVisible());
    items->setCurrentIndex(items->model()->index(list->findText(QString::fromStdString(choice)), 0));
    QTest::keyClick(items, Qt::Key_Return);
}

QAbstractButton* Engineer::FindButton(const std::string& text) const
{
    // The tool tip counts as well, so that buttons with a picture instead of a text can be found.
    for (auto* const button : m_window.findChildren<QAbstractButton*>())
        if (button->isVisible() &&
            (button->text() == QString::fromStdString(text) || button->toolTip() == QString::fromStdString(text)))
            return button;
    return nullptr;
}

bool Engineer::CanPress(const std::string& text)
{
    const QAbstractButton* const button = FindButton(text);
    return button && button->isEnabled();
}

void Engineer::Press(const std::string& text)
{
    Activate();
    Await("the button " + text, [&] { return CanPress(text); });
    Click(*FindButton(text));
}

std::string Engineer::ReadPage()
{
    std::string texts;
    for (const auto* const label : m_window.findChildren<QLabel*>())
        if (label->isVisible() && !label->text().isEmpty())
            texts += label->text().toStdString() + '\n';
    return texts;
}

void Engineer::Picture(const std::string& name) const
{
    const std::filesystem::path folder = std::filesystem::path(BINARY_DIR).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    m_window.grab().save(QString::fromStdString(folder / (name + ".png")));
}

Answers::Answers(std::vector<std::string> buttons) : m_buttons(std::move(buttons))
{
    // A modal dialog runs an event loop of its own, in which this timer goes on firing. That is
    // how a question is answered while the click that raised it hasn't returned yet.
    QObject::connect(&m_timer, &QTimer::timeout, [this] { Look(); });
    m_timer.start(20);
}

bool Answers::HasBeenAsked(const std::string& text) const
{
    return std::ranges::any_of(questions,
                               [&](const std::string& question) { return question.find(text) != text.npos; });
}

void Answers::Look()
{
    // Without a dialog this is null, both casts give null, and nothing happens until the next
    // tick.
    QWidget* const dialog = QApplication::activeModalWidget();
    if (const auto* const box = qobject_cast<QMessageBox*>(dialog))
        Press(*box);
    else if (auto* const save = qobject_cast<QFileDialog*>(dialog))
    {
        save->findChild<QLineEdit*>()->setText(QString::fromStdString(file));
        QTest::keyClick(save->findChild<QLineEdit*>(), Qt::Key_Return);
    }
}

void Answers::Press(const QMessageBox& box)
{
    // The number of questions so far picks the answer. With {"Cancel", "No"} the first question
    // gets Cancel, the second No, and from the third on the name is empty and the first button is
    // taken.
    const std::string wanted = questions.size() < m_buttons.size() ? m_buttons[questions.size()] : std::string();
    // Noted before the click, because the click may lead straight to the next question, which must
    // find the count already raised.
    questions.push_back(box.text().toStdString());
    for (QAbstractButton* const button : box.buttons())
        if (wanted.empty() || button->text().remove('&') == QString::fromStdString(wanted))
            return QTest::mouseClick(button, Qt::LeftButton);
    FAIL("no button " << wanted << " below: " << questions.back());
}

Beats::Beats()
{
    // Ticks come only while the event loop runs: a second of free running gives up to 200, a
    // blocked window hardly any.
    QObject::connect(&m_timer, &QTimer::timeout, [this] { ++m_count; });
    m_timer.start(5);
}
