#include "UiFramework/Controls/EntryControl.h"

#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"

#include <QKeyEvent>
#include <QScopedValueRollback>
#include <QToolTip>
#include <stdexcept>

void CFdtEntryControl::SetEntryField(QWidget* field)
{
    m_shownInput = GetInput();
    SetField(field);
}

void CFdtEntryControl::Watch(QWidget* widget)
{
    widget->installEventFilter(this);
}

bool CFdtEntryControl::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type())
    {
    case QEvent::Wheel:
        // Scrolls the view; it must not change a value that happens to be under the pointer.
        event->ignore();
        return true;
    case QEvent::FocusOut: {
        // The user is still at it while a menu or another window is open.
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        if (reason != Qt::PopupFocusReason && reason != Qt::ActiveWindowFocusReason && reason != Qt::MenuBarFocusReason)
            Commit();
        break;
    }
    case QEvent::KeyPress: {
        const auto* const key = static_cast<QKeyEvent*>(event);
        if (key->key() == Qt::Key_Return || key->key() == Qt::Key_Enter)
        {
            if (!key->isAutoRepeat())
                Commit();
            return true;
        }
        if (key->key() == Qt::Key_Escape && (m_pending || HasEntry()))
        {
            Revert();
            return true;
        }
        if (OnKey(*key))
            return true;
        break;
    }
    default:
        break;
    }
    return CFdtParameterControl::eventFilter(watched, event);
}

void CFdtEntryControl::ApplyValue(const Xml::Node& controlData)
{
    ApplyRules(controlData);
    m_value = controlData.Attribute("value");
    m_outdated = true;
    if (!m_value)
        throw std::runtime_error("There is none");
    if (!m_pending)
        Show(*m_value);
}

void CFdtEntryControl::Show(const std::string& value)
{
    m_outdated = false;
    m_inputError.clear();
    try
    {
        ShowValue(value);
    }
    catch (const std::exception&)
    {
        m_shownInput = GetInput();
        throw;
    }
    m_shownInput = GetInput();
}

void CFdtEntryControl::OnInput()
{
    m_pending = HasEntry();
    m_inputError = m_pending ? CheckInput() : std::string();
    if (!m_pending)
        ForgetRefusal();
    m_refused = false;
    UpdateDisplay();
}

void CFdtEntryControl::ForgetRefusal()
{
    const bool isRefused = m_refused || HasSemanticError();
    if (!isRefused || m_reporting || !GetInput() || !CheckInput().empty())
        return;
    const QScopedValueRollback reporting(m_reporting, true);
    EventSource source = GetSource();
    source.isTakenBack = true;
    Controller().DispatchEvent(*MakeEvent(std::move(source)));
}

EventSource CFdtEntryControl::GetSource() const
{
    return {GetViewId(), GetControlId(), GetTag(), GetLayout().showInstanceDatasetIcon};
}

void CFdtEntryControl::Revert()
{
    m_pending = false;
    bool readable = m_value.has_value();
    try
    {
        Show(m_value.value_or(std::string()));
    }
    catch (const std::exception&)
    {
        readable = false;
    }
    SetReadable(readable);
    ForgetRefusal();
    m_refused = false;
    UpdateDisplay();
}

void CFdtEntryControl::SetDraft(const std::string& draft)
{
    try
    {
        ShowValue(draft);
    }
    catch (const std::exception&)
    {
        // It need not be a value yet.
    }
    OnInput();
}

void CFdtEntryControl::Commit()
{
    if (!m_pending || m_refused || m_reporting || !IsEditable())
        return;
    m_inputError = CheckInput();
    if (m_inputError.empty())
        Report();
    UpdateDisplay();
    if (!m_inputError.empty())
        ShowProblem();
}

void CFdtEntryControl::Report()
{
    const QScopedValueRollback reporting(m_reporting, true);
    m_outdated = false;
    const auto event = MakeEvent(GetSource());
    const bool isAnswered = Controller().DispatchEvent(*event);
    if (event->IsRejected())
    {
        // An entry that did not arrive can be confirmed again.
        m_refused = isAnswered;
        const std::string& reason = event->GetRejectionText();
        m_inputError = reason.empty() ? Controller().GetTextProvider().GetTextById(19) : reason;
        return;
    }
    if (!isAnswered)
        return;
    m_pending = false;
    if (m_outdated)
        Revert();
}

void CFdtEntryControl::ShowProblem() const
{
    const QWidget& field = *GetField();
    QToolTip::showText(field.mapToGlobal(QPoint(0, field.height())), field.toolTip(), GetField());
}
