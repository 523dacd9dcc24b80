#pragma once

#include "Framework/Core/DTMCoreImpl.h"
#include "Framework/Core/EditSessions.h"
#include "Framework/Core/Transfers.h"

// One DTM in the frame's project, complete but for its device, whose own DTM derives from it. Controls ask it for views
// and values; a failure is logged, and the answer is then an empty one.
class CDTMCore : public Com::Extension<CDTMCoreImpl, Fdt::IDtmOnlineParameter, Fdt::IDtmDocumentation,
                                       Fdt::IFdtCommunicationEvents, Fdt::IParameterAccess, Fdt::IUserInteraction,
                                       Fdt::IMethodInteraction, Fdt::IObserveUIAccess, Fdt::IDTMCore>
{
public:
    using Extension::Extension;

    // The object that a frame creates. Throws a ComError (E_FAIL) when it can't be used.
    template <class DeviceDTM>
    static Com::Ptr<Com::IUnknown> Create()
    {
        const auto dtm = Com::Make<DeviceDTM>();
        if (!dtm->Initialize())
            throw Com::ComError(Com::E_FAIL);
        return dtm.template As<Com::IUnknown>();
    }

    // IDtmOnlineParameter
    HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* ok) override;
    HRESULT DownloadRequest(BSTR invokeId, BSTR parameterPath, VARIANT_BOOL* ok) override;
    HRESULT UploadRequest(BSTR invokeId, BSTR parameterPath, VARIANT_BOOL* ok) override;

    // IDtmDocumentation
    HRESULT GetDocumentation(BSTR functionCall, BSTR* documentation) override;

    // IFdtCommunicationEvents: the parent channel answers the communication provider, and not here.
    HRESULT OnAbort(BSTR) override { return Com::S_OK; }
    HRESULT OnConnectResponse(BSTR, BSTR) override { return Com::S_OK; }
    HRESULT OnDisconnectResponse(BSTR, BSTR) override { return Com::S_OK; }
    HRESULT OnTransactionResponse(BSTR, BSTR) override { return Com::S_OK; }

    // IParameterAccess
    HRESULT GetLayoutDescription(BSTR uiId, std::int32_t uiKind, BSTR* layout) override;
    HRESULT GetViewData(BSTR uiId, std::int32_t uiKind, std::int32_t viewId, BSTR* viewData) override;
    HRESULT GetViewDataEx(std::int32_t uiKind, BSTR request, BSTR* viewData) override;
    HRESULT GetParameterDescription(std::int32_t uiKind, std::int32_t parameterId, std::int32_t* parameterType,
                                    BSTR* controlData) override;
    HRESULT SetEngineeringValue(std::int32_t uiKind, std::int32_t parameterId, BSTR value, BSTR* errorText) override;
    HRESULT RequestParameterRead(std::int32_t uiKind, BSTR key, std::int32_t parameterId, VARIANT_BOOL atFront,
                                 VARIANT_BOOL* queued) override;
    HRESULT RequestParameterWrite(std::int32_t uiKind, BSTR key, std::int32_t parameterId, VARIANT_BOOL atFront,
                                  VARIANT_BOOL* queued) override;
    HRESULT CancelParameterReads(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) override;
    HRESULT CancelParameterWrites(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) override;
    HRESULT ManageEditSession(std::int32_t uiKind, std::int32_t action, BSTR data, VARIANT_BOOL* accepted) override;
    HRESULT GetUserInterfaceKind(BSTR functionCall, std::int32_t* uiKind) override;
    HRESULT GetViewLayout(BSTR uiId, std::int32_t uiKind, std::int32_t viewId, BSTR* layout) override;

    // IUserInteraction
    HRESULT ShowMessage(std::int32_t messageType, BSTR title, BSTR text) override;
    HRESULT AskQuestion(std::int32_t messageType, BSTR title, BSTR text, std::int32_t buttons,
                        std::int32_t defaultButton, std::int32_t* answer) override;

    // IMethodInteraction
    HRESULT StartMethod(BSTR uiId, BSTR methodName, VARIANT_BOOL* accepted) override;
    HRESULT AbortMethod(BSTR reason, VARIANT_BOOL* done) override;
    HRESULT SetMethodResponse(BSTR response, VARIANT_BOOL* done) override;

    // IDTMBaseServices
    HRESULT UnregisterActiveXControl(BSTR systemTag, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* done) override;

    // IObserveUIAccess
    HRESULT GetObserveUIParams(BSTR* parameters) override;

private:
    CDocumentation::Heading MakeHeading(bool isOfDevice);
    std::string Print(const std::string& functionCall);
    // A description for a control, or `otherwise` when it can't be made.
    HRESULT Describe(BSTR* answer, std::string_view otherwise, const std::function<std::string()>& body,
                     const Location& location = Location::current());

    CTransfers m_transfers{*this};
    CEditSessions m_sessions{*this};
};
