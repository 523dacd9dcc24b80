#pragma once

#include <functional>
#include <string>
#include <string_view>

// Puts values into a text: "%{0}" or "%{name}" becomes what `getValue` answers for "0" or "name". Between the percent
// sign and the brace may stand a number format, which has no effect. Anything else stays as it is.
std::string ExpandMessage(std::string_view text, const std::function<std::string(std::string_view selector)>& getValue);
