/*
 * Guards work with the device: on the worker, Prepare checks the connection, then the device's
 * identity, then reads a consistent set of values if there is none yet. The result is kept in
 * m_identity, which other threads may set back to Unchecked so that the next preparation checks
 * again. The device, the announcement and its stop source are shared under m_lock. When the device
 * turns out to be silent or replaced, its online values are invalidated and the waiting reads are
 * dropped.
 */
#include "Framework/Core/OnlineSession.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <memory>
#include <utility>

bool COnlineSession::Prepare(const std::stop_token& stop, const Device& device, const std::stop_token& cancel)
{
    if (stop.stop_requested())
        return false;
    CheckConnection();
    if (m_identity == Identity::Unchecked)
        CheckDeviceIdentity(stop);
    // IsMeant comes second, so that after a failed identity check the user does not get a second
    // message about another device.
    const bool isMeant = m_identity == Identity::Expected && IsMeant(device);
    if (isMeant && !m_dtm.Device().GetOnlineConsistencyService().IsEnabled())
        ReadConsistentValues(stop, cancel);
    const std::scoped_lock lock(m_lock);
    // The tokens differ when a cancellation has replaced m_cancel since; a newer announcement must
    // then stay. A default token has no stop state and so never matches either.
    if (cancel == m_cancel.get_token())
        m_isAnnounced = false;
    // Looked at again, because a failed reading or a cancellation has set it to Unchecked in the
    // meantime.
    return isMeant && m_identity == Identity::Expected;
}

bool COnlineSession::IsMeant(const Device& device) const
{
    // A request that names no device is meant for whichever one is there.
    if (!device || device == GetDevice())
        return true;
    m_dtm.GetNotification().SignalError(Text::Format(GetLanguageText("ERROR_OTHER_DEVICE"), device->number));
    return false;
}

COnlineSession::Device COnlineSession::GetDevice() const
{
    const std::scoped_lock lock(m_lock);
    return m_device;
}

void COnlineSession::TakeDevice()
{
    const Device device = m_dtm.Device().GetIdentificationService().GetDevice();
    // The lock covers the exchange alone and is released before ForgetValues, which takes the lock
    // of the values and that of the worker.
    const Device before = [&] {
        const std::scoped_lock lock(m_lock);
        return std::exchange(m_device, device);
    }();
    // The first device found has no predecessor whose values could be shown by mistake.
    if (!before || before == device)
        return;
    ForgetValues();
}

// What answers after a lost connection may be another device, with other values.
void COnlineSession::CheckConnection()
{
    // An empty connection counts as changed. Only Expected is taken back here; Other stays, and
    // Prepare goes on refusing without a new check until something such as IsIdentityCheckNeeded
    // sets it to Unchecked.
    const bool isSame = !m_connection.empty() && m_connection == m_dtm.GetCommunication().GetConnection();
    if (m_identity != Identity::Expected || isSame)
        return;
    Reset();
    m_dtm.Device().GetOnlineConsistencyService().Disable();
}

void COnlineSession::ReadConsistentValues(const std::stop_token& stop, const std::stop_token& cancel)
{
    // Joins both tokens into one for the service. A stop callback whose token is already stopped
    // runs at once, so an earlier cancellation is not lost. Only `cancel` needs Hurry here, since
    // CRequestWorker::Run has its own callback for `stop`.
    const auto end = std::make_unique<std::stop_source>(); // on the stack the compiler takes it for uninitialized
    const std::stop_callback stopped(stop, [&] { end->request_stop(); });
    const std::stop_callback cancelled(cancel, [&] {
        end->request_stop();
        m_dtm.GetCommunication().Hurry();
    });
    // The reading takes long; what came at its begin is not old at its end.
    constexpr std::uint32_t whileReading = 240;
    m_dtm.Device().GetUIService().SetValueAgeLimit(whileReading);
    if (!m_dtm.Device().GetOnlineConsistencyService().CreateConsistentOnlineDataSet(end->get_token()))
    {
        m_identity = Identity::Unchecked;
        GiveUpReads(); // each of them would begin it anew
    }
    m_dtm.Device().GetUIService().SetValueAgeLimit(CParameterDescriptionBuilder::defaultValueAgeLimit);
}

void COnlineSession::CheckDeviceIdentity(const std::stop_token& stop)
{
    CHARTIdentificationService& identification = m_dtm.Device().GetIdentificationService();
    const std::string online(Fdt::onlineUserInterface);
    m_dtm.GetUIManager().NotifyControl(online, Fdt::Notification::IdentityCheckStarted, {});
    const bool isExpected = identification.IsExpectedDeviceTypeConnected();
    if (isExpected)
        TakeDevice();
    m_connection = m_dtm.GetCommunication().GetConnection();
    // A device that does not answer may do so the next time.
    const bool isSilent = !isExpected && !identification.IsOtherDeviceConnected();
    // Three outcomes: the expected type gives Expected and "1"; another device gives Other and
    // "2"; no answer gives Unchecked and also "2", so the next preparation tries again.
    m_identity = isExpected ? Identity::Expected : isSilent ? Identity::Unchecked : Identity::Other;
    if (isSilent)
        ForgetValues();
    m_dtm.GetUIManager().NotifyControl(online, Fdt::Notification::IdentityCheckFinished, isExpected ? "1" : "2");
    // Who ends the communication need not hear that the device did not answer any more.
    const bool isTold = m_isSilenceTold.exchange(isSilent) && isSilent;
    if (isExpected || stop.stop_requested())
        return;
    if (!isTold)
        CUserDialog(m_dtm.GetContainerServices())
            .ShowMessage(Fdt::MessageType::Stop, GetLanguageText("DTMCOREIMPL_DEVICE_IDENTITY_DLG_TITLE"),
                         identification.GetErrorMessage());
    m_dtm.GetCommunication().GetAccess().Close();
}

void COnlineSession::OnReadFailed()
{
    // If the same device still answers, the failure concerns that one read, and the other values
    // and reads stay.
    if (m_dtm.Device().GetIdentificationService().IsSameDeviceConnected())
        return;
    Reset();
    ForgetValues();
    m_dtm.GetUIManager().NotifyControl(std::string(Fdt::onlineUserInterface), Fdt::Notification::IdentityCheckFinished,
                                       "2");
}

// The device is silent, or another one: what came a moment ago does not hold any more either.
void COnlineSession::ForgetValues()
{
    {
        // The block ends the lock before GiveUpReads, which locks the same store again for each
        // parameter through Invalidate.
        CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
        const auto lock = LockValues(online);
        online.InvalidateDeviceValues();
    }
    GiveUpReads();
}

void COnlineSession::GiveUpReads()
{
    std::vector<std::uint32_t> parameterIds;
    // The predicate runs under the worker's lock, so it only collects the ids; the controls are
    // notified after Drop has returned.
    m_dtm.GetWorker().Drop([&](const CommandRequest& request) {
        const bool isRead = request.kind == CommandRequest::Kind::ParameterRead;
        if (isRead)
            parameterIds.push_back(request.parameterId);
        return isRead;
    });
    for (const std::uint32_t id : parameterIds)
        Invalidate(id);
}

void COnlineSession::Invalidate(std::uint32_t parameterId)
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    const auto lock = LockValues(online);
    // Invalid first, then the notification, so that whoever reacts to it finds the value already
    // unknown.
    online.GetPrimitiveParameter(parameterId).SetValueValid(false);
    online.Notify(Fdt::Notification::ValueSet, parameterId);
}

std::stop_token COnlineSession::Announce()
{
    const std::scoped_lock lock(m_lock);
    m_isAnnounced = true;
    // Requests announced between two cancellations share one token, so one cancellation ends the
    // preparation of them all.
    return m_cancel.get_token();
}

void COnlineSession::CancelPreparation()
{
    // Made without a stop state, as it is overwritten below. m_cancel gets a fresh source there,
    // which keeps later announcements from being cancelled from the start.
    std::stop_source announced(std::nostopstate);
    {
        const std::scoped_lock lock(m_lock);
        if (!std::exchange(m_isAnnounced, false))
            return;
        announced = std::exchange(m_cancel, {});
    }
    // Outside the lock, because the stop callbacks run on this thread and go into the
    // communication.
    announced.request_stop();
    m_identity = Identity::Unchecked;
}

bool COnlineSession::IsIdentityCheckNeeded()
{
    m_isSilenceTold = false;
    Identity other = Identity::Other;
    // Turns only Other into Unchecked and leaves Expected alone, even if the worker changes the
    // state at the same time.
    m_identity.compare_exchange_strong(other, Identity::Unchecked);
    return m_identity != Identity::Expected;
}
