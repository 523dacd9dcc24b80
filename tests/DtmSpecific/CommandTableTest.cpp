/*
 * Holds the command table in transmitterCommands against itself and against picked examples. The
 * commands carry response codes and transactions; a route ties a parameter and a direction to a
 * command and a transaction. Routes of single parameters are looked up with FindRoute, so the
 * tests see the first match in table order. The transfer lists are checked against the same
 * routes, without a device or a store.
 */
#include "DtmSpecific/Commands/CommandTable.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/TransferLists.h"

#include <doctest/doctest.h>

#include <set>

TEST_SUITE_BEGIN("DtmSpecific");

namespace
{
using enum CCommandRoute::Direction;

// Returns a pointer into the table itself, or null when the parameter has no route in that
// direction. Where several routes fit, the first one wins, so the order of the table matters.
const CCommandRoute* FindRoute(std::uint32_t parameterId, CCommandRoute::Direction direction)
{
    const auto found = std::ranges::find_if(transmitterCommands.routes, [&](const CCommandRoute& route) {
        return route.parameterId == parameterId && route.direction == direction;
    });
    return found == transmitterCommands.routes.end() ? nullptr : &*found;
}
}

TEST_CASE("each command stands in the table once, and each route leads to one of its transactions")
{
    std::set<std::int32_t> numbers;
    for (const CHARTCommand& command : transmitterCommands.commands)
    {
        CAPTURE(command.number);
        // insert() reports false for a number that is already in the set, which is how a duplicate
        // shows.
        CHECK(numbers.insert(command.number).second);
        REQUIRE(command.GetResponseCode(0));
        CHECK(command.GetResponseCode(0)->type == CHARTResponseCode::Type::Success);
    }
    for (const CCommandRoute& route : transmitterCommands.routes)
    {
        CAPTURE(route.parameterId);
        REQUIRE(transmitterCommands.GetCommand(route.identifier.command));
        CHECK(transmitterCommands.GetCommand(route.identifier.command)->GetTransaction(route.identifier.transaction));
    }
}

TEST_CASE("a response code means what its command says")
{
    // Neither lookup is checked here, so the helper is only for commands and codes that the table
    // has.
    const auto key = [](std::int32_t command, std::uint8_t code) {
        return transmitterCommands.GetCommand(command)->GetResponseCode(code)->descriptionKey;
    };
    CHECK(key(35, 9) == "lower_range_value_too_high");
    CHECK(key(36, 9) == "applied_process_too_high");
    CHECK(key(143, 9) == "CMD_143_9_Descr");
    CHECK(key(1152, 32) == "CMD_1152_32_Descr");
    CHECK(transmitterCommands.GetCommand(0)->GetResponseCode(32) == nullptr);
}

TEST_CASE("the first route of a parameter leads to its command")
{
    using namespace Parameter;
    struct Case
    {
        std::uint32_t parameterId;
        CCommandRoute::Direction direction;
        CCommandIdentifier expected;
    };
    // The direction decides as much as the parameter: dv0Value is read with command 9 but written
    // with 79.
    for (const Case& c : {
             Case{dv2CableResValue, Read, {142, 0, device_variable_code, 2}},
             Case{extended_fld_device_status, Read, {0, 0}},
             Case{dv0Value, Read, {9, 0}},
             Case{dv0Value, Write, {79, 0, device_variable_code, 0}},
             Case{burst_variable_code_13, Write, {107, 1}},
             Case{dv4MinLoggedValue, Read, {157, 1, device_variable_code, 4}},
         })
    {
        CAPTURE(c.parameterId);
        REQUIRE(FindRoute(c.parameterId, c.direction));
        CHECK(FindRoute(c.parameterId, c.direction)->identifier == c.expected);
    }
    CHECK(FindRoute(number_trends_supported, Write) == nullptr);
}

TEST_CASE("a download writes all that an upload reads")
{
    // Whole transactions are compared, not parameters: an uploaded id passes if the write it
    // belongs to is also sent for some downloaded id.
    std::set<std::pair<std::int32_t, std::int32_t>> written;
    for (const std::uint32_t id : TransferList::downloaded)
    {
        REQUIRE(FindRoute(id, Write));
        written.emplace(FindRoute(id, Write)->identifier.command, FindRoute(id, Write)->identifier.transaction);
    }
    for (const std::uint32_t id : TransferList::uploaded)
    {
        CAPTURE(id);
        REQUIRE(FindRoute(id, Write));
        const CCommandIdentifier& route = FindRoute(id, Write)->identifier;
        CHECK(written.contains({route.command, route.transaction}));
    }
}
