#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

class CWrappedText;
class QPushButton;

// A button that starts an action, such as a method of the device.
class CFdtButtonControl : public CFdtControlBase
{
public:
    CFdtButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    void SetFromControlData(const Xml::Node& controlData) override;
    void UpdateReadOnly() final;

protected:
    struct Bare
    {
    };
    // For a kind that places the button itself.
    CFdtButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view, Bare);

    QPushButton& Button() const { return *m_button; }

private:
    QPushButton* m_button;
    bool m_enabled = true;
};

// The same with a label in the column of the other labels.
class CFdtLabelButtonControl final : public CFdtButtonControl
{
public:
    CFdtLabelButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    void ShortenLabel(int by) override;
    void SetFromControlData(const Xml::Node& controlData) override;

private:
    CWrappedText* m_label;
};
