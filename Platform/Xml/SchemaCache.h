#pragma once

#include "Platform/Xml/Xml.h"

#include <memory>
#include <optional>
#include <string>

namespace Xml
{
// XDR schemas by the name under which documents refer to them ("x-schema:DTMParameterSchema.xml").
class SchemaCache
{
public:
    SchemaCache();
    ~SchemaCache();

    // False, with the reason, when the file is no schema.
    bool Add(const std::string& namespaceUri, const std::string& file, ParseError* error = nullptr);
    bool Has(const std::string& namespaceUri) const;

    // The first violation, with its line and reason; attributes with a default are added to the document. An element in
    // a namespace without a schema passes. Any number of threads may validate at once.
    std::optional<ParseError> Validate(const Document& document) const;

private:
    struct Data;
    std::unique_ptr<Data> m_data;
};
}
