/*
 * Runs CRingLogger on files in a temporary folder and reads them back to see which records
 * survived. A logger is configured from an XML text that names the file and may set size, file
 * count, level and truncation; once a file is full, records go on to the next one, with _1, _2 and
 * so on added to the name. The tests cover that round, several loggers on one set of files, a
 * removed file, a changed file time, the level filter, failed configuration and a write that finds
 * no room.
 */
#include "Infrastructure/Logger.h"
#include "tests/TemporaryFolder.h"

#include <csignal>
#include <doctest/doctest.h>
#include <fmt/format.h>
#include <sys/resource.h>

TEST_SUITE_BEGIN("Framework");

namespace
{
struct LogFolder : TemporaryFolder
{
    // A missing file reads as "-", which sets it apart from an empty one.
    std::string Read(std::string_view name) const { return System::ReadFile(path / name).value_or("-"); }
    std::string Settings(std::string_view more, std::string_view file = "dtm.log") const
    {
        return fmt::format("<Configuration outFile='{}' {}/>", (path / file).string(), more);
    }
};

bool Has(const std::string& text, std::string_view part)
{
    return text.find(part) != std::string::npos;
}
}

TEST_CASE("the log goes round its files and empties the one it returns to")
{
    // With 600 bytes a file and records of 700, "first" goes into dtm.log, "second" and "third"
    // into the next two, and "fourth" returns to dtm.log, which is emptied before.
    const LogFolder folder;
    CRingLogger logger;
    CHECK_FALSE(logger.Write("unconfigured"));
    REQUIRE(logger.Configure(folder.Settings("maxSizeInBytes='600' numberOfMaxLogFiles='3'")));
    // Each line alone is more than a file takes.
    for (const char* name : {"first", "second", "third", "fourth"})
        CHECK(logger.Write(fmt::format("{:-<700}", name)));
    CHECK(Has(folder.Read("dtm_1.log"), "second"));
    CHECK(Has(folder.Read("dtm_2.log"), "third"));
    CHECK(Has(folder.Read("dtm.log"), "fourth"));
    CHECK_FALSE(Has(folder.Read("dtm.log"), "first"));
    // Three files include dtm.log itself, so the numbers end at 2.
    CHECK(folder.Read("dtm_3.log") == "-");
}

TEST_CASE("a new run goes on in the first file that has room")
{
    const LogFolder folder;
    // Exactly the 200 bytes allowed, so this file counts as full and the new run has to go on in
    // dtm_1.log, behind its old content.
    System::WriteFile(folder.path / "dtm.log", std::string(200, 'x'));
    System::WriteFile(folder.path / "dtm_1.log", "old\n");
    {
        CRingLogger logger;
        REQUIRE(logger.Configure(folder.Settings("maxSizeInBytes='200' numberOfMaxLogFiles='2'")));
    }
    CHECK(folder.Read("dtm.log") == std::string(200, 'x'));
    CHECK(folder.Read("dtm_1.log").starts_with("old\n["));

    CRingLogger logger;
    REQUIRE(logger.Configure(folder.Settings("truncate='1'")));
    // Truncation removed the 200 x, so the file now begins with the bracket of a new record.
    CHECK(folder.Read("dtm.log").starts_with("["));
}

TEST_CASE("two programs with one log file keep each other's records")
{
    const LogFolder folder;
    CRingLogger first;
    CRingLogger second;
    REQUIRE(first.Configure(folder.Settings("truncate='1'")));
    REQUIRE(second.Configure(folder.Settings("")));
    // The second logger writes between two writes of the first, which must not write over that
    // record from a position it remembers.
    CHECK(second.Write("from the second"));
    CHECK(first.Write("from the first"));
    CHECK(Has(folder.Read("dtm.log"), "from the second"));
    CHECK(Has(folder.Read("dtm.log"), "from the first"));
}

TEST_CASE("programs of different pace lose no record that is newer than the oldest file")
{
    // With a pace of 8, for example, the quiet logger writes every eighth record and the busy one
    // the rest. In between, the busy one may have moved to another file without the quiet one
    // being told.
    for (int pace = 2; pace <= 40; pace += 6)
    {
        CAPTURE(pace);
        const LogFolder folder;
        const std::string settings = folder.Settings("maxSizeInBytes='900' numberOfMaxLogFiles='3'");
        CRingLogger busy;
        CRingLogger quiet;
        REQUIRE(busy.Configure(settings));
        REQUIRE(quiet.Configure(settings));
        for (int record = 1; record <= 120; ++record)
        {
            CAPTURE(record);
            // Padding to 40 characters between angle brackets keeps numbers apart: 12 can't be
            // found inside 112.
            CHECK((record % pace == 0 ? quiet : busy).Write(fmt::format("<{:->40}>", record)));
            const std::string kept = folder.Read("dtm.log") + folder.Read("dtm_1.log") + folder.Read("dtm_2.log");
            const auto isKept = [&](int number) { return Has(kept, fmt::format("<{:->40}>", number)); };
            int oldest = record;
            // Goes back from the newest record to the first gap. As nothing older than that may be
            // found either, the kept records form one unbroken run. At record 5 it must hold all
            // five, from record 16 on at least sixteen.
            while (oldest > 1 && isKept(oldest - 1))
                --oldest;
            CHECK(isKept(record));
            // Two of the three files are full.
            CHECK(record - oldest >= std::min(record - 1, 15));
            for (int older = 1; older < oldest; ++older)
                CHECK_FALSE(isKept(older));
        }
    }
}

TEST_CASE("the log goes on when its file was removed, or the clock set back")
{
    const LogFolder folder;
    CRingLogger logger;
    REQUIRE(logger.Configure(folder.Settings("maxSizeInBytes='600' numberOfMaxLogFiles='3'")));
    std::filesystem::remove(folder.path / "dtm.log");
    for (const char* name : {"first", "second"})
        CHECK(logger.Write(fmt::format("{:-<700}", name)));
    // Moves both files an hour ahead, so they look newer than what is written next.
    // last_write_time throws for a missing file, so dtm.log must have been made anew by now.
    for (const char* name : {"dtm.log", "dtm_1.log"})
        std::filesystem::last_write_time(folder.path / name,
                                         std::filesystem::last_write_time(folder.path / name) + std::chrono::hours(1));
    for (const char* name : {"third", "fourth", "fifth"})
        CHECK(logger.Write(fmt::format("{:-<700}", name)));
    // The round goes on with the third file and then returns to the first, whatever the file times
    // say.
    CHECK(Has(folder.Read("dtm_2.log"), "third"));
    CHECK(Has(folder.Read("dtm.log"), "fourth"));
    CHECK(Has(folder.Read("dtm_1.log"), "fifth"));
}

TEST_CASE("a record passes up to the configured level")
{
    struct Row
    {
        std::string attribute;
        int highest;
    };
    // Without a level the limit is 2. A number out of range and a name in lower case both leave
    // only level 1.
    for (const Row& row : {Row{"", 2}, Row{"logLevel='LOG_LEVEL_TRACE'", 4}, Row{"logLevel='3'", 3},
                           Row{"logLevel='7'", 1}, Row{"logLevel='log_level_trace'", 1}})
    {
        CAPTURE(row.attribute);
        const LogFolder folder;
        CRingLogger logger;
        REQUIRE(logger.Configure(folder.Settings(row.attribute)));
        for (int level = 1; level <= 5; ++level)
            CHECK(logger.Log(static_cast<LogLevel>(level), "TAG", "source", "message") == (level <= row.highest));
        CHECK(Has(folder.Read("dtm.log"), "] Level: 1, TAG\nsource\nmessage\n\n"));
    }
}

TEST_CASE("a failed configuration can be tried again, a successful one stays")
{
    const LogFolder folder;
    CRingLogger logger;
    // Fails because the text isn't XML, the next one because its folder doesn't exist.
    CHECK_FALSE(logger.Configure("no settings"));
    CHECK_FALSE(logger.Configure(folder.Settings("", "missing/dtm.log")));
    CHECK(logger.Configure(folder.Settings("", "trace")));
    CHECK(logger.Configure(folder.Settings("", "other")));
    // The second success changes nothing: the log stays in "trace", and "other" is never created.
    CHECK(folder.Read("other") == "-");
    CHECK(Has(folder.Read("trace"), "OS Name: "));
}

TEST_CASE("the log goes on when a full disk has room again")
{
    const LogFolder folder;
    CRingLogger logger;
    REQUIRE(logger.Configure(folder.Settings("")));
    // By default this signal ends the process when a write goes past the limit; ignored, the write
    // just fails.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit unlimited{};
    REQUIRE(getrlimit(RLIMIT_FSIZE, &unlimited) == 0);
    // The soft limit is the present file size, so the file can't grow by a byte. The hard limit
    // stays, as an ordinary process couldn't raise it again.
    const rlimit full{std::filesystem::file_size(folder.path / "dtm.log"), unlimited.rlim_max};
    REQUIRE(setrlimit(RLIMIT_FSIZE, &full) == 0);
    logger.Write("no room");
    // The limit holds for the whole process, so it is lifted before anything else is written or
    // checked.
    REQUIRE(setrlimit(RLIMIT_FSIZE, &unlimited) == 0);
    logger.Write("room again");
    CHECK(Has(folder.Read("dtm.log"), "room again"));
}
