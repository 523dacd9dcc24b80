/*
 * Exercises events, waits on several events, task queues and the steered clock, partly across real
 * threads. A wait of 0ms only looks at the present state, or runs what is already queued. What
 * another thread writes to a plain variable is read only after an event or a join.
 */
#include "Platform/System/Clock.h"
#include "Platform/System/Thread.h"

#include <doctest/doctest.h>
#include <string>

TEST_SUITE_BEGIN("threads");

using namespace System;
using namespace std::chrono_literals;

TEST_CASE("of several signalled events the lowest index wins, and only that one is taken")
{
    Event stop;
    Event first(Event::Reset::Automatic);
    Event second(Event::Reset::Automatic);
    second.Set();
    first.Set();
    CHECK(WaitAny({&stop, &first, &second}, 0ms) == 1);
    CHECK(WaitAny({&stop, &first, &second}, 0ms) == 2);
    CHECK_FALSE(WaitAny({&stop, &first, &second}, 5ms));
    stop.Set();
    CHECK(WaitAny({&stop, &first}) == 0);
    // stop was made without Automatic and stays set, so a second wait finds it again.
    CHECK(WaitAny({&stop, &first}) == 0);
}

TEST_CASE("an automatic event wakes one waiter for each time it is set")
{
    Event work(Event::Reset::Automatic);
    Event done(Event::Reset::Automatic);
    const auto waiter = [&] {
        Wait(work);
        done.Set();
    };
    const Thread first(waiter);
    const Thread second(waiter);
    work.Set();
    CHECK(Wait(done));
    // One Set lets one waiter through; the other still waits, so done is not set a second time.
    CHECK_FALSE(Wait(done, 20ms));
    work.Set();
    CHECK(first.Join());
    CHECK(second.Join());
}

TEST_CASE("no wake-up is lost, whoever is quicker")
{
    Event left(Event::Reset::Automatic);
    Event right(Event::Reset::Automatic);
    Event taken(Event::Reset::Automatic);
    constexpr int rounds = 2000;
    const auto take = [&] {
        for (int round = 0; round < rounds; ++round)
        {
            // The two threads take 2000 times each and the body sets 2 x 2000 events, so both
            // loops end. The mode alternates because a wait must notice its event whether it
            // serves tasks or not.
            WaitAny({&left, &right}, forever, round % 2 == 0 ? Serve::Nothing : Serve::Everything);
            taken.Set();
        }
    };
    const Thread first(take);
    const Thread second(take);
    for (int round = 0; round < rounds; ++round)
        for (Event* event : {&left, &right})
        {
            event->Set();
            // The next Set has to wait for this answer: an automatic event set twice before it is
            // taken would count once.
            REQUIRE(Wait(taken, 60s));
        }
    CHECK(first.Join());
    CHECK(second.Join());
}

TEST_CASE("posted closures run on their thread in order, and only a wait that serves them lets them in")
{
    const auto queue = TaskQueue::OfThisThread();
    std::string order;
    const std::uint32_t owner = CurrentThreadId();
    Event finished;
    const Thread poster([&] {
        queue->Post([&] { order += CurrentThreadId() == owner ? "1" : "?"; });
        queue->PostCall([&] { order += "call"; });
        queue->Post([&] {
            order += "2";
            finished.Set();
        });
    });
    CHECK(poster.Join());
    CHECK_FALSE(Wait(finished, 0ms, Serve::Nothing));
    CHECK(order.empty());
    // The call overtakes task 1, which was posted before it and stays in the queue.
    CHECK_FALSE(Wait(finished, 0ms, Serve::Calls));
    CHECK(order == "call");
    CHECK(Wait(finished, 0ms, Serve::Everything));
    CHECK(order == "call12");
}

TEST_CASE("a queue runs until it comes to its quit, and refuses tasks after its thread's end")
{
    std::shared_ptr<TaskQueue> queue;
    Event started;
    int ran = 0;
    const Thread thread([&] {
        queue = TaskQueue::OfThisThread();
        started.Set();
        queue->Run();
    });
    // The other thread assigns queue, so it may be read only from here on.
    Wait(started);
    for (int count = 0; count < 3; ++count)
        CHECK(queue->Post([&] { ++ran; }));
    // Quit lines up behind the three tasks, so they run first.
    queue->Quit();
    CHECK(thread.Join());
    CHECK(ran == 3);
    CHECK_FALSE(queue->Post([&] { ++ran; }));
}

TEST_CASE("a steered clock moves by advances and sleeps alone")
{
    const SteeredClock clock(TimePoint(1000s));
    const std::uint32_t start = TickCount();
    Sleep(1h);
    CHECK(TickCount() - start == 3'600'000);
    // 1000 s at the start and 3600 s slept, without an hour really passing.
    CHECK(Now() == TimePoint(4600s));
    CHECK(clock.Elapsed() == 1h);
}
