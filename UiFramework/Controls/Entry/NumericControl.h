#pragma once

#include "UiFramework/Controls/Entry/NumberRules.h"
#include "UiFramework/Controls/Entry/TextControl.h"

// A number, typed with a decimal point on every desktop. What can be typed, and what is accepted, follows the format
// and the limits of the parameter.
class CFdtNumericControl final : public CFdtTextControl
{
public:
    using CFdtTextControl::CFdtTextControl;

    bool AcceptTyping(QString& text) const override;
    QString Clean(QString entered) const override;

protected:
    std::string GetTypingError(const QString& text) const override;
    void ApplyRules(const Xml::Node& controlData) override;
    Input ToInput(const std::string& value) const override;
    std::string CheckInput() const override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;

private:
    CNumberRules m_rules;
    std::unique_ptr<IValidator> m_range;
};
