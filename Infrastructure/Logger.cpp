#include "Infrastructure/Logger.h"

#include "Infrastructure/FileVersion.h"
#include "Platform/System/Clock.h"
#include "Platform/System/Thread.h"
#include "Platform/Text/Text.h"
#include "Platform/Xml/Xml.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace
{
// A name or a number from 1 to 5; anything else is the highest level.
LogLevel ToLogLevel(std::string_view text)
{
    constexpr std::array<std::string_view, 5> names{"LOG_LEVEL_ERROR", "LOG_LEVEL_WARNING", "LOG_LEVEL_INFO",
                                                    "LOG_LEVEL_TRACE", "LOG_LEVEL_LIBRARY_TRACE"};
    if (const auto found = std::ranges::find(names, text); found != names.end())
        return static_cast<LogLevel>(found - names.begin() + 1);
    const std::uint32_t number = Text::ParseUInt32(text).value_or(0);
    return number >= 1 && number <= names.size() ? static_cast<LogLevel>(number) : LogLevel::Error;
}
}

CRingLogger::Settings::Settings(std::string_view xml)
{
    // An unreadable text is an empty node, which throws.
    const Xml::Node configuration = Xml::Document::Parse(xml).Root();
    const auto number = [&](std::string_view name, std::uint32_t otherwise) {
        return Text::ParseUInt32(configuration.Attribute(name).value_or("")).value_or(otherwise);
    };
    if (const std::string name = configuration.Attribute("outFile").value_or(""); !name.empty())
        file = std::filesystem::absolute(System::ToPath(name));
    truncate = configuration.Attribute("truncate") == "1";
    maxSize = number("maxSizeInBytes", 0);
    files = number("numberOfMaxLogFiles", 1);
    if (const std::optional<std::string> name = configuration.Attribute("logLevel"))
        level = ToLogLevel(*name);
}

bool CRingLogger::Configure(std::string_view settingsXml)
try
{
    // Read before the lock is taken: reading may log.
    const Settings settings(settingsXml);
    {
        const std::scoped_lock lock(m_lock);
        if (m_settings)
            return true;
        m_settings = settings;
        if (!settings.file.empty())
        {
            m_ringLock.emplace(settings.file.parent_path());
            const std::scoped_lock ring(*m_ringLock);
            if (!(settings.truncate ? Open(0, Existing::Empty) : OpenCurrent() || Open(0, Existing::Continue)))
            {
                m_settings.reset();
                return false;
            }
        }
    }
    const System::OperatingSystem system = System::GetOperatingSystem();
    Write("OS Name:                  " + system.name);
    Write("OS Version:               " + system.version);
    if (const System::FileVersion frame = GetFileVersion(System::ProgramFile()); !frame.productName.empty())
    {
        Write("FrameApplicaion:          " + frame.productName);
        Write("FrameApplicaion Version:  " + frame.productVersion);
    }
    Write(settingsXml);
    return true;
}
catch (...)
{
    return false;
}

bool CRingLogger::Log(LogLevel level, std::string_view text, std::string_view source, std::string_view message,
                      std::string_view description)
try
{
    const std::scoped_lock lock(m_lock);
    if (!m_settings || level > m_settings->level)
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
    if (!m_settings)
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
    const std::filesystem::path& first = m_settings->file;
    if (index == 0)
        return first;
    return first.parent_path() / fmt::format("{}_{}{}", first.stem().string(), index, first.extension().string());
}

bool CRingLogger::IsFull(std::uint32_t index) const
{
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(RingFile(index), error);
    return m_settings->maxSize != 0 && !error && size >= m_settings->maxSize;
}

// Each record goes behind whatever stands there.
bool CRingLogger::Open(std::uint32_t index, Existing existing)
{
    m_index = index;
    m_output.close();
    m_output.clear();
    if (existing == Existing::Empty)
        std::ofstream(RingFile(index), std::ios::trunc);
    m_output.open(RingFile(index), std::ios::app);
    return m_output.is_open();
}

// The file that has room is the one that all programs write, now and after a restart. When none has, the oldest is
// emptied.
bool CRingLogger::OpenCurrent()
{
    std::error_code error;
    std::uint32_t oldest = 0;
    auto time = std::filesystem::file_time_type::max();
    for (std::uint32_t index = 0; index < m_settings->files; ++index)
    {
        if (!IsFull(index))
            return Open(index, Existing::Continue);
        if (const auto written = std::filesystem::last_write_time(RingFile(index), error); written < time)
        {
            oldest = index;
            time = written;
        }
    }
    return m_settings->files != 0 && Open(oldest, Existing::Empty);
}

// Not when it is full, nor when somebody has removed it.
bool CRingLogger::IsCurrent()
{
    m_output.clear(); // a disk that was full may have room again
    const std::streamoff end = m_output.seekp(0, std::ios::end).tellp();
    std::error_code error;
    return std::filesystem::file_size(RingFile(m_index), error) == static_cast<std::uintmax_t>(end) && !error &&
           !IsFull(m_index);
}

// Keeps the order of the files when the clock was set back, or is too coarse.
void CRingLogger::MarkAsNewest() const
{
    std::error_code error;
    auto time = std::filesystem::last_write_time(RingFile(m_index), error);
    for (std::uint32_t index = 0; index < m_settings->files && !error; ++index)
        if (index != m_index)
            time =
                std::max(time, std::filesystem::last_write_time(RingFile(index), error) + std::chrono::milliseconds(1));
    std::filesystem::last_write_time(RingFile(m_index), time, error);
}

bool CRingLogger::WriteToFile(std::string_view line)
{
    const std::scoped_lock ring(*m_ringLock);
    if (!IsCurrent() && !OpenCurrent())
        return false;
    const bool isWritten = static_cast<bool>(m_output << line << std::flush);
    if (IsFull(m_index))
        MarkAsNewest();
    return isWritten;
}

void CRingLogger::WriteRecord(std::string_view record)
{
    const System::LocalTime time = System::ToLocalTime(System::Now());
    const std::string line =
        fmt::format("[{:04}-{:02}-{:02} {:2}:{:02}:{:02}.{:03}] [TID={}] {}", time.year, time.month, time.day,
                    time.hour, time.minute, time.second, time.millisecond, System::CurrentThreadId(), record);
    if (m_settings->file.empty() || !WriteToFile(line))
        System::DebugOutput(line);
}
