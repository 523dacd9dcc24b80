/*
 * Connects the HART access of a bare DTM to a program that plays the device, and checks answers,
 * failures and connection states. A command goes from the access object through the provider and
 * the DTM's communication to the channel, which hands it to the program; the answer comes back the
 * same way. Tests build a Line, connect it and then ask, and get success and failure alike as text
 * that a table can hold.
 */
#include "Frame/ParentChannel.h"
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Platform/System/Clock.h"
#include "tests/BareDtm.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

TEST_SUITE_BEGIN("threads");

using namespace std::chrono_literals;
using Kind = CDataExchangeStatus::Kind;
using Words = std::vector<std::string>;

namespace
{
const std::string transmitter = BINARY_DIR "/transmitter";

// A DTM's transport, connected to a program that plays the device.
struct Line
{
    explicit Line(const Words& program, System::Milliseconds timeout = 10s) : channel(program, timeout)
    {
        provider.Initialize(dtm, dtm);
        access.SetCommunicationProvider(&provider);
    }

    // The response and the status, or the code and description of the failure.
    std::string Ask(std::uint8_t command, std::string_view data = {})
    {
        try
        {
            const CHARTAnswer answer = access.DataExchange(command, CConversions::to_byte_array(data));
            // The kind keeps a code given by the device apart from a fault on the line, as in
            // "response 32" and "communication 136".
            const char* const kind = answer.status.kind == Kind::ResponseCode ? "response" : "communication";
            return fmt::format("{} {} {}", CConversions::to_hex_string(answer.bytes), kind, answer.status.code);
        }
        catch (const CBaseException& error)
        {
            return std::to_string(static_cast<int>(error.Code())) + ' ' + error.GetDescription();
        }
    }

    // The order of these members matters: dtm is built from the channel's communication, and
    // destruction runs backwards, so access and provider go before the DTM and the channel.
    CParentChannel channel;
    CBareDtm dtm{channel.GetCommunication()};
    CCommunicationProvider provider;
    CHartAccessSynchron access;
};
}

TEST_CASE("identity and process values come from the transmitter program through the parent channel")
{
    Line line({transmitter, "--steady"});
    line.access.Connect();
    CHECK(line.dtm.GetState() == FdtState::Online);
    CHECK(line.Ask(0) == "FE6DEB0507010C10011234560605000000006D006D01 response 0");
    CHECK(line.Ask(1) == "2041BC0000 response 0"); // 23.5 degrees Celsius
    // Four bytes of loop current, 8 digits, come before the unit and the primary value.
    CHECK(line.Ask(3).substr(8, 10) == "2041BC0000");
    CHECK(line.Ask(6, "0500") == "0500 response 0");
    line.access.Disconnect();
    CHECK(line.dtm.GetState() == FdtState::CommunicationSet);
    // Command 7 still returns the 0500 written before the disconnect, so a new connection finds
    // the device as it was left.
    line.access.Connect();
    CHECK(line.Ask(7) == "0500 response 0");
}

TEST_CASE("whatever a device does wrong ends in a clear result")
{
    struct Row
    {
        Words program;
        std::string result;
    };
    const std::string answer = "read line; echo ";
    const std::string noResponse = "568 ";
    // An answer line holds command, response code, status and data. A line with an odd digit, a
    // surplus field or no sense counts as no answer, and one for command 2 is passed over until
    // that for command 1 comes. yes and cat /dev/zero write without end, and the second one never
    // ends a line.
    const Row rows[] = {
        {{transmitter, "--busy", "1"}, " response 32"},
        {{transmitter, "--refuse", "1:16"}, " response 16"},
        {{transmitter, "--noisy", "1"}, " communication 136"},
        {{transmitter, "--silent"}, noResponse},
        {{"sh", "-c", "read line"}, "578 "},
        {{"sh", "-c", "trap '' TERM; exec sleep 15"}, noResponse},
        {{"sh", "-c", answer + "nonsense; read line"}, noResponse},
        {{"sh", "-c", answer + "1 0 0 200; read line"}, noResponse},
        {{"yes"}, noResponse},
        {{"cat", "/dev/zero"}, noResponse},
        {{"sh", "-c", answer + "1 0 0 20 surplus; read line"}, noResponse},
        {{"sh", "-c", answer + "2 0 0 -; echo 1 0 0 20; read line"}, "20 response 0"},
    };
    for (const Row& row : rows)
    {
        CAPTURE(row.program.back());
        // Rows without a usable answer have to wait out the timeout, so they get 50 ms instead of
        // 10 s.
        Line line(row.program, row.result == noResponse ? 50ms : 10s);
        line.access.Connect();
        CHECK(line.Ask(1).find(row.result) != std::string::npos);
    }
}

TEST_CASE("a program that ends is a lost connection, and one that can't be started an error")
{
    Line line({"sh", "-c", "read line; echo 0 0 0 FE"});
    line.access.Connect();
    CHECK(line.Ask(0) == "FE response 0");
    // The end of the program is noticed with some delay, so the state is polled for up to 1000 *
    // 10 ms, about 10 s.
    for (int tries = 0; line.access.IsConnected() && tries < 1000; ++tries)
        System::Sleep(10ms);
    CHECK_FALSE(line.access.IsConnected());
    CHECK_THROWS_AS(line.access.Connect(), CBaseException);

    CHECK_THROWS_AS(CParentChannel({"/nowhere"}), std::system_error);
}

TEST_CASE("one DTM at a time can be connected")
{
    Line line({transmitter});
    line.access.Connect();
    CBareDtm otherDtm(line.channel.GetCommunication());
    CCommunicationProvider otherProvider;
    otherProvider.Initialize(otherDtm, otherDtm);
    CHartAccessSynchron other;
    other.SetCommunicationProvider(&otherProvider);
    CHECK_THROWS_AS(other.Connect(), CBaseException);
    // Uninitializing the first provider is enough to free the channel; its access object is not
    // disconnected first.
    line.provider.Uninitialize();
    other.Connect();
    CHECK(other.IsConnected());
}
