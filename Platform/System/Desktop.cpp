#include "Platform/System/Desktop.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

bool System::OpenOnDesktop(const std::string& location)
{
    // It hands the location over and ends.
    const char* const arguments[] = {"xdg-open", location.c_str(), nullptr};
    pid_t program = 0;
    if (posix_spawnp(&program, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ) != 0)
        return false;
    int status = 0;
    return waitpid(program, &status, 0) == program && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}
