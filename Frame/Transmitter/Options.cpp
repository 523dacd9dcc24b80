/*
 * Turns the command line into Options and supplies the strict parsers for numbers and bytes, which
 * also serve the command lines read at run time. ReadOptions starts from model 4927 and goes
 * through the arguments from left to right, so a later option overrides an earlier one of the same
 * name, except that refusals for different commands add up. Whatever is wrong ends in a
 * std::invalid_argument whose text names the option or the value.
 */
#include "Frame/Transmitter/Options.h"

#include <charconv>
#include <fmt/format.h>

// The extern declaration in the header gives this constant external linkage; a const without it
// would be visible in this file only, and main could not print it.
const std::string_view usage = R"(usage: transmitter [OPTION]...
A simulated HART temperature transmitter. It reads commands from standard input, one a line, and answers on standard
output:
  -> COMMAND DATA                         3 -
  <- COMMAND RESPONSE-CODE STATUS DATA    3 0 64 41200000...
  <- COMMAND comm COMMUNICATION-STATUS    3 comm 136

  --model MODEL          4927 (default) or 3719
  --device-type NUMBER   device type to report, MANUFACTURER * 256 + TYPE: another manufacturer's device
  --device-id NUMBER     device id to report: another device of the same type
  --revision NUMBER      device revision to report (default 1)
  --steady               process values and clock stand still
  --status BYTES         additional status, up to nine bytes in hexadecimal, as command 48 reads it

  --restart SECONDS      be away for so long after a reset (default 0)
  --delayed COUNT        put the master off so many times before a command that takes long is carried out
  --busy COUNT           answer the first COUNT commands with "busy"; the device still identifies itself
  --refuse COMMAND:CODE  answer a command with a response code, and don't carry it out; may be repeated
  --noisy COUNT          damage each COUNT-th answer: a communication error
  --silent               never answer
  --slow                 take the time that a 1200-baud line takes
  --log FILE             write every line received to FILE, passwords too
  --help                 show this text
)";

namespace
{
// Both bounds are allowed values. A text that is no number and a number out of range get the same
// message.
int ToNumber(std::string_view option, std::string_view text, int smallest, int largest)
{
    const auto number = ParseNumber(text);
    if (!number || *number < smallest || *number > largest)
        throw std::invalid_argument(
            fmt::format("{} needs a number from {} to {}, not '{}'", option, smallest, largest, text));
    return *number;
}

void SetModel(Instrument& instrument, std::string_view model)
{
    if (model == "4927")
        instrument.deviceType = 0x6DEB;
    else if (model == "3719")
        instrument.deviceType = 0x6DEA;
    else
        throw std::invalid_argument(fmt::format("there is no model '{}', only 4927 and 3719", model));
    instrument.coldJunctions = model == "4927" ? "1:3 240" : "2 3";
}
}

Options ReadOptions(int count, const char* const* arguments)
{
    Options options;
    SetModel(options.instrument, "4927");
    // Kept apart until the loop is done, so that --device-type wins over --model in either order:
    // "--device-type 5 --model 3719" reports 5 but has the cold junctions of 3719.
    std::optional<int> deviceType;
    for (int i = 1; i < count; ++i)
    {
        const std::string_view option = arguments[i];
        // Moves i on to the argument it returns, so an option must call it exactly once. It takes
        // the next argument as it is: in "--log --silent" the log file is named "--silent".
        const auto value = [&]() -> std::string_view {
            if (i + 1 == count)
                throw std::invalid_argument(fmt::format("{} needs a value", option));
            return arguments[++i];
        };
        const auto number = [&](int smallest, int largest) { return ToNumber(option, value(), smallest, largest); };

        // The loop goes on after --help, so a wrong option behind it still throws.
        if (option == "--help")
            options.wantsHelp = true;
        else if (option == "--model")
            SetModel(options.instrument, value());
        else if (option == "--device-type")
            deviceType = number(0, 0xFFFF);
        else if (option == "--device-id")
            options.instrument.deviceId = number(0, 0xFFFFFF);
        else if (option == "--revision")
            options.instrument.revision = number(0, 255);
        else if (option == "--steady")
            options.instrument.isSteady = true;
        else if (option == "--status")
        {
            const auto bytes = ParseBytes(value());
            if (!bytes || bytes->size() > options.instrument.additionalStatus.size())
                throw std::invalid_argument("--status needs up to nine bytes in upper-case hexadecimal");
            // Overwrites the first bytes only: "0102" sets two and leaves the others as they were.
            options.instrument.additionalStatus.replace(0, bytes->size(), *bytes);
        }
        else if (option == "--restart")
            options.instrument.restart = std::chrono::seconds(number(0, 3600));
        else if (option == "--delayed")
            options.instrument.delays = number(1, 1'000'000);
        else if (option == "--busy")
            options.busyAnswers = number(1, 1'000'000);
        else if (option == "--refuse")
        {
            const std::string_view refusal = value();
            // Without a colon this is the last character's place: "48" is cut into "4" and an
            // empty code, which ToNumber rejects. For an empty value size() - 1 wraps round to
            // npos, and the empty command is rejected.
            const auto colon = std::min(refusal.find(':'), refusal.size() - 1);
            const int command = ToNumber(option, refusal.substr(0, colon), 0, 0xFFFF);
            // The code starts at 1 because 0 means "no refusal" to CStation. The same command
            // given twice keeps the last code.
            options.refusals[command] = ToNumber(option, refusal.substr(colon + 1), 1, 127);
        }
        else if (option == "--noisy")
            options.noise = number(1, 1'000'000);
        else if (option == "--silent")
            options.isSilent = true;
        else if (option == "--slow")
            options.isSlow = true;
        else if (option == "--log")
            options.log = value();
        else
            throw std::invalid_argument(fmt::format("unknown option '{}'", option));
    }
    options.instrument.deviceType = deviceType.value_or(options.instrument.deviceType);
    return options;
}

std::optional<int> ParseNumber(std::string_view text, int base)
{
    int number = 0;
    const char* const end = text.data() + text.size();
    const auto [position, error] = std::from_chars(text.data(), end, number, base);
    // An overflow sets error, and a rest such as the x in "12x" leaves position short of the end.
    // A minus sign is accepted, a plus sign or a leading blank is not.
    return error == std::errc() && position == end ? std::optional(number) : std::nullopt;
}

std::optional<std::string> ParseBytes(std::string_view text)
{
    // An empty text passes and gives an empty string, which is not the same as no result.
    if (text.size() % 2 != 0 || text.find_first_not_of("0123456789ABCDEF") != text.npos)
        return {};
    std::string bytes;
    // The check above has left only pairs of valid digits, so ParseNumber has a result for each:
    // "4F" gives 79.
    for (std::size_t i = 0; i < text.size(); i += 2)
        bytes += static_cast<char>(*ParseNumber(text.substr(i, 2), 16));
    return bytes;
}
