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
    // A line of the standard input; nothing at its end, and once the user has asked the program to end.
    std::optional<std::string> Ask(std::string_view prompt);
    // The terminal does not show what is typed.
    std::optional<std::string> AskSecret(std::string_view prompt);

private:
    void EndProgressLine();
    // Nothing at the end of the input, and once the program is to end.
    std::optional<std::string> ReadLine();

    std::string m_progress;
    std::string m_input; // that has been read beyond the last line
};

// What the user wants to keep. Throws std::system_error with the reason when the file cannot be written.
void WriteResult(const std::string& file, std::string_view content);

// How often the user has asked the program to end. It does so by itself after the first signal; a second one ends it at
// once.
int CountStopRequests();
inline bool IsStopRequested()
{
    return CountStopRequests() > 0;
}
void StopOnSignals();
// From then on no signal ends the program at once: something in the device may have to be put right first.
void AlwaysFinish();
// For a program that was started with some of its standard streams closed; before it opens anything.
void ReplaceClosedStreams();
