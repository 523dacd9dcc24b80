#include "UiFramework/Controls/Entry/EnumTextControl.h"

#include <stdexcept>

void CFdtEnumTextControl::ShowValue(const std::string& value)
{
    SetText({});
    const auto caption = m_description.FindCaption(value);
    if (!caption)
        throw std::runtime_error("It has no caption");
    SetText(*caption);
}
