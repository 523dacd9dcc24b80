#include "Frame/TransmitterProgram.h"

#include "Platform/System/Clock.h"

#include <cerrno>
#include <csignal>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>

CTransmitterProgram::CTransmitterProgram(const std::vector<std::string>& command)
{
    // One socket in place of two pipes: writing to an ended program raises no signal.
    int sockets[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, sockets) != 0)
        throw std::system_error(errno, std::generic_category(), "socketpair");
    m_socket = sockets[0];

    std::vector<char*> arguments;
    for (const std::string& argument : command)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, sockets[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, sockets[1], STDOUT_FILENO);
    // A process group of its own: Ctrl-C is for the frame, which ends the program and all that it started.
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE); // which the frame ignores
    posix_spawnattr_setsigdefault(&attributes, &signals);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP | POSIX_SPAWN_SETSIGDEF);
    const int error = posix_spawnp(&m_process, arguments.front(), &actions, &attributes, arguments.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    close(sockets[1]);
    if (error != 0)
    {
        close(m_socket);
        throw std::system_error(error, std::generic_category(), "cannot start '" + command.front() + "'");
    }
}

CTransmitterProgram::~CTransmitterProgram()
{
    close(m_socket);
    kill(-m_process, SIGTERM);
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
    (void)send(m_socket, text.data(), text.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
}

std::optional<std::string> CTransmitterProgram::ReadLine()
{
    for (;;)
    {
        if (const auto end = m_received.find('\n'); end != std::string::npos)
        {
            std::string line = m_received.substr(0, end);
            m_received.erase(0, end + 1);
            return line;
        }
        char buffer[4096];
        const ssize_t count = recv(m_socket, buffer, sizeof buffer, MSG_DONTWAIT);
        if (count <= 0)
        {
            m_hasEnded = m_hasEnded || count == 0 || (errno != EAGAIN && errno != EINTR);
            return {};
        }
        m_received.append(buffer, static_cast<std::size_t>(count));
        if (constexpr std::size_t longestLine = 65536; m_received.size() > longestLine)
        {
            m_received.clear();
            return {};
        }
    }
}
