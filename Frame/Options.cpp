#include "Frame/Options.h"

#include "Platform/System/Files.h"

#include <algorithm>
#include <stdexcept>

const std::string_view usage = R"(usage: run [OPTION]... [-- ARGUMENT...]
Reads the transmitter and prints every parameter: id, name, value, unit.

  --set NAME=VALUE       change a parameter, write the data set to the device and read it again; may be repeated
  --load FILE            begin with a stored data set in place of the device's; without --set, only print it
  --save FILE            store the data set in the end
  --model 4927|3719      the device's model (4927)
  --transmitter PROGRAM  the program that plays the device, in place of the simulated transmitter
  --help                 this text

What follows -- goes to the program that plays the device.
The exit status is 0 only when all of it worked.
)";

namespace
{
std::pair<std::string, std::string> ParseSetting(const std::string& text)
{
    const std::size_t equals = text.find('=');
    if (equals == 0 || equals == std::string::npos)
        throw std::invalid_argument("--set needs NAME=VALUE, not \"" + text + "\"");
    return {text.substr(0, equals), text.substr(equals + 1)};
}

TransmitterModel ParseModel(const std::string& text)
{
    if (text == "4927")
        return TransmitterModel::Model4927;
    if (text == "3719")
        return TransmitterModel::Model3719;
    throw std::invalid_argument("there is no model \"" + text + "\"");
}
}

Options Options::Parse(const std::vector<std::string>& arguments)
{
    Options options;
    const auto end = std::ranges::find(arguments, "--");
    for (auto argument = arguments.begin(); argument != end; ++argument)
    {
        const std::string& name = *argument;
        if (name == "--help" || name == "-h")
        {
            options.help = true;
            continue;
        }
        constexpr std::string_view withValue[]{"--set", "--load", "--save", "--model", "--transmitter"};
        if (std::ranges::find(withValue, name) == std::end(withValue))
            throw std::invalid_argument("unknown option \"" + name + "\"");
        if (++argument == end)
            throw std::invalid_argument(name + " needs a value");
        if (name == "--set")
            options.settings.push_back(ParseSetting(*argument));
        else if (name == "--load")
            options.load = *argument;
        else if (name == "--save")
            options.save = *argument;
        else if (name == "--model")
            options.model = ParseModel(*argument);
        else
            options.transmitter = {*argument};
    }
    if (options.transmitter.empty())
        options.transmitter = {System::ProgramFile().replace_filename("transmitter"), "--model",
                               std::to_string(static_cast<std::uint32_t>(options.model))};
    if (end != arguments.end())
        options.transmitter.insert(options.transmitter.end(), end + 1, arguments.end());
    return options;
}
