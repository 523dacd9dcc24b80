/*
 * Joins the DTM's life cycle, data set state, activity flags and names in one object that several
 * threads may use. Single values are atomics and consistent only each by itself, the strings share
 * a mutex, and the state machine has its own lock. Changes run from the setters through Show to
 * the UI manager. The setters for system tag, language and FDT version aren't part of IDTMStatus,
 * so they need the concrete class.
 */
#pragma once

#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Context/IDTMStatus.h"
#include "Framework/Documents/FdtVersionExtender.h"
#include "Platform/Xml/Xml.h"

#include <atomic>
#include <mutex>

class IDTMBaseCallback;
class IDTMNotification;
class IUIManager;

// The DTM's status. What its user interfaces show of it is told to them when it changes.
class CDTMStatus final : public IDTMStatus
{
public:
    // Both references are kept and not owned; callback and notification must outlive the status.
    CDTMStatus(const IDTMBaseCallback& callback, IDTMNotification& notification)
        : m_callback(callback), m_notification(notification)
    {
    }

    CDTMStateMachine& GetStateMachine() { return m_stateMachine; }
    // Not owned. With null, changes are still kept but no longer shown.
    void SetUIManager(IUIManager* uiManager) { m_uiManager = uiManager; }
    void SetSystemTag(const std::string& systemTag);
    void SetLanguage(const std::string& lcid);
    void SetFdtVersion(Fdt::FdtVersion version);
    const CFdtVersionExtender& GetFdtVersionExtender() const { return *m_extender; }
    // Whether something changed here that is stored with the data set.
    bool IsModified() const { return m_isModified; }
    // Takes back this one flag; the data set state and the flag for changes in the device stay as
    // they are.
    void ResetModified() { m_isModified = false; }

    void SetState(FdtState state, const std::string& communicationError = {}) override;
    FdtState GetState() const override { return m_stateMachine.GetState(); }
    void VerifyCondition(FdtCondition condition) const override;
    void VerifyCondition(FrameCall call) const override;
    void SetDataSetState(Fdt::DataSetState state) override;
    Fdt::DataSetState GetDataSetState() const override { return m_dataSetState; }
    void SetIsModifiedInDevice(bool isModified) override;
    bool IsModifiedInDevice() const override { return m_isModifiedInDevice; }
    void SetIsCommunicating(Communicating mode) override;
    void SetIsCommunicating(bool isCommunicating) override;
    // No view is told of it. The gate reads the flag when something is to be ended.
    void SetBusy(bool isBusy) override { m_isBusy = isBusy; }
    bool IsBusy() const override { return m_isBusy; }
    void CanOpenPrivateDialog(bool isEnabled) override;
    bool IsPrivateDialogEnabled() const override { return m_isPrivateDialogEnabled; }
    std::string GetTag() const override;
    std::string GetSystemTag() const override;
    std::string GetVersionInfo() const override;
    std::string GetLanguage() const override;
    bool IsFdt121() const override { return m_extender.load()->IsFdt121(); }

private:
    void Show(std::string_view attribute, std::string_view value) const;
    void ShowFlag(std::string_view attribute, bool value) const { Show(attribute, Xml::FromBool(value)); }

    const IDTMBaseCallback& m_callback;
    IDTMNotification& m_notification;
    std::atomic<IUIManager*> m_uiManager = nullptr;
    // Never null: it starts with the FDT 1.2 extender, and SetFdtVersion stores only addresses of
    // existing ones. The getters therefore use it without a test.
    std::atomic<const CFdtVersionExtender*> m_extender = &::GetFdtVersionExtender(Fdt::FdtVersion::Fdt12);
    CDTMStateMachine m_stateMachine;

    std::atomic<Fdt::DataSetState> m_dataSetState = Fdt::DataSetState::Default;
    std::atomic<bool> m_isModifiedInDevice = false;
    // Starts as true, so the data set counts as modified until ResetModified is called for the
    // first time.
    std::atomic<bool> m_isModified = true;
    std::atomic<bool> m_isBusy = false;
    std::atomic<bool> m_isPrivateDialogEnabled = false;
    std::atomic<bool> m_isCommunicating = false;
    std::atomic<bool> m_isLossLogged = false;
    // Zero after Started and Stopped. It may wrap, so compare it by unsigned difference only.
    std::atomic<std::uint32_t> m_lastShown = 0; // tick count; when long communication was last shown

    // Guards the two strings below, which are handed out as copies.
    mutable std::mutex m_lock;
    std::string m_systemTag;
    std::string m_language;
};
