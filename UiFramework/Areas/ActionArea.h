#pragma once

#include "UiFramework/Areas/IActionArea.h"

#include <QWidget>
#include <map>

class IUIController;
class QBoxLayout;
class QPushButton;

// Each button raises a `CActionEvent` with its id.
class CActionArea : public QWidget, public IActionArea
{
public:
    CActionArea(IUIController& controller, QWidget* parent);

    void AddAction(std::int32_t actionId, const std::string& text) override;
    void RemoveAction(std::int32_t actionId) override;
    void EnableAction(std::int32_t actionId, bool enable) override;
    void EnableAllActions(bool enable) override;

private:
    IUIController& m_controller;
    QBoxLayout* m_layout;
    std::map<std::int32_t, QPushButton*> m_buttons;
};
