#pragma once

#include <string>
#include <string_view>

// Adapts documents that the DTM has written in the newest FDT form to what the frame knows. The documents for an FDT
// 1.2.1 frame pass as they are. The DTM's tag marks what is logged.
class CXMLTagFilter
{
public:
    virtual ~CXMLTagFilter() = default;

    virtual std::string FilterParameterDocument(std::string xml, std::string_view) const { return xml; }
    virtual std::string FilterInformationDocument(std::string xml, std::string_view) const { return xml; }
    virtual std::string FilterFunctionsDocument(std::string xml, std::string_view) const { return xml; }
};

// Takes out what an FDT 1.2 frame would refuse. A failure is logged and leaves the document as it was.
class CXMLTagFilter_1_2 final : public CXMLTagFilter
{
public:
    std::string FilterParameterDocument(std::string xml, std::string_view tag) const override;
    std::string FilterInformationDocument(std::string xml, std::string_view tag) const override;
    std::string FilterFunctionsDocument(std::string xml, std::string_view tag) const override;
};
