#include "UiFramework/Controls/Entry/BitEnumeratedControl.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Controls/Parts.h"

#include <QCheckBox>
#include <QVBoxLayout>

CFdtBitEnumeratedControl::CFdtBitEnumeratedControl(const ControlLayout& layout, IUIController& controller,
                                                   QWidget* view)
    : CFdtEntryControl(layout, controller, view), m_boxes(new QWidget(this)), m_column(new QVBoxLayout(m_boxes))
{
    m_column->setContentsMargins(0, 1, 0, 1);
    m_column->setSpacing(3);
    SetEntries(ReadBitEnumerators(layout.element));
    SetEntryField(m_boxes);
}

void CFdtBitEnumeratedControl::SetEntries(const CBitEnumeratorList& entries)
{
    if (entries == m_entries)
        return;
    m_entries = entries;
    for (QCheckBox* const box : m_checkBoxes)
        delete box;
    m_checkBoxes.clear();
    for (const CBitEnumerator& entry : m_entries)
    {
        auto* const box = new QCheckBox(EscapeShortcuts(entry.label), m_boxes);
        SetToolTipText(*box, entry.tooltip);
        connect(box, &QCheckBox::clicked, this, [this, bits = entry.value](bool checked) { OnClicked(bits, checked); });
        Watch(box);
        m_column->addWidget(box);
        m_checkBoxes.push_back(box);
    }
}

void CFdtBitEnumeratedControl::ApplyRules(const Xml::Node& controlData)
{
    m_validator = CreateValidator(controlData, Controller());
    if (controlData.Select(".//BitEnumerator"))
        SetEntries(ReadBitEnumerators(controlData));
}

CFdtEntryControl::Input CFdtBitEnumeratedControl::ToInput(const std::string& value) const
{
    const auto bits = Text::ParseUInt32(value);
    return bits ? std::optional(std::to_string(*bits)) : std::nullopt;
}

void CFdtBitEnumeratedControl::ShowInput(const Input& input)
{
    m_bits = input ? Text::ParseUInt32(*input) : std::nullopt;
    UpdateChecks();
}

void CFdtBitEnumeratedControl::SetFieldEditable(bool editable)
{
    m_boxes->setEnabled(editable && m_bits && IsAvailable());
}

void CFdtBitEnumeratedControl::OnClicked(std::uint32_t bits, bool checked)
{
    m_bits = checked ? *m_bits | bits : *m_bits & ~bits;
    UpdateChecks();
    OnInput();
    Commit();
}

void CFdtBitEnumeratedControl::UpdateChecks()
{
    for (std::size_t i = 0; i < m_entries.size(); ++i)
        m_checkBoxes[i]->setChecked(m_bits && (*m_bits & m_entries[i].value) == m_entries[i].value);
}

CFdtEntryControl::Input CFdtBitEnumeratedControl::GetInput() const
{
    return m_bits ? std::optional(std::to_string(*m_bits)) : std::nullopt;
}

std::string CFdtBitEnumeratedControl::CheckInput() const
{
    return m_validator ? m_validator->ValidateNumber(*m_bits) : std::string();
}

std::unique_ptr<CValueSetEvent> CFdtBitEnumeratedControl::MakeEvent(EventSource source) const
{
    return std::make_unique<CBitEnumSetEvent>(std::move(source), *m_bits, true);
}
