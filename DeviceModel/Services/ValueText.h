#pragma once

#include <string>
#include <string_view>

class CParameterBase;
class CPrimitiveParameter;

// The value for a reader, in the user's language: the name of an enumeration's value or of what an index
// selects, those of the bits that are set.
std::string GetValueText(const CPrimitiveParameter& parameter, std::string_view separator = ", ");

// As the user knows the parameter.
std::string GetShownName(const CParameterBase& parameter);
// The value with its unit, but no password.
std::string DescribeValue(const CPrimitiveParameter& parameter);
