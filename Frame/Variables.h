#pragma once

#include "Platform/Xml/Xml.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A value of the device's data set, as the DTM's parameter document has it and as a person reads it.
struct Variable
{
    std::string name;
    std::string value;
    std::string unit;
    std::string rule; // what a value must be that the frame itself refuses otherwise, in the user's words
};

// The device variables of a DTM's parameter document.
class CVariables
{
public:
    // Gives the text of a key, in the DTM's language.
    using GetText = std::function<std::string(const std::string& key)>;

    CVariables(const std::string& parameterDocument, GetText getText);

    const std::vector<Variable>& GetAll() const { return m_variables; }
    const Variable* Find(std::string_view name) const;

    // Names and values, as they are read; a number with its unit or without.
    using Settings = std::vector<std::pair<std::string, std::string>>;

    struct Change
    {
        std::string document;
        Settings impossible; // as things stand
    };
    // A parameter document with the settings that are possible, empty when there are none.
    Change MakeChange(const Settings& settings) const;

private:
    // The values by their numbers; only lists have any.
    struct Entry
    {
        std::string index;
        std::string name;
    };
    using Entries = std::vector<Entry>;

    Variable Read(const Xml::Node& variable) const;
    Entries ReadEntries(const Xml::Node& variable) const;
    static std::string DescribeBits(const Entries& entries, std::string_view number);
    static std::optional<std::string> FindNumber(const Entries& entries, std::string_view text);
    static std::optional<std::string> FindBits(const Entries& entries, std::string_view text);
    // False when the value breaks the variable's rule.
    bool SetValue(const Xml::Node& variable, std::string_view text) const;

    GetText m_getText;
    Xml::Document m_document;
    std::vector<Variable> m_variables;
};
