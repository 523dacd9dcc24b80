/*
 * Shows a DTM's control in a Qt window and runs the event loop around it, until the window is
 * closed or a picture of it has been taken. ShowControl creates the application, opens the window
 * through CDeviceWindows and then goes one of two ways: AwaitPicture polls until the image no
 * longer changes, or exec runs while a timer turns stop requests into the closing of dialogs and
 * of the window. While CDeviceWindows lives, its callbacks in the device's site carry what the DTM
 * asks or reports to the windows. Callbacks that close, print or rename only queue their work, so
 * that it runs after the DTM's call has returned.
 */
#include "Frame/ControlWindow.h"

#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/DocumentationPage.h"
#include "Frame/Listener.h"
#include "Frame/LostDisplay.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/ClassRegistry.h"
#include "Platform/Qt/EventLoop.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QBuffer>
#include <QCloseEvent>
#include <QElapsedTimer>
#include <QFileDialog>
#include <QLoggingCategory>
#include <QMainWindow>
#include <QMessageBox>
#include <QScreen>
#include <QSessionManager>
#include <QStatusBar>
#include <QStyle>
#include <QTimer>
#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <map>
#include <stdexcept>

using Com::Bstr;
using Com::VARIANT_BOOL;

// The control embedded in a window, which closes when both user and control agree.
class CDeviceWindows::CWindow final : public QMainWindow
{
public:
    CWindow(const CDevice& device, ControlKind kind, const std::string& key) : m_kind(kind)
    {
        // The same function call names the control to create and later tells that control, in
        // Init, what to show. FindFunction throws when the DTM does not offer the function at the
        // moment.
        const Bstr functionCall(device.FindFunction(kind == ControlKind::Online
                                                        ? Fdt::ApplicationId::OnlineParameterize
                                                        : Fdt::ApplicationId::OfflineParameterize));
        Bstr progId;
        Com::Check(device.As<Fdt::IDtmActiveXInformation>()->GetActiveXProgId(functionCall.Get(), progId.Receive()));
        const std::optional<Com::ClassEntry> entry = Com::FindClass(progId.Text());
        if (!entry)
            throw std::runtime_error("there is no control \"" + progId.Text() + "\"");
        m_control = Com::Create<Fdt::IDtmActiveXControl>(entry->classId);
        void* window = nullptr;
        Com::Check(m_control.As<Fdt::IOleWindow>()->GetWindow(&window));
        // What the control gives as its window handle is taken as a QWidget in this process, and
        // the main window becomes its parent.
        setCentralWidget(static_cast<QWidget*>(window));
        // There from the begin, so that a message moves nothing.
        statusBar()->setSizeGripEnabled(false);
        const int titleBar = style()->pixelMetric(QStyle::PM_TitleBarHeight);
        // At least 900 x 600, but never more than the screen has room for: a hint of 700 x 800
        // becomes 900 x 800, and with 1280 x 720 available and a title bar of 30 it ends as 900 x
        // 690.
        resize(sizeHint().expandedTo({900, 600}).boundedTo(screen()->availableSize() - QSize(0, titleBar)));

        VARIANT_BOOL ok = Com::VARIANT_FALSE;
        Com::Check(m_control->Init(Bstr(key).Get(), functionCall.Get(), device.As<Fdt::IDtm>().Get(), &ok));
        if (ok != Com::VARIANT_TRUE)
            throw std::runtime_error("The control could not be opened.");
    }

    void ShowDeviceName(const std::string& name)
    {
        setWindowTitle(QString::fromStdString(name + " \u2013 ") +
                       (m_kind == ControlKind::Online ? "Device" : "Data set"));
    }

    // Below the control, until something newer comes or it is old.
    void Tell(const std::string& message)
    {
        constexpr int longEnough = 30000;
        // Line breaks and runs of blanks become single blanks, since the status bar has one line.
        // The time is in milliseconds.
        statusBar()->showMessage(QString::fromStdString(message).simplified(), longEnough);
    }

protected:
    void closeEvent(QCloseEvent* event) override
    {
        // The answer starts as no, so a call that fails without setting it keeps the window open.
        // An event that is not accepted makes close() return false, on which the logout and the
        // stop timer in ShowControl rely.
        VARIANT_BOOL ok = Com::VARIANT_FALSE;
        m_control->PrepareToRelease(&ok);
        event->setAccepted(ok == Com::VARIANT_TRUE);
    }

private:
    const ControlKind m_kind;
    Com::Ptr<Fdt::IDtmActiveXControl> m_control;
};

namespace
{
// Asks the question of an FDT user message in a dialog.
std::string AskInDialog(QWidget* parent, const std::string& deviceName, const std::string& userMessage)
{
    const Xml::Document document = Xml::Document::Parse(userMessage);
    const auto read = [&](std::string_view path) { return CXMLUtilities::GetNodeValue(document, path); };
    static const std::map<std::string, QMessageBox::StandardButtons> buttonSets{
        {"buttonsAbortRetryIgnore", QMessageBox::Abort | QMessageBox::Retry | QMessageBox::Ignore},
        {"buttonsOk", QMessageBox::Ok},
        {"buttonsOkCancel", QMessageBox::Ok | QMessageBox::Cancel},
        {"buttonsRetryCancel", QMessageBox::Retry | QMessageBox::Cancel},
        {"buttonsYesNo", QMessageBox::Yes | QMessageBox::No},
        {"buttonsYesNoCancel", QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel}};
    static const std::map<std::string, QMessageBox::StandardButton> buttons{
        {"buttonAbort", QMessageBox::Abort},   {"buttonRetry", QMessageBox::Retry},
        {"buttonIgnore", QMessageBox::Ignore}, {"buttonOk", QMessageBox::Ok},
        {"buttonCancel", QMessageBox::Cancel}, {"buttonYes", QMessageBox::Yes},
        {"buttonNo", QMessageBox::No}};
    static const std::map<std::string, QMessageBox::Icon> icons{{"messageExclamation", QMessageBox::Warning},
                                                                {"messageInformation", QMessageBox::Information},
                                                                {"messageQuestion", QMessageBox::Question},
                                                                {"messageStop", QMessageBox::Critical}};
    // A word that the table does not know, or an attribute that is not there, gives the fallback:
    // no icon, an OK button alone, or no default button of our choice.
    const auto find = [](const auto& table, const std::string& word, auto otherwise) {
        const auto found = table.find(word);
        return found == table.end() ? otherwise : found->second;
    };

    QMessageBox box(find(icons, read("//@messageType"), QMessageBox::NoIcon),
                    QString::fromStdString(deviceName + " \u2013 " + read("//@title")),
                    QString::fromStdString(read("//TextLine/@fdt:string")),
                    find(buttonSets, read("//@messageButtons"), QMessageBox::StandardButtons(QMessageBox::Ok)), parent);
    box.setDefaultButton(find(buttons, read("//@messageDefault"), QMessageBox::NoButton));
    const int pressed = box.exec();
    // Stays when the result is none of the known buttons, such as the 0 of a dialog that was
    // rejected.
    std::string answer = "nobutton";
    for (const auto& [word, button] : buttons)
        if (button == pressed)
            answer = word;
    return CreateFdtDocument("x-schema:FDTUserMessageSchema.xml")
        .AppendElement("FDTUserMessageResponse")
        .SetAttribute("resultMessage", answer)
        .Owner()
        .ToXmlWithDeclaration();
}

// What the window shows once the DTM has read what it wanted and nothing changes any more. Throws when something could
// not be read.
QImage AwaitPicture(QWidget& window, const CDtmSite& site, const std::function<bool()>& isReading)
{
    // Both times are in milliseconds. The picture counts as finished after 1.5 seconds in which
    // nothing was read and no pixel changed. After 60 seconds without work in the site the loop
    // ends even if the picture still changes, and the caller decides by its own flag whether it is
    // worth keeping.
    constexpr int quietTime = 1500;
    // Then values are being read again and again.
    constexpr int patience = 60000;
    QImage shown;
    QElapsedTimer sinceReading;
    QElapsedTimer quiet;
    sinceReading.start();
    quiet.start();
    while (quiet.elapsed() < quietTime && sinceReading.elapsed() < patience)
    {
        // An exception rather than the last image, so that a stopped run does not write a picture.
        if (IsStopRequested())
            throw std::runtime_error("Stopped.");
        if (site.GetErrorCount() != 0)
            throw std::runtime_error("There is no picture, since not all could be read.");
        QApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
        // On a busy machine the control has yet to handle much of what it was told.
        while (QAbstractEventDispatcher::instance()->processEvents(QEventLoop::AllEvents) && !IsStopRequested())
            ;
        // In the first round `shown` is still null and differs from this image, so the quiet time
        // starts anew after the first drawing.
        QImage now = window.grab().toImage();
        if (site.IsAtWork())
            sinceReading.restart();
        // isReading has to stay first: it takes the listener's news and asks for the use of the
        // line since the last call, so it must run in each round and not be skipped by the short
        // circuit.
        if (isReading() || site.IsAtWork() || now != shown)
            quiet.restart();
        shown = std::move(now);
    }
    return shown;
}

// Nothing but a text to read.
bool IsMessage(const QDialog& dialog)
{
    // With OK as its only button a box offers no choice, so dismissing it decides nothing for the
    // user.
    const auto* const box = qobject_cast<const QMessageBox*>(&dialog);
    return box && box->standardButtons() == QMessageBox::Ok;
}

void Dismiss(QDialog& dialog)
{
    // The text goes to the standard error stream, where it can still be read after the box has
    // gone. Other dialogs, such as the one for a file name, are rejected without a word.
    if (const auto* const box = qobject_cast<const QMessageBox*>(&dialog))
        std::cerr << box->text().toStdString() << std::endl;
    dialog.reject();
}

void WritePicture(const QImage& picture, const std::string& file)
{
    // The picture is encoded in memory first; when that fails, the file has not been touched.
    QByteArray content;
    QBuffer buffer(&content);
    if (!picture.save(&buffer, "PNG"))
        throw std::runtime_error("The picture could not be made.");
    WriteResult(file, {content.data(), std::size_t(content.size())});
}
}

CDeviceWindows::CDeviceWindows(CDevice& device) : m_device(device)
{
    // The callbacks hold `this`, and the device lives longer than the windows, so the destructor
    // has to take them back. The name is read when a question comes, not now.
    m_device.GetSite().SetAnswer(
        [this](const std::string& message) { return AskInDialog(GetParent(), m_name, message); });
    // The close callback answers whether there is a window with that key, not whether it will
    // close: the control may still refuse. A queued call is dropped when the window or object it
    // was queued for is destroyed before its turn.
    m_device.GetSite().SetWindows({.open = {},
                                   .close =
                                       [this](const std::string& key) {
                                           const auto window = m_windows.find(key);
                                           // Not within the control's own call.
                                           if (window != m_windows.end())
                                               QTimer::singleShot(0, window->second.get(), &QWidget::close);
                                           return window != m_windows.end();
                                       },
                                   .print =
                                       [this](const std::string& functionCall) {
                                           // The text is copied into the queued call, because the
                                           // reference is only good during the DTM's call.
                                           QTimer::singleShot(0, this, [this, functionCall] { Print(functionCall); });
                                       },
                                   .tell =
                                       [this](const std::string& message) {
                                           for (const auto& [key, window] : m_windows)
                                               window->Tell(message);
                                       },
                                   .rename =
                                       [this] {
                                           // ShowName asks the DTM for its parameters, which has
                                           // to wait until the DTM has finished reporting the
                                           // change.
                                           QTimer::singleShot(0, this, [this] {
                                               // It may be the last change of a device that goes.
                                               if (IsAnyOpen())
                                                   ShowName();
                                           });
                                       }});
}

CDeviceWindows::~CDeviceWindows()
{
    m_device.GetSite().SetAnswer({});
    m_device.GetSite().SetWindows({});
}

QWidget& CDeviceWindows::Open(ControlKind kind)
{
    const std::string key = kind == ControlKind::Online ? "online" : "offline";
    auto& window = m_windows[key];
    // The key goes to the control as well, and the close callback finds the window by it. Opening
    // the same kind again replaces the earlier window, which is destroyed once the new one has
    // been built.
    window = std::make_unique<CWindow>(m_device, kind, key);
    // Only now is the new window in the map, from which ShowName takes the windows to be titled.
    ShowName();
    window->show();
    return *window;
}

void CDeviceWindows::ShowName()
{
    // Kept for the titles of questions and the proposed file name, so that these need no further
    // call to the DTM.
    m_name = m_device.GetName();
    for (const auto& [key, window] : m_windows)
        window->ShowDeviceName(m_name);
}

QWidget* CDeviceWindows::GetParent() const
{
    // It would keep mouse and keyboard from the dialog.
    while (QWidget* const list = QApplication::activePopupWidget())
        list->close();
    QWidget* parent = nullptr;
    // The active window wins, otherwise the first visible one in the order of the keys, "offline"
    // before "online". With no visible window the parent is null and the dialog stands alone.
    for (const auto& [key, window] : m_windows)
        if (window->isVisible() && (!parent || window->isActiveWindow()))
            parent = window.get();
    return parent;
}

// As a page to read and print.
void CDeviceWindows::Print(const std::string& functionCall)
{
    QWidget* const parent = GetParent();
    // A slash in the name would be taken for a folder: "A/1" is proposed as "A-1.html".
    const QString proposal = QString::fromStdString(m_name).replace(u'/', u'-').replace(u'\\', u'-') + ".html";
    const QString file =
        QFileDialog::getSaveFileName(parent, "Save the device's documentation", proposal, "Web pages (*.html)");
    if (file.isEmpty())
        return;
    try
    {
        // The page is made completely before the file is written, so a DTM that fails here leaves
        // an existing file as it was.
        WriteResult(file.toStdString(), MakeDocumentationPage(m_device.GetDocumentation(functionCall)));
    }
    catch (const std::exception& error)
    {
        // The window may have been closed while the values were read, and no dialog opens any more.
        m_device.GetSite().ReportError(error.what());
        QMessageBox::warning(parent, {}, error.what());
    }
}

bool CDeviceWindows::IsAnyOpen() const
{
    // A closed window stays in the map and is only hidden, so the size of the map tells nothing
    // about what is open. That also keeps the parent of a dialog valid when its window is closed
    // meanwhile.
    return std::ranges::any_of(m_windows, [](const auto& window) { return window.second->isVisible(); });
}

void CDeviceWindows::CloseAll()
{
    // A control may refuse, and then its window stays open; IsAnyOpen tells afterwards.
    for (const auto& [key, window] : m_windows)
        window->close();
}

bool ShowControl(CDevice& device, ControlKind kind, const std::optional<std::string>& picture,
                 const std::function<bool()>& isLineInUse, const std::function<void()>& onLostDisplay)
{
    if (picture)
    {
        // The 0 keeps a platform that the user has set. This has to happen before the QApplication
        // is created, which reads the variable.
        setenv("QT_QPA_PLATFORM", "offscreen", 0);
        // A platform without a screen complains of what it lacks.
        QLoggingCategory::setFilterRules("default.warning=false");
    }
    else if (!getenv("DISPLAY") && !getenv("WAYLAND_DISPLAY") && !getenv("QT_QPA_PLATFORM"))
        throw std::runtime_error("there is no display to open a window on; --picture FILE needs none");
    // QApplication keeps references to the count and the arguments, which must stay valid as long
    // as it lives.
    static int count = 1;
    static char name[] = "frame";
    static char* arguments[] = {name, nullptr};
    QApplication application(count, arguments);

    // The order of these objects matters: they are destroyed in reverse, so the windows let go of
    // their controls while the event loop's service and the application still exist.
    const CQtEventLoop calls;

    CDeviceWindows windows(device);
    QWidget& window = windows.Open(kind);
    CListener listener(device, Fdt::onlineUserInterface);
    // An offline control has nothing to wait for from the device. An online one counts as read
    // once a finished consistency check reports "success", and a later notification does not take
    // that back.
    bool isRead = kind == ControlKind::Offline;
    const auto hear = [&] {
        while (listener.HasNews())
        {
            const CListener::News news = listener.Take();
            isRead = isRead || (news.notification == Fdt::Notification::ConsistencyFinished && news.text == "success");
        }
    };
    if (picture)
    {
        // CDeviceWindows has just set a dialog as the answer; for a picture nobody is there to
        // press a button, and the dialog would block the loop.
        device.GetSite().SetAnswer({});
        const auto isReading = [&] {
            // Takes the news first, so that isRead is up to date in the result.
            hear();
            return isLineInUse() || !isRead;
        };
        const QImage shown = AwaitPicture(window, device.GetSite(), isReading);
        // The picture was taken before, so closing the window does not change it. When not all was
        // read, no file is written and the caller gets false.
        window.close();
        if (isRead)
            WritePicture(shown, *picture);
        return isRead;
    }
    const CLostDisplay lostDisplay([&] {
        const System::AtEnd noEvents = System::TaskQueue::OfThisThread()->KeepLoopsStill();
        // From here on no dialog can be shown and no window reached, so the site must not call
        // them any more, not even while onLostDisplay is running.
        device.GetSite().SetAnswer({});
        device.GetSite().SetWindows({});
        std::cerr << "The display has gone. What was not yet applied in its windows is lost." << std::endl;
        // Who has asked may wait for the answer forever.
        if (const auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget()))
            std::cerr << "Not answered: " << box->text().toStdString() << std::endl;
        onLostDisplay();
    });
    // Who logs out is asked as when he closes the window, and may stay. What is already open he has to answer first.
    QObject::connect(&application, &QGuiApplication::commitDataRequest, &window, [&](QSessionManager& session) {
        // Without permission to interact, the control could not ask the user anything, so the
        // logout goes on without closing the window here.
        if (!session.allowsInteraction())
            return;
        // close() returns false when the control or the user refuses, and that stops the logout.
        if (QApplication::activeModalWidget() || !window.close())
            session.cancel();
        session.release();
    });
    // Requests to stop are only counted elsewhere, so the window looks at the count ten times a
    // second. The timer also fires in the event loop of a modal dialog, which is how an open
    // question gets dismissed.
    QTimer stop;
    int stops = 0; // that the window has heard of
    bool isClosing = false;
    QObject::connect(&stop, &QTimer::timeout, [&] {
        hear();
        // With a dialog open, `stops` stays as it is, so one request works through several rounds:
        // count 1 against 0 dismisses the dialog, 100 ms later the next one, and once none is left
        // the window is closed and `stops` becomes 1.
        const bool isAsked = CountStopRequests() != stops;
        if (auto* const dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
        {
            // Who asks for the end does not answer what is open, nor a message that comes with it.
            if (isAsked || (isClosing && IsMessage(*dialog)))
                Dismiss(*dialog);
        }
        else if (isAsked)
        {
            // If the window refuses to close, isClosing becomes false again, and the next request
            // makes a new attempt. If it closes, isClosing stays true and messages that still come
            // are dismissed.
            stops = CountStopRequests();
            isClosing = true;
            // The control may ask the user first, who may say no. Meanwhile the timer has to go on.
            QTimer::singleShot(0, &window, [&] { isClosing = window.close(); });
        }
    });
    stop.start(100);
    // Returns when the last window has been closed.
    QApplication::exec();
    // For news that came after the timer's last round.
    hear();
    return isRead;
}
