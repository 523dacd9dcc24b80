#include "Infrastructure/Xml/XmlLoader.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
std::string FormatParseError(const Xml::ParseError& error)
{
    std::string text = fmt::format("Error #: {:x}\n Line #: {}\n LinePos #: {}\n Position in File #: {}",
                                   static_cast<std::uint32_t>(error.code), error.line, error.column, error.position);
    if (!error.reason.empty())
        text += "\n Reason in File #: " + error.reason;
    if (!error.sourceText.empty())
        text += "\n Source Text #: " + error.sourceText;
    if (!error.url.empty())
        text += "\n Document URL #: " + error.url;
    return text;
}

std::string DescribeFailure(std::string_view caller, const CBaseException& error)
{
    return fmt::format("XML validation at -->{}<-- failed!\n{}", caller, error.GetDescription());
}

// Adds the folder's XML files. What cannot be read is logged and passed over; hidden files and folders don't count.
void FindXmlFiles(const std::filesystem::path& folder, Subfolders subfolders, std::vector<std::filesystem::path>& files)
{
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; entry != end; entry.increment(error))
    {
        const std::filesystem::path& path = entry->path();
        if (path.filename().string().starts_with('.'))
            continue;
        std::error_code unknown;
        if (!entry->is_directory(unknown))
        {
            if (Text::ToLower(path.extension().string()) == ".xml")
                files.push_back(path);
        }
        else if (subfolders == Subfolders::Include && !entry->is_symlink(unknown))
            FindXmlFiles(path, subfolders, files);
    }
    if (error)
        GetLogger().Log(LogLevel::Warning, {}, "CXMLLoader::LoadSchemasFromFolder", folder.string(), error.message());
}
}

Xml::Document CXMLLoader::LoadFromFile(const std::filesystem::path& file, XmlCheck check) const
{
    Xml::ParseError error;
    Xml::Document document = Xml::Document::Load(file.string(), &error);
    Check(document, error, check);
    return document;
}

Xml::Document CXMLLoader::LoadFromString(std::string_view xml, XmlCheck check) const
{
    Xml::ParseError error;
    Xml::Document document = Xml::Document::Parse(xml, &error);
    Check(document, error, check);
    document.UsePrefixes({{"fdt", "x-schema:FDTDataTypesSchema.xml"},
                          {"", document.Root().NamespaceUri()},
                          {"dtmInfo", "x-schema:DTMInformationSchema.xml"},
                          {"appId", "x-schema:FDTApplicationIdSchema.xml"},
                          {"func", "x-schema:DTMFunctionsSchema.xml"},
                          {"ops", "x-schema:FDTOperationPhaseSchema.xml"}});
    return document;
}

Xml::Document CXMLLoader::LoadDataFile(const std::filesystem::path& file)
{
    {
        const std::scoped_lock guard(m_lock);
        if (const auto found = m_dataFiles.find(file); found != m_dataFiles.end())
            return found->second;
    }
    const Xml::Document document = LoadFromFile(file, XmlCheck::WellFormed);
    const std::scoped_lock guard(m_lock);
    return m_dataFiles.try_emplace(file, document).first->second;
}

void CXMLLoader::Check(const Xml::Document& document, const Xml::ParseError& error, XmlCheck check) const
{
    if (!document)
        throw CBaseException(ErrorCode::InvalidXml, FormatParseError(error));
    if (check == XmlCheck::Schema)
    {
        if (const auto schemas = Schemas())
        {
            if (const auto violation = schemas->Validate(document))
                throw CBaseException(ErrorCode::InvalidXml, FormatParseError(*violation));
        }
        else
            GetLogger().Log(LogLevel::Warning, {}, "CXMLLoader::Check",
                            "XML validation not possible. Schema cache is not available yet!");
    }
}

void CXMLLoader::Validate(std::string_view caller, std::string_view xml, XmlCheck check) const
{
    try
    {
        LoadFromString(xml, check);
    }
    catch (const CBaseException& error)
    {
        throw CBaseException(ErrorCode::InvalidXml, DescribeFailure(caller, error));
    }
}

bool CXMLLoader::IsValid(std::string_view caller, std::string_view xml, XmlCheck check) const
{
    try
    {
        LoadFromString(xml, check);
        return true;
    }
    catch (const CBaseException& error)
    {
        GetLogger().Log(LogLevel::Warning, {}, "CXMLLoader::IsValid", error.GetErrorMessage(),
                        DescribeFailure(caller, error));
        return false;
    }
}

void CXMLLoader::CheckNamespace(const Xml::Document& document, std::string_view namespaceUri)
{
    const std::vector<std::string> used = document.UsedNamespaces();
    if (std::ranges::find(used, namespaceUri) == used.end())
        throw CBaseException(ErrorCode::InvalidXml, std::string(namespaceUri));
}

bool CXMLLoader::AddSchemas(const std::filesystem::path& folder, const std::vector<std::filesystem::path>& files)
{
    std::shared_ptr<Xml::SchemaCache> schemas;
    {
        const std::scoped_lock guard(m_lock);
        if (!m_schemas)
            m_schemas = std::make_shared<Xml::SchemaCache>();
        schemas = m_schemas;
    }
    bool hasAdded = false;
    for (const std::filesystem::path& file : files)
    {
        // Documents name a schema by its file alone.
        const std::string namespaceUri = "x-schema:" + file.filename().string();
        const std::string path = (folder / file).string();
        Xml::ParseError error;
        if (schemas->Has(namespaceUri))
            continue;
        if (schemas->Add(namespaceUri, path, &error))
            hasAdded = true;
        else
        {
            LogException(CBaseException(ErrorCode::InvalidXml, FormatParseError(error)));
            GetLogger().Write(path);
        }
    }
    return hasAdded;
}

bool CXMLLoader::LoadSchemasFromFolder(const std::filesystem::path& folder, Subfolders subfolders)
{
    std::vector<std::filesystem::path> files;
    FindXmlFiles(folder, subfolders, files);
    return AddSchemas(folder, files);
}

void CXMLLoader::Reset()
{
    const std::scoped_lock guard(m_lock);
    m_schemas.reset();
}

std::shared_ptr<Xml::SchemaCache> CXMLLoader::Schemas() const
{
    const std::scoped_lock guard(m_lock);
    return m_schemas;
}
