#pragma once

#include "UiFramework/Controls/Entry/Validators.h"
#include "UiFramework/Controls/EntryControl.h"

class QLineEdit;

// A text that the user types. Its length limits typing alone: a longer text from the core stays whole.
class CFdtTextControl : public CFdtEntryControl
{
public:
    CFdtTextControl(const ControlLayout& layout, IUIController& controller, QWidget* view);

    // Refuses what can never become a value; may change it, as in capitals.
    virtual bool AcceptTyping(QString& text) const;
    // What was typed or pasted, without what is not meant: between two words a blank takes the place of a line break.
    virtual QString Clean(QString entered) const;

protected:
    QLineEdit& Edit() const { return *m_edit; }
    std::string GetText() const;
    void SetText(const std::string& text);
    // Why `AcceptTyping` refuses the text.
    virtual std::string GetTypingError(const QString& text) const;

    void ApplyRules(const Xml::Node& controlData) override;
    Input ToInput(const std::string& value) const override { return value; }
    void SetFieldEditable(bool editable) override;
    Input GetInput() const override { return GetText(); }
    void ShowInput(const Input& input) override { SetText(input.value_or(std::string())); }
    std::string CheckInput() const override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;

private:
    void SetStringLength(const Xml::Node& element);

    class CTypingFilter;

    QLineEdit* m_edit;
    CTypingFilter* m_filter;
    std::unique_ptr<IValidator> m_validator;
    std::size_t m_stringLength = 0; // 0: no limit
};

// A text of the characters that fit into six bits each; letters become capitals.
class CFdtPackedAsciiControl final : public CFdtTextControl
{
public:
    using CFdtTextControl::CFdtTextControl;

    bool AcceptTyping(QString& text) const override;

protected:
    std::string GetTypingError(const QString& text) const override;
};
