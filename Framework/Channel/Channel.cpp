/*
 * Answers the frame's calls to a channel, partly from XML kept here and partly through the
 * communication and topology handlers. Run, RunForText and RunForBool keep exceptions from
 * crossing the COM border and, where asked, check first whether the DTM's state allows the call.
 * Tag, protection and frame tag live in the owner's repository under keys that contain the channel
 * ID, so the ID has to be set first; StoreProperties and ApplyProperties carry them from XML to
 * the repository and back. The owner is held weakly, and calls that need it fail once it has
 * ended.
 */
#include "Framework/Channel/Channel.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/Apartment.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>

using Com::Bstr;
using Com::ToText;

namespace
{
// The star stands for whichever element is directly below the root, so the paths also fit
// parameters that have another element than FDTBasicChannel.
constexpr std::string_view idPath = "/FDT/*/@fdt:id";
constexpr std::string_view tagPath = "/FDT/*/@fdt:tag";
constexpr std::string_view protectionPath = "/FDT/*/@protectedByChannelAssignment";
constexpr std::string_view frameTagPath = "//@frameApplicationTag";

// These names are part of the repository keys; after a change, values stored under the old name
// are no longer found.
constexpr std::string_view tagProperty = "tag";
constexpr std::string_view protectionProperty = "protectedByChannelAssignment";
constexpr std::string_view frameTagProperty = "frameApplicationTag";

// Tag and ID exist from the start, so that there are attributes for the real values to be written
// to.
Xml::Document MakeParameters()
{
    const Xml::Node root = CreateFdtDocument("x-schema:FDTBasicChannelParameterSchema.xml");
    root.AppendElement("FDTChannelType").AppendElement("fdt:VersionInformation").SetAttribute("name", "");
    root.AppendElement("FDTBasicChannel").SetAttribute("fdt:tag", "CHANNEL_TAG").SetAttribute("fdt:id", "CHANNEL_ID");
    return root.Owner();
}

// The list starts empty, and GetSupportedProtocolsXML reports NotInitialized until
// AddSupportedProtocol has been called.
Xml::Document MakeProtocols()
{
    return CreateFdtDocument("x-schema:DTMProtocolsSchema.xml").AppendElement("fdt:BusCategories").Owner();
}

// Both ways of setting parameters come through here, SetParameterXML with the weaker check and
// SetChannelParameters with the schema. A tag such as "A/B" is refused in both.
Xml::Document ReadParameters(const std::string& text, XmlCheck check)
{
    Xml::Document parameters = GetXMLLoader().LoadFromString(text, check);
    const std::string tag = CXMLUtilities::GetNodeValue(parameters, tagPath);
    if (tag.find('/') != std::string::npos) // separates the parts of a channel's path
        throw CBaseException(ErrorCode::InvalidCharacterInTag, tag);
    return parameters;
}

// For errors found outside Run, which have to reach the caller as a failed HRESULT.
Com::HRESULT Fail(ErrorCode code)
{
    return CBaseException(code).ReportComError();
}
}

// Either handler may be null: communication calls then raise NotInitialized, and topology calls
// refuse, do nothing or raise it too.
CChannel::CChannel(std::int32_t modes, std::weak_ptr<IChannelOwner> owner,
                   IChannelCommunicationHandler* communicationHandler, IChannelTopologyHandler* topologyHandler)
    : m_modes(modes), m_owner(std::move(owner)), m_communicationHandler(communicationHandler),
      m_topologyHandler(topologyHandler), m_parameters(MakeParameters()), m_protocols(MakeProtocols())
{
}

Com::HRESULT CChannel::QueryInterface(const Com::Guid& iid, void** result)
{
    const bool isBus =
        iid == IFdtChannelSubTopology::Iid || iid == IFdtChannelSubTopology2::Iid || iid == IFdtChannelScan::Iid;
    const bool isBusOrSlot = iid == IFdtCommunication::Iid || iid == IFdtFunctionBlockData::Iid;
    // The mask names the modes of which one is enough. A channel with only ChannelForModuleSlot
    // gives IFdtCommunication but not IFdtChannelScan; 0 means that the mode does not matter.
    const std::int32_t needed = isBus         ? ChannelForCommunication
                                : isBusOrSlot ? ChannelForCommunication | ChannelForModuleSlot
                                              : 0;
    if (needed == 0 || (m_modes & needed) != 0)
        return Object::QueryInterface(iid, result);
    // Object::QueryInterface is not reached on this way, so the COM rules for the result are kept
    // here: no null pointer, and null in it on failure.
    if (!result)
        return Com::E_POINTER;
    *result = nullptr;
    return Com::E_NOINTERFACE;
}

// Returns S_OK even after an exception, which is only logged. Who must report a failure needs a
// sign of its own, as isDone in SetParameterXML.
template <class Body>
Com::HRESULT CChannel::Run(Body body, const Location& location)
{
    try
    {
        // The frame may let go of the DTM within a call of its own.
        Com::RunAsCall(body);
    }
    catch (...)
    {
        // The owner may have ended, which can be the very reason for the exception; the log entry
        // then carries the channel ID.
        const auto owner = m_owner.lock();
        LogCurrentException(owner ? owner->GetStatus().GetTag() : m_id, location);
    }
    return Com::S_OK;
}

// If the condition or the body fails, the text stays empty, and the caller gets an empty string
// rather than an error.
template <class Body>
Com::HRESULT CChannel::RunForText(BSTR* result, std::optional<FdtCondition> condition, Body body,
                                  const Location& location)
{
    if (!result)
        return Com::E_POINTER;
    std::string text;
    Run(
        [&] {
            // Checked within Run, so that a call at the wrong time is logged like any other
            // failure.
            if (condition)
                GetOwner().GetStatus().VerifyCondition(*condition);
            text = body();
        },
        location);
    return Com::Return(result, text);
}

// The result is set to false before the body runs, so a failure reads as a no.
template <class Body>
Com::HRESULT CChannel::RunForBool(VARIANT_BOOL* result, std::optional<FdtCondition> condition, Body body,
                                  const Location& location)
{
    if (!result)
        return Com::E_POINTER;
    *result = Com::VARIANT_FALSE;
    return Run(
        [&] {
            if (condition)
                GetOwner().GetStatus().VerifyCondition(*condition);
            *result = Com::ToVariantBool(body());
        },
        location);
}

Com::HRESULT CChannel::SetParameterXML(BSTR parameters)
{
    // Without an ID the properties would be stored under keys that belong to no channel.
    if (m_id.empty())
        return Fail(ErrorCode::NotInitialized);
    VARIANT_BOOL isProtected = Com::VARIANT_FALSE;
    IsChannelProtected(&isProtected);
    if (isProtected != Com::VARIANT_FALSE)
        return Fail(ErrorCode::ChannelProtected);
    // Run hides whether the body came to its end. Whatever stopped it is reported as InvalidXml.
    bool isDone = false;
    Run([&] {
        m_parameters = ReadParameters(ToText(parameters), XmlCheck::WellFormed);
        StoreProperties(m_parameters);
        isDone = true;
    });
    return isDone ? Com::S_OK : Fail(ErrorCode::InvalidXml);
}

Com::HRESULT CChannel::GetParameterXML(BSTR* parameters)
{
    // A null pointer is left to RunForText, which answers E_POINTER.
    if (parameters && m_id.empty())
    {
        *parameters = nullptr;
        return Fail(ErrorCode::NotInitialized);
    }
    return RunForText(parameters, {}, [&] {
        // The ID and the repository's values are written over those in m_parameters each time,
        // since SetChannelTag and SetChannelParameters change the repository alone.
        CXMLUtilities::SetNodeValue(m_parameters, idPath, m_id);
        ApplyProperties(m_parameters);
        return m_parameters.ToXmlWithDeclaration();
    });
}

Com::HRESULT CChannel::IsChannelProtected(VARIANT_BOOL* isProtected)
{
    // If IsProcessValue says no, the answer is no without a look into the repository.
    return RunForBool(isProtected, {},
                      [&] { return IsProcessValue() && CConversions::to_bool(GetProperty(protectionProperty)); });
}

Com::HRESULT CChannel::GetChannelModes(std::int32_t* modes)
{
    if (!modes)
        return Com::E_POINTER;
    *modes = m_modes;
    return Com::S_OK;
}

Com::HRESULT CChannel::GetChannelId(BSTR* id)
{
    // Needs neither owner nor repository and so works even after the DTM has ended.
    return Com::Return(id, m_id);
}

Com::HRESULT CChannel::SetChannelId(BSTR id)
{
    return Run([&] {
        const std::string newId = ToText(id);
        if (newId == m_id)
            return;
        // The ID can be set once. After "CH1", "CH1" again is fine, while "CH2" is logged and
        // ignored, because the stored properties hang on the first.
        if (!m_id.empty())
        {
            GetLogger().Log(LogLevel::Warning, GetOwner().GetStatus().GetTag(),
                            FormatSourceLocation(Location::current()), "Channel ID ignored. Already set!");
            return;
        }
        m_id = newId;
        // Must come after the assignment, as the keys are made from m_id.
        StoreProperties(m_parameters);
    });
}

Com::HRESULT CChannel::GetChannelTag(BSTR* tag)
{
    return RunForText(tag, {}, [&] { return GetProperty(tagProperty); });
}

Com::HRESULT CChannel::SetChannelTag(BSTR tag)
{
    return Run([&] { SetProperty(tagProperty, ToText(tag)); });
}

Com::HRESULT CChannel::GetSupportedProtocolsXML(BSTR* protocols)
{
    // A list without an entry counts as not set up yet.
    if (protocols && !m_protocols.Select("//fdt:BusCategory"))
    {
        *protocols = nullptr;
        return Fail(ErrorCode::NotInitialized);
    }
    return RunForText(protocols, {}, [&] {
        // The result of the schema check is dropped: the text is returned even if it does not fit.
        std::string text = m_protocols.ToXmlWithDeclaration();
        (void)GetXMLLoader().IsValid("CChannel::GetSupportedProtocolsXML", text, XmlCheck::Schema);
        return text;
    });
}

Com::HRESULT CChannel::AddSupportedProtocol(BSTR protocolId, BSTR protocolName)
{
    return Run([&] {
        // Entries are not compared with earlier ones, so adding a protocol twice lists it twice.
        const Xml::Node category = m_protocols.Select("//fdt:BusCategories").AppendElement("fdt:BusCategory");
        category.SetAttribute("busCategory", ToText(protocolId));
        category.SetAttribute("busCategoryName", ToText(protocolName));
        category.AppendElement("fdt:CommunicationTypeEntry")
            .SetAttribute("communicationType", Fdt::SupportLevelToString(Fdt::SupportLevel::Supported));
    });
}

Com::HRESULT CChannel::GetChannelPath(BSTR* path)
{
    return RunForText(path, FdtCondition::Channel, [&] {
        const std::string systemTag = GetOwner().GetStatus().GetSystemTag();
        // Exactly one slash separates the two: "Net/Dev" and "Net/Dev/" both give "Net/Dev/CH1"
        // for the ID "CH1".
        return systemTag + (systemTag.ends_with('/') ? "" : "/") + m_id;
    });
}

Com::HRESULT CChannel::GetChannelParameters(BSTR, BSTR protocolId, BSTR* parameters)
{
    return RunForText(parameters, FdtCondition::Channel, [&]() -> std::string {
        const std::string protocol = ToText(protocolId);
        if (m_topologyHandler)
        {
            // The handler has three answers. No value gives the frame an empty text, an empty
            // string leaves the answer to the code below, and any other text is returned as it is.
            const auto own = m_topologyHandler->GetChannelParameters(m_id, protocol);
            if (!own || !own->empty())
                return own.value_or(std::string());
        }
        if (IsProtocolSupported(protocol))
        {
            Bstr text;
            // Its HRESULT is not needed: on failure the text is empty, and so is the answer.
            GetParameterXML(text.Receive());
            return text.Text();
        }
        // Starts from a new document instead of m_parameters, so a protocol the channel does not
        // have gets the basic values alone.
        const Xml::Document basic = MakeParameters();
        ApplyProperties(basic);
        CXMLUtilities::SetNodeValue(basic, idPath, m_id);
        GetLogger().Log(LogLevel::Warning, GetOwner().GetStatus().GetTag(), FormatSourceLocation(Location::current()),
                        "Protocol is not supported. Did you forget to call AddSupportedProtocol()?");
        return basic.ToXmlWithDeclaration();
    });
}

Com::HRESULT CChannel::SetChannelParameters(BSTR, BSTR protocolId, BSTR parameters, VARIANT_BOOL* ok)
{
    const HRESULT result = RunForBool(ok, FdtCondition::Channel, [&] {
        // EndChange is arranged only after BeginChange has agreed, so the two stay paired, also
        // when something below throws.
        if (!GetOwner().BeginChange())
            throw CBaseException(ErrorCode::DataSetCannotBeLocked);
        const System::AtEnd end([&] { GetOwner().EndChange(); });
        const std::string text = ToText(parameters);
        const std::string protocol = ToText(protocolId);
        const Xml::Document document = ReadParameters(text, XmlCheck::Schema);
        // Parameters made for another channel are refused before the handler sees them.
        if (CXMLUtilities::GetNodeValue(document, idPath) != m_id)
            throw CBaseException(ErrorCode::InvalidXml, text);
        CheckProtocol(protocol);
        // The handler comes before StoreProperties, so its no leaves the repository as it was.
        // Without a handler only the properties are taken over.
        if (m_topologyHandler && !m_topologyHandler->SetChannelParameters(m_id, protocol, text))
            throw CBaseException(ErrorCode::ChannelParametersRejected, m_id);
        StoreProperties(document);
        // Published while the change is still open; EndChange follows when the scope is left.
        GetOwner().PublishChange();
        return true;
    });
    // The body is over here, and with it the change, so the user is told after EndChange. A second
    // Run is needed because this call can throw as well.
    if (ok && *ok == Com::VARIANT_FALSE && !m_owner.expired())
        Run([&] { GetOwner().SignalError(CBaseException(ErrorCode::ChannelParametersRejected).GetErrorMessage()); });
    return result;
}

Com::HRESULT CChannel::Abort(BSTR abort)
{
    return Run([&] {
        // There is no result to go through RunForBool with, so the condition is checked by hand.
        GetOwner().GetStatus().VerifyCondition(FdtCondition::CommunicationAbort);
        GetCommunicationHandler().Abort(ToText(abort));
    });
}

Com::HRESULT CChannel::ConnectRequest(Fdt::IFdtCommunicationEvents* events, BSTR invokeId, BSTR protocolId,
                                      BSTR request, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::CommunicationConnectRequest, [&] {
        // Fetched first, so that a channel without a handler reports NotInitialized and not a
        // missing protocol.
        IChannelCommunicationHandler& handler = GetCommunicationHandler();
        CheckProtocol(ToText(protocolId));
        return handler.ConnectRequest(events, ToText(invokeId), ToText(protocolId), ToText(request));
    });
}

Com::HRESULT CChannel::DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::CommunicationDisconnectRequest,
                      [&] { return GetCommunicationHandler().DisconnectRequest(ToText(invokeId), ToText(request)); });
}

Com::HRESULT CChannel::TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::CommunicationTransactionRequest,
                      [&] { return GetCommunicationHandler().TransactionRequest(ToText(invokeId), ToText(request)); });
}

Com::HRESULT CChannel::GetSupportedProtocols(BSTR* protocols)
{
    return RunForText(protocols, FdtCondition::CommunicationGetSupportedProtocols, [&] {
        Bstr text;
        // The same list as for the DTM itself, but bound to a condition. Without any protocol the
        // text is empty.
        GetSupportedProtocolsXML(text.Receive());
        return text.Text();
    });
}

Com::HRESULT CChannel::SequenceBegin(BSTR sequence, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::CommunicationSequenceBegin,
                      [&] { return GetCommunicationHandler().SequenceBegin(ToText(sequence)); });
}

Com::HRESULT CChannel::SequenceStart(BSTR sequence, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::CommunicationSequenceStart,
                      [&] { return GetCommunicationHandler().SequenceStart(ToText(sequence)); });
}

Com::HRESULT CChannel::SequenceEnd(BSTR sequence, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::CommunicationSequenceEnd,
                      [&] { return GetCommunicationHandler().SequenceEnd(ToText(sequence)); });
}

// Without a request the scan goes to SubTopologyScanRequest; the overload with one goes to
// ChannelScanRequest and has another condition.
Com::HRESULT CChannel::ScanRequest(BSTR invokeId, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::SubTopologyScanRequest,
                      [&] { return GetCommunicationHandler().SubTopologyScanRequest(ToText(invokeId)); });
}

Com::HRESULT CChannel::ValidateAddChild(BSTR childTag, VARIANT_BOOL* allowed)
{
    return RunForBool(allowed, FdtCondition::SubTopologyValidateAddChild, [&] {
        CDTMProxy child(GetOwner().GetContainerServices(), ToText(childTag));
        // Raises an error if no protocol fits, which leaves the answer at false.
        CheckFits(child);
        // Without a topology handler no child is allowed.
        return m_topologyHandler && m_topologyHandler->ValidateChild(m_id, child, true);
    });
}

Com::HRESULT CChannel::ValidateRemoveChild(BSTR childTag, VARIANT_BOOL* allowed)
{
    return RunForBool(allowed, FdtCondition::SubTopologyValidateRemoveChild, [&] {
        CDTMProxy child(GetOwner().GetContainerServices(), ToText(childTag));
        // Protocols are not compared here: they matter for coming, not for going.
        return m_topologyHandler && m_topologyHandler->ValidateChild(m_id, child, false);
    });
}

Com::HRESULT CChannel::OnAddChild(BSTR childTag)
{
    return Run([&] {
        GetOwner().GetStatus().VerifyCondition(FdtCondition::SubTopologyOnAddChild);
        ChildChanged(childTag, true);
    });
}

Com::HRESULT CChannel::OnRemoveChild(BSTR childTag)
{
    return Run([&] {
        GetOwner().GetStatus().VerifyCondition(FdtCondition::SubTopologyOnRemoveChild);
        ChildChanged(childTag, false);
    });
}

Com::HRESULT CChannel::SetChildrenAdresses(BSTR deviceList, BSTR* newDeviceList)
{
    return RunForText(newDeviceList, FdtCondition::SubTopology2SetChildrenAddresses, [&] {
        if (!m_topologyHandler)
            throw CBaseException(ErrorCode::NotInitialized);
        const CDtmDeviceList devices(ToText(deviceList));
        m_topologyHandler->SetChildrenAddresses(m_id, devices);
        // Taken from the list after the handler has had it, and checked against the schema before
        // the frame gets it.
        std::string text = devices.GetXML();
        GetXMLLoader().Validate("CChannel::SetChildrenAdresses", text, XmlCheck::Schema);
        return text;
    });
}

Com::HRESULT CChannel::ScanRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::ChannelScanRequest,
                      [&] { return GetCommunicationHandler().ChannelScanRequest(ToText(invokeId), ToText(request)); });
}

Com::HRESULT CChannel::CancelAction(BSTR invokeId, VARIANT_BOOL* ok)
{
    return RunForBool(ok, FdtCondition::ChannelScanCancelAction,
                      [&] { return GetCommunicationHandler().CancelAction(ToText(invokeId)); });
}

Com::HRESULT CChannel::HasFunctionBlockData(BSTR, VARIANT_BOOL* available)
{
    // The answer is no for every block; only the condition can add a log entry.
    return RunForBool(available, FdtCondition::FunctionBlockData, [] { return false; });
}

Com::HRESULT CChannel::GetFailSafeData(BSTR, BSTR* data)
{
    return RunForText(data, FdtCondition::FunctionBlockData, [] {
        // The document has its root and no data in it.
        return CreateFdtDocument("x-schema:FDTFailSafeDataSchema.xml").Owner().ToXmlWithDeclaration();
    });
}

IChannelOwner& CChannel::GetOwner() const
{
    const std::shared_ptr<IChannelOwner> owner = m_owner.lock();
    // Within Run this ends as a log entry and an empty or false result.
    if (!owner)
        throw CBaseException(ErrorCode::NotInitialized, "The DTM of this channel has ended.");
    return *owner;
}

IChannelCommunicationHandler& CChannel::GetCommunicationHandler() const
{
    if (!m_communicationHandler)
        throw CBaseException(ErrorCode::NotInitialized);
    return *m_communicationHandler;
}

bool CChannel::IsProtocolSupported(const std::string& protocolId) const
{
    // Letter case is ignored, so "0a-1f" and "0A-1F" are the same protocol.
    return std::ranges::any_of(m_protocols.SelectAll("//@busCategory"), [&](const Xml::Node& category) {
        return Text::EqualsIgnoringCase(category.Value(), protocolId);
    });
}

void CChannel::CheckProtocol(const std::string& protocolId) const
{
    if (!IsProtocolSupported(protocolId))
        throw CBaseException(ErrorCode::ProtocolNotSupported, protocolId);
}

// A child fits when the channel has one of the protocols that the child requires.
void CChannel::CheckFits(CDTMProxy& child) const
{
    const Xml::Document parameters = GetXMLLoader().LoadFromString(child.GetParameters(), XmlCheck::WellFormed);
    for (const Xml::Node& category : parameters.SelectAll("//fdt:DtmDeviceType/fdt:BusCategories/fdt:BusCategory"))
    {
        const std::string type = CXMLUtilities::GetNodeValue(category, "fdt:CommunicationTypeEntry/@communicationType");
        // An entry without a type counts as required. One that is merely supported does not help
        // the child, even if the channel has that protocol.
        const bool isRequired = type.empty() || type == Fdt::SupportLevelToString(Fdt::SupportLevel::Required);
        if (isRequired && IsProtocolSupported(CXMLUtilities::GetNodeValue(category, "@busCategory")))
            return;
    }
    // Reached also when the child names no protocol at all.
    throw CBaseException(ErrorCode::ProtocolNotSupported);
}

void CChannel::ChildChanged(BSTR childTag, bool isAdded)
{
    CDTMProxy child(GetOwner().GetContainerServices(), ToText(childTag));
    if (m_topologyHandler)
        m_topologyHandler->OnChildChanged(m_id, child, isAdded);
}

std::string CChannel::PropertyKey(std::string_view name) const
{
    // The tag of channel "CH1" is kept under "ChannelProperty::CH1::tag", so channels can share
    // one repository.
    return "ChannelProperty::" + m_id + "::" + std::string(name);
}

std::string CChannel::GetProperty(std::string_view name) const
{
    return GetOwner().GetRepository().GetItem(PropertyKey(name)).ToText();
}

void CChannel::SetProperty(std::string_view name, std::string_view value)
{
    GetOwner().GetRepository().SetItem(PropertyKey(name), Com::Variant(value));
}

void CChannel::StoreProperties(const Xml::Document& parameters)
{
    // The tag is stored for any channel, the other two only if IsProcessValue says yes.
    SetProperty(tagProperty, CXMLUtilities::GetNodeValue(parameters, tagPath));
    if (!IsProcessValue())
        return;
    // Going through bool and back gives the repository one spelling, however the XML wrote it.
    SetProperty(protectionProperty,
                Xml::FromBool(CConversions::to_bool(CXMLUtilities::GetNodeValue(parameters, protectionPath))));
    // An empty frame tag is passed over, so one that was stored earlier stays.
    if (const std::string frameTag = CXMLUtilities::GetNodeValue(parameters, frameTagPath); !frameTag.empty())
        SetProperty(frameTagProperty, frameTag);
}

void CChannel::ApplyProperties(const Xml::Document& parameters) const
{
    // Not guarded like the two below: a failure here reaches the caller.
    CXMLUtilities::SetNodeValue(parameters, tagPath, GetProperty(tagProperty));
    if (!IsProcessValue())
        return;
    // Each value has a try block of its own, so one that is missing does not keep the other from
    // being written.
    const auto apply = [&](std::string_view path, std::string_view property) {
        try
        {
            CXMLUtilities::SetNodeValue(parameters, path, GetProperty(property));
        }
        catch (const std::runtime_error&)
        {
            // The frame has given none.
        }
    };
    apply(protectionPath, protectionProperty);
    apply(frameTagPath, frameTagProperty);
}
