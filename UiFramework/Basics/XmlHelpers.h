#pragma once

#include "Platform/Xml/Xml.h"

#include <string>
#include <string_view>

// The value of the attribute or text that the path selects; the default when it selects nothing. An empty node and an
// element throw a ComError.
std::string SelectNodeValue(const Xml::Node& node, std::string_view path, std::string_view defaultValue = {});
