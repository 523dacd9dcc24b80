#include "Platform/Com/Proxy.h"
#include "Platform/Fdt/Communication.h"

#include <algorithm>
#include <array>

namespace Fdt
{
namespace
{
using Com::Proxy;

class CommunicationProxy final : public Proxy<IFdtCommunication>
{
public:
    using Proxy::Proxy;

    HRESULT Abort(BSTR abort) override { return Forward(&Target::Abort, abort); }
    HRESULT ConnectRequest(IFdtCommunicationEvents* events, BSTR invokeId, BSTR protocolId, BSTR request,
                           VARIANT_BOOL* ok) override
    {
        return Forward(&Target::ConnectRequest, events, invokeId, protocolId, request, ok);
    }
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::DisconnectRequest, invokeId, request, ok);
    }
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::TransactionRequest, invokeId, request, ok);
    }
    HRESULT GetSupportedProtocols(BSTR* protocols) override
    {
        return Forward(&Target::GetSupportedProtocols, protocols);
    }
    HRESULT SequenceBegin(BSTR sequence, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::SequenceBegin, sequence, ok);
    }
    HRESULT SequenceStart(BSTR sequence, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::SequenceStart, sequence, ok);
    }
    HRESULT SequenceEnd(BSTR sequence, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::SequenceEnd, sequence, ok);
    }
};

class CommunicationEventsProxy final : public Proxy<IFdtCommunicationEvents>
{
public:
    using Proxy::Proxy;

    HRESULT OnAbort(BSTR communicationReference) override { return Forward(&Target::OnAbort, communicationReference); }
    HRESULT OnConnectResponse(BSTR invokeId, BSTR response) override
    {
        return Forward(&Target::OnConnectResponse, invokeId, response);
    }
    HRESULT OnDisconnectResponse(BSTR invokeId, BSTR response) override
    {
        return Forward(&Target::OnDisconnectResponse, invokeId, response);
    }
    HRESULT OnTransactionResponse(BSTR invokeId, BSTR response) override
    {
        return Forward(&Target::OnTransactionResponse, invokeId, response);
    }
};

class CommunicationEvents2Proxy final : public Proxy<IFdtCommunicationEvents2>
{
public:
    using Proxy::Proxy;

    HRESULT OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) override
    {
        return Forward(&Target::OnConnectResponse2, invokeId, parentInformation, response);
    }
};

struct ProxyClass
{
    Com::Guid iid;
    Com::ProxyMaker make;
};

template <class Class>
constexpr ProxyClass Of = {Class::Target::Iid,
                           [](Com::Ptr<Com::RemoteObject> object, std::shared_ptr<Com::IUnknown> part) {
                               return Com::Ptr<Com::IUnknown>(Com::Make<Class>(std::move(object), std::move(part)));
                           }};

constexpr std::array proxyClasses = {Of<CommunicationProxy>, Of<CommunicationEventsProxy>,
                                     Of<CommunicationEvents2Proxy>};
}
}

Com::ProxyMaker Com::FindProxyMaker(const Guid& iid)
{
    const auto found = std::ranges::find(Fdt::proxyClasses, iid, &Fdt::ProxyClass::iid);
    return found == Fdt::proxyClasses.end() ? nullptr : found->make;
}
