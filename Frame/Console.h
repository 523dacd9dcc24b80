#pragma once

#include <optional>
#include <string>
#include <string_view>

// The terminal in which the frame runs. Messages and the progress go to the standard error stream.
class CConsole
{
public:
    void Say(std::string_view message);
    // On a terminal only. Hidden when it is not shown any more.
    void ShowProgress(const std::string& title, int percent, bool show);
    // A line of the standard input; nothing at its end.
    std::optional<std::string> Ask(std::string_view prompt);
    // The terminal does not show what is typed.
    std::optional<std::string> AskSecret(std::string_view prompt);

private:
    void EndProgressLine();

    std::string m_progress;
};

// Whether the user wants the program to end. The first signal only sets this; a second one ends the program at once.
bool IsStopRequested();
void StopOnSignals();
// For a program that was started with some of its standard streams closed; before it opens anything.
void ReplaceClosedStreams();
