/*
 * A text entry for dates that fills the typing, checking and event hooks of the text control and
 * adds a button and a calendar widget, so a date can be typed or picked.
 */
#pragma once

#include "UiFramework/Controls/Entry/TextControl.h"

#include <QPointer>

class QToolButton;

// A date, typed as year-month-day or picked in a calendar.
class CFdtDatePickerControl final : public CFdtTextControl
{
public:
    CFdtDatePickerControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    bool AcceptTyping(QString& text) const override;

protected:
    Input ToInput(const std::string& value) const override;
    std::string CheckInput() const override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;
    void SetFieldEditable(bool editable) override;
    bool OnKey(const QKeyEvent& event) override;

private:
    void OpenCalendar();
    void Pick(const QDate& date);

    QToolButton* m_button;
    // Turns null when the widget is destroyed.
    QPointer<QWidget> m_calendar; // while it is open
};
