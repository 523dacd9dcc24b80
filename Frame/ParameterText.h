#pragma once

#include <string>
#include <string_view>

class CPrimitiveParameter;

// Sets a value as `GetValueText` shows it: an enumeration's value by its name, bits by theirs with commas between. The
// engineering text serves as well. False, with a message, when it is refused; it names what an enumeration offers.
bool SetValueText(CPrimitiveParameter& parameter, std::string_view text, std::string& message);
