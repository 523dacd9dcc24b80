/*
 * Tests the HART communication provider and the synchronous access on top of it against a fake
 * parent channel that runs on a thread of its own. A blocking call such as Connect goes from the
 * access to the provider, through a proxy to the frame's thread, and the fake then answers through
 * the event sink, which must wake the waiting caller. The Behaviour set beforehand decides whether
 * the answer is proper, spoiled, refused or absent. CStrictDtm watches the state changes, and the
 * fake keeps the set of open connections. The tests check that errors, aborts, timeouts and
 * shutdowns leave neither a blocked thread nor an open connection.
 */
#include "Framework/HART/CommunicationProvider.h"
#include "Framework/HART/HartAccessSynchron.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/Conversions.h"
#include "Infrastructure/Threading/ThreadRunner.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/Com/Proxy.h"
#include "Platform/Text/Text.h"
#include "Platform/Xml/Xml.h"
#include "tests/BareDtm.h"
#include "tests/TemporaryFolder.h"

#include "Platform/System/Clock.h"

#include <doctest/doctest.h>
#include <fmt/format.h>
#include <fstream>
#include <random>
#include <set>

TEST_SUITE_BEGIN("threads");

using namespace std::chrono_literals;
using Com::Bstr;
using Com::BSTR;
using Com::HRESULT;
using Com::ToText;
using Com::VARIANT_BOOL;
using Events = Com::Ptr<Fdt::IFdtCommunicationEvents>;

namespace
{
// StaySilent has to remain the last value: the stress test draws a number from 0 up to and
// including it and casts that to a Behaviour.
enum class Behaviour
{
    Answer,
    AnswerAtOnce, // before the request returns
    AnswerTwice,
    AnswerInUpperCase,
    AnswerNonsense,
    AnswerFailure,
    Refuse,
    Fail,
    StaySilent,
};

std::string Failure()
{
    return "<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:CommunicationError communicationError='busy'/></FDT>";
}

// A parent channel with a device that answers every command with its own request data.
class CFakeParent final : public Com::Object<Fdt::IFdtCommunication>
{
public:
    HRESULT Abort(BSTR abort) override
    {
        Close(ReferenceIn(ToText(abort)));
        return Com::S_OK;
    }
    // The sink arrives only with this request. It is kept because later requests carry none and
    // Lose needs it too, so a connection must have been requested before either can answer.
    HRESULT ConnectRequest(Fdt::IFdtCommunicationEvents* events, BSTR invokeId, BSTR, BSTR request,
                           VARIANT_BOOL* ok) override
    {
        connectRequest = ToText(request);
        m_events = Events(events);
        // Each request gets a fresh reference, so an answer or abort for an earlier connection
        // can't be mistaken for the current one.
        const std::string reference = Com::Guid::Create().ToString();
        return Accept(ok, invokeId, [this, reference](const Events& sink, const std::string& id) {
            // Entered before the answer goes out, so that the connection already counts as open if
            // the sink reacts to it. With AnswerTwice the set still holds it once.
            m_open.insert(reference);
            const std::string response = Spoil(fmt::format("<FDT communicationReference='{}'/>", reference));
            // A connection is dropped if the sink refuses the response, or if the spoiled response
            // doesn't contain the reference, since the DTM could then never name it in order to
            // close it.
            if (Com::Failed(sink->OnConnectResponse(Bstr(id).Get(), Bstr(response).Get())) ||
                response.find(reference) == std::string::npos)
                Close(reference);
        });
    }
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override
    {
        // The reference is read while the request's string is still valid, because the reply
        // usually runs after this call has returned.
        return Accept(ok, invokeId, [this, reference = ReferenceIn(ToText(request))](auto& sink, auto& id) {
            const std::string response = Spoil("<FDT/>");
            // Only a proper answer closes the connection. After a spoiled one the DTM reports a
            // failed disconnection, and the parent must agree that the connection is still there.
            if (response == "<FDT/>")
                Close(reference);
            sink->OnDisconnectResponse(Bstr(id).Get(), Bstr(response).Get());
        });
    }
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override
    {
        // The response echoes the command number and the data, and is spoiled here at once. A
        // behaviour set later doesn't alter it, whereas the connect and disconnect replies look at
        // the behaviour when they run.
        const Xml::Document document = Xml::Document::Parse(ToText(request));
        const std::string response =
            Spoil(fmt::format("<FDT commandNumber='{}' byteArray='{}'><Status deviceStatus='0'><CommandResponse "
                              "value='0'/></Status></FDT>",
                              document.Select("//@commandNumber").Value(), document.Select("//@byteArray").Value()));
        return Accept(ok, invokeId, [response](auto& sink, auto& id) {
            sink->OnTransactionResponse(Bstr(id).Get(), Bstr(response).Get());
        });
    }
    HRESULT GetSupportedProtocols(BSTR* protocols) override { return Com::Return(protocols, "<FDT/>"); }
    HRESULT SequenceBegin(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SequenceStart(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SequenceEnd(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }

    // Tells the DTM that its connection has gone.
    void Lose(const std::string& reference)
    {
        // Closed before the sink is told, so that the connection is already gone from the set
        // whatever the DTM does in response.
        Close(reference);
        m_events->OnAbort(Bstr(reference).Get());
    }
    void LoseAll()
    {
        // The reference is copied because Close erases the very element it was read from, and
        // OnAbort still needs the text. Starting again from the first element each time avoids an
        // iterator that the erasure has invalidated.
        while (!m_open.empty())
            Lose(std::string(*m_open.begin()));
    }
    std::size_t OpenConnections() const { return m_open.size(); }

    // Atomic because the test's thread sets it directly while the frame's thread reads it.
    std::atomic<Behaviour> behaviour = Behaviour::Answer;
    std::string connectRequest;
    System::Event ignored; // a request came while it was to stay silent

private:
    using Reply = std::function<void(const Events&, const std::string& invokeId)>;

    static std::string ReferenceIn(const std::string& document)
    {
        return Xml::Document::Parse(document).Select("//@communicationReference").Value();
    }
    // Replaces a good response by malformed XML or by a well-formed error document. The other
    // behaviours leave it as it is.
    std::string Spoil(const std::string& response) const
    {
        return behaviour == Behaviour::AnswerNonsense  ? "<"
               : behaviour == Behaviour::AnswerFailure ? Failure()
                                                       : response;
    }
    void Close(const std::string& reference) { m_open.erase(reference); }

    // Plays the chosen behaviour for all three kinds of request. Refuse reports false with S_OK,
    // Fail returns E_FAIL although the flag says true, and StaySilent looks accepted but never
    // leads to a reply. The rest run the reply, either inside this call or later from the queue.
    HRESULT Accept(VARIANT_BOOL* ok, BSTR invokeId, const Reply& reply)
    {
        // Read once, so that the decisions below agree even if the test changes the behaviour in
        // the middle of the request.
        const Behaviour now = behaviour;
        if (now == Behaviour::StaySilent)
            ignored.Set();
        *ok = Com::ToVariantBool(now != Behaviour::Refuse);
        std::string id = ToText(invokeId);
        // The DTM has to recognise its own invoke id although the case of the letters has changed.
        if (now == Behaviour::AnswerInUpperCase)
            id = Text::ToUpper(id);
        if (now == Behaviour::AnswerAtOnce)
            reply(m_events, id);
        else if (now != Behaviour::Refuse && now != Behaviour::Fail && now != Behaviour::StaySilent)
            for (int count = now == Behaviour::AnswerTwice ? 2 : 1; count > 0; --count)
                m_queue->Post([sink = m_events, id, reply] { reply(sink, id); });
        return now == Behaviour::Fail ? Com::E_FAIL : Com::S_OK;
    }

    // Taken from the thread that creates the object, which therefore has to be the frame's thread.
    const std::shared_ptr<System::TaskQueue> m_queue = System::TaskQueue::OfThisThread();
    Events m_events;
    std::set<std::string> m_open;
};

// The fake parent on the thread of its frame.
class Frame
{
public:
    // Returns only when the thread has filled in the parent, the proxy and the queue, since the
    // other methods use them without further checks. The parent itself is owned by a local
    // variable of the thread, so the raw pointer is valid only while the queue runs.
    Frame()
    {
        System::Event started;
        m_thread = RunThread([&] {
            const auto parent = Com::Make<CFakeParent>();
            m_parent = parent.Get();
            m_proxy = Com::ForOtherThreads<Fdt::IFdtCommunication>(parent.Get());
            const auto queue = m_queue = System::TaskQueue::OfThisThread();
            started.Set();
            queue->Run();
        });
        System::Wait(started);
    }
    // The queue must be told to quit first, or the join would wait for a loop that doesn't end.
    ~Frame()
    {
        m_queue->Quit();
        m_thread.Join();
    }

    const Com::Ptr<Fdt::IFdtCommunication>& Communication() const { return m_proxy; }
    // Goes round the queue, so it takes effect even while the frame's thread is busy.
    void Behave(Behaviour behaviour) { m_parent->behaviour = behaviour; }
    void WaitForIgnoredRequest() { System::Wait(m_parent->ignored); }
    // Runs the task on the frame's thread, where the parent's set may be touched, and waits for
    // it. That wait is what makes the captures by reference valid.
    template <class Task>
    void Run(Task task)
    {
        System::Event done;
        m_queue->Post([&] {
            task(*m_parent);
            done.Set();
        });
        System::Wait(done);
    }
    std::size_t OpenConnections()
    {
        std::size_t count = 0;
        Run([&](CFakeParent& parent) { count = parent.OpenConnections(); });
        return count;
    }

private:
    CFakeParent* m_parent = nullptr;
    Com::Ptr<Fdt::IFdtCommunication> m_proxy;
    std::shared_ptr<System::TaskQueue> m_queue;
    System::Thread m_thread;
};

// Notes what the DTM's status is told and tells the frame, which is busy with calls of its own. The life cycle doesn't
// have every transition.
class CStrictDtm final : public CBareDtm
{
public:
    using CBareDtm::CBareDtm;

    // Lets a connection go from CommunicationSet through GoingOnline to Online, and from Online to
    // GoingOffline. GoingOffline may return to Online, as after a failed disconnection, and
    // CommunicationSet may follow any state. Anything else counts as a violation.
    void SetState(FdtState state, const std::string& error) override
    {
        using enum FdtState;
        const FdtState old = GetState();
        // Repeating a state isn't a transition. It also leaves lastError alone, so an earlier
        // reason isn't overwritten.
        if (state == old)
            return;
        const bool isAllowed = state == CommunicationSet || (old == CommunicationSet && state == GoingOnline) ||
                               (old == GoingOnline && state == Online) || (old == GoingOffline && state == Online) ||
                               (old == Online && state == GoingOffline);
        violations += !isAllowed;
        lastError = error;
        Bstr answer;
        // This call needs the frame's thread to answer. If the notifier held a lock that this
        // thread is waiting for, the two would block each other here.
        if (const auto frame = GetFdtCommunication())
            frame->GetSupportedProtocols(answer.Receive());
        CBareDtm::SetState(state, error);
    }

    int violations = 0;
    std::string lastError;
};

struct Transport
{
    // The limit is how long a request waits for its answer. The generous default means that a test
    // which doesn't ask for a timeout can't run into one by chance.
    explicit Transport(System::Milliseconds limit = 10s) : provider(limit, 20ms)
    {
        provider.Initialize(dtm, dtm);
        access.SetCommunicationProvider(&provider);
    }

    // The frame comes first because the DTM takes its proxy, and it goes last, so the parent's
    // thread still runs while the provider and the DTM are destroyed.
    Frame frame;
    CStrictDtm dtm{frame.Communication()};
    CCommunicationProvider provider;
    CHartAccessSynchron access;
};

// The code of the failure, and its description where it is short; empty for success.
template <class Call>
std::string FailureOf(Call call)
{
    try
    {
        call();
        return {};
    }
    catch (...)
    {
        const CBaseException error = CBaseException::FromCurrent();
        const std::string& description = error.GetDescription();
        // Descriptions of 20 characters or more become "...", which keeps the tests independent of
        // long messages. An empty one leaves the blank after the code, as in "567 ".
        return fmt::format("{} {}", static_cast<int>(error.Code()), description.size() < 20 ? description : "...");
    }
}

// The fake echoes the data, so "41BC" goes out as the bytes 41 and BC and must come back as the
// same text.
std::string Exchange(CHartAccessSynchron& access, std::string_view data)
{
    return CConversions::to_hex_string(access.DataExchange(3, CConversions::to_byte_array(data)).bytes);
}
}

TEST_CASE("a connection takes any way of answering, and the frame learns why there is none")
{
    struct Row
    {
        Behaviour behaviour;
        std::string failure;
        std::string told; // to the frame
    };
    // The number is the error code and the rest its description. For Fail that is E_FAIL,
    // 0x80004005, written as a signed decimal number.
    const Row rows[] = {
        {Behaviour::Answer, "", ""},
        {Behaviour::AnswerAtOnce, "", ""},
        {Behaviour::AnswerTwice, "", ""},
        {Behaviour::AnswerInUpperCase, "", ""},
        {Behaviour::AnswerNonsense, "526 ...", "noConnection"},
        {Behaviour::AnswerFailure, "563 busy", "busy"},
        {Behaviour::Refuse, "567 ", "noConnection"},
        {Behaviour::Fail, "549 -2147467259", "noConnection"},
        {Behaviour::StaySilent, "568 0", "timeout"},
    };
    for (const Row& row : rows)
    {
        CAPTURE(static_cast<int>(row.behaviour));
        // Only the silent parent gets a short limit, to reach the timeout quickly. In the other
        // rows an answer that got lost would show up as a wrong result after ten seconds.
        Transport transport(row.behaviour == Behaviour::StaySilent ? 20ms : 10s);
        transport.frame.Behave(row.behaviour);
        CHECK(FailureOf([&] { transport.access.Connect(); }) == row.failure);
        CHECK(transport.access.IsConnected() == row.failure.empty());
        if (row.failure.empty())
        {
            CHECK(Exchange(transport.access, "41BC") == "41BC");
            // A second connection is refused with an error of its own, and the first must survive
            // that, since it is properly disconnected next.
            CHECK(FailureOf([&] { transport.access.Connect(); }) == "2402 ");
            transport.access.Disconnect();
        }
        CHECK_FALSE(transport.access.IsConnected());
        transport.provider.Uninitialize();
        // For the rows that succeed the text is empty, which is found in any string, so only the
        // failures are really compared here.
        CHECK(transport.dtm.lastError.find(row.told) != std::string::npos);
        CHECK(transport.frame.OpenConnections() == 0);
        CHECK(transport.dtm.violations == 0);
    }
}

TEST_CASE("the system tag is sent when the installed schema and the parent know it")
{
    Transport transport;
    transport.access.SetConnectionParameters({"T", 63, "S", {1, 2, 1, 0}});
    const auto connect = [&] {
        transport.access.Connect();
        transport.access.Disconnect();
        std::string request;
        // Fetched on the frame's thread, because the string is written there and has no protection
        // of its own.
        transport.frame.Run([&](CFakeParent& parent) { request = parent.connectRequest; });
        CHECK(request.find("shortAddress=\"63\"") != std::string::npos);
        return request.find("systemTag=\"S\"") != std::string::npos;
    };
    CHECK_FALSE(connect());

    const TemporaryFolder folder;
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // the loader reads the folder.
    std::ofstream(folder.path / "FDTHARTCommunicationSchema.xml")
        << "<Schema xmlns='urn:xdr'><ElementType name='FDT'><AttributeType name='schemaVersion' default='1.21'/>"
           "<attribute type='schemaVersion'/></ElementType>"
           "<ElementType name='ConnectRequest'/><ElementType name='ShortAddress'/></Schema>";
    REQUIRE(GetXMLLoader().LoadSchemasFromFolder(folder.path, Subfolders::Skip));
    transport.access.SetConnectionParameters({"T", 63, "S", {1, 2, 1, 0}});
    CHECK(connect());
    // The fake's connect response names no schema version. One such answer is enough for the tag
    // to be left out of the next request.
    CHECK_FALSE(connect()); // the parent has turned out to be older
    // The loader is shared by the whole program, so the schema would otherwise still be known to
    // later tests.
    GetXMLLoader().Reset();
}

TEST_CASE("a failed transaction or disconnection leaves the connection open")
{
    Transport transport(100ms);
    transport.access.Connect();
    for (const Behaviour behaviour : {Behaviour::AnswerNonsense, Behaviour::AnswerFailure, Behaviour::Refuse,
                                      Behaviour::Fail, Behaviour::StaySilent})
    {
        CAPTURE(static_cast<int>(behaviour));
        transport.frame.Behave(behaviour);
        CHECK(FailureOf([&] { Exchange(transport.access, "00"); }) != "");
        CHECK(FailureOf([&] { transport.access.Disconnect(); }) != "");
        transport.frame.Behave(Behaviour::Answer);
        // Nothing reconnects within the loop: this exchange succeeds only if the failed
        // transaction and the failed disconnection have both left the original connection usable.
        CHECK(Exchange(transport.access, "01") == "01");
    }
}

TEST_CASE("an abort from either side and the end of the communication wake the waiting thread")
{
    // Starts a call that gets no answer, interrupts it from this thread and returns the waiting
    // thread's failure. The results differ in the number after 568: 3 for a broken transaction, 1
    // for a connection attempt that was ended, and 0 for a timeout.
    const auto waitDuring = [](bool connected, auto interrupt) {
        Transport transport;
        std::string reference;
        if (connected)
        {
            transport.access.Connect();
            reference = transport.provider.GetCommunicationReference();
        }
        transport.frame.Behave(Behaviour::StaySilent);
        std::string failure;
        const System::Thread waiting([&] {
            failure =
                FailureOf([&] { connected ? (void)Exchange(transport.access, "00") : transport.access.Connect(); });
        });
        // Makes sure that the request has reached the parent, so the interruption hits a call that
        // is waiting and not one that has yet to start.
        transport.frame.WaitForIgnoredRequest();
        CHECK_FALSE(waiting.Join(20ms));
        interrupt(transport, reference);
        // Five seconds is less than the ten seconds of the default limit, so only the interruption
        // can have woken the thread in time.
        CHECK(waiting.Join(5s));
        // Holds after Hurry too: there a transaction that times out ends the connection, unlike
        // the ordinary timeout in the test before.
        CHECK_FALSE(transport.access.IsConnected());
        CHECK(transport.frame.OpenConnections() == 0);
        return failure;
    };
    CHECK(waitDuring(true, [](Transport& transport, auto&) { transport.access.Abort(); }) == "568 3");
    CHECK(waitDuring(true, [](Transport& transport, auto&) { transport.provider.Uninitialize(); }) == "568 3");
    CHECK(waitDuring(false, [](Transport& transport, auto&) { transport.provider.Uninitialize(); }) == "568 1");
    // Who is in a hurry waits a little longer for an answer, and not for one that was lost.
    CHECK(waitDuring(true, [](Transport& transport, auto&) { transport.provider.Hurry(); }) == "568 0");
    CHECK(waitDuring(false, [](Transport& transport, auto&) { transport.provider.HurryFromNowOn(); }) == "568 0");
    CHECK(waitDuring(true, [](Transport& transport, auto&) {
              // The parent answers again so that the disconnection can succeed, but the
              // transaction's answer was dropped earlier and never comes. Disconnecting has to
              // wake the thread that waits for it.
              transport.frame.Behave(Behaviour::Answer);
              transport.access.Disconnect();
          }) == "568 3");
    CHECK(waitDuring(true, [](Transport& transport, const std::string& reference) {
              // An abort that names a different reference must not touch this connection. The
              // second one, with the right reference, ends it.
              transport.frame.Run([](CFakeParent& parent) { parent.Lose("another"); });
              CHECK(transport.access.IsConnected());
              transport.frame.Run([&](CFakeParent& parent) { parent.Lose(reference); });
          }) == "568 3");
}

TEST_CASE("a connection that comes too late is closed again")
{
    Transport transport(20ms);
    System::Event release;
    transport.frame.Behave(Behaviour::Answer);
    // The frame's thread takes the request while it waits, but answers it only afterwards.
    std::string failure;
    const System::Thread waiting([&] { failure = FailureOf([&] { transport.access.Connect(); }); });
    // While it waits, this task serves incoming calls, so the connect request is accepted, but the
    // posted reply stays in the queue until the task returns. By then the 20 ms limit has passed
    // and the caller has given up.
    transport.frame.Run([&](CFakeParent&) { System::Wait(waiting.End(), 5s, System::Serve::Calls); });
    CHECK(waiting.Join(5s));
    CHECK(failure == "568 0");
    // The count is itself a task queued behind the late reply, so it sees the result of that
    // reply: the connection was opened and dropped again.
    CHECK(transport.frame.OpenConnections() == 0);
    transport.access.Connect();
    CHECK(transport.frame.OpenConnections() == 1);
}

TEST_CASE("connections, exchanges, aborts and shutdowns from many threads leave nothing behind")
{
    // Remembered before the inner block and compared after it, when the transport is gone, so that
    // a COM object left alive by this test would show.
    const bool wasInUse = Com::ModuleLock::Any();
    {
        Transport transport(100ms);
        std::atomic<bool> ended = false;
        std::atomic<int> wrongAnswers = 0, exchanges = 0;
        const auto work = [&](unsigned seed) {
            std::minstd_rand random(seed);
            // Failures are expected all the time here. FailureOf swallows them, so a worker
            // carries on with its next attempt until the main thread sets the flag.
            while (!ended)
                FailureOf([&] {
                    const CAutoHARTAccessRelease owner(transport.access, 10s);
                    if (!transport.access.IsConnected())
                        transport.access.Connect();
                    // Eight random hex digits make four bytes. A reply delivered to the wrong
                    // exchange would almost certainly differ and be counted.
                    const std::string data = fmt::format("{:08X}", random());
                    wrongAnswers += Exchange(transport.access, data) != data;
                    ++exchanges;
                    if (random() % 8 == 0)
                        transport.access.Disconnect();
                });
        };
        const System::Thread workers[] = {System::Thread([&] { work(1); }), System::Thread([&] { work(2); }),
                                          System::Thread([&] { work(3); })};
        // Without owning the channel.
        const System::Thread disturber([&] {
            // Aborts, disconnects and loses connections in turn, without taking ownership as the
            // workers do, so these calls fall into the middle of their exchanges.
            while (!ended)
            {
                System::Sleep(3ms);
                transport.access.Abort();
                System::Sleep(3ms);
                FailureOf([&] { transport.access.Disconnect(); });
                System::Sleep(3ms);
                transport.frame.Run([](CFakeParent& parent) { parent.LoseAll(); });
            }
        });
        std::minstd_rand random(4);
        for (int round = 0; round < 500; ++round)
        {
            transport.frame.Behave(static_cast<Behaviour>(random() % (static_cast<int>(Behaviour::StaySilent) + 1)));
            System::Sleep(std::chrono::milliseconds(random() % 3));
            // Alternates the thread that shuts down. In odd rounds it is the frame's own thread,
            // which can't answer requests in the usual way meanwhile, so Uninitialize must not
            // depend on an answer from it.
            if (round % 2 == 0)
                transport.provider.Uninitialize();
            else
                transport.frame.Run([&](CFakeParent&) { transport.provider.Uninitialize(); });
            // Must hold as soon as Uninitialize returns, although the workers and the disturber
            // keep calling.
            CHECK(transport.dtm.GetState() == FdtState::CommunicationSet);
            transport.provider.Initialize(transport.dtm, transport.dtm);
            // Gives the workers a moment with a parent that answers, without which few exchanges
            // would get through.
            transport.frame.Behave(Behaviour::Answer);
            System::Sleep(1ms);
        }
        ended = true;
        for (const System::Thread& worker : workers)
            REQUIRE(worker.Join(20s));
        REQUIRE(disturber.Join(20s));
        transport.provider.Uninitialize();
        // Guards against a run in which every attempt failed, as the check for wrong answers would
        // then prove nothing.
        CHECK(exchanges > 0);
        CHECK(wrongAnswers == 0);
        CHECK(transport.dtm.violations == 0);
        CHECK(transport.frame.OpenConnections() == 0);
    }
    CHECK(Com::ModuleLock::Any() == wasInUse);
}
