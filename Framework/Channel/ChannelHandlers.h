#pragma once

#include "Framework/Context/IContainerServices.h"
#include "Framework/Context/IDTMStatus.h"
#include "Framework/Documents/DTMProxy.h"
#include "Framework/Documents/DtmDeviceList.h"
#include "Infrastructure/Storage/Repository.h"
#include "Platform/Fdt/Communication.h"

#include <optional>

// The DTM to which a channel belongs, and on whose end the channel refuses all. The handlers last as long.
class IChannelOwner
{
public:
    virtual ~IChannelOwner() = default;

    virtual const IDTMStatus& GetStatus() const = 0;
    virtual IContainerServices& GetContainerServices() = 0;
    // Values that are stored with the data set.
    virtual CRepository& GetRepository() = 0;
    // Locks the data set; false when the frame refuses.
    virtual bool BeginChange() = 0;
    virtual void EndChange() = 0;
    // Tells the frame that the data set has changed.
    virtual void PublishChange() = 0;
    virtual void SignalError(const std::string& message) = 0;
};

// Carries out what child DTMs and the frame ask of the channel's bus. The results say whether a request is accepted;
// its answer comes later. What a handler does not override it refuses.
class IChannelCommunicationHandler
{
public:
    virtual ~IChannelCommunicationHandler() = default;

    virtual bool ConnectRequest(Fdt::IFdtCommunicationEvents* /*events*/, const std::string& /*invokeId*/,
                                const std::string& /*protocolId*/, const std::string& /*request*/)
    {
        return false;
    }
    virtual bool DisconnectRequest(const std::string& /*invokeId*/, const std::string& /*request*/) { return false; }
    virtual bool TransactionRequest(const std::string& /*invokeId*/, const std::string& /*request*/) { return false; }
    virtual void Abort(const std::string& /*abort*/) {}
    virtual bool SequenceBegin(const std::string& /*sequence*/) { return false; }
    virtual bool SequenceStart(const std::string& /*sequence*/) { return false; }
    virtual bool SequenceEnd(const std::string& /*sequence*/) { return false; }
    virtual bool SubTopologyScanRequest(const std::string& /*invokeId*/) { return false; }
    virtual bool ChannelScanRequest(const std::string& /*invokeId*/, const std::string& /*request*/) { return false; }
    virtual bool CancelAction(const std::string& /*invokeId*/) { return false; }
};

// Knows the channel's protocol-specific parameters and the devices below it.
class IChannelTopologyHandler
{
public:
    virtual ~IChannelTopologyHandler() = default;

    // Empty when the handler has none for the protocol; nothing when it refuses the protocol.
    virtual std::optional<std::string> GetChannelParameters(const std::string& /*channelId*/,
                                                            const std::string& /*protocolId*/)
    {
        return std::string();
    }
    virtual bool SetChannelParameters(const std::string& /*channelId*/, const std::string& /*protocolId*/,
                                      const std::string& /*parameters*/)
    {
        return true;
    }
    virtual void OnChildChanged(const std::string& /*channelId*/, CDTMProxy& /*child*/, bool /*isAdded*/) {}
    // Whether the child may be added, or removed.
    virtual bool ValidateChild(const std::string& /*channelId*/, CDTMProxy& /*child*/, bool /*isAdded*/)
    {
        return true;
    }
    // Changes the addresses in the device list.
    virtual void SetChildrenAddresses(const std::string& /*channelId*/, const CDtmDeviceList& /*devices*/) {}
};
