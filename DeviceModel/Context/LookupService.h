#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Names of parameters and device methods and their ids, in one name space. The first registration of an id and the
// first of a name win. The names themselves stand in constant tables.
class CLookupService
{
public:
    void AddName(std::uint32_t id, std::string_view name);
    void RemoveName(std::string_view name);

    // "No name for 42" when there is none.
    std::string GetNameForID(std::uint32_t id) const;
    // Throws a CBaseException for an unknown name.
    std::uint32_t GetIDForName(std::string_view name) const;
    bool HasName(std::string_view name) const;
    bool HasID(std::uint32_t id) const;

private:
    struct Entry
    {
        std::uint32_t id;
        std::string_view name;
    };

    // Sorted: every device model has its own, and trees would take much more.
    std::vector<Entry> m_byId;
    std::vector<Entry> m_byName;
};
