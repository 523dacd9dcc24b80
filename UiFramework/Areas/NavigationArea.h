/*
 * Declares the tree widget behind the navigation interface. Each entry carries its own state,
 * while the flags here decide whether states are shown and whether they come from the core's
 * report or from the open views. Icons are derived from these and set again after a change.
 */
#pragma once

#include "UiFramework/Areas/INavigationArea.h"
#include "UiFramework/Basics/ValueState.h"

#include <QIcon>
#include <QTreeWidget>
#include <map>

class IUIController;

class CNavigationArea : public QTreeWidget, public INavigationArea
{
public:
    CNavigationArea(IUIController& controller, QWidget* parent);

    QTreeWidgetItem* AddEntry(std::uint32_t viewId, const std::string& label, const std::string& tag,
                              QTreeWidgetItem* parent) override;
    void DeleteAllItems() override;
    bool SelectView(std::uint32_t viewId) override;
    void ClearSelection() override;
    bool HasView(std::uint32_t viewId) const override;
    std::uint32_t GetSelectedView() const override;
    std::uint32_t GetFirstView() const override;
    std::uint32_t FindViewByTag(std::string_view tag) const override;
    void ExpandAll() override;
    void OfferPopupMenu(std::function<void(QMenu&)> addActions = {}) override
    {
        m_offersPopupMenu = true;
        m_addActions = std::move(addActions);
    }
    void Enable(bool enable) override;
    void ApplyViewStates(std::string_view states) override;
    void ShowStatesOfViews() override;
    // Redraws nothing; the picture appears with the next pass over the states.
    void AddStateIcon(std::uint32_t state, const QIcon& icon) override { m_stateIcons[state] = icon; }
    // Not part of the interface. Has no effect until `ShowStatesOfViews` was called.
    void SetViewState(const ViewSummarizedInfo& view);
    bool HasState(std::uint32_t state) const override;
    void MarkProblems(const std::set<std::uint32_t>& views) override;

protected:
    void contextMenuEvent(QContextMenuEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    struct Entry;

    void OnEntryChosen(const QTreeWidgetItem* chosen, const QTreeWidgetItem* before);
    bool IsChangeAllowed(std::uint32_t currentView, std::uint32_t requestedView) const;

    // The first, from the top, that fits.
    template <typename Condition>
    Entry* FindEntry(Condition fits) const;
    QIcon GetViewIcon(std::uint32_t state) const;
    void ShowStates();
    // Of the entry and all below it.
    struct ShownState
    {
        bool hasProblem;
        std::uint32_t state;
    };
    // Sets the icons of the whole branch on its way, so it is called for the top entries only and
    // recurses from there.
    ShownState ShowState(Entry& entry);

    IUIController& m_controller;
    bool m_offersPopupMenu = false;
    std::function<void(QMenu&)> m_addActions;
    // From the first report on.
    bool m_showsStates = false;
    // Once set it stays set, and parents then show the worst state below them.
    bool m_followsViews = false;
    std::map<std::uint32_t, QIcon> m_stateIcons;
    // View ids rather than entries, so an id without an entry simply marks nothing.
    std::set<std::uint32_t> m_problems;
};
