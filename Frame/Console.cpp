#include "Frame/Console.h"

#include <atomic>
#include <csignal>
#include <fmt/format.h>
#include <iostream>
#include <unistd.h>

namespace
{
// Without a destructor: a signal may come at the very end.
constinit std::atomic<bool> stopRequested = false;
}

bool IsStopRequested()
{
    return stopRequested;
}

void StopOnSignals()
{
    struct sigaction action = {};
    action.sa_handler = [](int) { stopRequested = true; };
    action.sa_flags = SA_RESETHAND;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        sigaction(signal, &action, nullptr);
}

void CConsole::Say(std::string_view message)
{
    EndProgressLine();
    std::cerr << message << '\n';
}

void CConsole::ShowProgress(const std::string& title, int percent, bool show)
{
    const std::string progress = fmt::format("{} {} %", title, percent);
    if (!show)
        EndProgressLine();
    else if (progress != m_progress && isatty(STDERR_FILENO) != 0)
        std::cerr << '\r' << (m_progress = progress) << "\x1b[K" << std::flush;
}

std::optional<std::string> CConsole::Ask(std::string_view prompt)
{
    EndProgressLine();
    std::cerr << prompt << std::flush;
    std::string line;
    return std::getline(std::cin, line) ? std::optional(line) : std::nullopt;
}

void CConsole::EndProgressLine()
{
    if (!m_progress.empty())
        std::cerr << '\n';
    m_progress.clear();
}
