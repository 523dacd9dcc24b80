#pragma once

#include "Frame/Transmitter/Transmitter.h"

#include <map>
#include <stdexcept>

extern const std::string_view usage;

struct Options
{
    Instrument instrument;
    int busyAnswers = 0;
    int noise = 0; // each so many-th answer arrives damaged
    bool isSilent = false;
    bool isSlow = false;
    std::map<int, int> refusals; // response code by command
    std::string log;
    bool wantsHelp = false;
};

// Throws std::invalid_argument with a text for the user.
Options ReadOptions(int count, const char* const* arguments);

// The whole text must be the number.
std::optional<int> ParseNumber(std::string_view text, int base = 10);
// Upper-case hexadecimal, two digits a byte.
std::optional<std::string> ParseBytes(std::string_view text);
