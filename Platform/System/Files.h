#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace System
{
using Path = std::filesystem::path;

// A path from outside may come with either separator.
Path ToPath(std::string_view text);

namespace detail
{
// Every library has its own.
[[gnu::visibility("hidden")]] inline const char insideThisModule = 0;
Path FileThatHolds(const void* address);
}

// The program or shared library that holds the calling code, and its folder.
inline Path ModuleFile()
{
    return detail::FileThatHolds(&detail::insideThisModule);
}
inline Path ModuleFolder()
{
    return ModuleFile().parent_path();
}
Path ProgramFile();
// The user's folder for the data of applications; empty when there is none.
Path ApplicationDataFolder();

// When these three fail, errno says why.
std::optional<std::string> ReadFile(const Path& file);
// Writes beside the file and renames, so that a failure leaves the old content. Links, owner and access rights stay. A
// device or a pipe is written to.
bool WriteFile(const Path& file, std::string_view content);
// Whether `WriteFile` can be expected to work; changes nothing.
bool IsWritable(const Path& file);
// The whole path to which links lead, even if nothing is there yet.
Path FollowLinks(Path file);

// Among the programs of this machine that lock the same folder, one at a time goes on. A program that was stopped
// meanwhile holds the others up for a moment only.
class FolderLock
{
public:
    explicit FolderLock(const Path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    void lock();
    void unlock();

private:
    int m_descriptor;
};

// What a program or library says of itself, kept beside it in a text file "NAME.version" with lines "Key=Value"; the
// keys are FileVersion, ProductVersion and ProductName.
struct FileVersion
{
    std::string fileVersion;
    std::string productVersion;
    std::string productName;
};
std::optional<FileVersion> ReadFileVersion(const Path& file);

struct OperatingSystem
{
    std::string name;
    std::string version;
};
OperatingSystem GetOperatingSystem();

// Lines for a developer who watches; to the standard error stream unless a sink takes them.
void DebugOutput(std::string_view text);
// Gives the one before, which is not called any more. An empty one restores the standard error stream.
std::function<void(std::string_view)> SetDebugSink(std::function<void(std::string_view)> sink);
}
