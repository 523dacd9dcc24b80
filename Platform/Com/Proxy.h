#pragma once

#include "Platform/Com/Apartment.h"

#include <concepts>
#include <type_traits>

namespace Com
{
// An object as other apartments see it; its proxies, one for each interface, share this identity.
class RemoteObject final : public Object<IUnknown>
{
public:
    static constexpr Guid Iid = "{5B2F6C0E-8D0B-4D6B-9C53-0E7B2D1A9F44}"_guid;

    // Of an object in the calling thread's apartment, or of a proxy.
    static Ptr<RemoteObject> Of(IUnknown& object);

    RemoteObject(ApartmentReference apartment, std::shared_ptr<IUnknown> object)
        : m_apartment(std::move(apartment)), m_object(std::move(object))
    {
    }

    const ApartmentReference& Apartment() const { return m_apartment; }
    // Gives proxies.
    HRESULT QueryInterface(const Guid& iid, void** result) override;
    // Gives what the calling thread may call: the interface itself on the object's own thread, else a proxy.
    HRESULT QueryForThisThread(const Guid& iid, void** result);

private:
    ApartmentReference m_apartment;
    std::shared_ptr<IUnknown> m_object;
};

// An interface as it can be handed to any other thread. E_NOINTERFACE, as an exception, when it has no proxy class.
template <class Interface>
Ptr<Interface> ForOtherThreads(Interface* object)
{
    if (!object)
        return nullptr;
    const Ptr<RemoteObject> remote = RemoteObject::Of(*object);
    if (!remote->Apartment().IsApartment())
        return Ptr<Interface>(object);
    Ptr<Interface> proxy = remote.template As<Interface>();
    if (!proxy)
        throw ComError(E_NOINTERFACE);
    return proxy;
}

// The base of the proxy classes: each method forwards to the same method of the object, on its own thread. Interfaces
// among the arguments, in or out, arrive usable.
template <class Interface>
class Proxy : public Object<Interface>
{
public:
    using Target = Interface;

    Proxy(Ptr<RemoteObject> object, std::shared_ptr<IUnknown> part)
        : m_object(std::move(object)), m_part(std::move(part))
    {
    }

    HRESULT QueryInterface(const Guid& iid, void** result) override
    {
        return iid == Interface::Iid ? Object<Interface>::QueryInterface(iid, result)
                                     : m_object->QueryInterface(iid, result);
    }

protected:
    template <class... Parameters>
    HRESULT Forward(HRESULT (Interface::*method)(Parameters...), std::type_identity_t<Parameters>... arguments)
    {
        Interface& target = static_cast<Interface&>(*m_part);
        if (m_object->Apartment().IsCurrent())
            return (target.*method)(arguments...);
        try
        {
            return ForwardSent(target, method, Sent<Parameters>(arguments)...);
        }
        catch (const ComError& error)
        {
            return error.Result();
        }
    }

private:
    template <class Argument>
    struct Sent
    {
        explicit Sent(Argument argument) : value(argument) {}
        Argument Get() const { return value; }
        void Return() const {}
        Argument value;
    };
    template <std::derived_from<IUnknown> Other>
    struct Sent<Other*>
    {
        explicit Sent(Other* argument) : value(ForOtherThreads(argument)) {}
        Other* Get() const { return value.Get(); }
        void Return() const {}
        Ptr<Other> value;
    };
    template <std::derived_from<IUnknown> Other>
    struct Sent<Other**>
    {
        explicit Sent(Other** argument) : place(argument) {}
        Other** Get() const { return place; }
        void Return() const
        {
            if (place)
                *place = ForOtherThreads(Ptr<Other>::Adopt(std::exchange(*place, nullptr)).Get()).Detach();
        }
        Other** place;
    };

    template <class Method, class... Arguments>
    HRESULT ForwardSent(Interface& target, Method method, const Arguments&... arguments)
    {
        return m_object->Apartment().Call([&] {
            const HRESULT result = (target.*method)(arguments.Get()...);
            if (Succeeded(result))
                (arguments.Return(), ...);
            return result;
        });
    }

    Ptr<RemoteObject> m_object;
    std::shared_ptr<IUnknown> m_part;
};

using ProxyMaker = Ptr<IUnknown> (*)(Ptr<RemoteObject> object, std::shared_ptr<IUnknown> part);
// Null when the interface cannot cross. The proxy classes stand with the interfaces, in Platform/Fdt/Proxies.cpp.
ProxyMaker FindProxyMaker(const Guid& iid);
}
