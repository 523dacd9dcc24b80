/*
 * Gathers the commands of the included headers into one array, checks the parameter routes against
 * it and joins both in transmitterCommands. The check runs at compile time, so a route without its
 * command or transaction stops the build. A command that no route names is not covered by it and
 * must be entered with care.
 */
#include "DtmSpecific/Commands/CommandTable.h"

#include "DtmSpecific/Commands/BurstAndEventCommands.h"
#include "DtmSpecific/Commands/CommonPracticeCommands.h"
#include "DtmSpecific/Commands/DeviceSpecificCommands.h"
#include "DtmSpecific/Commands/ParameterRoutes.h"
#include "DtmSpecific/Commands/UniversalCommands.h"

#include <algorithm>
#include <iterator>

namespace
{
using namespace CommandTable;

// The order doesn't follow the numbers, and the check below searches by number. A new command has
// to be entered here; including its header is not enough.
constexpr CHARTCommand commands[] = {
    Command142::command,  Command143::command,  Command146::command,  Command147::command,  Command148::command,
    Command150::command,  Command151::command,  Command152::command,  Command154::command,  Command155::command,
    Command156::command,  Command157::command,  Command1025::command, Command1026::command, Command1152::command,
    Command1155::command, Command1156::command, Command0::command,    Command11::command,   Command21::command,
    Command1::command,    Command2::command,    Command3::command,    Command9::command,    Command6::command,
    Command7::command,    Command8::command,    Command14::command,   Command15::command,   Command12::command,
    Command17::command,   Command13::command,   Command18::command,   Command16::command,   Command19::command,
    Command20::command,   Command22::command,   Command38::command,   Command48::command,   Command33::command,
    Command35::command,   Command36::command,   Command37::command,   Command40::command,   Command42::command,
    Command43::command,   Command45::command,   Command46::command,   Command50::command,   Command51::command,
    Command52::command,   Command53::command,   Command54::command,   Command55::command,   Command56::command,
    Command59::command,   Command71::command,   Command76::command,   Command79::command,   Command80::command,
    Command81::command,   Command82::command,   Command83::command,   Command89::command,   Command90::command,
    Command91::command,   Command92::command,   Command93::command,   Command95::command,   Command103::command,
    Command104::command,  Command105::command,  Command106::command,  Command107::command,  Command108::command,
    Command109::command,  Command115::command,  Command116::command,  Command117::command,  Command118::command,
    Command119::command,
};

// A command that is missing above would only be missed when its parameter is read.
static_assert(std::ranges::all_of(routes, [](const CCommandRoute& route) {
    // The search gives the end of the array for an unknown number, so that is tested before the
    // command is used. A route to transaction 2 of command 105, for instance, needs the third pair
    // in that command's list.
    const auto* const command = std::ranges::find(commands, route.identifier.command, &CHARTCommand::number);
    return command != std::end(commands) && command->GetTransaction(route.identifier.transaction);
}));
}

// constinit demands initialization at compile time, so static objects of other source files can
// use the table while they are being constructed. The extern declaration in the header gives this
// const object its external linkage.
constinit const CCommandTable transmitterCommands{commands, CommandTable::routes};
