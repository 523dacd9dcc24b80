/*
 * Registers stores under their data set ids and finds them again; it keeps pointers and owns none
 * of the stores.
 */
#include "DeviceModel/Context/ParameterStores.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"

bool CParameters::AddVirtualMemory(CVirtualMemory& store, std::int32_t id)
{
    const std::scoped_lock lock(m_lock);
    // A taken id keeps its first store.
    return m_stores.try_emplace(id, &store).second;
}

CVirtualMemory& CParameters::GetVirtualMemory(std::int32_t id) const
{
    const std::scoped_lock lock(m_lock);
    const auto found = m_stores.find(id);
    if (found == m_stores.end())
        throw CBaseException(GetLanguageText("UNKNOWN_VIRTUAL_MEMORY"));
    return *found->second;
}
