/*
 * Turns the Choice and BitEnumerator elements found at any depth below an element into plain
 * lists, one entry for each.
 */
#include "UiFramework/Basics/Choices.h"

#include "UiFramework/Basics/ValueConversions.h"
#include "UiFramework/Basics/XmlHelpers.h"

CChoiceCollection ReadChoices(const Xml::Node& element)
{
    CChoiceCollection choices;
    for (const Xml::Node& choice : element.SelectAll(".//Choice"))
        choices.push_back({SelectNodeValue(choice, "./@caption"), SelectNodeValue(choice, "./@tag")});
    return choices;
}

CBitEnumeratorList ReadBitEnumerators(const Xml::Node& element)
{
    CBitEnumeratorList entries;
    // The "0" stands in for a missing value, so that such an entry does not fail to parse.
    for (const Xml::Node& entry : element.SelectAll(".//BitEnumerator"))
        entries.push_back({SelectNodeValue(entry, "./@label"), SelectNodeValue(entry, "./@tooltip"),
                           ParseULong(SelectNodeValue(entry, "./@value", "0")), SelectNodeValue(entry, "./@status")});
    return entries;
}
