/*
 * Turns the parent channel's asynchronous FDT communication into calls that block until the answer
 * comes. Send registers a request under a new id, hands it to the parent and waits; the answer
 * arrives on the events thread, where Answer finds the request, moves the state on and has the
 * waiter woken. m_lock guards the state, the reference and the pending requests, while the parent
 * and the frame are called without it. Initialize has to come before any request, and Uninitialize
 * ends the connection and fails whatever is still waiting.
 */
#include "Framework/HART/CommunicationProvider.h"

#include "Framework/HART/ConnectionXml.h"
#include "Framework/HART/HartXmlBuilder.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/CommunicationErrorDocument.h"
#include "Infrastructure/Logger.h"
#include "Platform/Text/Text.h"

using Com::Bstr;
using Com::BSTR;
using Com::HRESULT;
using Com::VARIANT_BOOL;
using Fdt::IFdtCommunication;

namespace
{
// A failed HRESULT is reported before the flag is looked at. VARIANT_TRUE is -1, so any other
// value in the flag, even 1, counts as a denial.
void CheckAccepted(HRESULT result, VARIANT_BOOL ok = Com::VARIANT_TRUE)
{
    if (Com::Failed(result))
        throw CBaseException(ErrorCode::CaughtComError, std::to_string(result));
    if (ok != Com::VARIANT_TRUE)
        throw CBaseException(ErrorCode::RequestDenied);
}
}

void CCommunicationProvider::Initialize(IConnectionStatus& status, IFdtInterfaceAccess& frame)
{
    Uninitialize();
    ICommunicationEventsReceiver& receiver = *this;
    auto events = std::make_unique<CCommunicationEventsThread>(receiver);
    const std::scoped_lock lock(m_lock);
    m_surroundings = {&status, &frame};
    m_isHurried = false;
    m_events.swap(events); // what it replaces ends without the lock
}

void CCommunicationProvider::Uninitialize()
{
    // Declared outside the block so that the thread is joined at the end of the method, without
    // the lock, which tasks and late calls still running there may need.
    std::unique_ptr<CCommunicationEventsThread> events;
    Surroundings surroundings;
    std::string reference;
    {
        const std::scoped_lock lock(m_lock);
        if (!m_events)
            return;
        surroundings = m_surroundings;
        reference = m_reference;
        // Waiters fail here first, so that those without a connection get Inactive; Enter would
        // mark them as Aborted. Enter posts through m_events, so the move has to follow it.
        FailPending(reference.empty() ? Outcome::Inactive : Outcome::Aborted);
        Enter(FdtState::CommunicationSet);
        events = std::move(m_events);
    }
    try
    {
        const Parent parent = reference.empty() ? nullptr : surroundings.frame->GetFdtCommunication();
        if (parent)
            parent->Abort(Bstr(BuildShutdownAbort(reference)).Get());
    }
    catch (...)
    {
        LogCurrentException(surroundings.status->GetTag());
    }
    StopOptimization();
}

void CCommunicationProvider::StartOptimization()
{
    Parent parent = GetParent(FdtCondition::CommunicationGetSupportedProtocols);
    const std::scoped_lock lock(m_lock);
    // The swap leaves the earlier pointer in the local, which is declared before the lock and so
    // is released after it.
    std::swap(m_heldParent, parent);
}

void CCommunicationProvider::StopOptimization()
{
    Parent parent;
    const std::scoped_lock lock(m_lock);
    std::swap(m_heldParent, parent);
}

std::string CCommunicationProvider::ConnectRequest(std::string_view protocolId, const std::string& request)
{
    const Bstr protocol(protocolId);
    return Send(FdtCondition::CommunicationConnectRequest, "Connect Request", request,
                [&](IFdtCommunication& parent, BSTR invokeId, BSTR document, VARIANT_BOOL* ok) {
                    Com::Ptr<Fdt::IFdtCommunicationEvents> sink;
                    {
                        // Uninitialize may have run on another thread since Register, so m_events
                        // is checked again and the sink copied under the lock.
                        const std::scoped_lock lock(m_lock);
                        CheckInitialized();
                        sink = m_events->Sink();
                    }
                    return parent.ConnectRequest(sink.Get(), invokeId, protocol.Get(), document, ok);
                });
}

std::string CCommunicationProvider::DisconnectRequest(const std::string& request)
{
    return Send(FdtCondition::CommunicationDisconnectRequest, "Disconnect Request", request,
                [&](IFdtCommunication& parent, BSTR invokeId, BSTR document, VARIANT_BOOL* ok) {
                    return parent.DisconnectRequest(invokeId, document, ok);
                });
}

std::string CCommunicationProvider::TransactionRequest(const std::string& request)
{
    return Send(FdtCondition::CommunicationTransactionRequest, "Transaction Request", request,
                [&](IFdtCommunication& parent, BSTR invokeId, BSTR document, VARIANT_BOOL* ok) {
                    return parent.TransactionRequest(invokeId, document, ok);
                });
}

void CCommunicationProvider::Abort()
{
    const Parent parent = GetParent(FdtCondition::CommunicationAbort);
    std::string abort;
    {
        const std::scoped_lock lock(m_lock);
        CheckInitialized();
        // The reference is read before Enter clears it. Enter also fails the requests still
        // waiting, and if the parent reports this abort back, AbortReceived finds the state
        // already closed and ignores it.
        abort = CHartXMLBuilder().BuildAbort(m_reference);
        Enter(FdtState::CommunicationSet);
    }
    Trace("Abort Request", abort, std::source_location::current());
    parent->Abort(Bstr(abort).Get());
}

std::string CCommunicationProvider::GetSupportedProtocols()
{
    Bstr protocols;
    CheckAccepted(
        GetParent(FdtCondition::CommunicationGetSupportedProtocols)->GetSupportedProtocols(protocols.Receive()));
    return protocols.Text();
}

void CCommunicationProvider::SequenceBegin(const std::string& sequence)
{
    Sequence(FdtCondition::CommunicationSequenceBegin, &IFdtCommunication::SequenceBegin, sequence);
}

void CCommunicationProvider::SequenceStart(const std::string& sequence)
{
    Sequence(FdtCondition::CommunicationSequenceStart, &IFdtCommunication::SequenceStart, sequence);
}

void CCommunicationProvider::SequenceEnd(const std::string& sequence)
{
    Sequence(FdtCondition::CommunicationSequenceEnd, &IFdtCommunication::SequenceEnd, sequence);
}

void CCommunicationProvider::Sequence(FdtCondition call, HRESULT (IFdtCommunication::*method)(BSTR, VARIANT_BOOL*),
                                      const std::string& sequence)
{
    const Parent parent = GetParent(call);
    {
        const std::scoped_lock lock(m_lock);
        CheckConnected();
    }
    // Nothing is registered or awaited for a sequence call; the result and this flag are all there
    // is. Starting as false, the flag counts as a refusal if the parent leaves it unset.
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    const HRESULT result = ((*parent).*method)(Bstr(sequence).Get(), &ok);
    CheckAccepted(result, ok);
}

bool CCommunicationProvider::IsConnected() const
{
    {
        const std::scoped_lock lock(m_lock);
        if (!m_events || m_state != FdtState::Online)
            return false;
    }
    // The status learns of changes through posted tasks and can lag behind m_state, so both have
    // to say Online.
    return GetSurroundings().status->GetState() == FdtState::Online;
}

std::string CCommunicationProvider::GetCommunicationReference() const
{
    const std::scoped_lock lock(m_lock);
    return m_reference;
}

SchemaVersion CCommunicationProvider::GetParentSchemaVersion() const
{
    const std::scoped_lock lock(m_lock);
    return m_parentVersion;
}

void CCommunicationProvider::ConnectResponseReceived(const std::string& invokeId, const SchemaVersion& parentVersion,
                                                     const std::string& response)
{
    if (Answer(invokeId, parentVersion, response))
        return;
    // The parent has connected for a request that was given up.
    const std::string reference = ReadCommunicationReference(response);
    // A repeated response that names the current connection must not abort it.
    if (reference.empty() || reference == GetCommunicationReference())
        return;
    if (const Parent parent = GetSurroundings().frame->GetFdtCommunication())
        parent->Abort(Bstr(CHartXMLBuilder().BuildAbort(reference)).Get());
}

void CCommunicationProvider::ResponseReceived(const std::string& invokeId, const std::string& response)
{
    Answer(invokeId, {}, response);
}

void CCommunicationProvider::AbortReceived(const std::string& communicationReference)
{
    const std::scoped_lock lock(m_lock);
    if (!m_events || m_state == FdtState::CommunicationSet || communicationReference != m_reference)
        return;
    EnterForError(Fdt::CommunicationError::Abort);
}

CCommunicationProvider::Surroundings CCommunicationProvider::GetSurroundings() const
{
    const std::scoped_lock lock(m_lock);
    return m_surroundings;
}

CCommunicationProvider::Parent CCommunicationProvider::GetParent(FdtCondition call) const
{
    {
        const std::scoped_lock lock(m_lock);
        CheckInitialized();
    }
    const auto [status, frame] = GetSurroundings();
    status->VerifyCondition(call);
    if (Parent parent = frame->GetFdtCommunication())
        return parent;
    throw CBaseException(ErrorCode::InvalidCommunicationPointer);
}

void CCommunicationProvider::Trace(std::string_view message, const std::string& request,
                                   std::source_location location) const
{
    GetLogger().Log(LogLevel::LibraryTrace, GetSurroundings().status->GetTag(), FormatSourceLocation(location), message,
                    request);
}

template <class Hand>
std::string CCommunicationProvider::Send(FdtCondition call, std::string_view title, const std::string& request,
                                         Hand hand, std::source_location location)
{
    const Parent parent = GetParent(call);
    // Some commands carry passwords.
    const bool isSecret = call == FdtCondition::CommunicationTransactionRequest;
    Trace(title, isSecret ? std::string() : request, location);

    const std::string invokeId = Com::Guid::Create().ToString();
    const Bstr id(invokeId);
    const Bstr document(request);
    // Registered before the hand-over, because the answer can arrive on the events thread before
    // the parent's method returns.
    const SharedItem item = Register(invokeId, call);
    VARIANT_BOOL ok = Com::VARIANT_FALSE;
    const HRESULT result = hand(*parent, id.Get(), document.Get(), &ok);
    // Withdraw returns false when an answer or an abort has already taken the request. Then that
    // outcome counts, not the parent's refusal.
    if ((Com::Failed(result) || ok != Com::VARIANT_TRUE) && Withdraw(invokeId, Fdt::CommunicationError::NoConnection))
        CheckAccepted(result, ok);

    AwaitAnswer(invokeId, *item);
    if (item->outcome != Outcome::Answered)
        throw CBaseException(ErrorCode::NoResponse, std::to_string(static_cast<int>(item->outcome)));
    return item->response;
}

void CCommunicationProvider::AwaitAnswer(const std::string& invokeId, RequestItem& item)
{
    const auto serve = m_dispatchOnWait ? System::Serve::Everything : System::Serve::Calls;
    const bool isEnd = item.call == FdtCondition::CommunicationDisconnectRequest;
    // The result is 0 for finished and 1 for hurried. A hurry doesn't end the wait but grants one
    // more m_hurriedLimit: if the limits were 30 and 5 seconds, a hurry at second 28 would let the
    // wait run until second 33. A disconnect has the short limit from the start.
    const auto news = System::WaitAny({&item.finished, &item.hurried}, isEnd ? m_hurriedLimit : m_answerLimit, serve);
    const bool isHurried = news == 1;
    if (news == 0 || (isHurried && System::Wait(item.finished, m_hurriedLimit, serve)))
        return;
    // An answer may still come between the time-out and this call. Withdraw then returns false,
    // and since the item was filled under the same lock, Send finds its outcome complete.
    const bool isLost = Withdraw(invokeId, Fdt::CommunicationError::Timeout);
    // After a hurry the connection is given up together with the request. A lost connect request
    // has no reference, so there is nothing to abort.
    if (isLost && isHurried && !GetCommunicationReference().empty())
        Abort();
}

void CCommunicationProvider::Hurry()
{
    const std::scoped_lock lock(m_lock);
    for (const auto& [invokeId, item] : m_pending)
        item->hurried.Set();
}

void CCommunicationProvider::HurryFromNowOn()
{
    {
        const std::scoped_lock lock(m_lock);
        // Set before the pending requests are woken: a request registered in between finds the
        // flag in Register, and an earlier one is in m_pending, so none is missed.
        m_isHurried = true;
    }
    Hurry();
}

// The check of the state, its change and the entry into m_pending share one lock, so of two
// simultaneous connect requests the second finds GoingOnline and gets AlreadyConnected.
CCommunicationProvider::SharedItem CCommunicationProvider::Register(const std::string& invokeId, FdtCondition call)
{
    auto item = std::make_shared<RequestItem>(call);
    const std::scoped_lock lock(m_lock);
    if (call == FdtCondition::CommunicationConnectRequest)
    {
        CheckInitialized();
        if (m_state != FdtState::CommunicationSet)
            throw CBaseException(ErrorCode::AlreadyConnected);
        Enter(FdtState::GoingOnline);
    }
    else
    {
        CheckConnected();
        if (call == FdtCondition::CommunicationDisconnectRequest)
            Enter(FdtState::GoingOffline);
    }
    if (m_isHurried)
        item->hurried.Set();
    m_pending.emplace(invokeId, item);
    return item;
}

bool CCommunicationProvider::Answer(const std::string& invokeId, const SchemaVersion& parentVersion,
                                    const std::string& response)
{
    const std::scoped_lock lock(m_lock);
    // Taken out of m_pending first, since finishing may end the connection and fail what is still
    // pending, which would wake this request too early. A found item also means that m_events is
    // set, as Uninitialize empties both under one lock.
    const SharedItem item = Take(invokeId);
    if (!item)
        return false;
    if (item->call == FdtCondition::CommunicationConnectRequest)
        FinishConnect(parentVersion, response);
    else if (item->call == FdtCondition::CommunicationDisconnectRequest)
        FinishDisconnect(response);
    item->response = response;
    item->outcome = Outcome::Answered;
    // The waiting thread goes on when the DTM's status knows what it will find.
    m_events->Post([item] { item->finished.Set(); });
    return true;
}

// True means that this call has taken the request. A lost connect goes back to CommunicationSet
// with an error, a lost disconnect to Online because the connection is still held, and a lost
// transaction leaves the state alone.
bool CCommunicationProvider::Withdraw(const std::string& invokeId, Fdt::CommunicationError reason)
{
    const std::scoped_lock lock(m_lock);
    const SharedItem item = Take(invokeId);
    if (!item)
        return false;
    if (item->call == FdtCondition::CommunicationConnectRequest)
        EnterForError(reason);
    else if (item->call == FdtCondition::CommunicationDisconnectRequest)
        Enter(FdtState::Online);
    return true;
}

void CCommunicationProvider::CheckInitialized() const
{
    if (!m_events)
        throw CBaseException(ErrorCode::NotInitialized);
}

void CCommunicationProvider::CheckConnected() const
{
    CheckInitialized();
    if (m_reference.empty())
        throw CBaseException(ErrorCode::InvalidCommunicationReference);
}

CCommunicationProvider::SharedItem CCommunicationProvider::Take(const std::string& invokeId)
{
    // The entry is removed as it is read, so an answer and a time-out can't both get it. The
    // lookup is in lower case, which the registered keys have to match.
    const auto found = m_pending.extract(Text::ToLower(invokeId));
    return found ? found.mapped() : nullptr;
}

void CCommunicationProvider::FinishConnect(const SchemaVersion& parentVersion, const std::string& response)
{
    m_parentVersion = parentVersion;
    try
    {
        // A response without a reference is a refusal, and its text goes to the status as the
        // error. One that can't be read ends in the catch block as NoConnection.
        m_reference = ReadCommunicationReference(response);
        if (m_reference.empty())
            Enter(FdtState::CommunicationSet, response);
        else
            Enter(FdtState::Online);
    }
    catch (...)
    {
        LogCurrentException();
        EnterForError(Fdt::CommunicationError::NoConnection);
    }
}

void CCommunicationProvider::FinishDisconnect(const std::string& response)
{
    // An unreadable response counts as a failed disconnect, so the connection stays Online with
    // its reference.
    bool isFailure = true;
    try
    {
        isFailure = HasCommunicationError(response);
    }
    catch (...)
    {
        LogCurrentException();
    }
    Enter(isFailure ? FdtState::Online : FdtState::CommunicationSet);
}

void CCommunicationProvider::FailPending(Outcome outcome)
{
    for (const auto& [invokeId, item] : m_pending)
    {
        // Written before the event is set, because the woken thread reads the outcome without the
        // lock.
        item->outcome = outcome;
        item->finished.Set();
    }
    m_pending.clear();
}

void CCommunicationProvider::EndConnection()
{
    m_state = FdtState::CommunicationSet;
    m_reference.clear();
    FailPending(Outcome::Aborted); // the parent answers nothing of this connection any more
}

void CCommunicationProvider::Enter(FdtState state, const std::string& error)
{
    if (m_state == state)
        return;
    if (state == FdtState::CommunicationSet)
        EndConnection();
    m_state = state;
    Tell([state, error](IConnectionStatus& status) { status.SetState(state, error); });
}

// Unlike Enter, this doesn't compare states, so the error is reported even from CommunicationSet.
void CCommunicationProvider::EnterForError(Fdt::CommunicationError reason)
{
    EndConnection();
    Tell([reason](IConnectionStatus& status) {
        status.SetState(FdtState::CommunicationSet, BuildCommunicationErrorXml(reason, status.GetTag()));
    });
}

// Needs m_lock held and m_events set. The task runs on the events thread, so the status can ask
// this object again without running under the caller's lock. The status has to live until
// Uninitialize returns, which waits for posted tasks.
void CCommunicationProvider::Tell(std::function<void(IConnectionStatus&)> news)
{
    m_events->Post([status = m_surroundings.status, news = std::move(news)] {
        try
        {
            news(*status);
        }
        catch (...)
        {
            LogCurrentException();
        }
    });
}
