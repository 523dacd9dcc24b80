#include "DeviceModel/Services/Transfer/DownloadService.h"

#include "DeviceModel/Services/DeviceModelHost.h"
#include "DeviceModel/Services/Parameters.h"
#include "Infrastructure/LanguageSupport.h"

CDownloadService::CDownloadService(std::span<const std::uint32_t> parameterIds, CCommunicationService& communication,
                                   CHARTIdentificationService& identification, const CParameters& parameters,
                                   const CCommonServices& services, IDeviceModelHost& host)
    : CTransferService(parameterIds, "DOWNLOAD_SERVICE_PROGRESS", communication, identification, parameters, services,
                       host)
{
}

bool CDownloadService::HandleUnappliedData()
{
    CVirtualMemory& dataSet = m_parameters.GetVirtualMemory(CParameters::offline);
    const auto isModified = [&] {
        const auto lock = LockValues(dataSet);
        return dataSet.IsModified();
    };
    if (!isModified())
        return true;
    if (!m_host.AskUser(GetLanguageText("DOWNLOAD_SERVICE_PROGRESS"),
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

    const TransferResult result = Run([&](CVirtualMemory&) {
        return !abort.stop_requested() && m_communication.WriteParameters(GetParameterIds(), ReportUntil(abort));
    });
    // Also after a failure: the data set remembers that the device was changed.
    m_host.PublishDataSet();
    return result;
}
