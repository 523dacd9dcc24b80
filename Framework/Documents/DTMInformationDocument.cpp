#include "Framework/Documents/DTMInformationDocument.h"

#include "Framework/Context/IDTMStatus.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/Translator.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/System/Files.h"

#include <algorithm>

namespace
{
constexpr std::array<std::string_view, 4> versionParts{"major", "minor", "release", "build"};
}

void CDTMInformationDocument::LoadTemplate(std::string_view xml)
{
    Take(GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed));
}

void CDTMInformationDocument::LoadTemplateFromFile(std::string_view path)
{
    Take(GetXMLLoader().LoadFromFile(System::ToPath(path), XmlCheck::WellFormed));
}

void CDTMInformationDocument::Take(Xml::Document document)
{
    CTranslator::TranslateAttributeValues(document);
    m_document = std::move(document);
}

void CDTMInformationDocument::SetFdtVersion(const FdtVersion& version)
{
    const std::size_t count = m_status.IsFdt121() ? 4 : 2;
    for (std::size_t part = 0; part < count; ++part)
        CXMLUtilities::SetAttributeValue(m_document, "//FDTVersion", versionParts[part], std::to_string(version[part]));
}

CDTMInformationDocument::FdtVersion CDTMInformationDocument::GetFdtVersion() const
{
    FdtVersion version{};
    const std::size_t count = m_status.IsFdt121() ? 4 : 2;
    for (std::size_t part = 0; part < count; ++part)
        version[part] = CConversions::to_unsigned_long(
            CXMLUtilities::GetAttributeValue(m_document, "//FDTVersion", versionParts[part]));
    return version;
}

void CDTMInformationDocument::SetVersionInformation(std::string_view name, std::string_view vendor,
                                                    std::string_view version, std::string_view date)
{
    if (const Xml::Node information = m_document.Select("//DtmInfo/fdt:VersionInformation"))
        information.SetAttribute("name", name)
            .SetAttribute("vendor", vendor)
            .SetAttribute("version", version)
            .SetAttribute("date", date);
}

void CDTMInformationDocument::AddSchemaPath(std::string_view busCategory, std::string_view path)
{
    Xml::Node paths = m_document.Select("//DtmSchemaPaths");
    if (!paths)
    {
        const Xml::Node information = m_document.Select("//DtmInfo");
        if (!information)
            throw CBaseException(ErrorCode::MissingXmlElement, "DtmInfo");
        paths = information.InsertElement(
            "DtmSchemaPaths", CXMLUtilities::FindPlaceAfter(information, {"FDTVersion", "fdt:VersionInformation"}));
    }
    paths.InsertElement("DtmSchemaPath", paths.FirstChild())
        .SetAttribute("fdt:busCategory", busCategory)
        .SetAttribute("fdt:path", path);
}

void CDTMInformationDocument::AddDeviceType(const CDeviceType& deviceType)
{
    const Xml::Node deviceTypes = m_document.Select("//DtmDeviceTypes");
    if (!deviceTypes)
        throw CBaseException(ErrorCode::MissingXmlElement, "DtmDeviceTypes");
    deviceTypes.Append(deviceType.GetNode());
}

std::vector<CDeviceType> CDTMInformationDocument::GetDeviceTypes() const
{
    std::vector<CDeviceType> result;
    for (const Xml::Node& element : m_document.SelectAll("//DtmDeviceTypes/fdt:DtmDeviceType"))
        result.emplace_back(element, &m_status);
    return result;
}

CDeviceType CDTMInformationDocument::FindDeviceType(std::string_view name) const
{
    const std::vector<CDeviceType> deviceTypes = GetDeviceTypes();
    const auto found = std::ranges::find(deviceTypes, name, &CDeviceType::GetVerInfo_Name);
    return found == deviceTypes.end() ? CDeviceType() : *found;
}

bool CDTMInformationDocument::SupportsDeviceType(const CDeviceType& deviceType) const
{
    return std::ranges::any_of(GetDeviceTypes(), [&](const CDeviceType& listed) {
        return listed.GetDtmDevTypeID() == deviceType.GetDtmDevTypeID() &&
               listed.GetVerInfo_Name() == deviceType.GetVerInfo_Name();
    });
}

std::string CDTMInformationDocument::GetXML() const
{
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_document.ToXmlWithDeclaration();
}
