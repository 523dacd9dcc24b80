/*
 * Plays the core that a control talks to, in memory and without a device. A test fills the public
 * members with texts and answers, lets the control call in, and then reads the list of calls. Most
 * methods pass through Log, which records the call and runs the test's hook, and then answer
 * through Agree or with a stored text. Registration keeps the control's interface, through which
 * Notify sends messages back to it. Refusals are told in the output values, while the HRESULT
 * stays a success unless a test sets registrationResult.
 */
#pragma once

#include "Platform/Fdt/Controls.h"
#include "Platform/Xml/Xml.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

// Answers a control as the DTM core would, from texts that a test fills in, and keeps what the control asked for.
class CFakeCore final : public Com::Object<Fdt::IDtm, Fdt::IDTMBaseServices, Fdt::IParameterAccess,
                                           Fdt::IMethodInteraction, Fdt::IUserInteraction>
{
public:
    using BSTR = Com::BSTR;
    using HRESULT = Com::HRESULT;
    using VARIANT_BOOL = Com::VARIANT_BOOL;

    std::string dtmInfo = "<DTMInfo name='TT900' deviceDescription='Temperature transmitter' state='Online' "
                          "userLevel='maintenance' isPrivateDialogEnabled='1'/>";
    std::map<std::string, std::string> texts; // by key
    std::map<std::string, std::string> items; // by name
    std::string layout = "<UILayoutDescription/>";
    // By view id; a view without an entry gets an empty layout.
    std::map<std::int32_t, std::string> viewLayouts;
    // A `ControlData` element for each tag.
    std::map<std::string, std::string> controlData;
    // Answers to values that are refused.
    std::map<std::int32_t, std::string> errorTexts;
    // Answers both LockDataSet and the registration of a control.
    bool grantsLock = true;
    // A failure here ends the registration before the control is kept.
    HRESULT registrationResult = Com::S_OK;
    // Edit-session actions that start a method of the device.
    std::function<bool(std::int32_t action)> startsEditAction = [](std::int32_t) { return false; };
    // The answer to the edit-session action that applies changes; startsEditAction answers all the
    // others.
    bool appliesChanges = true;
    // Parameters that the device does not have.
    std::set<std::int32_t> unreadable;
    // Handed back as it is for every question, whatever buttons were offered.
    std::int32_t answerToQuestions = 0;
    // Runs within each call, before it is answered.
    std::function<void(const std::string& call)> onCall = [](const std::string&) {};

    // "SetEngineeringValue 100 21.5", in the order of the calls.
    std::vector<std::string> calls;
    // Set from registration until the control unregisters; a failed registration leaves it as it
    // was.
    Com::Ptr<Com::IUnknown> registeredControl;

    // A notification as the core sends it.
    void Notify(std::int32_t id, const std::string& text) const
    {
        // Needs a registered control, so a test must not notify before registration or after the
        // control has unregistered.
        registeredControl.As<Fdt::IUpdateUI>()->UpdateUI(id, Com::Variant(std::string_view(text)).Get());
    }
    // Compares beginnings only: "SetEngineeringValue 1" also counts "SetEngineeringValue 100
    // 21.5". End the text with a blank to count a single parameter.
    std::size_t CountCalls(const std::string& beginning) const
    {
        return static_cast<std::size_t>(
            std::ranges::count_if(calls, [&](const std::string& call) { return call.starts_with(beginning); }));
    }

    // IDtm, which no control calls.
    HRESULT Environment(BSTR, Fdt::IFdtContainer*, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT InitNew(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT Config(BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SetCommunication(Fdt::IFdtCommunication*, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT PrepareToRelease(VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT PrepareToReleaseCommunication(VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT ReleaseCommunication(VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT PrepareToDelete(VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT SetLanguage(std::int32_t, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT GetFunctions(BSTR, BSTR*) override { return Com::E_NOTIMPL; }
    HRESULT InvokeFunctionRequest(BSTR, BSTR, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }
    HRESULT PrivateDialogEnabled(VARIANT_BOOL, VARIANT_BOOL*) override { return Com::E_NOTIMPL; }

    // IDTMBaseServices
    HRESULT CloseRequest(BSTR key) override { return Log("CloseRequest {}", Com::ToText(key)); }
    HRESULT GetLanguageText(BSTR key, BSTR* text) override
    {
        const auto found = texts.find(Com::ToText(key));
        // A missing text comes back as its key behind "##", so the key "Apply" gives "##Apply" and
        // shows up in the control.
        return Com::Return(text, found == texts.end() ? "##" + Com::ToText(key) : found->second);
    }
    // Leaves no entry in the list of calls and does not run the hook, as with the other methods
    // here that do not use Log.
    HRESULT LockDataSet(VARIANT_BOOL* locked) override { return Agree(locked, grantsLock); }
    HRESULT UnlockDataSet(VARIANT_BOOL* done) override { return Agree(done); }
    HRESULT GetVersionInfo(BSTR* information) override { return Com::Return(information, "<VersionInfo/>"); }
    HRESULT GetDTMInfo(BSTR* information) override { return Com::Return(information, dtmInfo); }
    HRESULT GetItem(BSTR name, Com::VARIANT* value) override
    {
        // An unknown name is no error: it gives an empty variant. Otherwise Detach passes the
        // ownership of the value to the caller.
        const auto found = items.find(Com::ToText(name));
        *value = found == items.end() ? Com::VARIANT() : Com::Variant(std::string_view(found->second)).Detach();
        return Com::S_OK;
    }
    HRESULT SetItem(BSTR name, Com::VARIANT value, VARIANT_BOOL* done) override
    {
        Log("SetItem {} {}", Com::ToText(name), Com::Variant(value).ToText());
        return Agree(done);
    }
    HRESULT RegisterActiveXControl(BSTR uiId, BSTR systemTag, Com::IUnknown* control, VARIANT_BOOL lockDataSet,
                                   VARIANT_BOOL* ok) override
    {
        // Logged before the outcome is known, so refused attempts are in the list too. The flag is
        // written as a number, which for a COM true is -1.
        Log("RegisterActiveXControl {} {} {}", Com::ToText(uiId), Com::ToText(systemTag), lockDataSet);
        if (Com::Failed(registrationResult))
            return registrationResult;
        registeredControl = Com::Ptr<Com::IUnknown>(control);
        // A lock that is not granted still leaves the control registered; only the flag tells it.
        return Agree(ok, grantsLock);
    }
    HRESULT UnregisterActiveXControl(BSTR systemTag, VARIANT_BOOL unlock, VARIANT_BOOL* done) override
    {
        Log("UnregisterActiveXControl {} {}", Com::ToText(systemTag), unlock);
        // Comes after the log entry, so a hook that runs on this call can still notify the
        // control.
        registeredControl.Reset();
        return Agree(done);
    }

    // IParameterAccess
    HRESULT GetLayoutDescription(BSTR, std::int32_t, BSTR* result) override
    {
        Log("GetLayoutDescription");
        return Com::Return(result, layout);
    }
    HRESULT GetViewData(BSTR, std::int32_t, std::int32_t, BSTR* viewData) override
    {
        return Com::Return(viewData, "<ViewData/>");
    }
    HRESULT GetViewDataEx(std::int32_t, BSTR request, BSTR* viewData) override
    {
        // The request is a list in XML: its root carries the id that is logged, and each child
        // names a control by its tag.
        const Xml::Document list = Xml::Document::Parse(Com::ToText(request));
        Log("GetViewDataEx {}", list.Root().Attribute("id").value_or(""));
        std::string data = "<ViewData>";
        // Every child must have a tag. One without stored data adds nothing: for the tags 100 and
        // 200 with only 100 filled in, the answer holds the one element of 100.
        for (const Xml::Node& control : list.Root().Children())
            data += controlData[*control.Attribute("tag")];
        return Com::Return(viewData, data + "</ViewData>");
    }
    HRESULT GetParameterDescription(std::int32_t, std::int32_t parameterId, std::int32_t*, BSTR* data) override
    {
        Log("GetParameterDescription {}", parameterId);
        // Uses the same store as GetViewDataEx, with the id in decimal as the key, so both
        // describe a parameter alike. The kind is not written, so the caller's variable keeps its
        // value.
        return Com::Return(data, controlData[std::to_string(parameterId)]);
    }
    HRESULT SetEngineeringValue(std::int32_t, std::int32_t parameterId, BSTR value, BSTR* errorText) override
    {
        Log("SetEngineeringValue {} {}", parameterId, Com::ToText(value));
        // The answer depends on the parameter alone, not on the value. Without an entry the error
        // text is empty.
        return Com::Return(errorText, errorTexts[parameterId]);
    }
    HRESULT RequestParameterRead(std::int32_t, BSTR, std::int32_t parameterId, VARIANT_BOOL, VARIANT_BOOL* ok) override
    {
        Log("RequestParameterRead {}", parameterId);
        // A parameter the device lacks is refused through the flag, and the attempt is still
        // listed.
        return Agree(ok, !unreadable.contains(parameterId));
    }
    HRESULT RequestParameterWrite(std::int32_t, BSTR, std::int32_t parameterId, VARIANT_BOOL, VARIANT_BOOL* ok) override
    {
        Log("RequestParameterWrite {}", parameterId);
        return Agree(ok);
    }
    HRESULT CancelParameterReads(BSTR, VARIANT_BOOL, VARIANT_BOOL* done) override
    {
        Log("CancelParameterReads");
        return Agree(done);
    }
    HRESULT CancelParameterWrites(BSTR, VARIANT_BOOL, VARIANT_BOOL* done) override { return Agree(done); }
    HRESULT ManageEditSession(std::int32_t, std::int32_t action, BSTR data, VARIANT_BOOL* accepted) override
    {
        Log("ManageEditSession {} {}", action, Com::ToText(data));
        constexpr std::int32_t apply = 2;
        // The hook has already run in Log, so it can still change appliesChanges for this very
        // call.
        return Agree(accepted, action == apply ? appliesChanges : startsEditAction(action));
    }
    HRESULT GetUserInterfaceKind(BSTR, std::int32_t* kind) override
    {
        *kind = 2;
        return Com::S_OK;
    }
    HRESULT GetViewLayout(BSTR, std::int32_t, std::int32_t viewId, BSTR* result) override
    {
        Log("GetViewLayout {}", viewId);
        const auto found = viewLayouts.find(viewId);
        return Com::Return(result, found == viewLayouts.end() ? "<UILayoutDescription/>" : found->second);
    }

    // IMethodInteraction
    HRESULT StartMethod(BSTR, BSTR name, VARIANT_BOOL* accepted) override
    {
        Log("StartMethod {}", Com::ToText(name));
        return Agree(accepted);
    }
    HRESULT AbortMethod(BSTR, VARIANT_BOOL* done) override
    {
        Log("AbortMethod");
        return Agree(done);
    }
    HRESULT SetMethodResponse(BSTR response, VARIANT_BOOL* done) override
    {
        Log("SetMethodResponse {}", Com::ToText(response));
        return Agree(done);
    }

    // IUserInteraction
    HRESULT ShowMessage(std::int32_t, BSTR, BSTR text) override { return Log("ShowMessage {}", Com::ToText(text)); }
    HRESULT AskQuestion(std::int32_t, BSTR, BSTR text, std::int32_t, std::int32_t, std::int32_t* answer) override
    {
        Log("AskQuestion {}", Com::ToText(text));
        *answer = answerToQuestions;
        return Com::S_OK;
    }

private:
    // The format is checked against the arguments when compiling. Always returns success, so that
    // a method with nothing else to answer can return the result directly.
    template <class... Arguments>
    HRESULT Log(fmt::format_string<Arguments...> format, Arguments&&... arguments)
    {
        calls.push_back(fmt::format(format, std::forward<Arguments>(arguments)...));
        // The hook gets a copy, because it may cause further calls that grow the list and move its
        // strings. Such nested calls are listed after the one that caused them.
        onCall(std::string(calls.back()));
        return Com::S_OK;
    }
    // Says yes or no through the flag and always returns success, so a caller has to look at both.
    // A null pointer is allowed and drops the answer.
    static HRESULT Agree(VARIANT_BOOL* result, bool agrees = true)
    {
        if (result)
            *result = Com::ToVariantBool(agrees);
        return Com::S_OK;
    }
};
