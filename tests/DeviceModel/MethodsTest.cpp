/*
 * Runs small methods, written as lambdas inside the tests, on a model of a device, and checks the
 * result of the run, the pages that a scripted user saw and the requests that reached the
 * transmitter. The lambdas go into a shared map, and the method table of the test device points to
 * plain functions that look them up at the moment of the call. So a body has to be in place before
 * the run that needs it, and can be swapped between two runs. The user answers from within the
 * notification of a page; only the thread test leaves this to other threads. Text expansion is
 * tested without a device.
 */
#include "DeviceModel/Methods/HartBuiltInLibrary.h"
#include "DeviceModel/Methods/MessageExpansion.h"
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "Platform/System/Thread.h"
#include "tests/DeviceModel/MethodDialogue.h"

#include <functional>
#include <map>
#include <stdexcept>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
using Texts = std::vector<std::string>;
using Method = CHARTBuiltInLibrary;

// Bodies for the methods 1 to 4. They last for one test.
std::map<int, std::function<void(Method&)>> bodies;

// The method table is constexpr and holds plain functions, which cannot capture anything. The
// template makes one such function per id, and the captures stay in the map.
template <int id>
void RunBody(Method& method)
{
    // An id without a body gets an empty function here, and calling that throws
    // std::bad_function_call, so a forgotten body does not pass as a method that did nothing.
    bodies[id](method);
}

// The first three are started by name or as abort methods. The fourth is run by the write of
// dv0ProbeType in the last test, so its id must stay the one that this parameter refers to.
constexpr MethodDescription methods[] = {{1, "first", "loop_test", "", RunBody<1>},
                                         {2, "second", "loop_test", "", RunBody<2>},
                                         {3, "third", "loop_test", "", RunBody<3>},
                                         {0xE000012, "action", "", "", RunBody<4>}};

const DeviceDescription testDevice = [] {
    DeviceDescription description = transmitter;
    description.methods = methods;
    return description;
}();

struct CTestModel : CMethodModel
{
    // Bodies of an earlier test hold references to its local variables, which are gone by now.
    // Tests that use CMethodModel directly skip this and must set each body they run.
    CTestModel() : CMethodModel({}, testDevice) { bodies.clear(); }
};
}

TEST_CASE("values take the place of the references in a text")
{
    const auto expand = [](std::string_view text) {
        return ExpandMessage(text, [](std::string_view selector) {
            return selector == "0" ? "20.5" : selector == "1" ? "Celsius" : throw invalid_message_exception();
        });
    };
    // Only a percent sign with a complete selector in braces is replaced. The format in brackets
    // is dropped without being applied: 5.2f still gives 20.5. A lone percent sign, a doubled one
    // and an unclosed brace stay as they are.
    for (const auto& [text, shown] : std::map<std::string, std::string>{
             {"", ""},
             {"Value: %[5.2f]{0} %{1}", "Value: 20.5 Celsius"},
             {"100% done", "100% done"},
             {"50% of %{0}", "50% of 20.5"},
             {"a %% b %{0}!", "a %% b 20.5!"},
             {"{0} %{0", "{0} %{0"},
         })
    {
        CHECK(expand(text) == shown);
    }
    // The exception of the lookup passes through the expansion to the caller; no partly filled
    // text comes back.
    CHECK_THROWS_AS(expand("%{2}"), invalid_message_exception);
}

TEST_CASE("one device method runs at a time, and every end of it is told")
{
    CTestModel model;
    COperations& operations = model.device.GetOperations();
    // The second start comes from inside the running first method and is turned down at once
    // instead of waiting, which would block both for good.
    bodies[1] = [&](Method&) {
        CHECK(operations.IsMethodRunning());
        CHECK(operations.ExecuteMethodByName("second", "") == MethodResult::NotRun);
    };
    CHECK(model.Run("first") == MethodResult::Completed);
    CHECK(model.user.finished == 1);
    CHECK(model.user.errors.empty());

    bodies[1] = [](Method&) { throw std::runtime_error("broken"); };
    CHECK(model.Run("first") == MethodResult::Failed);
    REQUIRE(model.user.errors.size() == 1);
    CHECK(model.user.errors.front().starts_with(R"("Loop test" has ended because of an error.)"));
    CHECK(model.user.pages.back() == model.user.errors.front());

    // After a failed run the operations are free again. With no method running, a cancel or an
    // answer is just reported as not taken, even an answer that is not XML.
    CHECK(operations.IsIdle());
    CHECK_FALSE(operations.CancelMethod());
    CHECK_FALSE(operations.SetMethodResponse("late"));
    CHECK(operations.ExecuteMethod(4711, "") == MethodResult::NotRun);
}

TEST_CASE("the abort methods run when a method does not come to its normal end")
{
    CTestModel model;
    Texts runs;
    // This abort method fails on purpose: the one after it still has to run.
    bodies[2] = [&](Method&) {
        runs.push_back("second");
        throw std::runtime_error("broken");
    };
    bodies[3] = [&](Method& method) {
        runs.push_back("third");
        method.Acknowledge("loop_may_be_returned_to_auto");
    };
    // The list keeps duplicates, and a removal takes out one entry. In order of adding it is 3, 2,
    // 4711, 3; without the first 3 it is 2, 4711, 3. The unknown id is passed over, which leaves
    // "second" and then "third".
    const auto addAll = [](Method& method) {
        method.AddAbortMethod(3);
        method.AddAbortMethod(2);
        method.AddAbortMethod(4711); // does not exist
        method.AddAbortMethod(3);
        method.RemoveAbortMethod(3);
    };
    bodies[1] = [&](Method& method) { addAll(method); };
    CHECK(model.Run("first") == MethodResult::Completed);
    CHECK(runs.empty());

    bodies[1] = [&](Method& method) {
        addAll(method);
        CHECK_FALSE(model.device.GetOperations().IsIdle());
        method.Abort();
    };
    CHECK(model.Run("first") == MethodResult::Aborted);
    CHECK(runs == Texts{"second", "third"});
    CHECK(model.user.pages.back() == "The loop may be returned to automatic control.");
    // One end for each of the two runs; the abort methods do not report ends of their own.
    CHECK(model.user.finished == 2);
}

TEST_CASE("a cancel ends every page and delay of a run, and nothing of the next")
{
    CTestModel model;
    COperations& operations = model.device.GetOperations();
    int steps = 0;
    // After a cancel, each of the six calls has to throw by itself, although the exception before
    // it was caught. The last Acknowledge is not caught, so it ends the body and the step after it
    // is not counted.
    const auto showPages = [&](Method& method) {
        for (const auto& show : std::initializer_list<std::function<void()>>{
                 [&] { method.Acknowledge("loop_output"); }, [&] { method.Delay(1000, "loop_output"); },
                 [&] { method.GetDevVarValue("loop_output", Parameter::loopCurrent); },
                 [&] { method.SelectFromList("loop_output", "yes_no"); },
                 [&] { method.DisplayDynamics("loop_output", {}); },
                 [&] { method.SelectFromListAndDisplayDynamics("loop_output", "yes_no", {}); }})
        {
            CHECK_THROWS_AS(show(), cancel_exception);
            ++steps;
        }
        method.Acknowledge("loop_output");
        ++steps;
    };
    bodies[1] = [&](Method& method) {
        method.AddAbortMethod(2);
        operations.CancelMethod();
        showPages(method);
    };
    bodies[2] = showPages;
    CHECK(model.Run("first") == MethodResult::Cancelled);
    // Six steps in the method and six in its abort method, which finds the run still cancelled. If
    // the final Acknowledge returned, the count would be higher.
    CHECK(steps == 12);
    CHECK(model.user.pages.size() == 1); // the start screen

    bodies[1] = [](Method& method) { method.Acknowledge("loop_output"); };
    CHECK(model.Run("first") == MethodResult::Completed);
}

TEST_CASE("answers and cancels come from another thread" * doctest::test_suite("threads"))
{
    CTestModel model;
    COperations& operations = model.device.GetOperations();
    std::vector<System::Thread> users;
    const auto act = [&](auto action) { users.emplace_back(action); };
    model.user.isAway = true;
    // The thread gets its own copy of the text, because the page is only lent for this call. A
    // page with a value is cancelled; others are sent back unchanged as their answer.
    model.user.onPage = [&](const Xml::Document& page) {
        const std::string text = page.ToXml();
        if (page.Select("//Value"))
            act([&] { operations.CancelMethod(); });
        else
            act([&, text] { operations.SetMethodResponse(text); });
    };
    bodies[1] = [](Method& method) {
        method.Acknowledge("loop_output");
        method.SelectFromList("loop_output", "yes_no");
    };
    CHECK(model.Run("first") == MethodResult::Cancelled);
    // One thread each for the start screen, the acknowledgement and the list. They are joined here
    // because the cancelling one may still be inside the operations when the run returns.
    CHECK(users.size() == 3);
    for (const System::Thread& user : users)
        user.Join();
}

TEST_CASE("a value that the device did not take is not shown as its own")
{
    CMethodModel model("--refuse 40:3", testDevice);
    // The store had 25 assigned before command 40 was refused. The refusal does not end the
    // method, but it must leave the value marked as invalid.
    const CPrimitiveParameter& current = model.GetOnlineStore().GetPrimitiveParameter(Parameter::loopCurrent);
    bodies[1] = [](Method& method) {
        method.ValueAssign(Parameter::loopCurrent, 25);
        method.Send(40);
    };
    CHECK(model.Run("first") == MethodResult::Completed);
    CHECK_FALSE(current.IsValueValid());
}

TEST_CASE("an answer counts only for its own page")
{
    CTestModel model;
    COperations& operations = model.device.GetOperations();
    std::string earlier;
    // Each page first gets the answer of the page before it, then the right one from the user.
    // Both lists look alike, so only the identity of the page tells the answers apart. Text that
    // is not XML throws while a page is waiting.
    model.user.onPage = [&](const Xml::Document& page) {
        const std::string answer = std::exchange(earlier, page.ToXml());
        CHECK_THROWS(operations.SetMethodResponse("no XML"));
        if (!answer.empty())
            operations.SetMethodResponse(answer);
    };
    bodies[1] = [](Method& method) {
        CHECK(method.SelectFromList("loop_output", "yes_no") == 1);
        CHECK(method.SelectFromList("loop_output", "yes_no") == 2);
    };
    model.user.answers = {"1", "2"};
    CHECK(model.Run("first") == MethodResult::Completed);
}

TEST_CASE("a password is neither shown nor kept in a page")
{
    CTestModel model;
    model.user.onPage = [](const Xml::Document& page) {
        CHECK(page.ToXml().find("secret") == std::string::npos);
        if (page.Select("//Value"))
            CHECK(page.Select("//FdtTextControl/@isPassword").Value() == "1");
    };
    bodies[1] = [](Method& method) {
        // This stores the first answer, so the next call has a real password to hide, both in its
        // input field and in the text that refers to the parameter.
        method.GetDevVarValue("loop_output", Parameter::write_protect_password);
        method.GetDevVarValue("set_new_password_3", Parameter::write_protect_password,
                              {Parameter::write_protect_password});
    };
    model.user.answers = {"secret", "secret"};
    CHECK(model.Run("first") == MethodResult::Completed);
    CHECK(model.user.pages.back() == "The password will be changed to ******.");
}

TEST_CASE("a status that a method does not accept ends it")
{
    struct Row
    {
        std::string options;
        bool ignoresResponseCodes;
        MethodResult result;
    };
    // Code 7 is accepted and 16 is not, unless response codes are ignored. The last row fails in
    // spite of that, so ignoring them does not cover the trouble made by the noisy option.
    for (const Row& row :
         {Row{"", false, MethodResult::Completed}, Row{"--refuse 40:7", false, MethodResult::Completed},
          Row{"--refuse 40:16", false, MethodResult::Failed}, Row{"--refuse 40:16", true, MethodResult::Completed},
          Row{"--noisy 1", true, MethodResult::Failed}})
    {
        CAPTURE(row.options);
        CMethodModel model(row.options, testDevice);
        bodies[1] = [&](Method& method) {
            if (row.ignoresResponseCodes)
                method.IgnoreAllResponseCodes();
            method.Send(40);
        };
        CHECK(model.Run("first") == row.result);
    }
}

TEST_CASE("a delayed response is fetched")
{
    CMethodModel model("--delayed 3", testDevice);
    bodies[1] = [](Method& method) { CHECK(method.Send(83).IsDone()); };
    CHECK(model.Run("first") == MethodResult::Completed);
    // The first request and three repeats of it, all inside the one call of Send, which returns
    // only when the response is done.
    CHECK(model.access.requests == Texts{"83 00", "83 00", "83 00", "83 00"});
}

TEST_CASE("a value is written after its action only")
{
    CTestModel model;
    CVirtualMemory& store = model.GetOnlineStore();
    const auto write = [&] {
        model.access.requests.clear();
        model.device.GetCommunicationService().WriteParameter(Parameter::dv0ProbeType, store,
                                                              CCommunicationService::Dependents::Keep);
    };
    // The action sets the number of wires between the read and the write. The write then ends in
    // 0C04: probe type 12 and the 4 from the action.
    bodies[4] = [&](Method& method) { method.ValueAssign(Parameter::dv0NumberOfWires, 4); };
    store.GetPrimitiveParameter(Parameter::dv0ProbeType).GetValueWrapper().SetUInt8(12);
    write();
    const std::string readProbe = "31 040100"; // what the command carries besides
    CHECK(model.access.requests == Texts{readProbe, "31 0480000C04"});

    bodies[4] = [](Method&) { throw std::runtime_error("broken"); };
    // When the action fails, the error reaches the caller of the write and only the read has gone
    // out, so the device keeps its old settings.
    CHECK_THROWS(write());
    CHECK(model.access.requests == Texts{readProbe});
}
