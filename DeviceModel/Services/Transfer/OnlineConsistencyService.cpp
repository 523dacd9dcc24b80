/*
 * Reads a selection of the device's values into the online store, evaluates the relations between
 * them and remembers whether that worked. The host is told of the start, the progress and the end,
 * and the end is announced after a failure or a cancellation too.
 */
#include "DeviceModel/Services/Transfer/OnlineConsistencyService.h"

#include "DeviceModel/Parameters/VirtualMemory.h"
#include "DeviceModel/Services/CommunicationService.h"
#include "Infrastructure/LanguageSupport.h"

#include <fmt/format.h>

bool COnlineConsistencyService::CreateConsistentOnlineDataSet(const std::stop_token& cancel, Selection selection)
{
    m_context.host.NotifyAll(Fdt::Notification::ConsistencyStarted, {});
    ReportProgress(0);
    // Stays "error" when an exception cuts the reading short, since the assignment below is then
    // never reached.
    std::string_view outcome = "error";
    try
    {
        outcome = ReadParameters(cancel, selection) ? "success" : "canceled";
    }
    catch (...)
    {
        m_context.GetLogger().Log("Reading the values of the device", CBaseException::FromCurrent());
    }
    // A cancelled or failed run also clears a flag that was set earlier.
    m_isConsistent = outcome == "success";

    // Sent whatever the outcome, so that a progress display is closed in any case; the outcome
    // itself follows separately.
    m_context.host.NotifyAll(Fdt::Notification::ConsistencyProgress, "100");
    m_context.host.NotifyAll(Fdt::Notification::ConsistencyFinished, std::string(outcome));
    m_context.host.SignalProgress({}, 100, false);
    return m_isConsistent;
}

bool COnlineConsistencyService::ReadParameters(const std::stop_token& cancel, Selection selection)
{
    CVirtualMemory& store = m_context.stores.GetVirtualMemory(CParameters::online);
    const std::vector<std::uint32_t> ids =
        selection == Selection::WithUpdaters ? store.GetParametersWithUpdaters() : store.GetReadableParameterIds();

    // Whole percent, rounded down: 3 of 8 gives 300 / 8 = 37.
    const auto report = [&](std::size_t done, std::size_t total) { ReportProgress(100 * done / total); };
    if (!m_communication.ReadParameters(ids, store, cancel, report))
        return false;

    // The lock is taken after the communication has ended. The updaters run once over the complete
    // set, and ApplyEdit then applies their results along with the values; a cancelled read gets
    // to neither.
    const auto lock = LockValues(store);
    store.RunAllUpdaters();
    store.ApplyEdit();
    return true;
}

void COnlineConsistencyService::ReportProgress(std::size_t percent)
{
    m_context.host.SignalProgress(GetLanguageText("ONLINE_CONSISTENCY_LOADING"), static_cast<int>(percent), true);
    m_context.host.NotifyAll(Fdt::Notification::ConsistencyProgress, fmt::to_string(percent));
}
