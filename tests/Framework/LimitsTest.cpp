/*
 * Makes thread starts fail by an impossible default stack size and checks that printing and
 * connecting report it, while a Plant that was connected before can still disconnect. Once the
 * size is restored, both succeed on the same idle Plant.
 */
#include "Platform/System/AtEnd.h"
#include "tests/Framework/Plant.h"

#include <pthread.h>

TEST_SUITE_BEGIN("Framework");

namespace
{
// No thread can be started with a stack that exceeds the address space.
void SetStackSize(std::size_t size)
{
    pthread_attr_t attributes;
    pthread_attr_init(&attributes);
    pthread_attr_setstacksize(&attributes, size);
    // Holds for the whole process until it is set again. If the size were refused, threads would
    // start as usual.
    REQUIRE(pthread_setattr_default_np(&attributes) == 0);
    pthread_attr_destroy(&attributes);
}
}

TEST_CASE("when no thread is left, what needs one fails with the reason, and the communication can be ended")
{
    Plant idle;
    idle.CreateNew();
    Plant busy;
    busy.CreateNew();
    busy.Connect();
    busy.Settle();
    const CParentChannel channel({BINARY_DIR "/transmitter"});
    const auto connect = [&] {
        return Plant::Ok([&](auto* ok) { return idle.dtm->SetCommunication(channel.GetCommunication().Get(), ok); });
    };
    {
        SetStackSize(std::size_t{1} << 46);
        const System::AtEnd restore([] { SetStackSize(std::size_t{8} << 20); });
        CHECK(idle.Print(2).empty());
        CHECK_FALSE(connect());
        CHECK(idle.frame->errors == DTMFixture::Lines(2, "A thread could not be started"));
        busy.Disconnect();
    }
    CHECK_FALSE(idle.Print(2).empty());
    CHECK(connect());
    // The lambda went past Plant::Connect, so the flag is set by hand.
    idle.isConnected = true;
}
