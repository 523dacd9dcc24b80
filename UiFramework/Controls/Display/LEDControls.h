#pragma once

#include "UiFramework/Basics/Choices.h"
#include "UiFramework/Controls/ParameterControl.h"

class CLed;
class QVBoxLayout;

// The bits of a value as lamps, coloured and marked by what each bit means for the device.
class CFdtLEDControl : public CFdtParameterControl
{
public:
    CFdtLEDControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
        : CFdtLEDControl(layout, controller, view, Label::Beside)
    {
    }

protected:
    // With a lamp for one bit alone, if that is given.
    CFdtLEDControl(const ControlLayout& layout, IUIController& controller, QWidget* view, Label label,
                   std::optional<std::uint32_t> bit = {});

    void ApplyValue(const Xml::Node& controlData) override;

private:
    void SetEntries(CBitEnumeratorList entries);

    std::optional<std::uint32_t> m_bit;
    QWidget* m_lamps;
    QVBoxLayout* m_column;
    CBitEnumeratorList m_entries;
    std::vector<CLed*> m_leds;
};

// With the label as a heading above the lamps.
class CFdtLEDControl2 final : public CFdtLEDControl
{
public:
    CFdtLEDControl2(const ControlLayout& layout, IUIController& controller, QWidget* view)
        : CFdtLEDControl(layout, controller, view, Label::Above)
    {
    }
};

// One bit of a value.
class CFdtBitControl final : public CFdtLEDControl
{
public:
    CFdtBitControl(const ControlLayout& layout, IUIController& controller, QWidget* view);
};
