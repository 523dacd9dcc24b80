/*
 * Passes pages and answers between the thread that runs a method and the threads that answer or
 * cancel it. Show opens a page for one answer, SetResponse stores it, and WaitForAnswer calls
 * TakeAnswer until there is an answer, the time is over or a cancel throws. m_lock guards the
 * answer, the cancel flag and the stop source, and m_news wakes the waiter. Notifications go out
 * with m_lock free, because a listener may answer from within one.
 */
#include "DeviceModel/Methods/MethodSession.h"

#include "DeviceModel/Methods/MethodExceptions.h"
#include "Infrastructure/BaseException.h"
#include "Platform/System/Clock.h"

#include <algorithm>

using System::Milliseconds;

namespace
{
bool IsCancel(const Xml::Document& answer)
{
    const Xml::Node clicked = answer.Select("//@clicked");
    return clicked && clicked.Value() == "cancel";
}
}

void CMethodSession::Begin(const std::string& userInterface)
{
    const std::scoped_lock lock(m_lock);
    m_userInterface = userInterface;
    m_isCancelled = false;
    // A stop request cannot be withdrawn, so each run gets a new source. m_page goes on counting
    // from run to run, so that a late answer to an earlier run's page does not match.
    m_stop = {};
    m_hasAbortMethods = false;
    m_isAnswered = true;
    m_answer.reset();
    m_news.Clear();
}

void CMethodSession::End()
{
    if (!m_userInterface.empty())
        m_host.NotifyByFunctionId(m_userInterface, Fdt::Notification::MethodFinished, {});
    // The last answer can be a password.
    const std::scoped_lock lock(m_lock);
    m_isAnswered = true;
    m_answer.reset();
}

void CMethodSession::Cancel()
{
    const std::scoped_lock lock(m_lock);
    m_isCancelled = true;
    m_stop.request_stop();
    m_news.Set();
}

bool CMethodSession::IsCancelled() const
{
    const std::scoped_lock lock(m_lock);
    return m_isCancelled;
}

std::stop_token CMethodSession::GetStop() const
{
    const std::scoped_lock lock(m_lock);
    return m_stop.get_token();
}

void CMethodSession::SetResponse(const std::string& response)
{
    // The loader would quote a text that it cannot read, maybe with a password.
    const Xml::Document answer = Xml::Document::Parse(response);
    if (!answer)
        throw CBaseException("The answer to a method page cannot be read.");
    const Xml::Node page = answer.Select("/MethodPage/@page");

    const std::scoped_lock lock(m_lock);
    // Takes one answer for a page: a second one, or one that names page 3 while page 4 waits, is
    // dropped. An answer without a page number fits whichever page waits.
    if (m_isAnswered || (page && page.Value() != std::to_string(m_page)))
        return;
    m_isAnswered = true;
    m_answer = answer;
    // Stops work in progress but leaves m_isCancelled alone, so that later pages of this run can
    // still be shown.
    if (IsCancel(answer))
        m_stop.request_stop();
    m_news.Set();
}

void CMethodSession::Show(const Xml::Document& page)
{
    {
        const std::scoped_lock lock(m_lock);
        if (m_isCancelled)
            throw cancel_exception();
        ++m_page;
        m_isAnswered = false;
        m_answer.reset();
        m_news.Clear();
    }
    Refresh(page);
}

void CMethodSession::Refresh(const Xml::Document& page, Fdt::Notification notification)
{
    page.Root().SetAttribute("page", std::to_string(m_page));
    if (m_userInterface.empty())
        m_host.NotifyAll(Fdt::Notification::MethodPage, page.ToXml());
    else
        m_host.NotifyByFunctionId(m_userInterface, notification, page.ToXml());
}

std::optional<Xml::Document> CMethodSession::TakeAnswer()
{
    const std::scoped_lock lock(m_lock);
    if (m_isCancelled)
        throw cancel_exception();
    std::optional<Xml::Document> answer = std::exchange(m_answer, std::nullopt);
    if (!answer)
        return {};
    m_news.Clear();
    if (IsCancel(*answer))
        throw cancel_exception();
    return answer;
}

// In small sleeps, so that a steered clock passes over them.
std::optional<Xml::Document> CMethodSession::WaitForAnswer(Milliseconds timeout)
{
    constexpr Milliseconds slice(50);
    // With 120 ms it sleeps 50, 50 and 20, looks once more at -30 and gives up; a timeout of 0
    // still looks once.
    for (Milliseconds left = timeout;; left -= slice)
    {
        if (const auto answer = TakeAnswer())
            return answer;
        if (left <= Milliseconds(0))
            return {};
        System::Sleep(std::min(slice, left));
    }
}

Xml::Document CMethodSession::WaitForAnswer()
{
    for (;;)
    {
        if (const auto answer = TakeAnswer())
            return *answer;
        System::Wait(m_news);
    }
}

void CMethodSession::CheckCancelled()
{
    TakeAnswer();
}
