#include "Platform/System/Files.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <dlfcn.h>
#include <fcntl.h>
#include <fstream>
#include <iostream>
#include <iterator>
#include <link.h>
#include <mutex>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/utsname.h>
#include <thread>
#include <unistd.h>
#include <utility>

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
    Path home = variable("HOME");
    // A service starts without it.
    if (!home.is_absolute())
    {
        passwd entry = {};
        std::array<char, 16384> texts;
        passwd* user = nullptr;
        if (getpwuid_r(getuid(), &entry, texts.data(), texts.size(), &user) == 0 && user)
            home = user->pw_dir;
    }
    return home.is_absolute() ? home / ".local/share" : Path();
}

std::optional<std::string> ReadFile(const Path& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        return std::nullopt;
    if (std::error_code error; std::filesystem::is_directory(file, error))
    {
        errno = EISDIR;
        return std::nullopt;
    }
    std::string content(std::istreambuf_iterator<char>(stream), {});
    if (stream.bad())
        return std::nullopt;
    return content;
}

namespace
{
// Closes its descriptor at the end, or earlier to learn of a late failure.
class CFile
{
public:
    CFile(const Path& file, int flags, mode_t mode) : m_descriptor(open(file.c_str(), flags | O_CLOEXEC, mode)) {}
    ~CFile() { Close(); }
    CFile(const CFile&) = delete;
    CFile& operator=(const CFile&) = delete;

    int Get() const { return m_descriptor; }
    bool Close() { return m_descriptor < 0 || close(std::exchange(m_descriptor, -1)) == 0; }

private:
    int m_descriptor;
};

bool Write(const CFile& file, std::string_view content)
{
    if (file.Get() < 0)
        return false;
    while (!content.empty())
    {
        const ssize_t written = write(file.Get(), content.data(), content.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

// The content is on the disk when this answers true.
bool WriteDraft(const Path& draft, const struct stat* replaced, std::string_view content)
{
    constexpr mode_t forOwner = 0600;
    constexpr mode_t asUsual = 0666;
    constexpr mode_t accessRights = 07777;
    CFile file(draft, O_WRONLY | O_CREAT | O_EXCL, replaced ? forOwner : asUsual);
    if (!Write(file, content))
        return false;
    // Only root can give a file away; the access rights come last, since a change of owner takes some of them.
    if (replaced && fchown(file.Get(), replaced->st_uid, replaced->st_gid) != 0 && errno != EPERM)
        return false;
    if (replaced && fchmod(file.Get(), replaced->st_mode & accessRights) != 0)
        return false;
    return fsync(file.Get()) == 0 && file.Close();
}
}

Path FollowLinks(Path file)
{
    std::error_code error;
    constexpr int longestChain = 40;
    for (int link = 0; link < longestChain && is_symlink(std::filesystem::symlink_status(file, error)); ++link)
        file = file.parent_path() / std::filesystem::read_symlink(file, error);
    const Path whole = std::filesystem::weakly_canonical(std::filesystem::absolute(file, error), error);
    return error ? Path(".") / file : whole;
}

bool IsWritable(const Path& file)
{
    const auto allows = [](const Path& path, int mode) {
        return faccessat(AT_FDCWD, path.c_str(), mode, AT_EACCESS) == 0;
    };
    struct stat present = {};
    const bool exists = stat(file.c_str(), &present) == 0;
    if (exists && S_ISDIR(present.st_mode))
    {
        errno = EISDIR;
        return false;
    }
    // A file is replaced only by who might also change it.
    if (exists && !allows(file, W_OK))
        return false;
    return (exists && !S_ISREG(present.st_mode)) || allows(FollowLinks(file).parent_path(), W_OK | X_OK);
}

bool WriteFile(const Path& file, std::string_view content)
{
    if (!IsWritable(file))
        return false;
    const Path target = FollowLinks(file);
    struct stat replaced = {};
    const bool exists = stat(file.c_str(), &replaced) == 0;
    if (exists && !S_ISREG(replaced.st_mode))
    {
        // By its own name: that of a pipe, behind /dev/stdout, leads nowhere.
        CFile device(file, O_WRONLY, 0);
        return Write(device, content) && device.Close();
    }

    static std::atomic<unsigned> count = 0;
    Path draft = target;
    draft += "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".new";
    std::error_code error;
    const bool written = WriteDraft(draft, exists ? &replaced : nullptr, content);
    if (written)
        std::filesystem::rename(draft, target, error);
    if (!written || error)
    {
        const int reason = written ? error.value() : errno;
        std::filesystem::remove(draft, error);
        errno = reason;
        return false;
    }
    const CFile folder(target.parent_path(), O_RDONLY | O_DIRECTORY, 0);
    fsync(folder.Get()); // the new name too; the file is whole either way
    return true;
}

FolderLock::FolderLock(const Path& folder) : m_descriptor(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {}

FolderLock::~FolderLock()
{
    if (m_descriptor >= 0)
        close(m_descriptor);
}

void FolderLock::lock()
{
    constexpr int tries = 1000;
    constexpr std::chrono::microseconds pause(100);
    for (int count = 0; count < tries && flock(m_descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++count)
        std::this_thread::sleep_for(pause);
}

void FolderLock::unlock()
{
    flock(m_descriptor, LOCK_UN);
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

OperatingSystem GetOperatingSystem()
{
    utsname system{};
    return uname(&system) == 0 ? OperatingSystem{system.sysname, system.release} : OperatingSystem{"Unknown", ""};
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

std::function<void(std::string_view)> SetDebugSink(std::function<void(std::string_view)> sink)
{
    const std::scoped_lock lock(TheDebugSink().mutex);
    return std::exchange(TheDebugSink().write, std::move(sink));
}
}
