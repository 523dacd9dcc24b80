#pragma once

#include "Platform/Com/ClassRegistry.h"

// The control that a module offers to frames. Each module defines its own; the entry points are the same.
struct ControlClass
{
    Com::Guid classId;
    const char* progId;
    const char* versionIndependentProgId;
    Com::ClassFactory::Creator create;
};

extern const ControlClass controlClass;
