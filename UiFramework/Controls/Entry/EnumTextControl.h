#pragma once

#include "UiFramework/Controls/Entry/TextControl.h"
#include "UiFramework/Descriptors/EnumDescriptors.h"

// An enumeration that is not to be changed here: the caption of its value.
class CFdtEnumTextControl final : public CFdtTextControl
{
public:
    using CFdtTextControl::CFdtTextControl;

protected:
    void ApplyRules(const Xml::Node& controlData) override;
    Input ToInput(const std::string& value) const override;
    bool IsEditable() const override { return false; }

private:
    CEnumParameterDescriptor m_description;
    Input m_unlistedValue; // the text for a value without a caption
};
