/*
 * Turns the DTM's events into calls on the COM interfaces of the frame. Nearly all the work runs
 * through Tell, which fetches the interface, runs the lambda of the Signal method with it and the
 * system tag, and logs a failed result or an exception instead of passing it on. Ask builds on
 * Tell for events that the frame can refuse. The lambdas run before Tell returns, so they can
 * capture arguments and local flags by reference.
 */
#include "Framework/Base/DTMNotification.h"

#include "Framework/Base/DTMBaseImpl.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"

#include <algorithm>
#include <fmt/format.h>

using Com::Bstr;
using Com::HRESULT;
using Com::ToVariantBool;
using Com::VARIANT_BOOL;

namespace
{
constexpr std::string_view scanSchema = "x-schema:DTMTopologyScanSchema.xml";

// Judges by the namespaces in use, not by the name of the root element. A response that gives no
// document counts as no topology scan, and so takes the other route in SignalScanResponse.
bool IsTopologyScan(const std::string& response)
{
    const Xml::Document document = Xml::Document::Parse(response);
    return document && std::ranges::count(document.UsedNamespaces(), scanSchema) > 0;
}

std::string MakeEmptyScan()
{
    const Xml::Document document = Xml::Document::Create();
    document.AppendElement("TopologyScan", scanSchema)
        .SetAttribute("xmlns:dtmInfo", "x-schema:DTMInformationSchema.xml")
        .SetAttribute("xmlns:fdt", "x-schema:FDTDataTypesSchema.xml");
    return document.ToXmlWithDeclaration();
}
}

// If the frame lacks the interface, `call` never runs and nothing is logged. Callers that need to
// know whether the frame was reached therefore set a flag inside `call`, which keeps its initial
// value in that case.
template <class Interface, class Call>
void CDTMNotification::Tell(std::string_view method, Call call, const Location& location)
{
    try
    {
        const Com::Ptr<Interface> frame = m_dtm.Frame().Get<Interface>();
        if (!frame)
            return;
        // The temporary Bstr lives until `call` has returned, so the system tag must not be kept
        // by the lambda beyond that.
        if (const HRESULT result = call(*frame, Bstr(m_dtm.Status().GetSystemTag()).Get()); Com::Failed(result))
            LogFailure(method, result, location);
    }
    catch (...)
    {
        // This also catches what the lambda throws while it prepares its arguments, such as
        // NotInitialized from GetFunctionManager in SignalPrint.
        LogCurrentException(m_dtm.Status().GetTag(), location);
    }
}

// False has several causes: no interface, a failed call, an exception or a refusal. Only a refusal
// is logged here, since Tell has already logged a failure or an exception.
template <class Interface, class Call>
bool CDTMNotification::Ask(std::string_view method, Call call, const Location& location)
{
    VARIANT_BOOL answer = Com::VARIANT_FALSE;
    bool isAnswered = false;
    Tell<Interface>(
        method,
        [&](Interface& frame, Com::BSTR systemTag) {
            const HRESULT result = call(frame, systemTag, &answer);
            isAnswered = Com::Succeeded(result);
            // The result goes back to Tell so that a failed call is still logged there, under the
            // name of the method.
            return result;
        },
        location);
    // Only the exact value VARIANT_TRUE, which is -1 in COM, counts as consent. A frame that
    // writes 1 is taken to have refused.
    if (isAnswered && answer != Com::VARIANT_TRUE)
    {
        GetLogger().Log(LogLevel::Error, m_dtm.Status().GetTag(), FormatSourceLocation(location),
                        fmt::format("{} was not accepted!", method));
    }
    return isAnswered && answer == Com::VARIANT_TRUE;
}

void CDTMNotification::LogFailure(std::string_view method, HRESULT result, const Location& location) const
{
    GetLogger().Log(LogLevel::Error, m_dtm.Status().GetTag(), FormatSourceLocation(location),
                    fmt::format("{} failed!", method), std::to_string(result));
}

void CDTMNotification::SignalParameterChanged()
{
    Tell<Fdt::IDtmEvents>("OnParameterChanged", [](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        return frame.OnParameterChanged(systemTag, nullptr);
    });
}

bool CDTMNotification::SignalSaveRequest()
{
    return Ask<Fdt::IFdtContainer>("SaveRequest", [](Fdt::IFdtContainer& frame, Com::BSTR systemTag, VARIANT_BOOL* ok) {
        return frame.SaveRequest(systemTag, ok);
    });
}

void CDTMNotification::SignalFunctionChanged()
{
    Tell<Fdt::IDtmEvents>("OnFunctionChanged", [](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        return frame.OnFunctionChanged(systemTag);
    });
}

// This event is identified by the invoke id alone, so the system tag that Tell supplies is left
// unused. The same holds for the upload, download and scan results.
void CDTMNotification::SignalFunctionFinished(const std::string& invokeId, bool success)
{
    Tell<Fdt::IDtmEvents>("OnInvokedFunctionFinished", [&](Fdt::IDtmEvents& frame, Com::BSTR) {
        return frame.OnInvokedFunctionFinished(Bstr(invokeId).Get(), ToVariantBool(success));
    });
}

void CDTMNotification::SingalApplicationClosed(const std::string& controlKey)
{
    Tell<Fdt::IDtmEvents>("OnApplicationClosed", [&](Fdt::IDtmEvents& frame, Com::BSTR) {
        return frame.OnApplicationClosed(Bstr(controlKey).Get());
    });
}

void CDTMNotification::SignalPreparedToRelease()
{
    Tell<Fdt::IDtmEvents>("OnPreparedToRelease", [](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        return frame.OnPreparedToRelease(systemTag);
    });
}

void CDTMNotification::SignalPreparedToReleaseCommunication()
{
    Tell<Fdt::IDtmEvents>("OnPreparedToReleaseCommunication", [](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        return frame.OnPreparedToReleaseCommunication(systemTag);
    });
}

void CDTMNotification::SignalScanResponse(const std::string& invokeId, const std::string& response)
{
    // The inner lambda is generic because the two interfaces used below both have an
    // OnScanResponse. It refers to `document` without copying it, so it must be used within the
    // expression that creates it; that is long enough for the temporary from MakeEmptyScan.
    const auto respond = [&](const std::string& document) {
        return [&](auto& frame, Com::BSTR) { return frame.OnScanResponse(Bstr(invokeId).Get(), Bstr(document).Get()); };
    };
    // A topology scan goes out through IDtmEvents and ends here. Any other response needs a frame
    // that offers IScanResponse.
    if (IsTopologyScan(response))
        return Tell<Fdt::IDtmEvents>("OnScanResponse", respond(response));
    bool isTaken = false;
    Tell<Fdt::IScanResponse>("OnScanResponse", [&](Fdt::IScanResponse& frame, Com::BSTR systemTag) {
        // Set before the call, so a frame that has the interface but fails the call is not sent an
        // empty scan as well.
        isTaken = true;
        return respond(response)(frame, systemTag);
    });
    // Whoever waits for a scan that the frame can't read learns at least that it is over.
    if (!isTaken && !m_dtm.Status().IsFdt121())
        Tell<Fdt::IDtmEvents>("OnScanResponse", respond(MakeEmptyScan()));
}

void CDTMNotification::SignalError(const std::string& message)
{
    // Stays false when the interface is missing, the call fails or an exception is thrown. In each
    // case the message itself goes to the log, so its text is not lost with the frame.
    bool isTold = false;
    Tell<Fdt::IDtmEvents>("OnErrorMessage", [&](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        const HRESULT result = frame.OnErrorMessage(systemTag, Bstr(message).Get());
        isTold = Com::Succeeded(result);
        return result;
    });
    // A frame that has gone already.
    if (!isTold)
        GetLogger().Log(LogLevel::Error, m_dtm.Status().GetTag(), FormatSourceLocation(Location::current()),
                        "Nobody was told", message);
}

void CDTMNotification::SignalOnlineStateChanged(bool isOnline)
{
    Tell<Fdt::IDtmEvents>("OnOnlineStateChanged", [&](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        return frame.OnOnlineStateChanged(systemTag, ToVariantBool(isOnline));
    });
}

void CDTMNotification::SignalProgress(const std::string& title, int percent, bool show)
{
    Tell<Fdt::IDtmEvents>("OnProgress", [&](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        // COM takes the percentage as a 16-bit number. It is narrowed without a check, so callers
        // must pass a value that fits.
        return frame.OnProgress(systemTag, Bstr(title).Get(), static_cast<std::int16_t>(percent), ToVariantBool(show));
    });
}

void CDTMNotification::SignalUploadFinished(const std::string& invokeId, bool success)
{
    Tell<Fdt::IDtmEvents>("OnUploadFinished", [&](Fdt::IDtmEvents& frame, Com::BSTR) {
        return frame.OnUploadFinished(Bstr(invokeId).Get(), ToVariantBool(success));
    });
}

void CDTMNotification::SignalDownloadFinished(const std::string& invokeId, bool success)
{
    Tell<Fdt::IDtmEvents>("OnDownloadFinished", [&](Fdt::IDtmEvents& frame, Com::BSTR) {
        return frame.OnDownloadFinished(Bstr(invokeId).Get(), ToVariantBool(success));
    });
}

void CDTMNotification::SignalPrint(std::int32_t functionId, bool checkPrintable)
{
    Tell<Fdt::IDtmEvents>("OnPrint", [&](Fdt::IDtmEvents& frame, Com::BSTR systemTag) {
        // Built inside the lambda, so no print call is created when the frame has no IDtmEvents,
        // and an exception from the function manager ends in the log of Tell rather than at the
        // caller.
        const std::string call = m_dtm.GetFunctionManager().CreatePrintFunctionCall(functionId, checkPrintable);
        return frame.OnPrint(systemTag, Bstr(call).Get());
    });
}

bool CDTMNotification::SignalAuditTrailTransaction(bool start)
{
    // Both events have the same signature, so a member pointer selects one and a single Ask serves
    // both. A frame without the audit trail interface yields false for either.
    const auto method =
        start ? &Fdt::IDtmAuditTrailEvents::OnStartTransaction : &Fdt::IDtmAuditTrailEvents::OnEndTransaction;
    return Ask<Fdt::IDtmAuditTrailEvents>(start ? "OnStartTransaction" : "OnEndTransaction",
                                          [&](Fdt::IDtmAuditTrailEvents& frame, Com::BSTR systemTag, VARIANT_BOOL* ok) {
                                              return (frame.*method)(systemTag, ok);
                                          });
}

void CDTMNotification::SignalAuditTrailEvent(const std::string& event)
{
    Tell<Fdt::IDtmAuditTrailEvents>("OnAuditTrailEvent", [&](Fdt::IDtmAuditTrailEvents& frame, Com::BSTR systemTag) {
        // Validation comes before the call, so an exception from it is logged by Tell and keeps
        // the event from the frame.
        GetXMLLoader().Validate("CDTMNotification::SignalAuditTrailEvent", event, XmlCheck::Schema);
        return frame.OnAuditTrailEvent(systemTag, Bstr(event).Get());
    });
}

void CDTMNotification::SignalExplorerViewMethod1(const std::string& first, const std::string& second)
{
    TellExplorerView(&Fdt::IExplorerView::Notify1, first, second);
}

void CDTMNotification::SignalExplorerViewMethod3(const std::string& first, const std::string& second)
{
    TellExplorerView(&Fdt::IExplorerView::Notify3, first, second);
}

void CDTMNotification::SignalExplorerViewMethod4(const std::string& first, const std::string& second)
{
    TellExplorerView(&Fdt::IExplorerView::Notify4, first, second);
}

void CDTMNotification::TellExplorerView(ExplorerViewMethod method, const std::string& first, const std::string& second)
{
    Tell<Fdt::IExplorerView>("IExplorerView", [&](Fdt::IExplorerView& frame, Com::BSTR) {
        (frame.*method)(Bstr(first).Get(), Bstr(second).Get());
        // The control is told after the frame, whatever the frame's method returned, and gets only
        // `second`. If the frame has no IExplorerView, the control hears nothing either.
        m_dtm.GetUIManager().NotifyControl(std::string(Fdt::explorerUserInterface), Fdt::Notification::ExplorerView,
                                           second);
        return Com::S_OK;
    });
}
