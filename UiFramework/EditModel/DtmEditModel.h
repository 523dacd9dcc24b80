#pragma once

#include "UiFramework/EditModel/EditModelBase.h"
#include "UiFramework/EditModel/MethodProxy.h"
#include "UiFramework/EditModel/ViewHistory.h"

#include <memory>
#include <optional>

class IApplicationView;

// What both controls do alike with the DTM core: the furniture of the window, views made when they are asked for,
// device methods.
class CDtmEditModel : public CEditModelBase
{
public:
    // Of more than `openViews` views, those that have not been used for long are closed.
    CDtmEditModel(UserInterfaceKind kind, std::size_t openViews) : m_kind(kind), m_viewHistory(openViews) {}

    void Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                const std::string& systemTag) override;
    void Detach() override;
    // A running device method sees the event first.
    bool DispatchEvent(CUIEventBase& event) override;
    void RefreshViewState(std::uint32_t viewId) override;

protected:
    // A device method or an edit action has ended, and the view from before is back.
    virtual void OnMethodEnded() = 0;
    // Tells the core that the control wants nothing more.
    virtual void EndSession() = 0;

    bool OnViewActivatedEvent(CViewActivatedEvent& event) override;
    bool OnViewRequestEvent(CViewRequestEvent& event) override;

    void FillIdentificationArea();
    void SetUpToolbar();
    void EnableToolbar(bool enable);
    // `printFunction` is what the core prints for this control.
    bool OnToolbarAction(const CActionEvent& event, std::int32_t printFunction);

    // Builds all views anew, as the core now describes them, and goes back to where the user was.
    void RebuildViews();
    void RebuildActiveView();
    // Null also while a method's page is on show.
    IApplicationView* GetDeviceView() const;

    // Valid from `Attach` to `Detach`.
    const CCoreAccess& Core() const { return *m_core; }
    CMethodProxy& Methods() const { return *m_methods; }

private:
    void LoadLayout();
    void LoadViewLayout(std::uint32_t viewId);

    UserInterfaceKind m_kind;
    CViewHistory m_viewHistory;
    std::unique_ptr<CCoreAccess> m_core;
    std::unique_ptr<CMethodProxy> m_methods;
    // The user's choice, once there is a layout.
    std::optional<bool> m_hidesNavigation;
};
