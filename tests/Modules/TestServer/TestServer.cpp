/*
 * A small COM server in a module of its own: DllRegisterServer enters the class with the path of
 * this module, DllGetClassObject hands out a factory, and the factory makes the test object.
 */
#include "Platform/Com/ClassRegistry.h"
#include "Platform/Com/Stream.h"
#include "Platform/System/Files.h"

using namespace Com;

namespace
{
constexpr Guid classId = "{0B1E2C7A-3C1D-4C5E-8F0A-6D2B9E4F7A10}"_guid;

// Tells its class, and whether it was ever changed.
class CTestObject final : public Object<IPersistStreamInit>
{
public:
    HRESULT GetClassID(Guid* id) override
    {
        *id = classId;
        return S_OK;
    }
    // S_FALSE is the answer for an unchanged object; S_OK would say that it has something to save.
    HRESULT IsDirty() override { return S_FALSE; }
    HRESULT Load(IStream*) override { return E_NOTIMPL; }
    HRESULT Save(IStream*, bool) override { return E_NOTIMPL; }
    HRESULT GetSizeMax(std::uint64_t*) override { return E_NOTIMPL; }
    HRESULT InitNew() override { return S_OK; }
};
}

extern "C" HRESULT DllGetClassObject(const Guid& id, const Guid& iid, void** result)
{
    if (id != classId)
        return CLASS_E_CLASSNOTAVAILABLE;
    return Make<ClassFactory>([]() -> Ptr<IUnknown> { return Make<CTestObject>(); })->QueryInterface(iid, result);
}

extern "C" HRESULT DllCanUnloadNow()
{
    // S_OK permits unloading, so it has to wait until no lock is held; otherwise code still in use
    // would disappear.
    return ModuleLock::Any() ? S_FALSE : S_OK;
}

extern "C" HRESULT DllRegisterServer()
{
    RegisterClass({classId, "Test.Server.1", "Test.Server", System::ModuleFile()});
    return S_OK;
}

extern "C" HRESULT DllUnregisterServer()
{
    UnregisterClass(classId);
    return S_OK;
}
