#pragma once

#include "Platform/Fdt/Controls.h"

#include <cstdint>
#include <string>

// The core as the edit model of one control asks it. A call that fails, or that the DTM object does not offer, throws a
// ComError.
class CCoreAccess
{
public:
    CCoreAccess(const Com::Ptr<Com::IUnknown>& dtm, Fdt::UserInterfaceKind kind, std::string uiId,
                std::string systemTag);

    // From then on every call fails: whoever was about to make one may still be on the call stack.
    void LetGo();

    // Without it a control has nothing to show.
    bool HasParameterAccess() const { return bool(m_parameters); }

    // `UILayoutDescription` documents: of the whole user interface, and of one view.
    std::string GetLayoutDescription() const;
    std::string GetViewLayout(std::uint32_t viewId) const;
    // The `ViewData` of the controls that a `ListOfControls` document names.
    std::string GetViewData(const std::string& controls) const;
    // The `ControlData` of one parameter.
    std::string GetParameterDescription(std::uint32_t parameterId) const;

    // Gives back why the value was refused; empty when it was accepted.
    std::string SetEngineeringValue(std::uint32_t parameterId, const std::string& value) const;
    // Queued; the core reports what has changed. False: the device has no such value to read.
    bool RequestRead(std::uint32_t parameterId) const;
    void RequestWrite(std::uint32_t parameterId) const;
    // Those of this control that still wait.
    void CancelReads() const;
    bool ManageEditSession(Fdt::EditSessionAction action, const std::string& data = {}) const;

    // Device methods. False: the core does not start it.
    bool StartMethod(const std::string& name) const;
    void AbortMethod() const;
    // The page with the user's answer.
    void SetMethodResponse(const std::string& page) const;

    // A named item of the core as text; empty when there is none such.
    std::string GetItem(const std::string& name) const;
    std::string GetDTMInfo() const;
    // Of the function with this id, which belongs to the control.
    void RequestPrint(std::int32_t functionId) const;
    // Asks the frame to close the control.
    void RequestClose() const;

    // In dialogs of the frame.
    void ShowMessage(Fdt::MessageType type, const std::string& title, const std::string& text) const;
    Fdt::Button Ask(const std::string& title, const std::string& text, Fdt::Buttons buttons,
                    Fdt::Button defaultAnswer) const;

private:
    std::int32_t Kind() const { return static_cast<std::int32_t>(m_kind); }

    Com::Ptr<Fdt::IDTMBaseServices> m_services;
    Com::Ptr<Fdt::IParameterAccess> m_parameters;
    Com::Ptr<Fdt::IMethodInteraction> m_methods;
    Com::Ptr<Fdt::IUserInteraction> m_user;
    Fdt::UserInterfaceKind m_kind;
    std::string m_uiId;
    std::string m_systemTag;
};
