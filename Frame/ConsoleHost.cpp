/*
 * Writes the device model's messages to the standard error stream and redraws a progress line in
 * place; m_progress holds the text of that line while it is open, so that a message can end it
 * first.
 */
#include "Frame/ConsoleHost.h"

#include <fmt/format.h>
#include <iostream>
#include <unistd.h>

void CConsoleHost::SignalError(const std::string& message)
{
    EndProgressLine();
    std::cerr << message << '\n';
}

void CConsoleHost::SignalProgress(const std::string& title, int percent, bool show)
{
    // "Upload" and 40 give "Upload 40 %". The same text again writes nothing, so a percentage may
    // be reported repeatedly.
    const std::string progress = fmt::format("{} {} %", title, percent);
    if (!show)
        EndProgressLine();
    else if (progress != m_progress && isatty(STDERR_FILENO) != 0)
        std::cerr << '\r' << (m_progress = progress) << std::flush;
}

void CConsoleHost::ShowError(const std::string& title, const std::string& message)
{
    SignalError(title + ": " + message);
}

bool CConsoleHost::AskUser(const std::string& title, const std::string& question)
{
    SignalError(title + ": " + question);
    return false;
}

void CConsoleHost::NotifyAll(Notification notification, const std::string& text)
{
    if (notification == Notification::CommunicationStatus) // the device did not understand
        SignalError("Communication error: status " + text);
}

void CConsoleHost::EndProgressLine()
{
    if (!m_progress.empty())
        std::cerr << '\n';
    m_progress.clear();
}
