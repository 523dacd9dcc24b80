/*
 * Checks three services of a device model from the outside: the observe list as XML and by its
 * notifications, the XML of an audit trail entry, and the report of a failed start. The recording
 * host stands in for the application and keeps what it is told.
 */
#include "DeviceModel/Services/Documents/AuditTrailEvent.h"
#include "tests/DeviceModel/TransmitterModel.h"

#include <stdexcept>

TEST_SUITE_BEGIN("DeviceModel");

TEST_CASE("the observing view hears of each change of its list")
{
    CTransmitterModel model;
    CObserveService& observe = model.device.GetObserveService();
    CHECK(observe.GetObserveUIParams() == "<ObserveUIParams/>");
    // Drops what was announced before, so that the count at the end covers the changes below only.
    model.host.notifications.clear();
    observe.AddParameter(Parameter::dv0DampingValue);
    observe.AddParameter(Parameter::dv0DampingValue);
    // Added twice, the parameter is listed once.
    CHECK(observe.GetObserveUIParams() == R"(<ObserveUIParams><Parameter parameterID="113" name="dv0DampingValue" )"
                                          R"(label="Sensor 1 damping" unit="s"/></ObserveUIParams>)");
    observe.RemoveParameter(Parameter::dv0DampingValue);
    observe.RemoveParameter(Parameter::dv0DampingValue);
    CHECK(model.host.notifications.size() == 2);
}

TEST_CASE("an audit trail entry tells who changed what")
{
    // The "<" in the old value is escaped and ">" is left as it is. An empty new value still gets
    // its element.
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
    // Commands come from the working transmitter; creating the parameters is what throws.
    const DeviceDescription broken{
        .commands = transmitter.commands,
        .createParameters = [](CVirtualMemory&, CLookupService*) { throw std::runtime_error("no table"); },
        .uploaded = {},
        .downloaded = {},
    };
    CHECK_THROWS_AS(CHARTDeviceModel(broken, access, host), std::runtime_error);
    CHECK(host.errors == std::vector<std::string>{"The device model could not be started."});
}
