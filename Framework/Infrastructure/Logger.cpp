/*
 * Writes log records to a ring of files, and reports a failure as false instead of raising it.
 * `Log` and `Write` take the lock and call `WriteRecord`, which adds time and thread and moves on
 * to the next file when the current one is full. The private helpers rely on that lock.
 */
#include "Framework/Infrastructure/Logger.h"

#include "Platform/System/Clock.h"
#include "Platform/System/Files.h"
#include "Platform/System/Thread.h"

#include <fmt/format.h>

bool CRingLogger::Log(LogLevel level, std::string_view text, std::string_view source, std::string_view message,
                      std::string_view description)
try
{
    const std::scoped_lock lock(m_lock);
    if (!m_configured || level > m_settings.level)
        return false;
    WriteRecord(fmt::format("Level: {}{}{}\n{}\n{}\n{}\n", static_cast<int>(level), text.empty() ? "" : ", ", text,
                            source, message, description));
    return true;
}
catch (...)
{
    return false;
}

bool CRingLogger::Write(std::string_view text)
try
{
    const std::scoped_lock lock(m_lock);
    if (!m_configured)
        return false;
    WriteRecord(fmt::format("{}\n", text));
    return true;
}
catch (...)
{
    return false;
}

std::filesystem::path CRingLogger::RingFile(std::uint32_t index) const
{
    // The first file has the plain name; with "log.txt", index 2 is "log_2.txt" in the same
    // folder.
    if (index == 0)
        return m_settings.file;
    const std::string name = fmt::format("{}_{}", m_settings.file.stem().string(), index);
    return m_settings.file.parent_path() / (name + m_settings.file.extension().string());
}

bool CRingLogger::OpenNextFile()
{
    if (m_settings.files == 0)
        return false;
    // Three files are used in the order 0, 1, 2, 0. Opening truncates, so the oldest records make
    // way.
    m_index = (m_index + 1) % m_settings.files;
    m_output.close();
    m_output.clear();
    m_output.open(RingFile(m_index), std::ios::trunc);
    return m_output.is_open();
}

void CRingLogger::WriteRecord(std::string_view record)
{
    const System::LocalTime time = System::ToLocalTime(System::Now());
    const std::string line =
        fmt::format("[{:04}-{:02}-{:02} {:2}:{:02}:{:02}.{:03}] [TID={}] {}", time.year, time.month, time.day,
                    time.hour, time.minute, time.second, time.millisecond, System::CurrentThreadId(), record);
    // The size is tested before writing, so a file may exceed the limit by its last record. A
    // limit of 0 means none.
    const bool isFull =
        m_settings.maxSize != 0 && m_output.is_open() && m_output.tellp() > std::streamoff(m_settings.maxSize);
    // A record that has no file to go to is sent to the debug output.
    if (!m_output.is_open() || (isFull && !OpenNextFile()))
        System::DebugOutput(line);
    else
        m_output << line << std::flush;
}
