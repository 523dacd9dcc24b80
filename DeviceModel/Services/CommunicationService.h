#pragma once

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Parameters/ValueUnit.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <stop_token>

class CPrimitiveParameter;
class IOperations;

// Work that was asked to stop: who asked knows, and nobody else was told. What has been done by then stays.
struct CStoppedException : CBaseException
{
    using CBaseException::CBaseException;
};

// Reads and writes parameters: the values are those of the given store. Around each command run the methods that the
// device's description asks for. A failure is reported to the frame and thrown with the parameter's name.
class CCommunicationService
{
public:
    // What happens to the values that depend on a written one, such as those whose unit it is.
    enum class Dependents
    {
        Keep,
        ReadAgain,
    };

    CCommunicationService(CHARTCommunicationService& hart, DeviceContext& context) : m_hart(hart), m_context(context) {}

    // The methods can only run from then on.
    void SetOperations(IOperations& operations) { m_operations = &operations; }

    // What cannot be read, by its nature or now, is passed over; so below. Throws CStoppedException when it is asked to
    // stop before the value has come.
    void ReadParameter(std::uint32_t id, CExchange& exchange);
    void ReadParameter(std::uint32_t id, CVirtualMemory& store);
    // When the device's own store is written and the write fails, its values are not valid until they are read again.
    // Throws CStoppedException when it is asked to stop before the device has got the value.
    void WriteParameter(std::uint32_t id, CVirtualMemory& store, Dependents dependents,
                        const std::stop_token& stop = {});

    // Hears how far the list is done.
    using Progress = std::function<void(std::size_t done, std::size_t total)>;
    // Reads all of them, sending no command for a value that came with another. False when it was asked to stop.
    bool ReadParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store, const std::stop_token& stop = {},
                        const Progress& progress = {});
    // Writes all of them. A command that carries several is sent once, and the device's further status is read once at
    // most. Where the device answers with another value than the one sent, the store has it, too, and the user is told.
    bool WriteParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store, const std::stop_token& stop,
                         const Progress& progress);
    // Commands that belong to no parameter.
    bool ExecuteCommands(std::span<const CCommandIdentifier> commands, CVirtualMemory& store,
                         const std::stop_token& stop, const Progress& progress);

private:
    using Action = std::uint32_t (CPrimitiveParameter::*)() const;

    // Of what a write command carries besides the value.
    enum class Companions
    {
        AsTheyAre,
        ReadFirst,
    };

    void WriteParameter(std::uint32_t id, CExchange& exchange, Companions companions);
    // Answers the unit in which the device will take the entry.
    ValueUnit ReadCompanions(std::uint32_t id, const CCommandIdentifier& identifier, const CExchange& exchange);
    // False, and nothing was sent, when the entry stands in another unit than the given one by now. Names the entry
    // that a failure is about: the command carries others, too.
    bool Write(std::uint32_t id, const CCommandIdentifier& identifier, CExchange& exchange,
               const std::optional<ValueUnit>& unit, std::uint32_t& entry);
    void Read(std::uint32_t id, CExchange& exchange);
    void ReadDecidingParameters(const CCommandAssembler& assembler, CExchange& exchange);
    void ReadMissingUnits(const CCommandAssembler& assembler, CExchange& exchange);
    void ReadDependentParameters(std::uint32_t id, CVirtualMemory& store, const std::stop_token& stop);
    void CheckNumbers(std::uint32_t id, CVirtualMemory& store) const;
    void InvalidateWritten(std::uint32_t id, CVirtualMemory& store) const;
    bool ExecuteActions(std::span<CPrimitiveParameter* const> parameters, Action action) const;
    [[noreturn]] void Fail(std::uint32_t id, const CVirtualMemory& store, std::string_view logMessage,
                           std::string_view textKey) const;

    CHARTCommunicationService& m_hart;
    DeviceContext& m_context;
    IOperations* m_operations = nullptr;
};
