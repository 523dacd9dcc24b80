#pragma once

#include "DeviceModel/Context/IDeviceModelHost.h"
#include "Platform/System/Wait.h"
#include "Platform/Xml/Xml.h"

#include <atomic>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>

// What other threads have to do with the running method and its abort methods: they get its pages, answer them, and can
// cancel it. One object serves all runs of a device model, one after the other.
class CMethodSession
{
public:
    explicit CMethodSession(IDeviceModelHost& host) : m_host(host) {}

    // The user interface gets the pages; without one, every user interface does. Nothing of an earlier run is left.
    void Begin(const std::string& userInterface);
    void End();

    // From any thread. From then on no page of this run waits for anybody.
    void Cancel();
    bool IsCancelled() const;
    // Stopped by a cancel, and by the user who chooses Cancel on a page.
    std::stop_token GetStop() const;
    // From any thread, also from within the notification that brought the page. An answer to another page than the one
    // that waits is ignored; one that is no XML throws, and the page keeps waiting.
    void SetResponse(const std::string& response);

    // Throws cancel_exception after a cancel.
    void Show(const Xml::Document& page);
    // The same page with new content.
    void Refresh(const Xml::Document& page, Fdt::Notification notification = Fdt::Notification::MethodPage);
    // Nothing when the time is over first. Throws cancel_exception when the answer is Cancel, and after a cancel.
    std::optional<Xml::Document> WaitForAnswer(System::Milliseconds timeout);
    Xml::Document WaitForAnswer();
    // Throws cancel_exception when the user has cancelled a page that no longer waited.
    void CheckCancelled();

    // Whether the method has work to do after a cancel.
    void SetHasAbortMethods(bool has) { m_hasAbortMethods = has; }
    bool HasAbortMethods() const { return m_hasAbortMethods; }

private:
    std::optional<Xml::Document> TakeAnswer();

    IDeviceModelHost& m_host;
    std::string m_userInterface;
    std::atomic<bool> m_hasAbortMethods = false;

    mutable std::mutex m_lock;
    System::Event m_news; // an answer or a cancel
    bool m_isCancelled = false;
    std::stop_source m_stop;
    std::uint32_t m_page = 0;
    bool m_isAnswered = true;
    std::optional<Xml::Document> m_answer;
};
