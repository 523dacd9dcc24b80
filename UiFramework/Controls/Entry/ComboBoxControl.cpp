#include "UiFramework/Controls/Entry/ComboBoxControl.h"

#include <QComboBox>
#include <QLineEdit>
#include <algorithm>

namespace
{
constexpr int fieldWidth = 300;

class CListBox final : public QComboBox
{
public:
    using QComboBox::QComboBox;

    bool IsAtKeys() const { return m_atKeys; }

protected:
    void keyPressEvent(QKeyEvent* event) override
    {
        m_atKeys = true;
        QComboBox::keyPressEvent(event);
        m_atKeys = false;
    }

private:
    bool m_atKeys = false;
};
}

CFdtComboBoxControl::CFdtComboBoxControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtEntryControl(layout, controller, view)
{
    auto* const list = new CListBox(this);
    m_list = list;
    m_text = new QLineEdit(this);
    m_text->setReadOnly(true);
    m_text->setFocusPolicy(Qt::ClickFocus);
    m_text->hide();

    m_list->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    m_list->setMinimumWidth(layout.width > 0 ? layout.width : fieldWidth);
    m_text->setMinimumWidth(m_list->minimumWidth());
    connect(m_list, &QComboBox::currentTextChanged, m_text, &QLineEdit::setText);
    SetChoices(ReadChoices(layout.element));
    connect(list, &QComboBox::activated, this, [this, list] {
        OnInput();
        if (!list->IsAtKeys())
            Commit();
    });
    Watch(m_list);
    SetEntryField(m_list);
}

void CFdtComboBoxControl::SetChoices(const CChoiceCollection& choices)
{
    if (choices == m_choices && m_list->count() > 0)
        return;
    const Input chosen = GetInput();
    m_choices = choices;
    m_list->clear();
    for (const CChoice& choice : m_choices)
        m_list->addItem(QString::fromStdString(choice.caption));
    ShowInput(chosen);
}

void CFdtComboBoxControl::ApplyRules(const Xml::Node& controlData)
{
    if (controlData.Select(".//ChoiceCollection"))
        SetChoices(ReadChoices(controlData));
    const auto caption = controlData.Attribute("unlistedValue");
    m_unlisted = caption ? std::optional(CChoice{*caption, controlData.Attribute("value").value_or("")}) : std::nullopt;
    m_list->setPlaceholderText(QString::fromStdString(caption.value_or("")));
}

CFdtEntryControl::Input CFdtComboBoxControl::ToInput(const std::string& value) const
{
    const bool isChoice = std::ranges::find(m_choices, value, &CChoice::tag) != m_choices.end();
    return isChoice || (m_unlisted && m_unlisted->tag == value) ? std::optional(value) : std::nullopt;
}

void CFdtComboBoxControl::ShowInput(const Input& input)
{
    const auto choice = std::ranges::find(m_choices, input, &CChoice::tag);
    m_list->setCurrentIndex(choice == m_choices.end() ? -1 : static_cast<int>(choice - m_choices.begin()));
    const CChoice* const chosen = GetChosen();
    m_text->setText(chosen ? QString::fromStdString(chosen->caption) : QString());
}

void CFdtComboBoxControl::SetFieldEditable(bool editable)
{
    ShowField(editable ? static_cast<QWidget*>(m_list) : m_text);
}

const CChoice* CFdtComboBoxControl::GetChosen() const
{
    const int index = m_list->currentIndex();
    if (index >= 0)
        return &m_choices[static_cast<std::size_t>(index)];
    return m_unlisted ? &*m_unlisted : nullptr;
}

CFdtEntryControl::Input CFdtComboBoxControl::GetInput() const
{
    const CChoice* const chosen = GetChosen();
    return chosen ? std::optional(chosen->tag) : std::nullopt;
}

std::unique_ptr<CValueSetEvent> CFdtComboBoxControl::MakeEvent(EventSource source) const
{
    return std::make_unique<CComboBoxSetEvent>(std::move(source), *GetChosen());
}
