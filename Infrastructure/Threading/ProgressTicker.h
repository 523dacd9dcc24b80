#pragma once

#include "Platform/System/Clock.h"
#include "Platform/System/Thread.h"

#include <cstdint>
#include <functional>
#include <string>

// Keeps the frame's progress display moving during work of unknown length, from a thread of its own.
class CProgressTicker
{
public:
    // Title, percent, and whether the display is to be shown.
    using Report = std::function<void(const std::string&, std::uint16_t, bool)>;

    explicit CProgressTicker(Report report) : m_report(std::move(report)) {}
    ~CProgressTicker() { StopProgress(); }
    CProgressTicker(const CProgressTicker&) = delete;
    CProgressTicker& operator=(const CProgressTicker&) = delete;

    // Adds a step at each interval and begins anew after 100 percent. False while a run is in progress, and when no
    // thread is left.
    bool RunProgress(System::Milliseconds interval, int step, const std::string& title);
    // Shows the elapsed share of a known duration, and then calls `finished` unless it was stopped before.
    bool RunProgress(System::Milliseconds interval, System::Milliseconds duration, const std::string& title,
                     const std::function<void()>& finished = nullptr);
    // Returns after the last report, which closes the display.
    void StopProgress();

private:
    bool Run(const std::string& title, std::function<void()> body);
    // False when the run is to end.
    bool Sleep(System::Milliseconds duration);

    Report m_report;
    System::Event m_stop;
    System::Thread m_thread;
};
