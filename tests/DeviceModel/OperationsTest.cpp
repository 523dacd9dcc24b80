/*
 * Runs device methods through COperations and checks what happens while one is active, when one
 * throws, and when edit actions are chained. The test methods are moved into the operations'
 * method store, and each runs a callback, so a test can act from inside a running method. The
 * later cases check the observe list with its notifications, the audit trail XML, and a device
 * model whose construction throws.
 */
#include "DeviceModel/Methods/Operations.h"
#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "tests/DeviceModel/TransmitterModel.h"

#include <functional>
#include <stdexcept>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
// Collects in heard what is delivered to the method from outside while body runs.
struct Method : IMethod
{
    // A callable default is needed because calling an empty std::function throws
    // std::bad_function_call.
    std::function<void()> body = [] {};
    std::string heard;

    std::string_view GetName() const override { return "trim"; }
    void Run(const std::string&) override { body(); }
    void Cancel() override { heard += "cancel "; }
    void SetResponse(const std::string& response) override { heard += response; }
    bool HasAbortMethods() const override { return true; }
};
}

TEST_CASE("one device method runs at a time, and hears the user meanwhile")
{
    CCommonServices services;
    COperations operations(services);
    auto owned = std::make_unique<Method>();
    // The reference is taken before the move below, after which owned is null and the store keeps
    // the object alive.
    Method& method = *owned;
    operations.GetMethodStore().AddMethod(20000, std::move(owned));

    int runs = 0;
    method.body = [&] {
        ++runs;
        CHECK(operations.IsMethodRunning());
        CHECK_FALSE(operations.IsIdle());
        // Asks for the method that is already running. If this were let through, body would call
        // itself again and again; runs staying at 1 shows that it is turned away.
        operations.ExecuteMethod(20000, "");
        operations.CancelMethod();
        operations.SetMethodResponse("yes");
        // Leaving by exception is the harder exit: the running state has to be cleared on this
        // path too, as the IsIdle check below proves.
        throw std::runtime_error("broken");
    };
    CHECK_THROWS_AS(operations.ExecuteMethodByName("trim", "view"), std::runtime_error);
    CHECK(runs == 1);
    CHECK(method.heard == "cancel yes");

    CHECK(operations.IsIdle());
    // With nothing running there is no receiver, so both calls return false.
    CHECK_FALSE(operations.CancelMethod());
    CHECK_FALSE(operations.SetMethodResponse("late"));
    // No method was added under this id, and the call still returns true.
    CHECK(operations.ExecuteMethod(4711, ""));
}

TEST_CASE("every action after an edit runs, also after one has failed")
{
    struct Action : Method
    {
        explicit Action(std::function<void(const std::string&)> run) : m_run(std::move(run)) {}
        void Run(const std::string& caller) override { m_run(caller); }

    private:
        std::function<void(const std::string&)> m_run;
    };
    CCommonServices services;
    COperations operations(services);
    std::vector<std::string> runs;
    for (const std::uint32_t id : {4, 5, 6, 7})
    {
        operations.GetMethodStore().AddMethod(id, std::make_unique<Action>([&runs, id](const std::string& caller) {
                                                  // The id is captured by value because the loop
                                                  // variable is gone by the time the action runs. The
                                                  // line is recorded before the throw, so the failing
                                                  // action shows up in runs as well.
                                                  runs.push_back(fmt::format("{} for {}", id, caller));
                                                  if (id == 6)
                                                      throw std::runtime_error("refused");
                                              }));
    }
    CVirtualMemory store(services, "store", CVirtualMemory::Mirrors::DataSet);
    // The name registered here is what the actions receive as their caller, hence "4 for UI"
    // below.
    store.AddNotificationTarget("UI");
    static constexpr ParameterDescription row{.id = 1, .name = "parameter"};
    CPrimitiveParameter& parameter = CParameterFactory(store).Create(row);
    // A parameter without actions counts as success, before and after the edit.
    CHECK(operations.ExecutePreEditAction(parameter));
    CHECK(operations.ExecutePostEditAction(parameter));

    parameter.SetPreEditAction(4);
    for (const std::uint32_t method : {5, 6, 7})
    {
        parameter.AddPostEditAction(method);
    }
    // Actions are added, not replaced, but the getter reports the last one: 7.
    CHECK(parameter.GetPostEditAction() == 7);
    CHECK(operations.ExecutePreEditAction(parameter));
    // Action 6 throws, which turns the result into false without reaching the caller, and action 7
    // still runs.
    CHECK_FALSE(operations.ExecutePostEditAction(parameter));
    CHECK(runs == std::vector<std::string>{"4 for UI", "5 for UI", "6 for UI", "7 for UI"});
}

TEST_CASE("the observing view hears of each change of its list")
{
    CTransmitterModel model;
    CObserveService& observe = model.device.GetObserveService();
    CHECK(observe.GetObserveUIParams() == "<ObserveUIParams/>");
    model.host.notifications.clear();
    observe.AddParameter(Parameter::dv0DampingValue);
    observe.AddParameter(Parameter::dv0DampingValue);
    CHECK(observe.GetObserveUIParams() == R"(<ObserveUIParams><Parameter parameterID="113" name="dv0DampingValue" )"
                                          R"(label="Sensor 1 damping" unit="s"/></ObserveUIParams>)");
    observe.RemoveParameter(Parameter::dv0DampingValue);
    observe.RemoveParameter(Parameter::dv0DampingValue);
    // Four calls give two notifications, as the second add and the second remove change nothing.
    CHECK(model.host.notifications.size() == 2);
}

TEST_CASE("an audit trail entry tells who changed what")
{
    CHECK(
        AuditTrailEvent::GetVariableEvent("Damping", "<1>", "") ==
        R"(<?xml version="1.0"?><FDT xmlns="x-schema:DTMAuditTrailSchema.xml" xmlns:fdt="x-schema:FDTDataTypesSchema.xml"><AuditTrailEvent>)"
        R"(<AuditTrailVariableEvent fdt:name="Damping"><ChangedFrom><AuditTrailVariable fdt:display="&lt;1>"/>)"
        R"(</ChangedFrom><ChangedTo><AuditTrailVariable fdt:display=""/></ChangedTo></AuditTrailVariableEvent>)"
        R"(</AuditTrailEvent></FDT>)");
}

TEST_CASE("a device model that cannot start says so")
{
    const CEnglish english;
    CTransmitterAccess access;
    CRecordingHost host;
    const DeviceDescription broken{
        .commands = transmitter.commands,
        .createParameters = [](CVirtualMemory&, CLookupService*) { throw std::runtime_error("no table"); },
        .uploaded = {},
        .downloaded = {},
    };
    // The exception goes on to whoever constructs the model, and the host gets one general message
    // without the text "no table".
    CHECK_THROWS_AS(CHARTDeviceModel(broken, access, host), std::runtime_error);
    CHECK(host.errors == std::vector<std::string>{"The device model could not be started."});
}
