#pragma once

#include "UiFramework/Basics/Drafts.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Descriptors/ParameterDescriptionFactory.h"
#include "UiFramework/EditModel/EditModelBase.h"
#include "UiFramework/EditModel/MethodProxy.h"
#include "UiFramework/EditModel/ViewHistory.h"

#include <memory>
#include <optional>

class IApplicationView;

// What both controls do alike with the DTM core: the furniture of the window, views made when they are asked for,
// values handed on as they are entered, device methods.
class CDtmEditModel : public CEditModelBase
{
public:
    // Of more than `openViews` views, those that have not been used for long are closed.
    CDtmEditModel(Fdt::UserInterfaceKind kind, std::size_t openViews) : m_kind(kind), m_viewHistory(openViews) {}

    void Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                const std::string& systemTag) override;
    void Detach() override;
    void UpdateUI(std::int32_t notificationId, const std::string& text) final;
    // A running device method sees the event first.
    bool DispatchEvent(CUIEventBase& event) override;
    // While a device method runs, only its page.
    bool IsEditable() const override;
    void RefreshViewState(std::uint32_t viewId) override;

protected:
    // The more thorough last.
    enum class Rebuild
    {
        Nothing,
        ActiveView,
        All
    };

    // Everything that the window shows, in the core's present language.
    virtual void BuildUserInterface() = 0;
    // The user has entered a value; rejects the event when the core does not take it.
    virtual void WriteValue(CValueSetEvent& event, const std::string& value) = 0;
    // A notification that concerns no device method.
    virtual void OnNotification(std::int32_t notificationId, const std::string& text) = 0;
    // All values of the device or of the data set are on their way. Views are not rebuilt meanwhile.
    virtual bool IsTransferring() const = 0;
    // The core needs the window to stay as it is: no other view can be opened.
    virtual bool IsOccupied() const { return m_methods->IsRunning(); }
    // The buttons around the views.
    virtual void EnableActions() = 0;
    // Tells the core that the control wants nothing more.
    virtual void EndSession() {}

    bool OnViewActivatedEvent(CViewActivatedEvent& event) override;
    bool OnViewRequestEvent(CViewRequestEvent& event) override;
    bool OnBitEnumSetEvent(CBitEnumSetEvent& event) override;
    bool OnComboBoxSetEvent(CComboBoxSetEvent& event) override;
    bool OnTextDataSetEvent(CTextDataSetEvent& event) override;
    bool OnGenericSetEvent(CGenericSetEvent& event) override;
    bool OnOptionSetEvent(COptionSetEvent& event) override;

    void FillIdentificationArea();
    void SetUpToolbar();
    void EnableToolbar(bool enable);
    // `printFunction` is what the core prints for this control.
    bool OnToolbarAction(const CActionEvent& event, std::int32_t printFunction);

    // Shows what the user can do. It follows from how things stand alone, and is called whenever something may have
    // changed: nobody switches on what another has switched off.
    void ShowPossibilities();
    // Waits for the end of a running device method or transfer.
    void Renew(Rebuild what);
    // Builds all views as the core now describes them, and goes back to where the user was.
    void RebuildViews();
    // Null also while a method's page is on show.
    IApplicationView* GetDeviceView() const;
    // What the user has entered for parameters and the core has not taken.
    CDrafts& Drafts() const { return Controller().GetDrafts(noView); }
    // Goes to where the user sees one that is no value, if there is one.
    void ShowProblem();
    // False when a device method runs and the user wants to see its end; otherwise none runs any more.
    bool ConfirmEndOfMethod(std::string_view titleKey, std::string_view questionKey);

    // Valid from `Attach` on.
    const CCoreAccess& Core() const { return *m_core; }
    CMethodProxy& Methods() const { return *m_methods; }
    // Parameters with their rules, by id, for whatever is no control of a view.
    CParameterDescriptionFactory& Descriptions() const { return *m_descriptions; }

private:
    void LoadLayout(const std::string& layout);
    void LoadViewLayout(std::uint32_t viewId);
    void RenewHeldBack();
    void RebuildActiveView();

    Fdt::UserInterfaceKind m_kind;
    CViewHistory m_viewHistory;
    std::unique_ptr<CCoreAccess> m_core;
    std::unique_ptr<CMethodProxy> m_methods;
    std::unique_ptr<CParameterDescriptionFactory> m_descriptions;
    Rebuild m_heldBack = Rebuild::Nothing;
    // The user's choice, once there is a layout.
    std::optional<bool> m_hidesNavigation;
};
