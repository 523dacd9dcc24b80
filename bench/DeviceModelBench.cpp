/*
 * Measures the device model by itself, without a DTM around it: creating a further one, uploading
 * from the simulated transmitter, and executing a single command. Where the way to the device must
 * not count, CConstantAccess takes its place and answers without delay. The host is shared by all
 * benchmarks.
 */
#include "DeviceModel/HartDeviceModel.h"
#include "DtmSpecific/Transmitter.h"
#include "Frame/Connection.h"
#include "Frame/ConsoleHost.h"
#include "Platform/System/Files.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <stdexcept>

namespace
{
// Answers every command at once with the same bytes.
class CConstantAccess final : public IHartAccess
{
public:
    bool ObtainOwnership(std::chrono::milliseconds) override { return true; }
    void ReleaseOwnership() override {}
    bool IsConnected() override { return true; }
    void Connect() override {}
    CHARTAnswer DataExchange(std::uint8_t, std::span<const std::uint8_t>) override
    {
        // The command number and the request play no part, and the status keeps its default.
        return {.bytes = {0x20, 0x41, 0xBC, 0x00, 0x00}};
    }
};

CConsoleHost host;

// A further device in a process that has one already.
void FurtherDeviceModel(benchmark::State& state)
{
    CConstantAccess access;
    const CHARTDeviceModel first(transmitter, access, host);
    const std::size_t before = mallinfo2().uordblks;
    // Kept until the end, so the heap has grown by this one model when the second figure is taken.
    const auto second = std::make_unique<CHARTDeviceModel>(transmitter, access, host);
    state.counters["KiB"] = static_cast<double>(mallinfo2().uordblks - before) / 1024;
    // The temporary dies within the statement, so the time covers destruction as well as
    // construction.
    for (auto _ : state)
        benchmark::DoNotOptimize(std::make_unique<CHARTDeviceModel>(transmitter, access, host));
}
BENCHMARK(FurtherDeviceModel)->Unit(benchmark::kMillisecond);

// From the frame's channel to the data set, against the simulated transmitter.
void Upload(benchmark::State& state)
{
    CConnection connection({System::ProgramFile().replace_filename("transmitter")});
    CHARTDeviceModel device(transmitter, connection.GetAccess(), host);
    // Done before the loop, so that choosing the model is not timed.
    SelectTransmitterModel(device, TransmitterModel::Model4927);
    for (auto _ : state)
    {
        if (device.GetUploadService().PerformUploadFromDevice() != TransferResult::Success)
            throw std::runtime_error("the upload failed");
    }
}
// Wall-clock time, because the time spent waiting for the transmitter is part of an upload.
BENCHMARK(Upload)->Unit(benchmark::kMillisecond)->UseRealTime();

// All but the way to the device.
void OneCommand(benchmark::State& state)
{
    CConstantAccess access;
    CHARTDeviceModel device(transmitter, access, host);
    CVirtualMemory& store = device.GetParameters().GetVirtualMemory(CParameters::online);
    // With an immediate answer, what remains is the work of building the request and of handling
    // the reply for the online store.
    for (auto _ : state)
        device.GetHartCommunicationService().ExecuteCommand({.command = 1, .transaction = 0}, store);
}
BENCHMARK(OneCommand)->Unit(benchmark::kMicrosecond);
}
