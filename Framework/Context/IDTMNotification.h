#pragma once

#include <cstdint>
#include <string>

// Tells the frame what happens in the DTM, from any thread. It never throws: a failure is logged.
class IDTMNotification
{
public:
    virtual ~IDTMNotification() = default;

    virtual void SignalParameterChanged() = 0;
    // True when the frame accepts; so for the audit trail.
    virtual bool SignalSaveRequest() = 0;
    virtual void SignalFunctionChanged() = 0;
    virtual void SignalFunctionFinished(const std::string& invokeId, bool success) = 0;
    virtual void SingalApplicationClosed(const std::string& controlKey) = 0;
    virtual void SignalPreparedToRelease() = 0;
    virtual void SignalPreparedToReleaseCommunication() = 0;
    virtual void SignalScanResponse(const std::string& invokeId, const std::string& response) = 0;
    virtual void SignalError(const std::string& message) = 0;
    virtual void SignalOnlineStateChanged(bool isOnline) = 0;
    virtual void SignalProgress(const std::string& title, int percent, bool show) = 0;
    virtual void SignalUploadFinished(const std::string& invokeId, bool success) = 0;
    virtual void SignalDownloadFinished(const std::string& invokeId, bool success) = 0;
    virtual void SignalPrint(std::int32_t functionId, bool checkPrintable) = 0;
    virtual bool SignalAuditTrailTransaction(bool start) = 0;
    virtual void SignalAuditTrailEvent(const std::string& event) = 0;
    virtual void SignalExplorerViewMethod1(const std::string& first, const std::string& second) = 0;
    virtual void SignalExplorerViewMethod3(const std::string& first, const std::string& second) = 0;
    virtual void SignalExplorerViewMethod4(const std::string& first, const std::string& second) = 0;
};
