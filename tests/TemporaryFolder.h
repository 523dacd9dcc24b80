/*
 * Makes a folder under the system's temporary path and removes it with its contents.
 */
#pragma once

#include "Platform/System/Files.h"

#include <string>
#include <unistd.h>

// An empty folder for one test, gone afterwards.
struct TemporaryFolder
{
    TemporaryFolder() { std::filesystem::create_directory(path); }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    // The process id separates programs running together; within one, make one at a time.
    const System::Path path = std::filesystem::temp_directory_path() / ("kestrane-test-" + std::to_string(getpid()));
};
