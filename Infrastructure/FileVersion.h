#pragma once

#include "Platform/Com/Guid.h"
#include "Platform/System/Files.h"

// The version texts of a program or library, with full stops between the numbers. Empty texts when it has none.
System::FileVersion GetFileVersion(const System::Path& file);
// Of the server that offers a class.
System::FileVersion GetServerVersion(const Com::Guid& classId);
