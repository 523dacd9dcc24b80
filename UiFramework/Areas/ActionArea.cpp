#include "UiFramework/Areas/ActionArea.h"

#include "UiFramework/Basics/Button.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/UIEvents.h"

#include <QHBoxLayout>

CActionArea::CActionArea(IUIController& controller, QWidget* parent)
    : QWidget(parent), m_controller(controller), m_layout(new QHBoxLayout(this))
{
    m_layout->addStretch();
}

void CActionArea::AddAction(std::int32_t actionId, const std::string& text)
{
    // A text that the language file gives has no mnemonics.
    const QString label = QString::fromStdString(text).replace('&', "&&");
    if (const auto found = m_buttons.find(actionId); found != m_buttons.end())
        return found->second->setText(label);

    auto* const button = new CButton(label, this);
    button->setMinimumWidth(100);
    connect(button, &QPushButton::clicked, this, [this, actionId] {
        CActionEvent event(actionId);
        m_controller.DispatchEvent(event);
    });
    m_layout->addWidget(button);
    m_buttons.emplace(actionId, button);
}

void CActionArea::RemoveAction(std::int32_t actionId)
{
    const auto found = m_buttons.find(actionId);
    if (found == m_buttons.end())
        return;

    // The click that removes it may be its own.
    found->second->hide();
    found->second->deleteLater();
    m_buttons.erase(found);
}

void CActionArea::EnableAction(std::int32_t actionId, bool enable)
{
    if (const auto found = m_buttons.find(actionId); found != m_buttons.end())
        found->second->setEnabled(enable);
}

void CActionArea::EnableAllActions(bool enable)
{
    for (const auto& [id, button] : m_buttons)
        button->setEnabled(enable);
}
