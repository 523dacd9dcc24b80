/*
 * Runs uploads, downloads and single reads and writes against the simulated transmitter. A test
 * prepares values in the data set or the online memory, starts a transfer and judges it by the
 * request lines in model.access, the messages in model.host and the buffers of the memory. The
 * hooks around an exchange reach into a running transfer to stop it, cut its connection or change
 * values. A transfer that fails must leave the data set's applied values and its pending edits
 * alone.
 */
#include "DeviceModel/Services/ValueText.h"
#include "tests/DeviceModel/TransmitterModel.h"

#include <algorithm>
#include <future>
#include <set>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using namespace Parameter;

TransferResult Upload(CTransmitterModel& model, const std::stop_token& abort = {})
{
    return model.device.GetUploadService().PerformUploadFromDevice(abort);
}

TransferResult Download(CTransmitterModel& model, const std::stop_token& abort = {})
{
    return model.device.GetDownloadService().PerformDownloadToDevice(abort);
}
}

TEST_CASE("an upload brings the device's values into the data set")
{
    CTransmitterModel model;
    REQUIRE(Upload(model) == TransferResult::Success);

    CHECK(model.GetText(tag) == "TT-100");
    CHECK(model.GetText(upperRange_value) == "150.000");
    CHECK(model.GetText(dv1DampingValue) == "1.50");
    const CPrimitiveParameter& probeType = model.dataSet.GetPrimitiveParameter(dv0ProbeType);
    CHECK(GetValueText(probeType) == "RTD type 12");
    CHECK(model.dataSet.GetPrimitiveParameter(current_output_0).GetUnitText() == "mA");

    const std::set<std::string> different(model.access.requests.begin(), model.access.requests.end());
    CHECK(different.size() == model.access.requests.size()); // nothing is asked twice
    CHECK(std::ranges::is_sorted(model.host.progress));
    CHECK(model.host.progress.back() == 100);
    CHECK_FALSE(model.host.isProgressShown);
    CHECK(model.host.transfers == 1);
    CHECK(model.host.errors.empty());
}

TEST_CASE("an upload reads every value itself, whatever others read meanwhile" * doctest::test_suite("threads"))
{
    CTransmitterModel model;
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    model.access.beforeExchange = [&] {
        // The request is recorded before this hook runs, so size 2 means that the second one is
        // about to go out. The nested read records a third and calls the hook again, which then
        // returns at once.
        if (model.access.requests.size() != 2) // the first asks for the identity
            return;
        // get() holds the upload until the other thread is done, so the two exchanges don't mix on
        // the one connection, and an exception from the read is rethrown here.
        std::async(std::launch::async, [&] {
            model.device.GetCommunicationService().ReadParameter(dv1DampingValue, online);
        }).get();
    };
    // The applied 9 differs from the device's 1.50, so it would remain if the upload skipped the
    // parameter because someone else had just read it.
    model.Edit(dv1DampingValue, "9");
    model.dataSet.ApplyEdit();
    REQUIRE(Upload(model) == TransferResult::Success);
    CHECK(online.GetPrimitiveParameter(dv1DampingValue).GetEngineeringValue() == "1.50");
    CHECK(model.GetText(dv1DampingValue) == "1.50");
}

TEST_CASE("a download carries applied edits to the device")
{
    CTransmitterModel model;
    REQUIRE(Upload(model) == TransferResult::Success);
    model.Edit(dv0DampingValue, "2.25");
    model.Edit(tag, "TT-200");
    model.dataSet.ApplyEdit();
    REQUIRE(Download(model) == TransferResult::Success);

    // Overwritten after the download, so that the 2.25 below has to come from the device.
    model.Edit(dv0DampingValue, "9");
    model.dataSet.ApplyEdit();
    REQUIRE(Upload(model) == TransferResult::Success);
    CHECK(model.GetText(dv0DampingValue) == "2.25");
    CHECK(model.GetText(tag) == "TT-200");
}

TEST_CASE("the range is in the unit of the variable that is primary")
{
    CTransmitterModel model;
    REQUIRE(Upload(model) == TransferResult::Success);
    model.Edit(primary_variable_code, "1");
    model.Edit(dv1Units, "33"); // degF; sensor 1 stays in degC
    model.Edit(upperRange_value, "212");
    model.Edit(lowerRange_value, "32");
    CHECK(model.dataSet.GetPrimitiveParameter(upperRange_value).GetUnitText() ==
          model.dataSet.GetPrimitiveParameter(dv1Value).GetUnitText());
    model.dataSet.ApplyEdit();
    model.access.requests.clear();
    REQUIRE(Download(model) == TransferResult::Success);
    // The command carries the unit, the upper and the lower value, high byte first: 21 is hex for
    // 33 (degF), 43540000 is the float 212 and 42000000 is 32.
    CHECK(std::ranges::count(model.access.requests, "35 214354000042000000") == 1);

    // Another user interface, that knows nothing of the device yet.
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    CCommunicationService& communication = model.device.GetCommunicationService();
    // dv0Units is 32 (degC) and must not be taken for the unit of the range, which belongs to
    // variable 1. The two reads also have to bring in dv1Units, which is not asked for by itself.
    communication.ReadParameter(dv0Units, online);
    communication.ReadParameter(upperRange_value, online);
    CHECK(online.GetPrimitiveParameter(upperRange_value).GetEngineeringValue() == "212.000");
    CHECK(online.GetPrimitiveParameter(dv0Units).GetEngineeringValue() == "32");
    CHECK(online.GetPrimitiveParameter(dv1Units).GetEngineeringValue() == "33");

    REQUIRE(Upload(model) == TransferResult::Success);
    CHECK(model.GetText(dv0Units) == "32");
    CHECK(model.GetText(upperRange_value) == "212.000");
}

TEST_CASE("a download carries a sensor that measures in another unit")
{
    CTransmitterModel model;
    REQUIRE(Upload(model) == TransferResult::Success);
    // The probe type goes first, because a thermometer does not accept a unit of resistance.
    model.Edit(dv0ProbeType, "1"); // a resistance
    for (const std::uint32_t unit : {dv0Units, dv1Units, dv3Units, dv4Units})
        model.Edit(unit, "37");
    for (const auto& [id, value] :
         {std::pair(lowerRange_value, "0"), {upperRange_value, "400"}, {dif_measure_max_value, "50"}})
        model.Edit(id, value);
    model.dataSet.ApplyEdit();
    CHECK(Download(model) == TransferResult::Success);
    CHECK(model.host.errors.empty());
}

TEST_CASE("a transfer that fails leaves the data set as it was, and names the parameter")
{
    struct Case
    {
        // A function pointer carries no default arguments, so the calls below pass a token, if
        // only an empty one.
        TransferResult (*transfer)(CTransmitterModel&, const std::stop_token&);
        std::string options;
        std::string error;
    };
    const Case cases[] = {
        {Upload, "--refuse 150:5", "\"Sensor error detection\" could not be read from the device."},
        {Upload, "--noisy 9", "could not be read from the device."},
        {Upload, "--model 3719", "a 3719HART, not a KV90"},
        {Upload, "--revision 2", "revision 2."},
        {Download, "--refuse 55:7", "could not be written to the device."},
        {Download, "--noisy 9", "could not be written to the device."},
        {Download, "--model 3719", "a 3719HART, not a KV90"},
    };
    for (const Case& c : cases)
    {
        CAPTURE(c.options);
        CTransmitterModel model(c.options);
        model.Edit(tag, "APPLIED");
        model.dataSet.ApplyEdit();
        // The applied and the pending text differ, so the two buffers differ as well, and a lost
        // edit or a mix-up between them would show.
        model.Edit(tag, "EDITED");
        const CBinaryBuffer stored = model.dataSet.GetStoredBuffer();
        const CBinaryBuffer edited = model.dataSet.GetWorkingBuffer();

        CHECK(c.transfer(model, {}) == TransferResult::Failure);

        CHECK(model.dataSet.GetStoredBuffer() == stored);
        CHECK(model.dataSet.GetWorkingBuffer() == edited);
        CHECK(std::ranges::any_of(model.host.errors,
                                  [&](const std::string& error) { return error.find(c.error) != std::string::npos; }));
        CHECK_FALSE(model.host.isProgressShown);
        // The host counts the calls that ask it to keep transferred data; a failed transfer must
        // not make one.
        CHECK(model.host.transfers == 0);
    }
}

TEST_CASE("an aborted transfer stops before the next command, and the next one starts clean")
{
    for (const auto transfer : {Upload, Download})
    {
        CTransmitterModel model;
        REQUIRE(Upload(model) == TransferResult::Success);
        const CBinaryBuffer before = model.dataSet.GetStoredBuffer();

        std::stop_source abort;
        model.access.requests.clear();
        model.access.beforeExchange = [&] {
            // The stop comes after the fifth request is recorded but before it is sent. That
            // exchange is still completed, and the count below allows no sixth.
            if (model.access.requests.size() == 5)
                abort.request_stop();
        };
        CHECK(transfer(model, abort.get_token()) == TransferResult::Aborted);
        CHECK(model.access.requests.size() == 5);
        CHECK(model.dataSet.GetStoredBuffer() == before);
        CHECK_FALSE(model.host.isProgressShown);
        // A device that has a part of the data set is a matter for its user.
        CHECK(model.host.errors.size() == (transfer == Download ? 1 : 0));

        model.access.beforeExchange = [] {};
        // The stop source above stays stopped for good, so the transfer gets an empty token. Its
        // success shows that the abort left nothing behind.
        CHECK(transfer(model, {}) == TransferResult::Success);
    }
}

TEST_CASE("a transfer ends with its connection, for another device may answer in the next one")
{
    for (const auto transfer : {Upload, Download})
    {
        CTransmitterModel model;
        REQUIRE(Upload(model) == TransferResult::Success);
        model.access.requests.clear();
        // The connection drops right after the fifth answer. The count goes on from 5 in the
        // second transfer, so the hook leaves that one connected.
        model.access.afterExchange = [&] { model.access.isConnected = model.access.requests.size() != 5; };
        CHECK(transfer(model, {}) == TransferResult::Failure);
        CHECK(model.access.requests.size() == 5);
        CHECK(transfer(model, {}) == TransferResult::Success);
    }
}

TEST_CASE("a download asks before it leaves out edits that were not applied")
{
    CTransmitterModel model;
    CDownloadService& download = model.device.GetDownloadService();
    CHECK(download.HandleUnappliedData());
    CHECK(model.host.questions == 0);

    model.Edit(tag, "EDITED");
    // The host answers no by default: the download is called off and the edit stays as it is.
    CHECK_FALSE(download.HandleUnappliedData());
    CHECK(model.GetText(tag) == "EDITED");

    model.host.answer = true;
    CHECK(download.HandleUnappliedData());
    CHECK(model.host.questions == 2);
    CHECK_FALSE(model.dataSet.IsModified());
}

TEST_CASE("a range that the device changes by itself is read again")
{
    CTransmitterModel model;
    CCommunicationService& communication = model.device.GetCommunicationService();
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    // The range has to be known before the unit changes, for it is this value that goes stale: 150
    // °C becomes 150 x 1.8 + 32 = 302 °F.
    communication.ReadParameter(upperRange_value, online);
    communication.ReadParameter(dv0Units, online);

    std::string message;
    REQUIRE(online.GetPrimitiveParameter(dv0Units).SetFromEngineeringValue("33", message)); // from degC to degF
    communication.WriteParameter(dv0Units, online, CCommunicationService::Dependents::ReadAgain);
    CHECK(online.GetPrimitiveParameter(upperRange_value).GetEngineeringValue() == "302.000");
}

TEST_CASE("a write keeps what a second master has changed in the same command")
{
    CTransmitterModel model;
    CCommunicationService& communication = model.device.GetCommunicationService();
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    const auto write = [&](std::uint32_t id, std::string_view text) {
        std::string message;
        REQUIRE(online.GetPrimitiveParameter(id).SetFromEngineeringValue(text, message));
        communication.WriteParameter(id, online, CCommunicationService::Dependents::Keep);
    };
    // Goes straight to the transmitter, past the communication service, so the online memory still
    // holds what it read before.
    const auto changeElsewhere = [&](std::uint8_t command, std::string_view bytes) {
        REQUIRE(model.access.DataExchange(command, CConversions::to_byte_array(bytes)).IsDone());
    };
    for (const std::uint32_t id : {upperRange_value, current_output_0, dv0Units})
        communication.ReadParameter(id, online);

    changeElsewhere(147, "41A0000040800000"
                         "41A80000"
                         "40733333"); // the upper limit is 21 mA
    // The command writes four floats at once. 4079999A is the entered 3.9, while 41A80000 has to
    // be the other master's 21 and not the limit that was read earlier.
    write(current_output_lower_limit, "3.9");
    CHECK(model.access.requests.back() == "147 41A000004080000041A800004079999A");

    changeElsewhere(35, "204320000041200000"); // 10 to 160 degC
    write(upperRange_value, "100");
    CHECK(model.access.requests.back() == "35 2042C8000041200000");

    changeElsewhere(53, "0021"); // degF
    // 120 was entered in °C. The device would now take it as 120 °F, so the write throws, and the
    // count shows that no such request went out.
    CHECK_THROWS(write(upperRange_value, "120"));
    CHECK(std::ranges::count(model.access.requests, "35 2142F0000041200000") == 0);
    CHECK(model.host.errors.back().ends_with("has changed from °C to °F. Enter the value anew."));

    // The entry is the unit of what has changed.
    communication.ReadParameter(dv0ManualCjcTempUnit, online);
    changeElsewhere(31, "04840020"
                        "41F00000"); // 30 degC
    // The new unit applies to the temperature that the device has now, not to the one read before:
    // 30 x 1.8 + 32 = 86, sent as 42AC0000.
    write(dv0ManualCjcTempUnit, "33");
    CHECK(model.access.requests.back() == "31 0484002142AC0000"); // 86 degF

    // The command leaves the value's unit out.
    communication.ReadParameter(dv4Units, online);
    changeElsewhere(53, "0421"); // degF
    // Here the device would get a bare number and could not tell that it was meant in °C, so the
    // service has to refuse the write itself.
    CHECK_THROWS(write(dif_measure_max_value, "40"));
}

TEST_CASE("an entry stays the same when the user chooses another unit while it is on its way")
{
    CTransmitterModel model;
    CCommunicationService& communication = model.device.GetCommunicationService();
    CVirtualMemory& online = model.device.GetParameters().GetVirtualMemory(CParameters::online);
    for (const std::uint32_t id : {dv4Units, dif_measure_max_value})
        communication.ReadParameter(id, online);
    std::string message;
    REQUIRE(online.GetPrimitiveParameter(dif_measure_max_value).SetFromEngineeringValue("40", message));
    online.GetEntries().Request(dif_measure_max_value, {});
    bool hasChosen = false;
    model.access.beforeExchange = [&] {
        // The hook runs before each exchange, but the unit is chosen once: std::exchange gives the
        // old flag and sets it in one step.
        if (std::exchange(hasChosen, true))
            return;
        CHECK(model.device.GetUIService().SetEngineeringValue(CParameters::online, dv4Units, "33") == ""); // degF
        online.GetEntries().Keep(dv4Units, {32}, {});
    };
    communication.WriteParameter(dif_measure_max_value, online, CCommunicationService::Dependents::Keep);
    // The unit has to go out before the value. The value is a difference, so 40 degC becomes 40 x
    // 1.8 = 72 without the offset of 32, and 42900000 is the float 72.
    CHECK(std::ranges::count(model.access.requests, "53 0421") == 1);
    CHECK(model.access.requests.back() == "156 42900000"); // 72 degF
    CHECK(model.host.errors.empty());
}

TEST_CASE("the device's values are read until they belong together")
{
    struct Case
    {
        std::string options;
        bool cancel;
        std::string outcome;
    };
    const Case cases[] = {
        {"", false, "142 success"}, {"--refuse 1025:5", false, "142 error"}, {"", true, "142 canceled"}};
    for (const Case& c : cases)
    {
        CAPTURE(c.outcome);
        CTransmitterModel model(c.options);
        COnlineConsistencyService& consistency = model.device.GetOnlineConsistencyService();
        consistency.Enable();
        std::stop_source cancel;
        if (c.cancel)
            cancel.request_stop();
        const bool success = consistency.CreateConsistentOnlineDataSet(cancel.get_token());
        CHECK(success == c.outcome.ends_with("success"));
        // Enable was called before the run, so a run that fails or is canceled has to switch the
        // service off again.
        CHECK(consistency.IsEnabled() == success);
        CHECK(model.host.notifications.back() == c.outcome);
        CHECK_FALSE(model.host.isProgressShown);
    }
}
