/*
 * Serves the product's own data out of one XML document, which Initialize loads and the getters
 * then search by XPath at each call. Questions about one device type go through FindDeviceType
 * first, and those that end in a file go through GetPath, which makes the path absolute. Where a
 * getter catches an exception, it logs it and returns an empty result, so callers have to check
 * for emptiness instead of catching.
 */
#include "DeviceModel/Documents/BrandingManager.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Paths.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Text/Text.h"

namespace
{
constexpr std::string_view deviceTypePath = "/DTMBrandingData/SupportedDeviceTypes/DeviceType";

// The element becomes the root of a document of its own, so a caller can change or pass on the
// result while the loaded data stays as it is.
Xml::Document CopyToDocument(const Xml::Node& element)
{
    return Xml::Document::Create().Append(element).Owner();
}
}

bool CBrandingManager::Initialize(std::string_view path)
{
    try
    {
        const Xml::Document document = GetXMLLoader().LoadDataFile(MakeAbsolutePath(path));
        // The root element decides whether this is the right kind of file. The member is assigned
        // only after this check, so a failed load keeps the earlier data.
        if (!document.Select("/DTMBrandingData"))
            throw CBaseException(ErrorCode::UnexpectedFileContent, std::string(path));
        m_document = document;
        return true;
    }
    catch (...)
    {
        LogCurrentException();
        return false;
    }
}

Xml::Document CBrandingManager::GetDTMInformation() const
{
    if (!m_document)
        return {};
    Xml::Document information;
    try
    {
        // The variable is declared outside the try block: if a later step throws, the document
        // composed up to then is still returned.
        information = CopyToDocument(m_document.Select("/DTMBrandingData/DTMInformationXML/FDT"));
        const Xml::Node root = information.Root();
        Xml::Node deviceTypes = root.Select("./DtmInfo/DtmDeviceTypes");
        // A template without the list gets one here, so that the loop has a place to append to.
        if (!deviceTypes)
            deviceTypes = root.Select("./DtmInfo").AppendElement("DtmDeviceTypes");
        for (const Xml::Node& deviceType : m_document.SelectAll(deviceTypePath))
            deviceTypes.Append(deviceType.Select("./DeviceTypeInfoXML/fdt:DtmDeviceType"));
    }
    catch (...)
    {
        LogCurrentException();
    }
    return information;
}

Xml::Document CBrandingManager::GetDeviceIdentInformation(std::string_view deviceType,
                                                          std::string_view protocolId) const
{
    try
    {
        // The first entry with a matching protocol id wins. The case of the id does not matter,
        // and entries without one are skipped.
        if (const Xml::Node found = FindDeviceType(deviceType))
            for (const Xml::Node& identification : found.SelectAll("./DTMDeviceIdentInfoXML"))
                if (const auto id = identification.Attribute("protocolId");
                    id && Text::EqualsIgnoringCase(*id, protocolId))
                    return CopyToDocument(identification.Select("./FDT"));
    }
    catch (...)
    {
        LogCurrentException();
    }
    return {};
}

std::string CBrandingManager::GetCompanyLogoPath() const
{
    return m_document ? GetPath(m_document, "/DTMBrandingData/CompanyLogo") : std::string();
}

std::string CBrandingManager::GetDevicePicturePath(std::string_view deviceType) const
{
    return GetPath(FindDeviceType(deviceType), "./DevicePicture");
}

std::string CBrandingManager::GetLargeDevicePicturePath(std::string_view deviceType) const
{
    // A given name comes before the one that was set. If both are empty, the search covers the
    // whole document and is not tied to a device type.
    const std::string_view name = deviceType.empty() ? m_deviceTypeName : deviceType;
    if (name.empty())
        return m_document ? GetPath(m_document, "//LargeDevicePicture") : std::string();
    return GetPath(FindDeviceType(name), "./LargeDevicePicture");
}

std::string CBrandingManager::GetDeviceIconPath(std::string_view deviceType) const
{
    return GetPath(FindDeviceType(deviceType), "./DeviceIcon");
}

std::string CBrandingManager::GetCompanyHomePageURL() const
{
    return m_document ? CXMLUtilities::GetNodeValue(m_document, "/DTMBrandingData/CompanyLogo/@homePage")
                      : std::string();
}

std::optional<std::string> CBrandingManager::GetUserData(std::string_view path, std::string_view attribute) const
{
    const Xml::Node userData = m_document ? m_document.Select("/DTMBrandingData/UserData") : Xml::Node();
    if (!userData)
        return std::nullopt;
    // A missing attribute counts as an error here, so nullopt stays distinct from an attribute
    // that is present but empty.
    try
    {
        return CXMLUtilities::GetAttributeValue(userData, path, attribute, Presence::Required);
    }
    catch (...)
    {
        LogCurrentException();
        return std::nullopt;
    }
}

Xml::Node CBrandingManager::FindDeviceType(std::string_view name) const
{
    // Names must match exactly, case included, and the first match is taken. A device type without
    // a name attribute matches nothing, not even an empty name.
    if (m_document)
        for (const Xml::Node& deviceType : m_document.SelectAll(deviceTypePath))
            if (deviceType.Attribute("name") == name)
                return deviceType;
    return {};
}

std::string CBrandingManager::GetPath(const Xml::Node& parent, std::string_view element) const
{
    // Without loaded data the answer is empty and nothing is logged; only a failed lookup reaches
    // the log.
    if (!m_document)
        return {};
    try
    {
        return MakeAbsolutePath(CXMLUtilities::GetAttributeValue(parent, element, "path", Presence::Required)).string();
    }
    catch (...)
    {
        LogCurrentException();
        return {};
    }
}
