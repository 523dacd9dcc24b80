#include "Framework/Core/OnlineSession.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"

#include <optional>
#include <utility>

bool COnlineSession::Prepare(const std::stop_token& stop)
{
    if (m_identity == Identity::Unchecked)
        CheckDeviceIdentity();
    if (m_identity == Identity::Expected && !m_dtm.Device().GetOnlineConsistencyService().IsEnabled())
        ReadConsistentValues(stop);
    const std::scoped_lock lock(m_lock);
    m_isAnnounced = false;
    m_cancel = {}; // a cancellation ends one preparation
    return m_identity == Identity::Expected;
}

void COnlineSession::ReadConsistentValues(const std::stop_token& stop)
{
    const std::stop_source cancel = [this] {
        const std::scoped_lock lock(m_lock);
        return m_cancel;
    }();
    const std::stop_callback forward(stop, [&] { cancel.request_stop(); });
    // The reading takes long; what came at its begin is not old at its end.
    constexpr std::uint32_t whileReading = 240;
    m_dtm.Device().GetUIService().SetValueAgeLimit(whileReading);
    if (!m_dtm.Device().GetOnlineConsistencyService().CreateConsistentOnlineDataSet(cancel.get_token()))
        m_identity = Identity::Unchecked;
    m_dtm.Device().GetUIService().SetValueAgeLimit(CParameterDescriptionBuilder::defaultValueAgeLimit);
}

void COnlineSession::CheckDeviceIdentity()
{
    CHARTIdentificationService& identification = m_dtm.Device().GetIdentificationService();
    const std::string online(onlineUserInterface);
    m_dtm.GetUIManager().NotifyControl(online, Notification::IdentityCheckStarted, {});
    const bool isExpected = identification.IsExpectedDeviceTypeConnected();
    m_identity = isExpected ? Identity::Expected : Identity::Other;
    m_dtm.GetUIManager().NotifyControl(online, Notification::IdentityCheckFinished, isExpected ? "1" : "2");
    if (isExpected)
        return;
    CUserDialog(m_dtm.GetContainerServices())
        .ShowMessage(Fdt::MessageType::Stop, GetLanguageText("DTMCOREIMPL_DEVICE_IDENTITY_DLG_TITLE"),
                     identification.GetErrorMessage());
    m_dtm.CloseConnection();
}

void COnlineSession::Announce()
{
    const std::scoped_lock lock(m_lock);
    m_isAnnounced = true;
}

void COnlineSession::CancelPreparation()
{
    const auto announced = [this]() -> std::optional<std::stop_source> {
        const std::scoped_lock lock(m_lock);
        return std::exchange(m_isAnnounced, false) ? std::optional(m_cancel) : std::nullopt;
    }();
    if (!announced)
        return;
    announced->request_stop();
    m_identity = Identity::Unchecked;
}

bool COnlineSession::IsIdentityCheckNeeded()
{
    Identity other = Identity::Other;
    m_identity.compare_exchange_strong(other, Identity::Unchecked);
    return m_identity != Identity::Expected;
}
