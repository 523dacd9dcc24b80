/*
 * Finds in the core's XML the values that a view reads from the device, once or repeatedly, and
 * marks its controls by what is still missing. Nothing is kept between calls; the caller holds the
 * id sets and passes them back in.
 */
#include "OnlineUi/ViewContent.h"

#include "Platform/Text/Text.h"
#include "Platform/Xml/Xml.h"

namespace OnlineUi
{
ParameterIds GetDeviceValues(std::string_view listOfControls)
{
    ParameterIds ids;
    for (const Xml::Node& control : Xml::Document::Parse(listOfControls).SelectAll("/ListOfControls/Control"))
    {
        // A control without this attribute counts as showing the device's value. Tags that are no
        // number are left out, and controls with the same tag give one id.
        const std::string ofDataSet = control.Attribute("showInstanceDatasetIcon").value_or("0");
        const auto id = Text::ParseUInt32(control.Attribute("tag").value_or(""));
        if (id && (ofDataSet == "0" || ofDataSet == "false"))
            ids.insert(*id);
    }
    return ids;
}

ParameterIds GetRefreshingValues(std::string_view viewData)
{
    ParameterIds ids;
    for (const Xml::Node& value : Xml::Document::Parse(viewData).SelectAll("//*[@refreshing='1']/@parameterID"))
        if (const auto id = Text::ParseUInt32(value.Value()))
            ids.insert(*id);
    return ids;
}

std::string WithoutUnreadValues(std::string_view viewData, const ParameterIds& unread, const ParameterIds& awaited)
{
    const Xml::Document document = Xml::Document::Parse(viewData);
    for (const Xml::Node& control : document.SelectAll("//ControlData"))
    {
        const std::string handling = control.Attribute("handling").value_or("");
        const auto id = Text::ParseUInt32(control.Attribute("parameterID").value_or(""));
        // Tested before `unread`, so that such a control stays enabled even while its id is in
        // that set. An unread control without an "enabled" attribute is not locked either, but can
        // still be marked as awaited.
        if (handling == "ParameterHandlingWrite" || handling == "ParameterHandlingNone")
            control.SetAttribute("enabled", "1").SetAttribute("available", "0");
        else if (id && unread.contains(*id) && control.Attribute("enabled"))
        {
            control.SetAttribute("enabled", "0").SetAttribute("refreshing", "1").SetAttribute("awaited", "1");
            // Said of what the core holds so far, not of the device's value.
            control.RemoveAttribute("semanticError");
            control.RemoveAttribute("inconsistentFlag");
        }
        else if (id && awaited.contains(*id))
            control.SetAttribute("awaited", "1");
    }
    return document.ToXml();
}
}
