#pragma once

#include <cstdint>
#include <string_view>

// The numbers and names with which the DTM object and its controls speak to each other (Controls.h).
namespace Fdt
{
// What the DTM tells its controls through `IUpdateUI`. A control ignores what it does not know.
enum class Notification : std::int32_t
{
    // The text is a `DTMInfo` element with what has changed.
    DtmInformation = 1,
    ExplorerView = 3,
    // These two are about the parameter whose id is the text.
    ValueSet = 100,
    AttributeChanged = 110,
    // The current view is to be rebuilt. This DTM does not send it; controls understand it.
    ViewChanged = 120,
    // Values that others depend on have changed, and with them what the views show. All are to be rebuilt.
    RelationsEvaluated = 130,
    // The offline control's navigation with the state of each view, as a layout description.
    NavigationChanged = 131,
    // Reading the whole device into the online data set.
    ConsistencyProgress = 140,
    ConsistencyStarted = 141,
    ConsistencyFinished = 142,
    IdentityCheckStarted = 150,
    IdentityCheckFinished = 151,
    DownloadStarted = 500,
    UploadStarted = 501,
    DownloadFinished = 502,
    UploadFinished = 503,
    CommunicationStatus = 550,
    ResponseCode = 551,
    // The device methods around an edit. The first brings the page to show meanwhile.
    EditActionStarted = 1600,
    EditActionFinished = 1601,
    ObserveListChanged = 1700,
    MethodPage = 5000,
    MethodFinished = 5001,
    // The page again, with new values.
    MethodPageData = 5002,
    // Comes before the end of a method that has done all that it was for.
    MethodDone = 5003,
};

// What a control asks for through `IParameterAccess::ManageEditSession`.
enum class EditSessionAction : std::int32_t
{
    Start = 0,
    CancelConsistencyUpload = 1,
    ApplyChanges = 2,
    DiscardChanges = 3,
    ReadParameter = 4,
    WriteParameter = 5,
    CancelReads = 6,
    CancelWrites = 7,
    Print = 8,
    RegisterDocumentation = 9,
    // The user has been told of it. Nothing follows.
    ReportFailedUpload = 11,
    // Of the controls that a `ListOfControls` document names, or of one parameter. Accepted: such an action runs now.
    ExecutePreEditActions = 12,
    ExecutePostEditAction = 13,
    MayClose = 14,
    ApplyData = 15,
    Reevaluate = 16,
    ExecuteCommand = 17,
};

// Tells which data set a control shows and changes.
enum class UserInterfaceKind : std::int32_t
{
    Offline = 1,
    Online = 2,
    Configuration = 4, // this and the last also show the device
    Simulation = 5,
    OnlineParameterization = 12,
};

// The functions that the DTM offers to the frame. Each opens a control.
constexpr std::int32_t offlineFunction = 2;
constexpr std::int32_t onlineFunction = 3;
constexpr std::int32_t aboutFunction = 10;

// The controls, by ProgID. They register with it, and are notified by it.
constexpr std::string_view onlineUserInterface = "Kestrane_Online.UICtrl";
constexpr std::string_view offlineUserInterface = "Kestrane_Offline.UICtrl";
// Others of the product family.
constexpr std::string_view aboutUserInterface = "Rindle11.UICtrl";
constexpr std::string_view observeUserInterface = "Lumeo11.UICtrl";
constexpr std::string_view simulationUserInterface = "Quassa.UICtrl";
constexpr std::string_view explorerUserInterface = "Tessik.ExplorerView";

// Messages and questions to the user (`IUserInteraction`).
enum class MessageType : std::int32_t
{
    Exclamation,
    Information,
    Question,
    Stop
};

// The set of buttons below a question.
enum class Buttons : std::int32_t
{
    AbortRetryIgnore,
    Ok,
    OkCancel,
    RetryCancel,
    YesNo,
    YesNoCancel
};

// The one that was pressed. A control names the default button by one less, from Abort = 0 on.
enum class Button : std::int32_t
{
    None,
    Abort,
    Retry,
    Ignore,
    Ok,
    Cancel,
    Yes,
    No
};
}
