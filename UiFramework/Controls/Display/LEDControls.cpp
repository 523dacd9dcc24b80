#include "UiFramework/Controls/Display/LEDControls.h"

#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/Display/Led.h"
#include "UiFramework/Controls/Parts.h"

#include <QVBoxLayout>
#include <stdexcept>

CFdtLEDControl::CFdtLEDControl(const ControlLayout& layout, IUIController& controller, QWidget* view, Label label,
                               std::optional<std::uint32_t> bit)
    : CFdtParameterControl(layout, controller, view, Kind::Display, label), m_bit(bit), m_lamps(new QWidget(this)),
      m_column(new QVBoxLayout(m_lamps))
{
    m_column->setContentsMargins(0, 2, 0, 2);
    m_column->setSpacing(5);
    SetEntries(ReadBitEnumerators(layout.element));
    SetField(m_lamps);
}

void CFdtLEDControl::SetEntries(CBitEnumeratorList entries)
{
    if (m_bit)
        std::erase_if(entries, [this](const CBitEnumerator& entry) { return entry.value != *m_bit; });
    if (entries == m_entries)
        return;
    m_entries = std::move(entries);
    for (CLed* const led : m_leds)
        delete led;
    m_leds.clear();
    for (const CBitEnumerator& entry : m_entries)
    {
        auto* const led = new CLed(m_lamps);
        led->setText(QString::fromStdString(entry.label));
        led->SetStatus(entry.status);
        SetToolTipText(*led, entry.tooltip);
        m_column->addWidget(led);
        m_leds.push_back(led);
    }
}

void CFdtLEDControl::ApplyValue(const Xml::Node& controlData)
{
    for (CLed* const led : m_leds)
        led->SetLit(std::nullopt);
    SetEntries(ReadBitEnumerators(controlData));
    if (m_entries.empty())
        throw std::runtime_error("There is no such bit");
    const std::uint32_t value = ParseULong(SelectNodeValue(controlData, "./@value"));
    for (std::size_t i = 0; i < m_entries.size(); ++i)
        m_leds[i]->SetLit((value & m_entries[i].value) != 0 || (value == 0 && m_entries[i].value == 0));
}

CFdtBitControl::CFdtBitControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtLEDControl(layout, controller, view, Label::None,
                     ParseULong(SelectNodeValue(layout.element, "./@bitMask", "0")))
{
}
