#pragma once

#include "Platform/System/Thread.h"

#include <functional>

// Starts a thread of the core: it is an apartment of its own, keeps the module loaded, and logs what escapes its body.
// Throws a CBaseException when no thread can be started.
System::Thread RunThread(std::function<void()> body);
