/*
 * Queues uploads and downloads of the whole data set and runs them on the worker. Both take the
 * same path, and a constant Direction supplies what differs between them. Request announces the
 * start and queues the work, Run asks for leave to change the data set and reports the end, and
 * Perform does the exchange and brings the stores into line. A pass of the gate is taken before
 * the request and travels with it until the exchange is over.
 */
#include "Framework/Core/Transfers.h"

#include "Framework/Core/DTMCoreImpl.h"
#include "Infrastructure/LanguageSupport.h"

// What tells an upload from a download. The two instances are static, so the queued requests may
// hold a reference to them.
struct CTransfers::Direction
{
    CommandRequest::Kind kind;
    Fdt::Notification started;
    Fdt::Notification finished;
    std::string_view failure; // as the controls know it
    std::string_view titleKey;
    std::string_view lockedKey;
    // Goes to the frame as it is, unlike the two keys above, which are looked up in the language
    // texts.
    std::string_view failedText;
    TransferResult (*perform)(CHARTDeviceModel& device, const std::stop_token& stop);
    void (IDTMNotification::*signalFinished)(const std::string& invokeId, bool success);
};

const CTransfers::Direction CTransfers::upload{
    .kind = CommandRequest::Kind::Upload,
    .started = Fdt::Notification::UploadStarted,
    .finished = Fdt::Notification::UploadFinished,
    .failure = "Failed",
    .titleKey = "UPLOAD_SERVICE_PROGRESS",
    .lockedKey = "LOCKING_DATASET_FAILED_UPLOAD_PARAMETERS_NOT_PERFORMED",
    .failedText = "Upload parameters failed.",
    .perform = [](CHARTDeviceModel& device,
                  const std::stop_token& stop) { return device.GetUploadService().PerformUploadFromDevice(stop); },
    .signalFinished = &IDTMNotification::SignalUploadFinished,
};

// The word for a failure differs from that of the upload, "Error" instead of "Failed". The
// controls receive it literally, so the two can't be made the same here alone.
const CTransfers::Direction CTransfers::download{
    .kind = CommandRequest::Kind::Download,
    .started = Fdt::Notification::DownloadStarted,
    .finished = Fdt::Notification::DownloadFinished,
    .failure = "Error",
    .titleKey = "DOWNLOAD_SERVICE_PROGRESS",
    .lockedKey = "LOCKING_DATASET_FAILED_DOWNLOAD_PARAMETERS_NOT_PERFORMED",
    .failedText = "Download parameters failed.",
    .perform = [](CHARTDeviceModel& device,
                  const std::stop_token& stop) { return device.GetDownloadService().PerformDownloadToDevice(stop); },
    .signalFinished = &IDTMNotification::SignalDownloadFinished,
};

bool CTransfers::RequestUpload(const std::string& invokeId)
{
    return Request(upload, invokeId, m_dtm.GetGate().Enter(CGate::Use::Transfer));
}

bool CTransfers::RequestDownload(const std::string& invokeId)
{
    // From here on no edit slips in.
    CGate::Pass pass = m_dtm.GetGate().Enter(CGate::Use::Transfer);
    // If the unapplied data is not settled, nothing is queued or announced, and the pass ends with
    // this function.
    return m_dtm.Device().GetDownloadService().HandleUnappliedData() && Request(download, invokeId, std::move(pass));
}

bool CTransfers::Request(const Direction& direction, const std::string& invokeId, CGate::Pass pass)
{
    const auto notify = [this](Fdt::Notification notification, std::string_view text) {
        m_dtm.GetUIManager().NotifyAll(notification, std::string(text));
    };
    // Shared because both run and drop need the one pass, and whichever is called uses it up.
    const auto held = std::make_shared<CGate::Pass>(std::move(pass));
    // The controls hear of the begin before the end, however quick the worker is.
    notify(direction.started, {});
    const bool isAccepted = m_dtm.GetWorker().Push(
        CRequestWorker::Place::Front,
        {.kind = direction.kind,
         .key = invokeId,
         .run = [this, &direction, invokeId,
                 held](const std::stop_token& stop) { Run(direction, invokeId, std::move(*held), stop); },
         .drop =
             [this, &direction, invokeId, notify, held] {
                 // Given back before the controls hear of the end, so that they find the gate open
                 // when they react.
                 held->reset();
                 notify(direction.finished, "Canceled");
                 (m_dtm.GetNotification().*direction.signalFinished)(invokeId, false);
             }});
    // The start has been announced already, so an end must follow. The frame gets no finished
    // signal here, as the caller learns of the refusal from the result.
    if (!isAccepted)
        notify(direction.finished, direction.failure);
    return isAccepted;
}

void CTransfers::Cancel(const std::string& invokeId)
{
    m_dtm.GetWorker().Cancel([&](const CommandRequest& request) {
        // Reads and writes have keys too, those of their controls, so the key alone does not
        // identify a transfer.
        const bool isTransfer =
            request.kind == CommandRequest::Kind::Upload || request.kind == CommandRequest::Kind::Download;
        return isTransfer && request.key == invokeId;
    });
}

void CTransfers::Run(const Direction& direction, const std::string& invokeId, CGate::Pass pass,
                     const std::stop_token& stop)
{
    // Held until the end of Run, so the data set stays locked while the result is reported.
    const CDataSetLock lock(m_dtm.GetPersistenceManager());
    const std::string refusal = m_dtm.GetPersistenceManager().AskToChange();
    // A refusal counts as a failure without any exchange with the device.
    TransferResult result = refusal.empty() ? Perform(direction, stop) : TransferResult::Failure;
    // The exchange is over, so edits are possible again before anybody is notified.
    pass.reset();
    // The frame that cancels need not hear of what failed in consequence.
    if (result == TransferResult::Failure && stop.stop_requested())
        result = TransferResult::Aborted;

    IDTMNotification& frame = m_dtm.GetNotification();
    std::string_view word = "Canceled";
    if (result == TransferResult::Success)
        word = "Success";
    else if (result == TransferResult::Failure)
    {
        // Without the lock the reason is that the data set could not be locked; with it, the
        // reason that AskToChange gave. The general message follows in both cases.
        if (!refusal.empty())
            frame.SignalError(lock ? refusal : GetLanguageText(direction.lockedKey));
        frame.SignalError(std::string(direction.failedText));
        word = direction.failure;
    }
    // The windows hear of the end first, then the progress display is closed, and the frame gets
    // its answer last. An aborted transfer is "Canceled" for the windows and no success for the
    // frame.
    m_dtm.GetUIManager().NotifyAll(direction.finished, std::string(word));
    frame.SignalProgress(GetLanguageText(direction.titleKey), 100, false);
    (frame.*direction.signalFinished)(invokeId, result == TransferResult::Success);
}

// The handler covers the whole function, so Run gets a result even after an exception and can
// report the end. An exception after the exchange also makes the transfer a failure.
TransferResult CTransfers::Perform(const Direction& direction, const std::stop_token& stop)
try
{
    const TransferResult result = direction.perform(m_dtm.Device(), stop);
    // Done whatever the result.
    m_dtm.GetSession().TakeDevice();
    if (result == TransferResult::Success)
    {
        // The order matters: the tag is saved with the DTM, so it must be taken over before the
        // image is made, and the image must exist before it is published.
        MakeOnlineStoreEqual();
        m_dtm.GetTagAndAddress().TakeTagOfDataSet();
        // Also when somebody takes the data set over from now on.
        m_dtm.GetPersistenceManager().CreateImage();
        m_dtm.GetPersistenceManager().Publish();
    }
    return result;
}
catch (...)
{
    LogCurrentException(m_dtm.GetStatus().GetTag());
    return TransferResult::Failure;
}

// Device and data set now agree.
void CTransfers::MakeOnlineStoreEqual()
{
    CVirtualMemory& online = m_dtm.GetStore(CParameters::online);
    // Held over all steps, so that nobody sees the new values before the updaters have run on
    // them.
    const auto lock = LockValues(online);
    online.SetValues(m_dtm.GetStore(CParameters::offline).GetStoredBuffer());
    online.ApplyEdit();
    // Runs after all values are in place, as an updater may depend on several of them.
    online.RunAllUpdaters();
    m_dtm.Device().GetOnlineConsistencyService().Enable();
}
