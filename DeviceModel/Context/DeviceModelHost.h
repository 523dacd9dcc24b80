#pragma once

#include "Infrastructure/FdtEnumerations.h"

#include <cstdint>
#include <string>

// What the device model tells every user interface. The numbers are part of their protocol.
enum class Notification : std::int32_t
{
    DtmInformation = 1,
    ExplorerView = 3,
    // What a store tells (ParameterEvent).
    ValueSet = 100,
    AttributeChanged = 110,
    RelationsEvaluated = 130,
    // The offline control's navigation, as a layout description.
    NavigationChanged = 131,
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
    EditActionStarted = 1600,
    EditActionFinished = 1601,
    ObserveListChanged = 1700,
    MethodPage = 5000,
    MethodFinished = 5001,
    MethodPageData = 5002,
};

// Brings a store's events to the user interface that is registered under a function id. Must only queue them.
class IParameterNotificationSink
{
public:
    virtual ~IParameterNotificationSink() = default;
    virtual void NotifyByFunctionId(const std::string& functionId, std::int32_t event, const std::string& payload) = 0;
};

// What the device model asks of the DTM around it, from any thread.
class IDeviceModelHost : public IParameterNotificationSink
{
public:
    // Tells the frame of a failure.
    virtual void SignalError(const std::string& message) = 0;
    // Moves the frame's progress display, or hides it.
    virtual void SignalProgress(const std::string& title, int percent, bool show) = 0;
    // Asks the frame to show the user a message and waits until it was read.
    virtual void ShowError(const std::string& title, const std::string& message) = 0;
    // True when the user answers OK and not Cancel.
    virtual bool AskUser(const std::string& title, const std::string& question) = 0;
    // Queues a notification for every user interface.
    virtual void NotifyAll(Notification notification, const std::string& text) = 0;

    // A value in the device was changed.
    virtual void SetIsModifiedInDevice() = 0;
    virtual void SetDataSetState(Fdt::DataSetState state) = 0;
    // Takes over the data set as it is now, for the frame to save.
    virtual void PublishDataSet() = 0;
};
