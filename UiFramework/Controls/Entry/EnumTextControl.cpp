#include "UiFramework/Controls/Entry/EnumTextControl.h"

CFdtEntryControl::Input CFdtEnumTextControl::ToInput(const std::string& value) const
{
    return m_description.FindCaption(value);
}
