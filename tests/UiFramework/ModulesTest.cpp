/*
 * Loads each of two control libraries from the build folder, creates its control through the class
 * registry and takes it through one short life with a fake core: ask for the window, put it into a
 * frame, Init, PrepareToRelease.
 */
#include "tests/UiFramework/FakeCore.h"

#include "Platform/Com/ClassRegistry.h"

#include <QApplication>
#include <QWidget>
#include <doctest/doctest.h>

TEST_CASE("a frame finds both controls by their names and embeds their windows")
{
    for (const std::string name : {"Kestrane_Online", "Kestrane_Offline"})
    {
        CAPTURE(name);
        REQUIRE(Com::RegisterServer(std::filesystem::path(BINARY_DIR) / (name + ".so")) == Com::S_OK);
        const auto entry = Com::FindClass(name + ".UICtrl");
        REQUIRE(entry);
        const auto control = Com::Create<Fdt::IDtmActiveXControl>(entry->classId);
        void* window = nullptr;
        REQUIRE(control.As<Fdt::IOleWindow>()->GetWindow(&window) == Com::S_OK);
        QWidget frame;
        // The window travels as void*, so this cast relies on the control handing out a QWidget of
        // this same process.
        static_cast<QWidget*>(window)->setParent(&frame);
        frame.show();

        const auto core = Com::Make<CFakeCore>();
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        const Com::Bstr call("<FDT xmlns='x-schema:DTMFunctionCallSchema.xml'/>");
        REQUIRE(control->Init(Com::Bstr("tag").Get(), call.Get(), core.Get(), &ok) == Com::S_OK);
        CHECK(ok == Com::VARIANT_TRUE);
        // front() makes the order count too: registering must be the first call that the core
        // gets.
        CHECK(core->calls.front() == fmt::format("RegisterActiveXControl {}.UICtrl tag -1", name));
        CHECK(control->PrepareToRelease(&ok) == Com::S_OK);
        CHECK(ok == Com::VARIANT_TRUE);
        CHECK_FALSE(core->registeredControl);
    }
}
