#pragma once

#include "UiFramework/Controls/EntryControl.h"

class QButtonGroup;

// One of several values, each with a button of its own. None is checked before a value is known.
class CFdtOptionControl final : public CFdtEntryControl
{
public:
    CFdtOptionControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

protected:
    Input ToInput(const std::string& value) const override;
    void SetFieldEditable(bool editable) override { GetField()->setEnabled(editable); }
    Input GetInput() const override;
    void ShowInput(const Input& input) override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;

private:
    CChoiceCollection m_choices;
    QButtonGroup* m_buttons;
};
