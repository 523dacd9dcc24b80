#pragma once

// Where the DTM stands in its life with the frame.
enum class FdtState
{
    Up,
    NewCreated,
    NewEnabled,
    ExistingCreated,
    Running,
    Configured,
    GoingOffline,
    Online,
    GoingOnline,
    Destroyed,
    CommunicationSet,
    Zombie
};

// The frame's calls, which are allowed in some states only.
enum class FdtCondition
{
    PersistInitNew,
    PersistLoad,
    PersistSave,
    DtmEnvironment,
    DtmInitNew,
    DtmConfig,
    DtmSetCommunication,
    DtmReleaseCommunication,
    DtmPrepareToDelete,
    DtmPrepareToRelease,
    DtmSetLanguage,
    DtmInvokeFunctionRequest,
    DtmPrepareToReleaseCommunication,
    DtmPrivateDialogEnabled,
    DtmGetFunctions,
    DtmActiveXInformation,
    DtmApplication,
    DtmChannel,
    DtmDocumentation,
    DtmDiagnosis,
    DtmInformation,
    DtmImportExport,
    DtmOnlineDiagnosis,
    DtmOnlineParameter,
    DtmParameter,
    CommunicationEvents,
    FdtEvents,
    Channel,
    ChannelActiveXInformation,
    SubTopologyOnAddChild,
    SubTopologyOnRemoveChild,
    SubTopologyScanRequest,
    SubTopologyValidateAddChild,
    SubTopologyValidateRemoveChild,
    CommunicationAbort,
    CommunicationConnectRequest,
    CommunicationDisconnectRequest,
    CommunicationTransactionRequest,
    CommunicationGetSupportedProtocols,
    CommunicationSequenceBegin,
    CommunicationSequenceStart,
    CommunicationSequenceEnd,
    FunctionBlockData,
    Dtm2Environment2,
    Dtm2SetSystemGuiLabel,
    DtmInformation2,
    DtmHardwareIdentification,
    CommunicationEvents2,
    SubTopology2SetChildrenAddresses,
    ChannelScanRequest,
    ChannelScanCancelAction,
    SingleInstanceDataAccessGetItemList,
    SingleInstanceDataAccessRead,
    SingleInstanceDataAccessWrite,
    SingleDeviceDataAccessCancelRequest,
    SingleDeviceDataAccessItemListRequest,
    SingleDeviceDataAccessReadRequest,
    SingleDeviceDataAccessWriteRequest
};

// The DTM's calls to the frame, which an FDT 1.2.1 frame allows in some states only. These are the ones in use.
enum class FrameCall
{
    LockDataSet = 1,
    UnlockDataSet = 3,
    ActiveX = 20,
    Dialog = 23,
    Topology = 24
};
