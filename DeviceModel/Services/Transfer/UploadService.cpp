/*
 * Uploads in three steps inside the base class's Run: drop pending edits, read the parameters and
 * then execute the commands, and at last update and apply. An exception or a false from any step
 * reaches Run, which restores the former contents.
 */
#include "DeviceModel/Services/Transfer/UploadService.h"

#include "DeviceModel/Parameters/VirtualMemory.h"

CUploadService::CUploadService(std::span<const std::uint32_t> parameterIds,
                               std::span<const CCommandIdentifier> commands, CCommunicationService& communication,
                               CHARTIdentificationService& identification, DeviceContext& context)
    : CTransferService(parameterIds, commands, "UPLOAD_SERVICE_PROGRESS", communication, identification, context)
{
}

TransferResult CUploadService::PerformUploadFromDevice(const std::stop_token& abort)
{
    if (!IsDeviceReady())
        return TransferResult::Failure;

    return Run([&](CVirtualMemory& dataSet) {
        {
            // The lock ends with this block, before the slow exchange with the device begins.
            const auto lock = LockValues(dataSet);
            dataSet.CancelEdit();
        }
        const auto report = [this](std::size_t done, std::size_t) { Report(done); };
        if (!m_communication.ReadParameters(GetParameterIds(), dataSet, abort, report) ||
            !ExecuteCommands(dataSet, abort))
            return false;

        // One lock spans both calls, so that other holders of it do not see updated values that
        // are not yet applied.
        const auto lock = LockValues(dataSet);
        dataSet.RunAllUpdaters();
        dataSet.ApplyEdit();
        return true;
    });
}
