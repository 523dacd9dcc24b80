/*
 * Runs the complete DTM against a test frame, test controls and a transmitter program, and checks
 * what happens when requests, threads and lost connections overlap. Edits go into an offline or an
 * online store; applying them changes the data set, writing them queues a request for the DTM's
 * worker. Outcomes come back as numbered news to the controls and as events and errors to the
 * frame, so the cases wait for these instead of for return values. To get a fixed order, many
 * cases occupy the worker with an event, queue their requests, set the event and then let
 * everything settle.
 */
#include "Platform/Com/ClassRegistry.h"
#include "Platform/Text/Text.h"
#include "tests/Framework/Plant.h"
#include "tests/TemporaryFolder.h"

#include <array>
#include <barrier>
#include <dlfcn.h>
#include <filesystem>
#include <thread>

using Action = Fdt::EditSessionAction;
using DTMFixture::Lines;

TEST_SUITE_BEGIN("threads");

TEST_CASE("a data set is made, edited, stored, and opened again")
{
    std::vector<std::byte> stored;
    {
        // The inner scope ends the first plant before the second opens the stored bytes, so
        // nothing but those bytes can carry the values over.
        Plant plant;
        plant.CreateNew("3719HART");
        CHECK(plant.GetTag() == "3719HART");
        // Edit answers with the reason for a refusal, so an empty text means accepted. The edit is
        // still pending then: the tag of the DTM changes only with ApplyChanges.
        CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "BOILER 7") == "");
        CHECK(plant.Edit(Plant::offline, Parameter::tag, "TT-7") == "");
        CHECK(plant.GetTag() == "3719HART");
        CHECK(plant.Manage(Plant::offline, Action::ApplyChanges));
        CHECK(plant.GetTag() == "TT-7");
        plant.Release();
        stored = plant.frame->stored;
    }
    Plant plant;
    plant.Open(stored);
    CHECK(plant.GetTag() == "TT-7");
    CHECK(plant.GetValue(Plant::offline, Parameter::tag) == "TT-7");
    CHECK(plant.GetValue(Plant::offline, Parameter::descriptor) == "BOILER 7");
    CHECK(plant.GetValue(Plant::offline, Parameter::var_DTMDeviceType) == "3719");
    // Printing works without a device.
    CHECK(plant.Print(2).find("BOILER 7") != std::string::npos);
    CHECK(plant.Print(10) == "");
}

TEST_CASE("a frame can create the control of a function by its class id")
{
    // The optional is dereferenced in a constant expression, so a class id that can't be parsed
    // fails at compile time.
    constexpr Com::Guid classId = *Com::Guid::Parse("{6A02CAFA-F456-44A6-9DB9-C4BC8A791890}");
    Com::RegisterClass(
        {classId, std::string(Fdt::onlineUserInterface) + ".1", std::string(Fdt::onlineUserInterface), {}});
    Plant plant;
    plant.CreateNew();
    const auto getClass = [&](std::int32_t functionId) {
        return DTMFixture::Answer(
            [&](auto* text) { return plant.dtm->GetActiveXGuid(Plant::MakeCall(functionId).Get(), text); });
    };
    CHECK(getClass(Fdt::onlineFunction) == "6A02CAFA-F456-44A6-9DB9-C4BC8A791890");
    // Its control is not installed.
    CHECK(getClass(Fdt::aboutFunction) == "");
    // Taken back so that the class does not stay registered for cases that run after this one.
    Com::UnregisterClass(classId);
}

TEST_CASE("the simulation is made once, however many threads ask for it")
{
    for (int round = 0; round < 5; ++round)
    {
        Plant plant;
        plant.CreateNew();
        // Each thread writes its own slot, so the slots need no lock. The barrier lets all three
        // ask at the same moment, and the rounds are repeated because a race shows only by chance.
        std::array<CTestSimulateSetValueFromCommunication*, 3> made{};
        std::barrier begin(std::ssize(made));
        std::vector<std::jthread> threads;
        for (auto& simulation : made)
            threads.emplace_back([&] {
                begin.arrive_and_wait();
                simulation = &plant.dtm->GetSimulation();
            });
        // Destroying the jthreads joins them, so the pointers are complete before they are
        // compared.
        threads.clear();
        CHECK(std::ranges::count(made, made.front()) == std::ssize(made));
    }
}

TEST_CASE("the frame's audit trail tells what the user has changed, and no password")
{
    Plant plant;
    plant.CreateNew();
    // From 0.00 the first value gives 2.50. The second is the same number written differently and
    // "fast" is no number, so neither adds a line, and the password must not appear. One line is
    // left.
    for (const std::string_view value : {"2.5", "2.50", "fast"})
        plant.Edit(Plant::offline, Parameter::dv0DampingValue, value);
    plant.Edit(Plant::offline, Parameter::write_protect_password, "SECRET");
    CHECK(plant.frame->auditTrail == Lines{"Sensor 1 damping; 0.00; 2.50; "});
}

TEST_CASE("a DTM without work holds neither a thread nor a descriptor")
{
    // On Linux these folders have one entry for each thread and each open descriptor of the
    // process. Reading the second folder opens a descriptor itself, but it does so in both counts
    // and cancels out.
    const auto count = [] {
        const auto entries = [](const char* folder) {
            return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
        };
        return std::pair(entries("/proc/self/task"), entries("/proc/self/fd"));
    };
    // One plant exists before the first count, so that what the process sets up once is not
    // charged to the second plant.
    Plant first;
    first.CreateNew();
    const auto before = count();
    Plant second;
    second.CreateNew();
    CHECK(count() == before);
}

TEST_CASE("a data set that can't be read opens nothing")
{
    Plant plant;
    plant.CreateNew();
    plant.Release();
    const std::vector<std::byte> stored = plant.frame->stored;
    Plant other;
    // The first half of a real data set: it begins correctly and breaks off. After E_FAIL the DTM
    // refuses to write, to start a method and to edit, yet it can still load the whole data set
    // later.
    const std::vector<std::byte> damaged(stored.begin(),
                                         stored.begin() + static_cast<std::ptrdiff_t>(stored.size() / 2));
    CHECK(other.dtm->Load(Com::CreateMemoryStream(damaged).Get()) == Com::E_FAIL);
    CHECK_FALSE(other.Write(Parameter::tag));
    CHECK_FALSE(other.StartMethod("before_poll"));
    CHECK(other.Edit(Plant::offline, Parameter::tag, "T") != "");
    other.Open(stored);
    CHECK(other.Edit(Plant::offline, Parameter::tag, "T") == "");
}

TEST_CASE("a method runs from the moment it is accepted")
{
    Plant plant;
    plant.CreateNew();
    const auto view = plant.Show(Fdt::onlineUserInterface);
    System::Event go;
    // With the worker held, the method can be accepted but can't begin. The print must be refused
    // from that moment on, and the abort must be answered with 5001 before go is set. No page,
    // which would be news 5000, may have been shown.
    plant.Occupy(go);
    CHECK_FALSE(plant.StartMethod("no_such_method"));
    CHECK(plant.StartMethod("before_poll"));
    CHECK(plant.Print(2) == ""); // it would wait for the method, and that for its user
    CHECK(plant.frame->errors.size() == 1);
    CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->AbortMethod(nullptr, ok); }));
    CHECK(Plant::WaitUntil([&] { return view->Count("5001 ") == 1; }));
    go.Set();
    CHECK(plant.Print(2) != "");
    CHECK(view->Count("5000 ") == 0);
}

TEST_CASE("a method ends with the control that shows its pages, and releases the loop current")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    const auto view = plant.Show(Fdt::onlineUserInterface);
    const auto other = plant.Show(Fdt::offlineUserInterface);
    // The gate tells whether a method is under way, which is asked here because closing a control
    // gives no answer about it.
    const auto isRunning = [&] { return plant.dtm->GetGate().IsUnderWay(CGate::Use::Method); };
    CHECK(plant.StartMethod("transmitter_loop_test"));
    // Each page is answered only after it has been shown. Three answers lead to a fourth page that
    // stays open, so the method is waiting for its user when the controls are hidden.
    for (const int page : {1, 2, 3})
    {
        CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") == page; }));
        const Com::Bstr answer(
            "<Response clicked='ok'><Value value='1'/></Response>"); // 20 mA, where there is a choice
        CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->SetMethodResponse(answer.Get(), ok); }));
    }
    CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") == 4; }));
    // This control does not show the method's pages, so the method must go on. Hiding the one that
    // does show them ends it, and the frame then gets the message about the loop.
    plant.Hide(Fdt::offlineUserInterface);
    CHECK(isRunning());
    plant.Hide(Fdt::onlineUserInterface);
    CHECK(Plant::WaitUntil([&] { return !isRunning(); }));
    CHECK(plant.frame->errors == Lines{GetLanguageText("loop_may_be_returned_to_auto")});
}

TEST_CASE("a frame may ask for the end of the communication within that end, and take it back at any time")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    const auto prepare = [&] {
        return Plant::Ok([&](auto* ok) { return plant.dtm->PrepareToReleaseCommunication(ok); });
    };
    int told = 0;
    plant.frame->onPrepared = [&] {
        // The first two notices ask again from within themselves and the third does not, so the
        // chain stops at three. Without this bound each notice would bring about another one.
        if (++told < 3)
            CHECK(prepare());
    };
    CHECK(prepare());
    CHECK(prepare());
    CHECK(Plant::WaitUntil([&] { return told == 3; }));
    CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->ReleaseCommunication(ok); }));
    plant.frame->onPrepared = nullptr;
    plant.frame->events.clear();
    // After ReleaseCommunication a new connection must work in full; the upload shows that nothing
    // of the earlier end is left to stop it.
    plant.Connect();
    CHECK(plant.Upload("u"));
    CHECK(plant.WaitFor("upload u -1"));
}

TEST_CASE("a cancellation ends the session of its control, and not the next one")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    const auto view = plant.Show(Fdt::onlineUserInterface);
    System::Event go;
    // The first Start is still waiting when the cancellation comes, and the second is requested
    // after it. Exactly one success at the end means that the cancellation took the first and did
    // not stick to the second.
    plant.Occupy(go);
    CHECK(plant.Manage(Plant::online, Action::Start));
    CHECK_FALSE(plant.Manage(Plant::online, Action::CancelConsistencyUpload, "CancelConsistencyUpload"));
    CHECK(plant.Manage(Plant::online, Action::Start)); // goes before the first
    go.Set();
    CHECK(Plant::WaitUntil([&] { return view->Count("142 success") == 1; }));
}

TEST_CASE("edits are applied only with the lock of the data set, and discarded only by a plain no")
{
    Plant plant;
    plant.CreateNew();
    std::string answer = "nobutton";
    // The handler holds a reference to answer, so the assignments below change what the user
    // presses without a new handler.
    plant.frame->onDialog = [&](const std::string&) { return Pressed(answer); };
    const auto isPending = [&] { return plant.dtm->GetStore(CParameters::offline).IsModified(); };

    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "NEW") == "");
    plant.frame->grantsLock = false;
    // Without the lock the changes are neither applied nor lost. The same holds for the yes below,
    // which asks to keep them: the control may not close while they can't be saved.
    CHECK_FALSE(plant.Manage(Plant::offline, Action::ApplyChanges));
    CHECK(plant.frame->errors.size() == 1);
    CHECK(isPending());
    answer = "buttonYes";
    CHECK_FALSE(plant.Manage(Plant::offline, Action::MayClose));
    CHECK(isPending());
    plant.frame->grantsLock = true;
    // Closing the dialog, cancelling and an unknown answer all keep the edit and the control open.
    // Data is given up only for an explicit no.
    for (const char* const unclear : {"nobutton", "buttonCancel", "?"})
    {
        answer = unclear;
        CHECK_FALSE(plant.Manage(Plant::offline, Action::MayClose));
        CHECK(isPending());
    }
    answer = "buttonNo";
    CHECK(plant.Manage(Plant::offline, Action::MayClose));
    CHECK_FALSE(isPending());
    CHECK(plant.GetValue(Plant::offline, Parameter::descriptor) == "");
}

TEST_CASE("each transfer ends under its own id")
{
    Plant plant;
    plant.CreateNew();
    // Without communication the request itself is refused. Once a request is accepted, its outcome
    // comes later as an event with the id: -1 for success, 0 for failure.
    CHECK_FALSE(plant.Upload("early")); // there is no communication
    plant.Connect();
    const auto view = plant.Show(Fdt::onlineUserInterface);
    CHECK(plant.Upload("1"));
    CHECK(plant.Upload("2"));
    CHECK(plant.WaitFor("upload 1 -1"));
    CHECK(plant.WaitFor("upload 2 -1"));
    CHECK(plant.Download("3"));
    CHECK(plant.WaitFor("download 3 -1"));
    // Long over.
    CHECK(plant.Cancel("1"));
    CHECK(plant.Upload("4"));
    CHECK(plant.WaitFor("upload 4 -1"));

    // The uploads 1, 2 and 4 make three of 501 and of 503, and the download 3 makes one of 502.
    // More or fewer would mean that a transfer was told twice or not at all.
    CHECK(Plant::WaitUntil([&] { return view->Count("503 ") == 3; }));
    CHECK(view->Count("503 Success") == 3);
    CHECK(view->Count("501 ") == 3);
    CHECK(view->Count("502 Success") == 1);
    CHECK(plant.frame->errors.empty());
    CHECK(plant.dtm->GetStatus().GetDataSetState() == Fdt::DataSetState::AllDataLoaded);
    CHECK(plant.GetValue(Plant::online, Parameter::tag) == plant.GetTag());
}

TEST_CASE("a transfer that is cancelled, before it begins or while it runs, is answered and changes nothing")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--slow"});
    const auto view = plant.Show(Fdt::offlineUserInterface);
    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "PENDING") == "");

    CHECK(plant.Upload("running"));
    // Waits until the upload has really begun. Otherwise both uploads might still be waiting, and
    // the cancellation of a running one would not be tested.
    CHECK(Plant::WaitUntil([&] { return plant.dtm->GetStatus().GetState() == FdtState::Online; }));
    // While a transfer is under way, the data set can be neither edited, applied nor discarded,
    // because the transfer works with it. The edit made before stays pending throughout.
    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "TOO EARLY") != "");
    CHECK_FALSE(plant.Manage(Plant::offline, Action::ApplyChanges));
    CHECK_FALSE(plant.Manage(Plant::offline, Action::DiscardChanges));
    CHECK(plant.Upload("waiting"));
    CHECK(plant.Cancel("nobody's"));
    CHECK(plant.Cancel("waiting"));
    // Checked without waiting: a transfer that has not begun is answered within the call to
    // Cancel. The running one has to stop first, so its answer is waited for below.
    CHECK(plant.HasHeard("upload waiting 0"));
    CHECK_FALSE(plant.HasHeard("upload running 0"));
    CHECK(plant.Cancel("running"));
    CHECK(plant.WaitFor("upload running 0"));
    CHECK(Plant::WaitUntil([&] { return view->Count("503 Canceled") == 2; }));
    CHECK(plant.GetValue(Plant::offline, Parameter::descriptor) == "PENDING");
    CHECK(plant.dtm->GetStore(CParameters::offline).IsModified());
    CHECK(plant.frame->errors.size() == 1); // of the early apply
    CHECK(Plant::WaitUntil([&] { return !plant.frame->isLocked; }));
}

TEST_CASE("the data set of a transfer is the one for which it was requested")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    for (const bool isUpload : {true, false})
    {
        System::Event go;
        // The transfer is requested but can't begin yet. The edit must be refused already, or the
        // transfer would work with other data than at the time of the request. Once it has ended,
        // editing is possible again.
        plant.Occupy(go);
        CHECK((isUpload ? plant.Upload("t") : plant.Download("t")));
        CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "BETWEEN") != "");
        go.Set();
        CHECK(plant.WaitFor(isUpload ? "upload t -1" : "download t -1"));
        CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "AFTER") == "");
        CHECK(plant.Manage(Plant::offline, Action::ApplyChanges));
    }
}

TEST_CASE("two threads that end the communication together start one end" * doctest::test_suite("threads"))
{
    Plant plant;
    plant.CreateNew();
    for (int i = 0; i < 20; ++i)
    {
        plant.Connect();
        const auto end = [&] {
            CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->PrepareToReleaseCommunication(ok); }));
        };
        const System::Thread other = RunThread(end);
        // Both threads call at about the same time, and both must get true, whichever comes first.
        // Twenty rounds give the race a chance to show.
        end();
        other.Join(System::forever, System::Serve::Everything);
        CHECK(plant.WaitFor("prepared to release communication"));
        plant.Disconnect();
        // Empties the events, so that the wait of the next round can't be satisfied by the notice
        // of this one.
        plant.frame->TakeEvents();
    }
}

TEST_CASE("a transfer without the lock of the data set fails in words")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    plant.frame->grantsLock = false;
    // The lock is not needed to accept the request, so both calls answer true and the failure
    // comes later under the id.
    CHECK(plant.Upload("u"));
    CHECK(plant.WaitFor("upload u 0"));
    CHECK(plant.Download("d"));
    CHECK(plant.WaitFor("download d 0"));
    REQUIRE(plant.frame->errors.size() == 4);
    for (const std::string& error : plant.frame->errors)
        CHECK(error.find("##") == std::string::npos);
}

TEST_CASE("a release in the middle ends everything and answers everyone")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--slow"});
    plant.frame->onDialog = [](const std::string&) { return Pressed("buttonOk"); };
    const auto view = plant.Show(Fdt::onlineUserInterface);
    const std::uint32_t edited = Parameter::descriptor;
    // Gives the parameter an action, so that ExecutePostEditAction below has something to queue.
    plant.dtm->GetStore(CParameters::online).GetPrimitiveParameter(edited).AddPostEditAction(1);

    // doctest runs the case from its beginning for each SUBCASE, so every one has a plant and a
    // connection of its own, and the release at the end runs after each.
    SUBCASE("of an upload, with more requests behind it")
    {
        CHECK(plant.Upload("u"));
        CHECK(Plant::WaitUntil([&] { return plant.dtm->GetStatus().GetState() == FdtState::Online; }));
        CHECK(plant.Manage(Plant::online, Action::ExecutePostEditAction, std::to_string(edited)));
        CHECK(plant.StartMethod("before_poll"));
        CHECK(plant.Read(Parameter::tag));

        // A print waits for its turn on the frame's thread, which is served meanwhile.
        System::TaskQueue::OfThisThread()->Post(
            [&] { CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->PrepareToReleaseCommunication(ok); })); });
        CHECK(plant.Print(2) == "");
        CHECK(plant.WaitFor("upload u 0"));
        CHECK(plant.WaitFor("prepared to release communication"));
        // The edit action and the method were still behind the upload. Even so, each must be told
        // its end, 1601 and 5001, or its control would wait for good.
        CHECK(Plant::WaitUntil([&] { return view->Count("1601 ") == 1 && view->Count("5001 ") == 1; }));
        CHECK(view->Count("1600 ") == 1);

        CHECK_FALSE(plant.Upload("late"));
        CHECK_FALSE(plant.Read(Parameter::tag));
        CHECK_FALSE(plant.Manage(Plant::online, Action::ExecutePostEditAction, std::to_string(edited)));
        // A late request is refused, and if its beginning was told to the control, so must be its
        // end: the two counts have to meet.
        CHECK(Plant::WaitUntil([&] { return view->Count("1601 ") == view->Count("1600 "); }));
    }
    SUBCASE("of a device method whose page nobody answers")
    {
        CHECK(plant.StartMethod("read_dv_max_min"));
        CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") > 0; }));
        CHECK(plant.Print(2) == "");
        CHECK(plant.frame->errors.size() == 1); // not while a method runs
    }
    // In the second subcase the method still waits for an answer to its page. Release has to end
    // it without one.
    plant.frame->events.clear();
    plant.Release();
}

TEST_CASE("a DTM that is let go without a word ends what it is doing")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--slow"});
    // Drops the frame's reference, so that the Reset further down lets go of the last one that is
    // held here. No release was asked for, so the DTM must stop its own work as it goes.
    plant.frame->dtm = nullptr;
    SUBCASE("an upload")
    {
        CHECK(plant.Upload("u"));
        CHECK(Plant::WaitUntil([&] { return plant.dtm->GetStatus().GetState() == FdtState::Online; }));
    }
    SUBCASE("a method")
    {
        const auto view = plant.Show(Fdt::onlineUserInterface);
        CHECK(plant.StartMethod("read_dv_max_min"));
        CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") > 0; }));
    }
    SUBCASE("the end of its communication")
    {
        CHECK(plant.Upload("u"));
        CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->PrepareToReleaseCommunication(ok); }));
        // The end of the communication has only been requested when the DTM is let go, and the
        // frame must hear of it nevertheless. The Reset after the subcases then finds an empty
        // pointer and does nothing.
        plant.dtm.Reset();
        CHECK(plant.WaitFor("prepared to release communication"));
    }
    plant.dtm.Reset();
}

TEST_CASE("a print within a print: each gets its own document")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    std::string inner;
    // The posted task runs on this thread while the outer print waits and serves the queue, so one
    // print really lies within the other. The two functions give different headings, which would
    // show if the documents were swapped.
    System::TaskQueue::OfThisThread()->Post([&] { inner = plant.Print(3); });
    const std::string outer = plant.Print(2);
    CHECK(Plant::WaitUntil([&] { return !inner.empty(); }));
    CHECK(outer.find("Data set") != std::string::npos);
    CHECK(inner.find("Values of the device") != std::string::npos);

    // Within one of the DTM's own calls, nobody can wait for its threads.
    const auto view = plant.Show(Fdt::offlineUserInterface);
    // This handler runs inside a call of the DTM, where a print is refused as busy. inner still
    // holds the document from above, so its becoming empty proves that the handler has run and was
    // refused.
    view->onNews = [&](std::int32_t) { inner = plant.Print(2); };
    plant.dtm->GetUIManager().NotifyAll(Fdt::Notification::ViewChanged, {});
    CHECK(Plant::WaitUntil([&] { return inner.empty(); }));
    CHECK(plant.frame->errors == Lines{CBaseException(ErrorCode::Busy).GetErrorMessage()});
    // The handler refers to local variables, so it is removed before they go out of scope.
    view->onNews = {};
}

TEST_CASE("another thread of the frame can print, but not a call of the DTM's own threads")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    std::string document;
    const auto home = Com::ApartmentReference::Current();
    const System::Thread other([&] {
        // The print runs on the thread that owns the plant, which serves calls during the join. It
        // is allowed because no call of the DTM lies below it on the stack.
        home.Call([&] {
            document = plant.Print(2);
            return Com::S_OK;
        });
    });
    other.Join(System::forever, System::Serve::Everything);
    CHECK(document != "");

    const auto view = plant.Show(Fdt::onlineUserInterface);
    // The question comes from one of the DTM's own calls, and a print from there could not end.
    // document has text at this point, so an empty one shows that the print was tried and refused.
    // Cancel makes sure that nothing is written.
    plant.frame->onDialog = [&](const std::string&) {
        document = plant.Print(2);
        return Pressed("buttonCancel");
    };
    CHECK(plant.Write(Parameter::primary_variable_code)); // asks the user first
    CHECK(Plant::WaitUntil([&] { return document.empty(); }));
    CHECK(plant.frame->errors.size() == 1);
}

TEST_CASE("what moves the loop current is written only when the user has agreed")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    const auto countWrites = [&] {
        // The line break in front lets the first line of the log match like all the others, and a
        // log that does not exist yet counts as empty. Searching for the break plus "51 " finds
        // the number only at the start of a line.
        const std::string lines = "\n" + System::ReadFile(log).value_or("");
        std::size_t count = 0;
        for (std::size_t at = lines.find("\n51 "); at != std::string::npos; at = lines.find("\n51 ", at + 1))
            ++count;
        return count;
    };
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--log", log});
    std::string answer;
    int questions = 0;
    plant.frame->onDialog = [&](const std::string&) {
        ++questions;
        // An empty answer stands for a frame that returns nothing at all, which must count as a
        // refusal like a pressed cancel.
        return answer.empty() ? std::string() : Pressed(answer);
    };
    CHECK(plant.Read(Parameter::primary_variable_code));
    const auto view = plant.Show(Fdt::onlineUserInterface);
    const std::string valueSet = fmt::format("100 {}", static_cast<std::uint32_t>(Parameter::primary_variable_code));
    for (const char* const refusal : {"", "nobutton", "buttonCancel", "buttonNo"})
    {
        CAPTURE(refusal);
        answer = refusal;
        view->news.clear();
        const int before = questions;
        CHECK(plant.Write(Parameter::primary_variable_code));
        // The control shows that the entered value is not the device's.
        CHECK(Plant::WaitUntil([&] { return questions > before && view->Count(valueSet) > 0; }));
        CHECK(countWrites() == 0);
    }
    answer = "buttonOk";
    CHECK(plant.Write(Parameter::primary_variable_code));
    // The log grows through the whole case, so a count of one also proves that the four refusals
    // wrote nothing.
    CHECK(Plant::WaitUntil([&] { return countWrites() == 1; }));
}

TEST_CASE("the tag is one for DTM and connection, whoever changes it, and other edits stay pending")
{
    Plant plant;
    plant.CreateNew();
    const auto getParameters = [&] {
        return DTMFixture::Answer([&](auto* text) { return plant.dtm->GetParameters(nullptr, text); });
    };
    // Changes the DTM's current document and sends it back. An empty address removes the bus
    // information, so a rename leaves the address unmentioned and therefore as it is.
    const auto set = [&](const std::string& tag, const std::string& address) {
        const Xml::Document document = Xml::Document::Parse(getParameters());
        document.Select("//DtmDevice").SetAttribute("fdt:tag", tag);
        if (address.empty())
            document.Select("//BusInformation").Remove();
        else
            document.Select("//SlaveAddress").SetAttribute("slaveAddress", address);
        return Plant::Ok(
            [&](auto* ok) { return plant.dtm->SetParameters(nullptr, Com::Bstr(document.ToXml()).Get(), ok); });
    };
    const auto rename = [&](const std::string& tag) { return set(tag, ""); };
    const auto isPending = [&] { return plant.dtm->GetStore(CParameters::offline).IsModified(); };

    plant.Connect();
    CHECK(plant.Upload("u"));
    CHECK(plant.WaitFor("upload u -1"));
    CHECK(plant.GetTag() == plant.GetValue(Plant::online, Parameter::tag));
    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "PENDING") == "");
    CHECK(rename("tt-1"));
    CHECK(plant.GetTag() == "tt-1");
    // The DTM keeps the spelling from the frame, while the tag parameter holds capital letters.
    // The rename goes around the pending descriptor, which stays unapplied.
    CHECK(plant.GetValue(Plant::offline, Parameter::tag) == "TT-1");
    CHECK(isPending());
    // A HART tag has at most eight characters, in a set that ends before the small letters. Nine
    // characters, the backquote (0x60), the brace (0x7B) and a letter outside ASCII can't be
    // stored, so the old tag has to stay.
    for (const char* const refused : {"123456789", "A`B", "A{B", "\xC3\xA4"})
    {
        CAPTURE(refused);
        CHECK_FALSE(rename(refused));
        CHECK(plant.GetTag() == "tt-1");
    }
    // All or nothing; a document that names no address leaves it.
    const std::string before = getParameters();
    // Short addresses in HART end at 63, so 64 is the first that is too high. 256 and -1 would
    // turn into 0 and 255 if they were cut to a byte. The tag in the same document is good, but
    // must not be taken either.
    for (const char* const refused : {"64", "256", "-1"})
    {
        CHECK_FALSE(set("NEW", refused));
        CHECK(getParameters() == before);
    }
    CHECK(set("tt-1", "7"));
    CHECK(set("tt-1", ""));
    CHECK(getParameters().find("slaveAddress=\"7\"") != std::string::npos);

    // In the device itself.
    CHECK(plant.Edit(Plant::online, Parameter::tag, "DEVICE") == "");
    CHECK(plant.Write(Parameter::tag));
    CHECK(Plant::WaitUntil([&] { return plant.GetTag() == "DEVICE"; }));
    CHECK(plant.Edit(Plant::online, Parameter::polling_address, "5") == "");
    CHECK(plant.Write(Parameter::polling_address));
    CHECK(Plant::WaitUntil([&] {
        return getParameters().find("'5'") != std::string::npos || getParameters().find("\"5\"") != std::string::npos;
    }));
    // The data set keeps what the engineer has planned for the device.
    CHECK(plant.GetValue(Plant::offline, Parameter::tag) == "TT-1");
    CHECK(isPending());
    // Applying the descriptor does not bring the data set's own tag back as the DTM's tag, because
    // the device was renamed later. Only the download carries TT-1 into the device, and the DTM
    // then follows.
    CHECK(plant.Manage(Plant::offline, Action::ApplyChanges));
    CHECK(plant.GetTag() == "DEVICE");
    CHECK(plant.Download("d"));
    CHECK(plant.WaitFor("download d -1"));
    CHECK(plant.GetTag() == "TT-1");
    CHECK(plant.GetValue(Plant::online, Parameter::tag) == "TT-1");
}

TEST_CASE("a value is read when it is asked for, and once for all that ask meanwhile")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--log", log});
    const auto view = plant.Show(Fdt::onlineUserInterface);
    const auto countReads = [&] {
        const std::string lines = "\n" + System::ReadFile(log).value_or("");
        std::size_t count = 0;
        for (std::size_t at = lines.find("\n13 "); at != std::string::npos; at = lines.find("\n13 ", at + 1))
            ++count;
        return count;
    };
    const auto hasCome = [&](std::uint32_t id) { return view->Count(fmt::format("100 {}", id)) > 0; };
    // One read in advance gets the work of the first contact with the device out of the way, so
    // that the count below starts from a settled state.
    CHECK(plant.Read(Parameter::tag));
    plant.Settle();
    const std::size_t before = countReads();
    for (std::size_t round = 1; round <= 3; ++round)
    {
        view->news.clear();
        // Tag, descriptor and date come together.
        System::Event go;
        // The three requests gather while the worker is held, two of them for the same value. One
        // command has to serve them all: after round 3 the log has exactly three more, where
        // single reads would make nine. It also shows that a later round is not answered from
        // memory.
        plant.Occupy(go);
        CHECK(plant.Read(Parameter::tag));
        CHECK(plant.Read(Parameter::descriptor));
        CHECK(plant.Read(Parameter::tag));
        go.Set();
        CHECK(Plant::WaitUntil([&] { return hasCome(Parameter::tag) && hasCome(Parameter::descriptor); }));
        plant.Settle();
        CHECK(countReads() == before + round);
    }
}

TEST_CASE("an entry on its way to the device shows as changed, and no older value takes its place")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    CHECK(plant.Read(Parameter::descriptor));
    plant.Settle();
    const auto isModified = [&] {
        const std::string data = DTMFixture::Answer([&](auto* text) {
            std::int32_t type = 0;
            return plant.dtm->GetParameterDescription(Plant::online, Parameter::descriptor, &type, text);
        });
        return Xml::Document::Parse(data).Root().Attribute("modified") == "1";
    };
    System::Event start;
    // This task blocks the worker until start is set, so the edit, the read and the write are all
    // in place before one of them runs. The event has to live until the task has ended, which
    // Settle ensures.
    plant.dtm->GetWorker().Push(CRequestWorker::Place::Back,
                                {.run = [&](const std::stop_token&) { System::Wait(start); }});
    CHECK(plant.Edit(Plant::online, Parameter::descriptor, "MINE") == "");
    CHECK(plant.Read(Parameter::tag)); // which brings the descriptor too
    CHECK(plant.Write(Parameter::descriptor));
    // The entry is only queued, so it must still show as modified. The read of the tag brings the
    // old descriptor along, which must not replace the entry.
    CHECK(isModified());
    start.Set();
    plant.Settle();
    CHECK_FALSE(isModified());
    // Reads the value again from the device, since the store would show "MINE" even if it had not
    // arrived there.
    CHECK(plant.Read(Parameter::descriptor));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Parameter::descriptor) == "MINE");
}

TEST_CASE("the device gets what was entered, whatever is read or transferred before")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    CHECK(plant.Upload("u"));
    CHECK(plant.WaitFor("upload u -1"));
    const std::function<bool()> others[] = {
        [&] { return plant.Read(Parameter::descriptor); },
        [&] { return plant.Upload("u"); },
        [&] { return plant.Download("d"); },
    };
    int entries = 0;
    for (const auto& other : others)
    {
        // Three requests in two orders make the entries "ENTRY 1" to "ENTRY 6". Each text is new,
        // so a value left over from an earlier round can't pass for the expected one.
        for (const bool isRequestedBefore : {true, false})
        {
            const std::string entry = fmt::format("ENTRY {}", ++entries);
            CAPTURE(entry);
            System::Event go;
            plant.Occupy(go);
            CHECK(plant.Edit(Plant::online, Parameter::descriptor, entry) == "");
            CHECK(other());
            if (isRequestedBefore)
                CHECK(plant.Write(Parameter::descriptor));
            go.Set();
            plant.Settle();
            // Without a write request the entry is just in the store. It must outlast the read or
            // the transfer there, and only then is it written.
            if (!isRequestedBefore)
            {
                CHECK(plant.GetValue(Plant::online, Parameter::descriptor) == entry);
                CHECK(plant.Write(Parameter::descriptor));
            }
            plant.Settle();
            CHECK(plant.Read(Parameter::descriptor));
            plant.Settle();
            CHECK(plant.GetValue(Plant::online, Parameter::descriptor) == entry);
        }
    }
    CHECK(plant.frame->errors.empty());
}

TEST_CASE("a value is written under the unit in which it was entered, though later requests go first")
{
    using namespace Parameter;
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    for (const std::uint32_t id : {dv4Units, dif_measure_max_value})
        CHECK(plant.Read(id));
    plant.Settle();
    const auto enter = [&](std::uint32_t id, std::string_view value) {
        CHECK(plant.Edit(Plant::online, id, value) == "");
        CHECK(plant.Manage(Plant::online, Action::WriteParameter, std::to_string(id)));
    };
    // The second round starts with the unit that the first has left, degF. 54 is entered under it
    // and the unit goes back to degC afterwards. The value is a difference, so the offset of 32
    // does not count: 54 * 5 / 9 = 30.00. In the first round unit and value agree, and it stays
    // 54.00.
    for (const bool isUnitFirst : {true, false})
    {
        System::Event go;
        plant.Occupy(go);
        if (isUnitFirst)
            enter(dv4Units, "33"); // from degC to degF
        enter(dif_measure_max_value, "54");
        if (!isUnitFirst)
            enter(dv4Units, "32");
        go.Set();
        plant.Settle();
        CHECK(plant.Read(dif_measure_max_value));
        plant.Settle();
        CHECK(plant.GetValue(Plant::online, dif_measure_max_value) == (isUnitFirst ? "54.00" : "30.00"));
    }
    CHECK(plant.frame->errors.empty());
}

TEST_CASE("what the device says of its primary variable is not taken for the one that is only entered")
{
    using namespace Parameter;
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    CHECK(plant.Read(dv1DampingValue));
    plant.Settle();
    const std::string damping = plant.GetValue(Plant::online, dv1DampingValue);
    // This is only entered and not written, so the device still has its former primary variable.
    // The damping that comes with the range belongs to that one; stored by the entry, it would
    // overwrite the damping of sensor 1.
    CHECK(plant.Edit(Plant::online, primary_variable_code, "1") == "");
    CHECK(plant.Read(upperRange_value)); // the primary variable's damping comes with it
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, dv1DampingValue) == damping);
}

TEST_CASE("a unit of another quantity waits for the value that goes with it")
{
    using namespace Parameter;
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    for (const std::uint32_t id : {burst_trigger_units_0, trigger_level_0, burst_message_trigger_mode_0})
        CHECK(plant.Read(id));
    plant.Settle();
    const auto enter = [&](std::uint32_t id, std::string_view value) {
        CHECK(plant.Edit(Plant::online, id, value) == "");
        CHECK(plant.Write(id));
        plant.Settle();
    };
    // There is no conversion from a temperature to a current, so the unit can't be sent with the
    // old level. It waits as an entry, one message asks for the level, and the level shows as
    // "-/-" until it is entered.
    enter(burst_trigger_units_0, "39"); // from degC to mA
    CHECK(plant.frame->errors.size() == 1);
    CHECK(plant.Read(trigger_level_0)); // as the window does
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, burst_trigger_units_0) == "39");
    CHECK(plant.GetValue(Plant::online, trigger_level_0) == "-/-");
    enter(burst_message_trigger_mode_0, "2"); // goes with them, too
    CHECK(plant.frame->errors.size() == 2);
    CHECK(plant.frame->errors.back() == "\"Burst 1 trigger mode\" goes to the device together with \"Burst 1 trigger "
                                        "level\". Enter that now, in mA.");
    {
        // The five minutes pass on the steered clock. The entry that waits must have no time
        // limit, and a read of the unit afterwards must not replace it.
        const System::SteeredClock clock;
        System::Sleep(std::chrono::minutes(5)); // the user is looking the level up
        CHECK(plant.Read(burst_trigger_units_0));
        plant.Settle();
    }
    // The level completes the set, so unit, level and trigger mode can go to the device together.
    // No further message may appear, and the mode no longer waits.
    enter(trigger_level_0, "12");
    CHECK(plant.dtm->GetStore(Plant::online).GetPrimitiveParameter(trigger_level_0).IsValueValid());
    CHECK(plant.Read(trigger_level_0));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, burst_trigger_units_0) == "39");
    CHECK(plant.GetValue(Plant::online, trigger_level_0) == "12.00");
    CHECK(plant.GetValue(Plant::online, burst_message_trigger_mode_0) == "2");
    CHECK_FALSE(plant.dtm->GetStore(Plant::online).GetEntries().IsWaiting(burst_message_trigger_mode_0));
    CHECK(plant.frame->errors.size() == 2);
    // Again a unit without its level, but this time the connection ends first. The entry can't be
    // written any more, so the user is told its name.
    enter(burst_trigger_units_0, "32");
    plant.Disconnect();
    CHECK(plant.frame->errors.back().starts_with("This entry was not written to the device: Burst 1 trigger unit"));
}

TEST_CASE("a unit that waits is written as it was entered, though the next entry is a sensor without it")
{
    using namespace Parameter;
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--log", log});
    for (const std::uint32_t id : {dv0ProbeType, dv0Units})
        CHECK(plant.Read(id));
    plant.Settle();
    System::Event go;
    plant.Occupy(go);
    // The order matters: the unit is entered while the old sensor is still set, then comes a
    // sensor that does not know this unit. If the unit were checked or converted against the later
    // entry, it would not reach the device as 33.
    for (const auto& [id, value] : {std::pair(dv0Units, "33"), std::pair(dv0ProbeType, "1")})
    {
        CHECK(plant.Edit(Plant::online, id, value) == "");
        CHECK(plant.Write(id));
    }
    go.Set();
    plant.Settle();
    // The last byte is hexadecimal: 0x21 is 33, the unit as it was entered. The 37 that is read
    // afterwards is what the device has once its sensor has changed.
    CHECK(System::ReadFile(log).value_or("").find("\n53 0021\n") != std::string::npos); // °F
    CHECK(plant.Read(dv0Units));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, dv0Units) == "37");
    CHECK(plant.frame->errors.empty());
}

TEST_CASE("the primary variable stays while a range that was entered for it is on its way")
{
    using namespace Parameter;
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    for (const std::uint32_t id : {primary_variable_code, upperRange_value})
        CHECK(plant.Read(id));
    plant.Settle();
    System::Event go;
    plant.Occupy(go);
    CHECK(plant.Edit(Plant::online, upperRange_value, "75") == "");
    CHECK(plant.Write(upperRange_value));
    // The range was entered for the present primary variable. If another took its place first, 75
    // would be written to the wrong one, so the edit is refused until the range has arrived.
    CHECK(plant.Edit(Plant::online, primary_variable_code, "4") != "");
    go.Set();
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, upperRange_value) == "75.000");
    CHECK(plant.Edit(Plant::online, primary_variable_code, "4") == "");
}

TEST_CASE("an entry that still waits at the end of the communication is told by name")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect();
    CHECK(plant.Read(Parameter::descriptor));
    plant.Settle();
    const std::string before = plant.GetValue(Plant::online, Parameter::descriptor);
    System::Event go;
    plant.Occupy(go);
    CHECK(plant.Edit(Plant::online, Parameter::descriptor, "WAITS") == "");
    CHECK(plant.Write(Parameter::descriptor));
    // The worker is still held, so the write can't have begun. Its entry is reported as soon as
    // the end is requested and not after the worker is free.
    CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->PrepareToReleaseCommunication(ok); }));
    CHECK(Plant::WaitUntil([&] { return !plant.frame->errors.empty(); }));
    // Editing is still possible during the end, but writing is not. This second entry is therefore
    // reported too, so that each of the two has its own message.
    CHECK(plant.Edit(Plant::online, Parameter::descriptor, "TOO LATE") == "");
    CHECK_FALSE(plant.Write(Parameter::descriptor));
    go.Set();
    plant.Disconnect();
    REQUIRE(plant.frame->errors.size() == 2);
    CHECK(plant.frame->errors[0].find("WAITS") != std::string::npos);
    CHECK(plant.frame->errors[1].find("TOO LATE") != std::string::npos);
    // An entry that was not written must not stay in view as if the device had it, so the store
    // goes back to the value that was last read.
    CHECK(plant.GetValue(Plant::online, Parameter::descriptor) == before);
}

TEST_CASE("an entry that still waits when the frame lets the DTM go is told by name")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--slow"});
    // The slow read keeps the worker busy, so the write behind it is still waiting when the last
    // reference goes. The message is checked right after Reset, so it must have reached the frame
    // by then.
    CHECK(plant.Read(Parameter::longTag));
    CHECK(plant.Edit(Plant::online, Parameter::descriptor, "WAITS") == "");
    CHECK(plant.Write(Parameter::descriptor));
    plant.frame->dtm = nullptr;
    plant.dtm.Reset();
    REQUIRE(plant.frame->errors.size() == 1);
    CHECK(plant.frame->errors[0].find("WAITS") != std::string::npos);
}

TEST_CASE("controls hear the news in order, and nothing after they have gone")
{
    Plant plant;
    plant.CreateNew();
    const auto first = plant.Show("First");
    const auto second = plant.Show("Second");
    constexpr int count = 500;
    const System::Thread sender = RunThread([&] {
        for (int i = 0; i < count; ++i)
            plant.dtm->GetUIManager().NotifyAll(Fdt::Notification::ConsistencyProgress, std::to_string(i));
    });
    // Lets the first control hear some of the news before it is hidden, so that it goes in the
    // middle of the stream while the other thread is still sending.
    CHECK(Plant::WaitUntil([&] { return first->news.size() > 10; }));
    const int changes = plant.frame->functionChanges;
    // The name is given in other capitals on purpose: controls are found regardless of case. The
    // frame hears of one change of the functions.
    plant.Hide("fIRST");
    CHECK(plant.frame->functionChanges == changes + 1);
    // Whatever was queued for the hidden control must be dropped. The number is taken now and
    // compared again when the second control has heard all 500.
    const std::size_t heard = first->news.size();
    CHECK(Plant::WaitUntil([&] { return second->news.size() == count; }));
    sender.Join(System::forever, System::Serve::Everything);
    CHECK(first->news.size() == heard);
    for (int i = 0; i < count; ++i)
        REQUIRE(second->news[static_cast<std::size_t>(i)] == fmt::format("140 {}", i));

    // Also within the news itself.
    second->onNews = [&](std::int32_t) { plant.Hide("Second"); };
    plant.dtm->GetUIManager().NotifyAll(Fdt::Notification::ConsistencyProgress, "a");
    plant.dtm->GetUIManager().NotifyAll(Fdt::Notification::ConsistencyProgress, "b");
    CHECK(Plant::WaitUntil([&] { return !plant.dtm->GetUIManager().HasRegisteredControls(); }));
    CHECK(second->news.size() == count + 1);
}

TEST_CASE("each DTM has a language of its own to change")
{
    Plant first;
    first.CreateNew();
    Plant second;
    second.CreateNew();
    // Gives the number of changes to the functions that the frame was told of, which is 1 when the
    // language really changes for this DTM and 0 when it had it already.
    const auto change = [](const Plant& plant, std::int32_t language) {
        const int before = plant.frame->functionChanges;
        CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->SetLanguage(language, ok); }));
        return plant.frame->functionChanges - before;
    };
    const auto view = second.Show("View");
    CHECK(change(first, 1031) == 1);
    // The shared texts are in this language already, but the second DTM itself is not, so its
    // frame and its controls still have to be told.
    CHECK(change(second, 1031) == 1);
    CHECK(change(second, 1031) == 0);
    CHECK(Plant::WaitUntil([&] { return view->Count("1 <DTMInfo languageChanged='1'/>") == 1; }));
    CHECK(change(first, 1033) == 1);
    // They share their texts.
    CHECK(change(second, 1031) == 1);
    CHECK(GetLanguageSupport().GetLanguage() == "1031");
    CHECK(change(second, 1033) == 1);
}

namespace
{
// A line to a device that can be cut, and be mended with another device at its end.
class CLine final : public Com::Object<Fdt::IFdtCommunication>
{
public:
    using BSTR = Com::BSTR;
    using HRESULT = Com::HRESULT;
    using VARIANT_BOOL = Com::VARIANT_BOOL;

    // Replaces only the far end. The events of the DTM stay as they are, so it can't notice the
    // exchange unless the line is cut as well.
    void ConnectTo(const CParentChannel& channel) { m_device = channel.GetCommunication(); }
    // Ends the connection at the device first and then tells the DTM. It needs an earlier
    // ConnectRequest for the events and an earlier transaction for the reference.
    void Cut()
    {
        CHECK(m_device->Abort(Com::Bstr(fmt::format("<FDT communicationReference='{}'/>", m_reference)).Get()) ==
              Com::S_OK);
        CHECK(m_events->OnAbort(Com::Bstr(m_reference).Get()) == Com::S_OK);
    }

    HRESULT Abort(BSTR abort) override { return m_device->Abort(abort); }
    HRESULT ConnectRequest(Fdt::IFdtCommunicationEvents* events, BSTR id, BSTR protocol, BSTR request,
                           VARIANT_BOOL* ok) override
    {
        // Kept so that Cut can report the loss. The device gets the same pointer, so its answers
        // go straight to the DTM and not through this line.
        m_events = Com::Ptr<Fdt::IFdtCommunicationEvents>(events);
        return m_device->ConnectRequest(events, id, protocol, request, ok);
    }
    HRESULT DisconnectRequest(BSTR id, BSTR request, VARIANT_BOOL* ok) override
    {
        return m_device->DisconnectRequest(id, request, ok);
    }
    HRESULT TransactionRequest(BSTR id, BSTR request, VARIANT_BOOL* ok) override
    {
        // Counted before the line is looked at, so the requests that fail on a dead line are
        // included.
        ++requests;
        if (isDead)
            return Com::E_FAIL;
        const Xml::Document document = Xml::Document::Parse(Com::ToText(request));
        // The device assigns the reference when it connects, so it is picked out of the requests.
        // The latest one is kept, which is the connection that Cut has to end.
        m_reference = document.Select("//@communicationReference").Value();
        // Called before the request is passed on, so a test can act while the device does not have
        // the command yet.
        if (onCommand)
            onCommand(document.Select("//@commandNumber").Value());
        return m_device->TransactionRequest(id, request, ok);
    }
    HRESULT GetSupportedProtocols(BSTR* protocols) override { return m_device->GetSupportedProtocols(protocols); }
    HRESULT SequenceBegin(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SequenceStart(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SequenceEnd(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }

    int requests = 0;
    bool isDead = false;
    std::function<void(const std::string& number)> onCommand;

private:
    Com::Ptr<Fdt::IFdtCommunication> m_device;
    Com::Ptr<Fdt::IFdtCommunicationEvents> m_events;
    std::string m_reference;
};
}

TEST_CASE("after a lost connection nothing is written before the device is known again")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    const std::string program = BINARY_DIR "/transmitter";
    const CParentChannel same({program});
    const CParentChannel other({program, "--model", "3719", "--log", log});
    const auto line = Com::Make<CLine>();
    line->ConnectTo(same);

    Plant plant;
    plant.CreateNew("KV90");
    int messages = 0;
    plant.frame->onDialog = [&](const std::string&) {
        ++messages;
        return Pressed("buttonOk");
    };
    plant.Connect(line);
    CHECK(plant.Edit(Plant::online, Parameter::descriptor, "FIRST") == "");
    CHECK(plant.Write(Parameter::descriptor));
    plant.Settle();
    CHECK(plant.dtm->GetStatus().GetState() == FdtState::Online);

    // The same device is found again.
    line->Cut();
    CHECK(Plant::WaitUntil([&] { return plant.dtm->GetStatus().GetState() == FdtState::CommunicationSet; }));
    CHECK(plant.Read(Parameter::descriptor));
    plant.Settle();
    CHECK(plant.GetValue(Plant::online, Parameter::descriptor) == "FIRST");
    CHECK(messages == 0);

    line->Cut();
    // Exchanged after the cut, so the DTM learns of the loss but not that another model now
    // answers. The entry must stay unwritten, and the user gets one message.
    line->ConnectTo(other);
    CHECK(Plant::WaitUntil([&] { return plant.dtm->GetStatus().GetState() == FdtState::CommunicationSet; }));
    CHECK(plant.Edit(Plant::online, Parameter::descriptor, "SECOND") == "");
    CHECK(plant.Write(Parameter::descriptor));
    plant.Settle();
    CHECK(messages == 1);
    // It was asked who it is, and no more.
    const std::string asked = System::ReadFile(log).value_or("");
    // The log holds one single request, the one by which the DTM asks who is there. A second line
    // would mean that something was sent to the wrong device.
    CHECK(asked == "0 -\n");
}

TEST_CASE("the DTM looks for its device where that is, while the next address waits")
{
    const CParentChannel channel({BINARY_DIR "/transmitter"});
    const auto line = Com::Make<CLine>();
    line->ConnectTo(channel);
    Plant plant;
    plant.CreateNew();
    plant.Connect(line);
    CHECK(plant.Read(Parameter::polling_address));
    plant.Settle();
    // While the address 5 is on its way in command 6, the user enters the next address, which
    // happens to be 6 as well. The DTM must look for the device at the written 5, and the new
    // entry has to remain for the second write.
    line->onCommand = [&](const std::string& number) {
        if (number == "6")
            CHECK(plant.Edit(Plant::online, Parameter::polling_address, "6") == "");
    };
    CHECK(plant.Edit(Plant::online, Parameter::polling_address, "5") == "");
    CHECK(plant.Write(Parameter::polling_address));
    plant.Settle();
    CHECK(plant.dtm->GetTagAndAddress().GetAddress() == 5);
    CHECK(plant.GetValue(Plant::online, Parameter::polling_address) == "6");
    // Without this the second write, which is command 6 again, would make the edit once more.
    line->onCommand = {};
    CHECK(plant.Write(Parameter::polling_address));
    plant.Settle();
    CHECK(plant.dtm->GetTagAndAddress().GetAddress() == 6);
}

TEST_CASE("what was meant for one device goes to no other of its type")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    const std::string program = BINARY_DIR "/transmitter";
    const CParentChannel first({program});
    const CParentChannel second({program, "--device-id", "7", "--refuse", "15:6", "--log", log});
    const auto line = Com::Make<CLine>();
    line->ConnectTo(first);
    Plant plant;
    plant.CreateNew("KV90");
    plant.Connect(line);
    CHECK(plant.Read(Parameter::descriptor));
    plant.Settle();
    // Cuts the line, puts the second device at its end and waits until the DTM has noticed.
    // Without the wait the following requests could still belong to the old connection.
    const auto exchange = [&] {
        line->Cut();
        line->ConnectTo(second);
        CHECK(Plant::WaitUntil([&] { return plant.dtm->GetStatus().GetState() == FdtState::CommunicationSet; }));
    };
    // Removes the four characters of each identity request from the log. Asking who is there is
    // allowed any number of times, so an empty rest means that the second device got nothing else.
    const auto getRequests = [&] {
        std::string requests = System::ReadFile(log).value_or("");
        for (std::size_t at; (at = requests.find("0 -\n")) != std::string::npos;)
            requests.erase(at, 4);
        return requests;
    };

    const auto view = plant.Show(Fdt::onlineUserInterface);
    SUBCASE("an entry")
    {
        System::Event go;
        // Both requests are queued for the first device and begin only after the exchange. The
        // entry must not be written to the second, and the message has to name it.
        plant.Occupy(go);
        CHECK(plant.Read(Parameter::longTag));
        CHECK(plant.Edit(Plant::online, Parameter::descriptor, "MEANT") == "");
        CHECK(plant.Write(Parameter::descriptor));
        exchange();
        go.Set();
        plant.Settle();
        CHECK(getRequests() == "");
        CHECK(plant.frame->errors.back().find("MEANT") != std::string::npos);
    }
    SUBCASE("a device method")
    {
        CHECK(plant.StartMethod("transmitter_loop_test"));
        for (const int page : {1, 2, 3, 4, 5})
        {
            CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") == page; }));
            // Up to page 4 the first device answers. The exchange comes before the answer to page
            // 5, so the method goes on with the other device at the line and must not send it
            // anything, not even to free the current. The user is told that the output is still
            // fixed.
            if (page == 5) // the current is fixed
                exchange();
            const Com::Bstr answer("<Response clicked='ok'><Value value='1'/></Response>");
            CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->SetMethodResponse(answer.Get(), ok); }));
        }
        CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") == 6; }));
        CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->AbortMethod(nullptr, ok); }));
        CHECK(Plant::WaitUntil([&] { return view->Count("5001 ") == 1; }));
        CHECK(getRequests() == "");
        const auto& errors = plant.frame->errors;
        CHECK(std::ranges::count(errors, Text::Format(GetLanguageText("ERROR_OTHER_DEVICE"), 0x123456)) > 0);
        CHECK(errors.back() == GetLanguageText("output_still_fixed"));
    }
    SUBCASE("a device method behind an entry, which finds the other one")
    {
        System::Event go;
        plant.Occupy(go);
        CHECK(plant.Edit(Plant::online, Parameter::descriptor, "MEANT") == "");
        CHECK(plant.Write(Parameter::descriptor));
        // The entry in front is the first to meet the other device. The method behind it must end
        // without showing a page, since it was started for the first one.
        CHECK(plant.StartMethod("transmitter_loop_test"));
        exchange();
        go.Set();
        plant.Settle();
        CHECK(Plant::WaitUntil([&] { return view->Count("5001 ") == 1; }));
        CHECK(view->Count("5000 ") == 0);
        CHECK(getRequests() == "");
    }
    SUBCASE("a device method, when the frame has taken the communication and given it to the other one")
    {
        plant.Disconnect();
        // The events are emptied after the regular end of the first connection. There was no loss
        // this time, so the DTM has to remember by itself which device was meant.
        plant.frame->TakeEvents();
        line->ConnectTo(second);
        plant.Connect(line);
        CHECK(plant.StartMethod("broken_namur_up"));
        // The number of pages is not fixed here, so the loop answers until the end is told. The
        // last answer may come after that end and must still be accepted.
        for (int page = 1; view->Count("5001 ") == 0; ++page)
        {
            CHECK(Plant::WaitUntil([&] { return view->Count("5000 ") == page || view->Count("5001 ") == 1; }));
            const Com::Bstr answer("<Response clicked='ok'/>");
            CHECK(Plant::Ok([&](auto* ok) { return plant.dtm->SetMethodResponse(answer.Get(), ok); }));
        }
        CHECK(getRequests() == "");
        // Once it has been found it is the one that is meant.
        CHECK(plant.Manage(Plant::online, Action::Start));
        plant.Settle();
        CHECK(getRequests() != "");
    }
    SUBCASE("the values shown: they are gone when an upload has found another one, and failed")
    {
        exchange();
        CHECK(plant.Upload("u"));
        CHECK(plant.WaitFor("upload u 0"));
        // The values in the store came from the first device. They have to be invalid after the
        // failed upload, or they would be shown as values of the second.
        CHECK_FALSE(
            plant.dtm->GetStore(CParameters::online).GetPrimitiveParameter(Parameter::descriptor).IsValueValid());
    }
}

TEST_CASE("what waits to be read fails with the value that found the line dead")
{
    const CParentChannel channel({BINARY_DIR "/transmitter"});
    const auto line = Com::Make<CLine>();
    line->ConnectTo(channel);
    Plant plant;
    plant.CreateNew("KV90");
    plant.frame->onDialog = [&](const std::string&) { return Pressed("buttonOk"); };
    plant.Connect(line);
    CHECK(plant.Read(Parameter::tag));
    plant.Settle();

    const auto view = plant.Show(Fdt::onlineUserInterface);
    const std::uint32_t ids[] = {Parameter::tag,          Parameter::polling_address,  Parameter::dv0DampingValue,
                                 Parameter::dv0ProbeType, Parameter::upperRange_value, Parameter::primary_variable_code,
                                 Parameter::longTag};
    line->isDead = true;
    // Set back after the connection and the first read, so that only the requests on the dead line
    // are counted.
    line->requests = 0;
    for (const std::uint32_t id : ids)
        CHECK(plant.Read(id));
    plant.Settle();
    for (const std::uint32_t id : ids)
    {
        CAPTURE(id);
        // Each control that waits for a value must hear about it, even if the value was not tried
        // itself.
        CHECK(Plant::WaitUntil([&] { return view->Count(fmt::format("100 {}", id)) > 0; }));
    }
    // Seven values are requested. If each of them were tried and repeated on the dead line, the
    // count would be a multiple of seven; a limit of 8 means that the first failure settles the
    // others.
    CHECK(line->requests <= 8);
}

TEST_CASE("the library stays loaded while an object or a thread of it lives")
{
    const Com::Apartment apartment;
    const std::string file = BINARY_DIR "/Kestrane_DTMs.so";
    REQUIRE(Com::Succeeded(Com::RegisterServer(file)));
    // RTLD_NOLOAD gives a handle only if the library is in the process already, so this also
    // checks that the registration has left it loaded. The handle is a reference of its own and
    // keeps the function pointer valid until dlclose.
    void* const library = dlopen(file.c_str(), RTLD_NOW | RTLD_NOLOAD);
    REQUIRE(library != nullptr);
    const auto canUnload = reinterpret_cast<Com::HRESULT (*)()>(dlsym(library, "DllCanUnloadNow"));
    REQUIRE(bool(canUnload));
    // Waits because work from the registration may still be ending. The same is true below, where
    // a thread of the DTM may outlast its last reference for a moment.
    CHECK(Plant::WaitUntil([&] { return canUnload() == Com::S_OK; }));
    {
        const auto dtm = Com::Create<Fdt::IDtm>(Fdt::dtmCoreClass);
        CHECK(canUnload() == Com::S_FALSE);
        CHECK(dtm.As<Com::IPersistStreamInit>()->InitNew() == Com::S_OK);
    }
    CHECK(Plant::WaitUntil([&] { return canUnload() == Com::S_OK; }));
    dlclose(library);
}
