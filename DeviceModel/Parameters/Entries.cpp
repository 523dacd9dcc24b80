/*
 * Keeps what a user has entered apart from what the device holds until the device has the new
 * value. Keep or Request records an entry, Begin and Send take it through its command, and End
 * removes it and, if it was never sent, restores the device's value. HoldBack decides whether an
 * arriving value may replace the one shown. An entry's number gives the order of entering, and its
 * shared pointer tells a sender whether it is still the current one.
 */
#include "DeviceModel/Parameters/Entries.h"

#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"

namespace
{
using State = CEntries::State;

CEntries::Bytes Copy(std::span<const std::uint8_t> bytes)
{
    return {bytes.begin(), bytes.end()};
}

// The next value from the device counts.
bool IsOver(const CEntries::Entry& entry)
{
    // Who has not asked for its sending by now has taken it back.
    constexpr std::uint32_t longestPause = 60000;
    // Only an entry that is merely Entered grows old; held, requested and begun ones wait without
    // limit.
    return entry.state == State::Sent ||
           (entry.state == State::Entered && System::TickCount() - entry.time > longestPause);
}
}

void CEntries::Keep(std::uint32_t id, Bytes ofDevice, const Device& device)
{
    // While an entry waits, the store shows the user's value, not the device's. If the device
    // holds 5 and the user enters 7, then 9, the second entry takes over the 5.
    if (const SharedEntry earlier = FindWaiting(id))
        ofDevice = earlier->ofDevice;
    // A new object instead of a change to the old one, so that End can tell that a later entry has
    // taken its place. The value must be in the store before this call.
    m_entries[id] = std::make_shared<Entry>(Entry{.bytes = Copy(m_store.GetPrimitiveParameter(id).GetRawValue()),
                                                  .ofDevice = std::move(ofDevice),
                                                  .device = device,
                                                  .number = ++m_last});
}

void CEntries::Hold(std::uint32_t id)
{
    if (const std::shared_ptr<Entry> entry = FindWaiting(id))
        entry->state = State::Held;
}

std::vector<std::uint32_t> CEntries::GetHeld() const
{
    std::vector<std::uint32_t> held;
    for (const auto& [id, entry] : m_entries)
        if (entry->state == State::Held)
            held.push_back(id);
    return held;
}

void CEntries::Request(std::uint32_t id, const Device& device)
{
    // The command of a begun entry is already under way, so a new request needs an entry of its
    // own.
    if (const SharedEntry waiting = FindWaiting(id); !waiting || waiting->state == State::Begun)
        Keep(id, Copy(m_store.GetPrimitiveParameter(id).GetRawValue()), device);
    m_entries[id]->state = State::Requested;
}

void CEntries::RequestEarlier(std::uint32_t id, std::uint32_t later)
{
    const std::shared_ptr<Entry> entry = FindWaiting(id);
    const SharedEntry other = FindWaiting(later);
    // The maximum keeps an entry that is further on than Requested from falling back to it.
    if (entry && other && entry->number < other->number)
        entry->state = std::max(entry->state, State::Requested);
}

CEntries::SharedEntry CEntries::Begin(std::uint32_t id)
{
    const std::shared_ptr<Entry> entry = FindWaiting(id);
    if (entry)
        entry->state = State::Begun;
    return entry;
}

bool CEntries::IsWaiting(std::uint32_t id) const
{
    const SharedEntry entry = FindWaiting(id);
    return entry && !IsOver(*entry);
}

std::optional<std::uint32_t> CEntries::FindEarlier(std::uint32_t id) const
{
    std::optional<std::uint32_t> first;
    const auto later = m_entries.find(id);
    if (later == m_entries.end())
        return first;
    std::uint64_t number = later->second->number;
    // The bound sinks with each find, so the oldest wins: if id has number 8 and 5 and 3 are
    // requested, the one with 3 is returned.
    for (const auto& [otherId, entry] : m_entries)
        if (entry->state == State::Requested && entry->number < number)
        {
            first = otherId;
            number = entry->number;
        }
    return first;
}

std::shared_ptr<CEntries::Entry> CEntries::FindWaiting(std::uint32_t id) const
{
    const auto found = m_entries.find(id);
    return found == m_entries.end() || found->second->state == State::Sent ? nullptr : found->second;
}

void CEntries::Send(std::uint32_t id)
{
    const std::shared_ptr<Entry> entry = FindWaiting(id);
    if (!entry)
        return;
    // The store may show something else by now, so the entry's own bytes go back in. Once Sent,
    // the entry no longer holds back the device's next value.
    m_store.GetPrimitiveParameter(id).GetValueWrapper().SetRawData(entry->bytes);
    entry->state = State::Sent;
}

// Takes the pointer that Begin returned. An entry that was sent leaves the store's value as it is;
// one that was not gives way to the last value known from the device.
void CEntries::End(std::uint32_t id, const SharedEntry& entry)
{
    const auto found = m_entries.find(id);
    // The device has answered, or a later entry waits.
    if (found == m_entries.end() || found->second != entry)
        return;
    m_entries.erase(found);
    // The answer has come with the other entry's command, and was only remembered.
    if (entry->state != State::Sent && entry->carried == Carried::Yes)
        return m_store.SetParameterValue(id, entry->ofDevice);
    if (entry->state != State::Sent)
        m_store.GetPrimitiveParameter(id).GetValueWrapper().SetWorkingData(entry->ofDevice);
    m_store.Notify(Fdt::Notification::ValueSet, id);
}

// False lets the device's value count, and drops an entry that is over. True means that the user's
// entry stays and the value is only remembered for later.
bool CEntries::HoldBack(std::uint32_t id, std::span<const std::uint8_t> ofDevice)
{
    const auto found = m_entries.find(id);
    if (found == m_entries.end())
        return false;
    if (IsOver(*found->second))
    {
        m_entries.erase(found);
        return false;
    }
    found->second->ofDevice = Copy(ofDevice);
    return true;
}

void CEntries::Follow(std::uint32_t id)
{
    // The entry keeps its number and state, and with them its place in the order.
    if (const std::shared_ptr<Entry> entry = FindWaiting(id))
        entry->bytes = Copy(m_store.GetPrimitiveParameter(id).GetRawValue());
}

std::optional<std::uint32_t> CEntries::GetUnitOfDevice(std::uint32_t unitId) const
{
    const std::shared_ptr<Entry> entry = FindWaiting(unitId);
    return entry && !entry->ofDevice.empty() ? std::optional<std::uint32_t>(entry->ofDevice.front()) : std::nullopt;
}

std::string CEntries::GetValueOfDevice(std::uint32_t id)
{
    CPrimitiveParameter& parameter = m_store.GetPrimitiveParameter(id);
    const SharedEntry waiting = FindWaiting(id);
    if (!waiting)
        return parameter.GetEngineeringValue();
    // Only the parameter can read its bytes; nobody hears of this.
    parameter.GetValueWrapper().SetRawData(waiting->ofDevice);
    std::string value = parameter.GetEngineeringValue();
    parameter.GetValueWrapper().SetRawData(waiting->bytes);
    return value;
}

void CEntries::ShowAgain()
{
    // Takes whatever the store holds now for the device's values, so it must hold those and not
    // the entries when this is called. Entries that are over go first, or they would cover the
    // device's value again.
    std::erase_if(m_entries, [](const auto& entry) { return IsOver(*entry.second); });
    for (const auto& [id, entry] : m_entries)
    {
        CValueWrapper& value = m_store.GetPrimitiveParameter(id).GetValueWrapper();
        entry->ofDevice = Copy(value.GetRawData());
        value.SetRawData(entry->bytes);
    }
}
