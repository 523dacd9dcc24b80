#include "UiFramework/Controls/ParameterControl.h"

#include "UiFramework/Basics/HelpContext.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Controls/Heading.h"
#include "UiFramework/Controls/Parts.h"
#include "UiFramework/Icons/Icons.h"

#include <QEvent>
#include <QHBoxLayout>
#include <QLabel>
#include <exception>

namespace
{
constexpr int fieldGap = 8;
constexpr int unitGap = 10;

// Fields that look alike share their palette: the style keeps what it has drawn for each one.
const QPalette& Share(const QPalette& colours, QPalette& shared)
{
    if (shared == colours)
        return shared;
    shared = colours;
    // Only where every colour is set does the field take the palette as it is.
    for (const QPalette::ColorGroup group : {QPalette::Active, QPalette::Disabled, QPalette::Inactive})
        for (int role = 0; role < QPalette::NColorRoles; ++role)
            shared.setBrush(group, static_cast<QPalette::ColorRole>(role),
                            colours.brush(group, static_cast<QPalette::ColorRole>(role)));
    return shared;
}
}

CFdtParameterControl::CFdtParameterControl(const ControlLayout& layout, IUIController& controller, QWidget* view,
                                           Kind kind, Label label)
    : CFdtControlBase(layout, controller, view), m_kind(kind), m_row(new QHBoxLayout), m_stateIcon(new CIconBox(this)),
      m_unit(new QLabel(this))
{
    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(4);
    if (label == Label::Above)
    {
        m_heading = new CHeading(this);
        column->addWidget(m_heading);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }
    column->addLayout(m_row);

    const int lineHeight = GetLineHeight(*this);
    m_row->setSpacing(0);
    if (label == Label::Beside)
    {
        m_label = new CWrappedText(layout.labelWidth, this);
        m_label->SetLineHeight(lineHeight);
        m_row->addWidget(m_label, 0, Qt::AlignTop);
    }
    // Level with the first line.
    auto* const iconColumn = new QVBoxLayout;
    iconColumn->addSpacing((lineHeight - m_stateIcon->height()) / 2);
    iconColumn->addWidget(m_stateIcon);
    iconColumn->addStretch();
    m_row->addLayout(iconColumn);
    m_row->addSpacing(fieldGap);

    m_unit->setTextFormat(Qt::PlainText);
    m_unit->setMinimumHeight(lineHeight);
    m_unit->setContentsMargins(unitGap, 0, 0, 0);
}

void CFdtParameterControl::SetField(QWidget* field)
{
    m_row->addWidget(m_unit, 0, Qt::AlignTop);
    m_row->addStretch();
    ShowField(field);
    SetLabel(GetLayout().label);
    ShowUnit(GetLayout().unit);
    UpdateReadOnly();
    UpdateDisplay();
}

void CFdtParameterControl::ShowField(QWidget* field)
{
    QWidget* const before = std::exchange(m_field, field);
    if (before == field)
        return;
    if (m_row->indexOf(field) < 0)
        m_row->insertWidget(m_row->indexOf(m_unit), field, 0, Qt::AlignTop);
    // A list has no other name for a screen reader.
    if (QLabel* const label = GetLabel())
        label->setBuddy(field);
    if (!before)
        return;
    field->setAccessibleName(before->accessibleName());
    field->show();
    // Otherwise the keyboard would go on to the next control.
    if (before->window()->focusWidget() == before)
        field->setFocus();
    before->hide();
    UpdateDisplay();
}

QLabel* CFdtParameterControl::GetLabel() const
{
    return m_label ? m_label : m_heading;
}

void CFdtParameterControl::SetLabel(const std::string& text)
{
    if (QLabel* const label = GetLabel())
        label->setText(EscapeShortcuts(text));
    m_field->setAccessibleName(QString::fromStdString(text));
}

void CFdtParameterControl::ShowUnit(const std::string& text)
{
    m_unit->setText(QString::fromStdString(text));
    m_unit->setVisible(!text.empty());
}

void CFdtParameterControl::SetFromControlData(const Xml::Node& controlData)
{
    ApplyCommonAttributes(controlData);
    try
    {
        ApplyValue(controlData);
        m_readable = true;
    }
    catch (const std::exception&)
    {
        // A device that never had a date says so with one that is none.
        m_readable = false;
    }
    UpdateReadOnly();
    UpdateDisplay();
}

void CFdtParameterControl::ApplyCommonAttributes(const Xml::Node& controlData)
{
    m_available = controlData.Attribute("available") != "0";
    m_modified = controlData.Attribute("modified") == "1";
    m_refreshing = controlData.Attribute("refreshing") == "1";
    m_awaited = controlData.Attribute("awaited") == "1";
    m_semanticError = controlData.Attribute("semanticError");
    if (!m_semanticError)
        m_semanticError = controlData.Attribute("inconsistentFlag");
    if (const auto label = controlData.Attribute("label"))
        SetLabel(*label);
    if (const auto unit = controlData.Attribute("unit"))
        ShowUnit(*unit);
    if (const auto toolTip = controlData.Attribute("tooltip"); toolTip && GetLabel())
        SetToolTipText(*GetLabel(), *toolTip);
    ReadHelpContextId(*this, controlData, "helpContextID");
    m_enabled = ReadFlag(controlData, "enabled", true);
    setVisible(ReadFlag(controlData, "visible", true));
}

bool CFdtParameterControl::IsEditable() const
{
    return GetLayout().enabled && m_enabled && Controller().IsEditable();
}

void CFdtParameterControl::UpdateReadOnly()
{
    SetFieldEditable(IsEditable());
    UpdateColours();
}

bool CFdtParameterControl::LacksValue() const
{
    const ValueState state = GetDisplayState();
    return state == ValueState::Unavailable || (state == ValueState::Refreshing && (!m_available || !m_readable));
}

ValueState CFdtParameterControl::JudgeState(std::string& explanation) const
{
    explanation = GetInputError();
    if (!explanation.empty())
        return ValueState::Invalid;
    if (HasEntry())
        return ValueState::Modified;
    if (!m_available || !m_readable)
        return m_awaited ? ValueState::Refreshing : ValueState::Unavailable;
    if (m_semanticError)
    {
        explanation = *m_semanticError;
        return ValueState::Invalid;
    }
    explanation = GetValueError();
    if (!explanation.empty())
        return ValueState::Invalid;
    if (m_modified && m_kind == Kind::Entry)
        return ValueState::Modified;
    if (GetLayout().showInstanceDatasetIcon)
        return ValueState::DataSetValue;
    return m_refreshing ? ValueState::Refreshing : ValueState::Normal;
}

std::string CFdtParameterControl::GetStateText() const
{
    return m_field->accessibleDescription().toStdString();
}

int CFdtParameterControl::GetSpareLabelWidth() const
{
    return m_label ? m_label->GetSpareWidth() : CFdtControlBase::GetSpareLabelWidth();
}

void CFdtParameterControl::ShortenLabel(int by)
{
    if (m_label)
        m_label->Shorten(by);
}

void CFdtParameterControl::UpdateDisplay()
{
    std::string explanation;
    const ValueState state = JudgeState(explanation);
    // Each text is asked of the core.
    if (state != m_describedState)
    {
        m_describedState = state;
        m_stateText = GetStateText(state);
    }
    m_stateIcon->SetIcon(GetStateIcon(state));
    SetToolTipText(*m_stateIcon, explanation.empty() && GetLayout().enableIconTooltip ? m_stateText : explanation);
    SetToolTipText(*m_field, explanation);
    m_field->setAccessibleDescription(QString::fromStdString(explanation.empty() ? m_stateText : explanation));
    SetDisplayState(state);
    if (m_kind == Kind::Display)
        m_field->setEnabled(!LacksValue());
    UpdateColours();
}

void CFdtParameterControl::changeEvent(QEvent* event)
{
    CFdtControlBase::changeEvent(event);
    if (event->type() == QEvent::PaletteChange && m_field)
        UpdateColours();
}

void CFdtParameterControl::UpdateColours()
{
    QPalette colours = palette();
    const bool isValid = !LacksValue();
    const QColor text = colours.color(QPalette::Active, isValid ? QPalette::Text : QPalette::PlaceholderText);
    for (const QPalette::ColorRole role :
         {QPalette::Text, QPalette::WindowText, QPalette::ButtonText, QPalette::PlaceholderText})
        colours.setColor(role, text);
    const bool isFixed = !IsEditable() && m_field->isEnabled();
    if (isFixed)
        colours.setColor(QPalette::Base, colours.color(QPalette::Active, QPalette::Window));
    static QPalette shared[2][2];
    const QPalette& look = Share(colours, shared[isValid][isFixed]);
    m_field->setPalette(look);
    // What a part inherits is a copy.
    for (QWidget* const part : m_field->findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        if (!part->isWindow())
            part->setPalette(look);
}

std::string CFdtParameterControl::GetStateText(ValueState state) const
{
    const auto text = [this](UiText id) { return Controller().GetTextProvider().GetTextById(id); };
    switch (state)
    {
    case ValueState::Refreshing:
        return text(UiText::ValueReadPeriodically);
    case ValueState::DataSetValue:
        return text(UiText::DataSetValue);
    case ValueState::Modified:
        return text(UiText::ValueModified);
    case ValueState::Invalid:
        return text(UiText::InvalidEntry);
    case ValueState::Unavailable:
        return text(UiText::ValueNotAvailable);
    case ValueState::Normal:
        break;
    }
    return {};
}
