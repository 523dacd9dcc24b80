/*
 * Drives a small test DTM through its COM interfaces, with a test frame at the other end, and
 * checks what it accepts in which state. The usual path is InitNew, Environment, InitNew with a
 * device type, Config, then perhaps SetCommunication, and at the end PrepareToRelease, whose
 * notice reaches the frame when messages are pumped. The frame records what it hears as lines of
 * events and errors, which the cases compare literally, so both wording and order count. Answers
 * come back through out-parameters, which Ok and Answer turn into a bool or a text. The last case
 * brings its own DTM class with functions that need no control.
 */
#include "Framework/Core/FunctionManagerImpl.h"
#include "Framework/Core/UIManager.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Com/Apartment.h"
#include "Platform/System/Files.h"
#include "tests/Framework/DTMFixture.h"
#include "tests/Logged.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

using namespace DTMFixture;
using enum FdtState;

TEST_CASE("a DTM is created, changed, saved, released, and opened again as it was stored")
{
    Project first;
    REQUIRE(first.CreateNew());
    CHECK(first.dtm->GetStatus().GetState() == Configured);
    first.dtm->tag.SetValue("TT-101");
    first.dtm->value.Set("stored");
    // The lock encloses the whole sequence: the frame has stored the data before the DTM gives the
    // data set back, as the expected events show.
    first.dtm->LockPublishUnlockSequence();
    // This value comes after the save and its modified flag is cleared by hand, so IsDirty answers
    // S_FALSE. The project that is opened below must therefore show "stored" and not "given up".
    first.dtm->value.Set("given up");
    first.dtm->value.isModified = false; // as an edit that is not applied
    CHECK(first.frame->TakeEvents() == Lines{"lock", "save request", "parameter changed", "saved", "unlock"});
    CHECK(first.dtm->IsDirty() == Com::S_FALSE);
    CHECK(first.PrepareToRelease());
    CHECK_FALSE(first.frame->isLocked);
    // Two references hold the DTM, the test's and the frame's. PrepareToRelease has only been
    // accepted so far, and its notice comes with the pump, so the object may be looked for as gone
    // only after both are dropped and the messages have run.
    first.dtm = nullptr;
    CHECK(first.isAlive); // until the frame has been told
    first.frame->dtm = nullptr;
    Project::Pump();
    CHECK(first.frame->events.back() == "prepared to release");
    CHECK_FALSE(first.isAlive);

    Project second;
    REQUIRE(second.Open(first.frame->stored));
    CHECK(second.dtm->starts == 1);
    CHECK(second.dtm->tag.GetValue() == "TT-101");
    CHECK(second.dtm->value.text == "stored");
    CHECK(second.dtm->GetDeviceType().GetVerInfo_Name() == "A");
    CHECK(second.dtm->IsDirty() == Com::S_FALSE);
    // Saving right after loading must give the same bytes again, so loading neither changes nor
    // loses anything that is stored.
    CHECK(second.SaveCopy() == first.frame->stored);
}

TEST_CASE("a call in the wrong state is refused and changes nothing")
{
    Project project;
    CTestDTM& dtm = *project.dtm;
    // Takes the state before the call and compares it afterwards, so a call that answers false but
    // still moves the DTM on counts as a failure. The && makes sure that the second reading comes
    // after the call.
    const auto refuses = [&](const std::function<bool()>& call) {
        const FdtState before = dtm.GetStatus().GetState();
        return !call() && dtm.GetStatus().GetState() == before;
    };
    const auto setCommunication = [&] { return Ok([&](auto* ok) { return dtm.SetCommunication(nullptr, ok); }); };
    const auto getParameters = [&] { return Answer([&](auto* text) { return dtm.GetParameters(nullptr, text); }); };
    // From here the case walks through the states. After a step that succeeds it tries calls that
    // belong to another state, so the order of the lines is part of the test: moving one changes
    // the state in which it is tried.
    CHECK(refuses([&] { return project.Environment(); }));
    REQUIRE(dtm.InitNew() == Com::S_OK);
    CHECK(refuses([&] { return project.InitNew(); }));
    CHECK(refuses([&] { return dtm.InitNew() == Com::S_OK; }));
    REQUIRE(project.Environment());
    CHECK(refuses([&] { return project.Config(); }));
    REQUIRE(project.InitNew());
    CHECK(refuses([&] { return project.PrepareToRelease(); }));
    // SaveCopy gives no bytes when it is refused, so the lambda turns "not empty" into success for
    // refuses.
    CHECK(refuses([&] { return !project.SaveCopy().empty(); }));
    CHECK(getParameters().empty());
    REQUIRE(project.Config());
    CHECK(refuses([&] { return dtm.Load(Com::CreateMemoryStream().Get()) == Com::S_OK; }));
    // Here the state would allow the call, but the DTM itself declines the communication. It must
    // stay configured, so that the same call can succeed once the flag is set again.
    dtm.takesCommunication = false;
    CHECK(refuses(setCommunication));
    dtm.takesCommunication = true;
    REQUIRE(setCommunication());
    CHECK(refuses([&] { return project.PrepareToRelease(); }));
    // A missing out-parameter is reported as E_POINTER through the HRESULT, because there is no
    // place for an answer.
    CHECK(dtm.GetParameters(nullptr, nullptr) == Com::E_POINTER);
    CHECK(dtm.Config(nullptr, nullptr) == Com::E_POINTER);
    // The notice for the end of the communication is in the frame's events without a pump, unlike
    // the one for the release of the DTM.
    CHECK(Ok([&](auto* ok) { return dtm.PrepareToReleaseCommunication(ok); }));
    CHECK(project.frame->events.back() == "prepared to release communication");
    REQUIRE(Ok([&](auto* ok) { return dtm.ReleaseCommunication(ok); }));
    // Being busy blocks the release even though the state would permit it. The refused call leaves
    // nothing behind, so the same call is accepted as soon as the flag is cleared.
    dtm.GetStatus().SetBusy(true);
    CHECK(refuses([&] { return project.PrepareToRelease(); }));
    dtm.GetStatus().SetBusy(false);
    REQUIRE(project.PrepareToRelease());
    // A release can't be asked for twice or undone by InitNew, neither while its notice is still
    // on its way nor after the pump has delivered it.
    CHECK(refuses([&] { return project.PrepareToRelease(); }));
    CHECK(refuses([&] { return dtm.InitNew() == Com::S_OK; }));
    Project::Pump();
    CHECK(refuses([&] { return dtm.InitNew() == Com::S_OK; }));
    CHECK(refuses([&] { return getParameters().size() > 0; }));
}

TEST_CASE("a device type that is not supported is told to the frame, which can name another")
{
    Project project;
    REQUIRE(project.dtm->InitNew() == Com::S_OK);
    REQUIRE(project.Environment());
    CHECK_FALSE(project.InitNew("C"));
    CHECK(project.frame->errors == Lines{"Device type not supported"});
    // A document that can't be parsed is refused like an unknown type. Neither attempt uses up the
    // state: "B" is accepted afterwards, and starts is 1 because only that attempt started the
    // DTM.
    CHECK_FALSE(Ok([&](auto* ok) { return project.dtm->InitNew(Bstr("<FDT").Get(), ok); }));
    CHECK(project.InitNew("B"));
    CHECK(project.dtm->starts == 1);
}

TEST_CASE("whenever a frame saves that was asked to at the release, it gets the last data, and its lock back")
{
    for (const CFrame::Saves saves : {CFrame::Saves::AtOnce, CFrame::Saves::Later, CFrame::Saves::Never})
    {
        Project project;
        REQUIRE(project.CreateNew());
        project.frame->saves = saves;
        project.dtm->value.Set("last");
        CHECK(project.PrepareToRelease());
        CHECK_FALSE(project.frame->isLocked);
        // A frame that saves later or not by itself is made to save here, after the release was
        // accepted but before the pump. The DTM must still be able to hand out "last" at that
        // moment, although its lock has already been given back.
        if (saves != CFrame::Saves::AtOnce)
            project.frame->Save();
        Project::Pump();
        Project reopened;
        REQUIRE(reopened.Open(project.frame->stored));
        CHECK(reopened.dtm->value.text == "last");
    }
}

TEST_CASE("the frame's parameters are taken all or none, and it is told why not")
{
    // Builds a parameter document that differs only in its tag and in the namespace of its root,
    // so that a row of the table can spoil one thing at a time.
    const auto document = [](std::string_view tag, std::string_view schema = "x-schema:DTMParameterSchema.xml") {
        return fmt::format("<FDT xmlns='{}' xmlns:fdt='x-schema:FDTDataTypesSchema.xml' fdt:storageState='persistent'"
                           " fdt:dataSetState='default'><fdt:DtmDeviceType><fdt:VersionInformation name=''/>"
                           "</fdt:DtmDeviceType><DtmDevice fdt:tag='{}'/></FDT>",
                           schema, tag);
    };
    struct Case
    {
        std::string parameters;
        std::string userLevel;
        bool grantsLock;
        bool isTaken;
        Lines errors;
    };
    const std::string rejected = "The parameter document was not accepted";
    // The same content with other prefixes: the parameter schema is bound to p, and the data types
    // are both the default and d. It must be accepted because names are matched by namespace, not
    // by prefix. The attributes need d since the default namespace does not apply to attributes.
    const std::string head = "<p:FDT xmlns:p='x-schema:DTMParameterSchema.xml' xmlns='x-schema:FDTDataTypesSchema.xml' "
                             "xmlns:d='x-schema:FDTDataTypesSchema.xml' d:storageState='persistent' "
                             "d:dataSetState='default'><DtmDeviceType><VersionInformation name=''/></DtmDeviceType>";
    // Each refused row expects two messages in this order: the particular reason, then the general
    // rejection. The first two rows are taken without a message.
    const Case cases[] = {
        {head + "<p:DtmDevice d:tag='new'/></p:FDT>", "operator", true, true, {}},
        {document("new"), "operator", true, true, {}},
        {document("new"), "observer", true, false, {"Permission not granted due to user level", rejected}},
        {document("new"), "operator", false, false, {GetLanguageText("DATA_SET_IN_USE"), rejected}},
        {document("much too long"), "operator", true, false, {"too long", rejected}},
        {document("new", "x-schema:Other.xml"), "operator", true, false, {"Invalid XML format", rejected}},
        {"<FDT", "operator", true, false, {"Invalid XML format", rejected}},
        {head + "<p:Other d:tag='new'/></p:FDT>", "operator", true, false, {"Invalid XML format", rejected}},
    };
    for (const Case& row : cases)
    {
        CAPTURE(row.parameters);
        Project project;
        // The old tag is what a refused document must leave behind. With it the answer below tells
        // the outcomes apart: "new" and validModified when taken, "old" and default when refused.
        project.dtm->tag.SetValue("old");
        REQUIRE(project.dtm->InitNew() == Com::S_OK);
        REQUIRE(project.Environment());
        REQUIRE(project.InitNew());
        REQUIRE(project.Config(row.userLevel));
        project.frame->grantsLock = row.grantsLock;
        CHECK(row.isTaken ==
              Ok([&](auto* ok) { return project.dtm->SetParameters(nullptr, Bstr(row.parameters).Get(), ok); }));
        CHECK(project.frame->errors == row.errors);
        // The lock is back in both outcomes, also when the document fails after the lock was
        // granted.
        CHECK_FALSE(project.frame->isLocked);
        const std::string answer = Answer([&](auto* text) { return project.dtm->GetParameters(nullptr, text); });
        const Xml::Document now = Xml::Document::Parse(answer);
        CHECK(now.Select("//@fdt:tag").Value() == (row.isTaken ? "new" : "old"));
        CHECK(now.Select("//@fdt:dataSetState").Value() == (row.isTaken ? "validModified" : "default"));
    }
}

TEST_CASE("while the frame says that somebody else has the data set, no parameters are taken")
{
    Project project;
    REQUIRE(project.CreateNew());
    project.frame->Save();
    const std::string before = Answer([&](auto* text) { return project.dtm->GetParameters(nullptr, text); });
    const Xml::Document changed = Xml::Document::Parse(before);
    changed.Select("//DtmDevice").SetAttribute("fdt:tag", "new");
    const auto set = [&] {
        return Ok([&](auto* ok) { return project.dtm->SetParameters(nullptr, Bstr(changed.ToXml()).Get(), ok); });
    };
    // The frame reports that somebody else holds the data set. SetParameters must then fail with
    // messages and leave the document exactly as it was.
    project.dtm->OnLockDataSet(nullptr, nullptr);
    CHECK_FALSE(set());
    CHECK(project.frame->errors.size() == 2);
    CHECK(Answer([&](auto* text) { return project.dtm->GetParameters(nullptr, text); }) == before);

    VARIANT_BOOL ignored = Com::VARIANT_FALSE;
    project.dtm->OnUnlockDataSet(nullptr, nullptr, &ignored);
    // It may look different now, and what it is would be lost.
    CHECK_FALSE(set());
    // After the foreign lock has ended, the DTM needs the user's yes before it goes on with data
    // that may be out of date. With that answer the very same document is taken.
    project.frame->onDialog = [](const std::string&) { return "<FDT resultMessage='buttonYes'/>"; };
    CHECK(set());
    CHECK(project.dtm->tag.GetValue() == "new");
}

TEST_CASE("who calls while the frame is asked for the lock does not wait for that lock")
{
    const Com::Apartment apartment;
    Project project;
    REQUIRE(project.CreateNew());
    // Hands the DTM its own current document, so the outcome depends on the lock and not on the
    // content.
    const auto set = [&] {
        const std::string now = Answer([&](auto* text) { return project.dtm->GetParameters(nullptr, text); });
        return Ok([&](auto* ok) { return project.dtm->SetParameters(nullptr, Bstr(now).Get(), ok); });
    };
    // The frame shows a dialog meanwhile, and another of its threads calls.
    bool isAsked = false;
    bool isSetWithin = true;
    bool isReleasedWithin = true;
    // The reference to this thread's apartment is taken here, when the lambda is made, because the
    // other thread needs it to call back into the thread that owns the DTM.
    project.frame->onLock = [&, frame = Com::ApartmentReference::Current()] {
        // Only the first request for the lock runs the nested attempt. Without this exchange the
        // set at the end of the case would start it again.
        if (std::exchange(isAsked, true))
            return;
        const System::Thread other([&] {
            frame.Call([&] {
                isSetWithin = set();
                isReleasedWithin = project.PrepareToRelease();
                return Com::S_OK;
            });
        });
        // The join has to serve incoming calls: the other thread's call runs on this thread, so a
        // plain wait would hold up both. The nested calls sit on top of the lock request on the
        // same stack and must fail at once, since waiting for it could not end.
        other.Join(System::forever, System::Serve::Everything);
    };
    CHECK(set());
    CHECK_FALSE(isSetWithin);
    CHECK_FALSE(isReleasedWithin);
    CHECK(set());
}

TEST_CASE("a control gives back no other's lock, and learns why a named value can't be set")
{
    Project project;
    REQUIRE(project.CreateNew());
    CTestDTM& dtm = *project.dtm;
    // The second argument clears the dirty state, so the DTM starts this case without unsaved
    // changes.
    dtm.Save(Com::CreateMemoryStream().Get(), true);
    const auto add = [&](std::string_view tag) {
        return Ok([&](auto* ok) {
            return dtm.RegisterActiveXControl(nullptr, Bstr(tag).Get(), Com::CreateMemoryStream().Get(),
                                              Com::VARIANT_TRUE, ok);
        });
    };
    const auto remove = [&](std::string_view tag) {
        return Ok([&](auto* ok) { return dtm.UnregisterActiveXControl(Bstr(tag).Get(), Com::VARIANT_TRUE, ok); });
    };
    CHECK(add("one"));
    // Removing a control that is not registered answers true but must leave the lock alone,
    // because "one" still needs it. Only the removal of "one" gives it back.
    CHECK(remove("unknown"));
    CHECK(project.frame->isLocked);
    CHECK_FALSE(Ok([&](auto* ok) { return dtm.PrepareToDelete(ok); }));
    CHECK(remove("one"));
    CHECK_FALSE(project.frame->isLocked);
    // Without a stream the registration fails completely and leaves neither lock nor control. When
    // just the lock is denied, as for "two" below, the answer is also false, but the control stays
    // registered and can get the lock later.
    CHECK_FALSE(Ok([&](auto* ok) {
        return dtm.RegisterActiveXControl(nullptr, Bstr("none").Get(), nullptr, Com::VARIANT_TRUE, ok);
    }));
    CHECK_FALSE(project.frame->isLocked);
    CHECK_FALSE(dtm.GetUIManager().HasRegisteredControls());
    project.frame->grantsLock = false;
    CHECK_FALSE(add("two"));
    CHECK(dtm.GetUIManager().HasRegisteredControls());
    // It gets the lock later, and gives it back when it goes.
    project.frame->grantsLock = true;
    CHECK(Ok([&](auto* ok) { return dtm.LockDataSet(ok); }));
    CHECK(remove("two"));
    CHECK_FALSE(project.frame->isLocked);

    Com::Variant value;
    CHECK(dtm.GetItem(Bstr("known").Get(), value.Receive()) == Com::S_OK);
    CHECK(value.ToText() == "value");
    // Starts as true so that the check proves that the failing SetItem has written false into it.
    VARIANT_BOOL done = Com::VARIANT_TRUE;
    // The HRESULT is 0x80040000 plus the error number 524, which makes 0x8004020C. The words for
    // it travel separately, in the COM error info.
    CHECK(dtm.SetItem(Bstr("x").Get(), value.Get(), &done) == static_cast<HRESULT>(0x80040000U + 524));
    CHECK(done == Com::VARIANT_FALSE);
    CHECK(Com::TakeErrorInfo().description == "Item was not found in the collection");
    CHECK(Answer([&](auto* text) { return dtm.GetDTMInfo(text); }) ==
          "<DTMInfo state=\"Configured\" dataSetState=\"default\" tag=\"\" deviceDescription=\"\" name=\"A\" "
          "userLevel=\"maintenance\" isPrivateDialogEnabled=\"0\" modifiedInDevice=\"0\"/>");
    CHECK(Answer([&](auto* text) { return dtm.GetActiveXGuid(nullptr, text); }).empty());
}

TEST_CASE("each loss of the connection is logged once, however often the DTM tries again")
{
    Project project;
    REQUIRE(project.CreateNew());
    IDTMStatus& status = project.dtm->GetStatus();
    status.SetState(CommunicationSet);
    // One failed attempt: the state goes to GoingOnline and falls back with a reason. The first
    // round is logged and the second is silent, as the connection has not been up in between. Once
    // Online has been reached, the next fall counts as a new loss.
    const auto tryAgain = [&] {
        status.SetState(GoingOnline);
        status.SetState(CommunicationSet, "<FDT reason='gone'/>");
    };
    CHECK(Logged(tryAgain).find("reason='gone'") != std::string::npos);
    CHECK(Logged(tryAgain).empty());
    status.SetState(GoingOnline);
    CHECK(Logged([&] { status.SetState(Online); }).empty());
    CHECK_FALSE(Logged([&] { status.SetState(CommunicationSet, "<FDT/>"); }).empty());
}

TEST_CASE("requests to the frame reach it while it lets them, and end quietly without one")
{
    Project project;
    IContainerServices& frame = project.dtm->GetContainerServices();
    // Before Environment no frame is known. Requests then end with an empty text or false instead
    // of an exception, so callers need no check of their own.
    CHECK(frame.UserDialog("?").empty());
    CHECK_FALSE(frame.LockDataSet());
    CHECK_FALSE(project.dtm->GetNotification().SignalSaveRequest());
    // What the user should have heard is at least in the log.
    const std::string logged = Logged([&] { project.dtm->GetNotification().SignalError("lost"); });
    CHECK(logged.find("\nlost\n") != std::string::npos);
    REQUIRE(project.CreateNew());
    CHECK(frame.UserDialog("?") == "?!");
    project.dtm->GetNotification().SignalScanResponse("7", "no scan");
    CHECK(project.frame->events.back() == "7 scan");

    // Gives an empty text if nothing is thrown, otherwise code and description: "582 1" is code
    // 582 with the description "1", the channel that is not known yet.
    const auto failure = [](const std::function<void()>& request) {
        try
        {
            request();
            return std::string();
        }
        catch (const CBaseException& error)
        {
            return fmt::format("{} {}", static_cast<int>(error.Code()), error.GetDescription());
        }
    };
    CHECK(failure([&] { frame.GetChildren("1"); }) == "582 1");
    project.dtm->AddChannel("1", 1, nullptr, nullptr);
    CHECK(frame.GetChildren("1") == Lines{"tag-1", "tag-1/1"});
    CHECK(frame.CreateChild("1", "child") == "tag-1/1/child");
    // hr=0 says that the COM call itself went through and that the refusal lay in the frame's
    // answer. Both must end in an exception, here with code 583.
    CHECK(failure([&] { frame.CreateChild("1", ""); }) == "583 IFdtTopology::CreateChild hr=0");
    CHECK(failure([&] { frame.DeleteChild("1", "child"); }) == "583 IFdtTopology::DeleteChild hr=0");
    CHECK(frame.GetDTMForSystemTag("unknown") == nullptr);
    CHECK_FALSE(frame.IsProtocolRequired("unknown", "HART"));

    CLinkedDTMList& neighbours = project.dtm->GetLinkedDTMs();
    neighbours.Refresh("tag-1", "channel", "036D1498-387B-11D4-86E1-00E0987270B9");
    REQUIRE(neighbours.GetCount() == 1);
    CHECK(neighbours.GetAt(0).GetDeviceTypeName() == "A");

    // An FDT 1.2.1 frame allows no call for a DTM that it has not configured.
    Project newer;
    newer.dtm->SetFdtVersion(Fdt::FdtVersion::Fdt121);
    REQUIRE(newer.dtm->InitNew() == Com::S_OK);
    REQUIRE(newer.Environment());
    // The frame is known here, but the DTM stands at NewEnabled, before Config. The dialog ends
    // quietly with an empty text, while the topology request throws code 525 and names the state.
    CHECK(newer.dtm->GetContainerServices().UserDialog("?").empty());
    CHECK(failure([&] { newer.dtm->GetContainerServices().GetChildren("1"); }) ==
          "525 IFdtTopology [State:NewEnabled]");
}

namespace
{
// Without a progId there is no control to open for function 5, which is why the functions document
// shows hasGUI as 0 for it.
constexpr DtmFunction ownFunctions[] = {{.id = 5,
                                         .progId = {},
                                         .applicationId = std::nullopt,
                                         .labelKey = "dtmFunctions",
                                         .available = DtmFunction::Available::Always,
                                         .isPrintable = false}};

// Carries out function 5 itself, offers function 6 while commissioning, and describes itself.
class CServingDTM final : public CDTMBase
{
public:
    bool Callback_IsDeviceTypeSupported(const CDeviceType&) override { return true; }
    std::string Callback_GetInformationXML() override { return "<FDT/>"; }
    void Callback_FillFunctionsDocument(const Xml::Document& functions, Fdt::OperationPhase phase) override
    {
        // Copies the first function of the document with all its children, then changes the id of
        // the copy and whether its Status is enabled. It relies on at least one function, here
        // number 5, being there already.
        const Xml::Node copy = functions.Select("//Functions").Append(functions.Select("//Function"));
        copy.SetAttribute("functionId", "6");
        copy.Select("./Status").SetAttribute("enabled", Xml::FromBool(phase == Fdt::OperationPhase::Commissioning));
    }
    // Function 5 succeeds unless the invoke id is "broken"; everything else throws. Setting
    // signalsLater keeps the end from being reported now: "done" gives the event -1 at once,
    // "later" gives none.
    bool Callback_ExecuteFunction(std::int32_t functionId, const std::string& invokeId, bool& signalsLater) override
    {
        signalsLater = invokeId == "later";
        return functionId == 5 && invokeId != "broken" ? true : throw CBaseException("broken");
    }

protected:
    std::unique_ptr<IUIManager> CreateUIManager() override
    {
        return std::make_unique<CUIManager>(GetContainerServices(), GetNotification());
    }
    // Gets the UI manager that CreateUIManager has made. The cast to a reference throws
    // std::bad_cast if that is changed to return another class.
    std::unique_ptr<CFunctionManager> CreateFunctionManager(IUIManager& uiManager) override
    {
        return std::make_unique<CFunctionManagerImpl>(ownFunctions, *this, dynamic_cast<CUIManager&>(uiManager));
    }
};
}

TEST_CASE("a DTM may describe itself, and have functions that it carries out without a control")
{
    const auto frame = Com::Make<CFrame>();
    const auto dtm = Com::Make<CServingDTM>();
    REQUIRE(dtm->Initialize());
    REQUIRE(dtm->InitNew() == Com::S_OK);
    REQUIRE(Ok([&](auto* ok) { return dtm->Environment(Bstr("tag-1").Get(), frame.Get(), ok); }));
    REQUIRE(Ok([&](auto* ok) { return dtm->InitNew(Bstr(DeviceType("A")).Get(), ok); }));
    REQUIRE(Ok([&](auto* ok) { return dtm->Config(Bstr(User("maintenance")).Get(), ok); }));
    CHECK(Answer([&](auto* text) { return dtm->GetInformation(text); }) == "<FDT/>");

    const Bstr phase("<FDT xmlns='x-schema:FDTOperationPhaseSchema.xml'><OperationPhase "
                     "operationPhase='commissioning'/></FDT>");
    const Xml::Document functions =
        Xml::Document::Parse(Answer([&](auto* text) { return dtm->GetFunctions(phase.Get(), text); }));
    CHECK(functions.Select("//Function[@functionId='5']").Attribute("hasGUI") == "0");
    CHECK(functions.Select("//Function[@functionId='6']/Status").Attribute("enabled") == "1");

    const auto invoke = [&](std::string_view invokeId, int functionId) {
        const Bstr call(fmt::format("<FDT xmlns='x-schema:DTMFunctionCallSchema.xml' "
                                    "xmlns:func='x-schema:DTMFunctionsSchema.xml'>"
                                    "<FDTFunctionCall func:functionId='{}'/></FDT>",
                                    functionId));
        return Ok([&](auto* ok) { return dtm->InvokeFunctionRequest(Bstr(invokeId).Get(), call.Get(), ok); });
    };
    CHECK(invoke("done", 5));
    CHECK(invoke("later", 5));
    CHECK_FALSE(invoke("broken", 5));
    CHECK_FALSE(invoke("not now", 6));
    // -1 is VARIANT_TRUE and 0 is VARIANT_FALSE. "later" was accepted without an event because its
    // end is still to be told, and function 6 was refused without one.
    CHECK(frame->TakeEvents() == Lines{"function done -1", "function broken 0"});
}
