#pragma once

#include "Platform/Com/ClassRegistry.h"

namespace Com
{
// The class that a module offers. Each module defines its own; the entry points (Platform/Module) are the same.
struct ServerClass
{
    Guid classId;
    const char* progId;
    const char* versionIndependentProgId;
    ClassFactory::Creator create;
};

extern const ServerClass serverClass;
}
