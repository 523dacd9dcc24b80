#pragma once

#include "Platform/System/Wait.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <sys/types.h>
#include <vector>

// A running program that plays the device: it reads commands from its standard input, one a line, and answers on its
// standard output. Signalled when there is something to read, and from its end on.
class CTransmitterProgram final : public System::Waitable
{
public:
    // The program, looked for in the current folder and then as a shell does, and its arguments. Throws
    // std::system_error when it can't be started.
    explicit CTransmitterProgram(const std::vector<std::string>& command);
    // Runs the program in the terminal, in place of this one. Throws as the constructor does.
    [[noreturn]] static void RunInstead(const std::vector<std::string>& command);
    // Ends it.
    ~CTransmitterProgram();
    CTransmitterProgram(const CTransmitterProgram&) = delete;
    CTransmitterProgram& operator=(const CTransmitterProgram&) = delete;

    void WriteLine(std::string_view line);
    // What has arrived; nothing when no line is complete.
    std::optional<std::string> ReadLine();
    // True once all it wrote has been read and no more can come.
    bool HasEnded() const { return m_hasEnded; }

    bool Take() override;
    std::shared_ptr<System::Sleeper> OwnSleeper() override;

private:
    class CLine;

    const std::shared_ptr<CLine> m_line;
    pid_t m_process = 0;
    std::string m_received;
    bool m_hasEnded = false;
};
