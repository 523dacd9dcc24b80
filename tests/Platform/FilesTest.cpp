/*
 * Tries the file helpers on the real file system, with failures provoked by permissions, folders,
 * links and a full device. Several cases change state of the whole process, such as variables, the
 * effective user or the debug sink, and put it back because other tests share the process.
 */
#include "Platform/System/Files.h"

#include "tests/TemporaryFolder.h"

#include <cerrno>
#include <cstdlib>
#include <doctest/doctest.h>
#include <fstream>
#include <map>
#include <unistd.h>

TEST_SUITE_BEGIN("Platform");

using namespace System;

TEST_CASE("the user's folder is known to a service, too, which starts without variables")
{
    // Keeps just the variables that were set, so that restoring doesn't create one that was
    // absent.
    std::map<std::string, std::string> before;
    for (const char* const name : {"XDG_DATA_HOME", "HOME"})
        if (const char* const value = std::getenv(name))
            before[name] = value;
    unsetenv("XDG_DATA_HOME");
    unsetenv("HOME");
    CHECK(ApplicationDataFolder().is_absolute());
    for (const auto& [name, value] : before)
        setenv(name.c_str(), value.c_str(), 1);
}

TEST_CASE("a write-protected file stays, though its folder could take another one")
{
    const TemporaryFolder folder;
    const Path file = folder.path / "plant.set";
    CHECK(WriteFile(file, "kept"));
    // Nobody may write the file, but others may read it and the folder is open to all. After the
    // change of user, only the file's own mode can refuse the write.
    std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::others_read);
    std::filesystem::permissions(folder.path, std::filesystem::perms::all);
    constexpr uid_t nobody = 65534;
    const uid_t user = geteuid();
    // Nothing is protected from root.
    if (user == 0)
        REQUIRE(seteuid(nobody) == 0);
    CHECK((!IsWritable(file) && errno == EACCES));
    // A helper that writes a new file and renames it over the old one would succeed in this
    // folder, as the next line shows, so the file's own mode has to be respected. The error number
    // is read at once, before another call can change it.
    CHECK((!WriteFile(file, "replaced") && errno == EACCES));
    CHECK(WriteFile(folder.path / "other.set", "new"));
    // Returns to the first user before the folder is cleaned up; without a change of user this
    // does nothing.
    REQUIRE(seteuid(user) == 0);
    CHECK(ReadFile(file) == "kept");
}

TEST_CASE("a file is replaced as a whole or stays as it was")
{
    const Path folder = std::filesystem::temp_directory_path() / ("kestrane-files-" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    const Path file = folder / "settings.xml";
    CHECK_FALSE(ReadFile(file));
    // The explicit length keeps the zero, and the line end must come back untranslated.
    CHECK(WriteFile(file, std::string_view("a\0b\r\n", 5)));
    CHECK(ReadFile(file) == std::string("a\0b\r\n", 5));
    CHECK(WriteFile(file, ""));
    // An empty file gives an empty text, whereas the missing one above gave no value.
    CHECK(ReadFile(file) == "");
    CHECK_FALSE(ReadFile(folder));
    CHECK_FALSE(WriteFile(folder / "missing" / "file", "x"));
    CHECK_FALSE(WriteFile(folder, "x"));
    // This device can be opened, but writing to it fails for lack of space, so an error after
    // opening must be reported too.
    std::filesystem::create_symlink("/dev/full", folder / "full");
    CHECK_FALSE(WriteFile(folder / "full", "x"));
    std::filesystem::remove(folder / "full");
    std::filesystem::create_symlink(file, folder / "link");
    CHECK(WriteFile(folder / "link", "through a link"));
    CHECK(ReadFile(file) == "through a link");
    std::filesystem::remove(folder / "link");

    const auto ownerOnly = std::filesystem::perms::owner_read | std::filesystem::perms::owner_write;
    std::filesystem::permissions(file, ownerOnly);
    CHECK(WriteFile(file, "a secret"));
    // A file put in the place of the old one must take over its narrow permissions, or others
    // could read the content.
    CHECK(std::filesystem::status(file).permissions() == ownerOnly);

    // The target doesn't exist yet and is relative, so it has to be resolved against the link's
    // folder, not the current one.
    std::filesystem::create_symlink("new", folder / "link");
    CHECK(WriteFile(folder / "link", "where nothing was"));
    CHECK(ReadFile(folder / "new") == "where nothing was");
    std::filesystem::remove(folder / "link");
    std::filesystem::remove(folder / "new");
    // Just settings.xml is left, so no write has left a temporary file behind.
    CHECK(std::distance(std::filesystem::directory_iterator(folder), {}) == 1);

    // Each line is split at its first equals sign, so the version keeps its second one. A line
    // without a sign is skipped, and a missing key gives an empty text.
    std::ofstream(folder / "settings.xml.version") << "ProductName=Transmitter\nFileVersion=1.2=3\nnoise\n";
    const auto version = ReadFileVersion(file);
    REQUIRE(version);
    CHECK(version->productName == "Transmitter");
    CHECK(version->fileVersion == "1.2=3");
    CHECK(version->productVersion.empty());
    std::filesystem::remove_all(folder);
}

TEST_CASE("the module of this code is the test program")
{
    CHECK(ModuleFile() == ProgramFile());
    CHECK(ModuleFolder() == Path(BINARY_DIR));
    CHECK(ToPath(R"(.\XML\DTMInfo.xml)") == Path("./XML/DTMInfo.xml"));
}

TEST_CASE("debug lines go to the sink while there is one")
{
    std::string seen;
    const auto sinkBefore = SetDebugSink([&](std::string_view text) { seen += text; });
    DebugOutput("one line\n");
    // The sink refers to a local variable, so it has to be replaced before the test ends.
    SetDebugSink(sinkBefore);
    CHECK(seen == "one line\n");
}
