#include "Platform/System/Files.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <dlfcn.h>
#include <fstream>
#include <iostream>
#include <iterator>
#include <link.h>
#include <mutex>
#include <sys/utsname.h>
#include <unistd.h>

namespace System
{
Path ToPath(std::string_view text)
{
    std::string path(text);
    std::ranges::replace(path, '\\', '/');
    return path;
}

Path detail::FileThatHolds(const void* address)
{
    Dl_info info{};
    void* entry = nullptr;
    if (dladdr1(address, &info, &entry, RTLD_DL_LINKMAP) == 0)
        return ProgramFile();
    // The program itself is listed without a name.
    const Path file = static_cast<const link_map*>(entry)->l_name;
    std::error_code error;
    return file.empty() ? ProgramFile() : std::filesystem::canonical(file, error);
}

Path ProgramFile()
{
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error);
}

Path ApplicationDataFolder()
{
    const auto variable = [](const char* name) {
        const char* value = std::getenv(name);
        return Path(value ? value : "");
    };
    if (Path folder = variable("XDG_DATA_HOME"); folder.is_absolute())
        return folder;
    const Path home = variable("HOME");
    return home.is_absolute() ? home / ".local/share" : Path();
}

std::optional<std::string> ReadFile(const Path& file)
{
    std::error_code error;
    std::ifstream stream(file, std::ios::binary);
    if (!stream || std::filesystem::is_directory(file, error))
        return std::nullopt;
    std::string content(std::istreambuf_iterator<char>(stream), {});
    if (stream.bad())
        return std::nullopt;
    return content;
}

namespace
{
bool WriteInPlace(const Path& file, std::string_view content)
{
    std::ofstream stream(file, std::ios::binary);
    stream.write(content.data(), static_cast<std::streamsize>(content.size()));
    stream.close();
    return bool(stream);
}
}

bool WriteFile(const Path& file, std::string_view content)
{
    std::error_code error;
    if (const auto status = std::filesystem::status(file, error); exists(status) && !is_regular_file(status))
        return WriteInPlace(file, content);

    static std::atomic<unsigned> count = 0;
    const Path target = std::filesystem::weakly_canonical(file, error); // a link stays one
    Path draft = target;
    draft += "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".new";
    const bool written = WriteInPlace(draft, content);
    if (written)
        std::filesystem::rename(draft, target, error);
    if (written && !error)
        return true;
    std::filesystem::remove(draft, error);
    return false;
}

std::optional<FileVersion> ReadFileVersion(const Path& file)
{
    Path description = file;
    std::ifstream stream(description += ".version");
    if (!stream)
        return std::nullopt;
    FileVersion version;
    for (std::string line; std::getline(stream, line);)
    {
        const std::size_t equals = std::min(line.find('='), line.size());
        const std::string key = line.substr(0, equals);
        std::string* field = key == "FileVersion"      ? &version.fileVersion
                             : key == "ProductVersion" ? &version.productVersion
                             : key == "ProductName"    ? &version.productName
                                                       : nullptr;
        if (field && equals < line.size())
            *field = line.substr(equals + 1);
    }
    return version;
}

std::string OperatingSystem()
{
    utsname system{};
    return uname(&system) == 0 ? std::string(system.sysname) + " " + system.release : "Unknown";
}

namespace
{
struct DebugSink
{
    // Held while the sink runs, so that it can be taken away safely; a sink may write lines itself.
    std::recursive_mutex mutex;
    std::function<void(std::string_view)> write;
};

DebugSink& TheDebugSink()
{
    static auto& sink = *new DebugSink;
    return sink;
}
}

void DebugOutput(std::string_view text)
{
    DebugSink& sink = TheDebugSink();
    const std::scoped_lock lock(sink.mutex);
    if (sink.write)
        sink.write(text);
    else
        std::cerr << text;
}

void SetDebugSink(std::function<void(std::string_view)> sink)
{
    const std::scoped_lock lock(TheDebugSink().mutex);
    TheDebugSink().write = std::move(sink);
}
}
