#pragma once

#include "DeviceModel/Context/DeviceIdentity.h"
#include "Platform/System/Clock.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

class CVirtualMemory;

// What users have entered for the device. Each entry is kept with its bytes until the device has answered, so that the
// device gets what was entered, whatever is read or copied meanwhile. For holders of the store's lock.
//
// An entry is Entered by `CSingleValues::Enter`. `RequestWrite` makes it Held or Requested, the request that has its
// turn makes it Begun, and the making of its command's bytes Sent. `End` removes it, whatever the answer was. All that
// time the store shows the entry as the value, while `ofDevice` is what the device has.
class CEntries
{
public:
    using Bytes = std::vector<std::uint8_t>;
    using Device = std::optional<DeviceIdentity>;

    enum class State
    {
        Entered,   // nobody has asked for its sending yet
        Held,      // until another value is entered that goes with it
        Requested, // to be sent
        Begun,     // the request has its turn
        Sent,
    };

    // What is known of an entry that waits and went along with the command of another one.
    enum class Carried
    {
        No,
        Perhaps,
        Yes,
    };

    struct Entry
    {
        Bytes bytes;
        Bytes ofDevice;       // the value again, when the entry is not sent
        Device device;        // whose values the user saw
        std::uint64_t number; // a later entry has a higher one
        std::uint32_t time = System::TickCount();
        State state = State::Entered;
        Carried carried = Carried::No;
    };
    using SharedEntry = std::shared_ptr<const Entry>;

    explicit CEntries(CVirtualMemory& store) : m_store(store) {}

    // The value as it stands was entered; before that it was as the device had it.
    void Keep(std::uint32_t id, Bytes ofDevice, const Device& device);
    // The entry waits for the one that goes with it.
    void Hold(std::uint32_t id);
    std::vector<std::uint32_t> GetHeld() const;
    // The entry is to be sent; without one, the value as it stands.
    void Request(std::uint32_t id, const Device& device);
    // An entry that was kept without a request before the later one, if there is one, is to be sent as well.
    void RequestEarlier(std::uint32_t id, std::uint32_t later);
    // For the request that has its turn now. Null when an earlier one has taken the entry along.
    SharedEntry Begin(std::uint32_t id);
    bool Contains(std::uint32_t id) const { return m_entries.contains(id); }
    // Whether one is still to be sent.
    bool IsWaiting(std::uint32_t id) const;
    // The first of those that were entered before this one and have not had their turn.
    std::optional<std::uint32_t> FindEarlier(std::uint32_t id) const;

    // Into the value, from which the request is made now. The next value from the device is its answer.
    void Send(std::uint32_t id);
    // Null when none is still to be sent.
    std::shared_ptr<Entry> FindWaiting(std::uint32_t id) const;
    // With what was requested, sent or not. A later entry stays.
    void End(std::uint32_t id, const SharedEntry& entry);

    // Whether the device's value is older than the entry and only remembered.
    bool HoldBack(std::uint32_t id, std::span<const std::uint8_t> ofDevice);
    // The value has followed its unit: the entry that waits goes with it.
    void Follow(std::uint32_t id);
    // The code that the device still has, while another one waits to be sent.
    std::optional<std::uint32_t> GetUnitOfDevice(std::uint32_t unitId) const;
    // The value as the user knows it, without an entry that waits to be sent.
    std::string GetValueOfDevice(std::uint32_t id);
    // After all values of the store were replaced.
    void ShowAgain();

private:
    CVirtualMemory& m_store;
    std::unordered_map<std::uint32_t, std::shared_ptr<Entry>> m_entries;
    std::uint64_t m_last = 0; // number
};
