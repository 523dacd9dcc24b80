/*
 * Checks that a thread can wait for an event while its Qt windows go on working. The tests queue
 * timers or tasks first and then block in System::Wait or in a dialog, so the queued work can run
 * only if the wait or the dialog serves it. Each test creates its own CQtEventLoop before it
 * waits.
 */
#include "Platform/Qt/EventLoop.h"

#include <QDialog>
#include <QPushButton>
#include <QTest>
#include <doctest/doctest.h>

using namespace std::chrono_literals;

namespace
{
// As the window system tells of it.
void Click(const QWidget& widget)
{
    // Clicking the native window and not the widget sends the event through Qt's own delivery. The
    // window must have been shown, as it has no handle before that.
    QTest::mouseClick(widget.window()->windowHandle(), Qt::LeftButton, {}, widget.mapTo(widget.window(), QPoint(5, 5)));
}
}

TEST_CASE("while their thread waits, windows live on, and clicks are lost but for those on a dialog that opens then")
{
    const CQtEventLoop loop;
    QPushButton button;
    int clicks = 0;
    QObject::connect(&button, &QPushButton::clicked, [&] { ++clicks; });
    button.show();

    bool isAnswered = false;
    System::Event done;
    QTimer::singleShot(0, &button, [&] {
        Click(button);
        QDialog dialog;
        QPushButton ok(&dialog);
        QObject::connect(&ok, &QPushButton::clicked, &dialog, &QDialog::accept);
        // Queued ahead of exec, which blocks; the click then comes from within the dialog's own
        // loop.
        QTimer::singleShot(0, &ok, [&] { Click(ok); });
        // Ends the dialog as rejected if the click is lost, so that the test fails and does not
        // hang.
        QTimer::singleShot(5s, &dialog, &QDialog::reject);
        isAnswered = dialog.exec() == QDialog::Accepted;
        const System::Thread worker([&] { done.Set(); });
        CHECK(worker.Join());
    });
    CHECK(System::Wait(done, 10s, System::Serve::Everything));
    CHECK(isAnswered);
    // Gives a click that was merely held back the chance to arrive, so that zero really means
    // lost.
    QCoreApplication::processEvents();
    CHECK(clicks == 0);
    Click(button);
    CHECK(clicks == 1);
}

TEST_CASE("a window can be closed while its thread waits")
{
    const CQtEventLoop loop;
    QWidget window;
    window.show();
    QCoreApplication::processEvents();
    QTimer::singleShot(0, &window, &QWidget::close);
    System::Event never;
    System::Wait(never, 50ms, System::Serve::Everything);
    CHECK_FALSE(window.isVisible());
}

TEST_CASE("a dialog lets in what waits behind the task that opened it")
{
    const CQtEventLoop loop;
    const auto queue = System::TaskQueue::OfThisThread();
    QDialog dialog;
    QTimer::singleShot(5s, &dialog, &QDialog::reject);
    int result = QDialog::Rejected;
    queue->Post([&] { result = dialog.exec(); });
    // Runs while the first task is still inside exec, and is what ends it.
    queue->Post([&] { dialog.accept(); });
    QCoreApplication::processEvents();
    CHECK(result == QDialog::Accepted);
}

TEST_CASE("a wait in the event loop ends in time, and outlives the loop")
{
    auto loop = std::make_unique<CQtEventLoop>();
    System::Event never;
    CHECK_FALSE(System::Wait(never, 5ms, System::Serve::Everything));
    // Destroys the loop from within the wait that follows, which must still time out properly.
    System::TaskQueue::OfThisThread()->Post([&] { loop.reset(); });
    CHECK_FALSE(System::Wait(never, 5ms, System::Serve::Everything));
}

TEST_CASE("the end of a control's window may wait, and no window hears of an event meanwhile")
{
    const CQtEventLoop loop;
    System::Event never;
    bool hasRun = false;
    QTimer::singleShot(0, [&] { hasRun = true; });
    {
        const System::AtEnd noEvents = System::TaskQueue::OfThisThread()->KeepLoopsStill();
        CHECK_FALSE(System::Wait(never, 5ms, System::Serve::Everything));
        CHECK_FALSE(hasRun);
    }
    // The timer fires only now that the guard is gone: its event was held back, not dropped.
    CHECK_FALSE(System::Wait(never, 5ms, System::Serve::Everything));
    CHECK(hasRun);
}
