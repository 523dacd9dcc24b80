/*
 * Adds to the text control the rules for an address: partial while it is typed, complete when it
 * is checked, without leading zeros when sent.
 */
#pragma once

#include "UiFramework/Controls/Entry/TextControl.h"

// Four numbers of 0 to 255 with points between them.
class CFdtIPAddressControl final : public CFdtTextControl
{
public:
    using CFdtTextControl::CFdtTextControl;

    bool AcceptTyping(QString& text) const override;

protected:
    Input ToInput(const std::string& value) const override;
    std::string CheckInput() const override;
    std::unique_ptr<CValueSetEvent> MakeEvent(EventSource source) const override;
};
