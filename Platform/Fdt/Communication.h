#pragma once

#include "Platform/Fdt/Types.h"

// Communication between a device's DTM and the channel that it hangs on. Documents are FDT XML; `ok` answers
// VARIANT_TRUE or VARIANT_FALSE.
namespace Fdt
{
// HART, as protocol ids are spoken: without braces, in any case.
constexpr std::string_view hartProtocolId = "036D1498-387B-11D4-86E1-00E0987270B9";

// Receives what the channel answers. An answer may arrive before the request has returned.
struct IFdtCommunicationEvents : IDispatch
{
    static constexpr Guid Iid = "{036D1485-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT OnAbort(BSTR communicationReference) = 0;
    virtual HRESULT OnConnectResponse(BSTR invokeId, BSTR response) = 0;
    virtual HRESULT OnDisconnectResponse(BSTR invokeId, BSTR response) = 0;
    virtual HRESULT OnTransactionResponse(BSTR invokeId, BSTR response) = 0;
};

// Of FDT 1.2.1; asked for on the same object.
struct IFdtCommunicationEvents2 : IDispatch
{
    static constexpr Guid Iid = "{7A0AEF6A-A9E7-4673-8F45-01B8AC28F55D}"_guid;

    virtual HRESULT OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) = 0;
};

// The channel. A request returns at once; its answer comes later, with the same invoke id, through the events.
struct IFdtCommunication : IDispatch
{
    static constexpr Guid Iid = "{039ECFC4-9CA8-44E6-944D-B37F288A34D8}"_guid;

    virtual HRESULT Abort(BSTR abort) = 0;
    virtual HRESULT ConnectRequest(IFdtCommunicationEvents* events, BSTR invokeId, BSTR protocolId, BSTR request,
                                   VARIANT_BOOL* ok) = 0;
    virtual HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) = 0;
    virtual HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) = 0;
    virtual HRESULT GetSupportedProtocols(BSTR* protocols) = 0;
    virtual HRESULT SequenceBegin(BSTR sequence, VARIANT_BOOL* ok) = 0;
    virtual HRESULT SequenceStart(BSTR sequence, VARIANT_BOOL* ok) = 0;
    virtual HRESULT SequenceEnd(BSTR sequence, VARIANT_BOOL* ok) = 0;
};
}
