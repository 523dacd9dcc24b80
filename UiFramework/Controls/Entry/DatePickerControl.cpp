#include "UiFramework/Controls/Entry/DatePickerControl.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"

#include <QCalendarWidget>
#include <QDate>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QToolButton>
#include <algorithm>

namespace
{
// One digit is enough for a month or a day; a time of day may follow.
QDate ToDate(const QString& text)
{
    const QStringList parts = text.trimmed().section(QLatin1Char('T'), 0, 0).split(QLatin1Char('-'));
    if (parts.size() != 3 || parts[0].size() != 4 || parts[1].size() > 2 || parts[2].size() > 2)
        return {};
    return {parts[0].toInt(), parts[1].toInt(), parts[2].toInt()};
}

std::string ToText(const QDate& date)
{
    return date.toString(Qt::ISODate).toStdString();
}
}

CFdtDatePickerControl::CFdtDatePickerControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
    : CFdtTextControl(layout, controller, view), m_button(new QToolButton(&Edit()))
{
    m_button->setArrowType(Qt::DownArrow);
    m_button->setAutoRaise(true);
    m_button->setFocusPolicy(Qt::NoFocus);
    m_button->setCursor(Qt::ArrowCursor);
    connect(m_button, &QToolButton::clicked, this, [this] { OpenCalendar(); });

    auto* const inside = new QHBoxLayout(&Edit());
    inside->setContentsMargins(2, 2, 2, 2);
    inside->addStretch();
    inside->addWidget(m_button);
    UpdateReadOnly();
}

bool CFdtDatePickerControl::AcceptTyping(QString& text) const
{
    return text.size() <= 10 && std::ranges::all_of(text, [](QChar character) {
               return character == u'-' || (character >= u'0' && character <= u'9');
           });
}

CFdtEntryControl::Input CFdtDatePickerControl::ToInput(const std::string& value) const
{
    const QDate date = ToDate(QString::fromStdString(value));
    return date.isValid() ? std::optional(ToText(date)) : std::nullopt;
}

std::string CFdtDatePickerControl::CheckInput() const
{
    if (!ToDate(Edit().text()).isValid())
        return Controller().GetTextProvider().GetText("DATEPARAMETER_INVALID_DATE_FORMAT");
    return CFdtTextControl::CheckInput();
}

std::unique_ptr<CValueSetEvent> CFdtDatePickerControl::MakeEvent(EventSource source) const
{
    return std::make_unique<CGenericSetEvent>(std::move(source), ToText(ToDate(Edit().text())), true);
}

void CFdtDatePickerControl::SetFieldEditable(bool editable)
{
    CFdtTextControl::SetFieldEditable(editable);
    m_button->setVisible(editable);
    if (!editable && m_calendar)
        m_calendar->close();
}

bool CFdtDatePickerControl::OnKey(const QKeyEvent& event)
{
    if (event.key() != Qt::Key_Down || Edit().isReadOnly())
        return false;
    OpenCalendar();
    return true;
}

void CFdtDatePickerControl::OpenCalendar()
{
    auto* const calendar = new QCalendarWidget(this);
    m_calendar = calendar;
    calendar->setWindowFlag(Qt::Popup);
    calendar->setAttribute(Qt::WA_DeleteOnClose);
    if (const QDate date = ToDate(Edit().text()); date.isValid())
        calendar->setSelectedDate(date);
    const auto pick = [this, calendar](const QDate& date) {
        calendar->close();
        Pick(date);
    };
    connect(calendar, &QCalendarWidget::clicked, this, pick);
    connect(calendar, &QCalendarWidget::activated, this, pick);
    calendar->move(Edit().mapToGlobal(QPoint(0, Edit().height())));
    calendar->show();
    calendar->setFocus();
}

void CFdtDatePickerControl::Pick(const QDate& date)
{
    SetText(ToText(date));
    OnInput();
    Commit();
}
