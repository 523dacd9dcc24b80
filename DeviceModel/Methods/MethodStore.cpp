/*
 * Owns the methods and finds them by id; AddMethod also registers each name, and pointers from
 * GetMethod stay owned by the store.
 */
#include "DeviceModel/Methods/MethodStore.h"

#include "DeviceModel/Context/CommonServices.h"

#include <fmt/format.h>
#include <utility>

void CMethodStore::AddMethod(std::uint32_t id, std::unique_ptr<IMethod> method)
{
    m_services.GetLookupService().AddName(id, std::string(method->GetName()));
    // A new id gets an empty place here. When an id comes twice, the first method moves to
    // m_displaced, so that pointers to it stay valid.
    std::unique_ptr<IMethod>& place = m_methods[id];
    if (place)
    {
        m_services.GetLogger().Log(
            LogLevel::Error, "Access violation!",
            fmt::format("There is already a method with id {} ! The old one was overwritten.", id));
        m_displaced.push_back(std::move(place));
    }
    place = std::move(method);
}

IMethod* CMethodStore::GetMethod(std::uint32_t id) const
{
    const auto found = m_methods.find(id);
    if (found != m_methods.end())
        return found->second.get();
    m_services.GetLogger().Log(LogLevel::Error, "Access violation!",
                               fmt::format("Method with id {} does not exist", id));
    return nullptr;
}
