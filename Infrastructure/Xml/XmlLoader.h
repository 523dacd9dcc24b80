#pragma once

#include "Platform/Xml/SchemaCache.h"
#include "Platform/Xml/Xml.h"

#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

// What a document has to fulfil to be loaded.
enum class XmlCheck
{
    WellFormed,
    // Also the schemas of its namespaces, as far as the frame has provided them.
    Schema
};

enum class Subfolders
{
    Skip,
    Include
};

// Turns files and texts into documents, and knows the frame's FDT schemas. A document that fails its check raises
// ErrorCode::InvalidXml with the place and the reason.
//
// A text may come from a frame, a channel or another DTM, which choose their prefixes freely. In its document they are
// always the same: none for elements of the root's schema, and `fdt`, `dtmInfo`, `appId`, `func` and `ops` for those
// that FDT documents share. So selections name things as the DTM's own documents do.
class CXMLLoader
{
public:
    Xml::Document LoadFromFile(const std::filesystem::path& file, XmlCheck check) const;
    Xml::Document LoadFromString(std::string_view xml, XmlCheck check) const;
    // One of the DTM's own data files, which don't change while it runs: read once, and the same for all who ask. It
    // must not be changed.
    Xml::Document LoadDataFile(const std::filesystem::path& file);

    // The caller names itself for the message, as in "CChannel::SetChannelParameters".
    void Validate(std::string_view caller, std::string_view xml, XmlCheck check) const;
    // The same, but a failure goes to the log.
    bool IsValid(std::string_view caller, std::string_view xml, XmlCheck check) const;
    // Raises ErrorCode::InvalidXml when the document doesn't use the namespace.
    static void CheckNamespace(const Xml::Document& document, std::string_view namespaceUri);

    // True when at least one schema is new. A file that is no schema is logged and skipped.
    bool AddSchemas(const std::filesystem::path& folder, const std::vector<std::filesystem::path>& files);
    bool LoadSchemasFromFolder(const std::filesystem::path& folder, Subfolders subfolders);
    // Forgets the schemas.
    void Reset();

private:
    std::shared_ptr<Xml::SchemaCache> Schemas() const;
    void Check(const Xml::Document& document, const Xml::ParseError& error, XmlCheck check) const;

    // Replaced as a whole, so that those who validate keep theirs.
    std::shared_ptr<Xml::SchemaCache> m_schemas;
    std::map<std::filesystem::path, Xml::Document> m_dataFiles;
    mutable std::mutex m_lock;
};

CXMLLoader& GetXMLLoader();
