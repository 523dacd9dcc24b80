#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Services/Transfer/TransferService.h"

// Reads the device's values into the data set. Edits that were not applied are dropped.
class CUploadService : public CTransferService
{
public:
    CUploadService(std::span<const std::uint32_t> parameterIds, std::span<const CCommandIdentifier> commands,
                   CCommunicationService& communication, CHARTIdentificationService& identification,
                   DeviceContext& context);

    // Connects when needed. A stop takes effect before the next command.
    TransferResult PerformUploadFromDevice(const std::stop_token& abort = {});
};
