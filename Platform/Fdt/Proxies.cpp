#include "Platform/Com/Proxy.h"
#include "Platform/Fdt/Controls.h"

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

class ContainerProxy final : public Proxy<IFdtContainer>
{
public:
    using Proxy::Proxy;

    HRESULT SaveRequest(BSTR systemTag, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::SaveRequest, systemTag, ok);
    }
    HRESULT LockDataSet(BSTR systemTag, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::LockDataSet, systemTag, ok);
    }
    HRESULT UnlockDataSet(BSTR systemTag, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::UnlockDataSet, systemTag, ok);
    }
    HRESULT GetXMLSchemaPath(BSTR* path) override { return Forward(&Target::GetXMLSchemaPath, path); }
};

class TopologyProxy final : public Proxy<IFdtTopology>
{
public:
    using Proxy::Proxy;

    HRESULT CreateChild(BSTR child, BSTR channelPath, BSTR* systemTag) override
    {
        return Forward(&Target::CreateChild, child, channelPath, systemTag);
    }
    HRESULT DeleteChild(BSTR childTag, BSTR channelPath, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::DeleteChild, childTag, channelPath, ok);
    }
    HRESULT GetChildNodes(BSTR systemTag, BSTR channelPath, BSTR* nodes) override
    {
        return Forward(&Target::GetChildNodes, systemTag, channelPath, nodes);
    }
    HRESULT GetDtmForSystemTag(BSTR systemTag, IUnknown** dtm) override
    {
        return Forward(&Target::GetDtmForSystemTag, systemTag, dtm);
    }
    HRESULT ReleaseDtmForSystemTag(BSTR systemTag, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::ReleaseDtmForSystemTag, systemTag, ok);
    }
};

class ActiveXProxy final : public Proxy<IFdtActiveX>
{
public:
    using Proxy::Proxy;

    HRESULT OpenActiveXControlRequest(BSTR systemTag, BSTR functionCall, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::OpenActiveXControlRequest, systemTag, functionCall, ok);
    }
    HRESULT CloseActiveXControlRequest(BSTR controlKey, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::CloseActiveXControlRequest, controlKey, ok);
    }
};

class DialogProxy final : public Proxy<IFdtDialog>
{
public:
    using Proxy::Proxy;

    HRESULT UserDialog(BSTR systemTag, BSTR userMessage, BSTR* answer) override
    {
        return Forward(&Target::UserDialog, systemTag, userMessage, answer);
    }
};

class DtmEventsProxy final : public Proxy<IDtmEvents>
{
public:
    using Proxy::Proxy;

    HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) override
    {
        return Forward(&Target::OnParameterChanged, systemTag, parameters);
    }
    HRESULT OnFunctionChanged(BSTR systemTag) override { return Forward(&Target::OnFunctionChanged, systemTag); }
    HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) override
    {
        return Forward(&Target::OnInvokedFunctionFinished, invokeId, success);
    }
    HRESULT OnApplicationClosed(BSTR controlKey) override { return Forward(&Target::OnApplicationClosed, controlKey); }
    HRESULT OnPreparedToRelease(BSTR systemTag) override { return Forward(&Target::OnPreparedToRelease, systemTag); }
    HRESULT OnPreparedToReleaseCommunication(BSTR systemTag) override
    {
        return Forward(&Target::OnPreparedToReleaseCommunication, systemTag);
    }
    HRESULT OnScanResponse(BSTR invokeId, BSTR response) override
    {
        return Forward(&Target::OnScanResponse, invokeId, response);
    }
    HRESULT OnErrorMessage(BSTR systemTag, BSTR message) override
    {
        return Forward(&Target::OnErrorMessage, systemTag, message);
    }
    HRESULT OnOnlineStateChanged(BSTR systemTag, VARIANT_BOOL online) override
    {
        return Forward(&Target::OnOnlineStateChanged, systemTag, online);
    }
    HRESULT OnProgress(BSTR systemTag, BSTR title, std::int16_t percent, VARIANT_BOOL show) override
    {
        return Forward(&Target::OnProgress, systemTag, title, percent, show);
    }
    HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) override
    {
        return Forward(&Target::OnUploadFinished, invokeId, success);
    }
    HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) override
    {
        return Forward(&Target::OnDownloadFinished, invokeId, success);
    }
    HRESULT OnPrint(BSTR systemTag, BSTR functionCall) override
    {
        return Forward(&Target::OnPrint, systemTag, functionCall);
    }
};

class DtmEvents2Proxy final : public Proxy<IDtmEvents2>
{
public:
    using Proxy::Proxy;

    HRESULT OnStateChanged(BSTR systemTag, BSTR stateTransition) override
    {
        return Forward(&Target::OnStateChanged, systemTag, stateTransition);
    }
};

class AuditTrailEventsProxy final : public Proxy<IDtmAuditTrailEvents>
{
public:
    using Proxy::Proxy;

    HRESULT OnStartTransaction(BSTR systemTag, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::OnStartTransaction, systemTag, ok);
    }
    HRESULT OnEndTransaction(BSTR systemTag, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::OnEndTransaction, systemTag, ok);
    }
    HRESULT OnAuditTrailEvent(BSTR systemTag, BSTR event) override
    {
        return Forward(&Target::OnAuditTrailEvent, systemTag, event);
    }
};

class ScanResponseProxy final : public Proxy<IScanResponse>
{
public:
    using Proxy::Proxy;

    HRESULT OnScanResponse(BSTR invokeId, BSTR response) override
    {
        return Forward(&Target::OnScanResponse, invokeId, response);
    }
};

class ExplorerViewProxy final : public Proxy<IExplorerView>
{
public:
    using Proxy::Proxy;

    HRESULT Notify1(BSTR first, BSTR second) override { return Forward(&Target::Notify1, first, second); }
    HRESULT Notify3(BSTR first, BSTR second) override { return Forward(&Target::Notify3, first, second); }
    HRESULT Notify4(BSTR first, BSTR second) override { return Forward(&Target::Notify4, first, second); }
};

class DtmParameterProxy final : public Proxy<IDtmParameter>
{
public:
    using Proxy::Proxy;

    HRESULT GetParameters(BSTR parameterPath, BSTR* parameters) override
    {
        return Forward(&Target::GetParameters, parameterPath, parameters);
    }
    HRESULT SetParameters(BSTR parameterPath, BSTR parameters, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::SetParameters, parameterPath, parameters, ok);
    }
};

class ActiveXControlProxy final : public Proxy<IDtmActiveXControl>
{
public:
    using Proxy::Proxy;

    HRESULT Init(BSTR systemTag, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* ok) override
    {
        return Forward(&Target::Init, systemTag, functionCall, dtm, ok);
    }
    HRESULT PrepareToRelease(VARIANT_BOOL* ok) override { return Forward(&Target::PrepareToRelease, ok); }
};

class UpdateUiProxy final : public Proxy<IUpdateUI>
{
public:
    using Proxy::Proxy;

    HRESULT UpdateUI(std::int32_t notificationId, Com::VARIANT text) override
    {
        return Forward(&Target::UpdateUI, notificationId, text);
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

constexpr std::array proxyClasses = {Of<CommunicationProxy>,
                                     Of<CommunicationEventsProxy>,
                                     Of<CommunicationEvents2Proxy>,
                                     Of<ContainerProxy>,
                                     Of<TopologyProxy>,
                                     Of<ActiveXProxy>,
                                     Of<DialogProxy>,
                                     Of<DtmEventsProxy>,
                                     Of<DtmEvents2Proxy>,
                                     Of<AuditTrailEventsProxy>,
                                     Of<ScanResponseProxy>,
                                     Of<ExplorerViewProxy>,
                                     Of<DtmParameterProxy>,
                                     Of<ActiveXControlProxy>,
                                     Of<UpdateUiProxy>};
}
}

Com::ProxyMaker Com::FindProxyMaker(const Guid& iid)
{
    const auto found = std::ranges::find(Fdt::proxyClasses, iid, &Fdt::ProxyClass::iid);
    return found == Fdt::proxyClasses.end() ? nullptr : found->make;
}
