#pragma once

#include "UiFramework/Controls/ParameterControl.h"

#include <optional>

// The face of a round gauge.
class CGaugeFace final : public QWidget
{
public:
    struct Reading
    {
        std::optional<double> value = {}; // without one there is no needle
        std::string text = {};
        double fullScale = 0;
        // Beyond them is the red part of the scale.
        double lowerAlarm = 0;
        double upperAlarm = 0;
    };

    using QWidget::QWidget;

    void Show(Reading reading);
    QSize sizeHint() const override { return {220, 170}; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Reading m_reading;
};

// A control element that the gauge alone has: `GaugeDial`.
class CGaugeDial final : public CFdtParameterControl
{
public:
    CGaugeDial(const ControlLayout& layout, IUIController& controller, QWidget* view);

protected:
    void ApplyValue(const Xml::Node& controlData) override;
    // Stands on the face.
    void ShowUnit(const std::string&) override {}

private:
    CGaugeFace* m_face;
};
