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
    file = System::ToPath(configuration.Attribute("outFile").value_or(""));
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
        if (!settings.file.empty() && !OpenFirst())
        {
            m_settings.reset();
            return false;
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

// Other programs may write the same file: each record goes behind whatever stands there.
bool CRingLogger::Open(std::uint32_t index, Existing existing)
{
    m_index = index;
    m_output.close();
    m_output.clear();
    if (existing == Existing::Empty)
        std::ofstream(RingFile(index), std::ios::trunc);
    m_output.open(RingFile(index), std::ios::app | std::ios::ate);
    return m_output.is_open();
}

// Goes on in the first file that has room, so that a restart of the program loses nothing.
bool CRingLogger::OpenFirst()
{
    if (m_settings->truncate)
        return Open(0, Existing::Empty);
    std::uint32_t index = 0;
    const auto isFull = [this](std::uint32_t file) {
        std::error_code error;
        const std::uintmax_t size = std::filesystem::file_size(RingFile(file), error);
        return m_settings->maxSize != 0 && !error && size >= m_settings->maxSize;
    };
    while (index < m_settings->files && isFull(index))
        ++index;
    return Open(index < m_settings->files ? index : 0, Existing::Continue);
}

bool CRingLogger::OpenNext()
{
    return m_settings->files != 0 && Open((m_index + 1) % m_settings->files, Existing::Empty);
}

void CRingLogger::WriteRecord(std::string_view record)
{
    const System::LocalTime time = System::ToLocalTime(System::Now());
    const std::string line =
        fmt::format("[{:04}-{:02}-{:02} {:2}:{:02}:{:02}.{:03}] [TID={}] {}", time.year, time.month, time.day,
                    time.hour, time.minute, time.second, time.millisecond, System::CurrentThreadId(), record);
    const bool hasFile = !m_settings->file.empty();
    // A disk that was full may have room again.
    m_output.clear();
    const bool isFull = hasFile && m_settings->maxSize != 0 && m_output.tellp() > std::streamoff(m_settings->maxSize);
    const bool isReady = hasFile && ((m_output.is_open() && !isFull) || OpenNext());
    if (!isReady || !(m_output << line << std::flush))
        System::DebugOutput(line);
}
