#include "Frame/Console.h"

#include "Platform/System/Files.h"

#include <atomic>
#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <fmt/format.h>
#include <iostream>
#include <poll.h>
#include <sys/stat.h>
#include <system_error>
#include <termios.h>
#include <unistd.h>
#include <utility>

namespace
{
// Without a destructor: a signal may come at the very end.
constinit std::atomic<int> stopRequests = 0;
constinit std::atomic<bool> alwaysFinishes = false;
// Readable from the first signal on, so that it can be waited for together with the user's input.
int stopSignal[2] = {-1, -1};

// Also by another name, such as that of the file into which the shell leads it.
bool IsStandardOutput(const std::string& file)
{
    struct stat named = {};
    struct stat output = {};
    return stat(file.c_str(), &named) == 0 && fstat(STDOUT_FILENO, &output) == 0 && named.st_dev == output.st_dev &&
           named.st_ino == output.st_ino;
}
}

void WriteResult(const std::string& file, std::string_view content)
{
    const bool isWritten = IsStandardOutput(file) ? !!std::cout.write(content.data(), std::ssize(content)).flush()
                                                  : System::WriteFile(file, content);
    if (!isWritten)
        throw std::system_error(errno, std::generic_category(), "cannot write " + file);
}

int CountStopRequests()
{
    return stopRequests;
}

void StopOnSignals()
{
    if (pipe2(stopSignal, O_CLOEXEC | O_NONBLOCK) != 0)
        throw std::system_error(errno, std::generic_category(), "cannot wait for signals");
    struct sigaction action = {};
    action.sa_handler = [](int signal) {
        const bool isFirst = stopRequests++ == 0;
        const int error = errno;
        (void)!write(stopSignal[1], "", 1);
        errno = error;
        if (isFirst || alwaysFinishes)
            return;
        std::signal(signal, SIG_DFL);
        std::raise(signal);
    };
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        sigaction(signal, &action, nullptr);
    // A reader that has gone makes writing fail, and nothing else.
    std::signal(SIGPIPE, SIG_IGN);
}

void AlwaysFinish()
{
    alwaysFinishes = true;
}

// Otherwise the next file or socket takes its number, and gets the messages. Here they fail.
void ReplaceClosedStreams()
{
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        if (fcntl(stream, F_GETFD) == -1)
            (void)open("/dev/null", stream == STDIN_FILENO ? O_WRONLY : O_RDONLY);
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
    std::optional<std::string> line = ReadLine();
    // Nobody's Enter ends the line of the prompt.
    if (!line || isatty(STDIN_FILENO) == 0)
        std::cerr << '\n';
    return line;
}

std::optional<std::string> CConsole::ReadLine()
{
    std::size_t end = 0;
    while ((end = m_input.find('\n')) == std::string::npos)
    {
        pollfd sources[] = {{stopSignal[0], POLLIN, 0}, {STDIN_FILENO, POLLIN, 0}};
        if (poll(sources, std::size(sources), -1) < 0)
            continue; // the signal has interrupted it
        if (sources[0].revents != 0)
            return {};
        char part[4096];
        const ssize_t size = read(STDIN_FILENO, part, sizeof part);
        if (size <= 0)
            return m_input.empty() ? std::nullopt : std::optional(std::exchange(m_input, {}));
        m_input.append(part, static_cast<std::size_t>(size));
    }
    std::string line = m_input.substr(0, end);
    m_input.erase(0, end + 1);
    return line;
}

std::optional<std::string> CConsole::AskSecret(std::string_view prompt)
{
    termios terminal{};
    if (tcgetattr(STDIN_FILENO, &terminal) != 0)
        return Ask(prompt);
    termios silent = terminal;
    silent.c_lflag &= ~static_cast<tcflag_t>(ECHO);
    silent.c_lflag |= ECHONL;
    tcsetattr(STDIN_FILENO, TCSAFLUSH, &silent);
    const std::optional<std::string> answer = Ask(prompt);
    tcsetattr(STDIN_FILENO, TCSANOW, &terminal);
    return answer;
}

// What was going on says nothing any more.
void CConsole::EndProgressLine()
{
    if (!m_progress.empty())
        std::cerr << "\r\x1b[K" << std::flush;
    m_progress.clear();
}
