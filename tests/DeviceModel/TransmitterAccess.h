/*
 * Starts the transmitter as a child process and talks to it over a socket pair, with one line of
 * text for a request and one for its answer. DataExchange records the request, runs the hooks and
 * turns the answer line into a CHARTAnswer, which a test can still alter. Exchanges must not
 * overlap, since an answer belongs to its request by order alone.
 */
#pragma once

#include "DeviceModel/Commands/HartAccess.h"
#include "Infrastructure/Conversions.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <cstdio>
#include <functional>
#include <string>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

// The simulated transmitter as a program of its own, reached without a channel.
class CTransmitterAccess : public IHartAccess
{
public:
    explicit CTransmitterAccess(const std::string& options = {})
    {
        int ends[2];
        REQUIRE(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) == 0);
        const std::string command = fmt::format("exec '{}/transmitter' --steady {}", BINARY_DIR, options);
        m_program = fork();
        if (m_program == 0)
        {
            // The copies that dup2 makes lack the pair's close-on-exec flag, so they stay open in
            // the started program while the original ends close.
            dup2(ends[1], STDIN_FILENO);
            dup2(ends[1], STDOUT_FILENO);
            execl("/bin/sh", "sh", "-c", command.c_str(), nullptr);
            _exit(127);
        }
        close(ends[1]);
        m_answers = fdopen(ends[0], "r");
        // The second stream gets a descriptor of its own, because each fclose closes the one it
        // holds.
        m_requests = fdopen(dup(ends[0]), "w");
    }
    ~CTransmitterAccess() override
    {
        // Both streams close before the wait: the program has to see the end of its input to
        // finish, or waitpid would block.
        std::fclose(m_requests);
        std::fclose(m_answers);
        waitpid(m_program, nullptr, 0);
    }

    bool ObtainOwnership(std::chrono::milliseconds) override { return true; }
    void ReleaseOwnership() override {}
    bool IsConnected() override { return isConnected; }
    void Connect() override { isConnected = true; }
    void Close() override { isConnected = false; }

    CHARTAnswer DataExchange(std::uint8_t command, std::span<const std::uint8_t> bytes) override
    {
        const std::string request = CConversions::to_hex_string(bytes);
        // Recorded before the hook runs, so the hook sees a count that includes this request.
        requests.push_back(fmt::format("{} {}", command, request));
        beforeExchange();
        fmt::print(m_requests, "{} {}\n", command, request.empty() ? "-" : request);
        // Without the flush the request could stay in the buffer while fgets waits for its answer.
        std::fflush(m_requests);

        char answer[1024];
        REQUIRE(std::fgets(answer, sizeof answer, m_answers));
        afterExchange();
        CHARTAnswer result;
        CDataExchangeStatus& status = result.status;
        // A dash means no data. A communication error leaves it in place, so the result then has
        // no bytes.
        char data[1024] = "-";
        unsigned code = 0;
        unsigned deviceStatus = 0;
        if (std::sscanf(answer, "%*u comm %u", &code) == 1)
            status = {.kind = CDataExchangeStatus::Kind::CommunicationStatus, .code = static_cast<std::uint8_t>(code)};
        else
        {
            REQUIRE(std::sscanf(answer, "%*u %u %u %1023s", &code, &deviceStatus, data) == 3);
            status = {.deviceStatus = static_cast<std::uint8_t>(deviceStatus), .code = static_cast<std::uint8_t>(code)};
        }
        if (data[0] != '-')
            result.bytes = CConversions::to_byte_array(data);
        changeAnswer(result);
        return result;
    }

    bool isConnected = true;
    std::vector<std::string> requests;
    // The hooks are called without a check, so they need something callable: an empty
    // std::function would throw.
    std::function<void()> beforeExchange = [] {};
    std::function<void()> afterExchange = [] {};
    std::function<void(CHARTAnswer& answer)> changeAnswer = [](CHARTAnswer&) {};

private:
    pid_t m_program;
    std::FILE* m_answers;
    std::FILE* m_requests;
};
