#pragma once

#include "Platform/System/Wait.h"

#include <filesystem>
#include <string>
#include <string_view>

// What the plant can set in `XML/DTMSettings.xml`. An entry that is missing or unreadable keeps its default, and so do
// those after it.
struct DTMSettings
{
    struct Logger
    {
        // "0", or no file name, means no log file.
        std::string level;
        std::string fileName;
        std::string truncate;
        // Below the user's folder for application data.
        std::string folder;
        std::string maxSizeInBytes;
        std::string numberOfMaxLogFiles;
    };

    // Never throws. The log folder is the one given, unless the file names another.
    static DTMSettings Read(const std::filesystem::path& file, std::string_view logFolder);
    // Takes effect for the first DTM of the process. A failure leaves it without a log.
    void ConfigureLogger() const;

    Logger logger;
    // Between two readings of what a view shows.
    System::Milliseconds cyclicReadingInterval = std::chrono::seconds(10);
    // Whether a thread that waits for the device also runs what was posted to it.
    bool dispatchWhileWaiting = false;
};
