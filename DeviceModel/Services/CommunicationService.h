#pragma once

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Context/DeviceContext.h"

#include <cstdint>
#include <functional>
#include <span>

class CPrimitiveParameter;
class IOperations;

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

    // What cannot be read, by its nature or now, is passed over; so below.
    void ReadParameter(std::uint32_t id, CVirtualMemory& store);
    // When the device's own store is written and the write fails, its values are not valid until they are read again.
    void WriteParameter(std::uint32_t id, CVirtualMemory& store, Dependents dependents);

    // Hears how far the list is done. False ends the work before the next command.
    using Progress = std::function<bool(std::size_t done, std::size_t total)>;
    // Reads all of them, sending no command for a value that came with another. False when the progress ended it.
    bool ReadParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store, const Progress& progress);
    // Writes all of them. A command that carries several is sent once, and the device's further status is read once at
    // most. Where the device answers with another value than the one sent, the store has it, too, and the user is told.
    bool WriteParameters(std::span<const std::uint32_t> ids, CVirtualMemory& store, const Progress& progress);
    // Commands that belong to no parameter.
    bool ExecuteCommands(std::span<const CCommandIdentifier> commands, CVirtualMemory& store, const Progress& progress);

private:
    using Action = std::uint32_t (CPrimitiveParameter::*)() const;

    void ReadParameter(std::uint32_t id, CExchange& exchange);
    void WriteParameter(std::uint32_t id, CExchange& exchange);
    void Read(std::uint32_t id, CExchange& exchange);
    // Names the entry that a failure is about: the command carries others, too.
    void Write(std::uint32_t id, CExchange& exchange, std::uint32_t& entry);
    void ReadDecidingParameters(const CCommandAssembler& assembler, CExchange& exchange);
    void ReadMissingUnits(const CCommandAssembler& assembler, CExchange& exchange);
    // False when the user has chosen another unit meanwhile, to which the entry was converted: all begins anew.
    bool ReadCompanions(std::uint32_t id, CVirtualMemory& store);
    void ReadDependentParameters(std::uint32_t id, CVirtualMemory& store);
    void CheckNumbers(std::uint32_t id, CVirtualMemory& store) const;
    void InvalidateWritten(std::uint32_t id, CVirtualMemory& store) const;
    bool ExecuteActions(std::span<CPrimitiveParameter* const> parameters, Action action) const;
    [[noreturn]] void Fail(std::uint32_t id, const CVirtualMemory& store, std::string_view logMessage,
                           std::string_view textKey) const;

    CHARTCommunicationService& m_hart;
    DeviceContext& m_context;
    IOperations* m_operations = nullptr;
};
