#include "Framework/Core/UIManager.h"

#include "Framework/Context/IContainerServices.h"
#include "Framework/Context/IDTMNotification.h"
#include "Infrastructure/Logger.h"
#include "Platform/Com/Variant.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

void CUIManager::Deliver(const Message& message)
{
    // Empty when the control has gone.
    if (const Com::Ptr<Fdt::IUpdateUI> control = message.control->updateUI.Get())
        control->UpdateUI(static_cast<std::int32_t>(message.notification), Com::Variant(message.text).Get());
}

void CUIManager::NotifyAll(Fdt::Notification notification, const std::string& text)
{
    const std::scoped_lock lock(m_lock);
    if (m_isTerminating)
        return;
    for (const auto& control : m_controls)
        m_messages.PushBack({control, notification, text});
}

void CUIManager::NotifyControl(const std::string& uiId, Fdt::Notification notification, const std::string& text)
{
    const std::scoped_lock lock(m_lock);
    const auto found =
        std::ranges::find_if(m_controls, [&](const auto& control) { return Matches(*control, uiId, -1); });
    if (found != m_controls.end() && !m_isTerminating)
        m_messages.PushBack({*found, notification, text});
}

void CUIManager::RegisterControl(const std::string& uiId, const std::string& systemTag,
                                 const Com::Ptr<Com::IUnknown>& control)
{
    const std::shared_ptr<Control> entry(new Control{uiId, systemTag, {}});
    entry->updateUI.Set(control.As<Fdt::IUpdateUI>());
    m_messages.Start(Deliver);
    {
        const std::scoped_lock lock(m_lock);
        m_controls.push_back(entry);
    }
    // A function is offered only while its control is closed.
    m_notification.SignalFunctionChanged();
}

bool CUIManager::UnregisterControl(const std::string& systemTag)
{
    const std::shared_ptr<Control> control = TakeControl(systemTag);
    if (!control)
        return false;
    m_messages.RemoveIf([&](const Message& message) { return message.control == control; });
    // Lets a delivery end that is under way.
    m_messages.Pause();
    control->updateUI.Reset();
    m_messages.Resume();
    m_notification.SingalApplicationClosed(control->systemTag);
    GetLogger().Log(LogLevel::LibraryTrace, {}, "CUIManager::UnregisterControl", "ActiveX is released");

    const bool isTerminating = [this] {
        const std::scoped_lock lock(m_lock);
        return m_isTerminating;
    }();
    if (!isTerminating)
        m_notification.SignalFunctionChanged();
    return true;
}

std::shared_ptr<CUIManager::Control> CUIManager::TakeControl(const std::string& systemTag)
{
    const std::scoped_lock lock(m_lock);
    const auto found = std::ranges::find_if(
        m_controls, [&](const auto& control) { return Text::EqualsIgnoringCase(control->systemTag, systemTag); });
    if (found == m_controls.end())
        return nullptr;
    std::shared_ptr<Control> control = std::move(*found);
    m_controls.erase(found);
    return control;
}

bool CUIManager::HasRegisteredControls() const
{
    const std::scoped_lock lock(m_lock);
    return !m_controls.empty();
}

bool CUIManager::CloseActiveXRequest(const std::string& systemTag)
{
    return m_frame.CloseActiveXRequest(systemTag, true);
}

void CUIManager::Terminate()
{
    {
        const std::scoped_lock lock(m_lock);
        if (m_isTerminating)
            return;
        m_isTerminating = true;
    }
    m_messages.RemoveIf([](const Message&) { return true; });
    CloseAll();
    // A control that is being told something answers on this thread.
    m_messages.Stop(System::Serve::Everything);
}

void CUIManager::CloseAll()
{
    Controls open;
    {
        const std::scoped_lock lock(m_lock);
        open = m_controls;
    }
    if (open.empty())
    {
        GetLogger().Log(LogLevel::LibraryTrace, {}, "CUIManager::CloseAll", "No ActiveX control is left open!");
        return;
    }
    for (const auto& control : open)
        m_frame.CloseActiveXRequest(control->systemTag, false);

    // A frame may close them when its thread is free.
    constexpr int longestWait = 10;
    System::Event never;
    for (int wait = 0; wait < longestWait && HasRegisteredControls(); ++wait)
        System::Wait(never, System::Milliseconds(10), System::Serve::Everything);
}

bool CUIManager::IsControlOpen(const std::string& uiId, std::int32_t functionId) const
{
    const std::scoped_lock lock(m_lock);
    return std::ranges::any_of(m_controls, [&](const auto& control) { return Matches(*control, uiId, functionId); });
}

// A control for one function alone registers as "Prog.Id.7=FunctionId".
bool CUIManager::Matches(const Control& control, const std::string& uiId, std::int32_t functionId)
{
    constexpr std::string_view forOneFunction = "=FunctionId";
    if (control.uiId.ends_with(forOneFunction))
        return control.uiId == fmt::format("{}.{}{}", uiId, functionId, forOneFunction);
    return control.uiId == uiId;
}
