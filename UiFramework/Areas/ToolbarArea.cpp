/*
 * Keeps a toolbar whose buttons are found by action id, and turns their clicks into events for the
 * controller. The map holds each button's action and its label, which EnableButton needs to
 * restore the tool tip.
 */
#include "UiFramework/Areas/ToolbarArea.h"

#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"

#include <QAction>
#include <QStyle>

CToolbarArea::CToolbarArea(IUIController& controller, QWidget* parent) : QToolBar(parent), m_controller(controller)
{
    const int size = style()->pixelMetric(QStyle::PM_SmallIconSize);
    setIconSize({size, size});
    setMovable(false);
    // Hidden for a while only: what stands below it does not move.
    QSizePolicy policy = sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    setSizePolicy(policy);
    // Its menu would offer to hide the toolbar for good.
    setContextMenuPolicy(Qt::PreventContextMenu);
}

void CToolbarArea::AddButton(std::int32_t actionId, const QIcon& icon, ButtonState state, const std::string& text)
{
    // A button with this id is replaced; emplace below would keep the old entry. The new one goes
    // to the end.
    RemoveButton(actionId);
    const QString label = QString::fromStdString(text);
    // Qt reads a single "&" as the mark of a shortcut key, so "Save & close" is passed as "Save &&
    // close".
    QAction* const action = addAction(icon, QString(label).replace('&', "&&"));
    action->setToolTip(label.toHtmlEscaped());
    // Must come before setChecked, which has no effect on an action that is not checkable.
    action->setCheckable(state != ButtonState::Pressed);
    action->setChecked(state == ButtonState::Checked);
    // Reached by the Tab key, while a click leaves the focus where it is.
    widgetForAction(action)->setFocusPolicy(Qt::TabFocus);
    widgetForAction(action)->setAccessibleName(label);
    // Unlike toggled, triggered is not raised when code changes the check mark.
    connect(action, &QAction::triggered, this, [this, actionId, action](bool checked) {
        const ButtonState checkState = checked ? ButtonState::Checked : ButtonState::Unchecked;
        CActionEvent event(actionId, {}, action->isCheckable() ? checkState : ButtonState::Pressed);
        m_controller.DispatchEvent(event);
    });
    m_buttons.emplace(actionId, Button{action, label});
}

void CToolbarArea::RemoveButton(std::int32_t actionId)
{
    const auto found = m_buttons.find(actionId);
    if (found == m_buttons.end())
        return;

    removeAction(found->second.action);
    // The click that removes it may be its own.
    found->second.action->deleteLater();
    m_buttons.erase(found);
}

void CToolbarArea::EnableButton(std::int32_t actionId, bool enable)
{
    const auto found = m_buttons.find(actionId);
    if (found == m_buttons.end())
        return;

    const auto& [action, text] = found->second;
    action->setEnabled(enable);
    const QString toolTip =
        enable ? text : QString::fromStdString(m_controller.GetTextProvider().GetTextById(UiText::ButtonDisabled));
    action->setToolTip(toolTip.toHtmlEscaped());
}
