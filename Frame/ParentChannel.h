#pragma once

#include "Platform/Fdt/Communication.h"
#include "Platform/System/Thread.h"

#include <atomic>
#include <string>
#include <utility>
#include <vector>

// The channel on which the device's DTM hangs: it passes HART commands to a program that plays the device. It knows no
// command, and adds nothing but what a real channel would: a device that stays silent gets a time-out, and an ended
// program is a lost connection. One DTM can be connected at a time.
class CParentChannel
{
public:
    // Throws std::system_error when the program can't be started.
    explicit CParentChannel(const std::vector<std::string>& program,
                            System::Milliseconds timeout = std::chrono::seconds(5));
    ~CParentChannel();
    CParentChannel(const CParentChannel&) = delete;
    CParentChannel& operator=(const CParentChannel&) = delete;

    // For any thread.
    const Com::Ptr<Fdt::IFdtCommunication>& GetCommunication() const { return m_communication; }

    // Whether the device has been asked for anything since the last call, or owes an answer.
    bool TakeActivity()
    {
        const unsigned steps = m_steps;
        return std::exchange(m_seenSteps, steps) != steps || steps % 2 != 0;
    }

private:
    System::Event m_end;
    std::atomic<unsigned> m_steps = 0; // questions and their ends
    unsigned m_seenSteps = 0;
    Com::Ptr<Fdt::IFdtCommunication> m_communication;
    System::Thread m_thread;
};
