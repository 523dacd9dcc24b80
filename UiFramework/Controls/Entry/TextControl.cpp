#include "UiFramework/Controls/Entry/TextControl.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <QLineEdit>
#include <QToolTip>
#include <QValidator>
#include <algorithm>
#include <fmt/format.h>

namespace
{
constexpr int fieldWidth = 300;
constexpr int widestField = 600;

class CTypingFilter final : public QValidator
{
public:
    CTypingFilter(const CFdtTextControl& control, QLineEdit* edit) : QValidator(edit), m_control(control)
    {
        connect(edit, &QLineEdit::textChanged, this, [this](const QString& text) { m_length = text.size(); });
    }

    // What the core has sent may break the rules for typing, and must give way to the Backspace key all the same.
    State validate(QString& text, int&) const override
    {
        return m_control.AcceptTyping(text) || text.size() < m_length ? Acceptable : Invalid;
    }

private:
    const CFdtTextControl& m_control;
    qsizetype m_length = 0;
};

std::string Replace(std::string text, std::string_view placeholder, std::size_t number)
{
    if (const std::size_t position = text.find(placeholder); position != std::string::npos)
        text.replace(position, placeholder.size(), fmt::to_string(number));
    return text;
}
}

CFdtTextControl::CFdtTextControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtEntryControl(layout, controller, view), m_edit(new QLineEdit(this))
{
    SetStringLength(layout.element);
    int width = layout.width > 0 ? layout.width : fieldWidth;
    if (layout.element.Attribute("autoSize") == "1" && m_stringLength > 0)
    {
        const int wanted = m_edit->fontMetrics().horizontalAdvance(QLatin1Char('W')) * static_cast<int>(m_stringLength);
        width = std::max(width, std::min(wanted, widestField));
    }
    m_edit->setFixedWidth(width);
    if (layout.element.Attribute("isPassword") == "1")
        m_edit->setEchoMode(QLineEdit::Password);

    m_edit->setValidator(new CTypingFilter(*this, m_edit));
    connect(m_edit, &QLineEdit::textEdited, this, [this] { OnInput(); });
    connect(m_edit, &QLineEdit::inputRejected, this, [this] {
        QToolTip::showText(m_edit->mapToGlobal(QPoint(0, m_edit->height())), QString::fromStdString(GetTypingError()),
                           m_edit);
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
    m_edit->setText(shown);
    m_edit->setCursorPosition(0);
}

void CFdtTextControl::SetStringLength(const Xml::Node& element)
{
    if (const auto length = element.Attribute("stringLength"))
        m_stringLength = static_cast<std::size_t>(std::max(Text::ParseInt32(*length).value_or(0), 0));
}

void CFdtTextControl::ApplyRules(const Xml::Node& controlData)
{
    m_validator = CreateValidator(controlData, Controller().GetTextProvider());
    SetStringLength(controlData);
}

bool CFdtTextControl::AcceptTyping(QString& text) const
{
    return m_stringLength == 0 || text.toUcs4().size() <= static_cast<qsizetype>(m_stringLength);
}

std::string CFdtTextControl::GetTypingError() const
{
    if (m_stringLength == 0)
        return {};
    return Replace(Replace(Controller().GetTextProvider().GetTextById(21), "{min}", 0), "{max}", m_stringLength);
}

std::string CFdtTextControl::CheckInput() const
{
    QString text = m_edit->text();
    if (!AcceptTyping(text))
        return GetTypingError();
    return m_validator ? m_validator->Validate(GetText()) : std::string();
}

std::unique_ptr<CValueSetEvent> CFdtTextControl::MakeEvent(EventSource source) const
{
    return std::make_unique<CTextDataSetEvent>(std::move(source), GetText(), true);
}

void CFdtTextControl::SetFieldEditable(bool editable)
{
    m_edit->setReadOnly(!editable);
}

bool CFdtPackedAsciiControl::AcceptTyping(QString& text) const
{
    text = text.toUpper();
    return std::ranges::all_of(text, [](QChar character) { return character >= u' ' && character <= u'_'; }) &&
           CFdtTextControl::AcceptTyping(text);
}
