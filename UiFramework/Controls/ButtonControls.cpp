#include "UiFramework/Controls/ButtonControls.h"

#include "UiFramework/Areas/Button.h"
#include "UiFramework/Controls/Parts.h"
#include "UiFramework/Shell/IUIController.h"
#include "UiFramework/Shell/UIEvents.h"
#include "UiFramework/Shell/ValueConversions.h"
#include "UiFramework/Shell/XmlHelpers.h"

#include <QHBoxLayout>

namespace
{
constexpr int buttonWidth = 180;
constexpr int fieldWidth = 300;
constexpr int iconColumn = 24;
}

CFdtButtonControl::CFdtButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view, Bare)
    : CFdtControlBase(layout, controller, view), m_button(new CButton(this))
{
    const auto actionId =
        static_cast<std::int32_t>(ParseULongUnchecked(SelectNodeValue(layout.element, "./@actionId", "-1")));
    connect(m_button, &QPushButton::clicked, this, [this, actionId] {
        CActionEvent event(actionId, GetTag());
        Controller().DispatchEvent(event);
    });
    UpdateReadOnly();
}

CFdtButtonControl::CFdtButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtButtonControl(layout, controller, view, Bare())
{
    // Among parameters it stands in line with their fields; on a page of its own, beside other buttons.
    const bool isAmongFields = ReadFlag(layout.element, "resizingAllowed", true);
    const int width = isAmongFields ? fieldWidth : buttonWidth;
    m_button->setText(ToButtonText(layout.label));
    m_button->setMinimumWidth(layout.width > 0 ? layout.width : width);
    auto* const content = new QHBoxLayout(this);
    content->setContentsMargins(isAmongFields ? layout.labelWidth + iconColumn : 0, 0, 0, 0);
    content->addWidget(m_button);
}

void CFdtButtonControl::SetFromControlData(const Xml::Node& controlData)
{
    if (const auto label = controlData.Attribute("label"))
        m_button->setText(ToButtonText(*label));
    if (const auto toolTip = controlData.Attribute("tooltip"))
        SetToolTipText(*m_button, *toolTip);
    m_enabled = ReadFlag(controlData, "enabled", true);
    UpdateReadOnly();
}

void CFdtButtonControl::UpdateReadOnly()
{
    m_button->setEnabled(GetLayout().enabled && m_enabled && Controller().IsEditable());
}

CFdtLabelButtonControl::CFdtLabelButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtButtonControl(layout, controller, view, Bare()), m_label(new CWrappedText(layout.labelWidth, this))
{
    m_label->setText(QString::fromStdString(layout.label));
    m_label->SetLineHeight(GetLineHeight(*this));
    Button().setText(ToButtonText(SelectNodeValue(layout.element, "./@buttonText")));
    Button().setIcon(LoadPicture(SelectNodeValue(layout.element, "./@icon")));
    Button().setMinimumWidth(layout.width > 0 ? layout.width : fieldWidth);
    Button().setAccessibleDescription(m_label->text());

    auto* const row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(m_label, 0, Qt::AlignTop);
    row->addSpacing(iconColumn);
    row->addWidget(&Button(), 0, Qt::AlignTop);
    row->addStretch();
}

void CFdtLabelButtonControl::ShortenLabel(int by)
{
    m_label->Shorten(by);
}

void CFdtLabelButtonControl::SetFromControlData(const Xml::Node& controlData)
{
    CFdtButtonControl::SetFromControlData(controlData);
    if (const auto label = controlData.Attribute("label"))
        m_label->setText(QString::fromStdString(*label));
    Button().setText(ToButtonText(
        SelectNodeValue(controlData, "./@buttonText", SelectNodeValue(GetLayout().element, "./@buttonText"))));
}
