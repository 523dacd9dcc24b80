#define DOCTEST_CONFIG_IMPLEMENT
#include "Infrastructure/Logger.h"
#include "Platform/System/Files.h"

#include <doctest/doctest.h>

int main(int argc, char** argv)
{
    // Whoever comes first configures the log of a process. It is not to be whichever test has the first DTM, nor to
    // write into the user's files.
    System::SetDebugSink([](std::string_view) {});
    GetLogger().Configure("<Configuration/>");
    return doctest::Context(argc, argv).run();
}
