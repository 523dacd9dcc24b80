#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>

class QIcon;
class QMenu;
class QTreeWidgetItem;

// The tree on the left, whose entries each open a view.
class INavigationArea
{
public:
    virtual ~INavigationArea() = default;

    // Below the parent, or at the top without one. The tag names the entry to `FindViewByTag`.
    virtual QTreeWidgetItem* AddEntry(std::uint32_t viewId, const std::string& label, const std::string& tag,
                                      QTreeWidgetItem* parent) = 0;
    // No view is shown or hidden by it.
    virtual void DeleteAllItems() = 0;

    // Shows the view, as a click on its entry does. False when the tree has no such entry.
    virtual bool SelectView(std::uint32_t viewId) = 0;
    // The view on show has no entry: a click on any other leads away from it.
    virtual void ClearSelection() = 0;
    virtual bool HasView(std::uint32_t viewId) const = 0;
    // These three answer `noView` when there is none.
    virtual std::uint32_t GetSelectedView() const = 0;
    virtual std::uint32_t GetFirstView() const = 0;
    virtual std::uint32_t FindViewByTag(std::string_view tag) const = 0;

    // Opens the whole tree; the selected entry stays in sight.
    virtual void ExpandAll() = 0;
    // A right click then offers to expand or collapse the whole tree, and what is added to the menu.
    virtual void OfferPopupMenu(std::function<void(QMenu&)> addActions = {}) = 0;
    virtual void Enable(bool enable) = 0;

    // Shows the states that the core reports for its views beside their entries. A faulty element is passed over.
    virtual void ApplyViewStates(std::string_view states) = 0;
    // Shows the state of each open view instead, and of all below it.
    virtual void ShowStatesOfViews() = 0;
    // In place of the usual picture.
    virtual void AddStateIcon(std::uint32_t state, const QIcon& icon) = 0;
    virtual bool HasState(std::uint32_t state) const = 0;
    // Views, and with them the entries above theirs, in which something was entered that the core does not know of,
    // since it is no value. Holds until the next call.
    virtual void MarkProblems(const std::set<std::uint32_t>& views) = 0;
};
