/*
 * Reads version texts from a file; for a COM class it first finds the server file in the
 * registration.
 */
#include "Infrastructure/FileVersion.h"

#include "Platform/Com/ClassRegistry.h"

#include <algorithm>

System::FileVersion GetFileVersion(const System::Path& file)
{
    System::FileVersion version = System::ReadFileVersion(file).value_or(System::FileVersion());
    std::ranges::replace(version.fileVersion, ',', '.');
    std::ranges::replace(version.productVersion, ',', '.');
    return version;
}

System::FileVersion GetServerVersion(const Com::Guid& classId)
{
    const std::optional<Com::ClassEntry> entry = Com::FindClass(classId);
    return entry ? GetFileVersion(entry->server) : System::FileVersion();
}
