#pragma once

#include "Platform/Xml/Xml.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

class CConsole;
class CDevice;

// Runs the device's methods in the terminal: their pages as text, their questions on the standard input.
class CMethodTerminal
{
public:
    CMethodTerminal(CDevice& device, CConsole& console) : m_device(device), m_console(console) {}

    // One a line: the name to call it by, and what the user interfaces call it.
    std::string ListMethods() const;
    // True when the method has done all that it was for.
    bool Run(const std::string& name);

private:
    // Their names, and what the user interfaces call them.
    std::map<std::string, std::string> GetMethods() const;
    std::optional<std::string> Ask(std::string_view prompt);
    std::optional<std::string> AskConsent();
    void Answer(const Xml::Document& page);
    std::optional<std::string> AskValue(const Xml::Document& page, const std::string& proposal);

    CDevice& m_device;
    CConsole& m_console;
};
