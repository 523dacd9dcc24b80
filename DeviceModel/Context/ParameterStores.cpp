#include "DeviceModel/Context/ParameterStores.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"

namespace
{
thread_local const CStoreSelection* innermostSelection = nullptr;
}

bool CParameters::AddVirtualMemory(CVirtualMemory& store, std::int32_t id)
{
    return m_stores.try_emplace(id, &store).second;
}

CVirtualMemory& CParameters::GetVirtualMemory(std::int32_t id) const
{
    const auto found = m_stores.find(id);
    if (found == m_stores.end())
        throw CBaseException(GetLanguageText("UNKNOWN_VIRTUAL_MEMORY"));
    return *found->second;
}

CVirtualMemory& CParameters::GetCurrentVirtualMemory() const
{
    for (const CStoreSelection* selection = innermostSelection; selection; selection = selection->m_outer)
    {
        if (&selection->m_parameters == this)
            return selection->m_store;
    }
    CVirtualMemory* const current = m_current;
    if (!current)
        throw CBaseException(GetLanguageText("UNKNOWN_VIRTUAL_MEMORY"));
    return *current;
}

CStoreSelection::CStoreSelection(const CParameters& parameters, CVirtualMemory& store)
    : m_parameters(parameters), m_store(store), m_outer(innermostSelection)
{
    innermostSelection = this;
}

CStoreSelection::~CStoreSelection()
{
    innermostSelection = m_outer;
}
