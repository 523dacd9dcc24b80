#include "Framework/Documents/DeviceType.h"

#include "Framework/Context/IDTMStatus.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlComparer.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/Files.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <array>
#include <ctime>
#include <iomanip>
#include <locale>
#include <sstream>
#include <vector>

namespace
{
constexpr std::string_view dataTypes = "x-schema:FDTDataTypesSchema.xml";

// The order in which a device type's children stand.
constexpr std::array<std::string_view, 8> children{
    "fdt:VersionInformation", "fdt:SupportedLanguages", "fdt:BusCategories",     "fdt:DeviceIcon",
    "fdt:DtmDocuments",       "fdt:DeviceBitmap",       "fdt:ClassificationIds", "fdt:DataSetFormats",
};

// An element before the first of its siblings.
Xml::Node Prepend(const Xml::Node& parent, std::string_view name)
{
    return parent.InsertElement(name, parent.FirstChild(), dataTypes);
}

std::string ToText(CDeviceType::GraphicState state)
{
    return std::string(state ? Fdt::DocumentClassificationToString(*state) : std::string_view());
}

std::string GetPathForState(const std::vector<Xml::Node>& pictures, CDeviceType::GraphicState state)
{
    for (const Xml::Node& picture : pictures)
        if (picture.Attribute("deviceGraphicState").value_or("") == ToText(state))
            return picture.Attribute("path").value_or("");
    return {};
}

bool IsFor(const Xml::Node& busCategory, Fdt::SupportLevel level)
{
    const std::vector<Xml::Node> entries = busCategory.SelectAll("fdt:CommunicationTypeEntry");
    return std::ranges::any_of(entries, [level](const Xml::Node& entry) {
        return entry.Attribute("communicationType") == Fdt::SupportLevelToString(level);
    });
}

void AddCommunicationType(const Xml::Node& busCategory, Fdt::SupportLevel level)
{
    Prepend(busCategory, "fdt:CommunicationTypeEntry")
        .SetAttribute("communicationType", Fdt::SupportLevelToString(level));
}

std::string FinishProtocols(const Xml::Node& busCategories)
{
    if (!busCategories.FirstChild())
        throw CBaseException(ErrorCode::NoProtocols);
    std::string xml = busCategories.Owner().ToXmlWithDeclaration();
    GetXMLLoader().Validate("CDeviceType::FinishProtocols", xml, XmlCheck::Schema);
    return xml;
}

Xml::Node CreateProtocols()
{
    return CreateFdtDocument("x-schema:DTMProtocolsSchema.xml").AppendElement("fdt:BusCategories");
}
}

CDeviceType::CDeviceType(const std::string& xml, const IDTMStatus* status) : m_status(status)
{
    ReadFromXML(xml);
    m_isModified = true;
}

CDeviceType::CDeviceType(Xml::Node element, const IDTMStatus* status)
    : m_element(std::move(element)), m_status(status), m_isModified(false)
{
}

void CDeviceType::ReadFromXML(const std::string& xml)
{
    const Xml::Document document = GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed);
    const Xml::Node element = document.Select("//fdt:DtmDeviceType");
    if (!element)
        throw CBaseException(ErrorCode::InvalidXml, xml);
    m_element = element;
    m_isModified = false;
}

std::string CDeviceType::WriteToXML() const
{
    return Element().ToXml();
}

Xml::Node CDeviceType::GetNode() const
{
    return Xml::Document::Create().Append(Element());
}

bool CDeviceType::IsSameDeviceType(const CDeviceType& other) const
{
    return CXMLComparer::Compare(Element(), other.Element());
}

std::string CDeviceType::GetVerInfo_Name() const
{
    return CXMLUtilities::GetNodeValue(Element(), "fdt:VersionInformation/@name", Presence::Required);
}

std::string CDeviceType::GetVerInfo_Vendor() const
{
    return CXMLUtilities::GetNodeValue(Element(), "fdt:VersionInformation/@vendor");
}

std::string CDeviceType::GetVerInfo_Version() const
{
    return CXMLUtilities::GetNodeValue(Element(), "fdt:VersionInformation/@version");
}

std::string CDeviceType::GetVerInfo_Date() const
{
    return CXMLUtilities::GetNodeValue(Element(), "fdt:VersionInformation/@date");
}

std::string CDeviceType::GetLocalizedDate() const
{
    const std::string date = GetVerInfo_Date();
    if (date.empty())
        return {};
    std::tm parts{};
    std::istringstream input(date);
    input.imbue(std::locale::classic());
    input >> std::get_time(&parts, "%Y-%m-%d");
    if (!input)
        throw CBaseException(ErrorCode::InvalidConversion, date);
    std::ostringstream output;
    output.imbue(std::locale(""));
    output << std::put_time(&parts, "%x");
    return output.str();
}

void CDeviceType::SetVersionInfo(std::string_view name, std::string_view vendor, std::string_view version,
                                 std::string_view date)
{
    GetOrInsertChild("fdt:VersionInformation")
        .SetAttribute("name", name)
        .SetAttribute("vendor", vendor)
        .SetAttribute("version", version)
        .SetAttribute("date", date);
    m_isModified = true;
}

std::string CDeviceType::GetDtmDevTypeID() const
{
    return GetAttribute("dtmDevTypeID");
}

void CDeviceType::SetDtmDevTypeID(std::string_view id)
{
    SetAttribute("dtmDevTypeID", id);
}

std::uint32_t CDeviceType::GetDtmDevTypeIDVersion() const
{
    return CConversions::to_unsigned_long(GetAttribute("dtmDevTypeIDVersion"));
}

void CDeviceType::SetDtmDevTypeIDVersion(std::int32_t version)
{
    SetAttribute("dtmDevTypeIDVersion", std::to_string(version));
}

std::uint32_t CDeviceType::GetManufacturerId() const
{
    return CConversions::to_unsigned_long(GetAttribute("manufacturerId"));
}

std::uint32_t CDeviceType::GetDeviceTypeId() const
{
    return CConversions::to_unsigned_long(GetAttribute("deviceTypeId"));
}

void CDeviceType::SetDeviceTypeId(std::uint32_t id)
{
    SetAttribute("deviceTypeId", std::to_string(id));
}

std::string CDeviceType::GetSubDeviceType() const
{
    return GetAttribute("subDeviceType");
}

void CDeviceType::SetSubDeviceType(std::string_view type)
{
    SetAttribute("subDeviceType", type);
}

std::string CDeviceType::GetDeviceTypeInformation() const
{
    return GetAttribute("deviceTypeInformation");
}

std::string CDeviceType::GetDeviceTypeInformationPath() const
{
    return GetAttribute("deviceTypeInformationPath");
}

void CDeviceType::SetDeviceTypeInformationFromString(std::string_view information)
{
    SetAttribute("deviceTypeInformation", information);
}

void CDeviceType::SetDeviceTypeInformationFromFile(std::string_view path)
{
    const auto content = System::ReadFile(System::ToPath(path));
    if (!content)
    {
        LogException(CBaseException(ErrorCode::MissingFile, std::string(path)));
        return;
    }
    if (!content->empty())
        SetAttribute("deviceTypeInformation", Text::ToUtf8(Text::ToUtf16(*content)));
    if (m_status && m_status->IsFdt121())
        SetAttribute("deviceTypeInformationPath", path);
}

std::string CDeviceType::GetDeviceIcon(GraphicState state) const
{
    const std::vector<Xml::Node> icons = Element().SelectAll(".//fdt:DeviceIcon");
    const bool fitsAll = icons.size() == 1 && icons.front().Attribute("deviceGraphicState").value_or("").empty();
    return fitsAll ? icons.front().Attribute("path").value_or("") : GetPathForState(icons, state);
}

std::string CDeviceType::GetDeviceBitmap(GraphicState state) const
{
    return GetPathForState(Element().SelectAll(".//fdt:DeviceBitmap"), state);
}

void CDeviceType::AddDeviceIcon(GraphicState state, std::string_view path)
{
    Xml::Node icon = state ? Xml::Node() : Element().Select(".//fdt:DeviceIcon[not(@deviceGraphicState)]");
    if (!icon)
        icon = InsertChild("fdt:DeviceIcon");
    if (state)
        icon.SetAttribute("deviceGraphicState", ToText(state));
    icon.SetAttribute("path", path);
    m_isModified = true;
}

void CDeviceType::AddDeviceBitmap(GraphicState state, std::string_view path)
{
    InsertChild("fdt:DeviceBitmap").SetAttribute("deviceGraphicState", ToText(state)).SetAttribute("path", path);
    m_isModified = true;
}

std::optional<CDeviceType::Document> CDeviceType::GetDtmDocument(Fdt::DocumentType classification,
                                                                 std::uint32_t languageId) const
{
    const bool isAnyLanguage = languageId == 0 || !Element().Select(".//fdt:DtmDocument[@documentLanguageId]");
    for (const Xml::Node& document : Element().SelectAll(".//fdt:DtmDocument"))
    {
        if (document.Attribute("documentClassification") != Fdt::DocumentTypeToString(classification) ||
            !(isAnyLanguage || document.Attribute("documentLanguageId") == std::to_string(languageId)))
            continue;

        Document result;
        result.label = document.Attribute("label").value_or("");
        if (const Xml::Node file = document.Select("fdt:DocumentFile"))
            result.location = file.Attribute("file").value_or("");
        else if (const Xml::Node url = document.Select("fdt:DocumentUrl"))
        {
            result.kind = DocumentKind::Url;
            result.location = url.Attribute("url").value_or("");
        }
        else if (const Xml::Node program = document.Select("fdt:DocumentExe"))
        {
            result.kind = DocumentKind::Program;
            result.location = program.Attribute("file").value_or("");
            result.parameters = program.Attribute("parameters").value_or("");
        }
        else
            return std::nullopt;
        return result;
    }
    return std::nullopt;
}

void CDeviceType::AddDtmDocument(Fdt::DocumentType classification, std::uint32_t languageId, const Document& document)
{
    const Xml::Node element = Prepend(GetOrInsertChild("fdt:DtmDocuments"), "fdt:DtmDocument");
    element.SetAttribute("label", document.label);
    element.SetAttribute("documentClassification", Fdt::DocumentTypeToString(classification));
    if (languageId != 0)
        element.SetAttribute("documentLanguageId", std::to_string(languageId));
    switch (document.kind)
    {
    case DocumentKind::File:
        Prepend(element, "fdt:DocumentFile").SetAttribute("file", document.location);
        break;
    case DocumentKind::Url:
        Prepend(element, "fdt:DocumentUrl").SetAttribute("url", document.location);
        break;
    case DocumentKind::Program:
        Prepend(element, "fdt:DocumentExe")
            .SetAttribute("file", document.location)
            .SetAttribute("parameters", document.parameters);
        break;
    }
    m_isModified = true;
}

bool CDeviceType::HasProtocol(std::string_view protocolId) const
{
    return std::ranges::any_of(Element().SelectAll(".//fdt:BusCategory/@busCategory"), [&](const Xml::Node& category) {
        return Text::EqualsIgnoringCase(category.Value(), protocolId);
    });
}

void CDeviceType::AddBusCategory(std::string_view protocolId, std::string_view name, Communication communication)
{
    const Xml::Node category = Prepend(GetOrInsertChild("fdt:BusCategories"), "fdt:BusCategory");
    category.SetAttribute("busCategory", protocolId);
    if (!name.empty())
        category.SetAttribute("busCategoryName", name);
    if (communication != Communication::Supported)
        AddCommunicationType(category, Fdt::SupportLevel::Required);
    if (communication != Communication::Required)
        AddCommunicationType(category, Fdt::SupportLevel::Supported);
    m_isModified = true;
}

std::string CDeviceType::ExtractSupportedProtocols() const
{
    const Xml::Node protocols = CreateProtocols();
    for (const Xml::Node& category : Element().SelectAll(".//fdt:BusCategory"))
        if (IsFor(category, Fdt::SupportLevel::Supported))
            protocols.Append(category);
    return FinishProtocols(protocols);
}

std::string CDeviceType::ExtractRequiredProtocols() const
{
    const Xml::Node protocols = CreateProtocols();
    const std::vector<Xml::Node> categories = Element().SelectAll(".//fdt:BusCategory");
    for (const Xml::Node& category : categories)
        if (IsFor(category, Fdt::SupportLevel::Required))
            protocols.Append(category);
    for (const Xml::Node& category : categories)
        if (!category.Select("fdt:CommunicationTypeEntry"))
            AddCommunicationType(protocols.Append(category), Fdt::SupportLevel::Required);
    return FinishProtocols(protocols);
}

std::string CDeviceType::GetCurrentDataSetFormat() const
{
    return CXMLUtilities::GetNodeValue(Element(), ".//fdt:DataSetFormats/fdt:Current/@dataSetID");
}

void CDeviceType::AddCurrentDataSetFormat(std::string_view id, std::string_view description)
{
    const Xml::Node formats = GetOrInsertChild("fdt:DataSetFormats");
    const Xml::Node present = formats.Select("fdt:Current");
    const Xml::Node current = present ? present : Prepend(formats, "fdt:Current");
    current.SetAttribute("dataSetID", id);
    if (present || !description.empty())
        current.SetAttribute("description", description);
    m_isModified = true;
}

void CDeviceType::AddSupportedDataSetFormat(std::string_view id, Fdt::PartialOrFull level, std::string_view description)
{
    const Xml::Node formats = Element().Select(".//fdt:DataSetFormats");
    if (!formats)
    {
        GetLogger().Log(LogLevel::Error, {}, "CDeviceType::AddSupportedDataSetFormat",
                        "You should call CDeviceType::AddCurrentDataSetFormat first.");
        return;
    }
    formats.AppendElement("fdt:Supported", dataTypes)
        .SetAttribute("dataSetID", id)
        .SetAttribute("levelOfSupport", Fdt::PartialOrFullToString(level))
        .SetAttribute("description", description);
    m_isModified = true;
}

const Xml::Node& CDeviceType::Element() const
{
    if (!m_element)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_element;
}

std::string CDeviceType::GetAttribute(std::string_view name) const
{
    return Element().Attribute(name).value_or("");
}

void CDeviceType::SetAttribute(std::string_view name, std::string_view value)
{
    Element().SetAttribute(name, value);
    m_isModified = true;
}

Xml::Node CDeviceType::InsertChild(std::string_view name) const
{
    const std::vector<std::string_view> before(children.begin(), std::ranges::find(children, name));
    return Element().InsertElement(name, CXMLUtilities::FindPlaceAfter(Element(), before), dataTypes);
}

Xml::Node CDeviceType::GetOrInsertChild(std::string_view name) const
{
    const Xml::Node child = Element().Select(name);
    return child ? child : InsertChild(name);
}
