#pragma once

#include "Platform/Com/ClassRegistry.h"

#include <span>

namespace Com
{
// The class that a module offers. Each module defines its own; the entry points (Platform/Module) are the same.
struct ServerClass
{
    Guid classId;
    // Without a version; frames find the class with version 1 as well.
    std::string_view progId;
    ClassFactory::Creator create;
    std::span<const Guid> categories = {};
};

extern const ServerClass serverClass;
}
