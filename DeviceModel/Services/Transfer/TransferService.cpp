#include "DeviceModel/Services/Transfer/TransferService.h"

#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Services/CommonServices.h"
#include "DeviceModel/Services/DeviceModelHost.h"
#include "DeviceModel/Services/Parameters.h"
#include "Infrastructure/LanguageSupport.h"

#include <algorithm>

CTransferService::CTransferService(std::span<const std::uint32_t> parameterIds, std::string_view titleKey,
                                   CCommunicationService& communication, CHARTIdentificationService& identification,
                                   const CParameters& parameters, const CCommonServices& services,
                                   IDeviceModelHost& host)
    : m_communication(communication), m_parameters(parameters), m_host(host), m_parameterIds(parameterIds),
      m_titleKey(titleKey), m_identification(identification), m_services(services)
{
}

bool CTransferService::IsDeviceReady()
{
    const std::string title = GetLanguageText(m_titleKey);
    m_host.SignalProgress(title, 0, true);
    if (m_identification.IsExpectedDeviceTypeConnected())
        return true;
    m_host.SignalProgress(title, 100, false);
    m_host.SignalError(m_identification.GetErrorMessage());
    return false;
}

TransferResult CTransferService::Run(const Transfer& transfer)
{
    CVirtualMemory& dataSet = m_parameters.GetVirtualMemory(CParameters::offline);
    const CStoreSelection selection(m_parameters, dataSet);
    CVirtualMemory::Contents before;
    {
        const auto lock = LockValues(dataSet);
        before = dataSet.GetContents();
    }

    auto result = TransferResult::Failure;
    try
    {
        result = transfer(dataSet) ? TransferResult::Success : TransferResult::Aborted;
    }
    catch (...)
    {
        m_services.GetLogger().Log(GetLanguageText(m_titleKey), CBaseException::FromCurrent());
    }

    if (result == TransferResult::Success)
        m_host.SetDataSetState(Fdt::DataSetState::AllDataLoaded);
    else
    {
        const auto lock = LockValues(dataSet);
        dataSet.PutBack(std::move(before));
    }
    m_host.SignalProgress(GetLanguageText(m_titleKey), 100, false);
    return result;
}

CCommunicationService::Progress CTransferService::ReportUntil(const std::stop_token& abort) const
{
    return [this, abort](std::size_t done, std::size_t total) {
        const std::size_t percent = std::min<std::size_t>(99, 100 * done / total);
        m_host.SignalProgress(GetLanguageText(m_titleKey), static_cast<int>(percent), true);
        return !abort.stop_requested();
    };
}
