#pragma once

struct Options;

// Does what the user asked for. False when that failed, and the user has been told why.
bool RunJob(const Options& options);
