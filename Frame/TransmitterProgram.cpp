/*
 * Runs a child program whose standard input and output are both one end of a socket pair, and
 * trades lines of text with it over the other end. The line object owns the sockets and a wake-up
 * counter, and a waiting thread sleeps on it until bytes arrive, someone wakes it or the deadline
 * passes. Received bytes gather in a buffer from which whole lines are cut, and the program's end
 * shows as the end of the stream. Destruction shuts the socket first, then stops the whole process
 * group and collects the child.
 */
#include "Frame/TransmitterProgram.h"

#include "Platform/System/Clock.h"

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <filesystem>
#include <fmt/format.h>
#include <limits>
#include <poll.h>
#include <spawn.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace
{
// Owns one file descriptor, with -1 for none. A copy would close the same number twice, so there
// is none.
struct Descriptor
{
    Descriptor() = default;
    ~Descriptor()
    {
        if (value >= 0)
            close(value);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    int value = -1;
};

// As the operating system takes a command.
std::vector<char*> GetArguments(const std::vector<std::string>& command)
{
    std::vector<char*> arguments;
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    // The exec functions find the end of the list by this null. The other pointers lead into the
    // command's own strings, which must outlive the call.
    arguments.push_back(nullptr);
    return arguments;
}

[[noreturn]] void ThrowCannotStart(int error, const std::string& program)
{
    // ENOENT for a file that does exist means that the interpreter named in a script's first line
    // is missing.
    const bool isThere = error == ENOENT && std::filesystem::exists(program);
    throw std::system_error(
        error, std::generic_category(),
        fmt::format("cannot start '{}'{}", program, isThere ? ": the program in its first line" : ""));
}

// A shell finds no program in the current folder, which is where users write theirs.
std::string Locate(const std::string& program)
{
    const bool isHere = program.find('/') == std::string::npos && std::filesystem::is_regular_file(program);
    return isHere ? "./" + program : program;
}
}

// The thread that waits for the program sleeps at its line.
class CTransmitterProgram::CLine final : public System::Sleeper
{
public:
    CLine()
    {
        // One socket in place of two pipes: writing to an ended program raises no signal.
        int sockets[2];
        if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, sockets) != 0)
            throw std::system_error(errno, std::generic_category(), "socketpair");
        own.value = sockets[0];
        programs.value = sockets[1];
        // Non-blocking, so that emptying the counter after a sleep without a wake returns at once.
        m_wake.value = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
        if (m_wake.value < 0)
            throw std::system_error(errno, std::generic_category(), "eventfd");
    }

    void Wake() override { eventfd_write(m_wake.value, 1); }
    void SleepUntil(Time deadline) override
    {
        // Rounded up: 0.3 ms left becomes 1 ms, where 0 would make the caller spin until the
        // deadline. A deadline in the past is clamped to 0, since poll takes a negative time as
        // forever.
        const auto left = std::chrono::ceil<System::Milliseconds>(deadline - std::chrono::steady_clock::now()).count();
        constexpr std::int64_t longest = std::numeric_limits<int>::max();
        pollfd news[]{{own.value, POLLIN, 0}, {m_wake.value, POLLIN, 0}};
        poll(news, std::size(news), static_cast<int>(std::clamp<std::int64_t>(left, 0, longest)));
        // Reading sets the counter back to zero, so several wakes count as one. A wake that comes
        // before the sleep is kept in the counter and ends the next poll at once.
        eventfd_t count = 0;
        eventfd_read(m_wake.value, &count);
    }

    Descriptor own;
    Descriptor programs;

private:
    Descriptor m_wake;
};

CTransmitterProgram::CTransmitterProgram(const std::vector<std::string>& command) : m_line(std::make_shared<CLine>())
{
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The duplicates lose the close-on-exec flag and stay open in the program, while the socket's
    // original descriptors close there.
    posix_spawn_file_actions_adddup2(&actions, m_line->programs.value, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, m_line->programs.value, STDOUT_FILENO);
    // A process group of its own: Ctrl-C is for the frame, which ends the program and all that it started.
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE); // which the frame ignores
    posix_spawnattr_setsigdefault(&attributes, &signals);
    // The group attribute is left at its default of 0, which makes the child's process id its
    // group id as well. The destructor relies on this when it signals -m_process.
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP | POSIX_SPAWN_SETSIGDEF);
    const std::string program = Locate(command.front());
    const int error =
        posix_spawnp(&m_process, program.c_str(), &actions, &attributes, GetArguments(command).data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    if (error != 0)
        ThrowCannotStart(error, command.front());
    // The exchange leaves -1 behind, so that the Descriptor doesn't close the number a second
    // time.
    close(std::exchange(m_line->programs.value, -1)); // or its end would not show
}

void CTransmitterProgram::RunInstead(const std::vector<std::string>& command)
{
    // It returns only when it has failed, so the throw needs no test.
    execvp(Locate(command.front()).c_str(), GetArguments(command).data());
    ThrowCannotStart(errno, command.front());
}

CTransmitterProgram::~CTransmitterProgram()
{
    shutdown(m_line->own.value, SHUT_RDWR);
    kill(-m_process, SIGTERM);
    // waitpid gives 0 while the program still runs, and collects it once it has ended, so no
    // zombie stays. After 500 waits of a millisecond the group is killed, once, and the loop goes
    // on until the child is gone.
    for (int waits = 0; waitpid(m_process, nullptr, WNOHANG) == 0; ++waits)
    {
        if (waits == 500) // it does not want to
            kill(-m_process, SIGKILL);
        System::Sleep(std::chrono::milliseconds(1));
    }
}

void CTransmitterProgram::WriteLine(std::string_view line)
{
    const std::string text = std::string(line) + '\n';
    // What an ended program misses shows when reading.
    (void)send(m_line->own.value, text.data(), text.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
}

std::optional<std::string> CTransmitterProgram::ReadLine()
{
    for (;;)
    {
        // The buffer comes before the socket: when "a\nb\n" arrives in one piece, this call gives
        // "a" and the next one "b" without receiving anything.
        if (const auto end = m_received.find('\n'); end != std::string::npos)
        {
            std::string line = m_received.substr(0, end);
            m_received.erase(0, end + 1);
            return line;
        }
        char buffer[4096];
        const ssize_t count = recv(m_line->own.value, buffer, sizeof buffer, MSG_DONTWAIT);
        if (count <= 0)
        {
            // A count of 0 is the end of the stream. EAGAIN only means that nothing more is there
            // yet. Once set, the flag stays.
            m_hasEnded = m_hasEnded || count == 0 || (errno != EAGAIN && errno != EINTR);
            return {};
        }
        m_received.append(buffer, static_cast<std::size_t>(count));
        // Bounds the memory that a program can fill: beyond 65536 gathered bytes all are dropped,
        // and the call gives no line without marking the end.
        if (constexpr std::size_t longestLine = 65536; m_received.size() > longestLine)
        {
            m_received.clear();
            return {};
        }
    }
}

bool CTransmitterProgram::Take()
{
    // Consumes nothing, and a closed line counts as readable too. Lines already moved to
    // m_received don't show here, so a reader should call ReadLine until it gives nothing.
    pollfd line{m_line->own.value, POLLIN, 0};
    return poll(&line, 1, 0) > 0;
}

std::shared_ptr<System::Sleeper> CTransmitterProgram::OwnSleeper()
{
    return m_line;
}
