#pragma once

#include "Platform/System/Files.h"

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

enum class LogLevel : std::uint8_t
{
    Error = 1,
    Warning = 2,
    Info = 3,
    Trace = 4,
    LibraryTrace = 5
};

// The process's log: a ring of size-limited text files, or the debug output when no file is set. Other programs may
// write the same ring. It is silent until it is configured, and never throws.
class CRingLogger
{
public:
    // Takes effect once; later calls answer true and change nothing. False when the log file cannot be opened.
    bool Configure(std::string_view settingsXml);

    // One record, unless its level is above the configured one. `text` is the tag of the DTM that speaks.
    bool Log(LogLevel level, std::string_view text, std::string_view source, std::string_view message,
             std::string_view description = {});
    // One line, whatever the level.
    bool Write(std::string_view text);

private:
    struct Settings
    {
        explicit Settings(std::string_view xml);

        std::filesystem::path file;
        bool truncate = false;
        std::uint32_t maxSize = 0;
        std::uint32_t files = 1;
        LogLevel level = LogLevel::Warning;
    };

    // What becomes of the records that a file already has.
    enum class Existing
    {
        Continue,
        Empty
    };

    std::filesystem::path RingFile(std::uint32_t index) const;
    bool IsFull(std::uint32_t index) const;
    bool Open(std::uint32_t index, Existing existing);
    bool OpenCurrent();
    bool IsCurrent();
    void MarkAsNewest() const;
    bool WriteToFile(std::string_view line);
    void WriteRecord(std::string_view record);

    std::mutex m_lock;
    std::optional<Settings> m_settings;
    std::optional<System::FolderLock> m_ringLock; // among the programs that write the ring
    std::uint32_t m_index = 0;
    std::ofstream m_output;
};

CRingLogger& GetLogger();
