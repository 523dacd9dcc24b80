/*
 * Puts the threading classes under load and checks order, completeness and the absence of
 * deadlocks. A CWorkerQueue hands requests to a handler on its own thread and can be paused,
 * resumed, stopped and started again; one test lets four callers do all this while the handler
 * uses the shared loader, logger and texts. The others check a mutex across threads and a
 * CProgressTicker that reports through a callback. Events with time limits keep the threads in
 * step, so the tests need no sleeps.
 */
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Threading/Mutex.h"
#include "Infrastructure/Threading/ProgressTicker.h"
#include "Infrastructure/Threading/WorkerQueue.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/Xml/Xml.h"
#include "tests/TemporaryFolder.h"

#include <atomic>
#include <doctest/doctest.h>
#include <fmt/format.h>
#include <string>
#include <vector>

TEST_SUITE_BEGIN("threads");

using namespace std::chrono_literals;
using System::Serve;

TEST_CASE("requests are handled in order, a pushed-front one first, and all before the worker ends")
{
    Threading::CWorkerQueue<int> queue;
    // A queue that hasn't been started refuses requests, as does a stopped one at the end.
    CHECK_FALSE(queue.PushBack(0));
    System::Event isBusy;
    System::Event mayGoOn;
    std::vector<int> handled;
    queue.Start([&](int request) {
        isBusy.Set();
        // Set once below, yet it has to let five handler calls through, so it must stay set.
        System::Wait(mayGoOn);
        handled.push_back(request);
    });
    queue.PushBack(0);
    // From here on the worker is held inside request 0, so the requests below pile up in a known
    // order.
    REQUIRE(System::Wait(isBusy, 10s));
    for (int request : {1, 2, 3, 4})
        CHECK(queue.PushBack(request));
    CHECK(queue.PushFront(5));
    // The queue holds 5, 1, 2, 3, 4 here, and loses 3.
    CHECK(queue.RemoveIf([](int request) { return request == 3; }) == 1);
    mayGoOn.Set();
    // Returns after the waiting requests are handled and the worker has ended, so the vector can
    // be read without a lock.
    queue.Stop(Serve::Nothing);
    CHECK(handled == std::vector{0, 5, 1, 2, 4});
    CHECK_FALSE(queue.IsRunning());
    CHECK_FALSE(queue.PushBack(6));
}

TEST_CASE("a paused worker waits until it is resumed, gets a request or is stopped")
{
    Threading::CWorkerQueue<int> queue;
    // Resets itself with each wait, so every wait below needs a newly handled request.
    System::Event handled{System::Event::Reset::Automatic};
    queue.Start([&](int) { handled.Set(); });
    queue.Pause();
    // The request alone wakes the paused worker; there is no Resume.
    CHECK(queue.PushBack(1));
    CHECK(System::Wait(handled, 10s));

    queue.Pause();
    queue.Resume();
    CHECK(queue.PushBack(2));
    CHECK(System::Wait(handled, 10s));

    queue.Pause();
    // A pause must not keep Stop from returning, and the same queue then takes a new worker.
    queue.Stop(Serve::Nothing);
    queue.Start([&](int) { handled.Set(); });
    CHECK(queue.PushBack(3));
    CHECK(System::Wait(handled, 10s));
}

TEST_CASE("the log, the texts and a worker serve many threads at once")
{
    const TemporaryFolder folder;
    System::WriteFile(folder.path / "Language.xml", R"(<nls><languages><language lcid="1033" code="en"/></languages>
        <text key="DONE"><locale code="en">done %d</locale></text></nls>)");
    // The tag is required and the model closed, so a Device with the attribute "wrong" instead is
    // invalid.
    System::WriteFile(folder.path / "FDTDataTypesSchema.xml", R"(<Schema><AttributeType name="tag" required="yes"/>
        <ElementType name="Device" model="closed"><attribute type="tag"/></ElementType></Schema>)");

    CLanguageSupport language;
    CRingLogger logger;
    CXMLLoader loader;
    REQUIRE(loader.LoadSchemasFromFolder(folder.path, Subfolders::Skip));
    REQUIRE(logger.Configure(fmt::format("<Configuration outFile='{}' maxSizeInBytes='4000' numberOfMaxLogFiles='3'/>",
                                         (folder.path / "dtm.log").string())));
    // Counted from several threads, hence atomic. At the end each accepted request must have been
    // handled once, and each accepted even one found valid.
    std::atomic<int> handled = 0;
    std::atomic<int> accepted = 0;
    std::atomic<int> acceptedEven = 0;
    std::atomic<int> valid = 0;
    {
        // The queue lives in a block of its own, inside the lifetime of all that its handler uses
        // by reference.
        Threading::CWorkerQueue<int> queue;
        const auto handle = [&](int request) {
            const Xml::Node device = Xml::Document::Create().AppendElement("Device", "x-schema:FDTDataTypesSchema.xml");
            // Even requests make a valid device, odd ones an invalid one.
            device.SetAttribute(request % 2 == 0 ? "tag" : "wrong", "TT1");
            valid += loader.IsValid("worker", device.ToXml(), XmlCheck::Schema);
            logger.Log(LogLevel::Error, "TAG", "worker", language.GetText("DONE"));
            ++handled;
        };
        queue.Start(handle);
        std::vector<System::Thread> callers;
        for (int caller = 0; caller < 4; ++caller)
            callers.push_back(RunThread([&, caller] {
                for (int request = 0; request < 100; ++request)
                {
                    logger.Log(LogLevel::Error, "TAG", "caller", "asks");
                    // May be refused while caller 3 is between Stop and Start, so the test counts
                    // what was accepted rather than expecting 400.
                    const bool isAccepted = queue.PushBack(request);
                    accepted += isAccepted;
                    acceptedEven += isAccepted && request % 2 == 0;
                    // Replaces the texts while the handler may be reading one.
                    if (caller == 0 && request % 20 == 0)
                        language.SetLanguage(folder.path / "Language.xml", "1033", CLanguageSupport::Load::Replace);
                    if (caller == 1 && request % 10 == 0)
                        queue.Pause();
                    if (caller == 2 && request % 10 == 0)
                        queue.Resume();
                    if (caller == 3 && request % 30 == 0)
                    {
                        // The requests still waiting are handled by the old worker before the new
                        // one starts.
                        queue.Stop(Serve::Nothing);
                        queue.Start(handle);
                    }
                }
            }));
        // The time limit makes a deadlock show up as a failed check.
        for (const System::Thread& caller : callers)
            REQUIRE(caller.Join(60s));
        queue.Stop(Serve::Nothing);
    }
    CHECK(handled == accepted);
    CHECK(valid == acceptedEven);
    CHECK(valid > 0);
    CHECK(language.GetText("DONE") == "done %d");
    // A file may pass its limit of 4000 by the last record, so a little more is allowed. A missing
    // file would throw, so this also proves that the log reached its third file.
    CHECK(std::filesystem::file_size(folder.path / "dtm_2.log") < 4200);
}

TEST_CASE("a mutex lets its owner in again, others after it, and survives an owner who ends")
{
    Threading::CMutex mutex;
    CHECK(mutex.Lock(0ms));
    // The second lock by the same thread is counted, so after one Unlock the mutex is still owned
    // and the other thread gets nothing within 1 ms.
    CHECK(mutex.Lock(0ms));
    mutex.Unlock();
    bool gotIt = true;
    RunThread([&] { gotIt = mutex.Lock(1ms); }).Join();
    CHECK_FALSE(gotIt);
    mutex.Unlock();
    // This thread ends without unlocking. The next lock must succeed all the same.
    RunThread([&] { gotIt = mutex.Lock(System::forever); }).Join();
    CHECK(gotIt);
    // Without a time limit: the thread sanitizer misses an ended owner otherwise.
    CHECK(mutex.Lock(System::forever));
    mutex.Unlock();
}

TEST_CASE("progress rises by its step, begins anew after 100, and is closed at the end")
{
    std::vector<int> reported;
    System::Event enough;
    CProgressTicker ticker([&](const std::string& title, std::uint16_t percent, bool show) {
        CHECK(title == "Closing");
        // Stores the closing report, which comes with show off, as a negative number, so that one
        // vector holds both kinds.
        reported.push_back(show ? percent : -percent);
        if (reported.size() == 6)
            enough.Set();
    });
    // A step above 100 is refused. Stopping without a run, as in the next line, does nothing.
    CHECK_THROWS_AS(ticker.RunProgress(1ms, 101, "Closing"), CBaseException);
    ticker.StopProgress();
    REQUIRE(ticker.RunProgress(1ms, 40, "Closing"));
    // A second run is refused while the first goes on.
    CHECK_FALSE(ticker.RunProgress(1ms, 10, "Other"));
    CHECK(System::Wait(enough, 10s));
    ticker.StopProgress();
    // From 80 the step of 40 would lead to 120, so 100 is reported, and the next round starts at
    // 40, not at 0. Only six are compared, as more may have come before the stop.
    CHECK(std::vector(reported.begin(), reported.begin() + 6) == std::vector{0, 40, 80, 100, 40, 80});
    CHECK(reported.back() == -100);
}

TEST_CASE("stopping serves the report that waits for the stopping thread")
{
    const auto frame = System::TaskQueue::OfThisThread();
    CProgressTicker ticker([&](const std::string&, std::uint16_t, bool) {
        System::Event answered;
        // The callback blocks until the test's thread has run this task, like a report that has to
        // be shown by the thread of a window.
        REQUIRE(frame->Post([&] { answered.Set(); }));
        System::Wait(answered);
    });
    System::Event finished;
    REQUIRE(ticker.RunProgress(1ms, 3ms, "Printing", [&] { finished.Set(); }));
    // Serving tasks while waiting answers the reports; a plain wait would leave both threads
    // waiting for each other.
    CHECK(System::Wait(finished, 10s, Serve::Everything));
    // A report may still be waiting for this thread, so StopProgress has to run posted tasks as
    // well until the ticker ends.
    ticker.StopProgress();
}
