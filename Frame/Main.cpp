#include "Frame/Job.h"
#include "Frame/Options.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Paths.h"

#include <csignal>
#include <iostream>

namespace
{
std::stop_source stop;

// The first request to end lets the command on the line finish, the second one ends the program at once.
void StopOnSignals()
{
    struct sigaction action = {};
    action.sa_handler = [](int) { stop.request_stop(); };
    action.sa_flags = SA_RESETHAND;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        sigaction(signal, &action, nullptr);
}

int Run(const std::vector<std::string>& arguments)
{
    const Options options = Options::Parse(arguments);
    if (options.help)
    {
        std::cout << usage;
        return 0;
    }
    GetLanguageSupport().SetLanguage(MakeAbsolutePath("NLS/Language.xml"), "1033", CLanguageSupport::Load::Replace);
    StopOnSignals();
    return RunJob(options, stop.get_token()) ? 0 : 1;
}
}

int main(int count, char** arguments)
{
    try
    {
        return Run({arguments + 1, arguments + count});
    }
    catch (const std::invalid_argument& error)
    {
        std::cerr << error.what() << "\n\n" << usage;
        return 2;
    }
    catch (const CBaseException& error)
    {
        std::cerr << error.GetErrorMessage() << ' ' << error.GetDescription() << '\n';
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << '\n';
    }
    return 1;
}
