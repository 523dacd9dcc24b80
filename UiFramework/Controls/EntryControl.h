#pragma once

#include "UiFramework/Basics/UIEvents.h"
#include "UiFramework/Controls/ParameterControl.h"

#include <memory>

// A parameter that the user can change. What the user enters is reported once, when it is complete and differs from the
// parameter's value: on Return, on leaving the field, or at once where one click is the whole entry. Until the core has
// accepted it, new control data does not replace it; Escape does.
class CFdtEntryControl : public CFdtParameterControl
{
public:
    void Commit() final;
    std::optional<std::string> GetDraft() const final { return m_pending ? GetInput() : std::nullopt; }
    void SetDraft(const std::string& draft) final;
    void DropDraft() final { m_pending = false; }

protected:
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
    // Shows the text of a value. Throws for one that it cannot show.
    virtual void ShowValue(const std::string& value) = 0;
    // As the field shows it; none when nothing is entered or chosen.
    virtual std::optional<std::string> GetInput() const = 0;
    // What keeps the entry from being a value; empty when nothing does.
    virtual std::string CheckInput() const { return {}; }
    virtual std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const = 0;

    bool eventFilter(QObject* watched, QEvent* event) override;
    // True: the key is dealt with.
    virtual bool OnKey(const QKeyEvent&) { return false; }
    void ApplyValue(const Xml::Node& controlData) override;
    std::string GetInputError() const override { return m_inputError; }
    bool HasEntry() const override { return GetInput() != m_shownInput; }

private:
    void Show(const std::string& value);
    void Revert();
    void Report();
    // The core keeps what it has refused until it hears of another value.
    void ForgetRefusal();
    EventSource GetSource() const;
    // At the field, where the user is looking.
    void ShowProblem() const;

    std::optional<std::string> m_value;      // of the latest control data
    std::optional<std::string> m_shownInput; // what the field showed for the last value put into it
    std::string m_inputError;
    bool m_pending = false; // the user's entry waits for the core's consent
    bool m_refused = false; // the core has answered this entry
    bool m_reporting = false;
    bool m_outdated = false; // newer data came while the entry was pending
};
