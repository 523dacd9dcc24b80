#pragma once

#include <cstdint>

// An id that no other caller in this process has, never 0.
std::uint32_t CreateId();
