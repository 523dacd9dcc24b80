/*
 * Turns the command line into one job and the outcome into the exit status: 0 for success or the
 * help text, 2 for a command line that makes no sense, 1 for a failed job or another exception
 * caught here.
 */
#include "Frame/Console.h"
#include "Frame/Device.h"
#include "Frame/Job.h"
#include "Frame/Options.h"
#include "Frame/TransmitterProgram.h"
#include "Infrastructure/BaseException.h"
#include "Platform/Com/Apartment.h"

#include <algorithm>
#include <iostream>

namespace
{
int Run(const std::vector<std::string>& arguments)
{
    const Options options = Options::Parse(arguments);
    if (options.help)
    {
        std::cout << usage;
        return 0;
    }
    // Parse() adds what follows `--` to this list, so `run -- --help` gets here.
    if (std::ranges::find(options.transmitter, "--help") != options.transmitter.end())
        CTransmitterProgram::RunInstead(options.transmitter);
    StopOnSignals();
    // The DTM and its site live on this thread.
    const Com::Apartment apartment;
    RegisterServers();
    return RunJob(options) ? 0 : 1;
}
}

int main(int count, char** arguments)
{
    ReplaceClosedStreams();
    try
    {
        return Run({arguments + 1, arguments + count});
    }
    catch (const UsageError& error)
    {
        // UsageError is a std::runtime_error, so its handler has to precede the one for
        // std::exception.
        std::cerr << error.what() << "\n--help lists all options.\n";
        return 2;
    }
    catch (const CBaseException& error)
    {
        std::cerr << error.GetErrorMessage() << ' ' << error.GetDescription() << '\n';
    }
    catch (const Com::ComError& error)
    {
        std::cerr << error.Message() << ' ' << error.Info().description << '\n';
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << '\n';
    }
    return 1;
}
