#pragma once

#include "Frame/Transmitter/Memory.h"

#include <chrono>
#include <fmt/format.h>
#include <optional>

struct Answer
{
    int responseCode = 0;
    int deviceStatus = 0;
    std::string data = {};
};

// What a transmitter is before anybody talks to it.
struct Instrument
{
    int deviceType = 0; // manufacturer in the upper byte
    int deviceId = 0x123456;
    int revision = 1;
    std::string_view coldJunctions; // the types of cold-junction compensation that it has
    bool isSteady = false;          // neither the process nor the clock moves
    std::string additionalStatus = std::string(9, '\0');
    int delays = 0;                 // answers by which a command that takes long puts its master off
    std::chrono::seconds restart{}; // how long it is away after a reset
};

// A temperature transmitter with two sensors, as its master sees it.
class CTransmitter
{
public:
    explicit CTransmitter(const Instrument& instrument);

    // Nothing when the command is meant for a device of another name, or comes during a restart.
    // With a refusal, a response code, the command is answered so and left undone.
    std::optional<Answer> Execute(int command, std::string_view data, int refusal = 0);

private:
    using Milliseconds = std::chrono::duration<double, std::milli>;

    std::optional<Answer> ExecuteNumber(int command, std::string_view data, int refusal);
    Answer ExecuteRow(const Command& row, std::string_view data, bool matches);
    int CheckLimits(int command);
    // The command's own rules and effects; gives its response code.
    int Perform(const Command& row, bool matches);

    double& Number(std::string_view name) { return m_memory.Number(name); }
    // Looks up the members of one device variable.
    auto MembersOf(double variable)
    {
        return [this, prefix = fmt::format("dv{}.", variable)](std::string_view name) -> double& {
            return m_memory.Number(prefix + std::string(name));
        };
    }

    int SetRange(double lower, double upper);
    int SetZero(double variable);
    int Trim();
    int SetProbe();
    int SetProtection();
    int SetClock();
    int LockDevice();
    int PutOff(int command, std::string_view data);
    void ResetDevice();
    bool HasUnit(double variable, double unit);
    std::string ReadVariables(std::string_view codes, std::string_view layout);
    std::string ReadTrend();

    void ConnectInput(const Input& input);
    void Measure(Milliseconds time);
    void MeasureVariable(int variable, double value);
    void DriveOutput();
    void UpdateClock();
    void UpdateStatus();
    void WatchForEvent();
    Milliseconds Now() const;

    const Instrument m_instrument;
    const std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
    std::chrono::steady_clock::time_point m_backAt = m_start;
    CMemory m_memory;
    const Input* m_input = nullptr;
    Milliseconds m_clockSet{};
    std::string m_delayedRequest; // empty: none
    int m_delaysLeft = 0;
    std::string m_knownStatus = std::string(9, '\0'); // the additional status that the master has seen
    std::string m_watchedStatus = std::string(10, 0); // what the event mask let through last time
    bool m_isOutputSaturated = false;
    bool m_isConfigurationChanged = false;
    bool m_isColdStart = true;
};
