#pragma once

#include <cstddef>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

namespace Xml
{
// What a schema demands of a value.
struct DataType
{
    std::string name; // "ui2", "date", "enumeration"; an unknown one, like "string", takes any text
    std::vector<std::string> values;
    std::size_t minimumLength = 0;
    std::size_t maximumLength = std::numeric_limits<std::size_t>::max();
};

// An empty value fits every type but an enumeration: documents are checked before all their values are known.
bool Fits(std::string_view value, const DataType& type);
}
