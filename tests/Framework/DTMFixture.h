/*
 * Gives tests both sides of an FDT conversation: a frame that records what it hears, and a DTM
 * whose hooks over CDTMBase are answered in a few lines each. Project makes the two, points the
 * frame at the DTM and walks through the start sequence step by step, so a test can stop in
 * between. Ok and Answer fold an HRESULT and its out value into one result. Public switches and
 * hooks steer the frame's answers, and its lists are read afterwards. Data sets travel as bytes
 * through memory streams, so what one Project saves another can open.
 */
#pragma once

#include "Framework/Base/DTMBase.h"
#include "Framework/Base/StringObject.h"
#include "Framework/Documents/DTMInformationDocument.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "tests/Framework/FdtSchemas.h"

#include <algorithm>
#include <atomic>
#include <doctest/doctest.h>
#include <fmt/format.h>
#include <functional>
#include <set>
#include <string>
#include <vector>

// A small frame and a small DTM around the generic one.
namespace DTMFixture
{
using Com::Bstr;
using Com::BSTR;
using Com::HRESULT;
using Com::ToText;
using Com::VARIANT_BOOL;

using Lines = std::vector<std::string>;

// The name goes into a quoted attribute as it stands, so it must hold no apostrophe, '<' or '&'.
inline std::string DeviceType(std::string_view name)
{
    return fmt::format("<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:DtmDeviceType><fdt:VersionInformation "
                       "name='{}' vendor='V'/></fdt:DtmDeviceType></FDT>",
                       name);
}

inline std::string User(std::string_view level)
{
    return fmt::format("<FDT xmlns='x-schema:FDTUserInformationSchema.xml'><FDTUserInformation userLevel='{}'/></FDT>",
                       level);
}

// Keeps one DTM's data set and notes what it is told.
class CFrame : public Com::Object<Fdt::IFdtContainer, Fdt::IDtmEvents, Fdt::IFdtTopology, Fdt::IFdtDialog,
                                  Fdt::IDtmAuditTrailEvents>
{
public:
    enum class Saves
    {
        // The DTM's Save runs inside SaveRequest, while the DTM is still waiting for the answer.
        AtOnce,
        // The request is granted, but nothing is written until the test calls Save itself.
        Later,
        // Refused through the out value only; the call still returns S_OK.
        Never
    };

    HRESULT SaveRequest(BSTR, VARIANT_BOOL* ok) override
    {
        // Noted before the saving, so that AtOnce gives "save request" and then "saved".
        events.push_back("save request");
        *ok = Com::ToVariantBool(saves != Saves::Never);
        if (saves == Saves::AtOnce)
            Save();
        return Com::S_OK;
    }
    HRESULT LockDataSet(BSTR, VARIANT_BOOL* ok) override
    {
        // Runs before the decision, so the hook can still change grantsLock or isLocked for this
        // very call.
        if (onLock)
            onLock();
        *ok = Com::ToVariantBool(!isLocked && grantsLock);
        // A refusal leaves the state alone. After a grant, a second request is refused until the
        // data set is unlocked.
        if (*ok)
            isLocked = true;
        events.push_back(*ok ? "lock" : "lock refused");
        return Com::S_OK;
    }
    HRESULT UnlockDataSet(BSTR, VARIANT_BOOL* ok) override
    {
        *ok = Com::ToVariantBool(isLocked);
        // The answer was taken from the old state just before, so unlocking twice gives true and
        // then false, while both calls are noted.
        isLocked = false;
        // The lock is already free here, so the hook may take it again. What it causes is noted
        // ahead of "unlock".
        if (onUnlock)
            onUnlock();
        events.push_back("unlock");
        return Com::S_OK;
    }
    HRESULT GetXMLSchemaPath(BSTR* path) override { return Com::Return(path, FdtSchemas::folder); }

    HRESULT OnParameterChanged(BSTR, BSTR) override { return Note("parameter changed"); }
    HRESULT OnFunctionChanged(BSTR) override
    {
        // Counted instead of noted, which keeps these calls out of the events that a test
        // compares.
        ++functionChanges;
        return Com::S_OK;
    }
    HRESULT OnInvokedFunctionFinished(BSTR invokeId, VARIANT_BOOL ok) override
    {
        return Note(fmt::format("function {} {}", ToText(invokeId), ok));
    }
    HRESULT OnApplicationClosed(BSTR) override { return Com::S_OK; }
    HRESULT OnPreparedToRelease(BSTR) override { return Note("prepared to release"); }
    HRESULT OnPreparedToReleaseCommunication(BSTR) override
    {
        // Events that the hook causes come before the one noted below.
        if (onPrepared)
            onPrepared();
        return Note("prepared to release communication");
    }
    HRESULT OnScanResponse(BSTR invokeId, BSTR response) override
    {
        // Only the start of the element's name is looked for; a response without it is noted with
        // " ?".
        return Note(ToText(invokeId) + (ToText(response).find("<TopologyScan") != std::string::npos ? " scan" : " ?"));
    }
    HRESULT OnErrorMessage(BSTR, BSTR message) override
    {
        errors.push_back(ToText(message));
        // The message is already in errors when the hook runs.
        if (onError)
            onError();
        return Com::S_OK;
    }
    HRESULT OnOnlineStateChanged(BSTR, VARIANT_BOOL) override { return Com::S_OK; }
    HRESULT OnProgress(BSTR, BSTR, std::int16_t, VARIANT_BOOL) override
    {
        if (onProgress)
            onProgress();
        return Com::S_OK;
    }
    HRESULT OnUploadFinished(BSTR invokeId, VARIANT_BOOL ok) override
    {
        return Note(fmt::format("upload {} {}", ToText(invokeId), ok));
    }
    HRESULT OnDownloadFinished(BSTR invokeId, VARIANT_BOOL ok) override
    {
        return Note(fmt::format("download {} {}", ToText(invokeId), ok));
    }
    HRESULT OnPrint(BSTR, BSTR) override { return Com::S_OK; }

    HRESULT CreateChild(BSTR child, BSTR path, BSTR* tag) override
    {
        // An empty child gives an empty tag. Otherwise the two are joined: "B" under "net" becomes
        // "net/B".
        return Com::Return(tag, ToText(child).empty() ? "" : ToText(path) + "/" + ToText(child));
    }
    HRESULT DeleteChild(BSTR, BSTR, VARIANT_BOOL* ok) override
    {
        *ok = Com::VARIANT_FALSE;
        return Com::S_OK;
    }
    HRESULT GetChildNodes(BSTR tag, BSTR path, BSTR* nodes) override
    {
        // Sends both arguments back as the tags of two nodes, so a test can see what was passed.
        return Com::Return(nodes, fmt::format("<FDT><DtmSystemTag systemTag='{}'/><DtmSystemTag systemTag='{}'/></FDT>",
                                              ToText(tag), ToText(path)));
    }
    // The one DTM is its own neighbour.
    HRESULT GetDtmForSystemTag(BSTR tag, Com::IUnknown** child) override
    {
        // Only the tag that Project::Environment gives out is known. QueryInterface adds a
        // reference, which the caller has to release.
        return dtm && ToText(tag) == "tag-1" ? dtm->QueryInterface(Com::IUnknown::Iid, reinterpret_cast<void**>(child))
                                             : Com::E_FAIL;
    }
    HRESULT ReleaseDtmForSystemTag(BSTR, VARIANT_BOOL* ok) override
    {
        *ok = Com::VARIANT_TRUE;
        return Com::S_OK;
    }

    HRESULT OnStartTransaction(BSTR, VARIANT_BOOL*) override { return Com::E_FAIL; }
    HRESULT OnEndTransaction(BSTR, VARIANT_BOOL*) override { return Com::E_FAIL; }
    HRESULT OnAuditTrailEvent(BSTR, BSTR event) override
    {
        const Xml::Document document = Xml::Document::Parse(ToText(event));
        std::string change;
        // The three values are joined in a fixed order: a damping changed from 2 to 3 is noted as
        // "damping; 2; 3; ".
        for (const std::string_view path :
             {"//AuditTrailVariableEvent/@fdt:name", "//ChangedFrom/*/@fdt:display", "//ChangedTo/*/@fdt:display"})
            change += document.Select(path).Value() + "; ";
        auditTrail.push_back(change);
        return Com::S_OK;
    }

    HRESULT UserDialog(BSTR, BSTR message, BSTR* answer) override
    {
        // Without a hook the answer is the message with "!" added, which tells it apart from the
        // message itself.
        return Com::Return(answer, onDialog ? onDialog(ToText(message)) : ToText(message) + "!");
    }

    void Save()
    {
        // The true passed to Save lets the DTM reset its modified state, unlike Project::SaveCopy.
        // If Save fails, stored keeps its former bytes.
        const Com::Ptr<Com::IStream> stream = Com::CreateMemoryStream();
        if (dtm && Com::Succeeded(dtm->Save(stream.Get(), true)))
            stored = Com::ReadWhole(*stream);
        events.push_back("saved");
    }
    // Empties the list, so the next call returns only what has happened since.
    Lines TakeEvents() { return std::exchange(events, {}); }

    // Not owned. Project sets it and clears it again, because the frame can outlive the DTM.
    Com::IPersistStreamInit* dtm = nullptr; // whose save requests are answered
    Saves saves = Saves::AtOnce;
    // When false, a lock is refused even though the data set is free.
    bool grantsLock = true;
    bool isLocked = false;
    std::function<void()> onLock;
    std::function<void()> onUnlock;
    std::function<void()> onError;
    std::function<void()> onProgress;
    std::function<void()> onPrepared; // for the end of its communication
    std::function<std::string(const std::string& message)> onDialog;
    const FdtSchemas schemas;
    std::vector<std::byte> stored;
    Lines events;
    Lines errors;
    Lines auditTrail;
    int functionChanges = 0;

private:
    HRESULT Note(std::string event)
    {
        events.push_back(std::move(event));
        return Com::S_OK;
    }
};

// A user interface without windows: it keeps the tags of registered controls and the texts meant
// for all of them.
class CControls final : public IUIManager
{
public:
    void NotifyAll(Fdt::Notification, const std::string& text) override { shown.push_back(text); }
    void NotifyControl(const std::string&, Fdt::Notification, const std::string&) override {}
    void RegisterControl(const std::string&, const std::string& tag, const Com::Ptr<Com::IUnknown>&) override
    {
        m_tags.insert(tag);
    }
    // False if the tag wasn't registered.
    bool UnregisterControl(const std::string& tag) override { return m_tags.erase(tag) > 0; }
    bool HasRegisteredControls() const override { return !m_tags.empty(); }
    bool CloseActiveXRequest(const std::string&) override { return true; }
    void Terminate() override { m_tags.clear(); }

    Lines shown;

private:
    std::multiset<std::string> m_tags;
};

class CFunctions final : public CFunctionManager
{
public:
    std::string GetXML(const std::string&) override { return "<FDT/>"; }
    void ExecuteFunction(const std::string&, const std::string&) override {}
    std::string FindActiveXProgId(const std::string& call) override
    {
        // Only an empty call is unknown; others get the same fixed id, and FindActiveXClassId
        // shares this rule.
        return call.empty() ? throw CBaseException(ErrorCode::FunctionNotFound) : "Prog.Id";
    }
    std::string FindActiveXClassId(const std::string& call) override { return FindActiveXProgId(call); }
    std::string CreatePrintFunctionCall(std::int32_t, bool) override { return {}; }
};

// A value that can fail to be written or read.
class CValue final : public IPersistence
{
public:
    void ReadFromXML(const std::string& xml) override
    {
        // The throw comes before the assignment, so after "bad" the former text still stands.
        // Reading leaves isModified as it was.
        text = xml == "bad" ? throw CBaseException(ErrorCode::InvalidXml) : xml;
    }
    std::string WriteToXML() const override { return isBroken ? throw CBaseException(ErrorCode::InternalError) : text; }
    bool IsModified() const override { return isModified; }
    void ResetModified() override { isModified = false; }
    void Set(std::string value)
    {
        text = std::move(value);
        isModified = true;
    }

    std::string text = "default";
    // Starts as true: a new value counts as unsaved until ResetModified is called.
    std::atomic<bool> isModified = true;
    bool isBroken = false;
};

// Serves the device types "A" and "B". Its tag and its value are stored.
class CTestDTM final : public CDTMBase
{
public:
    // The bool shows a test when the last reference has gone. It must outlive the DTM, whose
    // destructor writes to it.
    explicit CTestDTM(bool* isAlive = nullptr) : m_isAlive(isAlive)
    {
        if (m_isAlive)
            *m_isAlive = true;
    }
    ~CTestDTM() override
    {
        if (m_isAlive)
            *m_isAlive = false;
        // Nothing is to run in an object that is gone by then.
        CHECK_FALSE(Post([] {}));
    }

    std::string Callback_GetTag() const override { return tag.GetValue(); }
    bool Callback_IsDeviceTypeSupported(const CDeviceType& type) override
    {
        return type.GetVerInfo_Name() == "A" || type.GetVerInfo_Name() == "B";
    }
    void Callback_InitNew(CDeviceType&) override
    {
        // Lets a test see how often the DTM was really started.
        ++starts;
        GetPersistenceManager().AddPersistentObject(tag);
        GetPersistenceManager().AddPersistentObject(value);
    }
    // Throws a plain int, which only a catch-all or a handler for int can stop.
    bool Callback_SetCommunication() override { return takesCommunication ? true : throw 1; }
    bool Callback_SetParameterDocument(const CDTMParameterDocument& document) override
    {
        // Eight bytes still pass and nine throw, before the tag is touched.
        if (document.GetTag().size() > 8)
            throw CBaseException("too long");
        // Has to be compared before SetValue, after which the two would be equal.
        const bool isChange = document.GetTag() != tag.GetValue();
        tag.SetValue(document.GetTag());
        return isChange;
    }
    Com::Variant Callback_GetItem(const std::string& name) override
    {
        // An unknown name gives an empty Variant, not an error.
        return name == "known" ? Com::Variant("value") : Com::Variant();
    }
    bool Callback_SetItem(const std::string&, const Com::Variant&) override
    {
        throw CBaseException(ErrorCode::ItemNotFound);
    }

    CStringObject tag;
    CValue value;
    int starts = 0;
    bool takesCommunication = true;
    // A view only, null until CreateUIManager has run. The manager belongs to whoever received the
    // unique_ptr.
    CControls* controls = nullptr;

protected:
    std::unique_ptr<IUIManager> CreateUIManager() override
    {
        auto made = std::make_unique<CControls>();
        controls = made.get();
        return made;
    }
    std::unique_ptr<CFunctionManager> CreateFunctionManager(IUIManager&) override
    {
        return std::make_unique<CFunctions>();
    }

private:
    bool* const m_isAlive;
};

inline bool Ok(const std::function<HRESULT(VARIANT_BOOL*)>& call)
{
    // Starts as true, so a call that succeeds without setting it counts as accepted; a refusal has
    // to be written.
    VARIANT_BOOL ok = Com::VARIANT_TRUE;
    return Com::Succeeded(call(&ok)) && ok == Com::VARIANT_TRUE;
}

inline std::string Answer(const std::function<HRESULT(BSTR*)>& call)
{
    Bstr text;
    // A failed call can so be told from one that returns an empty text.
    return Com::Succeeded(call(text.Receive())) ? text.Text() : "failed";
}

// A frame with one DTM, which it brings as far as the test needs it.
struct Project
{
    // A test can pass a frame of its own, for instance one whose switches are already set or that
    // it keeps afterwards.
    explicit Project(Com::Ptr<CFrame> newFrame = Com::Make<CFrame>()) : frame(std::move(newFrame))
    {
        frame->dtm = dtm.Get();
        dtm->Initialize();
    }
    // The frame may live on in the test's hands and must not reach a DTM that is gone.
    ~Project() { frame->dtm = nullptr; }

    bool Environment()
    {
        // The same tag that CFrame::GetDtmForSystemTag recognises.
        return Ok([&](auto* ok) { return dtm->Environment(Bstr("tag-1").Get(), frame.Get(), ok); });
    }
    bool InitNew(std::string_view deviceType = "A")
    {
        return Ok([&](auto* ok) { return dtm->InitNew(Bstr(DeviceType(deviceType)).Get(), ok); });
    }
    bool Config(std::string_view level = "maintenance")
    {
        return Ok([&](auto* ok) { return dtm->Config(Bstr(User(level)).Get(), ok); });
    }
    bool PrepareToRelease()
    {
        return Ok([&](auto* ok) { return dtm->PrepareToRelease(ok); });
    }
    // The order counts, and the first failure ends it: a fresh data set, the frame, the device
    // type, then the user. The call without arguments belongs to the persistence interface, the
    // other to FDT.
    bool CreateNew() { return dtm->InitNew() == Com::S_OK && Environment() && InitNew() && Config(); }
    bool Open(const std::vector<std::byte>& stored)
    {
        // Load takes the place of both InitNew calls in CreateNew.
        return dtm->Load(Com::CreateMemoryStream(stored).Get()) == Com::S_OK && Environment() && Config();
    }
    std::vector<std::byte> SaveCopy() const
    {
        const Com::Ptr<Com::IStream> stream = Com::CreateMemoryStream();
        // Passes false, so the DTM still counts as modified afterwards. A result other than S_OK
        // gives no bytes.
        return dtm->Save(stream.Get(), false) == Com::S_OK ? Com::ReadWhole(*stream) : std::vector<std::byte>();
    }
    // Works on the calling thread's queue, so call it on the thread whose tasks are meant.
    static void Pump() { System::TaskQueue::OfThisThread()->RunWaiting(); }

    Com::Ptr<CFrame> frame;
    // Must stand before dtm: the DTM sets it to true while being made, which a later initializer
    // would undo, and to false when destroyed, which happens before this member goes. A reference
    // to the DTM must therefore not outlive the Project.
    bool isAlive = false;
    Com::Ptr<CTestDTM> dtm = Com::Make<CTestDTM>(&isAlive);
};
}
