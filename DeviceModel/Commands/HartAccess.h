#pragma once

#include "DeviceModel/Commands/HartAnswer.h"

#include <chrono>
#include <cstdint>
#include <span>

// The way to the device: one call is one HART transaction. Whoever uses it owns the channel meanwhile.
class IHartAccess
{
public:
    virtual ~IHartAccess() = default;

    // False when another thread still owns the channel at the end of the time.
    virtual bool ObtainOwnership(std::chrono::milliseconds timeout) = 0;
    virtual void ReleaseOwnership() = 0;

    virtual bool IsConnected() = 0;
    virtual void Connect() = 0;
    // Ends the connection, if there is one. Never fails.
    virtual void Close() = 0;

    virtual CHARTAnswer DataExchange(std::uint8_t command, std::span<const std::uint8_t> request) = 0;
};

// Owns the HART channel while it lives.
class CAutoHARTAccessRelease
{
public:
    // Throws when the channel does not become free in time.
    CAutoHARTAccessRelease(IHartAccess& access, std::chrono::milliseconds timeout);
    ~CAutoHARTAccessRelease() { m_access.ReleaseOwnership(); }
    CAutoHARTAccessRelease(const CAutoHARTAccessRelease&) = delete;
    CAutoHARTAccessRelease& operator=(const CAutoHARTAccessRelease&) = delete;

private:
    IHartAccess& m_access;
};
