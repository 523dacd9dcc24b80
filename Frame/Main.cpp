#include "Frame/BareDtm.h"
#include "Frame/ParentChannel.h"
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"
#include "Framework/Infrastructure/BaseException.h"
#include "Framework/Infrastructure/Conversions.h"
#include "Framework/Infrastructure/Xml/XmlUtilities.h"

#include <bit>
#include <filesystem>
#include <fmt/format.h>
#include <iostream>

namespace
{
constexpr std::string_view usage = R"(usage: frame [--transmitter PROGRAM] [OPTION]...
Connects to the transmitter and shows its identity and its primary value.
  --transmitter PROGRAM  plays the device in place of the simulated transmitter
All further options go to that program; the simulated transmitter shows its own with `transmitter --help`.
)";

// The simulated transmitter stands beside this program.
std::vector<std::string> ReadCommand(int count, char** arguments)
{
    std::vector<std::string> command(arguments + 1, arguments + count);
    if (command.empty() || command.front() != "--transmitter")
        command.insert(command.begin(), std::filesystem::canonical("/proc/self/exe").replace_filename("transmitter"));
    else if (command.size() > 1)
        command.erase(command.begin());
    else
        throw std::invalid_argument("--transmitter needs a value");
    return command;
}

std::vector<std::uint8_t> Read(CHartAccessSynchron& access, std::uint8_t command, std::size_t length)
{
    CDataExchangeStatus status;
    const std::vector<std::uint8_t> bytes = CConversions::to_byte_array(access.DataExchange(command, {}, status));
    if (status.kind == CDataExchangeStatus::Kind::CommunicationStatus)
        throw std::runtime_error(fmt::format("command {}: communication error {:#04x}", command, status.code));
    if (status.code != 0)
        throw std::runtime_error(fmt::format("command {}: response code {}", command, status.code));
    if (bytes.size() < length)
        throw std::runtime_error(fmt::format("command {}: the answer has only {} bytes", command, bytes.size()));
    return bytes;
}

void Show(CHartAccessSynchron& access)
{
    const auto identity = Read(access, 0, 12);
    std::cout << fmt::format("device type {:02X}{:02X}, revision {}, device id {:02X}{:02X}{:02X}\n", identity[1],
                             identity[2], identity[5], identity[9], identity[10], identity[11]);
    const auto value = Read(access, 1, 5);
    const std::uint32_t bits = value[1] << 24U | value[2] << 16U | value[3] << 8U | value[4];
    std::cout << fmt::format("primary value {:.2f} (unit code {})\n", std::bit_cast<float>(bits), value[0]);
}

// A failure that the channel reports carries the whole document.
std::string Describe(const CBaseException& error)
{
    if (error.Code() != ErrorCode::FdtCommunicationError)
        return error.GetDescription();
    return CXMLUtilities::GetNodeValue(Xml::Document::Parse(error.GetDescription()), "//@communicationError");
}

void Run(const std::vector<std::string>& command)
{
    const CParentChannel channel(command);
    CBareDtm dtm(channel.GetCommunication());
    CCommunicationProvider provider;
    provider.Initialize(dtm, dtm);
    CHartAccessSynchron access;
    access.SetCommunicationProvider(&provider);
    access.Connect();
    Show(access);
    access.Disconnect();
}
}

int main(int count, char** arguments)
{
    try
    {
        if (count > 1 && std::string_view(arguments[1]) == "--help")
            std::cout << usage;
        else
            Run(ReadCommand(count, arguments));
        return 0;
    }
    catch (const CBaseException& error)
    {
        std::cerr << fmt::format("frame: {}: {}\n", error.GetErrorMessage(), Describe(error));
    }
    catch (const std::exception& error)
    {
        std::cerr << "frame: " << error.what() << '\n';
    }
    return 1;
}
