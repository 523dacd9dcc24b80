#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/CommunicationService.h"

#include <cstdint>
#include <functional>
#include <span>
#include <stop_token>
#include <string_view>
#include <vector>

class CHARTIdentificationService;

enum class TransferResult
{
    Success,
    Failure, // the frame was told why
    Aborted,
};

// What upload and download have in common: they move the values of the data set, one after the other, and whatever goes
// wrong leaves the data set as it was. One transfer at a time.
class CTransferService
{
public:
    // In the order of transfer.
    std::span<const std::uint32_t> GetParameterIds() const { return m_parameterIds; }
    // What this one device has beside the others of its type, or lacks. Not while a transfer runs.
    void AddParameterId(std::uint32_t id);
    // The first of this id.
    void RemoveParameterId(std::uint32_t id);

protected:
    CTransferService(std::span<const std::uint32_t> parameterIds, std::span<const CCommandIdentifier> commands,
                     std::string_view titleKey, CCommunicationService& communication,
                     CHARTIdentificationService& identification, DeviceContext& context);

    // Begins every transfer. False, and the frame was told, when the device is not there or another one.
    bool IsDeviceReady();
    // False when the transfer was aborted on the way. Failures are thrown.
    using Transfer = std::function<bool(CVirtualMemory& dataSet)>;
    TransferResult Run(const Transfer& transfer);
    // After the parameters. False when it was aborted.
    bool ExecuteCommands(CVirtualMemory& dataSet, const std::stop_token& abort);
    // Moves the frame's display.
    void Report(std::size_t done) const;

    CCommunicationService& m_communication;
    DeviceContext& m_context;

private:
    void SetParameterIds(std::vector<std::uint32_t> ids);

    std::span<const std::uint32_t> m_parameterIds;
    std::vector<std::uint32_t> m_ownParameterIds; // when they are no longer the description's
    std::span<const CCommandIdentifier> m_commands;
    std::string_view m_titleKey;
    CHARTIdentificationService& m_identification;
};
