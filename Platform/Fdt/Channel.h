#pragma once

#include "Platform/Com/Variant.h"
#include "Platform/Fdt/Types.h"

// Channels of a DTM, to which further devices can be assigned. Arguments without a name are not read by our channels.
namespace Fdt
{
constexpr Guid channelDictionaryClass = "{1F876E6A-6836-4A46-A725-71C7CC9E8772}"_guid;

// Every channel.
struct IFdtChannel : IDispatch
{
    static constexpr Guid Iid = "{036D1488-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT GetChannelPath(BSTR* path) = 0;
    virtual HRESULT GetChannelParameters(BSTR parameterPath, BSTR protocolId, BSTR* parameters) = 0;
    virtual HRESULT SetChannelParameters(BSTR parameterPath, BSTR protocolId, BSTR parameters, VARIANT_BOOL* ok) = 0;
};

// The devices below a channel. A child is named by its system tag.
struct IFdtChannelSubTopology : IDispatch
{
    static constexpr Guid Iid = "{036D1484-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT ScanRequest(BSTR invokeId, VARIANT_BOOL* ok) = 0;
    virtual HRESULT ValidateAddChild(BSTR childTag, VARIANT_BOOL* allowed) = 0;
    virtual HRESULT ValidateRemoveChild(BSTR childTag, VARIANT_BOOL* allowed) = 0;
    virtual HRESULT OnAddChild(BSTR childTag) = 0;
    virtual HRESULT OnRemoveChild(BSTR childTag) = 0;
};

struct IFdtChannelSubTopology2 : IDispatch
{
    static constexpr Guid Iid = "{6359FBF1-D373-4202-90E8-E696C37739D4}"_guid;

    virtual HRESULT SetChildrenAdresses(BSTR deviceList, BSTR* newDeviceList) = 0;
};

struct IFdtChannelScan : IDispatch
{
    static constexpr Guid Iid = "{64A4310D-F9EE-411D-B4F9-51D3360DF359}"_guid;

    virtual HRESULT ScanRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) = 0;
    virtual HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* ok) = 0;
};

struct IFdtFunctionBlockData : IDispatch
{
    static constexpr Guid Iid = "{036D1475-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT HasFunctionBlockData(BSTR path, VARIANT_BOOL* available) = 0;
    virtual HRESULT GetFailSafeData(BSTR path, BSTR* data) = 0;
};

// What the DTM itself asks of its channels.
struct IChannelConfiguration : IDispatch
{
    static constexpr Guid Iid = "{1FDCA682-BC31-4637-8A27-A7A143D008E4}"_guid;

    virtual HRESULT SetParameterXML(BSTR parameters) = 0;
    virtual HRESULT GetParameterXML(BSTR* parameters) = 0;
    virtual HRESULT IsChannelProtected(VARIANT_BOOL* isProtected) = 0;
    virtual HRESULT GetChannelModes(std::int32_t* modes) = 0;
    virtual HRESULT GetChannelId(BSTR* id) = 0;
    virtual HRESULT SetChannelId(BSTR id) = 0;
    virtual HRESULT GetChannelTag(BSTR* tag) = 0;
    virtual HRESULT SetChannelTag(BSTR tag) = 0;
    virtual HRESULT GetSupportedProtocolsXML(BSTR* protocols) = 0;
    virtual HRESULT AddSupportedProtocol(BSTR protocolId, BSTR protocolName) = 0;
};

// The channels as the frame receives them.
struct IFdtChannelCollection : IDispatch
{
    static constexpr Guid Iid = "{E4F31A10-45BF-11D4-BBB3-0060080993FF}"_guid;

    // By its id, or by its number from 1 on.
    virtual HRESULT GetItem(Com::VARIANT index, IFdtChannel** channel) = 0;
    virtual HRESULT GetCount(std::int32_t* count) = 0;
};

// The same object as the DTM fills it.
struct IChannelDictionary : IDispatch
{
    static constexpr Guid Iid = "{230EF792-64B5-4769-8777-704D4C9E8265}"_guid;

    virtual HRESULT Add(BSTR id, IUnknown* channel) = 0;
    virtual HRESULT Reset() = 0;
};
}
