/*
 * Plays the device line by line: a command comes in on standard input, and its answer, if there is
 * one, goes out on standard output. Run reads each line, ParseLine turns it into a Request, and
 * CStation has the transmitter execute it and adds the faults that the options ask for. CStation
 * keeps state from one line to the next, the remaining busy answers and the number of answers
 * given, so the order of the lines matters. A malformed line is reported on standard error and the
 * loop goes on.
 */
#include "Frame/Transmitter/Options.h"

#include <fmt/format.h>
#include <fstream>
#include <iostream>
#include <thread>

namespace
{
struct Request
{
    int command;
    std::string data;
};

// Throws std::invalid_argument with what is wrong.
Request ParseLine(std::string_view line)
{
    const auto blank = line.find(' ');
    if (blank == line.npos)
        throw std::invalid_argument("expected COMMAND DATA");
    const auto command = ParseNumber(line.substr(0, blank));
    if (!command || *command < 0 || *command > 255)
        throw std::invalid_argument("the command is a number from 0 to 255");
    const std::string_view data = line.substr(blank + 1);
    // ParseBytes takes an empty text for zero bytes, so the test of data.empty() below is what
    // keeps "3 " from passing for "3 -".
    const auto bytes = data == "-" ? std::string() : ParseBytes(data);
    if (!bytes || data.empty() || bytes->size() > 255)
        throw std::invalid_argument("the data are up to 255 bytes in upper-case hexadecimal, or '-'");
    return {*command, *bytes};
}

std::string ToText(std::string_view bytes)
{
    std::string text;
    for (const unsigned char byte : bytes)
        text += fmt::format("{:02X}", byte);
    return text.empty() ? "-" : text;
}

// Preambles, delimiter, address, command, length and check byte go with the data, eleven bits each.
void WaitForLine(std::size_t requestBytes, std::size_t answerBytes)
{
    // For command 0, with no data in the request and 22 bytes in the answer, that is 14 + 0 + 14 +
    // 2 + 22 = 52 bytes, and 1000 * 11 * 52 / 1200 gives 476 ms.
    constexpr std::size_t frame = 14, status = 2, bits = 11, baud = 1200;
    const std::size_t bytes = frame + requestBytes + frame + status + answerBytes;
    std::this_thread::sleep_for(std::chrono::milliseconds(1000 * bits * bytes / baud));
}

// The transmitter with the faults that the options ask for.
class CStation
{
public:
    explicit CStation(const Options& options) : m_options(options), m_transmitter(options.instrument) {}

    // The line to answer with, if any.
    std::optional<std::string> Answer(const Request& request)
    {
        if (m_options.isSilent)
            return {};
        const auto answer = m_transmitter.Execute(request.command, request.data, Refusal(request));
        if (!answer)
            return {};
        if (m_options.isSlow)
            WaitForLine(request.data.size(), answer->data.size());
        // Counts answers, not lines, and only once the transmitter has given one: with 3, the
        // third, sixth and ninth are replaced.
        if (m_options.noise != 0 && ++m_answers % m_options.noise == 0)
            return fmt::format("{} comm 136", request.command); // parity error
        return fmt::format("{} {} {} {}", request.command, answer->responseCode, answer->deviceStatus,
                           ToText(answer->data));
    }

private:
    // The response code that the options put in place of the command's own, or 0.
    int Refusal(const Request& request)
    {
        constexpr int busy = 32;
        const auto& [command, data] = request;
        // These commands neither get the busy answer nor use up its count, but a refusal set for
        // them still applies.
        const bool isIdentification = command == 0 || command == 11 || command == 21;
        if (!isIdentification && m_options.busyAnswers > 0)
        {
            --m_options.busyAnswers;
            return busy;
        }
        // Command 31 is looked up by the number in its first two data bytes: 04 01 gives 4 * 256 +
        // 1 = 1025. Without the casts a byte above 127 could count as negative.
        const bool isExtended = command == 31 && data.size() >= 2;
        const auto refusal = m_options.refusals.find(
            isExtended ? static_cast<unsigned char>(data[0]) << 8 | static_cast<unsigned char>(data[1]) : command);
        return refusal == m_options.refusals.end() ? 0 : refusal->second;
    }

    Options m_options;
    CTransmitter m_transmitter;
    int m_answers = 0;
};

void Run(const Options& options)
{
    std::ofstream log;
    if (!options.log.empty())
    {
        log.open(options.log);
        if (!log)
            throw std::runtime_error(fmt::format("cannot write to '{}'", options.log));
    }
    CStation station(options);
    for (std::string line; std::getline(std::cin, line);)
    {
        // Written before parsing, so that malformed lines are logged too.
        if (log.is_open())
            log << line << std::endl;
        try
        {
            // std::endl flushes; otherwise the answer could stay in the buffer while the other
            // side waits for it.
            if (const auto answer = station.Answer(ParseLine(line)))
                std::cout << *answer << std::endl;
        }
        catch (const std::invalid_argument& error)
        {
            std::cerr << fmt::format("transmitter: '{}': {}", line, error.what()) << std::endl;
        }
    }
}
}

int main(int count, char** arguments)
{
    try
    {
        const Options options = ReadOptions(count, arguments);
        if (options.wantsHelp)
            std::cout << usage;
        else
            Run(options);
        return 0;
    }
    catch (const std::invalid_argument& error)
    {
        // std::invalid_argument is a std::exception too, so its handler has to stand first, or a
        // wrong option would end with 1 instead of 2.
        std::cerr << "transmitter: " << error.what() << "; --help lists all options" << std::endl;
        return 2;
    }
    catch (const std::exception& error)
    {
        std::cerr << "transmitter: " << error.what() << std::endl;
        return 1;
    }
}
