#pragma once

#include "Platform/System/AtEnd.h"
#include "Platform/System/Files.h"

#include <string>

// What the log gets while the work is done. In tests it has the level that is shipped: warnings and errors.
template <class Work>
std::string Logged(Work work)
{
    std::string logged;
    const auto sinkBefore = System::SetDebugSink([&](std::string_view text) { logged += text; });
    {
        const System::AtEnd restore([&] { System::SetDebugSink(sinkBefore); });
        work();
    }
    return logged;
}
