/*
 * Runs a transfer with the data set as all or nothing. Run keeps a copy of the offline store's
 * contents, calls the function that a derived service hands in, and puts the copy back unless that
 * succeeds and the host keeps the data. IsDeviceReady opens the progress display that Run closes
 * at its end, so a derived service calls it first. Parameters and commands count as one range of
 * progress, the parameters first.
 */
#include "DeviceModel/Services/Transfer/TransferService.h"

#include "DeviceModel/Commands/HartIdentificationService.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/LanguageSupport.h"

#include <algorithm>

CTransferService::CTransferService(std::span<const std::uint32_t> parameterIds,
                                   std::span<const CCommandIdentifier> commands, std::string_view titleKey,
                                   CCommunicationService& communication, CHARTIdentificationService& identification,
                                   DeviceContext& context)
    : m_communication(communication), m_context(context), m_parameterIds(parameterIds), m_commands(commands),
      m_titleKey(titleKey), m_identification(identification)
{
}

void CTransferService::AddParameterId(std::uint32_t id)
{
    // Works on a copy, as m_parameterIds may view m_ownParameterIds, whose buffer SetParameterIds
    // replaces.
    std::vector<std::uint32_t> ids(m_parameterIds.begin(), m_parameterIds.end());
    ids.push_back(id);
    SetParameterIds(std::move(ids));
}

void CTransferService::RemoveParameterId(std::uint32_t id)
{
    std::vector<std::uint32_t> ids(m_parameterIds.begin(), m_parameterIds.end());
    if (const auto found = std::ranges::find(ids, id); found != ids.end())
        ids.erase(found);
    SetParameterIds(std::move(ids));
}

void CTransferService::SetParameterIds(std::vector<std::uint32_t> ids)
{
    m_ownParameterIds = std::move(ids);
    // The span has to be set again after each change, since the old buffer is gone.
    m_parameterIds = m_ownParameterIds;
}

bool CTransferService::IsDeviceReady()
{
    const std::string title = GetLanguageText(m_titleKey);
    m_context.host.SignalProgress(title, 0, true);
    if (m_identification.IsExpectedDeviceTypeConnected())
        return true;
    m_context.host.SignalProgress(title, 100, false);
    m_context.host.SignalError(GetLanguageText("ERROR_CONNECTED_DEVICE") + " " + m_identification.GetErrorMessage());
    return false;
}

TransferResult CTransferService::Run(const Transfer& transfer)
{
    CVirtualMemory& dataSet = m_context.stores.GetVirtualMemory(CParameters::offline);
    CVirtualMemory::Contents before;
    {
        // Held for the copy alone and not during the transfer, so the function passed in locks the
        // values itself.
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
        m_context.GetLogger().Log(GetLanguageText(m_titleKey), CBaseException::FromCurrent());
    }

    // The host is asked only after a success. Its refusal counts as a failure, so the values go
    // back as well.
    if (result == TransferResult::Success && !m_context.host.KeepTransferredData())
        result = TransferResult::Failure;
    if (result != TransferResult::Success)
    {
        const auto lock = LockValues(dataSet);
        dataSet.PutBack(std::move(before));
    }
    m_context.host.SignalProgress(GetLanguageText(m_titleKey), 100, false);
    return result;
}

bool CTransferService::ExecuteCommands(CVirtualMemory& dataSet, const std::stop_token& abort)
{
    return m_communication.ExecuteCommands(
        m_commands, dataSet, abort, [this](std::size_t done, std::size_t) { Report(m_parameterIds.size() + done); });
}

void CTransferService::Report(std::size_t done) const
{
    // With 8 parameters and 2 commands, the first command done makes 9 of 10, thus 90. The limit
    // of 99 leaves 100 to the call that closes the display.
    const std::size_t percent = std::min<std::size_t>(99, 100 * done / (m_parameterIds.size() + m_commands.size()));
    m_context.host.SignalProgress(GetLanguageText(m_titleKey), static_cast<int>(percent), true);
}
