#pragma once

#include "DeviceModel/Context/DeviceIdentity.h"

#include <atomic>
#include <cstdint>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>

class CDTMCoreImpl;

// Sees to it, before anything is read from or written to the device for a user, that it is the device that the DTM was
// set up for, and that its values belong together.
class COnlineSession
{
public:
    explicit COnlineSession(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    using Device = std::optional<DeviceIdentity>;

    // On the worker. False when the expected device is not there, or another one than the given; the user has been told
    // when that was found. `cancel` ends the reading of its values.
    bool Prepare(const std::stop_token& stop, const Device& device = {}, const std::stop_token& cancel = {});
    // Whose values the controls show, and for which the user's wishes are; none before the first was found.
    Device GetDevice() const;
    // False, and told, when another device has answered since the given one's values were shown.
    bool IsMeant(const Device& device) const;
    // After work with the device that answers now: the online values are to be its own.
    void TakeDevice();
    // A device of another type was found, and the controls show none since.
    bool IsOtherDevice() const { return m_identity == Identity::Other; }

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
    void ForgetValues();
    void GiveUpReads();

    CDTMCoreImpl& m_dtm;
    std::atomic<Identity> m_identity = Identity::Unchecked;
    // The user knows that no device answers.
    std::atomic<bool> m_isSilenceTold = false;
    // In which the expected device was found. For the worker alone.
    std::string m_connection;
    mutable std::mutex m_lock;
    Device m_device;
    bool m_isAnnounced = false;
    std::stop_source m_cancel; // of what was announced since the last cancellation
};
