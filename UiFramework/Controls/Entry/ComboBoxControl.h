#pragma once

#include "UiFramework/Controls/EntryControl.h"

class QComboBox;
class QLineEdit;

// One of several values, chosen from a list. Picked in the open list it is reported at once; with the arrow keys the
// user may pass others on the way.
class CFdtComboBoxControl final : public CFdtEntryControl
{
public:
    CFdtComboBoxControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

protected:
    void ApplyRules(const Xml::Node& controlData) override;
    Input ToInput(const std::string& value) const override;
    void SetFieldEditable(bool editable) override;
    Input GetInput() const override;
    void ShowInput(const Input& input) override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;

private:
    const CChoice* GetChosen() const;
    void SetChoices(const CChoiceCollection& choices);

    QComboBox* m_list;
    QLineEdit* m_text; // in its place where nothing can be chosen
    CChoiceCollection m_choices;
    // What the parameter has although it is none of them. No entry of the list is chosen then.
    std::optional<CChoice> m_unlisted;
};
