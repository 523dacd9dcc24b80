#pragma once

#include "Platform/Com/Error.h"
#include "Platform/Com/Guid.h"

#include <atomic>
#include <cstddef>
#include <tuple>
#include <type_traits>
#include <utility>

namespace Com
{
// The root of all COM interfaces. An interface names itself with a constant: `static constexpr Guid Iid = "..."_guid;`
struct IUnknown
{
    static constexpr Guid Iid = "{00000000-0000-0000-C000-000000000046}"_guid;

    virtual HRESULT QueryInterface(const Guid& iid, void** result) = 0;
    virtual std::uint32_t AddRef() = 0;
    virtual std::uint32_t Release() = 0;
};

// Answered by objects whose interfaces scripts could call by name. Nobody here does, so it has no methods.
struct IDispatch : IUnknown
{
    static constexpr Guid Iid = "{00020400-0000-0000-C000-000000000046}"_guid;
};

// A counted pointer to an interface. Using it while it is empty throws a ComError with E_POINTER.
template <class Interface>
class Ptr
{
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    // Shares: adds a reference of its own.
    explicit Ptr(Interface* pointer) : m_pointer(pointer)
    {
        if (m_pointer)
            m_pointer->AddRef();
    }
    Ptr(const Ptr& other) : Ptr(other.m_pointer) {}
    Ptr(Ptr&& other) noexcept : m_pointer(std::exchange(other.m_pointer, nullptr)) {}
    template <class Derived>
    requires std::is_convertible_v<Derived*, Interface*> Ptr(const Ptr<Derived>& other)
        : Ptr(static_cast<Interface*>(other.Get()))
    {
    }
    ~Ptr() { Reset(); }
    Ptr& operator=(Ptr other) noexcept
    {
        std::swap(m_pointer, other.m_pointer);
        return *this;
    }

    // Takes over a reference that the caller owns.
    static Ptr Adopt(Interface* pointer)
    {
        Ptr result;
        result.m_pointer = pointer;
        return result;
    }

    Interface* operator->() const { return &**this; }
    Interface& operator*() const
    {
        if (!m_pointer)
            throw ComError(E_POINTER);
        return *m_pointer;
    }
    Interface* Get() const { return m_pointer; }
    explicit operator bool() const { return m_pointer != nullptr; }
    friend bool operator==(const Ptr& left, const Ptr& right) { return left.m_pointer == right.m_pointer; }

    // Another interface of the same object; empty when it has none such, or when this pointer is empty.
    template <class Other>
    Ptr<Other> As() const
    {
        void* result = nullptr;
        if (m_pointer)
        {
            const HRESULT outcome = m_pointer->QueryInterface(Other::Iid, &result);
            if (outcome != E_NOINTERFACE)
                Check(outcome);
        }
        return Ptr<Other>::Adopt(static_cast<Other*>(result));
    }

    void Reset()
    {
        if (Interface* pointer = std::exchange(m_pointer, nullptr))
            pointer->Release();
    }
    // Hands the reference to the caller.
    Interface* Detach() { return std::exchange(m_pointer, nullptr); }
    // For an out-argument: drops what is held and gives the place to fill.
    Interface** Receive()
    {
        Reset();
        return &m_pointer;
    }

private:
    Interface* m_pointer = nullptr;
};

// Objects and locks that keep the module loaded whose code makes them.
class ModuleLock
{
public:
    ModuleLock() { Lock(); }
    ~ModuleLock() { Unlock(); }
    ModuleLock(const ModuleLock&) = delete;
    ModuleLock& operator=(const ModuleLock&) = delete;

    static void Lock() { ++s_count; }
    static void Unlock() { --s_count; }
    static bool Any() { return s_count != 0; }

private:
    // Every library has its own.
    [[gnu::visibility("hidden")]] static inline std::atomic<std::uint32_t> s_count = 0;
};

// Implements counting and queries for a class of COM interfaces: `class CThing : public Com::Object<IOne, ITwo>`.
// It begins with no reference; make it with `Com::Make<CThing>(...)`.
template <class... Interfaces>
class Object : public Interfaces...
{
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    HRESULT QueryInterface(const Guid& iid, void** result) override
    {
        if (!result)
            return E_POINTER;
        *result = nullptr;
        if (iid == IUnknown::Iid)
            *result = static_cast<IUnknown*>(static_cast<First*>(this));
        else
            (void)(Find<Interfaces>(iid, result) || ...);
        if (!*result)
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }
    std::uint32_t AddRef() override { return ++m_references; }
    std::uint32_t Release() override
    {
        const std::uint32_t left = --m_references;
        if (left == 0)
        {
            // A destructor may still lend the object to others: it must not end twice.
            m_references = ending;
            Destroy();
        }
        return left;
    }
    // For code that runs in the object without holding it. False, and nothing is added, when nobody holds it any more.
    bool TryAddRef()
    {
        std::uint32_t references = m_references;
        while (references != 0 && references < ending)
            if (m_references.compare_exchange_weak(references, references + 1))
                return true;
        return false;
    }

protected:
    // When the last reference has gone.
    virtual void Destroy() { delete this; }

private:
    using First = std::tuple_element_t<0, std::tuple<Interfaces...>>;
    static constexpr std::uint32_t ending = 1U << 30;

    template <class Interface>
    bool Find(const Guid& iid, void** result)
    {
        if (iid == Interface::Iid || (std::is_base_of_v<IDispatch, Interface> && iid == IDispatch::Iid))
            *result = static_cast<Interface*>(this);
        return *result != nullptr;
    }

    std::atomic<std::uint32_t> m_references = 0;
    ModuleLock m_module;
};

// Adds interfaces to a class of objects: `class CMore : public Com::Extension<CThing, IThree>`.
template <class Base, class... Interfaces>
class Extension : public Base, public Interfaces...
{
public:
    using Base::Base;

    HRESULT QueryInterface(const Guid& iid, void** result) override
    {
        if (const HRESULT found = Base::QueryInterface(iid, result); found != E_NOINTERFACE)
            return found;
        if (!((iid == Interfaces::Iid && (*result = static_cast<Interfaces*>(this))) || ...))
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }
    std::uint32_t AddRef() override { return Base::AddRef(); }
    std::uint32_t Release() override { return Base::Release(); }
};

template <class Class, class... Arguments>
Ptr<Class> Make(Arguments&&... arguments)
{
    return Ptr<Class>(new Class(std::forward<Arguments>(arguments)...));
}
}
