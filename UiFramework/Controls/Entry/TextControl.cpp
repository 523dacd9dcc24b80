/*
 * Runs a line edit as an entry control, with a filter that cleans and judges each change before it
 * is shown. Typed text goes through `Clean` and `AcceptTyping`, which derived controls override; a
 * refusal brings up a tooltip with the reason. Text set by the program goes through `SetText`,
 * which opens the filter for that moment, so it may break the typing rules. `CheckInput` then
 * applies those rules again, along with the validator from the control data.
 */
#include "UiFramework/Controls/Entry/TextControl.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <QLineEdit>
#include <QScopedValueRollback>
#include <QToolTip>
#include <QValidator>
#include <algorithm>
#include <fmt/format.h>

namespace
{
constexpr int fieldWidth = 300;
constexpr int widestField = 600;

// Whether one piece was cut out of the text, and nothing put in its place.
bool IsShortened(const QString& before, const QString& after)
{
    // From "abcdef" to "abef" the texts part at "c" and "e". The rest "ef" also ends the old text,
    // so a piece was cut out. With "abxef" the rest is "xef", and the answer is no.
    const auto start = std::ranges::mismatch(before, after);
    const QStringView rest(start.in2, after.end());
    return after.size() < before.size() && QStringView(start.in1, before.end()).endsWith(rest);
}

bool IsBreak(QChar character)
{
    const QChar::Category category = character.category();
    return category == QChar::Other_Control || category == QChar::Separator_Line ||
           category == QChar::Separator_Paragraph;
}
}

// Keeps out what can never become a value. What the core has sent may break the rules for typing, and must give way to
// the Backspace key all the same.
class CFdtTextControl::CTypingFilter final : public QValidator
{
public:
    CTypingFilter(const CFdtTextControl& control, QLineEdit* edit) : QValidator(edit), m_control(control), m_edit(*edit)
    {
        // Keeps the last text the field took, which `validate` compares with the next one.
        connect(edit, &QLineEdit::textChanged, this, [this](const QString& text) { m_text = text; });
        const auto noteStart = [this] {
            // New text replaces a selection, so it begins where the selection begins.
            m_start = m_edit.hasSelectedText() ? m_edit.selectionStart() : m_edit.cursorPosition();
        };
        connect(edit, &QLineEdit::selectionChanged, this, noteStart);
        connect(edit, &QLineEdit::cursorPositionChanged, this, noteStart);
        connect(edit, &QLineEdit::textChanged, this, noteStart); // an undo brings a selection back without a signal
    }

    void SetText(const QString& text)
    {
        // While this is set, `validate` passes the text on unchanged. The old state returns when
        // the method ends.
        const QScopedValueRollback open(m_isOpen, true);
        m_edit.setText(text);
    }
    const QString& GetRefused() const { return m_refused; }

    State validate(QString& text, int& cursor) const override
    {
        if (!m_isOpen)
            CleanEntered(text, cursor);
        // Cleaning comes before this, so that an invisible character does not get a good paste
        // refused. `IsShortened` lets a deletion through even when the text that remains still
        // breaks the rules.
        if (m_isOpen || m_control.AcceptTyping(text) || IsShortened(m_text, text))
            return Acceptable;
        m_refused = text;
        return Invalid;
    }

private:
    // Up to the cursor. The texts alone don't tell where it begins: it may begin as the old text did.
    void CleanEntered(QString& text, int& cursor) const
    {
        // With the start at 2 and the cursor at 5, three characters are new. After a Backspace the
        // cursor lies before the start, and the length is held at 0.
        const QString entered = text.mid(m_start, std::max(cursor - m_start, 0));
        const QString clean = m_control.Clean(entered);
        if (clean == entered)
            return;
        text.replace(m_start, entered.size(), clean);
        // The cursor must follow the cleaned text, which may be shorter than what was entered.
        cursor = m_start + static_cast<int>(clean.size());
    }

    const CFdtTextControl& m_control;
    QLineEdit& m_edit;
    QString m_text;
    int m_start = 0; // of what will be entered next
    // Set in `validate`, which is const in Qt, and read when the line edit reports the rejection.
    mutable QString m_refused;
    bool m_isOpen = false;
};

namespace
{
std::string Replace(std::string text, std::string_view placeholder, std::string_view value)
{
    if (const std::size_t position = text.find(placeholder); position != std::string::npos)
        text.replace(position, placeholder.size(), value);
    return text;
}
}

CFdtTextControl::CFdtTextControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtEntryControl(layout, controller, view), m_edit(new QLineEdit(this)),
      m_filter(new CTypingFilter(*this, m_edit))
{
    // Named with its class because a virtual call can't reach derived classes during construction.
    // It must run before the width is worked out, which uses the string length.
    CFdtTextControl::ApplyRules(layout.element);
    int width = layout.width > 0 ? layout.width : fieldWidth;
    if (layout.element.Attribute("autoSize") == "1" && m_stringLength > 0)
    {
        // Limited before the multiplication, so that a huge length can't overflow an `int`.
        const int letters = static_cast<int>(std::min<std::size_t>(m_stringLength, widestField));
        const int wanted = m_edit->fontMetrics().horizontalAdvance(QLatin1Char('W')) * letters;
        // With a "W" of 10 pixels, 40 letters widen a field of 300 to 400, and 100 letters stop at
        // 600. A layout width above that is kept.
        width = std::max(width, std::min(wanted, widestField));
    }
    m_edit->setFixedWidth(width);
    if (layout.element.Attribute("isPassword") == "1")
        m_edit->setEchoMode(QLineEdit::Password);

    m_edit->setValidator(m_filter);
    // `textEdited` comes from the user's changes and not from `setText`, so showing a value does
    // not count as input.
    connect(m_edit, &QLineEdit::textEdited, this, [this] { OnInput(); });
    connect(m_edit, &QLineEdit::inputRejected, this, [this] {
        QToolTip::showText(m_edit->mapToGlobal(QPoint(0, m_edit->height())),
                           QString::fromStdString(GetTypingError(m_filter->GetRefused())), m_edit);
    });
    Watch(m_edit);
    SetEntryField(m_edit);
}

std::string CFdtTextControl::GetText() const
{
    return m_edit->text().toStdString();
}

void CFdtTextControl::SetText(const std::string& text)
{
    const QString shown = QString::fromStdString(text);
    // Keeps the cursor where the user is reading.
    if (shown == m_edit->text())
        return;
    m_filter->SetText(shown);
    m_edit->setCursorPosition(0);
}

void CFdtTextControl::SetStringLength(const Xml::Node& element)
{
    // Without the attribute the earlier limit stays, so control data can leave the length of the
    // layout in force. A negative or unreadable length becomes 0, no limit.
    if (const auto length = element.Attribute("stringLength"))
        m_stringLength = static_cast<std::size_t>(std::max(Text::ParseInt32(*length).value_or(0), 0));
}

void CFdtTextControl::ApplyRules(const Xml::Node& controlData)
{
    // Unlike the length, the validator is replaced each time, with null when the data gives none.
    m_validator = CreateValidator(controlData, Controller());
    SetStringLength(controlData);
}

// A copied text often has a line break with it, and perhaps more that nobody sees.
QString CFdtTextControl::Clean(QString entered) const
{
    entered.removeIf([](QChar character) { return character.category() == QChar::Other_Format; });
    std::ranges::replace_if(entered, IsBreak, u'\n');
    // "a\r\nb" has two breaks in a row, and skipping the empty part between them leaves one blank:
    // "a b". Breaks at either end vanish.
    return entered.split(u'\n', Qt::SkipEmptyParts).join(u' ');
}

bool CFdtTextControl::AcceptTyping(QString& text) const
{
    // Counts code points, so a character that takes two `QChar` counts once.
    return m_stringLength == 0 || text.toUcs4().size() <= static_cast<qsizetype>(m_stringLength);
}

std::string CFdtTextControl::GetTypingError(const QString&) const
{
    if (m_stringLength == 0)
        return {};
    return Replace(Replace(Controller().GetTextProvider().GetTextById(UiText::LengthOutOfRange), "{min}", "0"), "{max}",
                   std::to_string(m_stringLength));
}

std::string CFdtTextControl::CheckInput() const
{
    // A copy, because `AcceptTyping` may change what it is given.
    QString text = m_edit->text();
    if (!AcceptTyping(text))
        return GetTypingError(text);
    return m_validator ? m_validator->Validate(GetText()) : std::string();
}

std::unique_ptr<CValueSetEvent> CFdtTextControl::MakeEvent(EventSource source) const
{
    return std::make_unique<CTextDataSetEvent>(std::move(source), GetText(), true);
}

void CFdtTextControl::SetFieldEditable(bool editable)
{
    m_edit->setReadOnly(!editable);
    // A read-only field can still be clicked to select and copy its text, but the Tab key passes
    // over it.
    m_edit->setFocusPolicy(editable ? Qt::StrongFocus : Qt::ClickFocus);
}

namespace
{
bool FitsSixBits(QChar character)
{
    // From the blank (0x20) to the underscore (0x5F) there are 64 characters, as many as six bits
    // can tell apart.
    return character >= u' ' && character <= u'_';
}

// Other alphabets have letters whose capitals are Latin, or two letters.
QChar ToCapital(QChar character)
{
    return character >= u'a' && character <= u'z' ? character.toUpper() : character;
}
}

bool CFdtPackedAsciiControl::AcceptTyping(QString& text) const
{
    // Must come before the test, as small letters lie beyond the underscore.
    std::ranges::transform(text, text.begin(), ToCapital);
    return std::ranges::all_of(text, FitsSixBits) && CFdtTextControl::AcceptTyping(text);
}

std::string CFdtPackedAsciiControl::GetTypingError(const QString& text) const
{
    const auto* const forbidden = std::ranges::find_if_not(text, FitsSixBits);
    // When all characters fit, the length was the reason for the refusal.
    if (forbidden == text.end())
        return CFdtTextControl::GetTypingError(text);
    // A character outside the basic plane is a pair of `QChar`, and half of it could not be shown.
    return Replace(Controller().GetTextProvider().GetText("PACKED_ASCII_FORBIDDEN_CHARACTER"), "{character}",
                   QString(forbidden, forbidden->isHighSurrogate() ? 2 : 1).toStdString());
}
