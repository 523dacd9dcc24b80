/*
 * Checks what the gauge's menus, printouts and methods make of the current values. UserInterface
 * fetches layout documents for one user interface and one store and counts what is in them.
 * GaugeUser plays the person at the window: Run starts a method, the view's news brings each page
 * to Answer, and Answer sends it back filled in while Run waits. Entries must therefore be in
 * place before the method starts.
 */
#include "tests/SecondDtm/GaugePlant.h"
#include "tests/SecondDtm/Menus.h"

#include <deque>

namespace
{
// Asks the DTM anew at each call, so the same object shows the layout before and after a value
// changes. It only refers to the plant, which has to outlive it.
struct UserInterface
{
    std::size_t CountMenus() const
    {
        return Xml::Document::Parse(DTMFixture::Answer([&](auto* layout) {
                   return plant.dtm->GetLayoutDescription(Com::Bstr(id).Get(), store, layout);
               }))
            .SelectAll("//Entry")
            .size();
    }
    Xml::Document GetView(std::int32_t view) const
    {
        return Xml::Document::Parse(DTMFixture::Answer(
            [&](auto* layout) { return plant.dtm->GetViewLayout(Com::Bstr(id).Get(), store, view, layout); }));
    }
    std::size_t CountNumbers(std::int32_t view) const { return GetView(view).SelectAll("//FdtNumericControl").size(); }

    const GaugePlant& plant;
    std::string_view id;
    std::int32_t store;
};
}

TEST_CASE("a menu shows what the values call for, and a view without an entry is found by its name")
{
    GaugePlant plant;
    plant.ConnectGauge();
    const UserInterface own{plant, Gauge::ownUserInterface, Plant::online};
    CHECK(own.GetView(2).Select("//GaugeDial/@tag").Value() == std::to_string(Gauge::pressure));
    // Only the damping is numeric at first: the pressure is a dial, and the limits stay away while
    // the store holds no alarm action. Reading the action from the device adds both limits, which
    // makes 3.
    CHECK(own.CountNumbers(2) == 1);
    CHECK(plant.Read(Gauge::alarm_action));
    plant.Settle();
    CHECK(own.CountNumbers(2) == 3);

    // The service view has no entry in the navigation, so its number is asked for by name. The
    // location is its only packed ASCII field.
    Com::Variant view;
    REQUIRE(Com::Succeeded(plant.dtm->GetItem(Com::Bstr("ServiceView").Get(), view.Receive())));
    CHECK(own.GetView(std::stoi(view.ToText())).Select("//FdtPackedAsciiControl"));
    // There are two menus, but the service view is kept out of the navigation and does not count.
    CHECK(own.CountMenus() == 1);
}

TEST_CASE("a whole menu comes and goes with the values")
{
    const GaugePlant plant;
    const UserInterface offline{plant, Fdt::offlineUserInterface, Plant::offline};
    constexpr int alarms = 4;
    // The alarm menu hangs on HasAlarm as a whole, so its view has no numbers either until an
    // action is chosen.
    CHECK(offline.CountMenus() == 1);
    CHECK(offline.CountNumbers(alarms) == 0);
    CHECK(plant.Edit(Plant::offline, Gauge::alarm_action, "1") == "");
    CHECK(offline.CountMenus() == 2);
    CHECK(offline.CountNumbers(alarms) == 2);
}

TEST_CASE("what is printed for a function follows the values, until somebody hands over a document")
{
    GaugePlant plant;
    plant.ConnectGauge();
    CHECK(plant.Print(Gauge::serviceFunction).find("Upper alarm limit") == std::string::npos);
    CHECK(plant.Edit(Plant::offline, Gauge::alarm_action, "2") == "");
    CHECK(plant.Print(Gauge::serviceFunction).find("Upper alarm limit") != std::string::npos);

    const auto set = [&](std::string_view report) {
        return plant.Ok([&](auto* ok) {
            return plant.dtm->SetItem(Com::Bstr("ServiceReport").Get(), Com::Variant(report).Get(), ok);
        });
    };
    CHECK(set("<FDT/>"));
    CHECK(plant.Print(Gauge::serviceFunction) == "<FDT/>");
    // An empty report takes the document back, and the printout is made from the values again.
    CHECK(set(""));
    CHECK(plant.Print(Gauge::serviceFunction).find("Upper alarm limit") != std::string::npos);
}

namespace
{
// Answers the pages of a method: with the next entries, as far as the page asks for some.
struct GaugeUser
{
    // The handler holds a pointer to this object, so the object has to stay where it is while news
    // can come.
    explicit GaugeUser(GaugePlant& gaugePlant) : plant(gaugePlant)
    {
        view->onNews = [this](std::int32_t notification) {
            // The news is a number followed by the page, so parsing begins at the first angle
            // bracket.
            if (static_cast<Fdt::Notification>(notification) == Fdt::Notification::MethodPage)
                Answer(Xml::Document::Parse(view->news.back().substr(view->news.back().find('<'))));
        };
    }

    void Run(std::string_view method, std::deque<std::string> newEntries)
    {
        // All three are set before the start, since a page may come during the call. Emptying the
        // news also keeps a 5001 of an earlier run from ending the wait below.
        entries = std::move(newEntries);
        pages.clear();
        view->news.clear();
        REQUIRE(plant.Ok([&](auto* ok) {
            return plant.dtm->StartMethod(Com::Bstr(Gauge::ownUserInterface).Get(), Com::Bstr(method).Get(), ok);
        }));
        CHECK(plant.WaitUntil([&] { return view->Count("5001") == 1; }));
    }
    void Answer(const Xml::Document& page)
    {
        // A page without a label is noted as an empty text, so that pages keeps one element for
        // each page.
        pages.push_back(page.Select("//ControlData/@label") ? page.Select("//ControlData/@label").Value() : "");
        for (const Xml::Node& value : page.SelectAll("//Response/Value"))
        {
            // Changes the page itself, which is then sent back. A run needs at least as many
            // entries as its pages have values: "H3" and "12" fill the two of set_location.
            value.SetAttribute("value", entries.front());
            entries.pop_front();
        }
        CHECK(plant.Ok([&](auto* ok) { return plant.dtm->SetMethodResponse(Com::Bstr(page.ToXml()).Get(), ok); }));
    }

    GaugePlant& plant;
    // Initialised from plant, which therefore has to be declared before it.
    Com::Ptr<CView> view = plant.Plant::Show(Gauge::ownUserInterface);
    std::deque<std::string> entries;
    std::vector<std::string> pages;
};
}

TEST_CASE("a method sends again, tries values out, and asks for what is no parameter")
{
    GaugePlant plant;
    plant.ConnectGauge();
    GaugeUser user(plant);
    CHECK(plant.Read(Gauge::upper_alarm));

    user.Run("reset_overloads", {});
    CHECK(user.pages == std::vector<std::string>{"The overloads are counted anew."});
    CHECK(plant.GetValue(Plant::online, Gauge::overload_count) == "0");

    user.Run("check_alarm", {"4"});
    CHECK(user.pages.back() == "There would be an alarm: 4.50 is above 4.00.");
    // The 4 was tried on a copy, so the store still has the limit read at the beginning.
    CHECK(plant.GetValue(Plant::online, Gauge::upper_alarm) == "10.00");

    user.Run("set_location", {"H3", "12"});
    // Read back from the device, so the text does not merely come from what the method has put
    // into the store.
    CHECK(plant.Read(Gauge::location));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Gauge::location) == "H3-12");
    plant.Hide(Gauge::ownUserInterface);
}
