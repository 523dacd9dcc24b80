#include "Platform/Com/InterfaceTable.h"

#include "Platform/Com/Proxy.h"

#include <map>
#include <mutex>

namespace Com
{
namespace
{
struct Entry
{
    Guid iid;
    Ptr<RemoteObject> object;
    // For `iid`, made in advance: fetching it needs no answer of the owning thread.
    Ptr<IUnknown> proxy;
};

struct Table
{
    std::mutex mutex;
    std::map<std::uint32_t, Entry> entries;
    std::uint32_t lastCookie = 0;
};

// Used before and after all other statics.
Table& TheTable()
{
    static auto& table = *new Table;
    return table;
}
}

Ptr<RemoteObject> RemoteObject::Of(IUnknown& object)
{
    void* known = nullptr;
    if (Succeeded(object.QueryInterface(Iid, &known)))
        return Ptr<RemoteObject>::Adopt(static_cast<RemoteObject*>(static_cast<IUnknown*>(known)));
    const ApartmentReference apartment = ApartmentReference::Current();
    return Make<RemoteObject>(apartment, apartment.Share(Ptr<IUnknown>(&object)));
}

HRESULT RemoteObject::QueryInterface(const Guid& iid, void** result)
{
    if (iid == IUnknown::Iid || iid == Iid)
        return Object::QueryInterface(IUnknown::Iid, result);
    if (!result)
        return E_POINTER;
    *result = nullptr;
    const ProxyMaker make = FindProxyMaker(iid);
    if (!make)
        return E_NOINTERFACE;
    std::shared_ptr<IUnknown> part;
    const HRESULT outcome = m_apartment.Call([&] {
        void* found = nullptr;
        const HRESULT answer = m_object->QueryInterface(iid, &found);
        if (Succeeded(answer))
            part = m_apartment.Share(Ptr<IUnknown>::Adopt(static_cast<IUnknown*>(found)));
        return answer;
    });
    if (Succeeded(outcome))
        *result = make(Ptr<RemoteObject>(this), std::move(part)).Detach();
    return outcome;
}

HRESULT RemoteObject::QueryForThisThread(const Guid& iid, void** result)
{
    return m_apartment.IsCurrent() ? m_object->QueryInterface(iid, result) : QueryInterface(iid, result);
}

HRESULT RegisterInterfaceInGlobal(IUnknown* object, const Guid& iid, std::uint32_t* cookie)
{
    if (!object || !cookie)
        return E_POINTER;
    *cookie = 0;
    Entry entry{iid, RemoteObject::Of(*object), nullptr};
    void* proxy = nullptr;
    if (FindProxyMaker(iid))
    {
        const HRESULT outcome = entry.object->QueryInterface(iid, &proxy);
        if (Failed(outcome))
            return outcome;
    }
    entry.proxy = Ptr<IUnknown>::Adopt(static_cast<IUnknown*>(proxy));

    Table& table = TheTable();
    const std::scoped_lock lock(table.mutex);
    while (++table.lastCookie == 0 || table.entries.contains(table.lastCookie))
        ;
    *cookie = table.lastCookie;
    table.entries.emplace(*cookie, std::move(entry));
    return S_OK;
}

HRESULT GetInterfaceFromGlobal(std::uint32_t cookie, const Guid& iid, void** result)
{
    if (!result)
        return E_POINTER;
    *result = nullptr;
    Entry entry;
    {
        Table& table = TheTable();
        const std::scoped_lock lock(table.mutex);
        const auto found = table.entries.find(cookie);
        if (found == table.entries.end())
            return E_INVALIDARG;
        entry = found->second;
    }
    if (entry.object->Apartment().IsCurrent() || !entry.proxy || iid != entry.iid)
        return entry.object->QueryForThisThread(iid, result);
    *result = entry.proxy.Detach();
    return S_OK;
}

HRESULT RevokeInterfaceFromGlobal(std::uint32_t cookie)
{
    Table& table = TheTable();
    std::unique_lock lock(table.mutex);
    const auto entry = table.entries.extract(cookie);
    lock.unlock();
    return entry ? S_OK : E_INVALIDARG;
}
}
