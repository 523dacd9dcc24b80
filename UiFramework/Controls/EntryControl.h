#pragma once

#include "UiFramework/Basics/Drafts.h"
#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Controls/ParameterControl.h"

#include <memory>

// A parameter that the user can change. What the user enters is reported once, when it is complete and differs from
// what the core has: on Return, on leaving the field, or at once where one click is the whole entry. Until the core has
// taken it, it is a draft of the window, which new control data does not replace; Escape does.
class CFdtEntryControl : public CFdtParameterControl
{
public:
    void Commit() final;

protected:
    // What a field shows; none when nothing is entered or chosen.
    using Input = std::optional<std::string>;

    CFdtEntryControl(const ControlLayout& layout, IUIController& controller, QWidget* view)
        : CFdtParameterControl(layout, controller, view, Kind::Entry)
    {
    }

    // In place of `SetField`.
    void SetEntryField(QWidget* field);
    // Follows Return, Escape and the focus of what the user types into or chooses from.
    void Watch(QWidget* widget);
    // After each change that the user makes.
    void OnInput();

    // Adopts what says how values look: choices, formats, limits.
    virtual void ApplyRules(const Xml::Node&) {}
    // How the field shows a value; none when it cannot.
    virtual Input ToInput(const std::string& value) const = 0;
    virtual Input GetInput() const = 0;
    // What cannot be entered here, such as a choice that there is no more, leaves the field without an input.
    virtual void ShowInput(const Input& input) = 0;
    // What keeps the entry from being a value; empty when nothing does.
    virtual std::string CheckInput() const { return {}; }
    virtual std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const = 0;

    bool eventFilter(QObject* watched, QEvent* event) override;
    // True: the key is dealt with.
    virtual bool OnKey(const QKeyEvent&) { return false; }
    void ApplyValue(const Xml::Node& controlData) override;
    std::string GetInputError() const override;
    bool HasEntry() const override { return GetInput() != m_loaded; }

private:
    CDrafts& Drafts() const;
    CDrafts::Key GetKey() const { return {GetTag(), GetLayout().showInstanceDatasetIcon}; }
    // Null when the core has what the field shows.
    const Draft* FindDraft() const { return Drafts().Find(GetKey()); }
    void SetDraft(Draft draft);
    void EraseDraft();

    // False when there is no draft, or none any more.
    bool ShowDraft();
    void Report(Draft draft);
    // The user gives the draft up.
    void TakeBack();
    EventSource GetSource() const;
    // At the field, where the user is looking.
    void ShowProblem() const;

    Input m_loaded;   // for the value of the latest control data
    Input m_reported; // the same, or what the core has taken since
};
