#pragma once

#include "UiFramework/Controls/Entry/Validators.h"
#include "UiFramework/Controls/EntryControl.h"

class QCheckBox;
class QVBoxLayout;

// A value whose bits stand for themselves, with a check box for each. Nothing can be checked before the value is known,
// since each click reports all bits.
class CFdtBitEnumeratedControl final : public CFdtEntryControl
{
public:
    CFdtBitEnumeratedControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

protected:
    void ApplyRules(const Xml::Node& controlData) override;
    Input ToInput(const std::string& value) const override;
    void SetFieldEditable(bool editable) override;
    Input GetInput() const override;
    void ShowInput(const Input& input) override;
    std::string CheckInput() const override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;

private:
    void SetEntries(const CBitEnumeratorList& entries);
    void OnClicked(std::uint32_t bits, bool checked);
    void UpdateChecks();

    QWidget* m_boxes;
    QVBoxLayout* m_column;
    CBitEnumeratorList m_entries;
    std::vector<QCheckBox*> m_checkBoxes;
    std::optional<std::uint32_t> m_bits;
    std::unique_ptr<IValidator> m_validator;
};
