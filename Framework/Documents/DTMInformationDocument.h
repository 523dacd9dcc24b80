#pragma once

#include "Framework/Documents/DeviceType.h"

#include <array>
#include <cstdint>

// What the DTM tells the frame of itself: its version, and the device types that it serves. A document that lacks what
// is asked of it raises an error.
class CDTMInformationDocument
{
public:
    using FdtVersion = std::array<std::uint32_t, 4>; // major, minor, release, build

    explicit CDTMInformationDocument(const IDTMStatus& status) : m_status(status) {}

    // One of the core's own documents; its texts are put in the user's language. The status tells how new the frame is:
    // release and build are for FDT 1.2.1 frames.
    void LoadTemplate(std::string_view xml);
    void LoadTemplateFromFile(std::string_view path);

    void SetFdtVersion(const FdtVersion& version);
    FdtVersion GetFdtVersion() const;
    void SetVersionInformation(std::string_view name, std::string_view vendor, std::string_view version,
                               std::string_view date);
    // The path added last stands first.
    void AddSchemaPath(std::string_view busCategory, std::string_view path);

    void AddDeviceType(const CDeviceType& deviceType);
    // In the document's order; changing them changes the document.
    std::vector<CDeviceType> GetDeviceTypes() const;
    // The one of this name; an empty one when there is none. A frame may send its device type back without the id.
    CDeviceType FindDeviceType(std::string_view name) const;
    // Whether one has the same id and name.
    bool SupportsDeviceType(const CDeviceType& deviceType) const;

    const Xml::Document& GetDocument() const { return m_document; }
    std::string GetXML() const;

private:
    void Take(Xml::Document document);

    const IDTMStatus& m_status;
    Xml::Document m_document;
};
