/*
 * Gives a place in the view to a dialog that the controller keeps under a number. The constructor
 * reads the number, each showing fetches the dialog and takes it in, and the destructor lets it go
 * undeleted.
 */
#include "UiFramework/Controls/CustomDialogControl.h"

#include "UiFramework/Basics/INotifiedWidget.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/ValueConversions.h"

#include <QVBoxLayout>

namespace
{
// The tag names the dialog, not a parameter: no control data is for it.
ControlLayout WithoutTag(ControlLayout layout)
{
    layout.tag.clear();
    return layout;
}
}

// The number comes from the caller's layout, whose tag is still there, as only a copy was cleared.
// A tag that is no number throws.
CFdtCustomDialogControl::CFdtCustomDialogControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtControlBase(WithoutTag(layout), controller, view), m_dialogNumber(ParseULong(layout.tag))
{
    auto* const content = new QVBoxLayout(this);
    content->setContentsMargins(0, 0, 0, 0);
}

// Qt deletes a widget's children with it, so the dialog is detached first, unless another place
// has taken it over or it is already gone.
CFdtCustomDialogControl::~CFdtCustomDialogControl()
{
    // It belongs to the controller.
    if (m_dialog && m_dialog->parentWidget() == this)
        m_dialog->setParent(nullptr);
}

void CFdtCustomDialogControl::showEvent(QShowEvent* event)
{
    CFdtControlBase::showEvent(event);
    // Asked anew at every showing; `addWidget` then makes this control the parent, even if the
    // dialog stood in another one.
    m_dialog = Controller().GetCustomDialog(m_dialogNumber);
    if (!m_dialog)
        return;
    layout()->addWidget(m_dialog);
    m_dialog->show();
}
