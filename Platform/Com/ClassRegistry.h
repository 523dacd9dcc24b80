#pragma once

#include "Platform/Com/Unknown.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Com
{
struct IClassFactory : IUnknown
{
    static constexpr Guid Iid = "{00000001-0000-0000-C000-000000000046}"_guid;

    virtual HRESULT CreateInstance(IUnknown* outer, const Guid& iid, void** result) = 0;
    virtual HRESULT LockServer(bool lock) = 0;
};

// Makes objects of one class with a function `Ptr<IUnknown>()`, which may throw.
class ClassFactory final : public Object<IClassFactory>
{
public:
    using Creator = Ptr<IUnknown> (*)();

    explicit ClassFactory(Creator create) : m_create(create) {}

    HRESULT CreateInstance(IUnknown* outer, const Guid& iid, void** result) override
    {
        if (!result)
            return E_POINTER;
        *result = nullptr;
        if (outer)
            return CLASS_E_NOAGGREGATION;
        try
        {
            return m_create()->QueryInterface(iid, result);
        }
        catch (const ComError& error)
        {
            SetErrorInfo(error.Info());
            return error.Result();
        }
        catch (const std::exception& error)
        {
            SetErrorInfo({error.what(), {}});
            return E_FAIL;
        }
    }
    HRESULT LockServer(bool lock) override
    {
        lock ? ModuleLock::Lock() : ModuleLock::Unlock();
        return S_OK;
    }

private:
    Creator m_create;
};

struct ClassEntry
{
    Guid classId;
    std::string progId;
    // "Kestrane_DTMs.DTMCore" for the ProgID "Kestrane_DTMs.DTMCore.1".
    std::string versionIndependentProgId;
    // The shared library that makes its objects; empty for a class with a factory of this process.
    std::filesystem::path server;
    // What its objects are, for those who look for such a thing without knowing the class.
    std::vector<Guid> categories = {};
};

// The classes that this process can create: registered by the servers themselves, or here with a factory.
void RegisterClass(const ClassEntry& entry, Ptr<IClassFactory> factory = nullptr);
void UnregisterClass(const Guid& classId);
std::optional<ClassEntry> FindClass(const Guid& classId);
// Either form of the ProgID, in any case.
std::optional<ClassEntry> FindClass(std::string_view progId);
std::optional<ClassEntry> FindClassOfCategory(const Guid& category);

// A server is a shared library with four entry points:
//   extern "C" HRESULT DllGetClassObject(const Guid& classId, const Guid& iid, void** result);
//   extern "C" HRESULT DllCanUnloadNow();      S_FALSE while something of it lives
//   extern "C" HRESULT DllRegisterServer();    calls `RegisterClass` with its own file as the server
//   extern "C" HRESULT DllUnregisterServer();
// Registering loads it, once and for all, and lets it register its classes.
HRESULT RegisterServer(const std::filesystem::path& library);
HRESULT UnregisterServer(const std::filesystem::path& library);

HRESULT CreateInstance(const Guid& classId, const Guid& iid, void** result);

template <class Interface>
Ptr<Interface> Create(const Guid& classId)
{
    void* result = nullptr;
    Check(CreateInstance(classId, Interface::Iid, &result));
    return Ptr<Interface>::Adopt(static_cast<Interface*>(result));
}
}
