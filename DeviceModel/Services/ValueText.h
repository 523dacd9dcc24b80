#pragma once

#include <string>
#include <string_view>

class CParameterBase;
class CPrimitiveParameter;
class CVirtualMemory;

// The value for a reader, in the user's language: the name of an enumeration's value or of what an index
// selects, those of the bits that are set.
std::string GetValueText(const CPrimitiveParameter& parameter, std::string_view separator = ", ");

// As the user knows the parameter.
std::string GetShownName(const CParameterBase& parameter);
// The value with its unit, but no password.
std::string DescribeValue(const CPrimitiveParameter& parameter);
// The settings whose values a new unit has taken away, in a sentence; empty when there are none.
std::string DescribeSettingsToEnter(const CVirtualMemory& store,
                                    std::string (*getName)(const CParameterBase&) = GetShownName);
