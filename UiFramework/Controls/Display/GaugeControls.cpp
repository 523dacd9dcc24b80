/*
 * Shows a number as large text with its unit and, where both limits are known and the range suits,
 * a bar on a scale. `ApplyValue` takes in validator, limits and value and leaves behind the text
 * and the limit flag from which `GetValueError` answers. The unit arrives separately through
 * `ShowUnit`, and both calls rewrite the text from the stored parts.
 */
#include "UiFramework/Controls/Display/GaugeControls.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"
#include "UiFramework/Controls/Display/Scale.h"
#include "UiFramework/Controls/Parts.h"

#include <QFontInfo>
#include <QLabel>
#include <QVBoxLayout>

namespace
{
constexpr int barLength = 300;
constexpr int columnLength = 200;
constexpr qreal valueSize = 1.25; // of the usual text

// An update without the limit keeps the last one.
void ReadLimit(const Xml::Node& controlData, std::string_view name, std::optional<double>& limit)
{
    // A limit that is present but cannot be read as a number clears the old one.
    if (const auto text = controlData.Attribute(name))
        limit = Text::ParseDouble(*text);
}
}

CFdtAnalogDisplayControl::CFdtAnalogDisplayControl(const ControlLayout& layout, IUIController& controller,
                                                   QWidget* view, Qt::Orientation orientation)
    : CFdtParameterControl(layout, controller, view, Kind::Display)
{
    auto* const field = new QWidget(this);
    auto* const column = new QVBoxLayout(field);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(3);

    m_value = new QLabel(field);
    m_value->setTextFormat(Qt::PlainText);
    QFont large;
    large.setBold(true);
    // `QFontInfo` gives the size in points even for a font set in pixels, where `QFont` itself
    // reports -1. A usual text of 10 points makes 12.5 here.
    large.setPointSizeF(QFontInfo(font()).pointSizeF() * valueSize);
    m_value->setFont(large);
    m_value->setMinimumHeight(GetLineHeight(*this));
    column->addWidget(m_value);

    m_scale = new CScale(orientation, orientation == Qt::Vertical ? columnLength : barLength, field);
    // Hidden until `ApplyValue` knows limits that are worth a bar.
    m_scale->hide();
    column->addWidget(m_scale);
    SetField(field);
}

void CFdtAnalogDisplayControl::ApplyValue(const Xml::Node& controlData)
{
    m_validator = CreateValidator(controlData, Controller());
    ReadLimit(controlData, "min", m_minimum);
    ReadLimit(controlData, "max", m_maximum);
    const std::string text = SelectNodeValue(controlData, "./@value");
    const std::optional<double> value = Text::ParseDouble(Text::Trim(text));
    m_text = Text::Trim(text);
    UpdateText();

    // Decided here alone, with the unit known at this moment; `ShowUnit` changes only the text.
    // Both limits must be there before they are dereferenced, so the order of the conditions
    // matters.
    const bool hasScale =
        m_minimum && m_maximum && CScale::CanShow(*m_minimum, *m_maximum) && ShowsBar(*m_maximum - *m_minimum);
    m_scale->setVisible(hasScale);
    if (hasScale)
        m_scale->SetRange(*m_minimum, *m_maximum);
    m_scale->SetValue(value);
    // The limits themselves are still within: with a maximum of 100, 100 passes and 100.5 is
    // beyond. One limit is enough, and the bar need not be visible.
    m_beyondLimits = value && ((m_minimum && *value < *m_minimum) || (m_maximum && *value > *m_maximum));
    // Called for its exception, which tells an empty text from a malformed one. It stands last so
    // that text, scale and flag already match the new data when it throws.
    if (!value)
        ParseDouble(text); // says why
}

void CFdtAnalogDisplayControl::ShowUnit(const std::string& unit)
{
    m_unit = unit;
    UpdateText();
}

// Without a value the unit is left out as well, so no lone "mA" is shown.
void CFdtAnalogDisplayControl::UpdateText()
{
    m_value->setText(QString::fromStdString(m_text.empty() ? std::string() : m_text + ' ' + m_unit));
}

CFdtFloatBarControl::CFdtFloatBarControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtAnalogDisplayControl(layout, controller, view,
                               ReadFlag(layout.element, "horizontalBar", true) ? Qt::Horizontal : Qt::Vertical)
{
}

// Answers from the flag that `ApplyValue` set and does not ask the validator, as the base class
// does.
std::string CFdtFloatBarControl::GetValueError() const
{
    return IsBeyondLimits() ? Controller().GetTextProvider().GetText("FdtFloatBarControl_Value_Out_Of_Range")
                            : std::string();
}
