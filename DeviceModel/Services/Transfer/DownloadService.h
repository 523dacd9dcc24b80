#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Services/Transfer/TransferService.h"

// Writes the data set to the device. What has been written when a download ends early stays in the device.
class CDownloadService : public CTransferService
{
public:
    CDownloadService(std::span<const std::uint32_t> parameterIds, std::span<const CCommandIdentifier> commands,
                     CCommunicationService& communication, CHARTIdentificationService& identification,
                     DeviceContext& context);

    // To be asked before a download: edits that were not applied are dropped if the user agrees. False when not.
    bool HandleUnappliedData();
    // Connects when needed. A stop takes effect before the next command.
    TransferResult PerformDownloadToDevice(const std::stop_token& abort = {});
};
