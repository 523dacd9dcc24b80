#include "DeviceModel/Context/LookupService.h"

#include "Infrastructure/BaseException.h"

#include <fmt/format.h>

void CLookupService::AddName(std::uint32_t id, const std::string& name)
{
    m_names.try_emplace(id, name);
    m_ids.try_emplace(name, id);
}

void CLookupService::RemoveName(std::string_view name)
{
    const auto found = m_ids.find(name);
    if (found == m_ids.end())
        return;
    m_names.erase(found->second);
    m_ids.erase(found);
}

std::string CLookupService::GetNameForID(std::uint32_t id) const
{
    const auto found = m_names.find(id);
    return found != m_names.end() ? found->second : fmt::format("No name for {}", static_cast<std::int32_t>(id));
}

std::uint32_t CLookupService::GetIDForName(std::string_view name) const
{
    const auto found = m_ids.find(name);
    if (found == m_ids.end())
        throw CBaseException(fmt::format("no id for name {} found", name));
    return found->second;
}
