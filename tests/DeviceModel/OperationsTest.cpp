#include "DeviceModel/Services/Operations.h"
#include "DeviceModel/Services/CommonServices.h"
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "tests/DeviceModel/TransmitterModel.h"

#include <functional>
#include <stdexcept>

TEST_SUITE_BEGIN("DeviceModel");

namespace
{
struct Method : IMethod
{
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
    Method& method = *owned;
    operations.GetMethodStore().AddMethod(20000, std::move(owned));

    int runs = 0;
    method.body = [&] {
        ++runs;
        CHECK(operations.IsMethodRunning());
        CHECK_FALSE(operations.IsIdle());
        operations.ExecuteMethod(20000, "");
        operations.CancelMethod();
        operations.SetMethodResponse("yes");
        throw std::runtime_error("broken");
    };
    CHECK_THROWS_AS(operations.ExecuteMethodByName("trim", "view"), std::runtime_error);
    CHECK(runs == 1);
    CHECK(method.heard == "cancel yes");

    CHECK(operations.IsIdle());
    CHECK_FALSE(operations.CancelMethod());
    CHECK_FALSE(operations.SetMethodResponse("late"));
    CHECK(operations.ExecuteMethod(4711, ""));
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
    CHECK_THROWS_AS(CHARTDeviceModel(broken, access, host), std::runtime_error);
    CHECK(host.errors == std::vector<std::string>{"The device model could not be started."});
}
