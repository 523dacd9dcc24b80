#pragma once

#include <filesystem>
#include <string_view>

// The folder of the core's own file; its data files are named relative to it.
std::filesystem::path GetCoreDirectory();
// "XML/DTMInfo.xml" becomes a path below the core's folder; an absolute path stays.
std::filesystem::path MakeAbsolutePath(std::string_view path);
