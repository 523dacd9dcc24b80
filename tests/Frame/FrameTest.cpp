/*
 * Runs the frame program in a shell, with the simulated transmitter or a substitute for it, and
 * checks its exit code, its output and the files it leaves. Most runs merge the error stream into
 * the output, so messages and results are compared in the order in which they appear. Data sets,
 * logs and pages go to files named by the process number or into a temporary folder. One case
 * leaves the program out and drives CLostDisplay directly in a forked child.
 */
#include "Frame/LostDisplay.h"
#include "Platform/System/Files.h"
#include "Platform/System/Thread.h"
#include "tests/Shell.h"
#include "tests/TemporaryFolder.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <filesystem>
#include <future>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

TEST_SUITE_BEGIN("Frame");

namespace
{
// The output has the messages too.
Outcome Run(const std::string& options)
{
    // The options go into the shell line unquoted, so a caller can add redirections or further
    // commands but must quote values itself. The final redirection applies only to the last
    // command of the line.
    return RunInShell("'" BINARY_DIR "/frame' " + options + " 2>&1");
}
}

TEST_CASE("the frame changes a device, stores its data set and writes that to another device")
{
    // The process number keeps test processes that run at the same time from sharing the file.
    const std::string file = std::filesystem::temp_directory_path() / ("data-set-" + std::to_string(getpid()));
    // The damping is entered with a decimal comma and its unit, and comes back as "2.50 s".
    const Outcome changed = Run("--set 'dv0DampingValue=2,5 s' --set 'device_status_mask=Device malfunction' "
                                "--set 'dv0ProbeType=Thermocouple type 137' --save " +
                                Quote(file));
    CHECK(changed.exitCode == 0);
    CHECK(changed.Shows("2.50 s\n"));
    CHECK(changed.Shows("Thermocouple type 137"));
    CHECK(changed.Shows("Device malfunction"));
    CHECK(changed.Shows("dv1ProbeType: changes from RTD type 12 to None with it\n"));
    CHECK_FALSE(changed.Shows("##"));
    for (const char* const name :
         {"deviceSerialNumber ", "device_id ", "transmitter_revision ", "software_revision ", "dv0Value "})
        CHECK(changed.Shows(name));

    // /bin/false ends at once and answers nothing, so exit code 0 shows that listing a loaded data
    // set needs no device.
    const Outcome stored = Run("--load " + Quote(file) + " --transmitter /bin/false");
    CHECK(stored.exitCode == 0);
    CHECK(changed.output.ends_with("\n" + stored.output));
    // What the change brings with it, what is measured, and no word more.
    const std::string before = changed.output.substr(0, changed.output.size() - stored.output.size());
    // The listing of the stored data is cut off the end, so only the lines before it are counted.
    // One extra message would make eight.
    CHECK(std::ranges::count(before, '\n') == 7);
    // What is only loaded is stored again as it was.
    CHECK(Run("--load " + Quote(file) + " --save " + Quote(file)).output == stored.output);
    CHECK(Run("--load " + Quote(file)).output == stored.output);
    const Outcome other = Run("--load " + Quote(file) + " --set tag=TT-200");
    CHECK(other.exitCode == 0);
    CHECK(other.Shows("TT-200"));
    CHECK(other.Shows("Thermocouple type 137"));
    // The shell has opened the file, and what it gets is not replaced.
    const std::string output = file + ".txt";
    // Page and listing share one file here: the page has to come first, and the listing must be
    // the last thing in it. Messages land there too, because Run adds its redirection of the error
    // stream behind this one.
    Run("--load " + Quote(file) + " --print /dev/stdout > " + Quote(output));
    const std::string printed = System::ReadFile(output).value_or("");
    CHECK(printed.find("</html>") != std::string::npos);
    CHECK(printed.ends_with(stored.output));
    std::filesystem::remove(output);
    CHECK(Run("--model 3719 --load " + Quote(file)).Shows("belongs to a KV90; add --model 4927"));
    std::filesystem::remove(file);
}

TEST_CASE("the frame names what went wrong, and fails")
{
    struct Row
    {
        std::string options;
        std::string message;
        // 1 is for a request that was understood but failed, 0 for rows that succeed with a
        // message worth checking, and 2 for options that are unknown or don't fit together.
        int exitCode = 1;
    };
    // Expected numbers follow from the units: 150 °C + 273.15 is 423.150 K, and (212 - 32) * 5 / 9
    // is 100.000 °C. The sed commands pass requests on to the transmitter until a line begins with
    // the given number, then quit without passing that line, which cuts the connection at a known
    // point. With the output sent to /dev/full no text can reach the test, so that row rests on
    // its exit code.
    const Row rows[] = {
        {"--set dv0DampingValue=abc --set nothing=1", "(This is not a number.)\nnothing=1: there is no such parameter"},
        {"--set dv0CjcType=none", "dv0CjcType=none: choose from: Measured (type 1);"},
        {"--set lowerRange_value=280 --set dv0Units=K",
         "upperRange_value: changes from 150.000 °C to 423.150 K with it\n", 0},
        {"--set 'dv1ProbeType=Thermocouple type 137' --set 'dv0ProbeType=Thermocouple type 137' "
         "--set 'upperRange_value=212 °F'",
         " 100.000 °C\n", 0},
        {"--set date=2024-02-30", "date=2024-02-30: This is not a valid date."},
        {"--set final_assembly_number=12,345", "final_assembly_number=12,345: Input is not a valid whole number"},
        {"--set \"tag=$(printf 'A\\nB')\"", "The text contains characters that nobody sees"},
        {"--open online --save /dev/null", "--save alone reads the device", 2},
        {"--set dv0Units=Ω", "dv0Units=Ω: choose from: °C; °F; °R; K\n"},
        {"--set 'dv0ProbeType=Resistance (Ω)' --set upperRange_value=400",
         "Enter them anew: dif_measure_max_value (Ω), lowerRange_value (Ω)\n"},
        // The unit is possible after the sensor alone, and the numbers are meant in it.
        {"--set 'dv0ProbeType=Resistance (Ω)' --set dv0Units=kΩ --set upperRange_value=0.4 --set lowerRange_value=0 "
         "--set dif_measure_max_value=1",
         " 0.400 kΩ\n", 0},
        {"--set 'dv1ProbeType=RTD type 12' --set 'dv0ProbeType=Thermocouple type 137'",
         "The parameter could not be set: dv1ProbeType ("},
        {"--open online --picture /dev/null -- --refuse 0:16", "There is no picture, since not all could be read."},
        {"--set tag=A -- --refuse 147:7", "The device keeps what was written before that."},
        {"> /dev/full", ""},
        {"--set lowerRange_value=-1000", "Lower range value: -1000.000 °C\nUpper range value: 150.000 °C\n"
                                         "\"Lower range value\" could not be written to the device."},
        {"--model 3719 --transmitter '" BINARY_DIR "/transmitter'", "The connected device is a KV90, not a 3719HART."},
        {"-- --refuse 15:16", "code 16"},
        {"-- --noisy 3", "could not be read from the device. A message was damaged on the line"},
        {"-- --refuse 13:7", "The device is write-protected (command 13, transaction 0, code 7).\nTag\n"},
        {"--transmitter sh -- -c \"sed -u /^13/Q | '" BINARY_DIR "/transmitter'\"",
         "\"Tag\" could not be read from the device. There is no connection\n"},
        // The serial number is read after all else.
        {"--set tag=A --transmitter sh -- -c \"sed -u /^148/Q | '" BINARY_DIR "/transmitter'\"",
         "What was set has been written to the device.\n"},
        {"-- --busy 300", "stays busy"},
        {"--transmitter /bin/false", "There is no connection to the device."},
        {"--load /proc/version", "/proc/version: no complete stored data set\n"},
        {"--load /nowhere", "cannot read /nowhere"},
        {"--print /nowhere/page", "cannot write /nowhere/page: No such file or directory"},
        {"--method nothing", "there is no method \"nothing\""},
        {"--method loopTest --set tag=A", "--method does not go with --set", 2},
        {"--picture x.png", "--picture needs --open online or --open offline", 2},
        {"--save x --save y", "--save is given twice", 2},
        {"--save x --print ./x", "two results can't go to the same file: ./x", 2},
        {"--load x --print ./x", "can't replace the loaded data set: ./x", 2},
        {"--load x --open offline --picture ./x", "can't replace the loaded data set: ./x", 2},
        {"--bogus", "unknown option \"--bogus\"\n--help lists all options.\n", 2},
    };
    // Side by side: each of them starts programs and waits for them.
    std::vector<std::future<Outcome>> outcomes;
    // The tasks keep references to the rows. That holds because a future from std::async waits in
    // its destructor, and outcomes, declared after rows, is destroyed before it.
    for (const Row& row : rows)
        outcomes.push_back(std::async(std::launch::async, [&row] { return Run(row.options); }));
    for (std::size_t index = 0; index < outcomes.size(); ++index)
    {
        const Row& row = rows[index];
        CAPTURE(row.options);
        // Results are fetched in row order, whichever run ends first, so a failure is reported
        // with its own options. get waits for the run and may be called only once for each future.
        const Outcome outcome = outcomes[index].get();
        CHECK(outcome.exitCode == row.exitCode);
        CHECK_MESSAGE(outcome.Shows(row.message), outcome.output);
    }
}

TEST_CASE("a device method runs in the terminal")
{
    const auto run = [](const std::string& method, const std::string& answers) {
        // The shell's printf turns each \n of the answers into the Enter key. The answers stand
        // between single quotes and serve as a format, so they must contain neither a single quote
        // nor a stray percent sign. The method text is unquoted and may bring further options.
        return RunInShell("printf '" + answers + "' | '" BINARY_DIR "/frame' --method " + method + " 2>&1");
    };
    // The text abc is refused with a message and the question stays open, so 90 is the next
    // attempt at it.
    const Outcome range = run("setup_range_values", "\\n10,5\\nabc\\n90\\n");
    CHECK(range.exitCode == 0);
    CHECK(range.Shows("[150.000 °C, c: cancel]"));
    CHECK(range.Shows("This is not a number."));

    // The two runs differ only in the device refusing command 151, so the exit code must come from
    // that refusal.
    CHECK(run("broken_namur_up", "\\n\\n\\n").exitCode == 0);
    CHECK(run("broken_namur_up -- --refuse 151:7", "\\n\\n\\n").exitCode == 1);

    const Outcome failed = run("broken_namur_up --transmitter /bin/false", "\\n\\n\\n");
    const std::string reason = "has ended because of an error.";
    CHECK(failed.Shows(reason));
    // The first and the last place are the same only if the reason is shown once.
    CHECK(failed.output.find(reason) == failed.output.rfind(reason));

    // Only Enter goes on, and a value that the device refuses can be mended.
    CHECK(run("device_master_reset", "no\\n C \\n").exitCode == 1);
    const Outcome mended = run("transmitter_loop_test", "\\n\\n2\\n250\\n\\n0\\n\\n3\\n Cancel\\n");
    CHECK_MESSAGE(mended.exitCode == 0, mended.output);

    // What follows a cancel is shown too, and answered.
    const Outcome loop = run("transmitter_loop_test", "\\n\\nnothing\\n20 mA\\nc\\n\\n");
    // This run is cancelled at the second question about the current, so it counts as failed
    // although the messages after the cancel were answered.
    CHECK(loop.exitCode == 1);
    CHECK(loop.Shows("Choose one of the list."));
    CHECK(loop.Shows("The loop current is held at 20.000 mA."));
    CHECK(loop.Shows("The loop may be returned to automatic control."));
}

TEST_CASE("however often the user asks to end, the loop current is released first")
{
    // Opening the fifo for reading and writing doesn't block, and descriptor 3 keeps it open, so
    // the frame waits for input instead of seeing its end. The loop waits until the log shows
    // command 40 with 41A00000, the float 20.0, which means that the current is fixed at 20 mA;
    // kill -0 ends the wait if the frame has died early. Only then do three requests to end
    // follow, 0.1 s apart.
    const TemporaryFolder folder;
    // The terminal stays open after the answers.
    const Outcome outcome =
        RunInShell("cd " + Quote(folder.path) +
                   " && mkfifo terminal && exec 3<>terminal && printf '\\n\\n1\\n' >&3; '" BINARY_DIR
                   "/frame' --method transmitter_loop_test -- --slow --log log <&3 2>&1 & "
                   "while kill -0 $! && ! grep -qs '^40 41A00000' log; do sleep 0.01; done; "
                   "for i in 1 2 3; do kill $!; sleep 0.1; done; wait $!");
    CHECK(outcome.exitCode == 1);
    CHECK(outcome.Shows("The transmitter is being returned to normal first. Please wait."));
    CHECK(outcome.output.ends_with("The loop may be returned to automatic control.\n"));
    // Command 40 with the value 0 gives the current back to automatic control. It must be the last
    // command that the device received.
    CHECK(System::ReadFile(folder.path / "log").value_or("").ends_with("40 00000000\n"));
}

TEST_CASE("the frame prints, shows and stores what it is asked for")
{
    const TemporaryFolder folder;
    struct Row
    {
        std::string options; // these write a file
        std::string begin;   // of the file
    };
    // The data set's first bytes contain zeros, so the string needs its length of 4; without it
    // the text would stop after the first byte. A PNG file begins with the byte 89 hex and the
    // letters PNG.
    const Row rows[] = {
        {"--print", "<!DOCTYPE html>"},
        {"--save", std::string("\x48\0\0\0", 4)},
        {"--open online --picture", "\x89PNG"},
        {"--model 3719 --open offline --picture", "\x89PNG"},
        {"--open offline --picture /dev/null --save", std::string("\x48\0\0\0", 4)},
    };
    for (const Row& row : rows)
    {
        CAPTURE(row.options);
        const System::Path file = folder.path / "file";
        const Outcome outcome = Run(row.options + " " + Quote(file));
        CHECK_MESSAGE(outcome.exitCode == 0, outcome.output);
        CHECK(System::ReadFile(file).value_or("").starts_with(row.begin));
        // The name is used for each row, so a file left behind could pass for the result of the
        // next one.
        std::filesystem::remove(file);
    }
    // The DTM has a text for all that the simulated device has.
    const Outcome page = Run("--print /dev/stdout");
    CHECK(page.Shows("supported trim points"));
    CHECK_FALSE(page.Shows("Unknown value"));
    CHECK(Run("--method").Shows("transmitter_loop_test "));
    CHECK(Run("--help").output.starts_with("usage: run"));
    // What follows the lone -- goes to the transmitter program, so here its help comes out and not
    // the frame's.
    CHECK(Run("-- --help").output.starts_with("usage: transmitter"));
}

TEST_CASE("a request to end closes the message that is open, and ends the frame")
{
    // Nobody answers the message that the failed connection brings up. After 5 seconds timeout
    // sends the request to end, and --preserve-status hands on the frame's own exit code. If the
    // frame hangs it is killed 60 seconds later, so the test fails instead of waiting forever. The
    // offscreen platform lets Qt run without a display.
    const Outcome outcome = RunInShell("QT_QPA_PLATFORM=offscreen timeout --kill-after 60 --preserve-status 5 "
                                       "'" BINARY_DIR "/frame' --open online --transmitter /bin/false 2>&1");
    CHECK_MESSAGE(outcome.exitCode == 1, outcome.output);
    CHECK(outcome.Shows("The device was not read."));
}

TEST_CASE("what is under way is finished when a library ends the process because the display has gone")
{
    // The pipe carries proof from the child that its work was finished, since the child's memory
    // is gone once it has ended.
    int ends[2];
    REQUIRE(pipe(ends) == 0);
    const pid_t child = fork();
    if (child == 0)
    {
        // The work is done in a second thread that is joined, so threads must still run normally
        // while the process is ending.
        const CLostDisplay display([&] {
            const System::Thread worker([&] { (void)!write(ends[1], "released", 8); });
            worker.Join();
        });
        // exit does not destroy local objects, so the destructor of display can't be what runs the
        // callback. It has to happen during the exit itself, which also has to turn the status 0
        // into 1.
        exit(0);
    }
    // As long as the parent holds the writing end too, a child that ends without writing would
    // leave the read below waiting forever.
    close(ends[1]);
    char text[9] = {};
    CHECK(read(ends[0], text, 8) == 8);
    close(ends[0]);
    int status = 0;
    REQUIRE(waitpid(child, &status, 0) == child);
    CHECK(std::string(text) == "released");
    CHECK((WIFEXITED(status) && WEXITSTATUS(status) == 1));
}

TEST_CASE("a closed standard output is a failure, and no other file gets the result")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    // Both output descriptors are closed at the start. The system gives a newly opened file the
    // lowest free number, so a log could become number 1 and receive what is meant for the
    // standard output.
    CHECK(RunInShell("'" BINARY_DIR "/frame' -- --log " + Quote(log) + " 2>&- >&-").exitCode == 1);
    CHECK(System::ReadFile(log).value_or("").find("SIM-") == std::string::npos);
}

TEST_CASE("a request to end stops the frame between two commands")
{
    const std::string log = std::filesystem::temp_directory_path() / ("log-" + std::to_string(getpid()));
    // The log is no longer empty once the first command has arrived, and --slow leaves time to
    // stop the frame before the rest. The error stream is merged here as well, because the
    // redirection that Run adds applies only to the final wait.
    const Outcome outcome = Run("--set tag=A -- --slow --log " + Quote(log) + " 2>&1 & until [ -s " + Quote(log) +
                                " ]; do sleep 0.01; done; kill $!; wait $!");
    CHECK(outcome.exitCode == 1);
    // Exact equality: neither a listing nor an error about the interrupted work may appear beside
    // the one word.
    CHECK(outcome.output == "Stopped.\n");
    std::filesystem::remove(log);
}
