/*
 * Stands in for the user interface's controller, so that a control or an area can be tested alone.
 * Events go to a handler that the test may replace, and the views asked for are kept in a list
 * whose last entry counts as the active one. Texts come from a small provider that needs no core.
 * Requests for layout, views or the hiding of areas do nothing, while asking for an area throws.
 */
#pragma once

#include "UiFramework/Basics/Drafts.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/UIEvents.h"

#include <functional>
#include <stdexcept>
#include <vector>

// Texts without a core: the built-in ones, and keys as they are.
class CPlainTexts : public ITextResource
{
public:
    std::string GetText(std::string_view key) const override { return std::string(key); }
    // A provider made on the spot is enough, as the built-in texts need nothing but their id.
    std::string GetTextById(UiText id) const override { return CTextProvider().GetTextById(id); }
    std::string TranslateText(std::string_view text) const override { return std::string(text); }
};

// For a control or an area on its own: hears its events, and has neither views nor other areas.
class CFakeController : public IUIController
{
public:
    // Must not be empty, since DispatchEvent calls it without a check; the default ignores the
    // event.
    std::function<void(CUIEventBase&)> onEvent = [](CUIEventBase&) {};
    std::vector<std::uint32_t> shownViews;
    // Shared by all views, whatever id is asked for, so a draft left under one view is seen under
    // another.
    CDrafts drafts;
    bool isEditable = true;
    bool isPrivateDialogEnabled = true;

    // Reports every event as handled, whatever the handler did; the handler can answer only by
    // changing the event.
    bool DispatchEvent(CUIEventBase& event) override { return onEvent(event), true; }
    // Takes ids that belong to no view, and lists an id again each time it is shown.
    void ShowView(std::uint32_t viewId) override { shownViews.push_back(viewId); }
    std::uint32_t GetActiveViewId() const override { return shownViews.empty() ? noView : shownViews.back(); }
    IApplicationView* GetView(std::uint32_t) const override { return nullptr; }
    const std::map<std::uint32_t, IApplicationView*>& GetViews() const override { return m_views; }
    // The view is dropped: GetView goes on returning null and the map stays empty.
    void AddView(std::uint32_t, IApplicationView*) override {}
    void RemoveView(std::uint32_t) override {}
    void RemoveAllViews() override {}
    QWidget* GetMainWindow() const override { return nullptr; }
    void LoadLayout(std::string_view) override {}
    void LoadViewData(std::uint32_t, std::string_view) override {}
    CDrafts& GetDrafts(std::uint32_t) override { return drafts; }
    void UpdateReadOnlyStates() override {}
    void OnViewStateChanged(std::uint32_t) override {}
    // The areas are returned by reference, which leaves no way to say that there is none, so all
    // five getters throw.
    IActionArea& GetActionArea() const override { return None<IActionArea>(); }
    IIdentificationArea& GetIdentificationArea() const override { return None<IIdentificationArea>(); }
    INavigationArea& GetNavigationArea() const override { return None<INavigationArea>(); }
    IStatusArea& GetStatusArea() const override { return None<IStatusArea>(); }
    IToolbarArea& GetToolbarArea() const override { return None<IToolbarArea>(); }
    void HideActionArea(bool) override {}
    void HideIdentificationArea(bool) override {}
    void HideStatusArea(bool) override {}
    void HideToolbarArea(bool) override {}
    void SetSinglePaneMode(bool) override {}
    bool IsSinglePaneMode() const override { return false; }
    void SetSplitterProportion(double) override {}
    void SetNotifyAllViews(bool) override {}
    void SetConfirmViewChange(bool) override {}
    bool IsConfirmViewChange() const override { return false; }
    void RequestHelp() override {}
    bool IsEditable() const override { return isEditable; }
    // Follows isEditable, so a test cannot have a locked data set that is not editable, or the
    // reverse.
    bool IsDataSetLocked() const override { return isEditable; }
    void SetUserLevel(const std::string& level) override { m_userLevel = level; }
    const std::string& GetUserLevel() const override { return m_userLevel; }
    bool IsPrivateDialogEnabled() const override { return isPrivateDialogEnabled; }
    ITextResource& GetTextProvider() const override { return m_texts; }
    const std::string& GetUiId() const override { return m_uiId; }
    bool RegisterCustomDialog(std::uint32_t, INotifiedWidget*) override { return false; }
    INotifiedWidget* GetCustomDialog(std::uint32_t) const override { return nullptr; }

private:
    // One template serves all areas; as it never returns, it needs no object of the type.
    template <typename Area>
    static Area& None()
    {
        throw std::logic_error("there are no areas");
    }

    // Mutable because the const getter hands out a reference that is not const.
    mutable CPlainTexts m_texts;
    std::map<std::uint32_t, IApplicationView*> m_views;
    std::string m_userLevel;
    std::string m_uiId = "Kestrane_Online.UICtrl";
};
