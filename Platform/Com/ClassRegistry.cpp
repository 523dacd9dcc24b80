#include "Platform/Com/ClassRegistry.h"

#include "Platform/Text/Text.h"

#include <algorithm>
#include <dlfcn.h>
#include <map>
#include <mutex>

namespace Com
{
namespace
{
using Path = std::filesystem::path;

struct RegisteredClass
{
    ClassEntry entry;
    Ptr<IClassFactory> factory;
};

struct Registry
{
    std::mutex mutex;
    std::map<Guid, RegisteredClass> classes;
};

// Used before and after all other statics.
Registry& TheRegistry()
{
    static auto& registry = *new Registry;
    return registry;
}

// Calls an entry point of a library, which stays loaded from then on.
template <class Entry, class... Arguments>
HRESULT CallEntry(const Path& library, const char* name, Arguments&&... arguments)
{
    void* handle = dlopen(library.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!handle)
    {
        SetErrorInfo({dlerror(), library.string()});
        return CO_E_DLLNOTFOUND;
    }
    const auto entry = reinterpret_cast<Entry*>(dlsym(handle, name));
    return entry ? entry(std::forward<Arguments>(arguments)...) : CO_E_ERRORINDLL;
}

using NoArguments = HRESULT();
using GetClassObject = HRESULT(const Guid&, const Guid&, void**);

template <class Condition>
std::optional<RegisteredClass> Find(Condition condition)
{
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    for (const auto& [classId, known] : registry.classes)
        if (condition(known.entry))
            return known;
    return std::nullopt;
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

void RegisterClass(const ClassEntry& entry, Ptr<IClassFactory> factory)
{
    UnregisterClass(entry.classId);
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    registry.classes[entry.classId] = {entry, std::move(factory)};
}

void UnregisterClass(const Guid& classId)
{
    Registry& registry = TheRegistry();
    std::unique_lock lock(registry.mutex);
    const auto removed = registry.classes.extract(classId);
    // The factory goes with the lock open.
    lock.unlock();
}

std::optional<ClassEntry> FindClass(const Guid& classId)
{
    return EntryOf(Find(HasId(classId)));
}

std::optional<ClassEntry> FindClass(std::string_view progId)
{
    return EntryOf(Find([progId](const ClassEntry& entry) {
        return !progId.empty() && (Text::EqualsIgnoringCase(entry.progId, progId) ||
                                   Text::EqualsIgnoringCase(entry.versionIndependentProgId, progId));
    }));
}

std::optional<ClassEntry> FindClassOfCategory(const Guid& category)
{
    return EntryOf(Find([&](const ClassEntry& entry) { return std::ranges::count(entry.categories, category) > 0; }));
}

HRESULT RegisterServer(const Path& library)
{
    return CallEntry<NoArguments>(library, "DllRegisterServer");
}

HRESULT UnregisterServer(const Path& library)
{
    return CallEntry<NoArguments>(library, "DllUnregisterServer");
}

HRESULT CreateInstance(const Guid& classId, const Guid& iid, void** result)
{
    if (!result)
        return E_POINTER;
    *result = nullptr;
    const auto found = Find(HasId(classId));
    if (!found)
        return REGDB_E_CLASSNOTREG;
    Ptr<IClassFactory> factory = found->factory;
    if (!factory)
    {
        void* made = nullptr;
        const HRESULT outcome =
            CallEntry<GetClassObject>(found->entry.server, "DllGetClassObject", classId, IClassFactory::Iid, &made);
        if (Failed(outcome))
            return outcome;
        factory = Ptr<IClassFactory>::Adopt(static_cast<IClassFactory*>(made));
    }
    return factory->CreateInstance(nullptr, iid, result);
}
}
