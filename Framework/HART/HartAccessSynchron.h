#pragma once

#include "DeviceModel/Commands/HartAccess.h"
#include "Framework/HART/SchemaVersion.h"

#include <atomic>
#include <cstdint>
#include <mutex>

class CCommunicationProvider;

// The DTM's HART port: each call returns when the device has answered. Without a communication provider every call
// but `Abort` raises ErrorCode::NotInitialized.
class CHartAccessSynchron final : public IHartAccess
{
public:
    // What the parent channel is told of the device.
    struct ConnectionParameters
    {
        std::string tag;
        std::uint8_t shortAddress = 0;
        std::string systemTag;
        // The FDT version in which to speak, unless the installed schemas or the parent know only a lower one.
        SchemaVersion version;
    };

    void SetCommunicationProvider(CCommunicationProvider* provider) { m_provider = provider; }
    // For the next connection; from any thread.
    void SetConnectionParameters(ConnectionParameters parameters);

    bool ObtainOwnership(std::chrono::milliseconds timeout) override;
    void ReleaseOwnership() override;
    bool IsConnected() override;
    void Connect() override;
    void Close() override;
    void Disconnect();
    CHARTAnswer DataExchange(std::uint8_t command, std::span<const std::uint8_t> request) override;
    // A failure only goes to the log.
    void Abort();

private:
    CCommunicationProvider& Provider() const;

    std::atomic<CCommunicationProvider*> m_provider = nullptr;
    std::mutex m_lock;
    ConnectionParameters m_parameters;
};
