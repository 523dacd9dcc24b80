#include "Infrastructure/Threading/ProgressTicker.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Threading/ThreadRunner.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

bool CProgressTicker::RunProgress(System::Milliseconds interval, int step, const std::string& title)
{
    if (step < 1 || step > 100)
        throw CBaseException(ErrorCode::InvalidArgument, fmt::format("dwPercentStep={}", step));
    return Run(title, [=, this] {
        for (int percent = 0; Sleep(interval);)
        {
            percent = std::min(percent % 100 + step, 100);
            m_report(title, static_cast<std::uint16_t>(percent), true);
        }
    });
}

bool CProgressTicker::RunProgress(System::Milliseconds interval, System::Milliseconds duration,
                                  const std::string& title, const std::function<void()>& finished)
{
    return Run(title, [=, this] {
        const std::uint32_t start = System::TickCount();
        System::Milliseconds elapsed{0};
        while (Sleep(std::min(interval, duration - elapsed)))
        {
            elapsed = System::Milliseconds(System::TickCount() - start);
            if (elapsed >= duration)
            {
                if (finished)
                    finished();
                return;
            }
            const double percent = 100.0 * static_cast<double>(elapsed.count()) / static_cast<double>(duration.count());
            m_report(title, static_cast<std::uint16_t>(std::lround(percent)), true);
        }
    });
}

bool CProgressTicker::Run(const std::string& title, std::function<void()> body)
{
    if (!m_thread.Join(System::Milliseconds(0)))
        return false;
    m_stop.Clear();
    try
    {
        m_thread = RunThread([this, title, body = std::move(body)] {
            m_report(title, 0, true);
            body();
            m_report(title, 100, false);
        });
        return true;
    }
    catch (const CBaseException&)
    {
        LogCurrentException(); // the work itself can go on
        return false;
    }
}

void CProgressTicker::StopProgress()
{
    m_stop.Set();
    // A report may be waiting for this very thread.
    m_thread.Join(System::forever, System::Serve::Everything);
}

bool CProgressTicker::Sleep(System::Milliseconds duration)
{
    return !System::Wait(m_stop, duration);
}
