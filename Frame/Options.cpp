/*
 * Turns the command line into an Options value or throws a UsageError whose text is for the user.
 * Parse() walks the arguments up to `--`, fills one field per option, and only then checks how the
 * options go together, since they may come in any order. Last comes the command of the program
 * that plays the device, which needs the final model and whatever follows `--`.
 */
#include "Frame/Options.h"

#include "Platform/System/Files.h"

#include <algorithm>
#include <set>

const std::string_view usage = R"(usage: run [OPTION]... [-- ARGUMENT...]
Reads the transmitter and prints every parameter: name, value, unit.

  --set NAME=VALUE       change a parameter, write the data set to the device and read it again; may be repeated
  --load FILE            begin with a stored data set in place of the device's; only with --set is it written there
  --save FILE            store the data set in the end
  --print FILE           write the device's documentation as a web page
  --open online|offline  show the device's values, or the data set, in a window
  --picture FILE         with --open: write what the window shows as a picture (PNG), and close it
  --method [NAME]        run a method of the device, such as a trim; without a name, list them
  --model 4927|3719      the device's model: 4927 (KV90, the default) or 3719 (3719HART)
  --transmitter PROGRAM  the program that plays the device, in place of the simulated transmitter
  --help                 this text

What follows -- goes to the program that plays the device: "run -- --help" shows what the simulated one offers.
The exit status is 0 only when all of it worked.
)";

namespace
{
std::pair<std::string, std::string> ParseSetting(const std::string& text)
{
    // Splits at the first '=', so the value may contain others or be empty: "A=b=c" gives "A" and
    // "b=c", "A=" gives "A" and "". A name is required.
    const std::size_t equals = text.find('=');
    if (equals == 0 || equals == std::string::npos)
        throw UsageError("--set needs NAME=VALUE, not \"" + text + "\"");
    return {text.substr(0, equals), text.substr(equals + 1)};
}

ControlKind ParseControl(const std::string& text)
{
    if (text == "online")
        return ControlKind::Online;
    if (text == "offline")
        return ControlKind::Offline;
    throw UsageError("--open needs online or offline, not \"" + text + "\"");
}

std::uint32_t ParseModel(const std::string& text)
{
    if (text == "4927")
        return 4927;
    if (text == "3719")
        return 3719;
    throw UsageError("there is no model \"" + text + "\"");
}

// What would be ignored is refused.
void CheckCombination(const Options& options)
{
    // Names are compared exactly as typed, so two spellings that differ in case count as two
    // parameters here.
    const auto getName = [](const auto& setting) { return setting.first; };
    for (const auto& [name, value] : options.settings)
        if (std::ranges::count(options.settings, name, getName) > 1)
            throw UsageError(name + " is set twice");
    // insert() gives false in `second` when an earlier result already has the path, as with
    // `--save a --print a`.
    std::set<System::Path> results;
    for (const std::optional<std::string>& file : {options.save, options.print, options.picture})
        if (file && !results.insert(System::FollowLinks(*file)).second)
            throw UsageError("two results can't go to the same file: " + *file);
    // `--save` is not in this list: a data set may be stored over the one it was loaded from.
    for (const std::optional<std::string>& file : {options.print, options.picture})
        if (file && options.load && System::FollowLinks(*file) == System::FollowLinks(*options.load))
            throw UsageError("a page or a picture can't replace the loaded data set: " + *file);
    // An empty method name counts as given too, so listing the methods is refused with the same
    // options as running one.
    const bool changesOrPrints = !options.settings.empty() || options.print;
    if (options.method && (changesOrPrints || options.save || options.open || options.picture))
        throw UsageError("--method does not go with --set, --save, --print, --open or --picture");
    if (options.picture && !options.open)
        throw UsageError("--picture needs --open online or --open offline");
    if (options.open && changesOrPrints)
        throw UsageError("--open does not go with --set or --print");
    // That window changes the device, not the data set.
    if (options.open == ControlKind::Online && options.save)
        throw UsageError("--open online does not go with --save; --save alone reads the device and stores its values");
}
}

Options Options::Parse(const std::vector<std::string>& arguments)
{
    Options options;
    std::set<std::string> given;
    // Without a `--` this is arguments.end(), and the loop takes every argument as the frame's
    // own.
    const auto end = std::ranges::find(arguments, "--");
    for (auto argument = arguments.begin(); argument != end; ++argument)
    {
        const std::string& name = *argument;
        if (!given.insert(name).second && name != "--set")
            throw UsageError(name + " is given twice");
        if (name == "--help" || name == "-h")
        {
            options.help = true;
            continue;
        }
        if (name == "--method")
        {
            // The name is optional: `--method --model 3719` leaves it empty and the loop goes on
            // with `--model`. The comparison with end comes first, so that nothing behind it is
            // read.
            const bool hasName = argument + 1 != end && !(argument + 1)->starts_with("--");
            options.method = hasName ? *++argument : std::string();
            continue;
        }
        constexpr std::string_view withValue[]{"--set",  "--load",    "--save",  "--print",
                                               "--open", "--picture", "--model", "--transmitter"};
        if (std::ranges::find(withValue, name) == std::end(withValue))
            throw UsageError("unknown option \"" + name + "\"");
        // Only a missing or empty value is refused. One that looks like an option is taken as it
        // stands: `--save --load` means a file called "--load".
        if (++argument == end || argument->empty())
            throw UsageError(name + " needs a value");
        // The last branch relies on the check against withValue above: an option added there
        // without a branch of its own would end up as the transmitter.
        if (name == "--set")
            options.settings.push_back(ParseSetting(*argument));
        else if (name == "--load")
            options.load = *argument;
        else if (name == "--save")
            options.save = *argument;
        else if (name == "--print")
            options.print = *argument;
        else if (name == "--open")
            options.open = ParseControl(*argument);
        else if (name == "--picture")
            options.picture = *argument;
        else if (name == "--model")
            options.model = ParseModel(*argument);
        else
            options.transmitter = {*argument};
    }
    CheckCombination(options);
    // Waits until the loop is over because `--model` may come last. For 3719 the command is the
    // program "transmitter" beside this one, then "--model" and "3719". A program named by the
    // user is not told the model.
    if (options.transmitter.empty())
        options.transmitter = {System::ProgramFile().replace_filename("transmitter"), "--model",
                               std::to_string(options.model)};
    // Appended to the user's own program as well as to the default one. The + 1 leaves out the
    // `--` itself.
    if (end != arguments.end())
        options.transmitter.insert(options.transmitter.end(), end + 1, arguments.end());
    return options;
}
