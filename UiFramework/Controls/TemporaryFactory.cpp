/*
 * Builds the controls of a view from their layout elements, each a label of fixed width beside its
 * value as plain text. CreateControl reads the layout attributes and hands them to a
 * CPlainControl, which takes its text later, when control data arrives. The base class keeps the
 * layout, the controller and the display state, and emits a signal when that state changes.
 */
#include "UiFramework/Controls/ControlFactory.h"
#include "UiFramework/Shell/ValueConversions.h"
#include "UiFramework/Shell/XmlHelpers.h"

#include <QHBoxLayout>
#include <QLabel>

// Labels and values alone, until the parameter controls are there.
CFdtControlBase::CFdtControlBase(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : QWidget(view), m_layout(layout), m_controller(controller)
{
}

void CFdtControlBase::SetDisplayState(ValueState state)
{
    // std::exchange stores the new state and gives back the old one, so setting the same state
    // again emits nothing.
    if (std::exchange(m_displayState, state) != state)
        emit DisplayStateChanged();
}

namespace
{
class CPlainControl final : public CFdtControlBase
{
public:
    CPlainControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
        : CFdtControlBase(layout, controller, view), m_value(new QLabel)
    {
        auto* const label = new QLabel(QString::fromStdString(layout.label));
        label->setFixedWidth(layout.labelWidth);
        // The row is installed on this widget, so adding the two parentless labels makes the
        // widget their owner.
        auto* const row = new QHBoxLayout(this);
        row->setContentsMargins(0, 0, 0, 0);
        row->addWidget(label);
        row->addWidget(m_value);
    }

    void SetFromControlData(const Xml::Node& data) override
    {
        m_value->setText(QString::fromStdString(SelectNodeValue(data, "./@value")));
    }

private:
    QLabel* m_value;
};
}

CFdtControlBase* CreateControl(const Xml::Node& element, IUIController& controller, QWidget* view, int labelWidth)
{
    // Nodes of other types, such as text or comments, give no control, so a caller must be ready
    // for null.
    if (element.Type() != Xml::NodeType::Element)
        return nullptr;
    ControlLayout layout;
    layout.element = element;
    layout.tag = SelectNodeValue(element, "./@tag");
    layout.label = SelectNodeValue(element, "./@label");
    layout.groupType = ParseLong(SelectNodeValue(element, "./@groupType", "0"));
    // A missing attribute counts as "1": a control begins a new row unless its layout says "0".
    layout.newRow = SelectNodeValue(element, "./Location/@newRow", "1") != "0";
    layout.column = ParseLong(SelectNodeValue(element, "./Location/@column", "0"));
    layout.labelWidth = labelWidth;
    return new CPlainControl(layout, controller, view);
}
