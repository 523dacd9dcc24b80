#pragma once

#include "DtmSpecific/Transmitter.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What the frame's user asked for.
struct Options
{
    std::vector<std::string> transmitter; // the program that plays the device, and its arguments
    TransmitterModel model = TransmitterModel::Model4927;
    std::vector<std::pair<std::string, std::string>> settings; // parameter name, engineering text
    std::optional<std::string> load;
    std::optional<std::string> save;
    bool help = false;

    // Throws std::invalid_argument, with a text for the user.
    static Options Parse(const std::vector<std::string>& arguments);
};

extern const std::string_view usage;
