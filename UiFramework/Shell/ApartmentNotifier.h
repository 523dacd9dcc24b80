#pragma once

#include "Platform/System/Thread.h"

#include <QSocketNotifier>
#include <unistd.h>

// Lets Qt's event loop run what waits for this thread: calls into its apartment and posted closures. So a call of the
// core arrives whenever events do, also while a dialog is open.
class CApartmentNotifier
{
public:
    CApartmentNotifier()
    {
        QObject::connect(&m_notifier, &QSocketNotifier::activated, [queue = m_queue] { queue->RunWaiting(); });
    }
    ~CApartmentNotifier()
    {
        m_notifier.setEnabled(false);
        close(m_descriptor);
    }
    CApartmentNotifier(const CApartmentNotifier&) = delete;
    CApartmentNotifier& operator=(const CApartmentNotifier&) = delete;

private:
    std::shared_ptr<System::TaskQueue> m_queue = System::TaskQueue::OfThisThread();
    // Qt watches a descriptor once only, and every control has a notifier.
    int m_descriptor = dup(m_queue->Descriptor());
    QSocketNotifier m_notifier{m_descriptor, QSocketNotifier::Read};
};
