#include "Framework/Base/DTMStateMachine.h"
#include "Framework/Base/OnlineStateObserver.h"
#include "Framework/Context/IContainerServices.h"
#include "Framework/Context/IUIManager.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Framework/Documents/DTMProxy.h"
#include "Framework/Documents/DtmDeviceList.h"
#include "Framework/Documents/LinkedDTMList.h"
#include "Framework/Documents/SlaveAddressInfo.h"
#include "Infrastructure/CommunicationErrorDocument.h"
#include "tests/BareDtm.h"
#include "tests/Framework/FdtSchemas.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

using Com::Bstr;
using Com::BSTR;
using Com::HRESULT;
using Com::VARIANT_BOOL;

namespace
{
// A frame of either version that notes what it hears of the DTM's online state.
class CEvents final : public Com::Object<Fdt::IDtmEvents, Fdt::IDtmEvents2>
{
public:
    // This event carries just a flag, so a frame that gets it can't see the step GoingOnline. Both
    // versions' events end in the same string, so a call through the wrong interface fails the
    // comparison as well.
    HRESULT OnOnlineStateChanged(BSTR, VARIANT_BOOL online) override
    {
        heard += online == Com::VARIANT_TRUE ? "online " : "offline ";
        return Com::S_OK;
    }
    HRESULT OnStateChanged(BSTR, BSTR stateTransition) override
    {
        const std::string text = Com::ToText(stateTransition);
        // Needs a living FdtSchemas in the test case, since the schemas are dropped with it.
        CHECK(FdtSchemas::FaultIn(text) == "");
        // Old state, new state and error are joined in the order they are found: an abort while
        // online gives "online communicationSet abort ". Without an error document the third word
        // is missing.
        for (const Xml::Node& value :
             Xml::Document::Parse(text).SelectAll("//@fdt:dtmStateMachine|//@communicationError"))
            heard += value.Value() + " ";
        return Com::S_OK;
    }

    // The remaining events leave no trace in heard, so a test can't notice from it that one of
    // them was called.
    HRESULT OnParameterChanged(BSTR, BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnFunctionChanged(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnInvokedFunctionFinished(BSTR, VARIANT_BOOL) override { return Com::E_NOTIMPL; }
    HRESULT OnApplicationClosed(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnPreparedToRelease(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnPreparedToReleaseCommunication(BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnScanResponse(BSTR, BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnErrorMessage(BSTR, BSTR) override { return Com::E_NOTIMPL; }
    HRESULT OnProgress(BSTR, BSTR, std::int16_t, VARIANT_BOOL) override { return Com::E_NOTIMPL; }
    HRESULT OnUploadFinished(BSTR, VARIANT_BOOL) override { return Com::E_NOTIMPL; }
    HRESULT OnDownloadFinished(BSTR, VARIANT_BOOL) override { return Com::E_NOTIMPL; }
    HRESULT OnPrint(BSTR, BSTR) override { return Com::E_NOTIMPL; }

    std::string heard;
};

// Plays all three parts that COnlineStateObserver takes besides the state tracker, so the text for
// controls and the events for the frame can be read from one object.
class CObservedDtm final : public CBareDtm, public IUIManager
{
public:
    CObservedDtm() : CBareDtm(nullptr) {}

    // Both getters below return the same sink in either version, so a null pointer can't tell the
    // observer which events the frame understands. This answer is the only difference.
    bool IsFdt121() const override { return isFdt121; }
    Com::Ptr<Fdt::IDtmEvents> GetDtmEvents() override { return events; }
    Com::Ptr<Fdt::IDtmEvents2> GetDtmEvents2() override { return events; }

    void NotifyAll(Fdt::Notification notification, const std::string& text) override
    {
        CHECK(notification == Fdt::Notification::DtmInformation);
        // Overwrites, so of several messages in one step the last one counts.
        shown = text;
    }
    void NotifyControl(const std::string&, Fdt::Notification, const std::string&) override {}
    void RegisterControl(const std::string&, const std::string&, const Com::Ptr<Com::IUnknown>&) override {}
    bool UnregisterControl(const std::string&) override { return false; }
    bool HasRegisteredControls() const override { return false; }
    bool CloseActiveXRequest(const std::string&) override { return false; }
    void Terminate() override {}

    Com::Ptr<CEvents> events = Com::Make<CEvents>();
    std::string shown;
    bool isFdt121 = false;
};

// Another device's DTM. What it does with a new address is its own affair.
class CNeighbour final : public Com::Object<Fdt::IDtmParameter>
{
public:
    enum class Manner
    {
        Accepts,
        Refuses,
        // Reports success but stores nothing, so a caller finds out only by reading the parameters
        // again.
        KeepsItsAddress,
        // Fails when asked for its parameters, so there is no document in which an address could
        // be replaced.
        FailsToAnswer
    };

    // Starts with address 1, so that the 9 set later is a real change, and with a tag that has to
    // survive the rewriting of the document.
    explicit CNeighbour(Manner manner) : m_manner(manner)
    {
        CSlaveAddressInfo address;
        address.SetSlaveAddress(1);
        CDTMParameterDocument document;
        document.SetTag("TT-{2}");
        document.SetBusInformation(address);
        m_parameters = document.GetXML();
    }

    HRESULT GetParameters(BSTR path, BSTR* parameters) override
    {
        CHECK(Com::ToText(path) == "FDT");
        return m_manner == Manner::FailsToAnswer ? Com::E_FAIL : Com::Return(parameters, m_parameters);
    }
    HRESULT SetParameters(BSTR, BSTR parameters, VARIANT_BOOL* ok) override
    {
        *ok = Com::ToVariantBool(m_manner != Manner::Refuses);
        if (m_manner == Manner::Accepts)
            m_parameters = Com::ToText(parameters);
        // The call succeeds even for a refusal, which is told in ok alone. A caller that looks
        // only at the HRESULT would miss it.
        return Com::S_OK;
    }

private:
    const Manner m_manner;
    std::string m_parameters;
};

// Keeps count of borrowed DTMs: each one found has to be released once. A tag that isn't found
// isn't counted, so a release after a failed lookup would bring the counter to -1 and fail the
// checks too.
class CTopology final : public IContainerServices
{
public:
    Com::Ptr<Com::IUnknown> GetDTMForSystemTag(const std::string& tag) override
    {
        const auto found = neighbours.find(tag);
        if (found == neighbours.end())
            return nullptr;
        ++borrowed;
        return found->second;
    }
    bool ReleaseDTMForSystemTag(const std::string&) override { return --borrowed == 0; }
    std::vector<std::string> GetLinkedDTMs(const std::string&, const std::string&) override
    {
        // "fails" can't be read and "unknown" isn't in the map, so two of four remain. A readable
        // one comes last, which shows that a failure in between doesn't end the walk.
        return {"accepts", "fails", "unknown", "refuses"};
    }

    bool OpenActiveXRequest(const std::string&) override { return false; }
    bool CloseActiveXRequest(const std::string&, bool) override { return false; }
    bool LockDataSet() override { return false; }
    bool UnlockDataSet() override { return false; }
    std::string UserDialog(const std::string&) override { return {}; }
    Com::Ptr<Fdt::IFdtContainer> GetContainerInterface() override { return nullptr; }
    bool IsProtocolRequired(const std::string&, const std::string&) override { return false; }
    std::vector<std::string> GetChildren(const std::string&) override { return {}; }
    void DeleteChild(const std::string&, const std::string&) override {}
    std::string CreateChild(const std::string&, const std::string&) override { return {}; }

    std::map<std::string, Com::Ptr<CNeighbour>> neighbours{
        {"accepts", Com::Make<CNeighbour>(CNeighbour::Manner::Accepts)},
        {"refuses", Com::Make<CNeighbour>(CNeighbour::Manner::Refuses)},
        {"keeps", Com::Make<CNeighbour>(CNeighbour::Manner::KeepsItsAddress)},
        {"fails", Com::Make<CNeighbour>(CNeighbour::Manner::FailsToAnswer)},
    };
    int borrowed = 0;
};
}

TEST_CASE("frame and controls hear when the DTM goes online or offline")
{
    const FdtSchemas schemas;
    const std::string error = BuildCommunicationErrorXml(Fdt::CommunicationError::Abort, "TT");
    struct Step
    {
        // The state and error go into the machine. The other three are what is expected of it:
        // shown for controls, fdt12 and fdt121 for a frame of that version.
        FdtState state;
        std::string error;
        std::string shown;
        std::string fdt12;
        std::string fdt121;
    };
    // Each step starts from the state that the one before has left. Any error turns
    // CommunicationSet into "Aborted" for controls, even the unreadable "<no", which merely adds
    // no error word for the frame. In the column fdt12, "offline " follows only a previous "online
    // ", so the attempt that fails while going online is not told there.
    const Step steps[] = {
        {FdtState::CommunicationSet, "", "CommunicationSet", "", ""},
        {FdtState::GoingOnline, "", "GoingOnline", "", "communicationSet goingOnline "},
        {FdtState::Online, "", "Online", "online ", "goingOnline online "},
        {FdtState::CommunicationSet, error, "Aborted", "offline ", "online communicationSet abort "},
        {FdtState::GoingOnline, "", "GoingOnline", "", "communicationSet goingOnline "},
        {FdtState::CommunicationSet, "<no", "Aborted", "", "goingOnline communicationSet "},
        {FdtState::Configured, "", "Configured", "", ""},
    };
    for (const bool isFdt121 : {false, true})
    {
        CDTMStateMachine machine;
        // Leads the machine to Configured before the observer exists, so none of these states is
        // reported.
        for (const FdtState state :
             {FdtState::NewCreated, FdtState::NewEnabled, FdtState::Running, FdtState::Configured})
            machine.SetState(state);
        CObservedDtm dtm;
        dtm.isFdt121 = isFdt121;
        {
            // The inner block ends the observer's life before the last check, while the machine
            // and dtm live on.
            const COnlineStateObserver observer(machine.GetStateTracker(), dtm, dtm, dtm);
            for (const Step& step : steps)
            {
                dtm.events->heard.clear();
                machine.SetState(step.state, step.error);
                CHECK(dtm.shown == "<DTMInfo state=\"" + step.shown + "\"/>");
                CHECK(dtm.events->heard == (isFdt121 ? step.fdt121 : step.fdt12));
            }
        }
        dtm.shown.clear();
        // The machine still changes its state, but with the observer gone nothing may reach the
        // controls.
        machine.SetState(FdtState::CommunicationSet);
        CHECK(dtm.shown == "");
    }
}

TEST_CASE("another DTM takes a new address, or the failure is told, and it is always given back")
{
    CTopology topology;
    CSlaveAddressInfo address;
    address.SetSlaveAddress(9);
    struct Case
    {
        std::string tag;
        ErrorCode error;
    };
    // "refuses" and "keeps" end in the same error on different evidence: the first says no, the
    // second says yes and still has address 1 afterwards.
    const Case cases[] = {
        {"accepts", ErrorCode::NotSpecified},
        {"refuses", ErrorCode::ParameterDocumentRejected},
        {"keeps", ErrorCode::ParameterDocumentRejected},
        {"fails", ErrorCode::CaughtComError},
        {"unknown", ErrorCode::DtmNotInTopology},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.tag);
        // Stays at this value when nothing is thrown, which is what the row "accepts" expects.
        ErrorCode error = ErrorCode::NotSpecified;
        try
        {
            // The proxy is a temporary and is gone after this statement, also when it throws.
            // Whatever it borrowed must therefore be back when the counter is checked.
            CDTMProxy(topology, row.tag).SetBusInformation(address);
        }
        catch (...)
        {
            error = CBaseException::FromCurrent().Code();
        }
        CHECK(error == row.error);
        CHECK(topology.borrowed == 0);
    }
    // Only the address was exchanged: the neighbour's tag is still in the document that it was
    // given.
    CHECK(CDTMParameterDocument(CDTMProxy(topology, "accepts").GetParameters()).GetTag() == "TT-{2}");
}

TEST_CASE("the linked DTMs are those that can be read")
{
    constexpr std::string_view hart = "036D1498-387B-11D4-86E1-00E0987270B9";
    CTopology topology;
    CLinkedDTMList list(topology);
    list.Refresh("dtm", "channel", hart);
    REQUIRE(list.GetCount() == 2);
    // Refers to an entry of the list, so it must not be used after the next Refresh, which empties
    // the list.
    CLinkedDTM& linked = list.GetAt(0);
    CHECK(linked.GetTag() == "TT-{2}");
    linked.SetBusInformation("<BusInformation><SlaveAddress slaveAddress='5'/></BusInformation>");
    // The value went in with single quotes and comes back with double ones, so the information is
    // written anew and not handed through as text.
    CHECK(linked.GetBusInformation().find("\"5\"") != std::string::npos);
    CHECK_THROWS_AS(list.GetAt(2), CBaseException);
    // A protocol that isn't supported leaves an empty list, not the entries of the call before.
    CHECK_THROWS_AS(list.Refresh("dtm", "channel", "other"), CBaseException);
    CHECK(list.GetCount() == 0);
    CHECK(topology.borrowed == 0);
}

TEST_CASE("a device list is read with and without prefix")
{
    // Gives "<FDT xmlns=...>" and "<d:FDT xmlns:d=...>". The elements are in the same namespace
    // both times, so a reader that compares the written names would miss the second form.
    for (const std::string prefix : {"", "d:"})
    {
        const std::string declaration = prefix.empty() ? "xmlns" : "xmlns:d";
        const CDtmDeviceList list("<" + prefix + "FDT " + declaration + "='x-schema:DTMDeviceListSchema.xml'><" +
                                  prefix + "DeviceList><" + prefix + "Device/><" + prefix + "Device/></" + prefix +
                                  "DeviceList></" + prefix + "FDT>");
        CHECK(list.GetDevices().size() == 2);
    }
    CHECK_THROWS_AS(CDtmDeviceList("no list"), CBaseException);
}
