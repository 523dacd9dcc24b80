/*
 * Runs a command in the shell and returns its standard output and exit code. Error output is
 * caught only if the command redirects it.
 */
#pragma once

#include <cstdio>
#include <doctest/doctest.h>
#include <filesystem>
#include <sstream>
#include <string>
#include <sys/wait.h>
#include <vector>

// What a program did.
struct Outcome
{
    std::string output;
    int exitCode;

    bool Shows(const std::string& text) const { return output.find(text) != std::string::npos; }
    std::vector<std::string> Lines() const
    {
        std::vector<std::string> lines;
        std::istringstream text(output);
        for (std::string line; std::getline(text, line);)
            lines.push_back(line);
        return lines;
    }
};

// A path as one word of a command.
inline std::string Quote(const std::filesystem::path& path)
{
    return "'" + path.string() + "'";
}

inline Outcome RunInShell(const std::string& command)
{
    FILE* const output = popen(command.c_str(), "r");
    REQUIRE(output);
    Outcome outcome;
    // An int, since EOF must differ from the byte 0xFF. Reading to the end before pclose lets the
    // program write all it has.
    for (int character; (character = std::getc(output)) != EOF;)
        outcome.output += static_cast<char>(character);
    outcome.exitCode = WEXITSTATUS(pclose(output));
    return outcome;
}
