#pragma once

#include "Platform/Fdt/Channel.h"
#include "Platform/Fdt/Communication.h"
#include "Platform/Fdt/Frame.h"

// What a DTM offers to the frame application, all on one object.
namespace Fdt
{
constexpr Guid dtmCoreClass = "{540FEC69-26AC-4405-A9A1-1BE82CBE7E00}"_guid;
// The categories of classes by which frames find DTMs, and among them those for devices.
constexpr Guid dtmCategory = "{036D1490-387B-11D4-86E1-00E0987270B9}"_guid;
constexpr Guid deviceDtmCategory = "{036D1491-387B-11D4-86E1-00E0987270B9}"_guid;

struct IDtm : IDispatch
{
    static constexpr Guid Iid = "{036D1481-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT Environment(BSTR systemTag, IFdtContainer* container, VARIANT_BOOL* ok) = 0;
    virtual HRESULT InitNew(BSTR deviceType, VARIANT_BOOL* ok) = 0;
    virtual HRESULT Config(BSTR userInformation, VARIANT_BOOL* ok) = 0;
    virtual HRESULT SetCommunication(IFdtCommunication* communication, VARIANT_BOOL* ok) = 0;
    virtual HRESULT PrepareToRelease(VARIANT_BOOL* ok) = 0;
    virtual HRESULT PrepareToReleaseCommunication(VARIANT_BOOL* ok) = 0;
    virtual HRESULT ReleaseCommunication(VARIANT_BOOL* ok) = 0;
    virtual HRESULT PrepareToDelete(VARIANT_BOOL* ok) = 0;
    virtual HRESULT SetLanguage(std::int32_t languageId, VARIANT_BOOL* ok) = 0;
    virtual HRESULT GetFunctions(BSTR operationPhase, BSTR* functions) = 0;
    virtual HRESULT InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* ok) = 0;
    virtual HRESULT PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* ok) = 0;
};

// The control that shows a function.
struct IDtmActiveXInformation : IDispatch
{
    static constexpr Guid Iid = "{036D1480-387B-11D4-86E1-00E0987270B9}"_guid;

    // Without braces.
    virtual HRESULT GetActiveXGuid(BSTR functionCall, BSTR* classId) = 0;
    virtual HRESULT GetActiveXProgId(BSTR functionCall, BSTR* progId) = 0;
};

struct IDtmInformation : IDispatch
{
    static constexpr Guid Iid = "{036D147F-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT GetInformation(BSTR* information) = 0;
};

struct IDtmInformation2 : IDispatch
{
    static constexpr Guid Iid = "{C2934CC6-B72D-4611-890F-1C6531D1F8EB}"_guid;

    virtual HRESULT GetDeviceIdentificationInformation(BSTR deviceType, BSTR protocolId, BSTR* identification) = 0;
};

// The path is "FDT".
struct IDtmParameter : IDispatch
{
    static constexpr Guid Iid = "{036D147D-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT GetParameters(BSTR parameterPath, BSTR* parameters) = 0;
    virtual HRESULT SetParameters(BSTR parameterPath, BSTR parameters, VARIANT_BOOL* ok) = 0;
};

struct IDtmChannel : IDispatch
{
    static constexpr Guid Iid = "{036D1489-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT GetChannels(IFdtChannelCollection** channels) = 0;
};

// The end of an upload or download is told through `IDtmEvents`, with its invoke id.
struct IDtmOnlineParameter : IDispatch
{
    static constexpr Guid Iid = "{036D1483-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* ok) = 0;
    virtual HRESULT DownloadRequest(BSTR invokeId, BSTR parameterPath, VARIANT_BOOL* ok) = 0;
    virtual HRESULT UploadRequest(BSTR invokeId, BSTR parameterPath, VARIANT_BOOL* ok) = 0;
};

struct IDtmDocumentation : IDispatch
{
    static constexpr Guid Iid = "{036D147C-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT GetDocumentation(BSTR functionCall, BSTR* documentation) = 0;
};

// What the frame tells of other DTMs and of this one's data set.
struct IFdtEvents : IDispatch
{
    static constexpr Guid Iid = "{036D1478-387B-11D4-86E1-00E0987270B9}"_guid;

    virtual HRESULT OnChildParameterChanged(BSTR childTag) = 0;
    virtual HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) = 0;
    virtual HRESULT OnLockDataSet(BSTR systemTag, BSTR userName) = 0;
    virtual HRESULT OnUnlockDataSet(BSTR systemTag, BSTR userName, VARIANT_BOOL* ok) = 0;
};

// Marks the DTM objects of this core.
struct IDTMCore : IDispatch
{
    static constexpr Guid Iid = "{ED0130E6-16E9-4C07-B3F9-F6A3FEC6EBE4}"_guid;
};
}
