#pragma once

#include "Platform/Xml/Xml.h"

#include <string>
#include <string_view>
#include <vector>

// The devices below a channel with their addresses, as frame and DTM exchange them.
class CDtmDeviceList
{
public:
    // Raises ErrorCode::InvalidXml for a text that is no device list.
    explicit CDtmDeviceList(std::string_view xml);

    // The `Device` elements, which can be changed in place.
    const std::vector<Xml::Node>& GetDevices() const { return m_devices; }
    const Xml::Document& GetDocument() const { return m_document; }
    std::string GetXML() const { return m_document.ToXmlWithDeclaration(); }

private:
    Xml::Document m_document;
    std::vector<Xml::Node> m_devices;
};
