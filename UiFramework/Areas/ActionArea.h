/*
 * Declares the button bar as a Qt widget behind the abstract interface. Callers deal in action ids
 * only; the buttons stay inside, and their clicks leave through the controller, which must outlive
 * the bar.
 */
#pragma once

#include "UiFramework/Areas/IActionArea.h"

#include <QWidget>
#include <map>

class IUIController;
class QBoxLayout;
class QLabel;
class QPushButton;

// Each button raises a `CActionEvent` with its id.
class CActionArea : public QWidget, public IActionArea
{
public:
    CActionArea(IUIController& controller, QWidget* parent);

    void AddAction(std::int32_t actionId, const std::string& text, Side side = Side::Right) override;
    void RemoveAction(std::int32_t actionId) override;
    void RemoveAllActions() override;
    void EnableAction(std::int32_t actionId, bool enable) override;
    void EnableAllActions(bool enable) override;
    bool SetLogoImage(const std::string& file) override;
    void SetLogoText(const std::string& text, const QFont& font, const QColor& colour) override;
    void ShowHelpButton(bool show) override;

private:
    class CLeftSide;

    IUIController& m_controller;
    QLabel* m_logo;
    CLeftSide* m_leftSide;
    QBoxLayout* m_rightSide;
    QPushButton* m_help;
    // By action id. Qt parents own the buttons, so an entry has to go when its button is given up
    // for deletion.
    std::map<std::int32_t, QPushButton*> m_buttons;
};
