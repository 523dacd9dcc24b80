#pragma once

#include "Framework/Channel/ChannelHandlers.h"
#include "Platform/Fdt/Channel.h"

#include <memory>
#include <source_location>

// What a channel is for; the values can be combined.
enum ChannelMode : std::int32_t
{
    ChannelForCommunication = 1,
    ChannelForModuleSlot = 2,
    ChannelForProcessValue = 4
};

// A channel of the DTM, on the DTM's own thread. Which interfaces it has depends on its modes. Failures go to the log;
// the frame gets an empty or negative result.
class CChannel final : public Com::Object<Fdt::IChannelConfiguration, Fdt::IFdtChannel, Fdt::IFdtCommunication,
                                          Fdt::IFdtChannelSubTopology, Fdt::IFdtChannelSubTopology2,
                                          Fdt::IFdtChannelScan, Fdt::IFdtFunctionBlockData>
{
public:
    using BSTR = Com::BSTR;
    using HRESULT = Com::HRESULT;
    using VARIANT_BOOL = Com::VARIANT_BOOL;

    // Either handler may be missing.
    CChannel(std::int32_t modes, std::weak_ptr<IChannelOwner> owner, IChannelCommunicationHandler* communicationHandler,
             IChannelTopologyHandler* topologyHandler);

    HRESULT QueryInterface(const Com::Guid& iid, void** result) override;

    // IChannelConfiguration
    HRESULT SetParameterXML(BSTR parameters) override;
    HRESULT GetParameterXML(BSTR* parameters) override;
    HRESULT IsChannelProtected(VARIANT_BOOL* isProtected) override;
    HRESULT GetChannelModes(std::int32_t* modes) override;
    HRESULT GetChannelId(BSTR* id) override;
    HRESULT SetChannelId(BSTR id) override;
    HRESULT GetChannelTag(BSTR* tag) override;
    HRESULT SetChannelTag(BSTR tag) override;
    HRESULT GetSupportedProtocolsXML(BSTR* protocols) override;
    HRESULT AddSupportedProtocol(BSTR protocolId, BSTR protocolName) override;

    // IFdtChannel
    HRESULT GetChannelPath(BSTR* path) override;
    HRESULT GetChannelParameters(BSTR, BSTR protocolId, BSTR* parameters) override;
    HRESULT SetChannelParameters(BSTR, BSTR protocolId, BSTR parameters, VARIANT_BOOL* ok) override;

    // IFdtCommunication
    HRESULT Abort(BSTR abort) override;
    HRESULT ConnectRequest(Fdt::IFdtCommunicationEvents* events, BSTR invokeId, BSTR protocolId, BSTR request,
                           VARIANT_BOOL* ok) override;
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override;
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override;
    HRESULT GetSupportedProtocols(BSTR* protocols) override;
    HRESULT SequenceBegin(BSTR sequence, VARIANT_BOOL* ok) override;
    HRESULT SequenceStart(BSTR sequence, VARIANT_BOOL* ok) override;
    HRESULT SequenceEnd(BSTR sequence, VARIANT_BOOL* ok) override;

    // IFdtChannelSubTopology, IFdtChannelSubTopology2
    HRESULT ScanRequest(BSTR invokeId, VARIANT_BOOL* ok) override;
    HRESULT ValidateAddChild(BSTR childTag, VARIANT_BOOL* allowed) override;
    HRESULT ValidateRemoveChild(BSTR childTag, VARIANT_BOOL* allowed) override;
    HRESULT OnAddChild(BSTR childTag) override;
    HRESULT OnRemoveChild(BSTR childTag) override;
    HRESULT SetChildrenAdresses(BSTR deviceList, BSTR* newDeviceList) override;

    // IFdtChannelScan
    HRESULT ScanRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override;
    HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* ok) override;

    // IFdtFunctionBlockData
    HRESULT HasFunctionBlockData(BSTR, VARIANT_BOOL* available) override;
    HRESULT GetFailSafeData(BSTR, BSTR* data) override;

private:
    using Location = std::source_location;

    // The borders of the methods. `body` does the work after the state check, and gives the result.
    template <class Body>
    HRESULT Run(Body body, const Location& location = Location::current());
    template <class Body>
    HRESULT RunForText(BSTR* result, std::optional<FdtCondition> condition, Body body,
                       const Location& location = Location::current());
    template <class Body>
    HRESULT RunForBool(VARIANT_BOOL* result, std::optional<FdtCondition> condition, Body body,
                       const Location& location = Location::current());

    // Throws when the DTM has ended; the frame may keep the channel longer. The handlers have ended with it.
    IChannelOwner& GetOwner() const;
    IChannelCommunicationHandler& GetCommunicationHandler() const;
    bool IsProcessValue() const { return (m_modes & ChannelForProcessValue) != 0; }
    bool IsProtocolSupported(const std::string& protocolId) const;
    void CheckProtocol(const std::string& protocolId) const;
    void CheckFits(CDTMProxy& child) const;
    void ChildChanged(BSTR childTag, bool isAdded);

    // Properties of the channel that are stored with the data set.
    std::string PropertyKey(std::string_view name) const;
    std::string GetProperty(std::string_view name) const;
    void SetProperty(std::string_view name, std::string_view value);
    void StoreProperties(const Xml::Document& parameters);
    void ApplyProperties(const Xml::Document& parameters) const;

    const std::int32_t m_modes;
    const std::weak_ptr<IChannelOwner> m_owner;
    IChannelCommunicationHandler* const m_communicationHandler;
    IChannelTopologyHandler* const m_topologyHandler;
    std::string m_id;
    Xml::Document m_parameters;
    Xml::Document m_protocols;
};
