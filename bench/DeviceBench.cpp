/*
 * Measures whole devices as a frame uses them: the time to create one, the time and memory for a
 * thousand, and the time of an upload. All devices share one console, and the uploads go through a
 * channel made for the program `transmitter` beside this one. The main function sets up the
 * apartment and registers the servers before the benchmarks create their devices.
 */
#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/ParentChannel.h"
#include "Platform/Com/Apartment.h"
#include "Platform/System/Files.h"

#include <benchmark/benchmark.h>
#include <deque>
#include <filesystem>
#include <malloc.h>
#include <stdexcept>

namespace
{
CConsole console;

double GetMemory()
{
    // Bytes in use by glibc's count, given in KiB: 2048 bytes make 2.
    return static_cast<double>(mallinfo2().uordblks) / 1024;
}

double CountEntries(const char* folder)
{
    // In `/proc/self/fd` the descriptor that the iterator itself holds is counted too.
    return static_cast<double>(
        std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator()));
}

// A further device of a project that has one already: the whole DTM object, ready for its user.
void FurtherDevice(benchmark::State& state)
{
    // Stays alive throughout, so that what is set up once for the first device stays out of the
    // figures.
    const CDevice first(console, "first", "KV90");
    const double before = GetMemory();
    const auto second = std::make_unique<CDevice>(console, "second", "KV90");
    state.counters["KiB"] = GetMemory() - before;
    for (auto _ : state)
    {
        auto device = std::make_unique<CDevice>(console, "third", "KV90");
        // Only the construction is timed; the device has to go before the clock runs again.
        state.PauseTiming();
        device.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(FurtherDevice)->Unit(benchmark::kMillisecond);

// A large plant in one process: how long it takes to open, and what it holds with ten of its devices online.
void ThousandDevices(benchmark::State& state)
{
    for (auto _ : state)
    {
        // A deque grows at its end without moving the devices that it holds.
        std::deque<CDevice> devices;
        for (int number = 0; number < 1000; ++number)
            devices.emplace_back(console, "device-" + std::to_string(number), "KV90");
        state.PauseTiming();
        // Taken before the channels exist; KiB divided by 1024 give MiB.
        state.counters["MiB"] = GetMemory() / 1024;
        std::deque<CParentChannel> channels;
        for (std::size_t number = 0; number < 10; ++number)
        {
            channels.emplace_back(std::vector<std::string>{System::ProgramFile().replace_filename("transmitter")});
            devices[number].SetCommunication(channels.back().GetCommunication());
            if (devices[number].Upload() != CDevice::Transfer::Done)
                throw std::runtime_error("the upload failed");
        }
        state.counters["threads"] = CountEntries("/proc/self/task");
        state.counters["descriptors"] = CountEntries("/proc/self/fd");
        // Declared later, the channels would otherwise be destroyed first at the end of the scope.
        devices.clear(); // before their channels
        state.ResumeTiming();
    }
}
// One pass is enough and keeps the library from repeating it.
BENCHMARK(ThousandDevices)->Unit(benchmark::kSecond)->Iterations(1);

// From the simulated transmitter to the frame's project.
void Upload(benchmark::State& state)
{
    const CParentChannel channel({System::ProgramFile().replace_filename("transmitter")});
    CDevice device(console, "device", "KV90");
    device.SetCommunication(channel.GetCommunication());
    for (auto _ : state)
        if (device.Upload() != CDevice::Transfer::Done)
            throw std::runtime_error("the upload failed");
}
BENCHMARK(Upload)->Unit(benchmark::kMillisecond)->UseRealTime();
}

int main(int count, char** arguments)
{
    const Com::Apartment apartment;
    RegisterServers();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
