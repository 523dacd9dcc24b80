/*
 * Compares the command table with the byte layouts of a simulated transmitter that runs as a
 * separate program. A store assembles the requests, the program answers them as lines of text, and
 * the answers are decoded into a store again. The case first reads and checks some known values,
 * then writes back what it read and reads once more in the same run. Requests, identifiers and
 * answers are matched by position alone, so their order must be kept throughout.
 */
#include "DeviceModel/Commands/CommandAssembler.h"
#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Parameters/ParameterFactory.h"
#include "DtmSpecific/Commands/CommandTable.h"
#include "DtmSpecific/ParameterIds.h"
#include "DtmSpecific/ParameterInitializer.h"
#include "tests/Shell.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <sstream>

// The simulated transmitter knows the byte layouts from tables of its own.
TEST_SUITE_BEGIN("DtmSpecific");

namespace
{
using namespace Parameter;
using Identifiers = std::vector<CCommandIdentifier>;

struct Answer
{
    std::uint8_t responseCode = 0;
    std::vector<std::uint8_t> data;
};

std::vector<Answer> Ask(const std::vector<std::string>& requests)
{
    std::vector<Answer> answers;
    // The requests become part of the printf format and stand in single quotes, so they must hold
    // no percent sign, backslash or quote. Digits, hexadecimal letters, blanks and a dash are all
    // that GetRequests produces.
    for (const std::string& line :
         RunInShell(fmt::format("printf '{}\\n' | '{}/transmitter' --steady", fmt::join(requests, "\\n"), BINARY_DIR))
             .Lines())
    {
        std::istringstream text(line);
        int number = 0;
        int responseCode = 0;
        int status = 0;
        std::string data;
        text >> number >> responseCode >> status >> data;
        Answer& answer = answers.emplace_back(static_cast<std::uint8_t>(responseCode));
        // Two characters make a byte: 0A1F gives 10 and 31. Comparing i + 1 with the size leaves
        // an empty text or a lone character without bytes and avoids subtracting from an unsigned
        // size of 0.
        for (std::size_t i = 0; i + 1 < data.size(); i += 2)
            answer.data.push_back(static_cast<std::uint8_t>(std::stoi(data.substr(i, 2), nullptr, 16)));
        // Command 31 carries an extended command, and its answer begins with that two-byte number,
        // which is no part of the data to decode. The answer must be at least that long.
        if (number == 31)
            answer.data.erase(answer.data.begin(), answer.data.begin() + 2);
    }
    REQUIRE(answers.size() == requests.size());
    return answers;
}

constexpr ParameterDescription standardParameters[] = {
    {.id = polling_address, .name = "polling_address"},
    {.id = tag, .name = "tag", .type = DataType::PackedAscii, .length = 8},
};

struct Transmitter
{
    // Must stay before the store, which is constructed from it.
    CCommonServices services;
    CVirtualMemory store{services, "Device", CVirtualMemory::Mirrors::Device};

    Transmitter()
    {
        for (const ParameterDescription& parameter : standardParameters)
            CParameterFactory(store).Create(parameter);
        CParameterInitializer(store).Initialize();
    }

    // Requests and answers both pass through here, so the index of the identifier is applied in
    // the same way when encoding and when decoding.
    CCommandAssembler Assemble(const CCommandIdentifier& identifier)
    {
        CCommandAssembler assembler(services, store, transmitterCommands, identifier);
        assembler.ApplyIndexCondition();
        return assembler;
    }

    std::vector<std::string> GetRequests(const Identifiers& identifiers)
    {
        std::vector<std::string> requests;
        for (const CCommandIdentifier& identifier : identifiers)
        {
            // Numbers above 255 do not fit in one byte and travel inside command 31. Command 512
            // with the data 01 02 becomes "31 02000102", while a plain command without data gets a
            // dash in its place.
            const bool isExtended = identifier.command > 255;
            const std::string prefix =
                isExtended ? fmt::format("31 {:04X}", identifier.command) : fmt::format("{} ", identifier.command);
            const std::string data = fmt::format("{:02X}", fmt::join(Assemble(identifier).GetRequestData(), ""));
            requests.push_back(prefix + (data.empty() && !isExtended ? "-" : data));
        }
        return requests;
    }

    // Needs at least as many answers as identifiers, in the same order. The response code must be
    // known to the command, and one that is no error is accepted even if it is not 0.
    void Take(const Identifiers& identifiers, std::span<const Answer> answers)
    {
        for (std::size_t i = 0; i < identifiers.size(); ++i)
        {
            CAPTURE(identifiers[i].command);
            CAPTURE(identifiers[i].indexValue);
            const CHARTCommand& command = *transmitterCommands.GetCommand(identifiers[i].command);
            const CHARTResponseCode* const code = command.GetResponseCode(answers[i].responseCode);
            CHECK((code && !code->IsError()));
            CHECK_NOTHROW(Assemble(identifiers[i]).SetResponseData(answers[i].data));
        }
    }
};

// Every transaction to which a parameter of the device is routed, once for each index.
Identifiers GetRouted(CCommandRoute::Direction direction)
{
    Transmitter transmitter;
    Identifiers identifiers;
    for (const CCommandRoute& route : transmitterCommands.routes)
    {
        // Several parameters can share a command, so an identifier is added only when it is not in
        // the list yet. The order of the routes is kept and becomes the order of the requests.
        const bool isInDevice = transmitter.store.GetPrimitiveParameter(route.parameterId).IsTransmittable();
        if (route.direction == direction && isInDevice &&
            std::ranges::find(identifiers, route.identifier) == identifiers.end())
            identifiers.push_back(route.identifier);
    }
    return identifiers;
}
}

TEST_CASE("the layouts of all commands are those of the device")
{
    Identifiers reads = GetRouted(CCommandRoute::Direction::Read);
    reads.insert(reads.end(), {{1, 0}, {8, 0}, {14, 0}});
    Transmitter before;
    before.Take(reads, Ask(before.GetRequests(reads)));

    struct Case
    {
        std::uint32_t id;
        std::string_view value;
    };
    for (const auto& [id, value] : {
             Case{tag, "TT-100"},
             Case{longTag, "SIMULATED TRANSMITTER"},
             Case{device_type, "28139"},
             Case{deviceSerialNumber, "SIM-000123456"},
             Case{dv1SerialNumber, "70002"},
             Case{dv0ProbeType, "12"},
             Case{dv0Value, "23.50"},
             Case{current_output_upper_limit, "20.50"},
             Case{max_update_period_2, "62"},
             Case{burst_command_number_1, "2"},
         })
    {
        CAPTURE(id);
        CHECK(before.store.GetPrimitiveParameter(id).GetEngineeringValue() == value);
    }

    // What was read is written back, and the device is as it was.
    Identifiers writes = GetRouted(CCommandRoute::Direction::Write);
    writes.insert(writes.begin(), {{11, 0}, {21, 0}, {38, 1}, {48, 1}, {71, 0}, {119, 0}});
    // Simulation, trim and write protection are actions, not settings.
    std::erase_if(writes, [](const CCommandIdentifier& identifier) {
        return identifier.command == 79 || identifier.command == 82 || identifier.command == 152;
    });
    // Assembled from the store just filled, so the writes carry the values the device reported.
    std::vector<std::string> requests = before.GetRequests(writes);
    std::ranges::copy(before.GetRequests(reads), std::back_inserter(requests));
    // Writes and reads go out in one run, so the reads see the device as the writes left it.
    const std::vector<Answer> answers = Ask(requests);
    Transmitter after;
    // With 40 writes, answers 0 to 39 belong to them and the reads start at 40. The store is a new
    // one, so nothing in it stems from the first reading.
    after.Take(writes, std::span(answers).first(writes.size()));
    after.Take(reads, std::span(answers).subspan(writes.size()));
    const std::vector<std::uint32_t> changed = after.store.GetDifferingParameterIds(before.store);
    // Exactly these ids may differ, in this order. Any other one means that a value did not
    // survive being read, written and read again.
    CHECK(changed == std::vector<std::uint32_t>{config_change_counter, STX_count, ACK_count});
}
