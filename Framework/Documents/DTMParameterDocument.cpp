#include "Framework/Documents/DTMParameterDocument.h"

#include "Framework/Context/IDTMStatus.h"
#include "Framework/Documents/DeviceType.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/Translator.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Fdt/Channel.h"

#include <algorithm>
#include <array>

namespace
{
constexpr std::string_view tagPath = "//FDT/DtmDevice/@fdt:tag";

// The bits of a channel's modes.
constexpr std::array<std::string_view, 3> channelModes{"communication", "moduleSlot", "processValue"};

void Remove(const Xml::Node& node)
{
    if (node)
        node.Remove();
}

std::string GetChannelId(Fdt::IFdtChannel& channel)
{
    Com::Bstr path;
    Com::Check(channel.GetChannelPath(path.Receive()));
    const std::string text = path.Text();
    return text.substr(text.rfind('/') + 1);
}

// What the channel can do, as far as it tells.
void AddChannelInformation(const Xml::Node& reference, const Com::Ptr<Fdt::IFdtChannel>& channel)
{
    const auto configuration = channel.As<Fdt::IChannelConfiguration>();
    if (!configuration)
        return;
    Com::Bstr protocolsXml;
    if (Com::Failed(configuration->GetSupportedProtocolsXML(protocolsXml.Receive())) || protocolsXml.Text().empty())
        return;
    std::int32_t modes = 0;
    Com::Check(configuration->GetChannelModes(&modes));

    const Xml::Node information = reference.AppendElement("fdt:ChannelInformation");
    const Xml::Document protocols = GetXMLLoader().LoadFromString(protocolsXml.Text(), XmlCheck::Schema);
    if (const auto categories = protocols.SelectAll("//fdt:BusCategory"); !categories.empty())
    {
        const Xml::Node list = information.AppendElement("fdt:BusCategories");
        for (const Xml::Node& category : categories)
            list.AppendElement("fdt:BusCategory")
                .SetAttribute("busCategory", category.Attribute("busCategory").value_or(""));
    }
    const Xml::Node list = information.AppendElement("fdt:ChannelModes");
    for (std::size_t bit = 0; bit < channelModes.size(); ++bit)
        if (modes & 1 << bit)
            list.AppendElement("fdt:ChannelMode").SetAttribute("channelMode", channelModes[bit]);
}
}

CDTMParameterDocument::CDTMParameterDocument()
{
    const Xml::Node root = CreateFdtDocument("x-schema:DTMParameterSchema.xml");
    root.SetAttribute("fdt:storageState", "persistent").SetAttribute("fdt:dataSetState", "default");
    root.AppendElement("fdt:DtmDeviceType");
    root.AppendElement("DtmDevice").SetAttribute("fdt:tag", "");
    m_document = root.Owner();
}

CDTMParameterDocument::CDTMParameterDocument(std::string_view xml)
    : m_document(GetXMLLoader().LoadFromString(xml, XmlCheck::WellFormed))
{
}

CDTMParameterDocument CDTMParameterDocument::LoadTemplateFromFile(const std::filesystem::path& file)
{
    CDTMParameterDocument document(GetXMLLoader().LoadFromFile(file, XmlCheck::WellFormed));
    CTranslator::TranslateAttributeValues(document.m_document);
    return document;
}

void CDTMParameterDocument::Fill(const IDTMStatus& status, StorageState storageState, const CDeviceType& deviceType,
                                 Fdt::IFdtChannelCollection* channels)
{
    SetTag(status.GetTag());
    CXMLUtilities::SetNodeValue(m_document, "//FDT/@fdt:storageState",
                                storageState == StorageState::Transient ? "transient" : "persistent");
    SetDataSetState(status.GetDataSetState());

    const Xml::Node root = m_document.Root();
    Remove(root.Select("fdt:DtmDeviceType"));
    root.InsertBefore(deviceType.GetNode(), root.FirstChild());

    Remove(m_document.Select("//DtmDevice/fdt:ChannelReferences"));
    if (channels)
        FillChannels(*channels);
    if (status.IsFdt121())
        SetModifiedInDevice(status.IsModifiedInDevice());
}

void CDTMParameterDocument::FillChannels(Fdt::IFdtChannelCollection& channels)
{
    std::int32_t count = 0;
    Com::Check(channels.GetCount(&count));
    // A channel that the topology within the device names already is not named twice.
    std::vector<Xml::Node> named;
    if (m_document.Select("//InternalTopology"))
        named = m_document.SelectAll("//fdt:ChannelReference/@idref");

    const Xml::Node device = m_document.Select("//DtmDevice");
    Xml::Node references;
    for (std::int32_t number = 1; number <= count; ++number)
    {
        Com::Ptr<Fdt::IFdtChannel> channel;
        Com::Check(channels.GetItem(Com::Variant(number).Get(), channel.Receive()));
        if (!channel)
            continue;
        const std::string id = GetChannelId(*channel);
        if (std::ranges::any_of(named, [&](const Xml::Node& reference) { return reference.Value() == id; }))
            continue;
        if (!references)
            references = device.InsertElement("fdt:ChannelReferences", device.FirstChild());
        AddChannelInformation(references.AppendElement("fdt:ChannelReference").SetAttribute("idref", id), channel);
    }
}

bool CDTMParameterDocument::HasTag() const
{
    return bool(m_document.Select(tagPath));
}

std::string CDTMParameterDocument::GetTag() const
{
    return CXMLUtilities::GetNodeValue(m_document, tagPath);
}

void CDTMParameterDocument::SetTag(std::string_view tag)
{
    CXMLUtilities::SetNodeValue(m_document, tagPath, tag);
}

Fdt::DataSetState CDTMParameterDocument::GetDataSetState() const
{
    return Fdt::StringToDataSetState(CXMLUtilities::GetNodeValue(m_document, "//FDT/@fdt:dataSetState"));
}

void CDTMParameterDocument::SetDataSetState(Fdt::DataSetState state)
{
    CXMLUtilities::SetNodeValue(m_document, "//FDT/@fdt:dataSetState", Fdt::DataSetStateToString(state));
}

bool CDTMParameterDocument::GetModifiedInDevice() const
{
    return CConversions::to_bool(CXMLUtilities::GetNodeValue(m_document, "//FDT/@fdt:modifiedInDevice"));
}

void CDTMParameterDocument::SetModifiedInDevice(bool isModified)
{
    CXMLUtilities::SetAttributeValue(m_document, "//FDT", "fdt:modifiedInDevice", Xml::FromBool(isModified));
}

void CDTMParameterDocument::SetBusInformation(const CBusInformation& busInformation)
{
    Remove(m_document.Select("//BusInformation"));
    const Xml::Node device = m_document.Select("//DtmDevice");
    device.InsertBefore(busInformation.GetNode(), CXMLUtilities::FindPlaceAfter(device, {"fdt:ChannelReferences"}));
}

bool CDTMParameterDocument::HasExportedVariables() const
{
    return bool(m_document.Select("/FDT/DtmDevice/ExportedVariables"));
}
