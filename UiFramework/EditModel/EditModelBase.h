#pragma once

#include "Platform/Fdt/Controls.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/EditModel/IUIEditModel.h"

// What the edit models of both controls share. It handles no event by itself.
class CEditModelBase : public IUIEditModel, protected IUIEventCallback
{
public:
    void Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                const std::string& systemTag) override;
    // Lets go of the core.
    void Detach() override;
    void UpdateUI(std::int32_t, const std::string&) override {}
    bool DispatchEvent(CUIEventBase& event) override { return event.Accept(*this); }
    // Whoever holds the data set may edit, but for an observer.
    bool IsEditable() const override;
    bool CanClose() override { return true; }
    // Shows the worst state of all values in the status area.
    void RefreshViewState(std::uint32_t viewId) override;

protected:
    bool OnActionEvent(CActionEvent&) override { return false; }
    bool OnViewActivatedEvent(CViewActivatedEvent&) override { return false; }
    bool OnViewRequestEvent(CViewRequestEvent&) override { return false; }
    bool OnBitEnumSetEvent(CBitEnumSetEvent&) override { return false; }
    bool OnComboBoxSetEvent(CComboBoxSetEvent&) override { return false; }
    bool OnTextDataSetEvent(CTextDataSetEvent&) override { return false; }
    bool OnGenericSetEvent(CGenericSetEvent&) override { return false; }
    bool OnOptionSetEvent(COptionSetEvent&) override { return false; }

    // Valid from `Attach` on.
    IUIController& Controller() const { return *m_controller; }
    ITextResource& Texts() const { return *m_textProvider; }
    // Empty when the DTM object does not offer it, and after `Detach`.
    const Com::Ptr<Fdt::IDTMBaseServices>& BaseServices() const { return m_baseServices; }
    const std::string& SystemTag() const { return m_systemTag; }

private:
    IUIController* m_controller = nullptr;
    ITextResource* m_textProvider = nullptr;
    Com::Ptr<Fdt::IDTMBaseServices> m_baseServices;
    std::string m_systemTag;
};
