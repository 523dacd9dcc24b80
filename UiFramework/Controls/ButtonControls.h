#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

class CWrappedText;
class QPushButton;

// A button that starts an action, such as a method of the device. Among parameters it stands in line with their fields;
// on a page of its own, beside other buttons.
class CFdtButtonControl : public CFdtControlBase
{
public:
    CFdtButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    void SetFromControlData(const Xml::Node& controlData) override;
    void UpdateReadOnly() final;
    int GetSpareLabelWidth() const final;
    void ShortenLabel(int by) final;

protected:
    QPushButton& Button() const { return *m_button; }
    // In the column of the labels; null on a page of its own.
    CWrappedText* Label() const { return m_label; }

private:
    QPushButton* m_button;
    CWrappedText* m_label = nullptr;
    bool m_enabled = true;
};

// The same with a label beside the button, which has a text and a picture of its own.
class CFdtLabelButtonControl final : public CFdtButtonControl
{
public:
    CFdtLabelButtonControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    void SetFromControlData(const Xml::Node& controlData) override;

private:
    void SetTexts(const Xml::Node& element);
};
