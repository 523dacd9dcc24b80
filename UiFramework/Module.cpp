#include "Platform/System/Files.h"
#include "UiFramework/Shell/ControlClass.h"

#define ENTRY_POINT extern "C" [[gnu::visibility("default")]] Com::HRESULT

ENTRY_POINT DllGetClassObject(const Com::Guid& classId, const Com::Guid& iid, void** result)
{
    if (classId != controlClass.classId)
        return Com::CLASS_E_CLASSNOTAVAILABLE;
    return Com::Make<Com::ClassFactory>(controlClass.create)->QueryInterface(iid, result);
}

ENTRY_POINT DllCanUnloadNow()
{
    return Com::ModuleLock::Any() ? Com::S_FALSE : Com::S_OK;
}

ENTRY_POINT DllRegisterServer()
{
    Com::RegisterClass(
        {controlClass.classId, controlClass.progId, controlClass.versionIndependentProgId, System::ModuleFile()});
    return Com::S_OK;
}

ENTRY_POINT DllUnregisterServer()
{
    Com::UnregisterClass(controlClass.classId);
    return Com::S_OK;
}
