#include "Platform/Com/ServerClass.h"
#include "Platform/System/Files.h"

#define ENTRY_POINT extern "C" [[gnu::visibility("default")]] Com::HRESULT

ENTRY_POINT DllGetClassObject(const Com::Guid& classId, const Com::Guid& iid, void** result)
{
    if (classId != Com::serverClass.classId)
        return Com::CLASS_E_CLASSNOTAVAILABLE;
    return Com::Make<Com::ClassFactory>(Com::serverClass.create)->QueryInterface(iid, result);
}

ENTRY_POINT DllCanUnloadNow()
{
    return Com::ModuleLock::Any() ? Com::S_FALSE : Com::S_OK;
}

ENTRY_POINT DllRegisterServer()
{
    const auto& [classId, name, create, categories] = Com::serverClass;
    const std::string progId(name);
    Com::RegisterClass({classId, progId + ".1", progId, System::ModuleFile(), {categories.begin(), categories.end()}});
    return Com::S_OK;
}

ENTRY_POINT DllUnregisterServer()
{
    Com::UnregisterClass(Com::serverClass.classId);
    return Com::S_OK;
}
