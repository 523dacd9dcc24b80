/*
 * Acts as the communication channel of a DTM and carries its HART requests to the transmitter
 * program as lines of text. CParentChannel starts the thread on which a CHartLine lives and keeps
 * an interface to it for other threads. Requests are checked on arrival and queued; Connect()
 * opens the connection, Exchange() writes a command and waits for its answer, and the result goes
 * back to the DTM's sink as XML. Each connection has a new reference, by which queued work notices
 * that its own connection has gone.
 */
#include "Frame/ParentChannel.h"

#include "Frame/TransmitterProgram.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/CommunicationErrorDocument.h"
#include "Infrastructure/Threading/ThreadRunner.h"
#include "Infrastructure/Xml/XmlUtilities.h"
#include "Platform/Com/Proxy.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <cctype>
#include <fmt/format.h>
#include <iostream>
#include <sstream>

namespace
{
using Com::Bstr;
using Com::BSTR;
using Com::HRESULT;
using Com::ToText;
using Com::VARIANT_BOOL;
using Fdt::CommunicationError;
using System::Milliseconds;

constexpr std::string_view parentInformation =
    "<FDT xmlns='x-schema:FDTConnectResponseSchema.xml' xmlns:dtmInfo='x-schema:DTMInformationSchema.xml'>"
    "<ParentVersion><dtmInfo:FDTVersion major='1' minor='2' release='1' build='0'/></ParentVersion></FDT>";

std::string Response(std::string_view content)
{
    return fmt::format("<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml'"
                       " xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>{}</FDT>",
                       content);
}

std::string Failure(CommunicationError error)
{
    return BuildCommunicationErrorXml(error, "transmitter");
}

std::string ReadAttribute(BSTR document, std::string_view path)
{
    const Xml::Document request = Xml::Document::Parse(ToText(document));
    return request ? CXMLUtilities::GetNodeValue(request, path) : std::string();
}

bool IsBytes(std::string_view data)
{
    // "-" stands for no data. Otherwise two hexadecimal digits make a byte: "0A1F" passes, "0A1"
    // does not.
    return data == "-" || (!data.empty() && data.size() % 2 == 0 &&
                           std::ranges::all_of(data, [](unsigned char digit) { return std::isxdigit(digit) != 0; }));
}

// A line of the program as response document; empty when it makes no sense.
std::string ToResponse(const std::string& line, std::string_view reference)
{
    std::istringstream words(line);
    // Words that are missing stay empty and fail the checks below, and a fifth word lands in
    // surplus. "3 0 0 0A1F" is an answer with data, "3 comm 130" a line error; "3 0 0" is refused,
    // because an answer without data has to say "-".
    std::string command, code, status, data, surplus;
    words >> command >> code >> status >> data >> surplus;
    // 256 stands in for text that is no number, so it fails the same comparison as a number that
    // is too large.
    const auto isByte = [](const std::string& text) { return Text::ParseUInt32(text).value_or(256) < 256; };
    const bool isLineError = code == "comm" && data.empty();
    if (!isByte(command) || !isByte(status) || !surplus.empty() || (!isLineError && (!isByte(code) || !IsBytes(data))))
        return {};

    std::string content;
    if (isLineError)
        content = fmt::format("<Status deviceStatus='0'><CommunicationStatus value='{}'/></Status>", status);
    else
        content = fmt::format(
            "{}<Status deviceStatus='{}'><CommandResponse value='{}'/></Status>",
            data == "-" ? std::string() : fmt::format("<fdt:CommunicationData byteArray='{}'/>", data), status, code);
    return Response(fmt::format("<DataExchangeResponse commandNumber='{}' communicationReference='{}'>{}"
                                "</DataExchangeResponse>",
                                command, reference, content));
}

// Everything happens on the channel's own thread. A request is only noted while the DTM waits for its acceptance; the
// work on it, and the answer, come later, one request after the other.
class CHartLine final : public Com::Object<Fdt::IFdtCommunication>
{
public:
    // Has to be constructed on the thread that calls Run(), because m_requests is the queue of the
    // constructing thread.
    CHartLine(CTransmitterProgram& program, Milliseconds timeout, System::Event& end, std::atomic<unsigned>& steps)
        : m_program(program), m_timeout(timeout), m_end(end), m_steps(steps),
          m_requests(System::TaskQueue::OfThisThread())
    {
    }

    void Run()
    {
        // WaitAny() gives the position of what has happened: 0 is m_end, set by the channel's
        // destructor, and 1 is the program.
        while (!m_program.HasEnded() &&
               System::WaitAny({&m_end, &m_program}, System::forever, System::Serve::Everything) != 0)
        {
            m_program.ReadLine();                              // nobody has asked
            m_requests->RunWaiting(System::Serve::Everything); // though it may never stop talking
        }
        // Reached when the program has ended as well as when the channel closes; a DTM that is
        // still connected hears of it either way.
        LoseConnection();
        // When the program ends first, the DTM may still call this object. The thread therefore
        // stays to serve it until the channel closes, and Connect() answers with NoConnection.
        System::Wait(m_end, System::forever, System::Serve::Everything);
    }

    HRESULT Abort(BSTR abort) override
    {
        if (IsConnected(abort))
            Close();
        return Com::S_OK;
    }
    HRESULT ConnectRequest(Fdt::IFdtCommunicationEvents* events, BSTR invokeId, BSTR protocolId, BSTR,
                           VARIANT_BOOL* ok) override
    {
        if (!events || !Text::EqualsIgnoringCase(ToText(protocolId), Fdt::hartProtocolId))
            return Answer(ok, false);
        // The arguments belong to the caller and need not outlive the call, so the work gets its
        // own copies of the strings and its own pointer to the sink.
        return Later(ok, [this, sink = Sink(events), id = ToText(invokeId)] { Connect(sink, id); });
    }
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override
    {
        if (!IsConnected(request))
            return Answer(ok, false);
        // The reference is the one of now. If the connection is closed before the work has its
        // turn, m_reference differs and the request is dropped without an answer.
        return Later(ok, [this, id = ToText(invokeId), reference = m_reference] {
            // Close() resets m_sink, and the response still has to be sent afterwards.
            const Sink sink = m_sink;
            if (reference != m_reference)
                return;
            Close();
            sink->OnDisconnectResponse(Bstr(id).Get(), Bstr(Response("<DisconnectResponse/>")).Get());
        });
    }
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* ok) override
    {
        if (!IsConnected(request))
            return Answer(ok, false);
        const std::string data = ReadAttribute(request, "//@byteArray");
        const std::string command = ReadAttribute(request, "//@commandNumber");
        return Later(ok, [this, id = ToText(invokeId), reference = m_reference, command, data] {
            if (reference != m_reference)
                return;
            const std::string response = Exchange(command, data);
            // The DTM may have aborted while the device was thinking.
            if (reference == m_reference)
                Com::Check(Sink(m_sink)->OnTransactionResponse(Bstr(id).Get(), Bstr(response).Get()));
        });
    }
    HRESULT GetSupportedProtocols(BSTR* protocols) override
    {
        return Com::Return(protocols, fmt::format("<FDT xmlns='x-schema:DTMProtocolsSchema.xml'"
                                                  " xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:BusCategories>"
                                                  "<fdt:BusCategory busCategory='{}'/></fdt:BusCategories></FDT>",
                                                  Fdt::hartProtocolId));
    }
    HRESULT SequenceBegin(BSTR, VARIANT_BOOL* ok) override { return Answer(ok, false); }
    HRESULT SequenceStart(BSTR, VARIANT_BOOL* ok) override { return Answer(ok, false); }
    HRESULT SequenceEnd(BSTR, VARIANT_BOOL* ok) override { return Answer(ok, false); }

private:
    using Sink = Com::Ptr<Fdt::IFdtCommunicationEvents>;

    static HRESULT Answer(VARIANT_BOOL* ok, bool accepted)
    {
        if (!ok)
            return Com::E_POINTER;
        *ok = Com::ToVariantBool(accepted);
        return Com::S_OK;
    }
    HRESULT Later(VARIANT_BOOL* ok, std::function<void()> work)
    {
        // An exception from the work, such as a failed callback to the DTM, closes the connection
        // and goes no further, so the channel's thread carries on.
        m_requests->Post([this, work = std::move(work)] {
            try
            {
                work();
            }
            catch (const std::exception&)
            {
                Close(); // the DTM has gone without a word
            }
        });
        return Answer(ok, true);
    }

    // Whether a request names the open connection.
    bool IsConnected(BSTR request) const
    {
        // m_sink has to be tested as well: without a connection m_reference is empty, and so is
        // what ReadAttribute() gives for a request that can't be parsed, so the two would be
        // equal.
        return m_sink && ReadAttribute(request, "//@communicationReference") == m_reference;
    }
    void Close()
    {
        // Reference and sink are set and cleared together. Clearing the reference also invalidates
        // the work that is still queued for this connection.
        m_reference.clear();
        m_sink.Reset();
    }
    void LoseConnection()
    {
        // Both are copied because Close() clears them. Closing comes before OnAbort(), so that a
        // call the DTM makes in response finds no connection.
        const Sink sink = m_sink;
        const Bstr reference(m_reference);
        Close();
        if (sink)
            sink->OnAbort(reference.Get());
    }

    void Connect(const Sink& sink, const std::string& invokeId)
    {
        // A refusal goes to the DTM by the same callback as a success, only with an error document
        // as the response.
        std::string response;
        if (m_program.HasEnded())
            response = Failure(CommunicationError::NoConnection);
        else if (m_sink)
            response = Failure(CommunicationError::Busy);
        else
        {
            // Set before the DTM is told, so that a request it makes from within the callback
            // already finds its connection open.
            m_sink = sink;
            m_reference = Com::Guid::Create().ToString();
            response = Response(fmt::format("<ConnectResponse communicationReference='{}'/>", m_reference));
        }
        const Bstr id(invokeId);
        if (const auto sink2 = sink.As<Fdt::IFdtCommunicationEvents2>())
            Com::Check(sink2->OnConnectResponse2(id.Get(), Bstr(parentInformation).Get(), Bstr(response).Get()));
        else
            Com::Check(sink->OnConnectResponse(id.Get(), Bstr(response).Get()));
    }

    std::string Exchange(const std::string& command, const std::string& data)
    {
        // An exchange adds two to the count: one here, the other through AtEnd on whichever return
        // is taken.
        ++m_steps;
        const System::AtEnd count([this] { ++m_steps; });
        const auto deadline = std::chrono::steady_clock::now() + m_timeout;
        // Rounded up, so that 0.4 ms left counts as 1 ms and 0 means that the deadline has really
        // passed.
        const auto left = [&] { return std::chrono::ceil<Milliseconds>(deadline - std::chrono::steady_clock::now()); };
        // A late answer left unread would be taken for the new one if the command number is the
        // same. The deadline applies here too, or a program that keeps talking would hold the loop
        // forever.
        while (left() > Milliseconds(0) && m_program.ReadLine())
            ; // came after its time-out
        // Command 3 without data goes out as "3 -".
        m_program.WriteLine(command + ' ' + (data.empty() ? "-" : data));
        for (bool hasComplained = false;;)
        {
            // Calls are served during the wait, so Abort() can close the connection meanwhile,
            // while new requests only join the queue. The channel's end, position 0, is reported
            // as a time-out too.
            if (left() <= Milliseconds(0) || System::WaitAny({&m_end, &m_program}, left(), System::Serve::Calls) != 1)
                return Failure(CommunicationError::Timeout);
            while (const auto line = left() > Milliseconds(0) ? m_program.ReadLine() : std::nullopt)
            {
                // A proper answer to another command is skipped silently, nonsense is reported
                // once per exchange. The space in the comparison keeps command 3 from accepting
                // "33 0 0 -".
                const std::string response = ToResponse(*line, m_reference);
                if (response.empty() && !std::exchange(hasComplained, true))
                    std::cerr << "frame: the transmitter's answer makes no sense: " << line->substr(0, 80) << std::endl;
                else if (!response.empty() && line->starts_with(command + ' '))
                    return response;
            }
            // Asked only after the lines have been read, so an answer that the program gave just
            // before it ended still counts.
            if (m_program.HasEnded())
                return Failure(CommunicationError::NoConnection);
        }
    }

    CTransmitterProgram& m_program;
    const Milliseconds m_timeout;
    System::Event& m_end;
    std::atomic<unsigned>& m_steps;
    const std::shared_ptr<System::TaskQueue> m_requests;
    Sink m_sink; // of the DTM that is connected
    std::string m_reference;
};
}

CParentChannel::CParentChannel(const std::vector<std::string>& command, Milliseconds timeout)
{
    System::Event started;
    // Shared with the thread's function, so that the program lives as long as the CHartLine that
    // refers to it.
    const auto program = std::make_shared<CTransmitterProgram>(command);
    m_thread = RunThread([this, program, timeout, &started] {
        const auto line = Com::Make<CHartLine>(*program, timeout, m_end, m_steps);
        m_communication = Com::ForOtherThreads<Fdt::IFdtCommunication>(line.Get());
        started.Set();
        line->Run();
    });
    // The thread may also end before it has set the event. Waiting for its end too avoids a wait
    // without end, and m_communication is then still empty.
    System::WaitAny({&started, &m_thread.End()});
    if (!m_communication)
        throw CBaseException(ErrorCode::ThreadCreationFailed);
}

CParentChannel::~CParentChannel()
{
    // Has to come before the join, because Run() returns only after this event.
    m_end.Set();
    // Run() may still call the DTM's OnAbort() on its way out. If the DTM lives on the thread that
    // is waiting here, that call can only get through while calls are served.
    m_thread.Join(System::forever, System::Serve::Calls);
}
