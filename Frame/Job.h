#pragma once

#include <stop_token>

struct Options;

// Reads, changes and prints the device or a stored data set, as the options ask. False when the user has been told
// already why it failed; other failures are thrown.
bool RunJob(const Options& options, const std::stop_token& stop);
