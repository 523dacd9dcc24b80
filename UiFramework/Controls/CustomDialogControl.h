#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

#include <QPointer>

// The place of a dialog that somebody else made and registered under the tag's number. The dialog stands in the view
// that is on show; without one the place is empty.
class CFdtCustomDialogControl final : public CFdtControlBase
{
public:
    CFdtCustomDialogControl(const ControlLayout& layout, IUIController& controller, QWidget* view);
    ~CFdtCustomDialogControl() override;

protected:
    void showEvent(QShowEvent* event) override;

private:
    std::uint32_t m_dialogNumber;
    QPointer<QWidget> m_dialog;
};
