/*
 * Forwards the device model's requests to the DTM's UI manager, notification, dialogs, gate and
 * status. Two parts keep state: BeginMethod uses up the method that SetNextMethod left, and the
 * modified mark is set by SetIsModifiedInDevice and cleared by KeepTransferredData.
 */
#include "Framework/Core/DeviceModelHost.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"

void CDeviceModelHost::NotifyByFunctionId(const std::string& functionId, Fdt::Notification event,
                                          const std::string& payload)
{
    m_dtm.GetUIManager().NotifyControl(functionId, event, payload);
}

void CDeviceModelHost::NotifyAll(Fdt::Notification notification, const std::string& text)
{
    m_dtm.GetUIManager().NotifyAll(notification, text);
}

void CDeviceModelHost::SignalError(const std::string& message)
{
    m_dtm.GetNotification().SignalError(message);
}

void CDeviceModelHost::SignalProgress(const std::string& title, int percent, bool show)
{
    m_dtm.GetNotification().SignalProgress(title, percent, show);
}

void CDeviceModelHost::ShowError(const std::string& title, const std::string& message)
{
    CUserDialog(m_dtm.GetContainerServices()).ShowMessage(Fdt::MessageType::Stop, title, message);
}

void CDeviceModelHost::ShowInformation(const std::string& title, const std::string& message)
{
    // Posted, so the caller does not wait for the user. The texts are captured by value because
    // they must outlive this call.
    m_dtm.Post([this, title, message] {
        CUserDialog(m_dtm.GetContainerServices()).ShowMessage(Fdt::MessageType::Information, title, message);
    });
}

bool CDeviceModelHost::AskUser(const std::string& title, const std::string& question)
{
    // Any answer but Ok counts as a no.
    return CUserDialog(m_dtm.GetContainerServices())
               .Ask({Fdt::MessageType::Question, title, question, Fdt::Buttons::OkCancel, Fdt::Button::Cancel}) ==
           Fdt::Button::Ok;
}

std::shared_ptr<void> CDeviceModelHost::BeginMethod()
{
    // Taken out at once, so an accepted method serves one begin only. The next begin without
    // SetNextMethod finds no pass and no stop request.
    const AcceptedMethod accepted = std::exchange(m_nextMethod, {});
    if (accepted.stop.stop_requested() || !m_dtm.GetGate().Accepts(CGate::Use::Method))
        return nullptr;
    // A pass from the acceptance is carried on; otherwise a new one is begun here.
    return accepted.pass ? accepted.pass : m_dtm.GetGate().Begin(CGate::Use::Method);
}

void CDeviceModelHost::SetIsModifiedInDevice()
{
    // Only the first change publishes. Later ones return here until the mark is cleared.
    if (m_dtm.GetStatus().IsModifiedInDevice())
        return;
    m_dtm.GetStatus().SetIsModifiedInDevice(true);
    m_dtm.PublishLater();
}

bool CDeviceModelHost::KeepTransferredData()
{
    // Without the lock the mark and the data set state stay as they were.
    if (!m_dtm.GetPersistenceManager().HasLock())
    {
        SignalError(GetLanguageText("DATA_SET_TAKEN_OVER"));
        return false;
    }
    m_dtm.GetStatus().SetIsModifiedInDevice(false);
    m_dtm.GetStatus().SetDataSetState(Fdt::DataSetState::AllDataLoaded);
    return true;
}
