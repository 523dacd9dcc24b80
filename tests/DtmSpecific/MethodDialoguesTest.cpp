/*
 * Runs the methods of the device against a simulated transmitter with a scripted user, and checks
 * what was sent, shown and reported. A test builds a CMethodModel, queues the answers, may set
 * hooks that lose, change or cancel something, and then calls Run; afterwards it looks at the
 * requests, pages and errors that the model has gathered. A request is text: the command number, a
 * space and the data in hex. GetActions narrows the requests to those that act on the device.
 * Several hooks look at the last request or page to choose their moment.
 */
#include "Infrastructure/Conversions.h"
#include "tests/DeviceModel/MethodDialogue.h"

#include <fmt/ranges.h>

TEST_SUITE_BEGIN("DtmSpecific");

namespace
{
using Texts = std::vector<std::string>;

// The requests that do something in the device, not those that only read.
Texts GetActions(const Texts& requests)
{
    const std::vector<std::string> acting{"35", "36", "37", "40",  "42",  "45",  "46",  "52",  "53",
                                          "79", "82", "83", "143", "147", "151", "152", "154", "157"};
    Texts actions;
    for (const std::string& request : requests)
        if (std::ranges::count(acting, request.substr(0, request.find(' '))) > 0 || request.starts_with("31 048"))
            actions.push_back(request);
    return actions;
}
}

TEST_CASE("each method leads through its dialogue")
{
    // The actions must match completely and in order, whereas end need only occur somewhere in the
    // last page.
    struct Row
    {
        std::string method;
        std::string options;
        std::deque<std::string> answers;
        Texts actions;
        std::string end; // what the last page says
    };
    const std::string toAutomatic = "The loop may be returned to automatic control.";
    // Values travel as 32-bit floats in hex. The first row holds 4, 20 and 12 mA (40800000,
    // 41A00000, 41400000) and ends with 0, which releases the current. In the second row a current
    // of 0 is not sent at all, and no release follows the 25 mA. The range rows send the upper
    // value first: 10 and 90 go out as 42B40000 and then 41200000. The 1e99 before the 90 does not
    // fit a float and is never sent.
    const Row rows[] = {
        {"transmitter_loop_test",
         "",
         {"0", "1", "2", "12", "3"},
         {"40 40800000", "40 41A00000", "40 41400000", "40 00000000"},
         toAutomatic},
        {"transmitter_loop_test", "", {"2", "0", "2", "25", "3"}, {"40 41C80000"}, toAutomatic},
        {"transmitter_loop_test", "--refuse 40:7", {"0"}, {"40 40800000"}, toAutomatic},
        {"transmitter_dac_trim",
         "",
         {"4.02", "0", "wrong", "20.1", "1", "20", "0"},
         {"40 40800000", "45 4080A3D7", "40 41A00000", "46 41A0CCCD", "46 41A00000", "40 00000000"},
         toAutomatic},
        {"transmitter_dac_trim",
         "",
         {"4.02", "0", "cancel: 20 mA"},
         {"40 40800000", "45 4080A3D7", "40 00000000"},
         toAutomatic},
        {"device_variable_trim",
         "",
         {"0", "25", "0", "30", "0", "1"},
         {"82 00012041C80000", "82 00022041F00000"},
         toAutomatic},
        {"device_variable_trim",
         "",
         {"3", "0", "999", "25", "0", "cancel: upper"},
         {"82 0001204479C000", "82 00012041C80000"},
         toAutomatic},
        {"device_variable_zero_trim", "", {"3", "0", "3", "1"}, {"52 03", "52 01"}, toAutomatic},
        {"device_variable_trim_reset", "", {"0", "0"}, {"83 00"}, "factory trim?"},
        {"device_variable_trim_reset", "", {"0", "1"}, {}, "factory trim?"},
        {"setup_range_values", "", {"10", "1e99", "90"}, {"35 2042B4000041200000"}, "Enter the value at 20 mA."},
        {"setup_range_values", "", {"900", "90"}, {"35 2042B4000044610000"}, "Response of the device: "},
        {"applied_rerange", "", {"0", "1", "0", "1", "2", "2"}, {"37 "}, toAutomatic},
        {"enable_dv_simulation", "", {"2", "32", "42", "3", "0", "0"}, {"79 02012042280000C0"}, "family status"},
        {"disable_dv_simulation", "", {"1"}, {"79 01002041B83D71C0"}, "measured value again"},
        {"read_dv_max_min", "", {"1", "cancel: Lowest"}, {"157 0101"}, "Highest value: 23.03 °C."},
        {"reset_dv_max_min", "", {"1"}, {"157 0100"}, "are cleared"},
        {"update_trend_results", "", {}, {}, "The trend is not active"},
        {"enter_sensor_configuration",
         "",
         {"4", "0", "1", "0", "0.5", "1"},
         {"31 0480008302", "53 0021", "31 04830001", "31 0484002000000000", "143 0000000000", "31 048001FB02",
          "53 0121", "143 0100000000", "143 023F000000"},
         toAutomatic},
        {"enter_sensor_configuration",
         "",
         {"2", "1", "2", "0", "0.5"}, // four wires: no second sensor
         {"31 0480000C04", "53 0020", "31 04830001", "31 0484002000000000", "143 003F000000", "31 048001FB02",
          "53 0120", "143 0100000000", "143 0200000000"},
         toAutomatic},
        {"enter_sensor_configuration",
         "--model 3719",
         {"4", "0", "0", "1", "21.5", "0"},
         {"31 0480008302", "53 0020", "31 04830003", "31 0484002041AC0000", "143 0000000000", "31 0480018302",
          "53 0120", "143 0100000000", "143 0200000000"},
         toAutomatic},
        {"enter_sensor_configuration",
         "--model 3719",
         {"1", "36", "1"},
         {"31 0480008102", "53 0024", "31 04830002", "31 0484002000000000", "143 0000000000", "31 048001FB02",
          "53 0124", "143 0100000000", "143 0200000000"},
         toAutomatic},
        {"enter_sensor_configuration",
         "--refuse 1155:7",
         {"0", "1", "37", "0.5", "0", "0.25"},
         {"31 0480000103", "53 0025", "31 04830001"},
         toAutomatic},
        {"write_protect_on", "", {""}, {"152 0000000000000000000000000000000000"}, "is on"},
        {"write_protect_off", "", {"secret"}, {"152 0173656372657400000000000000000000"}, "The password is wrong"},
        {"set_new_password", "", {"", "secret"}, {"152 0200000000000000007365637265740000"}, "changed to ******."},
        {"set_new_password", "", {"", ""}, {"152 0200000000000000000000000000000000"}, "which protects nothing."},
        {"device_master_reset", "", {}, {"42 "}, toAutomatic},
        {"override_dac_trim", "", {}, {"154 "}, "factory calibration"},
        {"set_output_limits_namur", "", {}, {"147 41A000004080000041A4000040733333"}, "3.8 mA and 20.5 mA"},
        {"broken_namur_down", "", {}, {"151 014060000040600000"}, "3.5 mA"},
        {"broken_namur_up", "", {}, {"151 014060000041B80000"}, "23 mA"},
        {"shorted_namur_down", "", {}, {"151 034060000041B80000"}, "3.5 mA"},
        {"shorted_namur_up", "", {}, {"151 0341B8000041B80000"}, "23 mA"},
        {"before_poll", "", {}, {}, "new address"},
    };
    for (const Row& row : rows)
    {
        CAPTURE(row.method);
        CAPTURE(row.options);
        // A new model for each row keeps what one method has left in the device or the store away
        // from the next.
        CMethodModel model(row.options);
        model.user.answers = row.answers;
        model.Run(row.method);
        CHECK(fmt::format("{}", GetActions(model.access.requests)) == fmt::format("{}", row.actions));
        // Each command costs half a second on a real line.
        CHECK(std::ranges::adjacent_find(model.access.requests) == model.access.requests.end());
        CHECK(model.user.pages.back().find(row.end) != std::string::npos);
        // An answer left over means that the method has asked for less than the row expects, even
        // if its last page looks right.
        CHECK(model.user.answers.empty());
        CHECK(model.user.errors.empty());
        CHECK(model.user.finished == 1);
        // The passwords must not outlive the method in the online store, whether the device took
        // them or, as in the write_protect_off row, called them wrong.
        for (const Parameter::Id password : {Parameter::write_protect_password, Parameter::new_write_protect_password})
            CHECK(model.GetOnlineStore().GetPrimitiveParameter(password).GetEngineeringValue().empty());
        for (const std::string& page : model.user.pages)
            CHECK(page.find("##") == std::string::npos); // a missing text
    }
}

TEST_CASE("a method is done when all that the user wanted is, whatever was refused or closed on the way")
{
    struct Row
    {
        std::string method, options;
        std::deque<std::string> answers;
        bool isDone;
    };
    // The order of the steps matters: 25 mA followed by 4 mA counts as done, 4 mA followed by 25
    // mA does not. Closing a page spoils the result only while something is still open: cancelling
    // at "to automatic" leaves the method done, cancelling while the current is held does not.
    for (const Row& row :
         {Row{"transmitter_loop_test", "", {"2", "25", "0", "3"}, true},
          Row{"transmitter_loop_test", "", {"0", "2", "25", "3"}, false},
          Row{"transmitter_loop_test", "", {"0", "3", "cancel: to automatic"}, true},
          Row{"transmitter_loop_test", "", {"0", "cancel: is held"}, false},
          Row{"read_dv_max_min", "", {"1", "cancel: Lowest"}, true},
          Row{"read_dv_max_min", "--refuse 157:7", {"1"}, false},
          Row{"write_protect_on", "", {"", "cancel: is on"}, true},
          Row{"device_master_reset", "", {"cancel: has restarted"}, true},
          Row{"device_master_reset", "", {"cancel: about to"}, false},
          Row{"device_master_reset", "--refuse 48:32", {}, false}, Row{"broken_namur_up", "--refuse 151:7", {}, false}})
    {
        CAPTURE(row.method + row.options);
        CAPTURE(row.answers.size());
        CMethodModel model(row.options);
        model.user.answers = row.answers;
        model.Run(row.method);
        CHECK(model.user.answers.empty());
        CHECK(model.user.isDone == row.isDone);
    }
}

TEST_CASE("the loop returns to normal, or the user is told that it does not")
{
    const std::string enter = "40 40800000";
    const std::string leave = "40 00000000";
    // Makes a hook that throws on the first exchanges of one request, as many as times says. The
    // count lives in the returned lambda and goes down only when the request matches, since &&
    // stops before it otherwise. Used as afterExchange it loses the answer to a request that has
    // gone out; used as beforeExchange it stops the request itself. The model is held by reference
    // and must outlive the hook.
    const auto lose = [](CMethodModel& model, const std::string& request, int times) {
        return [&model, request, times]() mutable {
            if (model.access.requests.back() == request && times-- > 0)
                throw CBaseException("The line is dead.");
        };
    };

    // The exchange has taken place before the hook throws, so the current may be held although the
    // method has only seen an error. It must send the release all the same.
    SUBCASE("the answer to the first command is lost")
    {
        CMethodModel model;
        model.access.afterExchange = lose(model, enter, 1);
        model.user.answers = {"0"};
        CHECK(model.Run("transmitter_loop_test") == MethodResult::Failed);
        CHECK(GetActions(model.access.requests) == Texts{enter, leave});
        CHECK(model.user.pages.back().ends_with("The loop may be returned to automatic control."));
    }
    // Nothing gets through from the first page on. No action may be recorded, not even a release,
    // because no current was ever held; the user still has to read that the loop may go back.
    SUBCASE("the connection is lost before the current is held")
    {
        CMethodModel model;
        model.user.onPage = [&](const Xml::Document&) {
            model.access.isConnected = false;
            model.access.beforeExchange = [] { throw CBaseException("The line is dead."); };
        };
        model.user.answers = {"0"};
        CHECK(model.Run("transmitter_loop_test") == MethodResult::Failed);
        CHECK(GetActions(model.access.requests).empty());
        CHECK(model.user.pages.back().ends_with("The loop may be returned to automatic control."));
    }
    // The release fails twice and succeeds the third time, which makes one enter and three leave
    // requests. Each failure brings one page with the warning, hence the count of 2.
    SUBCASE("the device cannot be reached for a while")
    {
        CMethodModel model;
        model.access.beforeExchange = lose(model, leave, 2);
        model.user.answers = {"0", "3"};
        model.Run("transmitter_loop_test");
        CHECK(GetActions(model.access.requests) == Texts{enter, leave, leave, leave});
        const auto tellsOfIt = [](const std::string& page) {
            return page.starts_with("WARNING: the transmitter has not");
        };
        CHECK(std::ranges::count_if(model.user.pages, tellsOfIt) == 2);
        CHECK(model.user.pages.back() == "The loop may be returned to automatic control.");
    }
    // A thousand losses stand for a device that does not come back. The user closes the page after
    // the first failed release, so only one leave is recorded, and the warning must be both the
    // last page and the last error.
    SUBCASE("the device stays out of reach, and the user gives up")
    {
        CMethodModel model;
        model.access.beforeExchange = lose(model, leave, 1000);
        model.user.answers = {"0", "3", "cancel: returning to normal"};
        model.Run("transmitter_loop_test");
        CHECK(GetActions(model.access.requests) == Texts{enter, leave});
        const std::string warning = GetLanguageText("output_still_fixed");
        CHECK(model.user.pages.back() == warning);
        CHECK(model.user.errors.back() == warning);
    }
    // Code 120 answers the entry as well as the release. After a plain refusal such as 40:7 no
    // release is needed, but an unknown code does not tell whether the current is held. The method
    // has to try the release, and since that gets the same code, the warning stays.
    SUBCASE("the device answers with a code that nobody knows")
    {
        CMethodModel model("--refuse 40:120");
        model.user.answers = {"0", "cancel: returning to normal"};
        model.Run("transmitter_loop_test");
        CHECK(GetActions(model.access.requests) == Texts{enter, leave});
        CHECK(model.user.pages.back().ends_with(GetLanguageText("output_still_fixed")));
    }
    // The cancel comes from inside the page hook, just as the page about the held current is
    // shown. The method has to end as Cancelled and still send the release.
    SUBCASE("the user interface is closed meanwhile")
    {
        CMethodModel model;
        model.user.onPage = [&](const Xml::Document&) {
            if (model.user.pages.back() == "The loop current is held at 4.000 mA.")
                model.device.GetOperations().CancelMethod();
        };
        model.user.answers = {"0"};
        CHECK(model.Run("transmitter_loop_test") == MethodResult::Cancelled);
        CHECK(GetActions(model.access.requests) == Texts{enter, leave});
    }
}

TEST_CASE("what a method sends is no reading")
{
    for (const bool isCutOff : {false, true})
    {
        CAPTURE(isCutOff);
        CMethodModel model;
        // This reference follows the parameter in the store, while measured is a copy taken before
        // the method runs. The 4 mA that the method sends must not replace the reading, but the
        // reading must no longer count as valid afterwards.
        const CPrimitiveParameter& current = model.GetOnlineStore().GetPrimitiveParameter(Parameter::loopCurrent);
        model.device.GetCommunicationService().ReadParameter(current.GetId(), model.GetOnlineStore());
        const std::string measured = current.GetEngineeringValue();
        model.user.answers = {"0", isCutOff ? "cancel: returning to normal" : "3"};
        // The hook is set only now because the read above needs its answer.
        if (isCutOff)
            model.access.afterExchange = [] { throw CBaseException("The line is dead."); };
        model.Run("transmitter_loop_test");
        CHECK(current.GetEngineeringValue() == measured);
        CHECK_FALSE(current.IsValueValid());
    }
}

TEST_CASE("a setting that the device refuses from a method is not shown as its own")
{
    for (const bool isRefused : {false, true})
    {
        CAPTURE(isRefused);
        CMethodModel model(isRefused ? "--refuse 151:7" : "");
        const CPrimitiveParameter& detection =
            model.GetOnlineStore().GetPrimitiveParameter(Parameter::sensor_error_code);
        model.device.GetCommunicationService().ReadParameter(detection.GetId(), model.GetOnlineStore());
        const std::string held = detection.GetEngineeringValue();
        model.Run("shorted_namur_up");
        // One check covers both passes: with the refusal the value has to stay as it was read,
        // without it the value has to differ. This relies on a simulated device that does not
        // start with the setting that shorted_namur_up writes.
        CHECK((detection.GetEngineeringValue() == held) == isRefused);
    }
}

TEST_CASE("wherever a method that holds the loop current stops, the current is released")
{
    const std::pair<std::string, std::deque<std::string>> methods[] = {
        {"transmitter_loop_test", {"0", "2", "12", "1", "3"}},
        {"transmitter_dac_trim", {"4.02", "1", "4.01", "0", "20.1", "0"}},
    };
    // Only the last command 40 counts, and it has to carry 0. A run that stopped before any
    // command 40 passes too, as there is nothing to release.
    const auto isReleased = [](const CMethodModel& model) {
        std::string last;
        for (const std::string& request : model.access.requests)
            if (request.starts_with("40 "))
                last = request;
        return last.empty() || last == "40 00000000";
    };
    for (const auto& [method, answers] : methods)
    {
        CAPTURE(method);
        // A full run first tells how many pages and requests there are. After that each page is
        // cancelled in a run of its own, and each answer is lost in another, so the loops grow
        // with the method.
        CMethodModel whole;
        whole.user.answers = answers;
        whole.Run(method);
        // With answers left over, the full run would have ended early and the loops below would
        // cover only part of the method.
        REQUIRE(whole.user.answers.empty());
        for (std::size_t stop = 1; stop <= whole.user.pages.size(); ++stop) // the user cancels this page
        {
            CAPTURE(stop);
            CMethodModel model;
            model.user.answers = answers;
            model.user.onPage = [&](const Xml::Document& page) {
                // isAway is true just for the page that the hook answers itself. It goes back to
                // false on later pages, so that the scripted answers can carry the method to its
                // end.
                model.user.isAway = model.user.pages.size() == stop;
                if (!model.user.isAway)
                    return;
                page.Select("//Response").SetAttribute("clicked", "cancel");
                model.device.GetOperations().SetMethodResponse(page.ToXml());
            };
            model.Run(method);
            CHECK(isReleased(model));
        }
        for (std::size_t stop = 1; stop <= whole.access.requests.size(); ++stop) // this answer of the device is lost
        {
            CAPTURE(stop);
            CMethodModel model;
            model.user.answers = answers;
            model.access.afterExchange = [&] {
                // The request is already in the list when the hook runs, so stop counts from 1.
                // The test for equality loses a single answer; a release sent after it can get
                // through.
                if (model.access.requests.size() == stop)
                    throw CBaseException("The line is dead.");
            };
            model.Run(method);
            CHECK(isReleased(model));
        }
    }
}

TEST_CASE("a restart is done when the device answers again, and only then may the loop return")
{
    struct Row
    {
        std::string options;
        int lostAnswers;
        std::string end;
    };
    const std::string away = "is restarting.WARNING: the transmitter may not be back from its restart yet. Keep the "
                             "loop out of automatic control until it is.";
    const std::string toAutomatic = "The loop may be returned to automatic control.";
    // In the status rows the expected end names the highest bit that is set: 05 has bits 0 and 2
    // and ends with bit 2, F8 has bits 3 to 7 and ends with bit 7. With command 48 refused the
    // device may answer again, but the loop must still stay out of automatic control.
    for (const Row& row : {Row{"", 3, "The transmitter has restarted." + toAutomatic}, Row{"", 1000, away},
                           Row{"--refuse 48:32", 0, away}, Row{"--refuse 48:34", 0, away},
                           Row{"--status 05", 0, "Status 0 bit 2\r\n" + toAutomatic},
                           Row{"--status F8", 0, "Device-specific status 0, bit 7\r\n" + toAutomatic}})
    {
        CMethodModel model(row.options);
        int lost = row.lostAnswers;
        model.access.beforeExchange = [&] {
            // Only command 0 is held back, so the restart itself gets through and just the
            // attempts to find the device again fail.
            if (model.access.requests.back().starts_with("0 ") && lost-- > 0)
                throw CBaseException("The line is dead.");
        };
        CHECK(model.Run("device_master_reset") == MethodResult::Aborted);
        // The pages are joined because the expected end can stretch over more than one of them.
        CHECK(fmt::format("{}", fmt::join(model.user.pages, "")).ends_with(row.end));
        // The bound allows two seconds for a try and ten tries at most: 3 lost answers need 4
        // tries and 8 seconds, 1000 lost answers end after 10 tries and 20 seconds.
        CHECK(model.clock.Elapsed() >= std::chrono::seconds(2 * std::min(10, row.lostAnswers + 1)));
    }
}

TEST_CASE("a range is set in the unit of the variable that is primary")
{
    CMethodModel model;
    // Command 51 puts variable 2 first, and command 53 then sets the unit of variable 2 to 21 hex.
    // The range request therefore has to start with 21, followed by 80 (42A00000) and 40
    // (42200000). Both exchanges must come before Run, so that the method finds the device already
    // changed.
    for (const auto& [command, data] : {std::pair(51, "02000103"), std::pair(53, "0221")}) // electronics, °F
        model.access.DataExchange(command, CConversions::to_byte_array(data));
    model.user.answers = {"40", "80"};
    model.Run("setup_range_values");
    CHECK(GetActions(model.access.requests) == Texts{"35 2142A0000042200000"});
    CHECK(model.user.errors.empty());
}

TEST_CASE("the user hears of a sensor configuration that is written in part")
{
    // Command 1152 is the first thing that the method writes, so its refusal leaves the
    // configuration as it was. Command 1155 follows after 1152 and 53 have been accepted, so its
    // refusal leaves a part written. For the comparison with the count, isWarned turns into 0 or
    // 1.
    for (const auto& [options, isWarned] : {std::pair("--refuse 1152:7", false), std::pair("--refuse 1155:7", true)})
    {
        CMethodModel model(options);
        model.user.answers = {"1", "36", "1"};
        model.Run("enter_sensor_configuration");
        CHECK(std::ranges::count(model.user.pages, GetLanguageText("sensor_configuration_not_complete")) == isWarned);
    }
}

TEST_CASE("who leaves a method is told by the frame what he must know")
{
    struct Row
    {
        std::string method, options;
        std::deque<std::string> answers;
        std::string lastPage;
        Texts warnings;
    };
    const std::string toAutomatic = "loop_may_be_returned_to_auto";
    // The errors must be exactly these and in this order. Leaving between the lower and the upper
    // trim point adds trim_not_complete. In the last row the unknown code 120 leaves the state of
    // the output open, so the text that allows automatic control must not appear.
    for (const Row& row :
         {Row{"device_variable_trim", "", {"0", "25", "0"}, "Apply the upper", {"trim_not_complete", toAutomatic}},
          Row{"enter_sensor_configuration",
              "--refuse 1155:7",
              {"1", "36", "1"},
              "Response of",
              {"sensor_configuration_not_complete", toAutomatic}},
          Row{"transmitter_loop_test", "", {"0"}, "The loop current is held", {toAutomatic}},
          Row{"transmitter_loop_test",
              "--refuse 40:120",
              {"0"},
              "Response of",
              {"output_not_following", "output_still_fixed"}}})
    {
        CAPTURE(row.method);
        CMethodModel model(row.options);
        model.user.answers = row.answers;
        model.user.onPage = [&](const Xml::Document&) {
            model.user.isAway = model.user.pages.back().starts_with(row.lastPage);
            if (model.user.isAway)
                model.device.GetOperations().CancelMethod();
        };
        CHECK(model.Run(row.method) == MethodResult::Cancelled);
        Texts warnings;
        for (const std::string& key : row.warnings)
            warnings.push_back(GetLanguageText(key));
        CHECK(model.user.errors == warnings);
    }
}

TEST_CASE("a method does not take a read without data for one that brought zeros")
{
    // Command 80 is answered without data, once with code 0 and once with code 8. Judged by the
    // code alone, the first would pass for a good read; the method has to notice the missing bytes
    // both times.
    for (const std::uint8_t warning : {0, 8})
    {
        CMethodModel model;
        model.user.answers = {"0"};
        model.access.changeAnswer = [&](CHARTAnswer& answer) {
            if (!model.access.requests.back().starts_with("80 "))
                return;
            answer.bytes.clear();
            answer.status.code = warning;
        };
        CHECK(model.Run("device_variable_trim_reset") == MethodResult::Failed);
    }
}

TEST_CASE("a lost answer leaves the user warned of what the device may have done")
{
    struct Row
    {
        std::string method, request;
        std::deque<std::string> answers;
        std::string warning;
    };
    // A lost answer is not the same as a refusal: refusing 1152 leaves nothing to warn of, but
    // when its answer is lost (31 0480) the device may have written the data. In command 82 the
    // second byte tells the trim points apart, 01 for the lower and 02 for the upper one.
    for (const Row& row :
         {Row{"device_variable_trim", "82 0001", {"0", "25"}, "trim_not_complete"},
          Row{"device_variable_trim", "82 0002", {"0", "25", "0", "30"}, "trim_not_complete"},
          Row{"enter_sensor_configuration", "31 0480", {"1", "36", "1"}, "sensor_configuration_not_complete"}})
    {
        CAPTURE(row.request);
        CMethodModel model;
        model.user.answers = row.answers;
        model.access.afterExchange = [&] {
            if (model.access.requests.back().starts_with(row.request))
                throw CBaseException("The line is dead.");
        };
        CHECK(model.Run(row.method) == MethodResult::Failed);
        const std::string warning = GetLanguageText(row.warning);
        CHECK(std::ranges::count_if(model.user.pages, [&](const auto& page) { return page.ends_with(warning); }) == 1);
    }
}

TEST_CASE("a method that has failed says on its last page why, and what the device has of it")
{
    struct Row
    {
        std::string method, options;
        std::deque<std::string> answers;
        std::string lost; // the request without an answer
        std::string changes;
    };
    // What the last page says depends on where the method failed. Refusing 45, the first trim,
    // leaves nothing changed. Refusing 46 comes after 45 was accepted, so a change is confirmed. A
    // lost answer to 52 leaves it open whether the device has acted.
    for (const Row& row :
         {Row{"transmitter_dac_trim", "--refuse 45:7", {"4.1"}, "", "METHOD_CHANGES_NONE"},
          Row{"transmitter_dac_trim", "--refuse 46:7", {"4.1", "0", "20.1"}, "", "METHOD_CHANGES_CONFIRMED"},
          Row{"device_variable_zero_trim", "", {"0"}, "52 00", "METHOD_CHANGES_UNCERTAIN"},
          Row{"device_variable_zero_trim", "--refuse 52:9", {"0", "1"}, "", "METHOD_CHANGES_NONE"},
          Row{"device_variable_trim_reset", "--refuse 83:7", {"0", "0"}, "", "METHOD_CHANGES_NONE"}})
    {
        CAPTURE(row.method + row.options);
        CMethodModel model(row.options);
        model.user.answers = row.answers;
        model.access.afterExchange = [&] {
            if (model.access.requests.back() == row.lost)
                throw CBaseException("The line is dead.");
        };
        model.Run(row.method);
        // The page has to give the reason as well: the text of the exception for a lost answer,
        // the response of the device for a refusal.
        const std::string& last = model.user.pages.back();
        CHECK(last.find("has ended because of an error.\n" +
                        std::string(row.lost.empty() ? "Response of the device: " : "The line is dead.")) != last.npos);
        CHECK(last.ends_with(GetLanguageText(row.changes) + "\n\nThe loop may be returned to automatic control."));
    }
}

TEST_CASE("what a device has done counts as done, whatever it reports besides")
{
    struct Row
    {
        std::string method;
        std::deque<std::string> answers;
        std::uint8_t deviceStatus, code; // of every answer to a command that changes something
        Texts lastPages;
    };
    const std::string toAutomatic = "The loop may be returned to automatic control.";
    const std::string uncertain = "It is not certain whether the device has done what it was told last. Check it.";
    // Code 96 counts as done with a warning, whereas 120 leaves the outcome uncertain. Status 128
    // is the malfunction bit: it ends broken_namur_up with an error although the change counts as
    // confirmed, while the sensor configuration and the restart go on to their normal last page.
    for (const Row& row :
         {Row{"broken_namur_up", {}, 0, 96, {"Response of the device: Done, with a warning that is not known here"}},
          Row{"broken_namur_up", {}, 0, 120, {"Response of the device: Unknown response code\n" + uncertain}},
          Row{"broken_namur_up",
              {},
              128,
              0,
              {"\"Broken sensor: 23 mA\" has ended because of an error.\nThe device reports a malfunction.\n"
               "The device keeps the changes that it has confirmed before."}},
          Row{"enter_sensor_configuration", {"1", "36", "1"}, 128, 0, {"Is there a second sensor?", toAutomatic}},
          Row{"device_master_reset", {}, 128, 0, {"The transmitter has restarted.", toAutomatic}}})
    {
        CAPTURE(row.method);
        CAPTURE(row.code);
        CMethodModel model;
        model.user.answers = row.answers;
        model.access.changeAnswer = [&](CHARTAnswer& answer) {
            // Only answers to acting commands are altered, so reads still work. The status bits
            // are added to those that the device reports, but the code replaces its code.
            if (GetActions({model.access.requests.back()}).empty())
                return;
            answer.status.deviceStatus |= row.deviceStatus;
            answer.status.code = row.code;
        };
        model.Run(row.method);
        // last() is undefined for a count above the size, so the test has to stop here if there
        // are too few pages.
        REQUIRE(model.user.pages.size() >= row.lastPages.size());
        CHECK(std::ranges::equal(row.lastPages, std::span(model.user.pages).last(row.lastPages.size())));
    }
}

TEST_CASE("an answer that is too short is not told as an interrupted communication")
{
    CMethodModel model;
    // Every answer loses its last byte, which works only while each of them has one.
    model.access.changeAnswer = [](CHARTAnswer& answer) { answer.bytes.pop_back(); };
    CHECK(model.Run("update_trend_results") == MethodResult::Failed);
    CHECK(model.user.errors.front() == "The device has sent an invalid answer");
}

TEST_CASE("a variable without trim points is not trimmed")
{
    CMethodModel model;
    // After saying that this variable cannot be trimmed, the method asks for the sensor again. The
    // second answer closes that page, which is why the result is Cancelled and not Failed.
    model.user.answers = {"2", "cancel: Select the sensor"}; // the electronics
    CHECK(model.Run("device_variable_trim") == MethodResult::Cancelled);
    CHECK(std::ranges::count(model.user.pages, GetLanguageText("trim_not_supported")) == 1);
    CHECK(GetActions(model.access.requests).empty());
}

TEST_CASE("the frame learns when a method has changed the configuration")
{
    struct Row
    {
        std::string method, options;
        std::deque<std::string> answers;
        bool isChanged;
    };
    // Only a change that the device has accepted counts: the same range refused with 35:7 leaves
    // the flag unset. The loop test moves the current for a while but leaves the configuration
    // alone.
    for (const Row& row :
         {Row{"setup_range_values", "", {"10", "90"}, true},
          Row{"setup_range_values", "--refuse 35:7", {"10", "90"}, false},
          Row{"applied_rerange", "", {"0", "0", "2"}, true}, Row{"transmitter_loop_test", "", {"0", "3"}, false}})
    {
        CAPTURE(row.method);
        CMethodModel model(row.options);
        model.user.answers = row.answers;
        model.Run(row.method);
        CHECK(model.user.isModifiedInDevice == row.isChanged);
    }
}

TEST_CASE("a sensor type that needs two wires gets them before it is written")
{
    // After the number 0480 come the variable, the probe type and the wires. Type 140 is 8C hex
    // and goes out with 02, while 148 (94) and 14 (0E) keep 03.
    for (const auto& [probeType, request] :
         {std::pair(140, "31 0480008C02"), std::pair(148, "31 0480009403"), std::pair(14, "31 0480000E03")})
    {
        CMethodModel model;
        CVirtualMemory& store = model.device.GetParameters().GetVirtualMemory(CParameters::online);
        store.GetPrimitiveParameter(Parameter::dv0ProbeType).GetValueWrapper().SetInteger(probeType);
        model.device.GetCommunicationService().WriteParameter(Parameter::dv0ProbeType, store,
                                                              CCommunicationService::Dependents::Keep);
        CHECK(model.access.requests.back() == request); // the device has three
    }
}
