/*
 * Puts a CGaugeDTM into a test frame and gives tests short ways to ask and order it. The frame
 * writes down in events, in their order, what the DTM requests and reports, so a test can compare
 * the whole sequence. GaugePlant sets this frame in before it creates the device; ConnectGauge is
 * a step of its own, for tests that need communication.
 */
#pragma once

#include "tests/Framework/Plant.h"
#include "tests/SecondDtm/GaugeDTM.h"

// A frame that also opens controls for the DTM, and keeps its audit trail in transactions.
class CGaugeFrame final : public Com::Extension<DTMFixture::CFrame, Fdt::IFdtActiveX>
{
    using BSTR = Com::BSTR;
    using HRESULT = Com::HRESULT;

    HRESULT OpenActiveXControlRequest(BSTR, BSTR functionCall, Com::VARIANT_BOOL* ok) override
    {
        // Nothing is opened: the request is written down with its function's id, such as "open
        // 22", and reported as done.
        events.push_back(fmt::format("open {}", GetFunctionIdFromFunctionCall(Com::ToText(functionCall))));
        *ok = Com::VARIANT_TRUE;
        return Com::S_OK;
    }
    HRESULT CloseActiveXControlRequest(BSTR, Com::VARIANT_BOOL*) override { return Com::E_FAIL; }
    HRESULT OnStartTransaction(BSTR, Com::VARIANT_BOOL* ok) override { return Note("transaction begins", ok); }
    HRESULT OnEndTransaction(BSTR, Com::VARIANT_BOOL* ok) override { return Note("transaction ends", ok); }
    HRESULT OnAuditTrailEvent(BSTR, BSTR event) override
    {
        // Keeps the display text of the event, which for SetInService falls between the notes that
        // a transaction begins and ends.
        events.push_back(
            Xml::Document::Parse(Com::ToText(event)).Select("//AuditTrailFunctionEvent/@fdt:display").Value());
        return Com::S_OK;
    }

    // An impatient frame: it tries to let go of the gauge while that speaks to its displays.
    HRESULT GetDtmForSystemTag(BSTR tag, Com::IUnknown** child) override
    {
        // Asks for release in the middle of the DTM's own request. CDisplayPort marks the gauge as
        // busy before it looks for its displays, and the event tells whether the DTM refused.
        const auto gauge = Com::Ptr<Com::IPersistStreamInit>(dtm).As<Fdt::IDtm>();
        const bool isReleased = DTMFixture::Ok([&](auto* ok) { return gauge->PrepareToRelease(ok); });
        events.emplace_back(isReleased ? "gauge let go" : "gauge kept");
        return CFrame::GetDtmForSystemTag(tag, child);
    }

    HRESULT Note(std::string_view event, Com::VARIANT_BOOL* ok)
    {
        events.emplace_back(event);
        *ok = Com::VARIANT_TRUE;
        return Com::S_OK;
    }
};

// The frame with a gauge.
struct GaugePlant : Plant
{
    explicit GaugePlant(std::string_view deviceType = "Gauge")
        : Plant([] { return Com::Ptr<CDTMCore>(Com::Make<CGaugeDTM>()); })
    {
        // The frame must know the DTM, because GetDtmForSystemTag asks it for release. An empty
        // device type skips CreateNew and leaves that to the test.
        frame = Com::Make<CGaugeFrame>();
        frame->dtm = dtm.Get();
        if (!deviceType.empty())
            CreateNew(deviceType);
    }
    void ConnectGauge(std::vector<std::string> options = {})
    {
        // The program's path has to stand first, before its options.
        options.insert(options.begin(), SOURCE_DIR "/tests/SecondDtm/Gauge");
        channel.emplace(options);
        Connect(channel->GetCommunication());
    }

    // What a window shows of a parameter.
    std::string GetShown(std::int32_t kind, std::uint32_t id, std::string_view attribute) const
    {
        const std::string data = DTMFixture::Answer([&](auto* text) {
            return dtm->GetParameterDescription(kind, static_cast<std::int32_t>(id), nullptr, text);
        });
        // A missing attribute and an empty one look alike here.
        return Xml::Document::Parse(data).Root().Attribute(attribute).value_or("");
    }
    Xml::Node GetFunction(std::int32_t id, std::string_view phase = "service") const
    {
        const Bstr request(fmt::format("<FDT xmlns='x-schema:FDTOperationPhaseSchema.xml'><OperationPhase "
                                       "operationPhase='{}'/></FDT>",
                                       phase));
        // An id that is not in the answer gives a node that converts to false. The phase matters:
        // in_service is tied to commissioning and service.
        return Xml::Document::Parse(
                   DTMFixture::Answer([&](auto* text) { return dtm->GetFunctions(request.Get(), text); }))
            .Select(fmt::format("//*[@functionId='{}']", id));
    }
    std::string GetStatus(std::int32_t id, std::string_view attribute, std::string_view phase = "service") const
    {
        // "none" tells a missing attribute from one that is there but empty.
        return GetFunction(id, phase).Select("Status").Attribute(attribute).value_or("none");
    }
    bool Invoke(std::int32_t id) const
    {
        return Ok([&](auto* ok) { return dtm->InvokeFunctionRequest(Bstr("1").Get(), MakeCall(id).Get(), ok); });
    }
    std::string GetNote() const
    {
        Com::Variant value;
        CHECK(dtm->GetItem(Bstr("Note").Get(), value.Receive()) == Com::S_OK);
        return value.ToText();
    }
    bool SetNote(std::string_view text) const
    {
        // An empty text amounts to no note, as HasNote sees it.
        return Ok([&](auto* ok) { return dtm->SetItem(Bstr("Note").Get(), Com::Variant(text).Get(), ok); });
    }
};
