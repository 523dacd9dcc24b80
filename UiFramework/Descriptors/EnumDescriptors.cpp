/*
 * Reads the choices of an enumeration and the entries of a bit enumeration from control data, and
 * finds the caption that belongs to a number. Both lists are emptied when a read begins, so
 * loading again replaces the entries instead of adding to them.
 */
#include "UiFramework/Descriptors/EnumDescriptors.h"

#include "Platform/Text/Text.h"
#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"

#include <algorithm>
#include <ranges>

void CEnumParameterDescriptor::Read(const Xml::Node& controlData)
{
    m_choices.clear();
    const auto selected = Text::ParseUInt32(SelectNodeValue(controlData, "./@selectedIndex", "0"));
    // An unreadable index leaves the list empty and the former index in place; a missing one
    // counts as 0.
    if (!selected)
        return;
    m_selectedIndex = *selected;
    for (const Xml::Node& choice : controlData.SelectAll(".//ChoiceCollection/Choice"))
    {
        const auto value = Text::ParseUInt32(SelectNodeValue(choice, "./@tag"));
        if (!value)
            return;
        m_choices.push_back({SelectNodeValue(choice, "./@caption"), SelectNodeValue(choice, "./@tooltip"), *value});
    }
}

std::optional<std::string> CEnumParameterDescriptor::FindCaption(std::string_view value) const
{
    const auto number = Text::ParseUInt32(value);
    if (!number)
        return std::nullopt;
    // Searching from the back lets the last of equal values win: if 1 stands for "Off" and later
    // for "Idle", "1" gives "Idle".
    const auto fromLast = std::views::reverse(m_choices);
    const auto choice = std::ranges::find(fromLast, *number, &Choice::value);
    return choice == fromLast.end() ? std::nullopt : std::optional(choice->caption);
}

void CBitEnumParameterDescriptor::Read(const Xml::Node& controlData)
{
    m_entries.clear();
    for (const Xml::Node& entry : controlData.SelectAll(".//BitEnumeratorList/BitEnumerator"))
        m_entries.push_back({SelectNodeValue(entry, "./@label"), SelectNodeValue(entry, "./@tooltip"),
                             ParseULong(SelectNodeValue(entry, "./@value")), SelectNodeValue(entry, "./@status")});
}
