#pragma once

#include "Platform/Com/Unknown.h"
#include "Platform/System/Thread.h"

#include <QCoreApplication>
#include <QEvent>
#include <QThread>
#include <QTimer>
#include <algorithm>
#include <atomic>

// While it lives, Qt's event loop runs what waits for this thread: calls into its apartment and posted closures. So a
// call of the core arrives whenever events do, also while a dialog is open. And while the thread waits and serves
// everything, its windows stay alive. It needs a `QApplication`.
class CQtEventLoop
{
public:
    CQtEventLoop() { m_queue->Join(m_loop); }
    ~CQtEventLoop() { m_queue->Leave(m_loop); }
    CQtEventLoop(const CQtEventLoop&) = delete;
    CQtEventLoop& operator=(const CQtEventLoop&) = delete;

private:
    // Throws away what the user does while the thread waits: it would act on what the wait is about, or later on what
    // the user has not seen. A dialog that opens meanwhile gets its input, and a window can be closed.
    class CInputFilter final : public QObject
    {
    public:
        CInputFilter() { QCoreApplication::instance()->installEventFilter(this); }

        bool eventFilter(QObject*, QEvent* event) override
        {
            return IsInput(*event) && QThread::currentThread()->loopLevel() == m_level;
        }

    private:
        static bool IsInput(const QEvent& event)
        {
            switch (event.type())
            {
            case QEvent::MouseButtonPress:
            case QEvent::MouseButtonRelease:
            case QEvent::MouseButtonDblClick:
            case QEvent::MouseMove:
            case QEvent::Wheel:
            case QEvent::KeyPress:
            case QEvent::KeyRelease:
            case QEvent::Shortcut:
            case QEvent::ShortcutOverride:
            case QEvent::ContextMenu:
            case QEvent::TabletPress:
            case QEvent::TabletMove:
            case QEvent::TabletRelease:
            case QEvent::TouchBegin:
            case QEvent::TouchUpdate:
            case QEvent::TouchEnd:
                return true;
            default:
                return false;
            }
        }

        const int m_level = QThread::currentThread()->loopLevel();
    };

    class CLoop final : public QObject, public System::Sleeper
    {
    public:
        void Wake() override
        {
            if (!m_isWoken.exchange(true))
                QCoreApplication::postEvent(this, new QEvent(QEvent::User));
        }
        void SleepUntil(Time deadline) override
        {
            const CInputFilter filter;
            QTimer alarm;
            alarm.setSingleShot(true);
            const auto left = std::chrono::ceil<System::Milliseconds>(deadline - std::chrono::steady_clock::now());
            alarm.start(std::clamp<System::Milliseconds>(left, std::chrono::seconds(0), std::chrono::hours(1)));
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        }
        bool event(QEvent* event) override
        {
            if (event->type() != QEvent::User)
                return QObject::event(event);
            m_isWoken = false;
            m_queue->RunWaiting();
            return true;
        }

    private:
        const Com::ModuleLock m_module;
        const std::shared_ptr<System::TaskQueue> m_queue = System::TaskQueue::OfThisThread();
        std::atomic<bool> m_isWoken = false;
    };

    const std::shared_ptr<System::TaskQueue> m_queue = System::TaskQueue::OfThisThread();
    // Who wakes it may be the last to let it go, on another thread.
    const std::shared_ptr<CLoop> m_loop{new CLoop, [](CLoop* loop) {
                                            if (loop->thread() == QThread::currentThread())
                                                delete loop;
                                            else
                                                loop->deleteLater();
                                        }};
};
