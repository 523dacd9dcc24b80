/*
 * Takes the calls that a DTM makes to its frame and turns them into state that the frame can ask
 * for. WaitUntil runs the thread's queue until a condition holds, and the calls that arrive
 * meanwhile set the flags and outcomes which such a condition reads. Errors go through
 * ReportError, which counts them and either tells them at once or keeps them for EndRequest.
 * Opening, closing and printing are passed to optional callbacks, and without these the DTM is
 * refused or the terminal gets a hint.
 */
#include "Frame/DtmSite.h"

#include "Frame/Console.h"
#include "Infrastructure/Xml/FdtDocument.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/Variant.h"
#include "Platform/System/Clock.h"
#include "Platform/System/Files.h"
#include "Platform/System/Thread.h"

#include <chrono>

using Com::HRESULT;
using Com::ToText;
using Com::VARIANT_BOOL;

namespace
{
// The two results are separate: a refusal is S_OK with a false answer, and only a missing place
// for the answer makes the call itself fail.
HRESULT Return(VARIANT_BOOL* ok, bool answer)
{
    if (!ok)
        return Com::E_POINTER;
    *ok = Com::ToVariantBool(answer);
    return Com::S_OK;
}
}

bool CDtmSite::WaitUntil(const std::function<bool()>& condition, System::Milliseconds limit)
{
    // A steady clock, so that setting the system time neither shortens nor stretches the wait.
    const auto begin = std::chrono::steady_clock::now();
    const auto queue = System::TaskQueue::OfThisThread();
    while (!condition())
    {
        // Comes after the condition, so that one which already holds succeeds whatever the limit
        // is. The time is looked at only between two runs of the queue, so the wait can last
        // somewhat longer than the limit.
        if (limit != System::forever && std::chrono::steady_clock::now() - begin > limit)
            return false;
        // Only a call can bring news, but for the user's wish to stop.
        constexpr System::Milliseconds interval(50);
        if (System::Wait(*queue, interval))
            queue->RunWaiting();
    }
    return true;
}

std::optional<bool> CDtmSite::GetOutcome(const std::string& invokeId) const
{
    // An outcome is not removed once it is noted. A request that reused an id would find the old
    // result here at once.
    const auto found = m_outcomes.find(invokeId);
    return found == m_outcomes.end() ? std::nullopt : std::optional(found->second);
}

bool CDtmSite::Save()
{
    // The DTM writes to a stream of its own, and the stored data is replaced only after success. A
    // failed attempt leaves the last good data set in place.
    const Com::Ptr<Com::IStream> stream = Com::CreateMemoryStream();
    const bool isSaved = m_dtm && Com::Succeeded(m_dtm->Save(stream.Get(), true));
    if (isSaved)
        m_stored = Com::ReadWhole(*stream);
    return isSaved;
}

HRESULT CDtmSite::SaveRequest(BSTR, VARIANT_BOOL* ok)
{
    return Return(ok, Save());
}

HRESULT CDtmSite::LockDataSet(BSTR, VARIANT_BOOL* ok)
{
    // One flag without owner or count: the first call answers true, a second one before the
    // unlocking answers false.
    return Return(ok, !std::exchange(m_isLocked, true));
}

HRESULT CDtmSite::UnlockDataSet(BSTR, VARIANT_BOOL* ok)
{
    // False when there was no lock to give back.
    return Return(ok, std::exchange(m_isLocked, false));
}

HRESULT CDtmSite::GetXMLSchemaPath(BSTR* path)
{
    return Com::Return(path, (System::ProgramFile().parent_path() / "Schemas").string());
}

HRESULT CDtmSite::Finish(BSTR invokeId, VARIANT_BOOL success)
{
    // Functions, uploads and downloads share this map, so their ids must differ across all three
    // kinds.
    m_outcomes[ToText(invokeId)] = success == Com::VARIANT_TRUE;
    return Com::S_OK;
}

HRESULT CDtmSite::OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL success)
{
    return Finish(invokeId, success);
}

HRESULT CDtmSite::OnUploadFinished(BSTR invokeId, VARIANT_BOOL success)
{
    return Finish(invokeId, success);
}

HRESULT CDtmSite::OnDownloadFinished(BSTR invokeId, VARIANT_BOOL success)
{
    return Finish(invokeId, success);
}

HRESULT CDtmSite::OnPreparedToRelease(BSTR)
{
    m_isPreparedToRelease = true;
    return Com::S_OK;
}

HRESULT CDtmSite::OnPreparedToReleaseCommunication(BSTR)
{
    m_isPreparedToReleaseCommunication = true;
    return Com::S_OK;
}

HRESULT CDtmSite::OnErrorMessage(BSTR, BSTR message)
{
    ReportError(ToText(message));
    return Com::S_OK;
}

void CDtmSite::ReportError(const std::string& error)
{
    // The whole text has to match for it to pass as advice. An error counts from here on, even if
    // EndRequest later drops its text.
    if (error != m_advice)
        ++m_errors;
    if (m_isInRequest)
        m_keptErrors.push_back(error);
    else
        Tell(error);
}

void CDtmSite::EndRequest(bool hasFailed)
{
    m_isInRequest = false;
    // Of three errors of a failed request the first two are told. After a success all of them are.
    if (hasFailed && m_keptErrors.size() > 1)
        m_keptErrors.pop_back();
    // The list is emptied before the first text is told, so that the next request starts with
    // none.
    for (const std::string& error : std::exchange(m_keptErrors, {}))
        Tell(error);
}

void CDtmSite::Tell(const std::string& error)
{
    m_console.Say(error);
    if (m_windows.tell)
        m_windows.tell(error);
}

HRESULT CDtmSite::OnParameterChanged(BSTR, BSTR)
{
    if (m_windows.rename)
        m_windows.rename();
    return Com::S_OK;
}

HRESULT CDtmSite::OnProgress(BSTR, BSTR title, std::int16_t percent, VARIANT_BOOL show)
{
    // Only the show flag decides: 100 percent with the flag set still counts as being at work.
    m_isAtWork = show == Com::VARIANT_TRUE;
    m_console.ShowProgress(ToText(title), percent, show == Com::VARIANT_TRUE);
    return Com::S_OK;
}

HRESULT CDtmSite::OnPrint(BSTR, BSTR functionCall)
{
    if (m_windows.print)
        m_windows.print(ToText(functionCall));
    else
        m_console.Say("To print, start the frame with --print FILE.");
    return Com::S_OK;
}

HRESULT CDtmSite::UserDialog(BSTR, BSTR userMessage, BSTR* answer)
{
    const std::string message = ToText(userMessage);
    // The callback gets the message as XML and has to return a complete response document, which
    // goes to the DTM as it is.
    if (m_answer)
        return Com::Return(answer, m_answer(message));
    // Nobody is there to answer: the text is told, and nothing is done that needs an agreement.
    const Xml::Document document = Xml::Document::Parse(message);
    const std::string title = CXMLUtilities::GetNodeValue(document, "//@title");
    const std::string text = CXMLUtilities::GetNodeValue(document, "//TextLine/@fdt:string");
    m_console.Say(title.empty() ? text : title + ": " + text);
    const bool isQuestion = CXMLUtilities::GetNodeValue(document, "//@messageButtons") != "buttonsOk";
    // A mere notice that is no information counts as an error. A question that gets "nobutton"
    // does not.
    if (!isQuestion && CXMLUtilities::GetNodeValue(document, "//@messageType") != "messageInformation")
        ++m_errors;
    return Com::Return(answer, CreateFdtDocument("x-schema:FDTUserMessageSchema.xml")
                                   .AppendElement("FDTUserMessageResponse")
                                   .SetAttribute("resultMessage", isQuestion ? "nobutton" : "buttonOk")
                                   .Owner()
                                   .ToXmlWithDeclaration());
}

HRESULT CDtmSite::OpenActiveXControlRequest(BSTR, BSTR functionCall, VARIANT_BOOL* ok)
{
    // The test for a callback comes first, because calling an empty std::function throws.
    return Return(ok, m_windows.open && m_windows.open(ToText(functionCall)));
}

HRESULT CDtmSite::CloseActiveXControlRequest(BSTR controlKey, VARIANT_BOOL* ok)
{
    return Return(ok, m_windows.close && m_windows.close(ToText(controlKey)));
}
