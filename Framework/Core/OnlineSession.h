#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>
#include <stop_token>
#include <string>

class CDTMCoreImpl;

// Sees to it, before anything is read from or written to the device for a user, that it is the device that the DTM was
// set up for, and that its values belong together.
class COnlineSession
{
public:
    explicit COnlineSession(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // On the worker. False when the expected device is not there; the user has been told when that was found.
    // `cancel` ends the reading of its values.
    bool Prepare(const std::stop_token& stop, const std::stop_token& cancel = {});

    // For a request of a control that will be prepared: a cancellation that comes later ends its preparation.
    std::stop_token Announce();
    void CancelPreparation();

    // After a read that failed. When the device does not answer any more, the reads that wait fail at once.
    void OnReadFailed();
    // The controls show that the device's value is not known.
    void Invalidate(std::uint32_t parameterId);

    // Forgets what is known of the device: another one may be connected.
    void Reset() { m_identity = Identity::Unchecked; }
    // For a control that begins. After another device was found the next preparation asks again, and tells the user
    // again when there is none.
    bool IsIdentityCheckNeeded();

private:
    enum class Identity
    {
        Unchecked,
        Expected,
        Other
    };

    void CheckConnection();
    void CheckDeviceIdentity(const std::stop_token& stop);
    void ReadConsistentValues(const std::stop_token& stop, const std::stop_token& cancel);
    void GiveUpReads();

    CDTMCoreImpl& m_dtm;
    std::atomic<Identity> m_identity = Identity::Unchecked;
    // The user knows that no device answers.
    std::atomic<bool> m_isSilenceTold = false;
    // In which the expected device was found. For the worker alone.
    std::string m_connection;
    std::mutex m_lock;
    bool m_isAnnounced = false;
    std::stop_source m_cancel; // of what was announced since the last cancellation
};
