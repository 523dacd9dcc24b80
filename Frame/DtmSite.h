#pragma once

#include "Platform/Com/Stream.h"
#include "Platform/Fdt/Dtm.h"
#include "Platform/System/Wait.h"

#include <cstddef>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

class CConsole;

// What the frame offers to one DTM of its project: it keeps the data set, lends its lock, shows messages, and notes
// what the DTM reports. All calls arrive on the frame's thread.
class CDtmSite final
    : public Com::Object<Fdt::IFdtContainer, Fdt::IDtmEvents, Fdt::IDtmEvents2, Fdt::IFdtDialog, Fdt::IFdtActiveX>
{
public:
    using BSTR = Com::BSTR;
    using HRESULT = Com::HRESULT;
    using VARIANT_BOOL = Com::VARIANT_BOOL;
    using Data = std::vector<std::byte>;

    explicit CDtmSite(CConsole& console) : m_console(console) {}

    // Whose data set is kept here; null when it goes.
    void SetDtm(Com::IPersistStreamInit* dtm) { m_dtm = dtm; }
    // Takes over what the DTM has published. False when it has nothing to give.
    bool Save();
    const Data& GetStoredData() const { return m_stored; }

    // Serves the DTM until the condition holds. False when it did not in time.
    bool WaitUntil(const std::function<bool()>& condition, System::Milliseconds limit = System::forever);
    // How the request has ended; nothing while it runs.
    std::optional<bool> GetOutcome(const std::string& invokeId) const;
    // For the user, in the terminal and in what is open of the windows.
    void ReportError(const std::string& error);
    int GetErrorCount() const { return m_errors; }
    // What the DTM tells as it tells errors, so that it reaches the user, but is none.
    void SetAdvice(std::string text) { m_advice = std::move(text); }
    // While a request runs, its errors are kept: the last one says only that it has failed, and is told when it is the
    // only one.
    void BeginRequest() { m_isInRequest = true; }
    void EndRequest(bool hasFailed);
    // It reads or writes many values, say.
    bool IsAtWork() const { return m_isAtWork; }
    bool IsPreparedToRelease() const { return m_isPreparedToRelease; }
    // True once for each time that the DTM says so.
    bool TakePreparedToReleaseCommunication() { return std::exchange(m_isPreparedToReleaseCommunication, false); }

    // Opens a window for a control, closes it by its key, prints what belongs to a function, and shows what the DTM
    // has to say. Without them the DTM gets no windows.
    struct Windows
    {
        std::function<bool(const std::string& functionCall)> open = {};
        std::function<bool(const std::string& controlKey)> close = {};
        std::function<void(const std::string& functionCall)> print = {};
        std::function<void(const std::string& message)> tell = {};
        // The data set has changed, and with it perhaps the device's tag.
        std::function<void()> rename = {};
    };
    void SetWindows(Windows windows) { m_windows = std::move(windows); }
    // Answers questions; by default nobody does.
    using Answer = std::function<std::string(const std::string& userMessage)>;
    void SetAnswer(Answer answer) { m_answer = std::move(answer); }

    HRESULT SaveRequest(BSTR systemTag, VARIANT_BOOL* ok) override;
    HRESULT LockDataSet(BSTR systemTag, VARIANT_BOOL* ok) override;
    HRESULT UnlockDataSet(BSTR systemTag, VARIANT_BOOL* ok) override;
    HRESULT GetXMLSchemaPath(BSTR* path) override;

    HRESULT OnParameterChanged(BSTR systemTag, BSTR parameters) override;
    HRESULT OnFunctionChanged(BSTR) override { return Com::S_OK; }
    HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success) override;
    HRESULT OnApplicationClosed(BSTR) override { return Com::S_OK; }
    HRESULT OnPreparedToRelease(BSTR systemTag) override;
    HRESULT OnPreparedToReleaseCommunication(BSTR systemTag) override;
    HRESULT OnScanResponse(BSTR, BSTR) override { return Com::S_OK; }
    HRESULT OnErrorMessage(BSTR systemTag, BSTR message) override;
    HRESULT OnOnlineStateChanged(BSTR, VARIANT_BOOL) override { return Com::S_OK; }
    HRESULT OnProgress(BSTR systemTag, BSTR title, std::int16_t percent, VARIANT_BOOL show) override;
    HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL success) override;
    HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success) override;
    HRESULT OnPrint(BSTR systemTag, BSTR functionCall) override;
    HRESULT OnStateChanged(BSTR, BSTR) override { return Com::S_OK; }

    HRESULT UserDialog(BSTR systemTag, BSTR userMessage, BSTR* answer) override;
    HRESULT OpenActiveXControlRequest(BSTR systemTag, BSTR functionCall, VARIANT_BOOL* ok) override;
    HRESULT CloseActiveXControlRequest(BSTR controlKey, VARIANT_BOOL* ok) override;

private:
    void Tell(const std::string& error);
    HRESULT Finish(BSTR invokeId, VARIANT_BOOL success);

    CConsole& m_console;
    Com::IPersistStreamInit* m_dtm = nullptr;
    Data m_stored;
    Windows m_windows;
    Answer m_answer;
    std::string m_advice;
    int m_errors = 0;
    bool m_isInRequest = false;
    std::vector<std::string> m_keptErrors;
    bool m_isAtWork = false;
    bool m_isLocked = false;
    bool m_isPreparedToRelease = false;
    bool m_isPreparedToReleaseCommunication = false;
    std::map<std::string, bool> m_outcomes;
};
