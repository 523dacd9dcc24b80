#pragma once

#include "Platform/Fdt/Types.h"

// What the frame application offers to a DTM. All but the container may be missing; they are asked for on the
// container. The first argument is mostly the system tag, by which the frame knows the DTM.
namespace Fdt
{
struct IFdtContainer : IDispatch
{
    static constexpr Guid Iid = "{036D1487-387B-11D4-86E1-00E0987270B9}"_guid;

    // The frame calls `Save` now or later.
    virtual HRESULT SaveRequest(BSTR systemTag, VARIANT_BOOL* ok) = 0;
    virtual HRESULT LockDataSet(BSTR systemTag, VARIANT_BOOL* ok) = 0;
    virtual HRESULT UnlockDataSet(BSTR systemTag, VARIANT_BOOL* ok) = 0;
    virtual HRESULT GetXMLSchemaPath(BSTR* path) = 0;
};

// The other DTMs of the project.
struct IFdtTopology : IDispatch
{
    static constexpr Guid Iid = "{036D147A-387B-11D4-86E1-00E0987270B9}"_guid;

    // The numbered methods hold the places of some that this DTM doesn't call.
    virtual HRESULT CreateChild(BSTR child, BSTR channelPath, BSTR* systemTag) = 0;
    virtual HRESULT DeleteChild(BSTR childTag, BSTR channelPath, VARIANT_BOOL* ok) = 0;
    virtual HRESULT GetChildNodes(BSTR systemTag, BSTR channelPath, BSTR* nodes) = 0;
    virtual HRESULT Method4() { return Com::E_NOTIMPL; }
    // Gives the DTM object, which is to be given back with `ReleaseDtmForSystemTag`.
    virtual HRESULT GetDtmForSystemTag(BSTR systemTag, IUnknown** dtm) = 0;
    virtual HRESULT Method6() { return Com::E_NOTIMPL; }
    virtual HRESULT Method7() { return Com::E_NOTIMPL; }
    virtual HRESULT ReleaseDtmForSystemTag(BSTR systemTag, VARIANT_BOOL* ok) = 0;
};

// Shows and closes the DTM's controls.
struct IFdtActiveX : IDispatch
{
    static constexpr Guid Iid = "{5959F485-2C51-4A55-80A7-DD3C45D8BAF2}"_guid;

    virtual HRESULT OpenActiveXControlRequest(BSTR systemTag, BSTR functionCall, VARIANT_BOOL* ok) = 0;
    virtual HRESULT CloseActiveXControlRequest(BSTR controlKey, VARIANT_BOOL* ok) = 0;
};

struct IFdtDialog : IDispatch
{
    static constexpr Guid Iid = "{15C19931-6161-11D4-A0A9-005004011A04}"_guid;

    // Returns when the user has answered.
    virtual HRESULT UserDialog(BSTR systemTag, BSTR userMessage, BSTR* answer) = 0;
};

// Events of a DTM, from any of its threads.
struct IDtmEvents : IDispatch
{
    static constexpr Guid Iid = "{F15BA42E-BBF1-42ED-8009-7F664A002CFB}"_guid;

    virtual HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) = 0;
    virtual HRESULT OnFunctionChanged(BSTR systemTag) = 0;
    virtual HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) = 0;
    virtual HRESULT OnApplicationClosed(BSTR controlKey) = 0;
    virtual HRESULT OnPreparedToRelease(BSTR systemTag) = 0;
    virtual HRESULT OnPreparedToReleaseCommunication(BSTR systemTag) = 0;
    virtual HRESULT OnScanResponse(BSTR invokeId, BSTR response) = 0;
    virtual HRESULT OnErrorMessage(BSTR systemTag, BSTR message) = 0;
    virtual HRESULT OnOnlineStateChanged(BSTR systemTag, VARIANT_BOOL online) = 0;
    virtual HRESULT OnProgress(BSTR systemTag, BSTR title, std::int16_t percent, VARIANT_BOOL show) = 0;
    virtual HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) = 0;
    virtual HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) = 0;
    virtual HRESULT OnPrint(BSTR systemTag, BSTR functionCall) = 0;
};

// Of FDT 1.2.1.
struct IDtmEvents2 : IDispatch
{
    static constexpr Guid Iid = "{494FFD2B-6E58-4E42-80DB-85EBDF6E2CF5}"_guid;

    virtual HRESULT OnStateChanged(BSTR systemTag, BSTR stateTransition) = 0;
};

struct IDtmAuditTrailEvents : IDispatch
{
    static constexpr Guid Iid = "{036D1479-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT OnStartTransaction(BSTR systemTag, VARIANT_BOOL* ok) = 0;
    virtual HRESULT OnEndTransaction(BSTR systemTag, VARIANT_BOOL* ok) = 0;
    virtual HRESULT OnAuditTrailEvent(BSTR systemTag, BSTR event) = 0;
};

// Takes scan responses that are no topology scan.
struct IScanResponse : IDispatch
{
    static constexpr Guid Iid = "{515590B9-5177-474A-9310-708A3E785B2B}"_guid;

    virtual HRESULT OnScanResponse(BSTR invokeId, BSTR response) = 0;
};

// A view of some frames that shows the DTM's state; it numbers what it is told.
struct IExplorerView : IDispatch
{
    static constexpr Guid Iid = "{2357691C-E69A-4E0A-A8AA-EB7F1D080CEF}"_guid;

    virtual HRESULT Notify1(BSTR first, BSTR second) = 0;
    virtual HRESULT Method2() { return Com::E_NOTIMPL; } // not called by this DTM
    virtual HRESULT Notify3(BSTR first, BSTR second) = 0;
    virtual HRESULT Notify4(BSTR first, BSTR second) = 0;
};
}
