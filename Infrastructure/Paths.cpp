#include "Infrastructure/Paths.h"

#include "Platform/System/Files.h"

std::filesystem::path GetCoreDirectory()
{
    return System::ModuleFolder();
}

std::filesystem::path MakeAbsolutePath(std::string_view path)
{
    return (GetCoreDirectory() / System::ToPath(path)).lexically_normal();
}
