/*
 * Works the gauge's control as a user does, by captions, button texts and values, against a plant
 * with a gauge connected to it. GaugeWindow opens the control for one function in its constructor
 * and has it prepare for release in its destructor, so a test connects the gauge first, makes the
 * window and then drives `user`.
 */
#include "UiFramework/Shell/UICtrl.h"
#include "tests/SecondDtm/GaugePlant.h"
#include "tests/SecondDtm/Menus.h"
#include "tests/SecondDtm/Windows/GaugeEditModel.h"
#include "tests/Windows/Engineer.h"

namespace
{
// The gauge's own control as a frame opens it for one of the DTM's functions.
struct GaugeWindow
{
    GaugeWindow(const GaugePlant& plant, std::int32_t functionId)
    {
        window.resize(window.sizeHint());
        window.show();
        CHECK(plant.Ok([&](auto* ok) {
            return control->Init(Com::Bstr("tag-1").Get(), plant.MakeCall(functionId).Get(), plant.dtm.Get(), ok);
        }));
    }
    ~GaugeWindow()
    {
        CHECK(GaugePlant::Ok([&](auto* ok) { return control->PrepareToRelease(ok); }));
    }

    // REQUIRE ends the test on failure; otherwise the null pointer would be bound to the reference
    // `window`.
    static QWidget& GetWindow(CUICtrl& control)
    {
        void* window = nullptr;
        REQUIRE(control.GetWindow(&window) == Com::S_OK);
        return *static_cast<QWidget*>(window);
    }

    // The order of these members matters: `window` is taken from `control`, and `user` works on
    // `window`.
    Com::Ptr<CUICtrl> control =
        Com::Make<CUICtrl>(std::string(Gauge::ownUserInterface), std::make_unique<CGaugeEditModel>());
    QWidget& window = GetWindow(*control);
    Engineer user{window};
};
}

TEST_CASE("another device has a control of its own")
{
    GaugePlant plant;
    plant.ConnectGauge();
    GaugeWindow gauge(plant, Fdt::onlineFunction);
    gauge.user.AwaitValue("Upper alarm limit", "10.00");
    gauge.user.Picture("gauge");

    gauge.user.Press("Nothing");
    gauge.user.Await("no limits", [&] { return !gauge.user.Sees("Upper alarm limit"); });
}

TEST_CASE("a function opens a view that has no entry, with checks of its own")
{
    GaugePlant plant;
    plant.ConnectGauge();
    GaugeWindow gauge(plant, Gauge::serviceFunction);
    gauge.user.AwaitValue("Location", "H1-7");
    gauge.user.Enter("Location", "HALL");
    gauge.user.Await("a complaint",
                     [&] { return gauge.user.ReadState("Location").find("H3-12") != std::string::npos; });
    gauge.user.Picture("gauge-service");
    gauge.user.Enter("Location", "H1-8");
    gauge.user.AwaitValue("Location", "H1-8");

    gauge.user.Press("Set location");
    gauge.user.Enter("Building", "h3");
    gauge.user.Enter("Room", "100");
    gauge.user.Picture("gauge-location");
    // Room 100 keeps OK from being pressed and room 12 frees it. The building typed as h3 arrives
    // as H3-12.
    CHECK_FALSE(gauge.user.CanPress("OK"));
    gauge.user.Enter("Room", "12");
    gauge.user.Press("OK");
    gauge.user.AwaitValue("Location", "H3-12");

    gauge.user.OpenView("Pressure gauge");
    gauge.user.AwaitValue("Damping", "0.8");
}
