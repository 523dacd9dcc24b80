/*
 * Runs the gauge's DTM against a test plant and checks edits, transfers, stored data, functions
 * and the channel for displays. Each case builds its own GaugePlant, connects it where the online
 * store or the device matters, and then compares what the DTM, the frame or the log tells. Edit
 * answers with an empty text when a value is taken and with something else when it is not. Reads,
 * writes and transfers go on after their call has returned, so Settle, WaitFor or WaitUntil has to
 * come before the check that depends on them.
 */
#include "Platform/System/Files.h"
#include "tests/SecondDtm/GaugePlant.h"
#include "tests/SecondDtm/Parameters.h"
#include "tests/TemporaryFolder.h"

namespace
{
using DTMFixture::Answer;
using DTMFixture::Lines;

// Gives 0 for a file that cannot be read as well as for one without a match, because a failed read
// is replaced by an empty text.
std::ptrdiff_t CountLines(const std::string& file, std::string_view begin)
{
    std::istringstream text(System::ReadFile(file).value_or(""));
    std::ptrdiff_t count = 0;
    for (std::string line; std::getline(text, line);)
        count += line.starts_with(begin);
    return count;
}
}

TEST_CASE("another device is a description and a few overrides")
{
    GaugePlant plant;
    plant.ConnectGauge();
    CHECK(plant.Read(Gauge::pressure));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Gauge::pressure) == "4.50");

    // The plant's overview hears of the pressure alone.
    const auto overview = plant.Show(Fdt::observeUserInterface);
    // Damping is read before the pressure, so its read has already been asked for when the wait
    // below ends.
    CHECK(plant.Read(Gauge::damping));
    CHECK(plant.Read(Gauge::pressure));
    // Without this wait the next check could pass on nothing, with both counts at 0. The unary
    // plus turns the enumerator into its number, so the text looked for is "100 100".
    CHECK(Plant::WaitUntil([&] { return overview->Count(fmt::format("100 {}", +Gauge::pressure)) > 0; }));
    CHECK(overview->Count("100 ") == overview->Count(fmt::format("100 {}", +Gauge::pressure)));
    plant.Hide(Fdt::observeUserInterface);

    // It counts in steps of its own.
    CHECK(plant.Edit(Plant::online, Gauge::damping, "3.2") == "");
    CHECK(plant.Write(Gauge::damping));
    CHECK(plant.Read(Gauge::damping));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Gauge::damping) == "3.2");
    // The last step, 9, stands for 51.2 seconds, so 60 lies outside the range.
    CHECK(plant.Edit(Plant::online, Gauge::damping, "60") != "");
    // Its limits keep their meaning in another unit.
    CHECK(plant.Edit(Plant::offline, Gauge::pressure_unit, "8") == "");
    // Nobody has edited the limit: its default of 10 bar is shown as 10000 mbar once the unit is
    // 8.
    CHECK(plant.GetValue(Plant::offline, Gauge::upper_alarm) == "10000.00");
}

TEST_CASE("a value that does not fit beside another one is taken and marked, and the device says why it refuses it")
{
    GaugePlant plant;
    // The upper limit is still at its default of 10, so 20 crosses it. Edit accepts the value all
    // the same, and only the mark tells of the conflict.
    CHECK(plant.Edit(Plant::offline, Gauge::lower_alarm, "20") == "");
    CHECK(plant.GetValue(Plant::offline, Gauge::lower_alarm) == "20.00");
    const std::string reason = GetLanguageText("limits_crossed");
    CHECK(plant.GetShown(Plant::offline, Gauge::lower_alarm, "semanticError") == reason);
    // Editing the upper limit has to clear the mark of the lower one, since the check looks at
    // both values: 20 is below 30.
    CHECK(plant.Edit(Plant::offline, Gauge::upper_alarm, "30") == "");
    CHECK(plant.GetShown(Plant::offline, Gauge::lower_alarm, "semanticError") == "");

    std::string told;
    // Collects what the dialogs say and presses OK, so that the refusal can be compared
    // afterwards.
    plant.frame->onDialog = [&](const std::string& message) {
        told += message;
        return Pressed("buttonOk");
    };
    plant.ConnectGauge();
    // The online store has values of its own, so the upper limit of 30 set offline does not help
    // here.
    CHECK(plant.Edit(Plant::online, Gauge::lower_alarm, "20") == "");
    // Success here does not mean that the device has taken the value. Its refusal comes as a
    // dialog, which is there once Settle has returned.
    CHECK(plant.Write(Gauge::lower_alarm));
    plant.Settle();
    CHECK(told.find(reason) != std::string::npos);
}

TEST_CASE("a choice brings other values with it when the user makes it, and not when the device has it")
{
    GaugePlant plant;
    plant.ConnectGauge();
    CHECK(plant.Edit(Plant::offline, Gauge::damping, "0.1") == "");
    // Choosing 2, the horn, makes CalmHorn lift the damping from step 0 (0.1 s) to step 3 (0.8 s).
    CHECK(plant.Edit(Plant::offline, Gauge::alarm_action, "2") == "");
    CHECK(plant.GetValue(Plant::offline, Gauge::damping) == "0.8");

    // Set back after the choice, the damping stays at 0.1, because the corrector belongs to the
    // alarm action and not to the damping. The device thus gets a pair that the choice alone would
    // not have left.
    CHECK(plant.Edit(Plant::offline, Gauge::damping, "0.1") == "");
    CHECK(plant.Manage(Plant::offline, Fdt::EditSessionAction::ApplyChanges));
    CHECK(plant.Download("down"));
    CHECK(plant.WaitFor("download down -1"));
    // Reading the horn back must not start the corrector, or the online damping would become 0.8
    // again.
    CHECK(plant.Read(Gauge::alarm_action));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Gauge::alarm_action) == "2");
    CHECK(plant.GetValue(Plant::online, Gauge::damping) == "0.1");
}

TEST_CASE("a transfer has the commands and the parameters that this one device needs")
{
    const TemporaryFolder folder;
    for (const bool isSimple : {false, true})
    {
        CAPTURE(isSimple);
        // Each run gets a log of its own, so the second comparison does not meet lines of the
        // first plant.
        const std::string log = (folder.path / (isSimple ? "simple" : "full")).string();
        GaugePlant plant(isSimple ? "Simple gauge" : "Gauge");
        plant.ConnectGauge({log});
        CHECK(plant.Upload("up"));
        // The log is compared as a whole, so the upload has to be over. The simple gauge's log
        // differs only in lacking "132 00".
        CHECK(plant.WaitFor("upload up -1"));
        // The overloads are counted on.
        CHECK(System::ReadFile(log).value_or("") ==
              (isSimple ? "0 -\n1 -\n130 00\n130 01\n133 -\n" : "0 -\n1 -\n130 00\n130 01\n132 00\n133 -\n"));
        CHECK(plant.Download("down"));
        CHECK(plant.WaitFor("download down -1"));
        CHECK(System::ReadFile(log).value_or("").ends_with("\n134 -\n"));
        // The log now holds the upload and the download. The upload's part, compared above, has no
        // line with 44, so the one counted for the full gauge comes from the download.
        CHECK(CountLines(log, "44 ") == (isSimple ? 0 : 1));
    }
}

TEST_CASE("a device's own data are stored with the data set")
{
    std::vector<std::byte> stored;
    {
        const GaugePlant plant;
        CHECK(plant.SetNote("Replaced in May"));
        // Copied before the refused change below, and kept outside the block, so that it outlives
        // the first plant.
        stored = plant.frame->stored;
        // Not while another user is at work on them.
        plant.frame->grantsLock = false;
        CHECK_FALSE(plant.SetNote("Replaced in June"));
        CHECK(plant.GetNote() == "Replaced in May");
    }
    // The first plant is gone by now, so the note can only come from the bytes given to Open.
    GaugePlant plant("");
    plant.Open(stored);
    CHECK(plant.GetNote() == "Replaced in May");
}

TEST_CASE("functions follow the phase, the connection and the state of their DTM, in the groups of a template")
{
    GaugePlant plant;
    constexpr int service = 20;
    constexpr int forgetNote = 21;
    CHECK(plant.GetFunction(service).Select("..").Attribute("label") == "Service");
    CHECK(plant.GetFunction(service).Owner().Root().Attribute("defaultFunctionId") == "2");
    CHECK(plant.GetStatus(service, "enabled") == "1");
    CHECK(plant.GetStatus(service, "enabled", "runtime") == "0");

    // Hidden as long as there is no note. Setting one shows the function, and invoking it empties
    // the note again.
    CHECK(plant.GetStatus(forgetNote, "hidden") == "1");
    CHECK(plant.SetNote("Leaks"));
    CHECK(plant.GetStatus(forgetNote, "hidden") == "0");
    CHECK(plant.Invoke(forgetNote));
    CHECK(plant.GetNote() == "");

    plant.ConnectGauge();
    CHECK(plant.GetStatus(forgetNote, "enabled") == "0");
    // Drops the events of connecting, so that the list below holds those of the two calls alone.
    plant.frame->TakeEvents();
    CHECK(plant.Invoke(service));
    CHECK(plant.GetStatus(service, "checked") == "1");
    // The second call ends what the first began. The expected list fixes the order as well: the
    // service ends before the transaction around it does, and "open 3" comes after both.
    CHECK(plant.Invoke(service));
    CHECK(plant.frame->TakeEvents() == Lines{"transaction begins", "Service begins", "function 1 -1", "Service ends",
                                             "transaction ends", "open 3", "function 1 -1"});
}

TEST_CASE("a channel that the frame keeps longer than its DTM refuses all")
{
    // Declared outside the block, so that this reference outlives the plant and its DTM.
    Com::Ptr<Fdt::IFdtChannel> displays;
    {
        GaugePlant plant;
        Com::Ptr<Fdt::IFdtChannelCollection> channels;
        REQUIRE(plant.dtm->GetChannels(channels.Receive()) == Com::S_OK);
        REQUIRE(channels->GetItem(Com::Variant("displays").Get(), displays.Receive()) == Com::S_OK);
        // The path must be there while the DTM lives, or the empty one below would prove nothing.
        CHECK(Answer([&](auto* path) { return displays->GetChannelPath(path); }) != "");
    }
    CHECK(Answer([&](auto* path) { return displays->GetChannelPath(path); }) == "");
    displays.As<Fdt::IFdtCommunication>()->Abort(Com::Bstr("<FDT/>").Get());
    // Starts as true, so that a false afterwards shows that the channel itself has written the
    // answer.
    Com::VARIANT_BOOL ok = Com::VARIANT_TRUE;
    displays->SetChannelParameters(nullptr, nullptr, nullptr, &ok);
    CHECK(ok == Com::VARIANT_FALSE);
}

TEST_CASE("a frame may let go of the gauge within any call that a channel of it makes")
{
    // The three members have the same type, so one loop can put the same handler into each of them
    // in turn.
    for (const auto call : {&DTMFixture::CFrame::onLock, &DTMFixture::CFrame::onUnlock, &DTMFixture::CFrame::onError})
    {
        GaugePlant plant;
        plant.frame->Save();
        Com::Ptr<Fdt::IFdtChannelCollection> channels;
        REQUIRE(plant.dtm->GetChannels(channels.Receive()) == Com::S_OK);
        Com::Ptr<Fdt::IFdtChannel> displays;
        REQUIRE(channels->GetItem(Com::Variant("displays").Get(), displays.Receive()) == Com::S_OK);
        // Given back early, so that the collection keeps nothing alive when the handler lets go of
        // the DTM.
        channels.Reset();
        // Only parameters that are refused lead to onError. For the other two calls the channel
        // gets its own parameters back, which it accepts.
        const bool isRefused = call == &DTMFixture::CFrame::onError;
        const std::string parameters =
            isRefused ? "<FDT/>"
                      : Answer([&](auto* text) { return displays->GetChannelParameters(nullptr, nullptr, text); });
        (*plant.frame).*call = [&] {
            // Both references have to go, the frame's and the plant's, for the DTM to be released
            // in the middle of the channel's call.
            plant.frame->dtm = nullptr;
            plant.dtm.Reset();
        };
        Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
        CHECK(displays->SetChannelParameters(nullptr, Com::Bstr("036D1498-387B-11D4-86E1-00E0987270B9").Get(),
                                             Com::Bstr(parameters).Get(), &ok) == Com::S_OK);
        // Proves that the handler has run. Without this check a call that never came would pass
        // unnoticed.
        CHECK_FALSE(plant.dtm);
        CHECK(Answer([&](auto* path) { return displays->GetChannelPath(path); }) == "");
    }
}

TEST_CASE("what hangs on the gauge is addressed, and its documents are the DTM's own")
{
    GaugePlant plant;
    Com::Ptr<Fdt::IFdtChannelCollection> channels;
    CHECK(plant.dtm->GetChannels(channels.Receive()) == Com::S_OK);
    Com::Ptr<Fdt::IFdtChannel> displays;
    REQUIRE(channels->GetItem(Com::Variant("displays").Get(), displays.Receive()) == Com::S_OK);
    CHECK(Answer([&](auto* tag) { return displays.As<Fdt::IChannelConfiguration>()->GetChannelTag(tag); }) ==
          "Remote displays");

    // The frame of this test gives the gauge itself as its display.
    const auto view = plant.Show("View");
    const auto bus = displays.As<Fdt::IFdtChannelSubTopology>();
    CHECK(bus->OnAddChild(Com::Bstr("tag-1").Get()) == Com::S_OK);
    CHECK(plant.HasHeard("gauge kept"));
    // The view was opened before the child was added, so it can hear of the change. The gauge is
    // not connected yet, hence the 0.
    CHECK(Plant::WaitUntil([&] { return view->Count("1 <DTMInfo isCommunicating='0'") == 1; }));
    plant.Hide("View");
    const Xml::Document parameters =
        Xml::Document::Parse(Answer([&](auto* text) { return plant.dtm->GetParameters(nullptr, text); }));
    CHECK(parameters.Select("//SlaveAddress").Attribute("slaveAddress") == "1");
    CHECK(parameters.SelectAll("//fdt:ChannelReference").size() == 1);
    // Together with the count of 1 above, this shows that the only reference in the document
    // stands in the internal topology.
    CHECK(parameters.Select("//InternalTopology/fdt:ChannelReference").Attribute("idref") == "displays");
    // Only newer frames are told of this.
    CHECK(parameters.Root().Attribute("fdt:modifiedInDevice") == "0");

    plant.ConnectGauge();
    plant.frame->TakeEvents();
    CHECK(Plant::Ok([&](auto* ok) { return bus->ScanRequest(Com::Bstr("1").Get(), ok); }));
    CHECK(plant.frame->TakeEvents() == Lines{"1 scan"});
}
