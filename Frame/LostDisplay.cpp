#include "Frame/LostDisplay.h"

#include "Platform/System/Clock.h"
#include "Platform/System/Thread.h"

#include <atomic>
#include <chrono>
#include <dlfcn.h>
#include <iostream>
#include <unistd.h>
#include <utility>

namespace
{
using Exit = void (*)(int);

constinit std::atomic<const std::function<void()>*> onLostDisplay = nullptr;
constinit thread_local bool hasWindows = false;
constinit pid_t process = 0; // a child that can't start its program also exits

[[noreturn]] void ExitBy(const char* name, int status)
{
    reinterpret_cast<Exit>(dlsym(RTLD_NEXT, name))(status);
    std::terminate();
}

// The stack is no longer left, so nothing is destroyed.
[[noreturn]] void FinishAndExit(const std::function<void()>& finish)
{
    const System::Thread limit([] {
        // What waits for a dialog that was open waits forever.
        System::Sleep(std::chrono::seconds(60));
        std::cerr << "What was under way could not be ended." << std::endl;
        ExitBy("_exit", 1);
    });
    try
    {
        finish();
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << '\n';
    }
    std::cout.flush();
    ExitBy("_exit", 1);
}

[[noreturn]] void End(const char* name, int status)
{
    if (!onLostDisplay || getpid() != process)
        ExitBy(name, status);
    if (std::exchange(hasWindows, false))
        FinishAndExit(*onLostDisplay);
    // A thread of Qt's own may notice it as well.
    for (;;)
        pause();
}
}

// In place of the system's own, for the libraries of this program. X11 ends by the first, Wayland by the second.
extern "C" void exit(int status)
{
    End("exit", status);
}

extern "C" void _exit(int status)
{
    End("_exit", status);
}

CLostDisplay::CLostDisplay(std::function<void()> finish) : m_finish(std::move(finish))
{
    process = getpid();
    hasWindows = true;
    onLostDisplay = &m_finish;
}

CLostDisplay::~CLostDisplay()
{
    onLostDisplay = nullptr;
}
