#pragma once

#include "Framework/Context/IDTMNotification.h"
#include "Platform/Fdt/Frame.h"

#include <source_location>

class CDTMBaseImpl;

// Hands the DTM's events to the frame. A frame that does not offer the interface for an event is not told of it.
class CDTMNotification final : public IDTMNotification
{
public:
    explicit CDTMNotification(CDTMBaseImpl& dtm) : m_dtm(dtm) {}

    void SignalParameterChanged() override;
    bool SignalSaveRequest() override;
    void SignalFunctionChanged() override;
    void SignalFunctionFinished(const std::string& invokeId, bool success) override;
    void SingalApplicationClosed(const std::string& controlKey) override;
    void SignalPreparedToRelease() override;
    void SignalPreparedToReleaseCommunication() override;
    void SignalScanResponse(const std::string& invokeId, const std::string& response) override;
    void SignalError(const std::string& message) override;
    void SignalOnlineStateChanged(bool isOnline) override;
    void SignalProgress(const std::string& title, int percent, bool show) override;
    void SignalUploadFinished(const std::string& invokeId, bool success) override;
    void SignalDownloadFinished(const std::string& invokeId, bool success) override;
    void SignalPrint(std::int32_t functionId, bool checkPrintable) override;
    bool SignalAuditTrailTransaction(bool start) override;
    void SignalAuditTrailEvent(const std::string& event) override;
    void SignalExplorerViewMethod1(const std::string& first, const std::string& second) override;
    void SignalExplorerViewMethod3(const std::string& first, const std::string& second) override;
    void SignalExplorerViewMethod4(const std::string& first, const std::string& second) override;

private:
    using Location = std::source_location;

    // `call` gets the frame's interface. Its failure, or any exception, is logged.
    template <class Interface, class Call>
    void Tell(std::string_view method, Call call, const Location& location = Location::current());
    // True when the frame answers so.
    template <class Interface, class Call>
    bool Ask(std::string_view method, Call call, const Location& location = Location::current());
    using ExplorerViewMethod = Com::HRESULT (Fdt::IExplorerView::*)(Com::BSTR, Com::BSTR);
    // The DTM's own control in the frame's explorer view hears of it too.
    void TellExplorerView(ExplorerViewMethod method, const std::string& first, const std::string& second);
    void LogFailure(std::string_view method, Com::HRESULT result, const Location& location) const;

    CDTMBaseImpl& m_dtm;
};
