#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

class CHeading;
class CWrappedText;

// A heading within a view.
class CFdtCaptionControl final : public CFdtControlBase
{
public:
    CFdtCaptionControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    void SetFromControlData(const Xml::Node& controlData) override;

private:
    CHeading* m_heading;
};

// A text of as many lines as it needs.
class CFdtStaticTextControl final : public CFdtControlBase
{
public:
    CFdtStaticTextControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    void SetFromControlData(const Xml::Node& controlData) override;

private:
    CWrappedText* m_text;
};

// A title on a band of colour.
class CFdtStaticControl final : public CFdtControlBase
{
public:
    CFdtStaticControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString m_title;
};
