/*
 * Lays out one row: logo, left buttons, right buttons and, last, the help button. Adding an action
 * enters its button in a map under the action's id, and enabling, relabelling and removing find it
 * there. A click goes the other way, to the controller as an event with that id. The left buttons
 * sit in a widget of their own, which works out again at each resize or layout request which of
 * them fit.
 */
#include "UiFramework/Areas/ActionArea.h"

#include "UiFramework/Basics/Button.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Icons/Icons.h"

#include <QHBoxLayout>
#include <QLabel>
#include <algorithm>

// Takes the room that the others leave, and shows its buttons from the left as long as they fit.
class CActionArea::CLeftSide : public QWidget
{
public:
    explicit CLeftSide(QWidget* parent) : QWidget(parent), m_layout(new QHBoxLayout(this))
    {
        m_layout->setContentsMargins(0, 0, 0, 0);
        m_layout->addStretch();
        // Asks for no width, so that the window can be made narrow.
        setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    }

    // The last item is the stretch from the constructor. Inserting just before it keeps the
    // buttons in the order of adding and pushed to the left.
    void Add(QWidget* button) { m_layout->insertWidget(m_layout->count() - 1, button); }

protected:
    // Hiding or showing a button asks for a new layout and so leads back here. That settles, since
    // the outcome rests on size hints and on a width that the buttons do not influence.
    bool event(QEvent* event) override
    {
        if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest)
        {
            int right = 0;
            for (QPushButton* const button : findChildren<QPushButton*>())
            {
                // Hidden buttons are counted too, so they return when there is room. With a width
                // of 250, a spacing of 6 and three buttons of 100, the right edges are 100, 206
                // and 312: the third is hidden, and so is whatever follows it, as the sum only
                // grows.
                right += std::max(button->sizeHint().width(), button->minimumWidth());
                button->setVisible(right <= width());
                right += m_layout->spacing();
            }
        }
        return QWidget::event(event);
    }

private:
    QHBoxLayout* m_layout;
};

CActionArea::CActionArea(IUIController& controller, QWidget* parent)
    : QWidget(parent), m_controller(controller), m_logo(new QLabel(this)), m_leftSide(new CLeftSide(this)),
      m_rightSide(new QHBoxLayout), m_help(new CButton(this))
{
    // Markup in the logo's text is shown as it is written.
    m_logo->setTextFormat(Qt::PlainText);
    m_logo->hide();
    m_help->setIcon(GetIcon(IconKey::Help));
    m_help->setFlat(true);
    m_help->hide();
    connect(m_help, &QPushButton::clicked, this, [this] { m_controller.RequestHelp(); });

    auto* const layout = new QHBoxLayout(this);
    layout->addWidget(m_logo);
    layout->addWidget(m_leftSide, 1);
    layout->addLayout(m_rightSide);
    layout->addWidget(m_help);
}

void CActionArea::AddAction(std::int32_t actionId, const std::string& text, Side side)
{
    // A text that the language file gives has no mnemonics.
    const QString label = QString::fromStdString(text).replace('&', "&&");
    // Only the label changes for a known id; the button keeps its side and its place, whatever
    // side is passed now.
    if (const auto found = m_buttons.find(actionId); found != m_buttons.end())
        return found->second->setText(label);

    auto* const button = new CButton(label, this);
    button->setMinimumWidth(100);
    connect(button, &QPushButton::clicked, this, [this, actionId] {
        CActionEvent event(actionId);
        m_controller.DispatchEvent(event);
    });
    if (side == Side::Left)
        m_leftSide->Add(button);
    else
        m_rightSide->addWidget(button);
    // The help button was created first, so without this Tab would reach it before the actions.
    setTabOrder(button, m_help);
    m_buttons.emplace(actionId, button);
}

void CActionArea::RemoveAction(std::int32_t actionId)
{
    const auto found = m_buttons.find(actionId);
    if (found == m_buttons.end())
        return;

    // The click that removes it may be its own. On its side it would be shown again.
    found->second->setParent(this);
    found->second->deleteLater();
    // The id is free at once, though the widget lives until the event loop deletes it. Adding the
    // same id right away makes a new button.
    m_buttons.erase(found);
}

void CActionArea::RemoveAllActions()
{
    // Each call erases the entry it is given, so the loop starts from the beginning again instead
    // of holding an iterator.
    while (!m_buttons.empty())
        RemoveAction(m_buttons.begin()->first);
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

bool CActionArea::SetLogoImage(const std::string& file)
{
    const QPixmap picture = LoadPicture(file);
    if (picture.isNull())
        return false;
    // A picture is only ever made smaller: with a button 24 high, one of 60 becomes 24 and one of
    // 16 stays 16.
    const int height = std::min(picture.height(), m_help->sizeHint().height());
    m_logo->setPixmap(picture.scaledToHeight(height, Qt::SmoothTransformation));
    m_logo->show();
    return true;
}

void CActionArea::SetLogoText(const std::string& text, const QFont& font, const QColor& colour)
{
    QFont fitting = font;
    // Overrides the size in the caller's font; family and style are kept.
    fitting.setPixelSize(m_help->fontMetrics().height());
    m_logo->setFont(fitting);
    QPalette colours = palette();
    colours.setColor(QPalette::WindowText, colour);
    m_logo->setPalette(colours);
    m_logo->setText(QString::fromStdString(text));
    m_logo->show();
}

void CActionArea::ShowHelpButton(bool show)
{
    const QString text = QString::fromStdString(m_controller.GetTextProvider().GetText("BUTTON_LABEL_HELP"));
    // The button shows only an icon, so the tool tip and the accessible name carry its meaning.
    m_help->setToolTip(text);
    m_help->setAccessibleName(text);
    m_help->setVisible(show);
}
