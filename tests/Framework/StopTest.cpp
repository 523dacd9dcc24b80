/*
 * Looks at what goes to the simulated transmitter and what the user is told when commands are put
 * off, refused or combined. The transmitter writes the requests it gets into a log, and the tests
 * search that for the beginnings of lines to see which commands were sent and how often. To have
 * several requests in the queue together, a test occupies the worker, makes them, and then lets it
 * go on.
 */
#include "tests/Framework/Plant.h"
#include "tests/TemporaryFolder.h"

TEST_SUITE_BEGIN("Framework");

TEST_CASE("who ends the communication does not wait for a device that asks for patience")
{
    struct Row
    {
        std::string option;
        std::string request; // that is put off
        std::string told;
    };
    for (const Row& row :
         {Row{"--delayed", "\n31 0484",
              "It is not certain whether \"Sensor 1 fixed cold junction temperature\" was written to the device. "
              "The device has begun with the command, and may still carry it out"},
          Row{"--busy", "\n", "This entry was not written to the device: Sensor 1 fixed cold junction temperature"}})
    {
        CAPTURE(row.option);
        const TemporaryFolder folder;
        const std::string log = (folder.path / "log").string();
        Plant plant;
        plant.CreateNew();
        plant.Connect({row.option, "100000", "--log", log});
        CHECK(plant.Edit(Plant::online, Parameter::dv0ManualCjcTemperature, "25") == "");
        CHECK(plant.Write(Parameter::dv0ManualCjcTemperature));
        // The log proves that the request has reached the device. Without this wait the DTM might
        // be disconnected before there is anything to give up.
        CHECK(Plant::WaitUntil(
            [&] { return System::ReadFile(log).value_or("").find(row.request) != std::string::npos; }));
        const auto begin = std::chrono::steady_clock::now();
        plant.Disconnect();
        CHECK(std::chrono::steady_clock::now() - begin < std::chrono::seconds(2));
        REQUIRE(plant.frame->errors.size() == 1);
        CHECK(plant.frame->errors.front().starts_with(row.told));
    }
}

TEST_CASE("a command that has failed is neither sent nor told again for each of its values")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--refuse", "50:7", "--log", log});
    plant.Settle();
    for (int refresh = 1; refresh <= 2; ++refresh)
    {
        System::Event go;
        // All three reads have to be waiting before the first is carried out; otherwise they could
        // not share the failure of one command.
        plant.Occupy(go);
        for (const std::uint32_t id :
             {Parameter::primary_variable_code, Parameter::secondary_variable_code, Parameter::tertiary_variable_code})
            CHECK(plant.Read(id));
        go.Set();
        plant.Settle();
        const std::string requests = System::ReadFile(log).value_or("");
        std::size_t count = 0;
        // The log covers both rounds, so the count is 1 after the first and 2 after the second: a
        // failure holds for the reads of its round, and the next round tries again. Moving on by
        // one character keeps the search from finding the same line twice.
        for (std::size_t at = 0; (at = requests.find("\n50 ", at)) != std::string::npos; ++at)
            ++count;
        CHECK(count == refresh);
        CHECK(plant.frame->errors.size() == refresh);
    }
}

TEST_CASE("entries that one command carries are written and told as one")
{
    using namespace Parameter;
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    Plant plant;
    plant.CreateNew();
    const auto enter = [&](std::uint32_t id, std::string_view value) {
        CHECK(plant.Edit(Plant::online, id, value) == "");
        CHECK(plant.Write(id));
    };

    plant.Connect({"--log", log});
    for (const std::uint32_t id : {upperRange_value, dv0ManualCjcTemperature})
        CHECK(plant.Read(id));
    plant.Settle();
    System::Event go;
    plant.Occupy(go);
    enter(upperRange_value, "120");
    enter(lowerRange_value, "20");
    go.Set();
    plant.Settle();
    const std::string requests = System::ReadFile(log).value_or("");
    // The two entries are in one request as big-endian floats: 120 is 42F00000 and 20 is 41A00000.
    // The search after it makes sure that no second such command follows for the lower value.
    const std::size_t written = requests.find("\n35 2042F0000041A00000");
    CHECK(written != std::string::npos);
    CHECK(requests.find("\n35 ", written + 1) == std::string::npos);
    CHECK(plant.GetValue(Plant::online, lowerRange_value) == "20.000");
    CHECK(plant.frame->errors.empty());
    plant.Disconnect();
    // Disconnect below must wait for its own event, not find the one from before.
    plant.frame->TakeEvents();

    // The second entry still waits when the command that carries it is given up.
    plant.Connect({"--delayed", "100000", "--log", log});
    System::Event goAgain;
    plant.Occupy(goAgain);
    enter(dv0ManualCjcTemperature, "25");
    enter(dv0ManualCjcTempUnit, "33");
    goAgain.Set();
    CHECK(Plant::WaitUntil([&] { return System::ReadFile(log).value_or("").find("\n31 0484") != std::string::npos; }));
    plant.Disconnect();
    // One command was given up, but each of its two entries gets a message. The names differ only
    // after "cold junction ", so the comparison stops there.
    CHECK(plant.frame->errors.size() == 2);
    for (const std::string& error : plant.frame->errors)
        CHECK(error.starts_with("It is not certain whether \"Sensor 1 fixed cold junction "));
}

TEST_CASE("after a download that has failed the values read before are not taken for the device's")
{
    Plant plant;
    plant.CreateNew();
    plant.Connect({"--refuse", "17:7"});
    // The tag has to be valid first, or the check at the end would prove nothing.
    CHECK(plant.Read(Parameter::tag));
    plant.Settle();
    const auto isValid = [&] {
        const CVirtualMemory& online = plant.dtm->GetStore(Plant::online);
        const auto lock = LockValues(online);
        return online.GetPrimitiveParameter(Parameter::tag).IsValueValid();
    };
    CHECK(isValid());
    CHECK(plant.Download("d"));
    // The number at the end is the result as a VARIANT_BOOL: 0 for failure, -1 for success.
    CHECK(plant.WaitFor("download d 0"));
    CHECK(!isValid());
}
