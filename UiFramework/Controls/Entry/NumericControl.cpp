/*
 * Applies the number rules and the range of a parameter to a text entry. `ApplyRules` builds both
 * from the control data; typing is then held against the rules alone, and the range waits for
 * `CheckInput`, since the first digits of a good number may lie outside it. Hexadecimal entries
 * are turned into decimal when the event is made.
 */
#include "UiFramework/Controls/Entry/NumericControl.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <QLineEdit>

bool CFdtNumericControl::AcceptTyping(QString& text) const
{
    // Many desktops and their keypads have a comma. Dropping it would make 125 of 12,5.
    if (m_rules.HasFraction())
        text.replace(QLatin1Char(','), QLatin1Char('.'));
    return m_rules.CanBecomeNumber(text.toStdString());
}

// What separates two numbers stays, and is refused. So does what may be a sign, as a soft hyphen may.
QString CFdtNumericControl::Clean(QString entered) const
{
    // A line break at the end becomes a blank and is trimmed away, so "12\n" gives "12". "12\n34"
    // gives "12 34", which `AcceptTyping` refuses for its blank.
    for (QChar& character : entered)
        if (character.category() == QChar::Other_Control ||
            (character.category() == QChar::Other_Format && character != QChar::SoftHyphen))
            character = u' ';
    return entered.trimmed();
}

std::string CFdtNumericControl::GetTypingError(const QString&) const
{
    return Controller().GetTextProvider().GetText("VALIDATION_ERROR_NOTMATCH_EDITFORMAT");
}

void CFdtNumericControl::ApplyRules(const Xml::Node& controlData)
{
    CFdtTextControl::ApplyRules(controlData);
    const std::string layoutFormat = SelectNodeValue(GetLayout().element, "./@editFormat");
    // The format of the layout serves where the control data has none. The rules must be set
    // before the range, which depends on them.
    m_rules = CNumberRules(SelectNodeValue(controlData, "./@valueType"),
                           SelectNodeValue(controlData, "./@editFormat", layoutFormat));
    m_range = m_rules.IsHexadecimal()
                  ? nullptr
                  : CreateRangeValidator(SelectNodeValue(controlData, "./@min"), SelectNodeValue(controlData, "./@max"),
                                         Controller().GetTextProvider());
}

CFdtEntryControl::Input CFdtNumericControl::ToInput(const std::string& value) const
{
    return std::string(Text::Trim(value));
}

std::string CFdtNumericControl::CheckInput() const
{
    const std::string text = GetText();
    // The form is checked first, so that the range sees nothing but numbers. The first problem
    // found is the one reported.
    if (!m_rules.IsNumber(text))
        return GetTypingError(Edit().text());
    std::string problem = CFdtTextControl::CheckInput();
    if (problem.empty() && m_range)
        problem = m_range->Validate(text);
    return problem;
}

std::unique_ptr<CValueSetEvent> CFdtNumericControl::MakeEvent(EventSource source) const
{
    // The core takes every number in decimal.
    const std::string text = GetText();
    // "1F" is sent as "31".
    return std::make_unique<CTextDataSetEvent>(
        std::move(source), m_rules.IsHexadecimal() ? std::to_string(ParseULong(text, 16)) : text, true);
}
