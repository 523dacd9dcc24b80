/*
 * Takes the limits of a number and the length of a string from control data.
 */
#include "UiFramework/Descriptors/ValueDescriptors.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/XmlHelpers.h"

void CNumericParameterDescriptor::Read(const Xml::Node& controlData)
{
    m_minimum = SelectNodeValue(controlData, "./@min");
    m_maximum = SelectNodeValue(controlData, "./@max");
}

void CStringParameterDescriptor::Read(const Xml::Node& controlData)
{
    // A missing or unreadable length becomes -1 and replaces an earlier one.
    m_stringLength = Text::ParseInt32(SelectNodeValue(controlData, "./@stringLength")).value_or(-1);
}
