#include "Platform/Com/ClassRegistry.h"

#include "Platform/Text/Text.h"

#include <algorithm>
#include <dlfcn.h>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

namespace Com
{
namespace
{
using Path = std::filesystem::path;
using Library = std::shared_ptr<void>;

struct RegisteredClass
{
    ClassEntry entry;
    Ptr<IClassFactory> factory;
};

struct Registry
{
    // Recursive: a server that is asked whether it may go can look something up.
    std::recursive_mutex mutex;
    std::vector<RegisteredClass> classes;
    std::map<Path, Library> libraries;
};

// Used before and after all other statics.
Registry& TheRegistry()
{
    static auto& registry = *new Registry;
    return registry;
}

Library Load(const Path& file)
{
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    Library& library = registry.libraries[std::filesystem::absolute(file).lexically_normal()];
    if (library)
        return library;
    if (void* handle = dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL))
        library.reset(handle, dlclose);
    else
        SetErrorInfo({dlerror(), file.string()});
    return library;
}

// Calls an entry point of a library.
template <class... Parameters, class... Arguments>
HRESULT CallEntry(const Library& library, const char* name, HRESULT (*)(Parameters...), Arguments&&... arguments)
{
    if (!library)
        return CO_E_DLLNOTFOUND;
    const auto entry = reinterpret_cast<HRESULT (*)(Parameters...)>(dlsym(library.get(), name));
    return entry ? entry(std::forward<Arguments>(arguments)...) : CO_E_ERRORINDLL;
}

using NoArguments = HRESULT (*)();
using GetClassObject = HRESULT (*)(const Guid&, const Guid&, void**);

template <class Condition>
std::optional<RegisteredClass> Find(Condition condition)
{
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    const auto found = std::ranges::find_if(registry.classes, condition, &RegisteredClass::entry);
    return found == registry.classes.end() ? std::nullopt : std::optional(*found);
}

auto HasId(const Guid& classId)
{
    return [classId](const ClassEntry& entry) { return entry.classId == classId; };
}

std::optional<ClassEntry> EntryOf(const std::optional<RegisteredClass>& found)
{
    return found ? std::optional(found->entry) : std::nullopt;
}
}

void RegisterClass(ClassEntry entry, Ptr<IClassFactory> factory)
{
    UnregisterClass(entry.classId);
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    registry.classes.push_back({std::move(entry), std::move(factory)});
}

void UnregisterClass(const Guid& classId)
{
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    std::erase_if(registry.classes, [&](const RegisteredClass& known) { return HasId(classId)(known.entry); });
}

std::optional<ClassEntry> FindClass(const Guid& classId)
{
    return EntryOf(Find(HasId(classId)));
}

std::optional<ClassEntry> FindClass(std::string_view progId)
{
    return EntryOf(Find([progId](const ClassEntry& entry) {
        return Text::EqualsIgnoringCase(entry.progId, progId) ||
               Text::EqualsIgnoringCase(entry.versionIndependentProgId, progId);
    }));
}

HRESULT RegisterServer(const Path& library)
{
    return CallEntry(Load(library), "DllRegisterServer", NoArguments());
}

HRESULT UnregisterServer(const Path& library)
{
    return CallEntry(Load(library), "DllUnregisterServer", NoArguments());
}

void FreeUnusedLibraries()
{
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    // One that is being called has a second owner.
    std::erase_if(registry.libraries, [](const auto& entry) {
        const Library& library = entry.second;
        return !library || (library.use_count() == 1 && CallEntry(library, "DllCanUnloadNow", NoArguments()) == S_OK);
    });
}

HRESULT CreateInstance(const Guid& classId, const Guid& iid, void** result)
{
    if (!result)
        return E_POINTER;
    *result = nullptr;
    const auto found = Find(HasId(classId));
    if (!found)
        return REGDB_E_CLASSNOTREG;
    // Held until the factory is gone.
    const Library library = found->factory ? nullptr : Load(found->entry.server);
    Ptr<IClassFactory> factory = found->factory;
    if (!factory)
    {
        void* made = nullptr;
        const HRESULT outcome =
            CallEntry(library, "DllGetClassObject", GetClassObject(), classId, IClassFactory::Iid, &made);
        if (Failed(outcome))
            return outcome;
        factory = Ptr<IClassFactory>::Adopt(static_cast<IClassFactory*>(made));
    }
    return factory->CreateInstance(nullptr, iid, result);
}
}
