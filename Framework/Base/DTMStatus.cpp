/*
 * Takes in what the DTM's parts report about it and passes real changes on to the open user
 * interfaces. Setters of shown values exchange an atomic and stop when the old value was the same,
 * so a repeated report causes no message. State changes and the check of the frame's calls go to
 * the state machine, whereas the DTM's own calls to the frame are judged by the version extender
 * in use. The two strings are guarded by the mutex; tag and version text are asked from the
 * callback each time.
 */
#include "Framework/Base/DTMStatus.h"

#include "Framework/Base/IDTMBaseCallback.h"
#include "Framework/Context/IDTMNotification.h"
#include "Framework/Context/IUIManager.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "Platform/System/Clock.h"

#include <fmt/format.h>

namespace
{
// The default argument is evaluated where Refuse is called, so the exception carries the place of
// the refusing check and not of this helper.
[[noreturn]] void Refuse(std::string_view call, FdtState state,
                         std::source_location location = std::source_location::current())
{
    throw CBaseException(ErrorCode::RejectedByStateMachine,
                         fmt::format("{} [State:{}]", call, CDTMStateMachine::GetStateName(state)), location);
}
}

void CDTMStatus::SetSystemTag(const std::string& systemTag)
{
    const std::scoped_lock lock(m_lock);
    m_systemTag = systemTag;
}

void CDTMStatus::SetLanguage(const std::string& lcid)
{
    const std::scoped_lock lock(m_lock);
    m_language = lcid;
}

void CDTMStatus::SetFdtVersion(Fdt::FdtVersion version)
{
    const CFdtVersionExtender& extender = ::GetFdtVersionExtender(version);
    // Extenders are compared and kept by address, so the chosen one must outlive this status. An
    // equal address means that the version is already in use, and nothing is logged.
    if (m_extender.exchange(&extender) == &extender)
        return;
    GetLogger().Log(LogLevel::LibraryTrace, GetTag(), FormatSourceLocation(std::source_location::current()),
                    fmt::format("Running in {}", Fdt::FdtVersionToString(version)));
}

void CDTMStatus::SetState(FdtState state, const std::string& communicationError)
{
    // Once for each loss: a window that tries again all night must not push it out of the log.
    const bool isRefusedOrLost = !communicationError.empty();
    if (isRefusedOrLost && !m_isLossLogged.exchange(true))
        GetLogger().Log(LogLevel::Warning, GetTag(), FormatSourceLocation(std::source_location::current()),
                        "The connection to the device was refused or lost", communicationError);
    // Reaching Online arms the warning again. For the sequence refused, refused, Online, lost, the
    // log gets two warnings: for the first refusal and for the loss.
    if (state == FdtState::Online)
        m_isLossLogged = false;
    m_stateMachine.SetState(state, communicationError);
}

void CDTMStatus::VerifyCondition(FdtCondition condition) const
{
    if (!m_stateMachine.CheckCondition(condition))
        Refuse(CDTMStateMachine::GetConditionName(condition), GetState());
}

void CDTMStatus::VerifyCondition(FrameCall call) const
{
    // The state is read once, so that the message names the very state that was judged.
    if (const FdtState state = GetState(); !GetFdtVersionExtender().IsCallAllowed(call, state))
        Refuse(CFdtVersionExtender::GetConditionName(call), state);
}

void CDTMStatus::SetDataSetState(Fdt::DataSetState state)
{
    if (m_dataSetState.exchange(state) == state)
        return;
    m_isModified = true;
    Show("dataSetState", Fdt::DataSetStateToString(state));
}

void CDTMStatus::SetIsModifiedInDevice(bool isModified)
{
    if (m_isModifiedInDevice.exchange(isModified) == isModified)
        return;
    m_isModified = true;
    ShowFlag("modifiedInDevice", isModified);
}

void CDTMStatus::SetIsCommunicating(Communicating mode)
{
    constexpr std::uint32_t interval = 100; // ms
    // Both ends of the work clear the time, so that the next StillRunning isn't held back by an
    // earlier piece of work.
    if (mode != Communicating::StillRunning)
    {
        m_lastShown = 0;
        return SetIsCommunicating(mode == Communicating::Started);
    }
    // Set even without a preceding Started, so that a later Stopped finds a change and is shown.
    m_isCommunicating = true;
    const std::uint32_t now = System::TickCount();
    // Shown at tick 5000, a report at 5060 is dropped and one at 5100 is shown. The unsigned
    // difference stays right when the tick count wraps: from 4294967280 to 20 it is 36.
    if (now - m_lastShown < interval)
        return;
    m_lastShown = now;
    ShowFlag("isCommunicating", true);
}

void CDTMStatus::SetIsCommunicating(bool isCommunicating)
{
    if (m_isCommunicating.exchange(isCommunicating) != isCommunicating)
        ShowFlag("isCommunicating", isCommunicating);
}

void CDTMStatus::CanOpenPrivateDialog(bool isEnabled)
{
    if (m_isPrivateDialogEnabled.exchange(isEnabled) == isEnabled)
        return;
    ShowFlag("isPrivateDialogEnabled", isEnabled);
    m_notification.SignalFunctionChanged();
}

std::string CDTMStatus::GetTag() const
{
    return m_callback.Callback_GetTag();
}

std::string CDTMStatus::GetSystemTag() const
{
    const std::scoped_lock lock(m_lock);
    return m_systemTag;
}

std::string CDTMStatus::GetVersionInfo() const
{
    return m_callback.Callback_GetVersionInfo();
}

std::string CDTMStatus::GetLanguage() const
{
    const std::scoped_lock lock(m_lock);
    return m_language;
}

void CDTMStatus::Show(std::string_view attribute, std::string_view value) const
{
    // Read once, so that the tested pointer is the one used. The value goes into the attribute
    // unescaped and must hold no apostrophe or XML markup.
    if (IUIManager* const uiManager = m_uiManager)
        uiManager->NotifyAll(Fdt::Notification::DtmInformation, fmt::format("<DTMInfo {}='{}' />", attribute, value));
}
