/*
 * Answers the frame's and the controls' calls on a DTM by running the matching callback or manager
 * inside a guard. Most COM methods hand their work as a lambda to Answer or Run, which enter the
 * gate for the needed condition, log what is thrown and turn it into false, an empty text or a
 * failure code. The calls move the DTM through its states, from creation over Environment, Config
 * and SetCommunication to the release, and the state then decides which calls the gate lets in.
 * Changes to the data set go through the persistence manager under its lock. The release runs in
 * steps that may outlast the frame's call.
 */
#include "Framework/Base/DTMBase.h"

#include "Framework/Channel/Channel.h"
#include "Framework/Documents/DTMInformationDocument.h"
#include "Framework/Documents/DTMParameterDocument.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"
#include "Platform/Com/Apartment.h"
#include "Platform/System/Files.h"
#include "Platform/Text/Text.h"

#include <filesystem>

using Com::HRESULT;
using Com::ToText;
using Com::VARIANT_BOOL;

namespace
{
// The namespace that TakeParameters demands of a parameter document, beyond its being valid
// against a schema.
constexpr std::string_view parameterSchema = "x-schema:DTMParameterSchema.xml";
// The Windows language id for US English, as decimal text like the one SetLanguage makes from its
// number, so that the two can be compared.
constexpr std::string_view defaultLanguage = "1033";

// Makes the exception without throwing it, just for its text, so that the user can be told of a
// code while the caller goes on or throws by itself.
std::string MessageOf(ErrorCode code)
{
    return CBaseException(code).GetErrorMessage();
}
}

// The implementation gets Post as a function, so its tasks too keep the DTM alive and run guarded.
// Until Initialize has set the queue, such a task is refused.
CDTMBase::CDTMBase() : m_impl(*this, [this](std::function<void()> task) { return Post(std::move(task)); }) {}

CDTMBase::~CDTMBase()
{
    // Without the queue Post answers false, so nothing new can be queued for an object that is
    // going. The derived part is already destroyed here, and just this class's own Terminate can
    // run.
    m_queue.reset();
    CDTMBase::Terminate();
}

void CDTMBase::Destroy()
{
    // EndWork is virtual and must run while the derived object is still whole; from the destructor
    // of this class its override would no longer be reached. The channels end after the work that
    // may use them, and the memory goes last.
    Com::RunAfterCalls([this] {
        EndWork();
        m_impl.EndChannels();
        delete this;
    });
}

bool CDTMBase::Initialize()
{
    // An exception from a factory or callback ends up in the log and makes the answer false. The
    // queue is taken from the calling thread, which thereby becomes the one that Post serves.
    return Run({}, [&] {
        m_queue = System::TaskQueue::OfThisThread();
        Callback_GetLoggerConfiguration();
        std::unique_ptr<IUIManager> uiManager = CreateUIManager();
        // The function manager may keep this reference: moving the unique_ptr below hands over
        // ownership but leaves the UI manager at its address.
        std::unique_ptr<CFunctionManager> functionManager = CreateFunctionManager(*uiManager);
        m_impl.Initialize(std::move(uiManager), std::move(functionManager), OnCreateChannelCollection());
        // A guard of its own: when the language can't be set, that is logged and the DTM is still
        // usable.
        Run({}, [&] {
            const std::string loaded = GetLanguageSupport().GetLanguage();
            const std::string language = loaded.empty() ? std::string(defaultLanguage) : loaded;
            Callback_SetLanguage(language);
            // Noted after the callback has succeeded. Had it thrown, SetLanguage would later not
            // take this language for one already set.
            m_impl.Status().SetLanguage(language);
        });
    });
}

void CDTMBase::Terminate()
{
    // May run twice, at the end of the release and again from the destructor.
    Run({}, [&] { m_impl.Terminate(); });
}

bool CDTMBase::Post(std::function<void()> task)
{
    // A thread of the DTM may still be at work when the frame has let go of it.
    if (!m_queue || !TryAddRef())
        return false;
    // The pointer takes over the reference that TryAddRef has added and gives it back when the
    // task is destroyed, whether it ran or not. Run keeps an exception of the task from reaching
    // the queue.
    return m_queue->Post([dtm = Com::Ptr<CDTMBase>::Adopt(this), task = std::move(task)] { dtm->Run({}, task); });
}

Com::Ptr<Fdt::IFdtChannel> CDTMBase::AddChannel(const std::string& id, std::int32_t modes,
                                                IChannelCommunicationHandler* communicationHandler,
                                                IChannelTopologyHandler* topologyHandler)
{
    // Failures are thrown and not caught here, so a COM method that adds channels needs a guard
    // such as Run around it. The channel has its id before the collection shows it under the same
    // one.
    const auto channel = Com::Make<CChannel>(modes, m_impl.AsChannelOwner(), communicationHandler, topologyHandler)
                             .As<Fdt::IFdtChannel>();
    const Com::Bstr name(id);
    Com::Check(channel.As<Fdt::IChannelConfiguration>()->SetChannelId(name.Get()));
    Com::Check(m_impl.Channels().Add(name.Get(), channel.Get()));
    return channel;
}

void CDTMBase::LockPublishUnlockSequence()
{
    Run({}, [&] {
        if (!GetPersistenceManager().IsDirty())
            return;
        // The lock may be refused without an exception, hence the question below. It is given back
        // at the end of the block, after the data set has been published.
        const CDataSetLock lock(GetPersistenceManager());
        if (GetPersistenceManager().HasLock())
            GetPersistenceManager().Publish();
    });
}

void CDTMBase::PublishIfConfigured()
{
    CPersistenceManager& dataSet = GetPersistenceManager();
    if (GetStatus().GetState() != FdtState::Configured || !dataSet.IsDirty())
        return;
    // Held to the end of the method, so that nothing comes between the question whether the data
    // set may change and its saving.
    const CDataSetLock lock(dataSet);
    const std::string refusal = dataSet.AskToChange();
    bool isSaved = false;
    // An empty refusal means that the change is allowed; otherwise Publish isn't tried. An
    // exception is logged and leaves isSaved false, so the user hears of that failure as well.
    Run({}, [&] { isSaved = refusal.empty() && dataSet.Publish(); });
    if (isSaved)
        return;
    const std::string message = Text::Format(::GetLanguageText("DATA_SET_NOT_SAVED"), GetStatus().GetTag());
    GetNotification().SignalError(refusal.empty() ? message : message + " " + refusal);
}

// The result says that the body ran to its end, not what it decided; callers that need a decision
// let the body write it to a variable. Nested calls with empty needs confine the failure of one
// step, so that the steps after it still run.
bool CDTMBase::Run(const Needs& needs, const std::function<void()>& body, const Location& location)
{
    Trace(location);
    try
    {
        // Entered within the try, so a refusal by the gate is logged like a failure of the body.
        // The pass lasts until the body is done.
        const CGate::Pass pass = m_gate.Enter(needs);
        body();
        return true;
    }
    catch (...)
    {
        TellCurrentException(location);
        return false;
    }
}

// Must be called from within a catch block, since it reads the exception being handled. The
// location is that of the guarded method, not of this one.
void CDTMBase::TellCurrentException(const Location& location)
{
    LogCurrentException(Callback_GetTag(), location);
    if (const CBaseException error = CBaseException::FromCurrent(); error.Code() == ErrorCode::ThreadCreationFailed)
        GetNotification().SignalError(error.GetErrorMessage());
}

HRESULT CDTMBase::Answer(VARIANT_BOOL* ok, const Needs& needs, const std::function<bool()>& body,
                         const Location& location)
{
    if (!ok)
        return Com::E_POINTER;
    *ok = Com::VARIANT_FALSE;
    // The value stays VARIANT_FALSE when the gate refuses or the body throws. The caller then gets
    // S_OK with false, the same as when the body itself says no. Passing on the location makes the
    // log name the COM method.
    Run(
        needs, [&] { *ok = Com::ToVariantBool(body()); }, location);
    return Com::S_OK;
}

HRESULT CDTMBase::Answer(BSTR* text, const Needs& needs, const std::function<std::string()>& body,
                         const Location& location)
{
    if (!text)
        return Com::E_POINTER;
    // Filled by the assignment alone, so a body that throws halfway leaves it empty and the caller
    // gets no partial text.
    std::string answer;
    Run(
        needs, [&] { answer = body(); }, location);
    Trace(location, "Returned", answer);
    return Com::Return(text, answer);
}

// Unlike Run it enters no gate, so the state of the DTM doesn't matter to its callers.
HRESULT CDTMBase::Report(const std::function<void()>& body, const Location& location)
{
    try
    {
        body();
        return Com::S_OK;
    }
    catch (...)
    {
        const CBaseException error = CBaseException::FromCurrent(location);
        LogException(error, Callback_GetTag());
        return error.ReportComError();
    }
}

void CDTMBase::Trace(const Location& location, std::string_view message, std::string_view description) const
{
    GetLogger().Log(LogLevel::LibraryTrace, Callback_GetTag(), FormatSourceLocation(location), message, description);
}

void CDTMBase::LoadFrameSchemas()
{
    if (const std::string folder = m_impl.Frame().GetXMLSchemaPath(); !folder.empty())
        GetXMLLoader().LoadSchemasFromFolder(System::ToPath(folder), Subfolders::Include);
}

bool CDTMBase::IsFrameSchemaAvailable(const std::string& name) const
{
    const std::string folder = m_impl.Frame().GetXMLSchemaPath();
    std::error_code ignored;
    // The error code keeps an unreadable path from throwing; it counts as a missing file. The name
    // is looked up directly under the folder, without the search through subfolders that the
    // loading does.
    return !folder.empty() && std::filesystem::exists(System::ToPath(folder) / System::ToPath(name), ignored);
}

std::string CDTMBase::FitForFrame(std::string xml,
                                  std::string (CXMLTagFilter::*filter)(std::string, std::string_view) const,
                                  const Location& location) const
{
    const std::string caller = FormatSourceLocation(location);
    try
    {
        // A document that passes goes out unchanged. The filter is used just for one that is
        // refused, and the caller chooses the one that fits its kind of document.
        GetXMLLoader().Validate(caller, xml, XmlCheck::Schema);
        return xml;
    }
    catch (const CBaseException&)
    {
        const CXMLTagFilter& tagFilter = m_impl.Status().GetFdtVersionExtender().GetTagFilter();
        xml = (tagFilter.*filter)(std::move(xml), Callback_GetTag());
    }
    // The frame gets it all the same; the log tells what is wrong.
    GetXMLLoader().IsValid(caller, xml, XmlCheck::Schema);
    return xml;
}

// The life of the DTM

HRESULT CDTMBase::Environment(BSTR systemTag, Fdt::IFdtContainer* container, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmEnvironment, [&] {
        m_impl.Status().SetSystemTag(ToText(systemTag));
        // Has to come before the schemas are loaded, because their folder is asked of the frame.
        m_impl.Frame().SetContainer(Com::Ptr<Fdt::IFdtContainer>(container));
        LoadFrameSchemas();
        // A new DTM goes from NewCreated to NewEnabled and still needs InitNew with a device type
        // to be Running. One that was loaded has its data set already and is Running at once.
        const bool isNew = GetStatus().GetState() == FdtState::NewCreated;
        GetStatus().SetState(isNew ? FdtState::NewEnabled : FdtState::Running);
        return true;
    });
}

HRESULT CDTMBase::InitNew(BSTR deviceTypeXml, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmInitNew, [&] {
        CDeviceType deviceType(ToText(deviceTypeXml), &GetStatus());
        if (!Callback_IsDeviceTypeSupported(deviceType))
        {
            // The user is told here; the exception then puts the details in the log and makes the
            // answer false.
            GetNotification().SignalError(MessageOf(ErrorCode::DeviceTypeNotSupported));
            throw CBaseException(ErrorCode::DeviceTypeNotSupported, deviceType.WriteToXML());
        }
        // Comes after the check of the type, so a type that isn't supported leaves the present
        // data set untouched.
        GetPersistenceManager().ClearPersistentObjects();
        Callback_InitNew(deviceType);
        // Taken over once the callback has accepted it. If the callback throws, the former device
        // type and the state remain.
        m_impl.DeviceType() = deviceType;
        GetPersistenceManager().CreateImage();
        GetStatus().SetState(FdtState::Running);
        return true;
    });
}

HRESULT CDTMBase::Config(BSTR userInformation, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmConfig, [&] {
        m_impl.UserInfo().LoadFromXML(ToText(userInformation));
        // Reached when the user information could be read; otherwise the state stays as it was.
        GetStatus().SetState(FdtState::Configured);
        return true;
    });
}

HRESULT CDTMBase::SetCommunication(Fdt::IFdtCommunication* communication, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmSetCommunication, [&] {
        // Pointer and state are set before the callback, so that it can already work with the
        // communication. If it refuses or throws, both are put back: the pointer to null, the
        // state to Configured.
        m_impl.Frame().SetCommunication(Com::Ptr<Fdt::IFdtCommunication>(communication));
        GetStatus().SetState(FdtState::CommunicationSet);
        bool isAccepted = false;
        Run({}, [&] { isAccepted = Callback_SetCommunication(); });
        if (!isAccepted)
        {
            m_impl.Frame().SetCommunication(nullptr);
            GetStatus().SetState(FdtState::Configured);
        }
        return isAccepted;
    });
}

HRESULT CDTMBase::PrepareToReleaseCommunication(VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmPrepareToReleaseCommunication, [&] {
        bool signalsLater = false;
        if (!Callback_PrepareToReleaseCommunication(signalsLater))
            return false;
        // A DTM that needs more time sets signalsLater and sends the signal itself when it is
        // ready. Otherwise the frame gets it here, within its call.
        if (!signalsLater)
            GetNotification().SignalPreparedToReleaseCommunication();
        return true;
    });
}

HRESULT CDTMBase::ReleaseCommunication(VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmReleaseCommunication, [&] {
        {
            // The step covers just the callback and ends with the inner block, before the pointer
            // is dropped. When the callback refuses, the communication and the state stay as they
            // are.
            const CGate::Pass step = m_gate.Enter(CGate::Use::Step);
            if (!Callback_ReleaseCommunication())
                return false;
        }
        m_impl.Frame().SetCommunication(nullptr);
        GetStatus().SetState(FdtState::Configured);
        return true;
    });
}

HRESULT CDTMBase::PrepareToDelete(VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmPrepareToDelete, [&] {
        if (!Callback_PrepareToDelete())
            return false;
        // Views that are still registered make the answer false and leave the state unchanged,
        // although the callback has agreed.
        if (GetUIManager().HasRegisteredControls())
            throw CBaseException(ErrorCode::OpenViews);
        GetStatus().SetState(FdtState::Destroyed);
        return true;
    });
}

HRESULT CDTMBase::PrepareToRelease(VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmPrepareToRelease, [&] {
        if (GetPersistenceManager().IsLockAskedHere())
            throw CBaseException(ErrorCode::Busy);
        // Kept in a member because the step must outlast this call when the rest of the release is
        // put off.
        m_release = m_gate.Begin(CGate::Use::Step);
        // Outside a served call the release is finished at once and its result is the answer.
        // Within one, true just says that the release has begun; the pointer in the task holds the
        // DTM until it has run.
        if (!Com::IsServingCall())
            return FinishRelease();
        // The caller may be a thread of this DTM, and the release waits for its end.
        Com::RunAfterCalls([dtm = Com::Ptr<CDTMBase>(this)] { dtm->Run({}, [&] { dtm->FinishRelease(); }); });
        return true;
    });
}

bool CDTMBase::CanWaitForThreads() const
{
    // Either case means that a thread of the DTM may be blocked until this caller returns, so
    // waiting for that thread here would never end.
    return !Com::IsServingWorker() && !m_impl.Persistence().IsLockAskedHere();
}

// The frame is told when its call is over: it may then release the DTM at once.
bool CDTMBase::FinishRelease()
{
    bool isAccepted = false;
    // A callback that throws counts as one that refuses. The step is then dropped, and the DTM
    // stays in the state it had.
    Run({}, [&] { isAccepted = Callback_PrepareToRelease(); });
    if (!isAccepted)
    {
        m_release.reset();
        return false;
    }
    // A window may ask its user whether to apply an edit; afterwards there is none.
    GetUIManager().Terminate();
    // The new pass is obtained before the assignment gives up the old one, so there is no gap
    // between the step and the release.
    m_release = m_gate.Begin(CGate::Use::Release);
    // Must come before the change to Zombie, since it saves in the state Configured alone, and
    // before the lock is returned, since saving needs it.
    PublishIfConfigured();
    GetPersistenceManager().ReturnLock();
    Run({}, [&] { GetStatus().SetState(FdtState::Zombie); });
    // The signal goes first because Terminate ends the connections through which the frame is
    // reached.
    const auto finish = [this] {
        GetNotification().SignalPreparedToRelease();
        Terminate();
    };
    // Without a queue that takes the task, the frame is told directly, so that it doesn't wait for
    // a signal in vain.
    if (!Post(finish))
        finish();
    return true;
}

HRESULT CDTMBase::SetLanguage(std::int32_t languageId, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmSetLanguage, [&] {
        const std::string language = std::to_string(languageId);
        // The texts are those of the process: another DTM may have changed them since.
        if (language == GetStatus().GetLanguage() && language == GetLanguageSupport().GetLanguage())
            return true;
        // Must succeed before the language is noted. After a failure the status keeps the old one,
        // and the same request isn't taken for one already fulfilled.
        Callback_SetLanguage(language);
        m_impl.Status().SetLanguage(language);
        GetNotification().SignalFunctionChanged();
        return true;
    });
}

HRESULT CDTMBase::GetFunctions(BSTR operationPhase, BSTR* functions)
{
    return Answer(functions, FdtCondition::DtmGetFunctions, [&] {
        return FitForFrame(GetFunctionManager().GetXML(ToText(operationPhase)),
                           &CXMLTagFilter::FilterFunctionsDocument);
    });
}

HRESULT CDTMBase::InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmInvokeFunctionRequest, [&] {
        // True means that this didn't throw; the answer carries no other result of the function.
        GetFunctionManager().ExecuteFunction(ToText(invokeId), ToText(functionCall));
        return true;
    });
}

HRESULT CDTMBase::PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmPrivateDialogEnabled, [&] {
        // Just VARIANT_TRUE enables the dialogs; any other value disables them.
        GetStatus().CanOpenPrivateDialog(enabled == Com::VARIANT_TRUE);
        return true;
    });
}

// The data set

HRESULT CDTMBase::InitNew()
{
    // Marks the DTM as new and no more. The data set is made by the other InitNew, which gets the
    // device type after Environment.
    return Run(FdtCondition::PersistInitNew, [&] { GetStatus().SetState(FdtState::NewCreated); }) ? Com::S_OK
                                                                                                  : Com::E_FAIL;
}

HRESULT CDTMBase::Load(Com::IStream* stream)
{
    return Run(FdtCondition::PersistLoad,
               [&] {
                   GetPersistenceManager().Load(Com::Ptr<Com::IStream>(stream));
                   // Reached after a successful load. Environment tells by this state that no
                   // InitNew is needed.
                   GetStatus().SetState(FdtState::ExistingCreated);
               })
               ? Com::S_OK
               : Com::E_FAIL;
}

HRESULT CDTMBase::Save(Com::IStream* stream, bool clearDirty)
{
    // A frame that was asked to save during the release may do so after it.
    const bool isLate = GetStatus().GetState() == FdtState::Zombie && GetPersistenceManager().GetImageSize() > 0;
    // A late save skips the check of the state, which is Zombie by then, and needs an image that
    // isn't empty. In all other cases the condition for saving applies.
    return Run(isLate ? Needs() : FdtCondition::PersistSave,
               [&] { GetPersistenceManager().Save(Com::Ptr<Com::IStream>(stream), clearDirty); })
               ? Com::S_OK
               : Com::E_FAIL;
}

HRESULT CDTMBase::IsDirty()
{
    // Both are success codes: S_OK stands for dirty and S_FALSE for unchanged, so a caller has to
    // compare the value and not just test for failure.
    return GetPersistenceManager().IsDirty() ? Com::S_OK : Com::S_FALSE;
}

HRESULT CDTMBase::GetClassID(Com::Guid* classId)
{
    if (!classId)
        return Com::E_POINTER;
    return Run({}, [&] { *classId = Callback_GetClassID(); }) ? Com::S_OK : Com::E_FAIL;
}

HRESULT CDTMBase::GetSizeMax(std::uint64_t* size)
{
    if (!size)
        return Com::E_POINTER;
    *size = GetPersistenceManager().GetImageSize();
    return Com::S_OK;
}

// The documents

CDTMParameterDocument CDTMBase::CreateParameterDocument() const
{
    return {};
}

// The path is not looked at; the answer is the whole document. Unsaved changes mark its values as
// transient, otherwise they count as persistent.
HRESULT CDTMBase::GetParameters(BSTR, BSTR* parameters)
{
    return Answer(parameters, FdtCondition::DtmParameter, [&] {
        using StorageState = CDTMParameterDocument::StorageState;
        CDTMParameterDocument document = CreateParameterDocument();
        const bool isDirty = GetPersistenceManager().IsDirty();
        document.Fill(GetStatus(), isDirty ? StorageState::Transient : StorageState::Persistent, GetDeviceType(),
                      &m_impl.Channels());
        Callback_FillParameterDocument(document);
        return FitForFrame(document.GetXML(), &CXMLTagFilter::FilterParameterDocument);
    });
}

HRESULT CDTMBase::SetParameters(BSTR, BSTR parameters, VARIANT_BOOL* ok)
{
    // No needs are given, because the gate would refuse before the try block is reached. The
    // condition is checked inside, so that the user also hears of a refusal by state. Rethrowing
    // lets Answer log it and return false.
    return Answer(ok, {}, [&] {
        try
        {
            GetStatus().VerifyCondition(FdtCondition::DtmParameter);
            return TakeParameters(ToText(parameters));
        }
        catch (...)
        {
            GetNotification().SignalError(CBaseException::FromCurrent().GetErrorMessage());
            GetNotification().SignalError(MessageOf(ErrorCode::ParameterDocumentRejected));
            throw;
        }
    });
}

bool CDTMBase::TakeParameters(const std::string& xml)
{
    // An observer is turned away before the document is even read. The checks of schema, namespace
    // and tag follow, all before the edit begins, so a bad document changes nothing.
    if (GetUserInfo().GetUserLevel() == Fdt::UserLevel::Observer)
        throw CBaseException(ErrorCode::PermissionDenied);
    const Xml::Document checked = GetXMLLoader().LoadFromString(xml, XmlCheck::Schema);
    CXMLLoader::CheckNamespace(checked, parameterSchema);
    const CDTMParameterDocument document(xml);
    if (!document.HasTag())
        throw CBaseException(ErrorCode::InvalidXml, xml);

    // Declared before the lock and so destroyed after it: the lock is given back while the edit
    // still counts as going on.
    const CGate::Pass edit = m_gate.Enter(CGate::Use::Edit);
    const CDataSetLock lock(GetPersistenceManager());
    if (const std::string refusal = GetPersistenceManager().AskToChange(); !refusal.empty())
        throw CBaseException(refusal);
    // The callback's answer decides whether the data set is marked as modified, not whether the
    // call succeeds. Likewise a false from Publish leaves the answer true: the values were taken
    // over.
    if (Callback_SetParameterDocument(document))
        GetStatus().SetDataSetState(Fdt::DataSetState::ValidModified);
    GetPersistenceManager().Publish();
    return true;
}

HRESULT CDTMBase::GetChannels(Fdt::IFdtChannelCollection** channels)
{
    if (!channels)
        return Com::E_POINTER;
    *channels = nullptr;
    // The temporary pointer adds a reference and Detach leaves it to the caller, who has to
    // release it. After a refusal the caller gets null with S_OK.
    Run(FdtCondition::DtmChannel,
        [&] { *channels = Com::Ptr<Fdt::IFdtChannelCollection>(&m_impl.Channels()).Detach(); });
    return Com::S_OK;
}

HRESULT CDTMBase::GetActiveXGuid(BSTR functionCall, BSTR* classId)
{
    return Answer(classId, FdtCondition::DtmActiveXInformation,
                  [&] { return GetFunctionManager().FindActiveXClassId(ToText(functionCall)); });
}

HRESULT CDTMBase::GetActiveXProgId(BSTR functionCall, BSTR* progId)
{
    return Answer(progId, FdtCondition::DtmActiveXInformation,
                  [&] { return GetFunctionManager().FindActiveXProgId(ToText(functionCall)); });
}

HRESULT CDTMBase::GetInformation(BSTR* information)
{
    return Answer(information, FdtCondition::DtmInformation, [&] {
        std::string information = Callback_GetInformationXML();
        // A document that the DTM supplies as a whole takes precedence. Without one, the standard
        // document is made and the callback completes it.
        if (information.empty())
        {
            CDTMInformationDocument document(GetStatus());
            Callback_FillInformationDocument(document);
            information = document.GetXML();
        }
        return FitForFrame(std::move(information), &CXMLTagFilter::FilterInformationDocument);
    });
}

HRESULT CDTMBase::GetDeviceIdentificationInformation(BSTR deviceTypeXml, BSTR protocolId, BSTR* identification)
{
    return Answer(identification, FdtCondition::DtmInformation2, [&]() -> std::string {
        const std::string protocol = ToText(protocolId);
        CDeviceType deviceType(ToText(deviceTypeXml), &GetStatus());
        const auto refuse = [&](ErrorCode code) {
            GetNotification().SignalError(MessageOf(code));
            return std::string();
        };
        if (!deviceType.HasProtocol(protocol))
            return refuse(ErrorCode::ProtocolNotSupported);
        if (!Callback_IsDeviceTypeSupported(deviceType))
            return refuse(ErrorCode::DeviceTypeNotSupported);
        std::string information = Callback_GetDeviceIdentificationInformation(deviceType, protocol);
        // Here just the message is wanted and the empty text is dropped: a missing schema is told
        // to the user, but the identification is returned all the same. The two refusals above end
        // the call.
        if (!IsFrameSchemaAvailable(protocol))
            refuse(ErrorCode::ProtocolSchemaNotFound);
        return information;
    });
}

// The frame's events

HRESULT CDTMBase::OnChildParameterChanged(BSTR childTag)
{
    // A failure of the callback ends up in the log; the frame gets S_OK in any case.
    Run({}, [&] { Callback_OnChildParameterChanged(ToText(childTag)); });
    return Com::S_OK;
}

HRESULT CDTMBase::OnParameterChanged(BSTR, BSTR)
{
    Trace(Location::current());
    return Com::S_OK;
}

HRESULT CDTMBase::OnLockDataSet(BSTR, BSTR)
{
    Trace(Location::current());
    SetLockedByFrame(true);
    return Com::S_OK;
}

HRESULT CDTMBase::OnUnlockDataSet(BSTR, BSTR, VARIANT_BOOL* ok)
{
    return Answer(ok, {}, [&] {
        SetLockedByFrame(false);
        return false;
    });
}

void CDTMBase::SetLockedByFrame(bool isLocked)
{
    // Set before the controls are told, so that one that reacts to the news at once finds the new
    // state. The guard below keeps a failing control from disturbing the frame's event.
    GetPersistenceManager().SetLockedByFrame(isLocked);
    Run({}, [&] {
        const Xml::Document news = Xml::Document::Create();
        news.AppendElement("DTMInfo").SetAttribute("dataSetInUse", Xml::FromBool(isLocked));
        GetUIManager().NotifyAll(Fdt::Notification::DtmInformation, news.ToXml());
    });
}

// The services for the controls

HRESULT CDTMBase::CloseRequest(BSTR controlKey)
{
    Run({}, [&] { GetUIManager().CloseActiveXRequest(ToText(controlKey)); });
    return Com::S_OK;
}

HRESULT CDTMBase::GetLanguageText(BSTR key, BSTR* text)
{
    // The leading colons are needed: without them the name would mean this method, which hides the
    // function of the same name.
    return Com::Return(text, ::GetLanguageText(ToText(key)));
}

HRESULT CDTMBase::LockDataSet(VARIANT_BOOL* locked)
{
    // The call doesn't name its control, so the level is entered under an empty tag.
    return Answer(locked, {}, [&] { return LockForControl({}); });
}

HRESULT CDTMBase::UnlockDataSet(VARIANT_BOOL* done)
{
    return Answer(done, {}, [&] {
        // The set is sorted and the empty text comes first, so a level without a name goes before
        // a named one: of "", "a" and "b" it is "". With no levels at all, begin equals end and
        // nothing is unlocked.
        UnlockForControl(m_controlLocks.begin());
        return true;
    });
}

HRESULT CDTMBase::GetVersionInfo(BSTR* information)
{
    return Answer(information, {}, [&] { return Callback_GetVersionInfo(); });
}

HRESULT CDTMBase::GetDTMInfo(BSTR* information)
{
    if (!information)
        return Com::E_POINTER;
    const Xml::Document document = Xml::Document::Create();
    const Xml::Node root = document.AppendElement("DTMInfo");
    // The root element exists before anything can fail, so the control gets a document even then.
    // A failure halfway leaves the attributes set so far, and its code is returned beside them.
    const HRESULT result = Report([&] {
        const IDTMStatus& status = GetStatus();
        const std::string deviceTypeName = GetDeviceType().GetVerInfo_Name();
        root.SetAttribute("state", CDTMStateMachine::GetStateName(status.GetState()))
            .SetAttribute("dataSetState", Fdt::DataSetStateToString(status.GetDataSetState()))
            .SetAttribute("tag", status.GetTag())
            .SetAttribute("deviceDescription", GetDeviceDescription())
            .SetAttribute("name", deviceTypeName)
            .SetAttribute("userLevel", Fdt::UserLevelToString(GetUserInfo().GetUserLevel()))
            .SetAttribute("isPrivateDialogEnabled", Xml::FromBool(status.IsPrivateDialogEnabled()))
            .SetAttribute("modifiedInDevice", Xml::FromBool(status.IsModifiedInDevice()));
    });
    Com::Return(information, document.ToXml());
    return result;
}

HRESULT CDTMBase::GetItem(BSTR name, Com::VARIANT* value)
{
    if (!value)
        return Com::E_POINTER;
    // Detach passes the value to the caller, who has to clear it.
    return Report([&] { *value = Callback_GetItem(ToText(name)).Detach(); });
}

HRESULT CDTMBase::SetItem(BSTR name, Com::VARIANT value, VARIANT_BOOL* done)
{
    if (!done)
        return Com::E_POINTER;
    *done = Com::VARIANT_FALSE;
    return Report([&] { *done = Com::ToVariantBool(Callback_SetItem(ToText(name), Com::Variant(value))); });
}

HRESULT CDTMBase::RegisterActiveXControl(BSTR uiId, BSTR systemTag, Com::IUnknown* control, VARIANT_BOOL lockDataSet,
                                         VARIANT_BOOL* ok)
{
    return Answer(ok, {}, [&] {
        if (!control)
            throw CBaseException(ErrorCode::InvalidArgument, "There is no control");
        const std::string tag = ToText(systemTag);
        GetUIManager().RegisterControl(ToText(uiId), tag, Com::Ptr<Com::IUnknown>(control));
        // Without a wish for the lock the answer is true at once. Otherwise it tells whether the
        // lock was got; the control stays registered either way. The tag is in lower case so that
        // unregistering finds it however it is written.
        return lockDataSet != Com::VARIANT_TRUE || LockForControl(Text::ToLower(tag));
    });
}

HRESULT CDTMBase::UnregisterActiveXControl(BSTR systemTag, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* done)
{
    return Answer(done, {}, [&] {
        const std::string tag = ToText(systemTag);
        const bool isKnown = GetUIManager().UnregisterControl(tag);
        if (unlockDataSet != Com::VARIANT_TRUE)
            return true;
        // A control registered as "Pump1" has its level under "pump1". If a known control has none
        // there, it may have locked later through LockDataSet, and a level without a name is given
        // back instead. An unknown control without a level of its own unlocks nothing.
        auto lock = m_controlLocks.find(Text::ToLower(tag));
        if (lock == m_controlLocks.end() && isKnown)
            lock = m_controlLocks.find({});
        UnlockForControl(lock);
        return true;
    });
}

bool CDTMBase::LockForControl(const std::string& tag)
{
    const bool isLocked = GetPersistenceManager().Lock();
    // Entered just for a lock that was granted, so that there is one entry for each level to be
    // given back.
    if (isLocked)
        m_controlLocks.insert(tag);
    return isLocked;
}

void CDTMBase::UnlockForControl(ControlLocks::const_iterator lock)
{
    // A surplus unlock from a control ends here and can't take away a level that the DTM holds for
    // itself.
    if (lock == m_controlLocks.end())
        return;
    m_controlLocks.erase(lock);
    GetPersistenceManager().Unlock();
}
