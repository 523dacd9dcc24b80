/*
 * Has a control drop its DTM in the middle of a call from that DTM, and checks that the DTM still
 * comes to its end. Control and DTM hold each other at first; the count of the control shows when
 * the DTM has let go.
 */
#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Platform/Com/Apartment.h"
#include "Platform/Com/ClassRegistry.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

namespace
{
// Lets its DTM go as soon as it is told something.
struct CImpatientControl final : Com::Object<Fdt::IUpdateUI>
{
    Com::HRESULT UpdateUI(std::int32_t, Com::VARIANT) override
    {
        // The caller is the DTM itself, so its last reference goes while its own call is still
        // under way.
        dtm.Reset();
        return Com::S_OK;
    }

    Com::Ptr<Fdt::IDtm> dtm;
};
}

TEST_CASE("the last reference to a DTM can go within a call from one of its own threads")
{
    const Com::Apartment apartment;
    RegisterServers();
    const auto control = Com::Make<CImpatientControl>();
    control->dtm = Com::Create<Fdt::IDtm>(Fdt::dtmCoreClass);
    Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
    control->dtm.As<Fdt::IDTMBaseServices>()->RegisterActiveXControl(
        Com::Bstr("Control").Get(), Com::Bstr("1").Get(), control.As<Com::IUnknown>().Get(), Com::VARIANT_FALSE, &ok);
    REQUIRE(ok == Com::VARIANT_TRUE);
    REQUIRE(control->dtm.As<Com::IPersistStreamInit>()->InitNew() == Com::S_OK);
    CConsole console;
    control->dtm->Environment(Com::Bstr("1").Get(), Com::Make<CDtmSite>(console).Get(), &ok);
    control->dtm->SetLanguage(7, &ok);
    REQUIRE(ok == Com::VARIANT_TRUE);

    // The DTM gives the control back when it has ended.
    const auto isOnlyHere = [&] {
        // Release returns the count that is left, and the pair leaves it unchanged. 1 means that
        // only `control` holds the object.
        control->AddRef();
        return control->Release() == 1;
    };
    System::Event never;
    for (int wait = 0; wait < 1000 && !isOnlyHere(); ++wait)
        System::Wait(never, System::Milliseconds(10), System::Serve::Everything);
    // Only UpdateUI empties this pointer, so this also proves that the control was told something.
    CHECK_FALSE(control->dtm);
    CHECK(isOnlyHere());
}
