/*
 * Puts a DTM into a simulated frame and drives it through the calls that a frame makes, so that
 * tests can be written as short stories. A test calls CreateNew or Open once, may then Connect,
 * and makes requests. The request helpers only tell whether the DTM took the request; what comes
 * of it shows later in the events and errors of the frame, or in a store. So a test goes on with
 * WaitFor or Settle before it looks. The destructor disconnects and releases what the test has
 * left open.
 */
#pragma once

#include "DtmSpecific/TransmitterDTM.h"
#include "Frame/ParentChannel.h"
#include "Platform/Com/Apartment.h"
#include "tests/DeviceModel/TransmitterModel.h"
#include "tests/Framework/DTMFixture.h"

#include <doctest/doctest.h>
#include <optional>

// A control of the DTM, as far as the DTM knows it: it hears the news.
class CView final : public Com::Object<Fdt::IUpdateUI>
{
public:
    Com::HRESULT UpdateUI(std::int32_t notification, Com::VARIANT text) override
    {
        // The notification comes first, then a space and the text: notification 100 with the text
        // "7" is kept as "100 7".
        news.push_back(fmt::format("{} {}", notification, Com::Variant(text).ToText()));
        // The line is already in `news` here, so the callback can count it.
        if (onNews)
            onNews(notification);
        return Com::S_OK;
    }
    auto Count(std::string_view begin) const
    {
        // This compares beginnings only: "100 1" would count "100 12" as well.
        return std::ranges::count_if(news, [&](const std::string& line) { return line.starts_with(begin); });
    }

    DTMFixture::Lines news;
    std::function<void(std::int32_t notification)> onNews;
};

// A frame with one DTM and, when it is connected, a simulated transmitter.
struct Plant
{
    using Bstr = Com::Bstr;
    using Frame = DTMFixture::CFrame;

    static constexpr std::int32_t offline = 1;
    static constexpr std::int32_t online = 2;
    static constexpr std::string_view key = "view";

    using MakeDTM = Com::Ptr<CDTMCore> (*)();

    explicit Plant(MakeDTM make = [] { return Com::Ptr<CDTMCore>(Com::Make<CTransmitterDTM>()); }) : dtm(make())
    {
        frame->dtm = dtm.Get();
        REQUIRE(dtm->Initialize());
    }
    ~Plant()
    {
        // A test may have called Release itself, which leaves this pointer empty.
        if (dtm)
            Release();
        frame->dtm = nullptr;
    }
    Plant(const Plant&) = delete;
    Plant& operator=(const Plant&) = delete;

    // A new instance takes four steps in this order: InitNew, Environment, InitNew with the device
    // type, Config. Open does without the device type and calls Load in place of the first
    // InitNew.
    void CreateNew(std::string_view deviceType = "KV90")
    {
        REQUIRE(dtm->InitNew() == Com::S_OK);
        Begin();
        REQUIRE(Ok([&](auto* ok) { return dtm->InitNew(Bstr(DTMFixture::DeviceType(deviceType)).Get(), ok); }));
        Configure();
    }
    void Open(const std::vector<std::byte>& stored)
    {
        REQUIRE(dtm->Load(Com::CreateMemoryStream(stored).Get()) == Com::S_OK);
        Begin();
        Configure();
    }
    void Connect(std::vector<std::string> options = {})
    {
        // The program comes before its options, so callers pass only switches such as "--log" and
        // a path.
        options.insert(options.begin(), BINARY_DIR "/transmitter");
        channel.emplace(options);
        Connect(channel->GetCommunication());
    }
    // Takes any parent, so a test can bring its own. `channel` is not touched then.
    void Connect(const Com::Ptr<Fdt::IFdtCommunication>& parent)
    {
        isConnected = true;
        REQUIRE(Ok([&](auto* ok) { return dtm->SetCommunication(parent.Get(), ok); }));
    }
    void Disconnect()
    {
        REQUIRE(Ok([&](auto* ok) { return dtm->PrepareToReleaseCommunication(ok); }));
        // HasHeard finds old events, too. A test that connects a second time has to call
        // TakeEvents before, or this wait would end at once with the event of the first time.
        REQUIRE(WaitFor("prepared to release communication"));
        REQUIRE(Ok([&](auto* ok) { return dtm->ReleaseCommunication(ok); }));
        // The channel goes only after the DTM has released the communication that it provides.
        channel.reset();
        isConnected = false;
    }
    void Release()
    {
        if (isConnected)
            Disconnect();
        // There is something to wait for only if the DTM agreed; if it refuses, its reference is
        // dropped all the same.
        if (Ok([&](auto* ok) { return dtm->PrepareToRelease(ok); }))
            CHECK(WaitFor("prepared to release"));
        dtm.Reset();
    }

    // The frame's thread serves the DTM until then.
    static bool WaitUntil(const std::function<bool()>& condition)
    {
        System::Event never;
        // Nobody sets `never`, so each turn lasts up to 5 ms, and 2000 turns make about ten
        // seconds. Running out of turns is no failure by itself: the caller has to check the
        // result.
        for (int i = 0; i < 2000 && !condition(); ++i)
            System::Wait(never, System::Milliseconds(5), System::Serve::Everything);
        return condition();
    }
    // Until the requests made so far are carried out.
    void Settle() const
    {
        // The request shares the event, as it may still run after the wait below has given up.
        // What one of the earlier requests pushes in its turn may land behind this one; that takes
        // a second Settle.
        const auto done = std::make_shared<System::Event>();
        CHECK(dtm->GetWorker().Push(CRequestWorker::Place::Back,
                                    {.run = [done](const std::stop_token&) { done->Set(); }}));
        CHECK(WaitUntil([&] { return done->IsSet(); }));
    }
    // Requests wait until the event is set; it must last until `Settle`, or until another request has been carried out.
    void Occupy(System::Event& end) const
    {
        const auto begun = std::make_shared<System::Event>();
        // At the front it also holds back the requests that are waiting already. While it waits
        // for `end` the worker carries out nothing else, so requests pile up in the queue and a
        // test can see how they are combined.
        CHECK(dtm->GetWorker().Push(CRequestWorker::Place::Front, {.run = [&end, begun](const std::stop_token&) {
                                        begun->Set();
                                        System::Wait(end);
                                    }}));
        // Otherwise a request that goes to the front would overtake it.
        CHECK(WaitUntil([&] { return begun->IsSet(); }));
    }
    bool HasHeard(const std::string& event) const { return std::ranges::count(frame->events, event) > 0; }
    bool WaitFor(const std::string& event) const
    {
        return WaitUntil([&] { return HasHeard(event); });
    }

    static bool Ok(const std::function<Com::HRESULT(Com::VARIANT_BOOL*)>& call) { return DTMFixture::Ok(call); }
    bool Upload(std::string_view id) const
    {
        // The temporary Bstr lives until the end of the whole call, so its pointer holds for as
        // long as the DTM works with it here.
        return Ok([&](auto* ok) { return dtm->UploadRequest(Bstr(id).Get(), nullptr, ok); });
    }
    bool Download(std::string_view id) const
    {
        return Ok([&](auto* ok) { return dtm->DownloadRequest(Bstr(id).Get(), nullptr, ok); });
    }
    bool Cancel(std::string_view id) const
    {
        return Ok([&](auto* ok) { return dtm->CancelAction(Bstr(id).Get(), ok); });
    }
    bool Manage(std::int32_t kind, Fdt::EditSessionAction action, std::string_view data = {}) const
    {
        return Ok([&](auto* ok) {
            return dtm->ManageEditSession(kind, static_cast<std::int32_t>(action), Bstr(data).Get(), ok);
        });
    }
    bool Read(std::uint32_t id) const
    {
        return Ok([&](auto* ok) {
            return dtm->RequestParameterRead(online, Bstr(key).Get(), static_cast<std::int32_t>(id), Com::VARIANT_FALSE,
                                             ok);
        });
    }
    bool Write(std::uint32_t id) const
    {
        return Ok([&](auto* ok) {
            return dtm->RequestParameterWrite(online, Bstr(key).Get(), static_cast<std::int32_t>(id),
                                              Com::VARIANT_FALSE, ok);
        });
    }
    bool StartMethod(std::string_view name) const
    {
        return Ok(
            [&](auto* ok) { return dtm->StartMethod(Bstr(Fdt::onlineUserInterface).Get(), Bstr(name).Get(), ok); });
    }
    // The reason for a refusal.
    std::string Edit(std::int32_t kind, std::uint32_t id, std::string_view value) const
    {
        // The answer is empty when the value was taken, and tests compare it with "".
        return DTMFixture::Answer([&](auto* error) {
            return dtm->SetEngineeringValue(kind, static_cast<std::int32_t>(id), Bstr(value).Get(), error);
        });
    }
    static Bstr MakeCall(std::int32_t functionId)
    {
        return Bstr(fmt::format("<FDT xmlns='x-schema:DTMFunctionCallSchema.xml' "
                                "xmlns:func='x-schema:DTMFunctionsSchema.xml'>"
                                "<FDTFunctionCall func:functionId='{}'/></FDT>",
                                functionId));
    }
    std::string Print(std::int32_t functionId) const
    {
        return DTMFixture::Answer([&](auto* text) { return dtm->GetDocumentation(MakeCall(functionId).Get(), text); });
    }
    std::string GetValue(std::int32_t store, std::uint32_t id) const
    {
        const CVirtualMemory& memory = dtm->GetStore(store);
        // The worker may change values meanwhile. The text is made before the lock ends, so the
        // caller needs none.
        const auto lock = LockValues(memory);
        return memory.GetPrimitiveParameter(id).GetEngineeringValue();
    }
    // As the frame shows it.
    std::string GetTag() const { return dtm->GetStatus().GetTag(); }

    Com::Ptr<CView> Show(std::string_view uiId) const
    {
        const auto view = Com::Make<CView>();
        REQUIRE(Ok([&](auto* ok) {
            // The same text is passed twice, so Hide needs no more than that to find the control
            // again.
            return dtm->RegisterActiveXControl(Bstr(uiId).Get(), Bstr(uiId).Get(), view.As<Com::IUnknown>().Get(),
                                               Com::VARIANT_FALSE, ok);
        }));
        return view;
    }
    void Hide(std::string_view uiId) const
    {
        REQUIRE(Ok([&](auto* ok) { return dtm->UnregisterActiveXControl(Bstr(uiId).Get(), Com::VARIANT_FALSE, ok); }));
    }

    // The order of these members matters. The apartment is made first and goes last, so the COM
    // objects below live within it, and `dtm` goes before the channel and the frame it uses.
    const Com::Apartment apartment;
    const CEnglish english;
    Com::Ptr<Frame> frame = Com::Make<Frame>();
    std::optional<CParentChannel> channel;
    bool isConnected = false;
    Com::Ptr<CDTMCore> dtm;

private:
    void Begin() const
    {
        REQUIRE(Ok([&](auto* ok) { return dtm->Environment(Bstr("tag-1").Get(), frame.Get(), ok); }));
    }
    void Configure() const
    {
        REQUIRE(Ok([&](auto* ok) { return dtm->Config(Bstr(DTMFixture::User("planningEngineer")).Get(), ok); }));
    }
};

// The frame's reply when its user presses this button.
inline std::string Pressed(std::string_view button)
{
    // The button is put in as it is, without escaping: Pressed("buttonYes") gives
    // resultMessage='buttonYes'.
    return fmt::format(
        "<FDT xmlns='x-schema:FDTUserMessageSchema.xml'><FDTUserMessageResponse resultMessage='{}'/></FDT>", button);
}
