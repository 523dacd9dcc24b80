#include "UiFramework/Controls/CustomDialogControl.h"

#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/ValueConversions.h"

#include <QVBoxLayout>

CFdtCustomDialogControl::CFdtCustomDialogControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(layout, controller, view), m_dialogNumber(ParseULong(layout.tag))
{
    auto* const content = new QVBoxLayout(this);
    content->setContentsMargins(0, 0, 0, 0);
}

CFdtCustomDialogControl::~CFdtCustomDialogControl()
{
    // It belongs to whoever made it.
    if (m_dialog && m_dialog->parentWidget() == this)
        m_dialog->setParent(nullptr);
}

void CFdtCustomDialogControl::showEvent(QShowEvent* event)
{
    CFdtControlBase::showEvent(event);
    m_dialog = Controller().GetCustomDialog(m_dialogNumber);
    if (!m_dialog)
        return;
    layout()->addWidget(m_dialog);
    m_dialog->show();
}
