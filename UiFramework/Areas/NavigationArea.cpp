/*
 * Holds the views as tree entries and turns a change of the current entry into a change of view.
 * The controller is asked first if confirmation is on; a refusal puts the old entry back. States
 * arrive from the core's report or from the open views, problems as a separate set of view ids,
 * and all of them end in one pass that sets the icons from the leaves upwards. Clearing the tree
 * or the selection blocks the tree's signals, so that no view is switched by it.
 */
#include "UiFramework/Areas/NavigationArea.h"

#include "Platform/Text/Text.h"
#include "Platform/Xml/Xml.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Icons/Icons.h"

#include <QContextMenuEvent>
#include <QHeaderView>
#include <QMenu>
#include <QSignalBlocker>

namespace
{

// What the core reports for a view beyond the states of a single value: some changes are valid, some are not.
constexpr std::uint32_t ValidAndInvalidChanges = 7;
}

// The casts from QTreeWidgetItem in this class rest on the tree holding nothing but entries of
// this type. Items must therefore be added through `AddEntry`.
struct CNavigationArea::Entry : QTreeWidgetItem
{
    std::uint32_t viewId = noView;
    std::string tag;
    std::uint32_t state = 0;
};

CNavigationArea::CNavigationArea(IUIController& controller, QWidget* parent)
    : QTreeWidget(parent), m_controller(controller)
{
    setHeaderHidden(true);
    // A long label is reached by scrolling, not cut.
    header()->setStretchLastSection(false);
    header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    connect(this, &QTreeWidget::currentItemChanged, this, &CNavigationArea::OnEntryChosen);
}

void CNavigationArea::OnEntryChosen(const QTreeWidgetItem* chosen, const QTreeWidgetItem* before)
{
    const auto getView = [](const QTreeWidgetItem* item) {
        return item ? static_cast<const Entry*>(item)->viewId : noView;
    };
    if (!IsChangeAllowed(getView(before), getView(chosen)))
    {
        // The tree has not finished choosing.
        QMetaObject::invokeMethod(
            this,
            [this, entry = QPersistentModelIndex(indexFromItem(before))] {
                // Otherwise going back would count as a new choice and ask the controller again.
                // The persistent index turns invalid if the entry is deleted before this runs.
                const QSignalBlocker blocker(this);
                setCurrentIndex(entry);
            },
            Qt::QueuedConnection);
    }
    else if (getView(chosen) != noView)
        m_controller.ShowView(getView(chosen));
}

bool CNavigationArea::IsChangeAllowed(std::uint32_t currentView, std::uint32_t requestedView) const
{
    if (!m_controller.IsConfirmViewChange())
        return true;
    CViewChangingEvent event(currentView, requestedView);
    // A false from the dispatch counts as consent; only after a true does the event's own answer
    // decide.
    return !m_controller.DispatchEvent(event) || event.IsAllowed();
}

template <typename Condition>
CNavigationArea::Entry* CNavigationArea::FindEntry(Condition fits) const
{
    // The iterator wants a tree that is not const, though this walk only reads. It visits a parent
    // before its children, collapsed ones included.
    for (QTreeWidgetItemIterator item(const_cast<CNavigationArea*>(this)); *item; ++item)
        if (auto* const entry = static_cast<Entry*>(*item); fits(*entry))
            return entry;
    return nullptr;
}

QTreeWidgetItem* CNavigationArea::AddEntry(std::uint32_t viewId, const std::string& label, const std::string& tag,
                                           QTreeWidgetItem* parent)
{
    auto entry = std::make_unique<Entry>();
    entry->setText(0, QString::fromStdString(label));
    entry->viewId = viewId;
    entry->tag = tag;
    // An entry added after states first appeared gets its icon now rather than at the next pass.
    if (m_showsStates)
        entry->setIcon(0, GetViewIcon(0));
    (parent ? parent : invisibleRootItem())->addChild(entry.get());
    // The tree has owned the entry since `addChild`, so the pointer lets go of it without
    // deleting.
    return entry.release();
}

void CNavigationArea::DeleteAllItems()
{
    // Clearing changes the current entry, which would otherwise reach `OnEntryChosen`. Pointers
    // handed out by `AddEntry` are invalid afterwards.
    const QSignalBlocker blocker(this);
    clear();
}

bool CNavigationArea::SelectView(std::uint32_t viewId)
{
    Entry* const entry = FindEntry([viewId](const Entry& e) { return e.viewId == viewId; });
    // Runs through `OnEntryChosen` and may be refused there, so a true result says only that the
    // entry exists. Nothing is emitted when it is current already.
    if (entry)
        setCurrentItem(entry);
    return entry;
}

void CNavigationArea::ClearSelection()
{
    const QSignalBlocker blocker(this);
    setCurrentItem(nullptr);
}

bool CNavigationArea::HasView(std::uint32_t viewId) const
{
    return FindEntry([viewId](const Entry& e) { return e.viewId == viewId; });
}

std::uint32_t CNavigationArea::GetSelectedView() const
{
    return currentItem() ? static_cast<Entry*>(currentItem())->viewId : noView;
}

std::uint32_t CNavigationArea::GetFirstView() const
{
    return topLevelItemCount() ? static_cast<Entry*>(topLevelItem(0))->viewId : noView;
}

std::uint32_t CNavigationArea::FindViewByTag(std::string_view tag) const
{
    const Entry* const entry = FindEntry([tag](const Entry& e) { return e.tag == tag; });
    return entry ? entry->viewId : noView;
}

void CNavigationArea::ExpandAll()
{
    expandAll();
    if (currentItem())
        scrollToItem(currentItem());
}

void CNavigationArea::Enable(bool enable)
{
    // Otherwise the keyboard would go to the next widget, which may be Close, be it now or when the window becomes the
    // active one. What is around the tree keeps it and does nothing with it.
    const QWidget* const focused = window()->focusWidget();
    if (!enable && (!focused || focused == this))
        parentWidget()->setFocus();
    // The focus has to be moved before this, since disabling a focused widget makes Qt pass the
    // focus on.
    setEnabled(enable);
    // Taken back only if the parent still had it; a user who has moved elsewhere is left there.
    if (enable && focused == parentWidget())
        setFocus();
}

void CNavigationArea::ApplyViewStates(std::string_view states)
{
    const auto document = Xml::Document::Parse(states);
    if (!document)
        return;

    for (const Xml::Node& view : document.SelectAll("//ApplicationView"))
    {
        const auto viewId = Text::ParseUInt32(view.Attribute("viewID").value_or(""));
        const auto state = Text::ParseUInt32(view.Attribute("state").value_or(""));
        if (!viewId || !state)
            continue;
        // Several entries may open the same view, so the walk does not stop at the first. Entries
        // that the report does not name keep their state.
        for (QTreeWidgetItemIterator item(this); *item; ++item)
            if (auto* const entry = static_cast<Entry*>(*item); entry->viewId == *viewId)
                entry->state = *state;
    }
    m_showsStates = true;
    ShowStates();
}

void CNavigationArea::ShowStatesOfViews()
{
    m_showsStates = true;
    m_followsViews = true;
    ShowStates();
}

void CNavigationArea::SetViewState(const ViewSummarizedInfo& view)
{
    // Single views count only after `ShowStatesOfViews`; until then the core's report alone sets
    // the states.
    if (!m_followsViews)
        return;
    for (QTreeWidgetItemIterator item(this); *item; ++item)
        if (auto* const entry = static_cast<Entry*>(*item); entry->viewId == view.viewId)
        {
            entry->state = static_cast<std::uint32_t>(view.state);
            entry->setToolTip(0, QString::fromStdString(view.text));
        }
    ShowStates();
}

QIcon CNavigationArea::GetViewIcon(std::uint32_t state) const
{
    // A picture from `AddStateIcon` goes first, even for the combined state. That state is tested
    // next, ahead of the range check, and a number beyond the last `ValueState` is drawn as
    // normal.
    if (const auto found = m_stateIcons.find(state); found != m_stateIcons.end())
        return found->second;
    if (state == ValidAndInvalidChanges)
        return GetStateIcon(ValueState::Invalid);
    return GetStateIcon(state <= static_cast<std::uint32_t>(ValueState::Unavailable) ? static_cast<ValueState>(state)
                                                                                     : ValueState::Normal);
}

void CNavigationArea::MarkProblems(const std::set<std::uint32_t>& views)
{
    if (m_problems == views)
        return;
    m_problems = views;
    ShowStates();
}

void CNavigationArea::ShowStates()
{
    if (!m_showsStates)
        return;
    // Top entries suffice, as `ShowState` descends by itself.
    for (int i = 0; i < topLevelItemCount(); ++i)
        ShowState(static_cast<Entry&>(*topLevelItem(i)));
}

// Handles the children first and returns the sum of the branch. When following views, a parent of
// state 0 above children of 1 and 3 shows 3, the larger number counting as worse. Its own stored
// state stays 0, so the next pass can also come out lower.
CNavigationArea::ShownState CNavigationArea::ShowState(Entry& entry)
{
    ShownState shown{.hasProblem = m_problems.contains(entry.viewId), .state = entry.state};
    for (int i = 0; i < entry.childCount(); ++i)
    {
        const ShownState below = ShowState(static_cast<Entry&>(*entry.child(i)));
        shown.hasProblem = shown.hasProblem || below.hasProblem;
        // What the core reports counts all below it already.
        if (m_followsViews)
            shown.state = std::max(shown.state, below.state);
    }
    // A problem anywhere in the branch outranks its state, and passes by the pictures from
    // `AddStateIcon`.
    entry.setIcon(0, shown.hasProblem ? GetStateIcon(ValueState::Invalid) : GetViewIcon(shown.state));
    return shown;
}

bool CNavigationArea::HasState(std::uint32_t state) const
{
    // Looks at the stored states, not at what a parent shows for its branch. Entries without a
    // report count as 0.
    return FindEntry([state](const Entry& e) { return e.state == state; });
}

void CNavigationArea::contextMenuEvent(QContextMenuEvent* event)
{
    if (!m_offersPopupMenu)
        return;

    const ITextResource& texts = m_controller.GetTextProvider();
    QMenu menu(this);
    menu.addAction(QString::fromStdString(texts.GetTextById(UiText::Collapse)), this, &QTreeWidget::collapseAll);
    menu.addAction(QString::fromStdString(texts.GetTextById(UiText::Expand)), this, [this] { ExpandAll(); });
    if (m_addActions)
        m_addActions(menu);
    // Blocks until the menu closes. The menu lives on the stack, so what `m_addActions` gets must
    // not be kept.
    menu.exec(event->globalPos());
}

// The column follows its contents, with the viewport's width as lower limit: in a viewport of 300
// a label of 120 gets 300, and one of 500 gets 500 and a scroll bar.
void CNavigationArea::resizeEvent(QResizeEvent* event)
{
    QTreeWidget::resizeEvent(event);
    // The selection spans the whole width also where the labels are short.
    header()->setMinimumSectionSize(viewport()->width());
}
