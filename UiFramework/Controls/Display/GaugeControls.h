#pragma once

#include "UiFramework/Controls/Entry/Validators.h"
#include "UiFramework/Controls/ParameterControl.h"

class CScale;
class QLabel;

// A number that is only read: large, with a bar between its limits where these tell something.
class CFdtAnalogDisplayControl : public CFdtParameterControl
{
public:
    CFdtAnalogDisplayControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
        : CFdtAnalogDisplayControl(layout, controller, view, Qt::Horizontal)
    {
    }

protected:
    CFdtAnalogDisplayControl(const ControlLayout& layout, IUIController& controller, QWidget* view,
                             Qt::Orientation orientation);

    void ApplyValue(const Xml::Node& controlData) override;
    void ShowUnit(const std::string& unit) override;
    std::string GetValueError() const override { return m_validator ? m_validator->Validate(m_text) : std::string(); }
    bool IsBeyondLimits() const { return m_beyondLimits; }
    // Between limits this far apart; others may be those of the value's type, as always for a mere count, and tell
    // nothing.
    virtual bool ShowsBar(double range) const { return range <= 1e6 && !m_unit.empty(); }

private:
    void UpdateText();

    QLabel* m_value;
    CScale* m_scale;
    std::unique_ptr<IValidator> m_validator;
    std::string m_text;
    std::string m_unit;
    std::optional<double> m_minimum;
    std::optional<double> m_maximum;
    bool m_beyondLimits = false;
};

// The same where a bar was asked for. It says when the value is beyond its limits.
class CFdtFloatBarControl final : public CFdtAnalogDisplayControl
{
public:
    CFdtFloatBarControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

protected:
    std::string GetValueError() const override;
    bool ShowsBar(double) const override { return true; }
};
