#pragma once

#include <atomic>
#include <mutex>
#include <stop_token>

class CDTMCoreImpl;

// Sees to it, before anything is read from or written to the device for a user, that it is the device that the DTM was
// set up for, and that its values belong together.
class COnlineSession
{
public:
    explicit COnlineSession(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // On the worker. False when the expected device is not there; the user has been told when that was found.
    bool Prepare(const std::stop_token& stop);

    // A control has asked for values, so that a preparation will follow. From then on it can be cancelled.
    void Announce();
    void CancelPreparation();

    // Forgets what is known of the device: another one may be connected.
    void Reset() { m_identity = Identity::Unchecked; }
    // For a control that begins. After another device was found the next preparation asks again.
    bool IsIdentityCheckNeeded();

private:
    enum class Identity
    {
        Unchecked,
        Expected,
        Other
    };

    void CheckDeviceIdentity();
    void ReadConsistentValues(const std::stop_token& stop);

    CDTMCoreImpl& m_dtm;
    std::atomic<Identity> m_identity = Identity::Unchecked;
    std::mutex m_lock;
    bool m_isAnnounced = false;
    std::stop_source m_cancel;
};
