#pragma once

#include "Framework/Documents/BusInformation.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Platform/Com/Unknown.h"

#include <filesystem>
#include <string>
#include <string_view>

namespace Fdt
{
struct IFdtChannelCollection;
}
class CDeviceType;
class IDTMStatus;

// The FDT document of a DTM's parameters: its tag, the state of its data set, device type, channels, bus address and
// exported variables. A DTM answers with one, and reads those of the frame and of other DTMs.
class CDTMParameterDocument
{
public:
    // Where the DTM's present data set is kept.
    enum class StorageState
    {
        Persistent,
        // It has changes that the frame has not saved.
        Transient
    };

    // An empty one, to be filled.
    CDTMParameterDocument();
    explicit CDTMParameterDocument(std::string_view xml);
    // An empty one as the file has it; an attribute may name a text as "{key}".
    static CDTMParameterDocument LoadTemplateFromFile(const std::filesystem::path& file);

    // Writes what the base knows of the DTM; what an earlier fill left is replaced. The bus information and the
    // exported variables are the device's own matter.
    void Fill(const IDTMStatus& status, StorageState storageState, const CDeviceType& deviceType,
              Fdt::IFdtChannelCollection* channels);

    // Without one the document is not about a DTM.
    bool HasTag() const;
    // Empty when the document names none; a tag can only replace another.
    std::string GetTag() const;
    void SetTag(std::string_view tag);
    Fdt::DataSetState GetDataSetState() const;
    void SetDataSetState(Fdt::DataSetState state);
    bool GetModifiedInDevice() const;
    void SetModifiedInDevice(bool isModified);

    void SetBusInformation(const CBusInformation& busInformation);
    // Lets it read its values from this document.
    void AssignTo(CBusInformation& busInformation) const { busInformation.Parse(GetXML()); }
    bool HasExportedVariables() const;

    const Xml::Document& GetDocument() const { return m_document; }
    std::string GetXML() const { return m_document.ToXmlWithDeclaration(); }

private:
    explicit CDTMParameterDocument(Xml::Document document) : m_document(std::move(document)) {}
    void FillChannels(Fdt::IFdtChannelCollection& channels);

    Xml::Document m_document;
};
