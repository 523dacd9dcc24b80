#pragma once

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Xml/XmlLoader.h"

// The development frame's schemas, for as long as a test checks documents against them.
struct FdtSchemas
{
    static constexpr const char* folder = SOURCE_DIR "/Frame/Schemas";

    FdtSchemas() { GetXMLLoader().LoadSchemasFromFolder(folder, Subfolders::Include); }
    ~FdtSchemas() { GetXMLLoader().Reset(); }
    FdtSchemas(const FdtSchemas&) = delete;
    FdtSchemas& operator=(const FdtSchemas&) = delete;

    // Empty for a document that the schemas accept.
    static std::string FaultIn(std::string_view xml)
    {
        try
        {
            GetXMLLoader().LoadFromString(xml, XmlCheck::Schema);
            return {};
        }
        catch (const CBaseException& error)
        {
            return error.GetDescription();
        }
    }
};
