/*
 * Builds a push button whose click sends a `CActionEvent` with the layout's action id and the
 * control's tag through the controller, and a variant with a label beside it. The constructor
 * decides once, by `resizingAllowed`, whether there is a label column; every later use of the
 * label has to allow for null. Control data then changes the texts, the tool tip and the enabled
 * flag.
 */
#include "UiFramework/Controls/ButtonControls.h"

#include "UiFramework/Basics/Button.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/Parts.h"
#include "UiFramework/Icons/Icons.h"

#include <QHBoxLayout>

namespace
{
constexpr int buttonWidth = 180;
constexpr int fieldWidth = 300;
constexpr int iconColumn = 24;
}

CFdtButtonControl::CFdtButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(layout, controller, view), m_button(new CButton(this))
{
    // Without an `actionId` the "-1" passes through the unsigned parser as 4294967295 and comes
    // out of the cast as -1.
    const auto actionId =
        static_cast<std::int32_t>(ParseULongUnchecked(SelectNodeValue(layout.element, "./@actionId", "-1")));
    connect(m_button, &QPushButton::clicked, this, [this, actionId] {
        CActionEvent event(actionId, GetTag());
        Controller().DispatchEvent(event);
    });

    auto* const row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    const bool isAmongFields = ReadFlag(layout.element, "resizingAllowed", true);
    if (isAmongFields)
    {
        m_label = new CWrappedText(layout.labelWidth, this);
        m_label->SetLineHeight(GetLineHeight(*this));
        row->addWidget(m_label, 0, Qt::AlignTop);
        row->addSpacing(iconColumn);
    }
    const int width = isAmongFields ? fieldWidth : buttonWidth;
    // A positive width from the layout wins; otherwise the button is at least 300 wide among
    // fields and 180 on a page of its own.
    m_button->setMinimumWidth(layout.width > 0 ? layout.width : width);
    m_button->setText(EscapeShortcuts(layout.label));
    row->addWidget(m_button, 0, Qt::AlignTop);
    UpdateReadOnly();
}

void CFdtButtonControl::SetFromControlData(const Xml::Node& controlData)
{
    if (const auto label = controlData.Attribute("label"))
        m_button->setText(EscapeShortcuts(*label));
    if (const auto toolTip = controlData.Attribute("tooltip"))
        SetToolTipText(*m_button, *toolTip);
    // A label or tool tip missing from the data stays as it was, but a missing `enabled` sets the
    // flag back to true.
    m_enabled = ReadFlag(controlData, "enabled", true);
    UpdateReadOnly();
}

// Layout, last control data and controller must all agree. `m_enabled` is kept so that a change in
// the controller can be applied without new data.
void CFdtButtonControl::UpdateReadOnly()
{
    m_button->setEnabled(GetLayout().enabled && m_enabled && Controller().IsEditable());
}

int CFdtButtonControl::GetSpareLabelWidth() const
{
    return m_label ? m_label->GetSpareWidth() : CFdtControlBase::GetSpareLabelWidth();
}

void CFdtButtonControl::ShortenLabel(int by)
{
    if (m_label)
        m_label->Shorten(by);
}

CFdtLabelButtonControl::CFdtLabelButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtButtonControl(layout, controller, view)
{
    SetTexts(layout.element);
    Button().setIcon(LoadPicture(SelectNodeValue(layout.element, "./@icon")));
}

void CFdtLabelButtonControl::SetFromControlData(const Xml::Node& controlData)
{
    // The base comes first because it writes `label` on the button itself; `SetTexts` then puts
    // the button's own text back and moves the label beside it.
    CFdtButtonControl::SetFromControlData(controlData);
    SetTexts(controlData);
}

// Whatever the element lacks comes from the layout, not from the last update: after data with a
// new `label`, data without one brings back the layout's. The label also becomes the button's
// accessible description, so it is kept even where no label column exists.
void CFdtLabelButtonControl::SetTexts(const Xml::Node& element)
{
    const Xml::Node& layout = GetLayout().element;
    const std::string label = SelectNodeValue(element, "./@label", GetLayout().label);
    if (Label())
        Label()->setText(QString::fromStdString(label));
    Button().setAccessibleDescription(QString::fromStdString(label));
    Button().setText(
        EscapeShortcuts(SelectNodeValue(element, "./@buttonText", SelectNodeValue(layout, "./@buttonText"))));
}
