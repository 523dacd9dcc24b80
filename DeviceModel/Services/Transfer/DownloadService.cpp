/*
 * Writes the offline data set to the device and runs the commands that belong to it, on top of the
 * steps shared with other transfers. HandleUnappliedData comes first and settles open edits with
 * the user; PerformDownloadToDevice then does the transfer. After a failed or stopped run, the
 * values held for the device are invalidated.
 */
#include "DeviceModel/Services/Transfer/DownloadService.h"

#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/LanguageSupport.h"

CDownloadService::CDownloadService(std::span<const std::uint32_t> parameterIds,
                                   std::span<const CCommandIdentifier> commands, CCommunicationService& communication,
                                   CHARTIdentificationService& identification, DeviceContext& context)
    : CTransferService(parameterIds, commands, "DOWNLOAD_SERVICE_PROGRESS", communication, identification, context)
{
}

bool CDownloadService::HandleUnappliedData()
{
    CVirtualMemory& dataSet = m_context.stores.GetVirtualMemory(CParameters::offline);
    // The lock is held for the check alone and not while the user is being asked, which may take
    // long. It is taken again for dropping the edits.
    const auto isModified = [&] {
        const auto lock = LockValues(dataSet);
        return dataSet.IsModified();
    };
    if (!isModified())
        return true;
    if (!m_context.host.AskUser(GetLanguageText("DOWNLOAD_SERVICE_PROGRESS"),
                                GetLanguageText("DOWNLOAD_SERVICE_UNAPPLIED_DATA")))
        return false;
    const auto lock = LockValues(dataSet);
    dataSet.CancelEdit();
    return true;
}

TransferResult CDownloadService::PerformDownloadToDevice(const std::stop_token& abort)
{
    if (!IsDeviceReady())
        return TransferResult::Failure;

    // Set by the first progress report. If a run ends before that, the user gets no message about
    // a partial download.
    bool isBegun = false;
    bool isComplete = false;
    const auto report = [&](std::size_t done, std::size_t) {
        isBegun = true;
        Report(done);
    };
    const TransferResult result = Run([&](CVirtualMemory& dataSet) {
        // The commands run only when all parameters were written. isComplete is kept outside the
        // lambda because Run can still end without success after this part has succeeded.
        isComplete = m_communication.WriteParameters(GetParameterIds(), dataSet, abort, report) &&
                     ExecuteCommands(dataSet, abort);
        return isComplete;
    });
    // If everything was sent but the result is still no success, the text says that it was not
    // kept; if the sending stopped halfway, it says that the download is incomplete.
    if (isBegun && result != TransferResult::Success)
        m_context.host.SignalError(
            GetLanguageText(isComplete ? "DOWNLOAD_SERVICE_NOT_KEPT" : "DOWNLOAD_SERVICE_INCOMPLETE"));
    if (result != TransferResult::Success)
    {
        // The device may have other values now than those that were read before.
        CVirtualMemory& device = m_context.stores.GetVirtualMemory(CParameters::online);
        const auto lock = LockValues(device);
        device.InvalidateDeviceValues();
    }
    return result;
}
