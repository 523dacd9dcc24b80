#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

class QLabel;
class QPushButton;

// A picture from a file, or one of this module's own. With an action it can be pressed.
class CFdtImageControl final : public CFdtControlBase
{
public:
    // Throws when there is no such picture.
    CFdtImageControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    // A picture that cannot be read leaves the one on show.
    void SetFromControlData(const Xml::Node& controlData) override;
    void UpdateReadOnly() final;

private:
    bool Load(const Xml::Node& element);

    QLabel* m_label = nullptr;
    QPushButton* m_button = nullptr;
    bool m_enabled = true;
};
