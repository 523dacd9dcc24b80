#pragma once

#include "Platform/Com/Variant.h"
#include "Platform/Fdt/ControlProtocol.h"
#include "Platform/Fdt/Dtm.h"

// Between the DTM object and the controls that show it. `uiKind` and `uiId` name the user interface that asks. What the
// numbers mean stands in ControlProtocol.h.
namespace Fdt
{
// Offered by a control to the frame.
struct IDtmActiveXControl : IDispatch
{
    static constexpr Guid Iid = "{036D1486-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT Init(BSTR systemTag, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* ok) = 0;
    // VARIANT_FALSE: keep it open.
    virtual HRESULT PrepareToRelease(VARIANT_BOOL* ok) = 0;
};

// Offered by a control to the frame, which embeds its window.
struct IOleWindow : IUnknown
{
    static constexpr Guid Iid = "{00000114-0000-0000-C000-000000000046}"_guid;

    // A `QWidget*`, which goes with the control at the latest.
    virtual HRESULT GetWindow(void** window) = 0;
};

// Offered by a control to the DTM.
struct IUpdateUI : IDispatch
{
    static constexpr Guid Iid = "{B8464836-297A-4AD8-9862-E5A5B78FBB18}"_guid;

    virtual HRESULT UpdateUI(std::int32_t notificationId, Com::VARIANT text) = 0;
};

// The following are offered by the DTM object.
struct IDTMBaseServices : IDispatch
{
    static constexpr Guid Iid = "{70EBB744-50D3-41DE-A132-2E4A967D6B4A}"_guid;

    virtual HRESULT CloseRequest(BSTR controlKey) = 0;
    virtual HRESULT GetLanguageText(BSTR key, BSTR* text) = 0;
    virtual HRESULT LockDataSet(VARIANT_BOOL* locked) = 0;
    virtual HRESULT UnlockDataSet(VARIANT_BOOL* done) = 0;
    virtual HRESULT GetVersionInfo(BSTR* information) = 0;
    virtual HRESULT GetDTMInfo(BSTR* information) = 0;
    // Overwrites the value without clearing it.
    virtual HRESULT GetItem(BSTR name, Com::VARIANT* value) = 0;
    virtual HRESULT SetItem(BSTR name, Com::VARIANT value, VARIANT_BOOL* done) = 0;
    virtual HRESULT RegisterActiveXControl(BSTR uiId, BSTR systemTag, IUnknown* control, VARIANT_BOOL lockDataSet,
                                           VARIANT_BOOL* ok) = 0;
    virtual HRESULT UnregisterActiveXControl(BSTR systemTag, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* done) = 0;
};

struct IParameterAccess : IDispatch
{
    static constexpr Guid Iid = "{DA3367B7-D428-4EC1-B193-ADE5705DCC33}"_guid;

    virtual HRESULT GetLayoutDescription(BSTR uiId, std::int32_t uiKind, BSTR* layout) = 0;
    virtual HRESULT GetViewData(BSTR uiId, std::int32_t uiKind, std::int32_t viewId, BSTR* viewData) = 0;
    virtual HRESULT GetViewDataEx(std::int32_t uiKind, BSTR request, BSTR* viewData) = 0;
    virtual HRESULT GetParameterDescription(std::int32_t uiKind, std::int32_t parameterId, std::int32_t* parameterType,
                                            BSTR* controlData) = 0;
    // An empty error text: the value was accepted.
    virtual HRESULT SetEngineeringValue(std::int32_t uiKind, std::int32_t parameterId, BSTR value, BSTR* errorText) = 0;
    virtual HRESULT RequestParameterRead(std::int32_t uiKind, BSTR key, std::int32_t parameterId, VARIANT_BOOL atFront,
                                         VARIANT_BOOL* queued) = 0;
    virtual HRESULT RequestParameterWrite(std::int32_t uiKind, BSTR key, std::int32_t parameterId, VARIANT_BOOL atFront,
                                          VARIANT_BOOL* queued) = 0;
    virtual HRESULT CancelParameterReads(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) = 0;
    virtual HRESULT CancelParameterWrites(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) = 0;
    virtual HRESULT ManageEditSession(std::int32_t uiKind, std::int32_t action, BSTR data, VARIANT_BOOL* accepted) = 0;
    virtual HRESULT GetUserInterfaceKind(BSTR functionCall, std::int32_t* uiKind) = 0;
    virtual HRESULT GetViewLayout(BSTR uiId, std::int32_t uiKind, std::int32_t viewId, BSTR* layout) = 0;
};

// Both return when the user has answered.
struct IUserInteraction : IDispatch
{
    static constexpr Guid Iid = "{784AD341-6D8D-40BE-8D35-60954412B711}"_guid;

    virtual HRESULT ShowMessage(std::int32_t messageType, BSTR title, BSTR text) = 0;
    virtual HRESULT AskQuestion(std::int32_t messageType, BSTR title, BSTR text, std::int32_t buttons,
                                std::int32_t defaultButton, std::int32_t* answer) = 0;
};

// Runs the device's methods, whose pages a control shows.
struct IMethodInteraction : IDispatch
{
    static constexpr Guid Iid = "{71CBCEDA-2813-4B89-A42A-5C6A45A381AF}"_guid;

    virtual HRESULT StartMethod(BSTR uiId, BSTR methodName, VARIANT_BOOL* accepted) = 0;
    virtual HRESULT AbortMethod(BSTR reason, VARIANT_BOOL* done) = 0;
    virtual HRESULT SetMethodResponse(BSTR response, VARIANT_BOOL* done) = 0;
};

struct IObserveUIAccess : IDispatch
{
    static constexpr Guid Iid = "{E8647FB8-7ACD-4BAB-AB1D-3D625A3C2BE0}"_guid;

    virtual HRESULT GetObserveUIParams(BSTR* parameters) = 0;
};
}
