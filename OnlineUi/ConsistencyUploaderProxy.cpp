/*
 * Turns the core's notifications about the identity check and the reading of the device into
 * status texts, a progress bar and a call of `m_onEnd`. Finish is the one way back to Idle; it is
 * reached from a result, or from GiveUp when none will come. An identity check that ends well may
 * leave the stage Running, because the reading follows it.
 */
#include "OnlineUi/ConsistencyUploaderProxy.h"

#include "UiFramework/Areas/IStatusArea.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/ValueConversions.h"

#include <utility>

namespace OnlineUi
{
CConsistencyUploaderProxy::CConsistencyUploaderProxy(IUIController& controller, const ITextResource& texts,
                                                     const CCoreAccess& core, std::function<void(End)> onEnd)
    : m_controller(controller), m_texts(texts), m_core(core), m_onEnd(std::move(onEnd))
{
}

void CConsistencyUploaderProxy::Wait()
{
    m_stage = Stage::Awaited;
    ShowText("ONLINE_CONSISTENCY_LOADING");
}

void CConsistencyUploaderProxy::GiveUp()
{
    // Without this, a connection that ends in ordinary use would report an end to `m_onEnd` though
    // nothing was awaited.
    if (!IsActive())
        return;
    m_controller.GetStatusArea().SetInfoText({});
    Finish(End::Done);
}

bool CConsistencyUploaderProxy::OnNotification(std::int32_t notificationId, const std::string& text)
{
    switch (static_cast<Fdt::Notification>(notificationId))
    {
    case Fdt::Notification::IdentityCheckStarted:
        Begin("ONLINE_CHECKING_IDENTITY_START");
        return true;
    case Fdt::Notification::IdentityCheckFinished:
        OnIdentityCheckEnded(text);
        return true;
    case Fdt::Notification::ConsistencyStarted:
        Begin("ONLINE_CONSISTENCY_START");
        return true;
    case Fdt::Notification::ConsistencyProgress:
        m_controller.GetStatusArea().SetProgressPos(static_cast<int>(ParseULong(text)));
        ShowText("ONLINE_CONSISTENCY_INPROGRESS");
        return true;
    case Fdt::Notification::ConsistencyFinished:
        OnReadingFinished(text);
        return true;
    default:
        return false;
    }
}

void CConsistencyUploaderProxy::Begin(std::string_view textKey)
{
    m_stage = Stage::Running;
    m_controller.GetStatusArea().SetProgressPos(0);
    m_controller.GetStatusArea().ShowProgress(true);
    ShowText(textKey);
}

void CConsistencyUploaderProxy::OnIdentityCheckEnded(const std::string& result)
{
    // "2" alone ends as NoDevice. With any other text, even an empty one, the core's item below
    // decides whether the stage stays Running.
    if (result == "2")
    {
        ShowText("ERROR_IDENTIFICATION");
        return Finish(End::NoDevice);
    }
    ShowText("ONLINE_CHECKING_IDENTITY_END");
    // Otherwise the core goes on with the reading.
    if (m_core.GetItem("IsConsistencyUploadNeeded") != "1")
        Finish(End::Done);
}

void CConsistencyUploaderProxy::OnReadingFinished(const std::string& result)
{
    if (result != "error")
    {
        if (result == "success")
            ShowText("ONLINE_CONSISTENCY_SUCCESS");
        // Reached with every result but "error", so the next failure is told again: after error,
        // error, success, error the user hears of the first and the fourth.
        m_hasFailed = false;
        return Finish(End::Done);
    }
    ShowText("ONLINE_CONSISTENCY_FAILURE");
    Finish(End::Failed);
    if (!std::exchange(m_hasFailed, true))
        ReportFailure();
}

void CConsistencyUploaderProxy::Finish(End end)
{
    // Idle before `m_onEnd` runs, so that what the callback refreshes finds IsActive false and is
    // not locked once more.
    m_stage = Stage::Idle;
    m_controller.GetStatusArea().ShowProgress(false);
    m_onEnd(end);
}

void CConsistencyUploaderProxy::ShowText(std::string_view key) const
{
    m_controller.GetStatusArea().SetInfoText(m_texts.GetText(key));
}

void CConsistencyUploaderProxy::ReportFailure() const
{
    const std::string message = m_texts.GetText("ERROR_CREATING_ONLINE_CONSISTENCY");
    m_core.ShowMessage(Fdt::MessageType::Exclamation, m_texts.GetText("ONLINEUI_MSGBOX_TITLE"), message);
    m_core.ManageEditSession(Fdt::EditSessionAction::ReportFailedUpload, message);
}
}
