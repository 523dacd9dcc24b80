#pragma once

#include "Frame/ControlWindow.h"

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The command line makes no sense; the text is for the user.
struct UsageError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// What the frame's user asked for.
struct Options
{
    std::vector<std::string> transmitter; // the program that plays the device, and its arguments
    std::uint32_t model = 4927;
    std::vector<std::pair<std::string, std::string>> settings; // parameter name, engineering text
    std::optional<std::string> load;
    std::optional<std::string> save;
    std::optional<std::string> print;
    std::optional<std::string> method; // its name; empty to list them
    std::optional<ControlKind> open;
    std::optional<std::string> picture;
    bool help = false;

    // Throws UsageError.
    static Options Parse(const std::vector<std::string>& arguments);
};

extern const std::string_view usage;
