/*
 * Keeps the help number in a dynamic Qt property, so that any widget can carry one.
 */
#include "UiFramework/Basics/HelpContext.h"

#include "Platform/Text/Text.h"

namespace
{
constexpr const char* property = "helpContextId";
}

std::uint32_t GetHelpContextId(const QWidget& widget)
{
    // An unset property converts to 0, which means none.
    return widget.property(property).toUInt();
}

void SetHelpContextId(QWidget& widget, std::uint32_t id)
{
    widget.setProperty(property, id);
}

void ReadHelpContextId(QWidget& widget, const Xml::Node& element, std::string_view attribute)
{
    if (const auto id = Text::ParseUInt32(element.Attribute(attribute).value_or("")))
        SetHelpContextId(widget, *id);
}
