/*
 * Drives a CChannel through its COM methods, with small fakes standing in for its owner, the frame
 * and the handlers. The Channel fixture wires them together: a call goes into the channel, which
 * may ask the owner for permission or a lock, borrow a child from the container, and pass the
 * request on to the handler. The fakes keep plain counters and the text of the last handler call,
 * and the tests compare these with what the COM call returned. A refusal shows mostly as a false
 * output value next to S_OK, so the tests check both.
 */
#include "Framework/Channel/Channel.h"
#include "Infrastructure/BaseException.h"
#include "tests/BareDtm.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

TEST_SUITE_BEGIN("Framework");

using Com::Bstr;
using Com::HRESULT;
using Com::Ptr;
using Com::VARIANT_BOOL;

namespace
{
// Puts the low 16 bits of the code into a failure HRESULT of the interface-specific facility. Code
// 526, which is 0x20E, becomes 0x8004020E.
constexpr HRESULT Failure(ErrorCode code)
{
    return static_cast<HRESULT>(0x80040000U | static_cast<std::uint16_t>(code));
}

// The attributes are pasted in unescaped, so callers write them as finished XML with single
// quotes. Without them the document carries nothing but the id.
std::string Parameters(std::string_view id, std::string_view attributes = {})
{
    return fmt::format("<FDT xmlns='x-schema:FDTBasicChannelParameterSchema.xml'"
                       " xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><FDTBasicChannel fdt:id='{}' {}/></FDT>",
                       id, attributes);
}

// Another device's DTM, which needs the protocol "P" in the given way.
class CChild final : public Com::Object<Fdt::IDtmParameter>
{
public:
    explicit CChild(std::string need) : m_need(std::move(need)) {}
    // Only the communicationType varies between children, so the text given to the constructor
    // decides alone how the child relates to protocol P.
    HRESULT GetParameters(Com::BSTR, Com::BSTR* parameters) override
    {
        return Com::Return(parameters,
                           "<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:DtmDeviceType><fdt:BusCategories>"
                           "<fdt:BusCategory busCategory='P'><fdt:CommunicationTypeEntry communicationType='" +
                               m_need + "'/></fdt:BusCategory></fdt:BusCategories></fdt:DtmDeviceType></FDT>");
    }
    HRESULT SetParameters(Com::BSTR, Com::BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }

private:
    std::string m_need;
};

// A frame whose other DTMs are named by what they need the protocol for.
class CContainer final : public IContainerServices
{
public:
    // The tag isn't looked up: it becomes the need of a new child, so asking for "required" yields
    // a child that requires P. Each call counts as one loan until ReleaseDTMForSystemTag is
    // called.
    Com::Ptr<Com::IUnknown> GetDTMForSystemTag(const std::string& tag) override
    {
        ++borrowed;
        return Com::Make<CChild>(tag);
    }
    // True only when this return brings the number of loans to zero. One return too many makes the
    // count negative, which a test for zero notices as well.
    bool ReleaseDTMForSystemTag(const std::string&) override { return --borrowed == 0; }

    bool OpenActiveXRequest(const std::string&) override { return false; }
    bool CloseActiveXRequest(const std::string&, bool) override { return false; }
    bool LockDataSet() override { return false; }
    bool UnlockDataSet() override { return false; }
    std::string UserDialog(const std::string&) override { return {}; }
    Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() override { return nullptr; }
    bool IsProtocolRequired(const std::string&, const std::string&) override { return false; }
    std::vector<std::string> GetLinkedDTMs(const std::string&, const std::string&) override { return {}; }
    std::vector<std::string> GetChildren(const std::string&) override { return {}; }
    void DeleteChild(const std::string&, const std::string&) override {}
    std::string CreateChild(const std::string&, const std::string&) override { return {}; }

    int borrowed = 0;
};

class COwner final : public CBareDtm, public IChannelOwner
{
public:
    COwner() : CBareDtm(nullptr) {}

    using CBareDtm::VerifyCondition;
    // Ignores which condition is asked for: the flag rejects all of them. The using declaration
    // above keeps the base class's overloads visible, which this override would otherwise hide.
    void VerifyCondition(FdtCondition) const override
    {
        if (rejectsCalls)
            throw CBaseException(ErrorCode::RejectedByStateMachine);
    }
    std::string GetSystemTag() const override { return systemTag; }

    const IDTMStatus& GetStatus() const override { return *this; }
    IContainerServices& GetContainerServices() override { return container; }
    CRepository& GetRepository() override { return repository; }
    // Locks are counted rather than flagged, so a change that is begun but not ended leaves a
    // value other than zero behind for the tests to find.
    bool BeginChange() override { return ++locks > 0; }
    void EndChange() override { --locks; }
    void PublishChange() override { ++published; }
    void SignalError(const std::string& message) override { lastError = message; }

    CContainer container;
    CRepository repository;
    bool rejectsCalls = false;
    std::string systemTag = "dtm";
    int locks = 0, published = 0;
    std::string lastError;
    // The deleter is empty because the owner is a local variable or a member and is destroyed by
    // its scope. The pointer therefore doesn't keep the owner alive: the owner has to outlive
    // whatever uses the link.
    std::shared_ptr<IChannelOwner> link{static_cast<IChannelOwner*>(this), [](IChannelOwner*) {}};
};

// Accepts everything, and notes what it was asked.
class CHandler final : public IChannelCommunicationHandler, public IChannelTopologyHandler
{
public:
    bool ConnectRequest(Fdt::IFdtCommunicationEvents*, const std::string& id, const std::string& protocol,
                        const std::string& request) override
    {
        return Note("connect " + id + protocol + request);
    }
    bool DisconnectRequest(const std::string& id, const std::string& request) override
    {
        return Note("d" + id + request);
    }
    bool TransactionRequest(const std::string& id, const std::string& request) override
    {
        return Note("t" + id + request);
    }
    void Abort(const std::string& abort) override { Note("abort " + abort); }
    bool SequenceBegin(const std::string& sequence) override { return Note("begin " + sequence); }
    bool SequenceStart(const std::string& sequence) override { return Note("start " + sequence); }
    bool SequenceEnd(const std::string& sequence) override { return Note("end " + sequence); }
    bool SubTopologyScanRequest(const std::string& id) override { return Note("scan " + id); }
    bool ChannelScanRequest(const std::string& id, const std::string& request) override
    {
        return Note("scan " + id + request);
    }
    bool CancelAction(const std::string& id) override { return Note("cancel " + id); }

    // Offers the channel three outcomes to tell apart: no value for "refused", a document for
    // "own", and an empty string for any other protocol. The parameter test shows what the channel
    // makes of each.
    std::optional<std::string> GetChannelParameters(const std::string&, const std::string& protocol) override
    {
        return protocol == "refused" ? std::nullopt : std::optional(protocol == "own" ? "<own/>" : "");
    }
    bool SetChannelParameters(const std::string& id, const std::string& protocol, const std::string&) override
    {
        return Note("set " + id + protocol);
    }
    void OnChildChanged(const std::string&, CDTMProxy&, bool isAdded) override { Note(isAdded ? "added" : "removed"); }
    bool ValidateChild(const std::string&, CDTMProxy&, bool) override { return Note("validate"); }
    // Changes the list in place, so that the test can see whether the changed document is what the
    // caller gets back.
    void SetChildrenAddresses(const std::string&, const CDtmDeviceList& devices) override
    {
        devices.GetDocument().Root().SetAttribute("changed", "1");
    }

    std::string noted;

private:
    // Keeps the last call only, so a test that wants to prove that nothing arrived must clear the
    // text first.
    bool Note(const std::string& call)
    {
        noted = call;
        return true;
    }
};

struct Channel
{
    // One handler object serves both roles. Without handlers the channel gets two null pointers
    // and has to refuse requests by itself.
    explicit Channel(std::int32_t modes = ChannelForCommunication, bool hasHandlers = true)
        : channel(Com::Make<CChannel>(modes, owner.link, hasHandlers ? &handler : nullptr,
                                      hasHandlers ? &handler : nullptr))
    {
        // The id comes first because the channel isn't usable without one: a test below gets
        // NotInitialized from a channel that was never given an id.
        channel->SetChannelId(Bstr("7").Get());
        channel->AddSupportedProtocol(Bstr("P").Get(), Bstr("name").Get());
    }

    std::string Parameters()
    {
        Bstr text;
        channel->GetParameterXML(text.Receive());
        return text.Text();
    }
    // The flag starts as true, so a false result must have been written by the channel. S_OK is
    // expected even when the parameters are rejected. The default protocol is in lower case
    // although "P" was registered, which exercises a comparison that ignores case.
    bool SetParameters(const std::string& text, std::string_view protocol = "p")
    {
        VARIANT_BOOL ok = Com::VARIANT_TRUE;
        CHECK(channel->SetChannelParameters(nullptr, Bstr(protocol).Get(), Bstr(text).Get(), &ok) == Com::S_OK);
        return ok == Com::VARIANT_TRUE;
    }
    bool MayAdd(std::string_view child)
    {
        VARIANT_BOOL allowed = Com::VARIANT_TRUE;
        CHECK(channel->ValidateAddChild(Bstr(child).Get(), &allowed) == Com::S_OK);
        return allowed == Com::VARIANT_TRUE;
    }

    // The order matters: the channel is built last, from the owner's link and the handler's
    // address, and is released first, while both still exist.
    COwner owner;
    CHandler handler;
    Com::Ptr<CChannel> channel;
};
}

namespace
{
// Asks for the interfaces in the order of the template arguments and writes one digit for each, so
// "100000" means that only the first of six was given.
template <class... Interfaces>
std::string Answers(const Com::Ptr<CChannel>& channel)
{
    return (std::string() + ... + (channel.As<Interfaces>() ? '1' : '0'));
}

// The temporary fixture lives until the end of the full expression, so the owner is still there
// while the interfaces are queried.
std::string InterfacesOf(std::int32_t modes)
{
    return Answers<Fdt::IFdtChannel, Fdt::IFdtCommunication, Fdt::IFdtFunctionBlockData, Fdt::IFdtChannelSubTopology,
                   Fdt::IFdtChannelSubTopology2, Fdt::IFdtChannelScan>(Channel(modes).channel);
}
}

TEST_CASE("a channel's modes decide which interfaces it has")
{
    CHECK(InterfacesOf(ChannelForCommunication) == "111111");
    CHECK(InterfacesOf(ChannelForModuleSlot) == "111000");
    CHECK(InterfacesOf(ChannelForProcessValue) == "100000");
}

TEST_CASE("a channel keeps its id and its parameters with the data set")
{
    Channel channel(ChannelForProcessValue);
    // Nobody has set a tag yet: the default is already in the repository once the fixture has
    // given the channel its id, and the id is part of the key.
    CHECK(channel.owner.repository.GetItem("ChannelProperty::7::tag").ToText() == "CHANNEL_TAG");
    // An id can be given only once. The second call has no effect, as the id 7 in the parameters
    // and in the path below shows.
    channel.channel->SetChannelId(Bstr("8").Get());
    channel.channel->SetChannelTag(Bstr("T").Get());
    CHECK(channel.Parameters().find("fdt:tag=\"T\" fdt:id=\"7\"") != std::string::npos);
    Bstr path;
    channel.channel->GetChannelPath(path.Receive());
    CHECK(path.Text() == "dtm/7");

    const auto set = [&](std::string_view attributes) {
        return channel.channel->SetParameterXML(Bstr(Parameters("7", attributes)).Get());
    };
    // A slash in the tag makes the whole document invalid, and the earlier tag "T" stays.
    CHECK(set("fdt:tag='a/b'") == Failure(ErrorCode::InvalidXml));
    CHECK(channel.Parameters().find("\"T\"") != std::string::npos);
    // The protection starts after the document that brings it: this call still changes the tag to
    // "U", and only the next one is refused.
    CHECK(set("fdt:tag='U' protectedByChannelAssignment='true'") == Com::S_OK);
    CHECK(channel.Parameters().find("\"U\"") != std::string::npos);
    CHECK(set("fdt:tag='V'") == Failure(ErrorCode::ChannelProtected));

    COwner owner;
    const auto unnamed = Com::Make<CChannel>(ChannelForCommunication, owner.link, nullptr, nullptr);
    Bstr text;
    CHECK(unnamed->GetParameterXML(text.Receive()) == Failure(ErrorCode::NotInitialized));
    CHECK(unnamed->GetSupportedProtocolsXML(text.Receive()) == Failure(ErrorCode::NotInitialized));
}

TEST_CASE("requests reach the handler when state and protocol allow")
{
    Channel channel;
    const auto connect = [](Channel& to, std::string_view protocol) {
        VARIANT_BOOL ok = Com::VARIANT_TRUE;
        CHECK(to.channel->ConnectRequest(nullptr, Bstr("i").Get(), Bstr(protocol).Get(), Bstr("r").Get(), &ok) ==
              Com::S_OK);
        return ok == Com::VARIANT_TRUE;
    };
    // The protocol matches regardless of case, but the handler gets it as the caller wrote it:
    // "i", "p" and "r" are noted as "connect ipr".
    CHECK(connect(channel, "p"));
    CHECK(channel.handler.noted == "connect ipr");
    CHECK_FALSE(connect(channel, "Q"));
    // The owner now throws from VerifyCondition. The exception must not cross the COM boundary:
    // the lambda still expects S_OK, with a false result.
    channel.owner.rejectsCalls = true;
    CHECK_FALSE(connect(channel, "p"));
    Channel bare(ChannelForCommunication, false);
    CHECK_FALSE(connect(bare, "p"));
    // The owner still rejects calls here, yet the missing output pointer decides the return value,
    // since there is nowhere to write a false result.
    CHECK(channel.channel->ConnectRequest(nullptr, nullptr, nullptr, nullptr, nullptr) == Com::E_POINTER);
}

TEST_CASE("parameters are taken whole or not at all, and the data set is unlocked again")
{
    Channel channel;
    CHECK(channel.SetParameters(Parameters("7", "fdt:tag='T'")));
    CHECK(channel.handler.noted == "set 7p");
    CHECK(channel.owner.published == 1);
    CHECK(channel.owner.lastError.empty());

    // Cleared so that the three rejections, for another id, an unknown protocol and malformed XML,
    // can be shown to stop before the handler.
    channel.handler.noted.clear();
    CHECK_FALSE(channel.SetParameters(Parameters("8")));
    CHECK_FALSE(channel.SetParameters(Parameters("7"), "Q"));
    CHECK_FALSE(channel.SetParameters("<"));
    CHECK(channel.handler.noted.empty());
    CHECK(channel.owner.lastError == CBaseException(ErrorCode::ChannelParametersRejected).GetErrorMessage());
    // Covers the successful change and the rejected ones alike: each lock taken must have been
    // given back, also when the document was refused.
    CHECK(channel.owner.locks == 0);

    const auto get = [&](std::string_view protocol) {
        Bstr text;
        channel.channel->GetChannelParameters(nullptr, Bstr(protocol).Get(), text.Receive());
        return text.Text();
    };
    CHECK(get("own") == "<own/>");
    CHECK(get("refused").empty());
    // The handler answers with an empty string for "P", upon which the channel supplies its own
    // parameters. That differs from "refused", where the caller gets no text.
    CHECK(get("P") == channel.Parameters());
    // Reading is more lenient than writing: "Q" was rejected by SetParameters above, but its
    // parameters can be read.
    CHECK(get("Q").find("fdt:tag=\"T\"") != std::string::npos);
}

TEST_CASE("a child fits a channel that has the protocol it requires, and is given back to the frame")
{
    Channel channel;
    CHECK(channel.MayAdd("required"));
    CHECK(channel.MayAdd(""));
    // A child that merely supports P doesn't fit, although the channel has P. The need must be
    // "required", while the empty tag passes too.
    CHECK_FALSE(channel.MayAdd("supported"));
    channel.channel->OnRemoveChild(Bstr("any").Get());
    CHECK(channel.handler.noted == "removed");
    // Counts all children borrowed so far, including the one that was turned down, so the refusing
    // path must return its child as well.
    CHECK(channel.owner.container.borrowed == 0);

    Bstr devices;
    CHECK(channel.channel->SetChildrenAdresses(Bstr("<FDT/>").Get(), devices.Receive()) == Com::S_OK);
    CHECK(devices.Text() == "<?xml version=\"1.0\"?><FDT changed=\"1\"/>");
    // Text that isn't XML still gives S_OK, but an empty list, and not the devices left over from
    // the call before.
    CHECK(channel.channel->SetChildrenAdresses(Bstr("no list").Get(), devices.Receive()) == Com::S_OK);
    CHECK(devices.Text().empty());
}
