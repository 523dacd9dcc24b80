#include "UiFramework/Controls/EntryControl.h"

#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Basics/TextProvider.h"

#include <QKeyEvent>
#include <QToolTip>
#include <stdexcept>
#include <utility>

void CFdtEntryControl::SetEntryField(QWidget* field)
{
    m_loaded = m_reported = GetInput();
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
        if (key->key() == Qt::Key_Escape && FindDraft())
        {
            TakeBack();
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

CDrafts& CFdtEntryControl::Drafts() const
{
    return Controller().GetDrafts(GetViewId());
}

void CFdtEntryControl::SetDraft(Draft draft)
{
    Drafts().Set(GetKey(), std::move(draft));
    Controller().OnViewStateChanged(GetViewId());
}

void CFdtEntryControl::EraseDraft()
{
    if (!FindDraft())
        return;
    Drafts().Erase(GetKey());
    Controller().OnViewStateChanged(GetViewId());
}

std::string CFdtEntryControl::GetInputError() const
{
    const Draft* const draft = FindDraft();
    return draft && draft->input == GetInput() ? draft->problem : std::string();
}

void CFdtEntryControl::ApplyValue(const Xml::Node& controlData)
{
    ApplyRules(controlData);
    const auto value = controlData.Attribute("value");
    if (!value)
        throw std::runtime_error("There is none");
    const Input input = ToInput(*value);
    m_loaded = m_reported = input;
    if (!ShowDraft())
    {
        ShowInput(input);
        m_loaded = m_reported = GetInput();
    }
    if (!input && !value->empty())
        throw std::runtime_error("It is none for this field");
}

bool CFdtEntryControl::ShowDraft()
{
    const Draft* const draft = FindDraft();
    if (!draft)
        return false;
    if (draft->input != m_reported)
    {
        ShowInput(draft->input);
        // A choice may have gone from its list.
        if (GetInput() == draft->input)
            return true;
    }
    EraseDraft();
    return false;
}

void CFdtEntryControl::OnInput()
{
    // From a calendar that was open when the value was locked.
    if (!IsEditable())
        return ShowDraft() ? void() : ShowInput(m_reported);
    const Input input = GetInput();
    if (!input || input == m_reported)
        return TakeBack();
    const Draft* const before = FindDraft();
    SetDraft({.input = *input,
              .problem = CheckInput(),
              .viewId = Controller().GetActiveViewId(),
              .hasRefusal = before && before->hasRefusal});
    UpdateDisplay();
}

void CFdtEntryControl::TakeBack()
{
    const Draft* const draft = FindDraft();
    const bool hasRefusal = draft && draft->hasRefusal;
    EraseDraft();
    ShowInput(m_reported);
    if (hasRefusal && GetInput() && CheckInput().empty())
    {
        EventSource source = GetSource();
        source.isTakenBack = true;
        Controller().DispatchEvent(*MakeEvent(std::move(source)));
    }
    UpdateDisplay();
}

EventSource CFdtEntryControl::GetSource() const
{
    return {GetViewId(), GetControlId(), GetTag(), GetLayout().showInstanceDatasetIcon};
}

void CFdtEntryControl::Commit()
{
    const Draft* const found = FindDraft();
    // A field that has had no data yet does not show the draft.
    if (!found || found->isRefused || GetInput() != found->input || !IsEditable())
        return;
    Draft draft = *found;
    draft.problem = CheckInput();
    if (draft.problem.empty())
        Report(std::move(draft));
    else
        SetDraft(std::move(draft));
    UpdateDisplay();
    if (FindDraft())
        ShowProblem();
}

void CFdtEntryControl::Report(Draft draft)
{
    // What the core sends meanwhile is newer than the entry.
    EraseDraft();
    const Input before = std::exchange(m_reported, draft.input);
    const auto event = MakeEvent(GetSource());
    const bool isAnswered = Controller().DispatchEvent(*event);
    if (isAnswered && !event->IsRejected())
        return;

    if (m_reported == draft.input)
        m_reported = before;
    if (event->IsRejected())
    {
        const std::string& reason = event->GetRejectionText();
        draft.problem = reason.empty() ? Controller().GetTextProvider().GetTextById(UiText::UnknownProblem) : reason;
    }
    // An entry that did not arrive can be confirmed again.
    draft.isRefused = isAnswered;
    draft.hasRefusal = draft.hasRefusal || isAnswered;
    ShowInput(draft.input);
    SetDraft(std::move(draft));
}

void CFdtEntryControl::ShowProblem() const
{
    const QWidget& field = *GetField();
    QToolTip::showText(field.mapToGlobal(QPoint(0, field.height())), field.toolTip(), GetField());
}
