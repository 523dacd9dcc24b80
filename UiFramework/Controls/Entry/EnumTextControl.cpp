/*
 * Shows the caption found for a value, or the text of the `unlistedValue` attribute when the value
 * has none.
 */
#include "UiFramework/Controls/Entry/EnumTextControl.h"

void CFdtEnumTextControl::ApplyRules(const Xml::Node& controlData)
{
    m_description.Load(controlData);
    m_unlistedValue = controlData.Attribute("unlistedValue");
}

CFdtEntryControl::Input CFdtEnumTextControl::ToInput(const std::string& value) const
{
    const Input caption = m_description.FindCaption(value);
    return caption ? caption : m_unlistedValue;
}
