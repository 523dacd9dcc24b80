#pragma once

#include "UiFramework/Areas/IToolbarArea.h"

#include <QToolBar>
#include <map>

class IUIController;

// Each button raises a `CActionEvent` with its id and, for a check button, how it stands after the click.
class CToolbarArea : public QToolBar, public IToolbarArea
{
public:
    CToolbarArea(IUIController& controller, QWidget* parent);

    void AddButton(std::int32_t actionId, const QIcon& icon, ButtonState state, const std::string& text) override;
    void RemoveButton(std::int32_t actionId) override;
    void AddSeparator() override { addSeparator(); }
    void EnableButton(std::int32_t actionId, bool enable) override;

private:
    struct Button
    {
        QAction* action;
        QString text;
    };

    IUIController& m_controller;
    std::map<std::int32_t, Button> m_buttons;
};
