/*
 * Rewrites parameter, information and functions documents by removing, renaming and moving the XML
 * parts that an older frame doesn't take. Each filter method hands EditDocument a lambda with its
 * edits; EditDocument parses the text, runs the lambda and writes the tree back as text. Removals
 * and renames go through CEditor, which logs them with the document's name and the DTM's tag. The
 * order of the edits matters in places, because later paths select what earlier steps have left or
 * renamed.
 */
#include "Framework/Documents/XmlTagFilter.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace
{
// Words that came with FDT 1.2.1.
constexpr std::array<std::string_view, 44> newClassifications{"universal",
                                                              "analyser",
                                                              "remoteIO",
                                                              "analogCombinedIO",
                                                              "digitalCombinedIO",
                                                              "recorder",
                                                              "controller",
                                                              "angle",
                                                              "limitSwitch",
                                                              "converter",
                                                              "motor",
                                                              "switchboard",
                                                              "circuitBreaker",
                                                              "powerMonitoring",
                                                              "distributionPanel",
                                                              "contactor",
                                                              "protectionStarter",
                                                              "softStarter",
                                                              "drive",
                                                              "axisControl",
                                                              "motorControlCenter",
                                                              "controlValve",
                                                              "electrical",
                                                              "density",
                                                              "quality",
                                                              "speedOrRotaryFrequency",
                                                              "radiation",
                                                              "weightMass",
                                                              "distanceOrPositionPresence",
                                                              "pushButton",
                                                              "joystick",
                                                              "keypad",
                                                              "pilotLight",
                                                              "stackLight",
                                                              "display",
                                                              "combinedButtonsAndLights",
                                                              "operatorStation",
                                                              "generalInput",
                                                              "generalOutput",
                                                              "combinedInputOutput",
                                                              "relay",
                                                              "timer",
                                                              "scanner",
                                                              "programmableController"};
// The size has to equal the number of words: a surplus entry would be empty, and IsNewApplication
// would then match a missing id, which MakeOrdinary dereferences.
constexpr std::array<std::string_view, 4> newApplications{"fdtIdentify", "fdtCalibration", "fdtMainOperation",
                                                          "fdtNetworkManagement"};

// Takes things out of a document, and notes what it took: as a warning where the frame's user may miss it.
class CEditor
{
public:
    CEditor(std::string_view document, std::string_view tag) : m_document(document), m_tag(tag) {}

    // Does nothing for an empty node or a missing attribute, so callers can pass the result of
    // Select unchecked, and the log names only what was there.
    void RemoveAttribute(const Xml::Node& element, std::string_view name, LogLevel level = LogLevel::Info) const
    {
        if (!element || !element.Attribute(name))
            return;
        element.RemoveAttribute(name);
        Log(level, fmt::format("Removed attribute \"{}\" from node \"{}\" in {}", name, element.Name(), m_document));
    }

    void RemoveElement(const Xml::Node& element, LogLevel level = LogLevel::Info) const
    {
        // The name is read after the removal, so the node handle has to stay usable once the
        // element is out of the tree.
        element.Remove();
        Log(level, fmt::format("Removed element \"{}\" from {}", element.Name(), m_document));
    }

    void RemoveAll(const Xml::Node& within, std::string_view path) const
    {
        for (const Xml::Node& element : within.SelectAll(path))
            RemoveElement(element);
    }

    void KeepFirst(const Xml::Node& within, std::string_view path) const
    {
        // Collected before anything is removed. With three matches the first stays and the other
        // two go; with one match or none the loop doesn't run.
        const std::vector<Xml::Node> elements = within.SelectAll(path);
        for (std::size_t index = 1; index < elements.size(); ++index)
            RemoveElement(elements[index], LogLevel::Warning);
    }

    void Rename(const Xml::Node& element, std::string_view name) const
    {
        // Logged before the change, because the message needs the old name.
        Log(LogLevel::Warning,
            fmt::format("Replaced element \"{}\" with \"{}\" from {}", element.Name(), name, m_document));
        element.SetName(name);
    }

private:
    void Log(LogLevel level, const std::string& message) const
    {
        GetLogger().Log(level, m_tag, "CXMLTagFilter_1_2", message);
    }

    // Views only: the texts have to outlive the editor, which exists just for the edit call in
    // EditDocument.
    std::string_view m_document;
    std::string_view m_tag;
};

// The edits work on a parsed tree and leave the text itself alone. When parsing, an edit or the
// writing fails, the catch block can therefore return the document as it came, without half of the
// edits.
template <class Edit>
std::string EditDocument(std::string xml, std::string_view name, std::string_view tag, Edit edit)
{
    try
    {
        const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
        edit(CEditor(name, tag), document);
        return document.ToXmlWithDeclaration();
    }
    catch (...)
    {
        LogCurrentException(tag);
        return xml;
    }
}

// Serves the one device type of a parameter document and each one of an information document. The
// paths begin with .// so that they find only what lies within this device type.
void FilterDeviceType(const CEditor& editor, const Xml::Node& deviceType)
{
    editor.RemoveAttribute(deviceType, "deviceTypeInformationPath");
    // Only the listed words go: "drive" loses its attribute, while a word that isn't in the list
    // stays.
    if (std::ranges::find(newClassifications, deviceType.Attribute("classificationId").value_or("")) !=
        newClassifications.end())
        editor.RemoveAttribute(deviceType, "classificationId");
    editor.RemoveAttribute(deviceType, "dtmDevTypeID");
    editor.RemoveAttribute(deviceType, "dtmDevTypeIDVersion");
    editor.RemoveAll(deviceType, ".//fdt:BusCategories/fdt:BusCategory/fdt:PhysicalLayer");

    // One icon stays, the one for every state if there is one such.
    const std::vector<Xml::Node> icons = deviceType.SelectAll(".//fdt:DeviceIcon");
    Xml::Node kept = deviceType.Select(".//fdt:DeviceIcon[not(@deviceGraphicState)]");
    // When every icon names a state, the first one is kept and the loop below takes its state
    // away, so that it stands for all states. Of three icons where only the second has no state,
    // the second stays and the other two go.
    if (!kept && !icons.empty())
        kept = icons.front();
    for (const Xml::Node& icon : icons)
        if (icon == kept)
            editor.RemoveAttribute(icon, "deviceGraphicState");
        else
            editor.RemoveElement(icon);

    // A DeviceTypeVariant inside DeviceTypeVariants matches the path as well, so it is removed and
    // logged in addition to its parent.
    editor.RemoveAll(deviceType, "(.//fdt:DtmDocuments|.//fdt:DeviceBitmap|.//fdt:ClassificationIds|"
                                 ".//fdt:DataSetFormats|.//fdt:DeviceTypeVariants|.//fdt:DeviceTypeVariant)");
}

bool IsNewApplication(const Xml::Node& applicationId)
{
    // A missing node or attribute gives an empty id, which isn't in the list, so the answer is
    // false.
    const std::string id = applicationId ? applicationId.Attribute("applicationId").value_or("") : std::string();
    return std::ranges::find(newApplications, id) != newApplications.end();
}

// An absent attribute stays absent under the new name too, so no default gets written.
void MoveAttribute(const CEditor& editor, const Xml::Node& element, std::string_view from, std::string_view to)
{
    const auto value = element.Attribute(from);
    if (!value)
        return;
    element.SetAttribute(to, *value);
    editor.RemoveAttribute(element, from, LogLevel::Warning);
}

// What is a standard function for newer frames only becomes a function of the DTM's own, labelled with its id.
void MakeOrdinary(const CEditor& editor, const Xml::Node& standard, std::string_view ordinaryName)
{
    // Only a direct child counts. A standard function with an older id, or with none, stays
    // standard.
    const Xml::Node applicationId = standard.Select("./appId:ApplicationId");
    if (!IsNewApplication(applicationId))
        return;
    editor.Rename(standard, ordinaryName);
    // The id can be dereferenced because IsNewApplication has found it in the list, and it has to
    // be read before the next line takes its element away. A StandardFunction with the id
    // fdtCalibration and printableStandardFunction="1" ends as a Function with
    // label="fdtCalibration" and printable="1".
    standard.SetAttribute("label", *applicationId.Attribute("applicationId"));
    editor.RemoveElement(applicationId, LogLevel::Warning);
    MoveAttribute(editor, standard, "printableStandardFunction", "printable");
    MoveAttribute(editor, standard, "resizableStandardFunction", "resizable");
}
}

std::string CXMLTagFilter_1_2::FilterParameterDocument(std::string xml, std::string_view tag) const
{
    return EditDocument(std::move(xml), "ParameterDocument", tag, [](const CEditor& editor, const Xml::Node& document) {
        editor.RemoveAttribute(document.Select("//FDT"), "fdt:modifiedInDevice");
        if (const Xml::Node deviceType = document.Select("//FDT/fdt:DtmDeviceType"))
            FilterDeviceType(editor, deviceType);
        editor.RemoveAll(document, "//fdt:ChannelInformation");
        // Surplus bus information goes first, so that the loop below spends no edits on it. The
        // loop's path is wider and also takes BusInformation elements outside DtmDevice.
        editor.KeepFirst(document, "//DtmDevice/BusInformation");
        for (const Xml::Node& busInformation : document.SelectAll("//BusInformation"))
        {
            editor.RemoveAttribute(busInformation, "fdt:busCategory");
            editor.RemoveAll(busInformation, "fdt:BusRedundancy");
            // One element stays over all three kinds, not one of each: a SlaveAddress followed by
            // a UserDefinedBus leaves just the SlaveAddress.
            editor.KeepFirst(busInformation, "(SlaveAddress|MasterSlaveBus|UserDefinedBus)");
        }
        editor.RemoveAll(document, "(//fdt:SemanticInformation|//fdt:LowerRawValue|//fdt:UpperRawValue)");
        // Only these kinds of value go; the range elements themselves stay, with whatever else
        // they contain.
        editor.RemoveAll(document, "(//fdt:LowerRange/fdt:StringData|//fdt:LowerRange/fdt:TimeData|"
                                   "//fdt:UpperRange/fdt:StringData|//fdt:UpperRange/fdt:TimeData)");
    });
}

std::string CXMLTagFilter_1_2::FilterInformationDocument(std::string xml, std::string_view tag) const
{
    return EditDocument(std::move(xml), "InformationDocument", tag,
                        [](const CEditor& editor, const Xml::Node& document) {
                            editor.RemoveAll(document, "//DtmSchemaPaths");
                            editor.RemoveAttribute(document.Select("//FDTVersion"), "release");
                            editor.RemoveAttribute(document.Select("//FDTVersion"), "build");
                            for (const Xml::Node& deviceType : document.SelectAll("//DtmDeviceTypes/fdt:DtmDeviceType"))
                                FilterDeviceType(editor, deviceType);
                        });
}

std::string CXMLTagFilter_1_2::FilterFunctionsDocument(std::string xml, std::string_view tag) const
{
    return EditDocument(std::move(xml), "FunctionsDocument", tag, [](const CEditor& editor, const Xml::Node& document) {
        editor.RemoveAttribute(document.Select("//FDT"), "defaultFunctionId");
        for (const Xml::Node& functions : document.SelectAll("(//Functions|//StandardFunctions)"))
            editor.RemoveAttribute(functions, "moduleId");
        // A group is judged by the id among its own children and a function by its own, so a group
        // may stay standard while a function in it becomes ordinary.
        for (const Xml::Node& functions : document.SelectAll("//StandardFunctions"))
            MakeOrdinary(editor, functions, "Functions");
        for (const Xml::Node& function : document.SelectAll("//StandardFunction"))
            MakeOrdinary(editor, function, "Function");
        // Runs after the renaming, so that the id lists of elements that have just become Function
        // are covered too. Here only the new ids go, and the function stays.
        for (const Xml::Node& id : document.SelectAll("//Function/appId:FDTApplicationIds/appId:ApplicationId"))
            if (IsNewApplication(id))
                editor.RemoveElement(id, LogLevel::Warning);
    });
}
