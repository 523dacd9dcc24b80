#pragma once

#include "DeviceModel/Context/DeviceContext.h"
#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class CPrimitiveParameter;
class CVirtualMemory;

// Exchanges values of the data set with the frame, as the device variables of an FDT parameter document.
class CExportService
{
public:
    CExportService(DeviceContext& context) : m_context(context) {}

    // False when it is exported already.
    bool AddExportedParameter(std::uint32_t id);
    // Replaces the document's variables. A failure is logged, and leaves out what follows.
    void WriteExportedVariables(const Xml::Document& document) const;
    // Sets the parameters that the document's variables name, all or none; a failure is thrown. True when one changed.
    // The values are applied; what the user has entered for others stays an edit.
    bool ReadExportedParameters(const Xml::Document& document);

private:
    using Variable = std::pair<CPrimitiveParameter*, Xml::Node>;

    // What others follow from first, so that the document's order does not matter.
    std::vector<Variable> FindVariables(const Xml::Document& document, const CVirtualMemory& dataSet) const;
    // False for a variable that may not be written.
    bool ReadExportedVariable(const Xml::Node& variable, CPrimitiveParameter& parameter) const;

    DeviceContext& m_context;
    std::vector<std::uint32_t> m_exportedIds;
};
