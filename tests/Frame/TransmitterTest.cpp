/*
 * Pipes request lines into the transmitter program and compares the lines that come back. A
 * request is a command number and its data as hexadecimal digits, or - for none; an ordinary
 * answer holds the command, the response code, the device status and the data. Each call of Run
 * starts a new program, so what a request changes is seen only by later requests of the same call.
 * Ask builds on Run for tests that need steady readings and a status without the cold start, and
 * Data picks the last field of an answer.
 */
#include "tests/Shell.h"

#include <doctest/doctest.h>
#include <filesystem>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <fstream>
#include <sstream>
#include <string>
#include <unistd.h>
#include <vector>

TEST_SUITE_BEGIN("Frame");

namespace
{
using Lines = std::vector<std::string>;

// The lines are the answers and what went to the error stream.
Outcome Run(const std::string& options, const Lines& requests)
{
    // printf repeats its format for each argument, which puts every request on a line of its own.
    // Without requests it still sends one blank line. A request must not contain a single quote,
    // as that would end its quoting.
    return RunInShell(
        fmt::format("printf '%s\\n' '{}' | '{}/transmitter' {} 2>&1", fmt::join(requests, "' '"), BINARY_DIR, options));
}

// The first request only takes the "cold start" from the status that the others show.
Lines Ask(const Lines& requests, const std::string& options = {})
{
    Lines all{"0 -"};
    all.insert(all.end(), requests.begin(), requests.end());
    Lines answers = Run("--steady " + options, all).Lines();
    // Callers use fixed indices into the answers, so a missing line or an extra message has to
    // stop the test here.
    REQUIRE(answers.size() == all.size());
    answers.erase(answers.begin());
    return answers;
}

std::string Data(const std::string& answer)
{
    // Without a space rfind gives npos, and npos + 1 is 0, so the whole text is returned.
    return answer.substr(answer.rfind(' ') + 1);
}
}

TEST_CASE("a transmitter identifies itself by model, type and revision")
{
    CHECK(Run("", {"0 -"}).Lines() == Lines{"0 0 32 FE6DEB0507010C10011234560605000000006D006D01"});
    CHECK(Ask({"0 -"}, "--model 3719")[0].starts_with("0 0 0 FE6DEA050701"));
    // 9753 is 2619 in hexadecimal, and revision 4 is the 04 at the end.
    CHECK(Ask({"0 -"}, "--device-type 9753 --revision 4")[0].starts_with("0 0 0 FE2619050704"));
}

TEST_CASE("every reading command answers with all its bytes")
{
    struct Row
    {
        std::string request;
        std::size_t bytes;
    };
    const Row rows[] = {
        {"0 -", 22},      {"1 -", 5},    {"2 -", 8},       {"3 -", 24},       {"7 -", 2},          {"8 -", 4},
        {"12 -", 24},     {"13 -", 21},  {"14 -", 16},     {"15 -", 18},      {"16 -", 3},         {"20 -", 32},
        {"48 -", 9},      {"50 -", 4},   {"54 03", 27},    {"76 -", 1},       {"80 01", 10},       {"81 01", 23},
        {"90 -", 15},     {"91 00", 8},  {"93 00", 75},    {"95 -", 6},       {"105 02", 29},      {"115 00", 29},
        {"119 00", 17},   {"142 04", 5}, {"146 -", 16},    {"148 -", 24},     {"150 -", 9},        {"155 -", 4},
        {"157 0001", 10}, {"106 -", 0},  {"31 040100", 7}, {"31 040200", 10}, {"33 00010203", 24}, {"9 0001020304", 45},
    };
    Lines requests;
    for (const Row& row : rows)
        requests.push_back(row.request);
    // All requests go to one program in one run. Answer i belongs to row i because Ask has
    // compared the counts.
    const Lines answers = Ask(requests);
    for (std::size_t i = 0; i < answers.size(); ++i)
    {
        CAPTURE(answers[i]);
        const std::string data = Data(answers[i]);
        CHECK((data == "-" ? 0 : data.size() / 2) == rows[i].bytes);
    }
}

TEST_CASE("all commands show the same primary value, in its unit")
{
    // 23.5 degrees Celsius are 74.3 degrees Fahrenheit.
    for (const auto& [setUnit, reading] : {std::pair("53 0020", "2041BC0000"), std::pair("53 0021", "214294999A")})
    {
        // A reading is the unit and a float: 20 with 41BC0000 is 23.5, 21 with 4294999A is 74.3.
        // The offsets skip what each command puts before it, for example 8 digits in command 3.
        // Command 93 gives the value without the unit directly in front, so the first two digits
        // are dropped from the expected text.
        const Lines answers = Ask({setUnit, "1 -", "3 -", "9 00", "33 F6", "93 00"});
        CHECK(Data(answers[1]) == reading);
        CHECK(Data(answers[2]).substr(8, 10) == reading);
        CHECK(Data(answers[3]).substr(6, 10) == reading);
        CHECK(Data(answers[4]).substr(2, 10) == reading);
        CHECK(Data(answers[5]).substr(30, 8) == std::string(reading).substr(2));
    }
}

TEST_CASE("what is written is read back")
{
    struct Row
    {
        std::string write;
        std::string read;
        // Only the beginning of the data is compared, so a row can leave out what follows.
        std::string data;
    };
    // The reading command may return more than was written. Command 35 takes the unit 20, the
    // upper value 42C80000 (100) and the lower value 41200000 (10), and command 15 shows the same
    // bytes after two others.
    const Row rows[] = {
        {"6 0500", "7 -", "0500"},
        {"19 ABCDEF", "16 -", "ABCDEF"},
        {"35 2042C8000041200000", "15 -", "00002042C80000412000003F80000000FA00"},
        {"51 02010003", "50 -", "02010003"},
        {"55 0240400000", "54 02", "0201117320"},
        {"92 000203000FA000", "91 00", "00010203000FA000"},
        {"104 010100204048F5C3", "105 01", "001FF6F7F8F9F4F5FAFA010300020000FA00001DC9000100204048F5C3"},
        {"108 002101", "105 01", "001FF6F7F8F9F4F5FAFA01030021"},
        {"116 00FF010203040506070809", "115 00", "00010000000000000EA600001D4C0000007D00FF010203040506070809"},
        {"143 0140000000", "142 01", "0140000000"},
        {"151 034060000041A80000", "150 -", "034060000041A80000"},
        {"31 0480008302", "31 040100", "04010083020201"},
        {"31 0484002142480000", "31 040200", "040200010221"},
    };
    for (const Row& row : rows)
    {
        CAPTURE(row.write);
        const Lines answers = Ask({row.write, row.read});
        // The text from the first space on must be " 0 ", the response code for success.
        CHECK(answers[0].substr(answers[0].find(' '), 3) == " 0 ");
        CHECK(Data(answers[1]).starts_with(row.data));
    }
}

TEST_CASE("a data set that was read can be written back")
{
    for (const auto& [read, write] :
         {std::pair("13 -", "18 "), std::pair("12 -", "17 "), std::pair("20 -", "22 "), std::pair("50 -", "51 "),
          std::pair("146 -", "147 "), std::pair("150 -", "151 "), std::pair("155 -", "156 "), std::pair("7 -", "6 ")})
    {
        CAPTURE(write);
        // The data come from one program and are written to a new one. The status 64 is expected
        // even though nothing differs: a write marks the configuration as changed whatever its
        // values are.
        const std::string data = Data(Ask({read})[0]);
        CHECK(Ask({write + data})[0] == fmt::format("{}0 64 {}", write, data));
    }
}

TEST_CASE("a refused command says why, and changes nothing")
{
    struct Row
    {
        std::string request;
        int code;
    };
    // Command 35 has the upper value before the lower one, which explains its codes: 44610000
    // (900) in first place gives 11, C4610000 (-900) in second place gives 10. In the date the day
    // is 20 hexadecimal, which is 32.
    const Row rows[] = {
        {"4 -", 64},                                          // unknown
        {"31 0403", 64},                                      // unknown extended command
        {"31 0003", 64},                                      // not an extended command
        {"31 04", 5},                                         // too few bytes
        {"17 00", 5},                                         //
        {"31 0480", 5},                                       //
        {"6 4001", 2},                                        // polling address 64
        {"18 000000000000000000000000000000000000200178", 9}, // 32 January
        {"35 2044610000C1200000", 11},                        // 900 degrees
        {"35 2041200000C4610000", 10},                        // -900 degrees
        {"35 204120000041100000", 29},                        // 1 degree between the range values
        {"35 207FC0000000000000", 11},                        // not a number
        {"35 2542C8000000000000", 18},                        // ohms from a thermometer
        {"40 41C80000", 3},                                   // 25 mA
        {"40 40000000", 4},                                   // 2 mA
        {"45 40800000", 9},                                   // trim without a fixed current
        {"52 03", 2},                                         // the average has no zero of its own
        {"53 0520", 11},                                      // device variable 5
        {"53 0025", 12},                                      // ohms
        {"54 05", 2},                                         //
        {"55 0042C80000", 3},                                 // 100 s damping
        {"59 04", 4},                                         //
        {"80 03", 19},                                        // the average has no trim
        {"80 09", 17},                                        //
        {"82 0001204479C000", 3},                             // reference of 999 degrees
        {"82 00012043480000", 11},                            // reference of 200 degrees at 23.5
        {"152 015858585858585858"
         "0000000000000000",
         1},                   // wrong password
        {"31 0480000502", 9},  // unknown probe type
        {"31 0480000C05", 10}, // five wires
    };
    for (const Row& row : rows)
    {
        CAPTURE(row.request);
        const std::string& request = row.request;
        const std::string command = request.substr(0, request.find(' '));
        // A refused command 31 still repeats its extended number, but only if both bytes of it
        // were sent: "31 0403" has 7 characters and gives 0403, while "31 04" has 5 and gives -.
        const std::string extended = command == "31" && request.size() >= 7 ? request.substr(3, 4) : "-";
        // The two requests that follow must be answered just as by a new program. As command 0's
        // answer is compared with its status, a refusal must not set the mark for a changed
        // configuration either.
        const Lines answers = Ask({request, "0 -", "15 -"});
        CHECK(answers[0] == fmt::format("{} {} 0 {}", command, row.code, extended));
        CHECK(answers[1] == Ask({"0 -"})[0]);
        CHECK(answers[2] == Ask({"15 -"})[0]);
    }
}

TEST_CASE("a thermocouple model takes only the cold junctions that it has")
{
    // The same setting is taken by the default model and refused with code 9 by the other, whose
    // answer then carries only the extended number.
    CHECK(Ask({"31 04830001"})[0] == "31 0 64 04830001");
    CHECK(Ask({"31 04830001"}, "--model 3719")[0] == "31 9 0 0483");
}

TEST_CASE("a changed configuration shows until the master acknowledges the counter")
{
    // Two writes bring the counter to 2. Acknowledging 1 is therefore refused with code 9 and the
    // status stays 64; acknowledging 2 is accepted and clears it.
    const Lines answers = Ask({"19 000001", "19 000002", "38 0001", "1 -", "38 0002", "1 -"});
    CHECK(answers[1] == "19 0 64 000002");
    CHECK(answers[2] == "38 9 64 -");
    CHECK(answers[4] == "38 0 0 0002");
    CHECK(answers[5].starts_with("1 0 0 "));
}

TEST_CASE("write protection needs the password and refuses every write")
{
    const std::string secret = "5345435245542020", other = "4F54484552202020", blank = "0000000000000000";
    // After command 152 comes a mode and two passwords. Mode 02 stores the second one; 00 switches
    // the protection on and 01 switches it off, both with the password in first place. The wrong
    // password in between leaves the device writable, which the successful write of 000001 shows.
    const Lines answers =
        Ask({"152 02" + blank + secret, "152 00" + other + blank, "19 000001", "152 00" + secret + blank, "19 000002",
             "31 0480000C02", "15 -", "16 -", "152 01" + secret + blank, "19 000003"});
    CHECK(answers[1] == "152 1 0 -");
    CHECK(answers[2] == "19 0 64 000001");
    CHECK(answers[4] == "19 7 64 -");
    CHECK(answers[5] == "31 7 64 0480");
    // Digits 30 and 31 of command 15 show the protection, 01 while it is on. Reading still works
    // then, and the number is the one from before the refused write.
    CHECK(Data(answers[6]).substr(30, 2) == "01");
    CHECK(Data(answers[7]) == "000001");
    CHECK(answers[9] == "19 0 64 000003");
}

TEST_CASE("a simulated variable shows its value, and more status until that was read")
{
    // 42480000 is 50.0, which command 1 shows instead of 23.5 until command 42 resets the device.
    // 16 in the status announces more status, and reading that with command 48 takes it away.
    // After the reset the status is 48, which is 32 + 16, and the cold start is gone with the next
    // answer.
    const Lines answers = Ask({"79 00012042480000C0", "1 -", "48 -", "1 -", "42 -", "1 -", "1 -"});
    CHECK(answers[0] == "79 0 16 00012042480000C0");
    CHECK(answers[1] == "1 0 16 2042480000");
    CHECK(answers[2] == "48 0 0 000000000000000001");
    CHECK(answers[3] == "1 0 0 2042480000");
    CHECK(answers[5] == "1 0 48 2041BC0000"); // cold start, and the status has changed again
    CHECK(answers[6] == "1 0 16 2041BC0000");
    CHECK(Ask({"48 -"}, "--status 05")[0] == "48 0 0 050000000000000000");
}

TEST_CASE("the loop current follows the range, or stands where it was fixed")
{
    // Command 40 holds the current at 41400000, which is 12 mA, and with the value 0 lets it
    // follow the range again. While it is held the status is 72, that is 64 for the changed range
    // and 8 for the fixed current.
    const Lines answers = Ask({"35 20423C000000000000", "2 -", "40 41400000", "2 -", "40 00000000", "2 -"});
    CHECK(answers[1] == "2 0 64 4140000042480000"); // 23.5 of 47 degrees: 12 mA, 50 %
    CHECK(Ask({"40 41A00000", "46 41A00000", "2 -"})[2].starts_with("2 0 72 41A00000"));
    CHECK(answers[3].starts_with("2 0 72 41400000"));
    CHECK(answers[5] == answers[1]);
}

TEST_CASE("a sensor trim brings the reading to the reference")
{
    // 41C80000 is 25.0. The trim moves the reading from 23.5 to it, command 80 reports the
    // reference, and command 83 takes the trim back, so 23.5 returns.
    const Lines answers = Ask({"82 00012041C80000", "1 -", "80 00", "83 00", "1 -"});
    CHECK(Data(answers[1]) == "2041C80000");
    CHECK(Data(answers[2]).substr(4, 8) == "41C80000");
    CHECK(Data(answers[4]) == "2041BC0000");
}

TEST_CASE("a command that takes long puts its master off until it is done")
{
    // The first request starts the work and gets 33. Another command meanwhile gets 36, the same
    // one again gets 34, and once the work is done the repeated request fetches the result with
    // code 0. Asking once more starts it anew, so 33 comes again.
    const Lines answers = Ask({"83 00", "83 01", "83 00", "1 -", "83 00", "83 00"}, "--delayed 2");
    CHECK(answers[0] == "83 33 0 -");
    CHECK(answers[1] == "83 36 0 -"); // not what was begun
    CHECK(answers[2] == "83 34 0 -");
    CHECK(answers[4] == "83 0 64 00");
    CHECK(answers[5] == "83 33 64 -");
}

TEST_CASE("a transmitter that restarts is away")
{
    // Three requests give one line: the restart is confirmed, and what is sent while the device is
    // away gets no answer at all, not even an error.
    CHECK(Run("--restart 3600", {"42 -", "0 -", "1 -"}).Lines() == Lines{"42 0 32 -"});
}

TEST_CASE("an event is reported until it is acknowledged")
{
    // Device status bit 0x40, the changed configuration, is watched.
    const Lines answers =
        Ask({"38 -", "116 0040000000000000000000", "118 0001", "38 -", "19 000001", "115 00", "119 00"});
    CHECK(Data(answers[5]).substr(4, 2) == "21");
    const std::string report = Data(answers[6]);
    CHECK(report.substr(14, 2) == "40");
    // The report from the first run is sent back in a second one. This works because both runs
    // begin with the same commands and so produce the same event.
    const Lines again =
        Ask({"38 -", "116 0040000000000000000000", "118 0001", "38 -", "19 000001", "119 " + report, "115 00"});
    CHECK(again[5] == "119 0 64 " + report + "00");
    // The two digits were 21 while the event was waiting and are 01 once the report has been
    // returned.
    CHECK(Data(again[6]).substr(4, 2) == "01");
}

TEST_CASE("process values move")
{
    const Lines answers = Run("", {"93 00"}).Lines();
    // Samples start at digit 30 and take ten digits each, the first eight of them the value.
    // Without --steady two neighbours must differ.
    const std::string samples = Data(answers[0]).substr(30);
    CHECK(samples.substr(0, 8) != samples.substr(10, 8));
}

TEST_CASE("faults of device and line are played on request")
{
    // With --busy 2 the third request still gets code 32, and the fourth is answered normally.
    CHECK(Run("--busy 2 --steady", {"0 -", "1 -", "1 -", "7 -"}).Lines().back() == "7 0 0 0001");
    CHECK(Run("--busy 2 --steady", {"0 -", "1 -", "1 -"}).Lines().back() == "1 32 0 -");
    // Ask sends a request of its own first, so the second answer, which is damaged, belongs to the
    // first 7.
    CHECK(Ask({"7 -", "7 -"}, "--noisy 2") == Lines{"7 comm 136", "7 0 0 0001"});
    // An extended command is named by its number in decimal: 1025 is 0401 in hexadecimal.
    CHECK(Ask({"7 -", "31 040100"}, "--refuse 7:16 --refuse 1025:6") == Lines{"7 16 0 -", "31 6 0 0401"});
    CHECK(Run("--silent", {"0 -"}).Lines().empty());
    CHECK(Run("--steady", {"11 000000000000"}).Lines().empty()); // the tag of another device
}

TEST_CASE("a malformed line gets a message, and the next command its answer")
{
    for (const std::string& line :
         Lines{"", "x", "3", "256 -", "-1 -", "3 0", "3 0g", "3 -  ", "3 0 0", "99999999999 -"})
    {
        CAPTURE(line);
        const Outcome outcome = Run("--steady", {line, "7 -"});
        const Lines answers = outcome.Lines();
        // One line for the message and one for the answer; the checks below rely on both being
        // there.
        REQUIRE(answers.size() == 2);
        CHECK(answers[0].starts_with(fmt::format("transmitter: '{}': ", line)));
        // The status 32 shows that the malformed line has not used up the cold start, which goes
        // out with the first real answer.
        CHECK(answers[1] == "7 0 32 0001");
        CHECK(outcome.exitCode == 0);
    }
}

TEST_CASE("whatever the data are, every command gets an answer")
{
    Lines requests;
    for (const char* const byte : {"00", "01", "20", "FF"})
    {
        std::string data;
        // Two digits are added at a time, so each request carries 80 digits, or 40 bytes.
        while (data.size() < 80)
            data += byte;
        for (int command = 0; command < 256; ++command)
            if (command != 11 && command != 21) // these ask for a device by its name
                requests.push_back(fmt::format("{} {}", command, data));
        for (const char* const extended : {"0401", "0402", "0480", "0483", "0484"})
            requests.push_back(fmt::format("31 {}{}", extended, data));
    }
    const Outcome outcome = Run("", requests);
    // Four fill bytes with 254 plain and 5 extended commands each make 1036 lines. An extra
    // message would break the count just as a missing answer would.
    CHECK(outcome.Lines().size() == requests.size());
    CHECK(outcome.exitCode == 0);
}

TEST_CASE("what was received can be logged")
{
    const std::string file = std::filesystem::temp_directory_path() / fmt::format("transmitter{}.log", getpid());
    // The shell returns after the transmitter has ended, so the log is complete when it is read.
    // The malformed line is expected in it too.
    Run("--log " + Quote(file), {"0 -", "rubbish", "54 01"});
    std::stringstream log;
    log << std::ifstream(file).rdbuf();
    std::filesystem::remove(file);
    CHECK(log.str() == "0 -\nrubbish\n54 01\n");
}

TEST_CASE("a wrong option is named, and a failure")
{
    // The values sit just outside what is allowed: 65536 is one more than two bytes can hold, and
    // --noisy counts from 1. The options reach the shell unquoted, so '' becomes an argument
    // without characters.
    for (const std::string& options : Lines{"--what", "--model 1", "--busy", "--busy x", "--noisy 0", "--refuse 3",
                                            "--refuse :", "--refuse ''", "--status 0g", "--device-type 65536"})
    {
        CAPTURE(options);
        const Outcome outcome = Run(options, {"0 -"});
        CHECK(outcome.exitCode == 2);
        CHECK(outcome.Shows("; --help lists all options"));
    }
    CHECK(Run("--help", {}).exitCode == 0);
    // The option is well formed but the file can't be created, so this is a failure while running,
    // code 1, and not a wrong option, code 2.
    CHECK(Run("--log /nowhere/log", {}).exitCode == 1);
}
