#pragma once

#include "Platform/Com/Unknown.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Com
{
struct IClassFactory : IUnknown
{
    static constexpr Guid Iid = "{00000001-0000-0000-C000-000000000046}"_guid;

    virtual HRESULT CreateInstance(IUnknown* outer, const Guid& iid, void** result) = 0;
    virtual HRESULT LockServer(bool lock) = 0;
};

// Makes objects of one class with a function `Ptr<IUnknown>()`.
Ptr<IClassFactory> MakeClassFactory(Ptr<IUnknown> (*create)());

struct ClassEntry
{
    Guid classId;
    std::string progId;
    // "Kestrane_DTMs.DTMCore" for the ProgID "Kestrane_DTMs.DTMCore.1".
    std::string versionIndependentProgId;
    std::filesystem::path server;
};

// The classes that this process can create: registered by the servers themselves, or here with a factory.
void RegisterClass(ClassEntry entry);
void RegisterClass(ClassEntry entry, Ptr<IClassFactory> factory);
void UnregisterClass(const Guid& classId);
std::optional<ClassEntry> FindClass(const Guid& classId);
// Either form of the ProgID.
std::optional<ClassEntry> FindClass(std::string_view progId);

// A server is a shared library with the entry points `DllGetClassObject`, `DllCanUnloadNow`, `DllRegisterServer` and
// `DllUnregisterServer`. Registering loads it and lets it register its classes.
HRESULT RegisterServer(const std::filesystem::path& library);
HRESULT UnregisterServer(const std::filesystem::path& library);
// Unloads the servers that allow it.
void FreeUnusedLibraries();

HRESULT CreateInstance(const Guid& classId, const Guid& iid, void** result);

template <class Interface>
Ptr<Interface> Create(const Guid& classId)
{
    void* result = nullptr;
    Check(CreateInstance(classId, Interface::Iid, &result));
    return Ptr<Interface>::Adopt(static_cast<Interface*>(result));
}
}
