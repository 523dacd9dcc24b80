#pragma once

#include "Framework/Context/IConnectionStatus.h"
#include "Framework/Context/IFdtInterfaceAccess.h"
#include "Framework/HART/CommunicationEventsThread.h"
#include "Framework/HART/SchemaVersion.h"
#include "Infrastructure/FdtEnumerations.h"
#include "Infrastructure/Threading/Mutex.h"

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <source_location>

// The DTM's way to its parent channel. A request waits for its answer, and its wait ends whatever happens: with the
// answer, an abort from either side, the end of the communication, or the time limit. The DTM's FDT state follows the
// connection.
//
// One lock guards all state, and nobody else is called while it is held. What changes is told to the DTM's status on
// the events thread, in the order of the changes.
class CCommunicationProvider final : private ICommunicationEventsReceiver
{
public:
    // No channel needs as long as the limit for an answer; it ends the wait for one that was lost.
    explicit CCommunicationProvider(System::Milliseconds answerLimit = std::chrono::minutes(1),
                                    System::Milliseconds hurriedLimit = std::chrono::seconds(5))
        : m_answerLimit(answerLimit), m_hurriedLimit(hurriedLimit)
    {
    }
    ~CCommunicationProvider() { Uninitialize(); }
    CCommunicationProvider(const CCommunicationProvider&) = delete;
    CCommunicationProvider& operator=(const CCommunicationProvider&) = delete;

    // When the frame has set the communication. Both arguments are in use until `Uninitialize` and the requests that it
    // ends have returned.
    void Initialize(IConnectionStatus& status, IFdtInterfaceAccess& frame);
    // Ends the waiting requests, and aborts an open connection.
    void Uninitialize();

    // Whether a waiting thread runs all that is posted to it, and not only the calls into its apartment.
    void SetDispatchMessagesOnWait(bool dispatch) { m_dispatchOnWait = dispatch; }
    // Keeps hold of the parent channel between the requests.
    void StartOptimization();
    void StopOptimization();

    // For one thread at a time, over as many requests as belong together. It may nest.
    bool ObtainOwnership(System::Milliseconds timeout) { return m_ownership.Lock(timeout); }
    void ReleaseOwnership() { m_ownership.Unlock(); }

    // These return the parent's answer, which may report a failure. Without an answer they raise ErrorCode::NoResponse.
    std::string ConnectRequest(std::string_view protocolId, const std::string& request);
    std::string DisconnectRequest(const std::string& request);
    std::string TransactionRequest(const std::string& request);
    // Ends the connection and the requests that wait.
    void Abort();
    // Gives the requests that wait a few more seconds; then they fail, and the connection is aborted.
    void Hurry();
    // Also each further one, until `Initialize`.
    void HurryFromNowOn();

    std::string GetSupportedProtocols();
    void SequenceBegin(const std::string& sequence);
    void SequenceStart(const std::string& sequence);
    void SequenceEnd(const std::string& sequence);

    bool IsConnected() const;
    // Names the connection in requests; empty when there is none.
    std::string GetCommunicationReference() const;
    // Of the last connection's parent.
    SchemaVersion GetParentSchemaVersion() const;

private:
    enum class Outcome
    {
        TimedOut = 0,
        Inactive = 1,
        Aborted = 3,
        Answered
    };

    // A request, as the waiting thread and the events thread share it.
    struct RequestItem
    {
        explicit RequestItem(FdtCondition newCall) : call(newCall) {}

        const FdtCondition call;
        Outcome outcome = Outcome::TimedOut;
        std::string response;
        System::Event finished;
        System::Event hurried;
    };
    using SharedItem = std::shared_ptr<RequestItem>;
    using Parent = Com::Ptr<Fdt::IFdtCommunication>;

    void ConnectResponseReceived(const std::string& invokeId, const SchemaVersion& parentVersion,
                                 const std::string& response) override;
    void ResponseReceived(const std::string& invokeId, const std::string& response) override;
    void AbortReceived(const std::string& communicationReference) override;

    // What `Initialize` was given last.
    struct Surroundings
    {
        IConnectionStatus* status = nullptr;
        IFdtInterfaceAccess* frame = nullptr;
    };

    Surroundings GetSurroundings() const;
    Parent GetParent(FdtCondition call) const;
    void Trace(std::string_view message, const std::string& request, std::source_location location) const;
    // `hand` gives the request to the parent: (parent, invoke id, request, ok).
    template <class Hand>
    std::string Send(FdtCondition call, std::string_view title, const std::string& request, Hand hand,
                     std::source_location location = std::source_location::current());
    SharedItem Register(const std::string& invokeId, FdtCondition call);
    void AwaitAnswer(const std::string& invokeId, RequestItem& item);
    // False when nobody waits for the answer any more.
    bool Answer(const std::string& invokeId, const SchemaVersion& parentVersion, const std::string& response);
    // Gives a request up, unless it has just been answered.
    bool Withdraw(const std::string& invokeId, Fdt::CommunicationError reason);
    void Sequence(FdtCondition call, Com::HRESULT (Fdt::IFdtCommunication::*method)(Com::BSTR, Com::VARIANT_BOOL*),
                  const std::string& sequence);

    // Under the lock.
    void CheckInitialized() const;
    void CheckConnected() const;
    SharedItem Take(const std::string& invokeId);
    void FinishConnect(const SchemaVersion& parentVersion, const std::string& response);
    void FinishDisconnect(const std::string& response);
    void FailPending(Outcome outcome);
    void EndConnection();
    void Enter(FdtState state, const std::string& error = {});
    void EnterForError(Fdt::CommunicationError reason);
    void Tell(std::function<void(IConnectionStatus&)> news);

    const System::Milliseconds m_answerLimit;
    const System::Milliseconds m_hurriedLimit;
    std::atomic<bool> m_dispatchOnWait = false;
    Threading::CMutex m_ownership;

    mutable std::mutex m_lock;
    Surroundings m_surroundings;
    std::unique_ptr<CCommunicationEventsThread> m_events; // only while initialized
    std::map<std::string, SharedItem> m_pending;          // by invoke id in lower case
    FdtState m_state = FdtState::CommunicationSet;
    std::string m_reference;
    bool m_isHurried = false;
    SchemaVersion m_parentVersion;
    Parent m_heldParent;
};
