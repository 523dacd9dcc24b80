#include "UiFramework/Controls/FdtControlBase.h"

CFdtControlBase::CFdtControlBase(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : QWidget(view), m_layout(layout), m_controller(controller)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void CFdtControlBase::SetDisplayState(ValueState state)
{
    if (state == m_displayState)
        return;
    m_displayState = state;
    Q_EMIT DisplayStateChanged();
}
