#pragma once

#include <string>

namespace System
{
// Has the user's desktop open a document or an address with the program that it has for it. False when there is none.
bool OpenOnDesktop(const std::string& location);
}
