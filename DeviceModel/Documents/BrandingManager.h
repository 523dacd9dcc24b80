#pragma once

#include "Platform/Xml/Xml.h"

#include <optional>
#include <string>
#include <string_view>

// What the product says of itself and of its device types beyond the device model: names, pictures, links and the
// documents for the frame. All of it comes from one data file. Missing data is logged and reads as empty.
class CBrandingManager
{
public:
    // False when there is no such file, or it holds something else; what was loaded before is kept then.
    bool Initialize(std::string_view path);

    // A new DTM information document that lists every device type; an empty one without data.
    Xml::Document GetDTMInformation() const;
    // How devices of this type identify themselves with the protocol; an empty document when that is not described.
    Xml::Document GetDeviceIdentInformation(std::string_view deviceType, std::string_view protocolId) const;

    // Files, as absolute paths.
    std::string GetCompanyLogoPath() const;
    std::string GetDevicePicturePath(std::string_view deviceType) const;
    // Without a name: of the device type that was set, else the first one there is.
    std::string GetLargeDevicePicturePath(std::string_view deviceType = {}) const;
    std::string GetDeviceIconPath(std::string_view deviceType) const;

    std::string GetCompanyHomePageURL() const;
    // An attribute of an element below the free data, such as "./AboutFile".
    std::optional<std::string> GetUserData(std::string_view path, std::string_view attribute) const;

    // The device type for which this DTM was set up.
    void SetDeviceTypeName(std::string name) { m_deviceTypeName = std::move(name); }

private:
    Xml::Node FindDeviceType(std::string_view name) const;
    std::string GetPath(const Xml::Node& parent, std::string_view element) const;

    Xml::Document m_document;
    std::string m_deviceTypeName;
};
