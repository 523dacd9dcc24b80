/*
 * Keeps names and ids in two sorted vectors, one by id and one by name, so that a lookup in either
 * direction is a binary search. Adding and removing work on both vectors, while a query reads one.
 * There is no lock here, so a change must not overlap with other calls.
 */
#include "DeviceModel/Context/LookupService.h"

#include "Infrastructure/BaseException.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
// The entry with this key, or the end.
template <class Entries, class Key, class Member>
auto Find(Entries& entries, const Key& key, Member member)
{
    // The lower bound is the first entry not below the key, so equality must still be checked:
    // with ids 3 and 7, a search for 5 lands on 7 and yields the end.
    const auto found = std::ranges::lower_bound(entries, key, {}, member);
    return found != entries.end() && (*found).*member == key ? found : entries.end();
}

template <class Entries, class Entry, class Member>
void Add(Entries& entries, const Entry& entry, Member member)
{
    const auto place = std::ranges::lower_bound(entries, entry.*member, {}, member);
    if (place == entries.end() || (*place).*member != entry.*member)
        entries.insert(place, entry);
}
}

void CLookupService::AddName(std::uint32_t id, std::string_view name)
{
    const Entry entry{id, name};
    Add(m_byId, entry, &Entry::id);
    Add(m_byName, entry, &Entry::name);
}

void CLookupService::RemoveName(std::string_view name)
{
    const auto found = Find(m_byName, name, &Entry::name);
    if (found == m_byName.end())
        return;
    // The id is read from the name's entry, so that entry must be erased last.
    if (const auto id = Find(m_byId, found->id, &Entry::id); id != m_byId.end())
        m_byId.erase(id);
    m_byName.erase(found);
}

std::string CLookupService::GetNameForID(std::uint32_t id) const
{
    const auto found = Find(m_byId, id, &Entry::id);
    // Shown as signed: 4294967295 gives "No name for -1".
    return found != m_byId.end() ? std::string(found->name)
                                 : fmt::format("No name for {}", static_cast<std::int32_t>(id));
}

std::uint32_t CLookupService::GetIDForName(std::string_view name) const
{
    const auto found = Find(m_byName, name, &Entry::name);
    if (found == m_byName.end())
        throw CBaseException(fmt::format("no id for name {} found", name));
    return found->id;
}

bool CLookupService::HasName(std::string_view name) const
{
    return Find(m_byName, name, &Entry::name) != m_byName.end();
}

bool CLookupService::HasID(std::uint32_t id) const
{
    return Find(m_byId, id, &Entry::id) != m_byId.end();
}
