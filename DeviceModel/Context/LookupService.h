#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

// Names of parameters and device methods and their ids, in one name space. The first registration of an id and the
// first of a name win.
class CLookupService
{
public:
    void AddName(std::uint32_t id, const std::string& name);
    void RemoveName(std::string_view name);

    // "No name for 42" when there is none.
    std::string GetNameForID(std::uint32_t id) const;
    // Throws a CBaseException for an unknown name.
    std::uint32_t GetIDForName(std::string_view name) const;
    bool HasName(std::string_view name) const { return m_ids.contains(name); }
    bool HasID(std::uint32_t id) const { return m_names.contains(id); }

private:
    std::map<std::uint32_t, std::string> m_names;
    std::map<std::string, std::uint32_t, std::less<>> m_ids;
};
