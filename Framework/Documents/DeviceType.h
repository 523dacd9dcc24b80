#pragma once

#include "Infrastructure/FdtEnumerations.h"
#include "Infrastructure/Persistence.h"
#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class IDTMStatus;

// An FDT device type: the element `fdt:DtmDeviceType` within some document. Copies share the element, so a change shows
// in all of them and in the document. Without an element, everything but loading raises ErrorCode::NotInitialized.
class CDeviceType final : public IPersistence
{
public:
    // The word of an icon's or bitmap's graphic state; none for one that fits every state.
    using GraphicState = std::optional<Fdt::DocumentClassification>;

    enum class DocumentKind
    {
        File,
        Url,
        Program
    };

    // A document about the device, for its user.
    struct Document
    {
        DocumentKind kind = DocumentKind::File;
        std::string label = {};
        std::string location = {};
        // Of a program.
        std::string parameters = {};
    };

    enum class Communication
    {
        Supported,
        Required,
        Both
    };

    CDeviceType() = default;
    // The status, when given, tells which FDT version the frame speaks.
    explicit CDeviceType(const std::string& xml, const IDTMStatus* status = nullptr);
    explicit CDeviceType(Xml::Node element, const IDTMStatus* status = nullptr);

    explicit operator bool() const { return bool(m_element); }

    // The first device type in the text, which can be a whole FDT document. A failure leaves the old one.
    void ReadFromXML(const std::string& xml) override;
    std::string WriteToXML() const override;
    bool IsModified() const override { return m_isModified; }
    void ResetModified() override { m_isModified = false; }

    // A copy of the element, for another document.
    Xml::Node GetNode() const;
    // Whether both say the same, in whatever order.
    bool IsSameDeviceType(const CDeviceType& other) const;

    // The name by which a DTM knows the device type; it must be there.
    std::string GetVerInfo_Name() const;
    std::string GetVerInfo_Vendor() const;
    std::string GetVerInfo_Version() const;
    std::string GetVerInfo_Date() const;
    // The same date as the user's locale writes it.
    std::string GetLocalizedDate() const;
    void SetVersionInfo(std::string_view name, std::string_view vendor, std::string_view version,
                        std::string_view date);

    std::string GetDtmDevTypeID() const;
    void SetDtmDevTypeID(std::string_view id);
    // The numbers throw when they are absent or no numbers.
    std::uint32_t GetDtmDevTypeIDVersion() const;
    void SetDtmDevTypeIDVersion(std::int32_t version);
    std::uint32_t GetManufacturerId() const;
    std::uint32_t GetDeviceTypeId() const;
    void SetDeviceTypeId(std::uint32_t id);
    std::string GetSubDeviceType() const;
    void SetSubDeviceType(std::string_view type);

    std::string GetDeviceTypeInformation() const;
    std::string GetDeviceTypeInformationPath() const;
    void SetDeviceTypeInformationFromString(std::string_view information);
    // A file that can't be read is logged and changes nothing.
    void SetDeviceTypeInformationFromFile(std::string_view path);

    // Paths; empty when there is none for the state.
    std::string GetDeviceIcon(GraphicState state) const;
    std::string GetDeviceBitmap(GraphicState state) const;
    // An icon without state replaces the one without state.
    void AddDeviceIcon(GraphicState state, std::string_view path);
    void AddDeviceBitmap(GraphicState state, std::string_view path);

    // Language 0 stands for any. Where no document names its language, every language finds it.
    std::optional<Document> GetDtmDocument(Fdt::DocumentType classification, std::uint32_t languageId) const;
    void AddDtmDocument(Fdt::DocumentType classification, std::uint32_t languageId, const Document& document);

    bool HasProtocol(std::string_view protocolId) const;
    void AddBusCategory(std::string_view protocolId, std::string_view name, Communication communication);
    // Protocols documents; without any protocol they raise ErrorCode::NoProtocols.
    std::string ExtractSupportedProtocols() const;
    // A protocol that doesn't say what it is for counts as required.
    std::string ExtractRequiredProtocols() const;

    // The format of the stored data set, and the older ones that can still be read.
    std::string GetCurrentDataSetFormat() const;
    void AddCurrentDataSetFormat(std::string_view id, std::string_view description);
    // Needs the current format first; without it nothing is added, and that is logged.
    void AddSupportedDataSetFormat(std::string_view id, Fdt::PartialOrFull level, std::string_view description);

private:
    const Xml::Node& Element() const;
    std::string GetAttribute(std::string_view name) const;
    void SetAttribute(std::string_view name, std::string_view value);
    // A new child at the place that the schema gives it.
    Xml::Node InsertChild(std::string_view name) const;
    Xml::Node GetOrInsertChild(std::string_view name) const;

    Xml::Node m_element;
    const IDTMStatus* m_status = nullptr;
    bool m_isModified = true;
};
