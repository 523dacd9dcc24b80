/*
 * Answers the frame and the controls through COM. The methods turn BSTRs into text and hand a body
 * to Answer, Describe or Run, together with the condition or gate use it needs; a body that fails
 * leaves a prepared answer in place. What needs the device or takes long goes to the request
 * worker as a pair of functions, one to run and one for a request that is dropped, so that whoever
 * waits hears of the end either way. Print waits for its request while serving other calls,
 * whereas StartMethod returns at once and tells the control later.
 */
#include "Framework/Core/DTMCore.h"

#include "Infrastructure/LanguageSupport.h"
#include "Platform/Com/Apartment.h"

using Com::HRESULT;
using Com::ToText;
using Com::VARIANT_BOOL;
using Place = CRequestWorker::Place;
using Use = CGate::Use;

namespace
{
// VARIANT_TRUE is -1, so any other value, even 1, goes to the back.
Place ToPlace(VARIANT_BOOL atFront)
{
    return atFront == Com::VARIANT_TRUE ? Place::Front : Place::Back;
}

// Needs an enumeration that runs from 0 to `last` without gaps. A code of -1 or of `last` + 1
// gives `otherwise`, so no cast makes a value without a name.
template <class Value>
Value ToEnumeration(std::int32_t code, Value last, Value otherwise)
{
    return code >= 0 && code <= static_cast<std::int32_t>(last) ? static_cast<Value>(code) : otherwise;
}
}

// Transfers and printing

HRESULT CDTMCore::UploadRequest(BSTR invokeId, BSTR, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmOnlineParameter, [&] { return m_transfers.RequestUpload(ToText(invokeId)); });
}

HRESULT CDTMCore::DownloadRequest(BSTR invokeId, BSTR, VARIANT_BOOL* ok)
{
    return Answer(ok, FdtCondition::DtmOnlineParameter, [&] { return m_transfers.RequestDownload(ToText(invokeId)); });
}

HRESULT CDTMCore::CancelAction(BSTR invokeId, VARIANT_BOOL* ok)
{
    // Names no condition, so that a cancellation isn't refused for the state the DTM is in. The
    // answer doesn't tell whether a transfer with this id was found.
    return Answer(ok, {}, [&] {
        m_transfers.Cancel(ToText(invokeId));
        return true;
    });
}

HRESULT CDTMCore::GetDocumentation(BSTR functionCall, BSTR* documentation)
{
    return Answer(documentation, FdtCondition::DtmDocumentation, [&]() -> std::string {
        // Print blocks until the worker is done, so it is only for a thread that can wait.
        // Otherwise the user sees an error and the frame gets an empty document. When both reasons
        // hold, the running method is the one named.
        const bool isMethodRunning = GetGate().IsUnderWay(Use::Method);
        if (!isMethodRunning && CanWaitForThreads())
            return Print(ToText(functionCall));
        GetNotification().SignalError(isMethodRunning ? ::GetLanguageText("NO_PRINTING_METHOD_RUNNING")
                                                      : CBaseException(ErrorCode::Busy).GetErrorMessage());
        return {};
    });
}

// Says which device it is: the tag comes first, and the type alone names one without a tag of its own.
CDocumentation::Heading CDTMCore::MakeHeading(bool isOfDevice)
{
    const CDeviceType& type = GetDeviceType();
    const std::string name = type.GetVerInfo_Name();
    const std::string tag = GetStatus().GetTag();
    // Tag "T1" and name "N" give "T1 – N"; an empty tag, or the tag "N", gives just "N", so that
    // the name isn't there twice.
    const std::string device = tag.empty() || tag == name ? name : tag + " \u2013 " + name;
    const std::string subject = ::GetLanguageText(isOfDevice ? "DOCUMENTATION_OF_DEVICE" : "DOCUMENTATION_OF_DATA_SET");
    return {.title = device + " \u2013 " + subject,
            .name = name,
            .vendor = type.GetVerInfo_Vendor(),
            .version = type.GetVerInfo_Version(),
            .date = type.GetVerInfo_Date(),
            .listName = {}};
}

// The worker makes the document: it may need the device. The frame's calls are served meanwhile, even another print.
std::string CDTMCore::Print(const std::string& functionCall)
{
    // A function that can't be printed is refused here, before the gate is entered and the worker
    // troubled. The pass then lasts until this method returns, and so covers the whole wait.
    const std::int32_t functionId = GetFunctionIdFromFunctionCall(functionCall);
    GetFunctionManagerImpl().CheckPrintable(functionId);
    const CGate::Pass pass = GetGate().Enter(Use::Print);

    struct Result
    {
        std::string document;
        System::Event done;
    };
    // Shared by the waiting thread and both functions of the request: the waiter may return as
    // soon as the event is set, while the worker is still inside Set.
    const auto result = std::make_shared<Result>();
    const auto print = [this, functionId, result](const std::stop_token& stop) {
        try
        {
            // The session is prepared only for the online function, so printing the data set needs
            // no connection. If preparing fails, the document is still made, but not as an online
            // one.
            const bool isOfDevice = functionId == Fdt::onlineFunction;
            result->document = Device().GetDocumentationService().GetDocumentation(
                functionId, {.user = GetUserInfo(),
                             .heading = MakeHeading(isOfDevice),
                             .isOnline = isOfDevice && GetSession().Prepare(stop),
                             .stop = stop});
        }
        catch (...)
        {
            // The exception must end here: the event below has to be set whatever happens, or
            // Print would wait forever. The document then stays empty.
            LogCurrentException(GetStatus().GetTag());
        }
        result->done.Set();
    };
    // A request dropped before it starts sets the event too, and Print returns an empty document.
    if (!GetWorker().Push(Place::Front, {.run = print, .drop = [result] { result->done.Set(); }}))
        return {};
    System::Wait(result->done, System::forever, System::Serve::Everything);
    return result->document;
}

// Views and values for the controls

HRESULT CDTMCore::Describe(BSTR* answer, std::string_view otherwise, const std::function<std::string()>& body,
                           const Location& location)
{
    // Replaced only when the body has returned. If it throws or isn't run, the control still gets
    // the well-formed fallback. The location is the caller's, so that a failure is reported for
    // the method that asked and not for this one.
    std::string description(otherwise);
    Run(
        Use::Values, [&] { description = body(); }, location);
    return Com::Return(answer, description);
}

HRESULT CDTMCore::GetLayoutDescription(BSTR uiId, std::int32_t uiKind, BSTR* layout)
{
    return Describe(layout, "<UILayoutDescription />", [&] {
        return Device().GetUIService().GetLayoutDescription(GetUserInfo(), ToText(uiId), m_sessions.GetDataSet(uiKind));
    });
}

HRESULT CDTMCore::GetViewLayout(BSTR uiId, std::int32_t uiKind, std::int32_t viewId, BSTR* layout)
{
    constexpr std::string_view emptyView =
        "<UILayoutDescription><NavigationArea/><ApplicationArea enableIconTooltip='1'>"
        "<GenericView viewId='0' layoutManager='SingleColumnLayout'/></ApplicationArea></UILayoutDescription>";
    return Describe(layout, emptyView, [&] {
        return Device().GetUIService().GetLayoutDescriptionForMenu(
            GetUserInfo(), ToText(uiId), m_sessions.GetDataSet(uiKind), static_cast<std::uint32_t>(viewId));
    });
}

HRESULT CDTMCore::GetViewData(BSTR uiId, std::int32_t uiKind, std::int32_t viewId, BSTR* viewData)
{
    return Describe(viewData, "<ViewData preEditActionFlag='0' />", [&] {
        return Device().GetUIService().GetViewData(GetUserInfo(), ToText(uiId), m_sessions.GetDataSet(uiKind),
                                                   static_cast<std::uint32_t>(viewId));
    });
}

HRESULT CDTMCore::GetViewDataEx(std::int32_t uiKind, BSTR request, BSTR* viewData)
{
    return Describe(viewData, "<ViewData preEditActionFlag='0' />", [&] {
        return Device().GetUIService().GetViewData(m_sessions.GetDataSet(uiKind), ToText(request));
    });
}

HRESULT CDTMCore::GetParameterDescription(std::int32_t uiKind, std::int32_t parameterId, std::int32_t* parameterType,
                                          BSTR* controlData)
{
    return Describe(controlData, "<ControlData />", [&] {
        ParameterType type{};
        std::string description = Device().GetUIService().GetParameterDescription(
            m_sessions.GetDataSet(uiKind), static_cast<std::uint32_t>(parameterId), type);
        // Written only once the description has been made; after a failure the caller's variable
        // keeps its old value.
        if (parameterType)
            *parameterType = static_cast<std::int32_t>(type);
        return description;
    });
}

HRESULT CDTMCore::SetEngineeringValue(std::int32_t uiKind, std::int32_t parameterId, BSTR value, BSTR* errorText)
{
    // Stands for the case that the entry never gets as far as an answer, because the gate refuses
    // it or something throws. Otherwise the text from the edit session replaces it.
    std::string refusal = ::GetLanguageText("UISERVICE_UNKNOWN_FAIL");
    Run(Use::Values, [&] {
        refusal = m_sessions.SetEngineeringValue(uiKind, static_cast<std::uint32_t>(parameterId), ToText(value));
    });
    return errorText ? Com::Return(errorText, refusal) : Com::S_OK;
}

HRESULT CDTMCore::GetUserInterfaceKind(BSTR functionCall, std::int32_t* uiKind)
{
    if (!uiKind)
        return Com::E_POINTER;
    // S_OK says that the call could be read, not that a kind was found: for a function other than
    // these two, *uiKind stays as the caller left it.
    const bool isUnderstood = Run({}, [&] {
        switch (GetFunctionIdFromFunctionCall(ToText(functionCall)))
        {
        case Fdt::offlineFunction:
            *uiKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Offline);
            break;
        case Fdt::onlineFunction:
            *uiKind = static_cast<std::int32_t>(Fdt::UserInterfaceKind::Online);
            break;
        default:
            break;
        }
    });
    return isUnderstood ? Com::S_OK : Com::E_FAIL;
}

HRESULT CDTMCore::RequestParameterRead(std::int32_t, BSTR key, std::int32_t parameterId, VARIANT_BOOL atFront,
                                       VARIANT_BOOL* queued)
{
    return Answer(queued, Use::Request, [&] {
        return GetSingleValues().RequestRead(ToText(key), static_cast<std::uint32_t>(parameterId), ToPlace(atFront));
    });
}

HRESULT CDTMCore::RequestParameterWrite(std::int32_t, BSTR key, std::int32_t parameterId, VARIANT_BOOL atFront,
                                        VARIANT_BOOL* queued)
{
    // Also when no request is possible any more: the entry is then told.
    return Answer(queued, Use::Values, [&] {
        return GetSingleValues().RequestWrite(ToText(key), static_cast<std::uint32_t>(parameterId), ToPlace(atFront));
    });
}

HRESULT CDTMCore::CancelParameterReads(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done)
{
    return Answer(done, Use::Values, [&] {
        GetSingleValues().CancelRequests(CommandRequest::Kind::ParameterRead,
                                         all == Com::VARIANT_TRUE ? "" : ToText(key));
        return true;
    });
}

HRESULT CDTMCore::CancelParameterWrites(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done)
{
    return Answer(done, Use::Values, [&] {
        GetSingleValues().CancelRequests(CommandRequest::Kind::ParameterWrite,
                                         all == Com::VARIANT_TRUE ? "" : ToText(key));
        return true;
    });
}

HRESULT CDTMCore::ManageEditSession(std::int32_t uiKind, std::int32_t action, BSTR data, VARIANT_BOOL* accepted)
{
    return Answer(accepted, Use::Values,
                  [&] { return m_sessions.Manage(uiKind, static_cast<Fdt::EditSessionAction>(action), ToText(data)); });
}

// Messages and questions

HRESULT CDTMCore::ShowMessage(std::int32_t messageType, BSTR title, BSTR text)
{
    // An unknown message type is shown as information rather than refused, and the caller gets
    // S_OK even when showing it fails.
    Run({}, [&] {
        GetDialog().ShowMessage(ToEnumeration(messageType, Fdt::MessageType::Stop, Fdt::MessageType::Information),
                                ToText(title), ToText(text));
    });
    return Com::S_OK;
}

HRESULT CDTMCore::AskQuestion(std::int32_t messageType, BSTR title, BSTR text, std::int32_t buttons,
                              std::int32_t defaultButton, std::int32_t* answer)
{
    if (!answer)
        return Com::E_POINTER;
    *answer = 0;
    // After a failure the answer stays 0. A default of 0 gives button code 1, and 1 gives 2; a
    // negative one, or one beyond Button::No, presets none. Unknown button sets show Ok alone.
    Run({}, [&] {
        // It is named by one less.
        const auto preset = defaultButton < 0 ? Fdt::Button::None
                                              : ToEnumeration(defaultButton + 1, Fdt::Button::No, Fdt::Button::None);
        *answer = static_cast<std::int32_t>(GetDialog().Ask(
            {ToEnumeration(messageType, Fdt::MessageType::Stop, Fdt::MessageType::Information), ToText(title),
             ToText(text), ToEnumeration(buttons, Fdt::Buttons::YesNoCancel, Fdt::Buttons::Ok), preset}));
    });
    return Com::S_OK;
}

// Device methods

HRESULT CDTMCore::StartMethod(BSTR uiId, BSTR methodName, VARIANT_BOOL* accepted)
{
    return Answer(accepted, Use::Values, [&] {
        // An unknown name is refused before anything is queued, so the control gets its answer at
        // once and no later notification.
        if (!Device().GetOperations().GetMethodByName(ToText(methodName)))
            return false;
        if (GetSession().IsOtherDevice())
        {
            GetNotification().SignalError(Device().GetIdentificationService().GetErrorMessage());
            return false;
        }
        // Copied now, since the BSTR belongs to the caller and the functions below run after this
        // call has returned.
        const std::string control = ToText(uiId);
        const auto notifyEnd = [this, control] {
            GetUIManager().NotifyControl(control, Fdt::Notification::MethodFinished, {});
        };
        // The captures are made now, not when the method runs. The gate therefore counts a method
        // as under way while it still waits in the queue, which keeps GetDocumentation from
        // printing. The device is remembered for the check before the start. Moving the pass out
        // later is what needs `mutable`.
        auto run = [this, control, notifyEnd, name = ToText(methodName), device = GetSession().GetDevice(),
                    pass = GetGate().Enter(Use::Method)](const std::stop_token& stop) mutable {
            auto result = MethodResult::NotRun;
            // The pass and the stop token go to the host for the method started next. They must be
            // in place before ExecuteMethodByName.
            GetDeviceModelHost().SetNextMethod({std::move(pass), stop});
            Run({}, [&] {
                if (GetSession().IsMeant(device))
                    result = Device().GetOperations().ExecuteMethodByName(name, control);
            });
            // Takes back what no method has used; a pass left there would keep the gate occupied.
            GetDeviceModelHost().SetNextMethod({});
            // Also the result when the session now means another device or the start has thrown.
            // The control is then told here, as it is for a dropped request; else it would go on
            // waiting for its method.
            if (result == MethodResult::NotRun)
                notifyEnd();
        };
        return GetWorker().Push(
            Place::Back,
            {.kind = CommandRequest::Kind::Method, .key = control, .run = std::move(run), .drop = notifyEnd});
    });
}

HRESULT CDTMCore::AbortMethod(BSTR, VARIANT_BOOL* done)
{
    return Answer(done, Use::Values, [&] {
        // Waiting methods are cancelled before the running one is hurried, or the next in the
        // queue could start as soon as that one ends.
        GetWorker().Cancel([](const CommandRequest& request) { return request.kind == CommandRequest::Kind::Method; });
        GetCommunication().Hurry();
        return true;
    });
}

// Nobody answers the pages of a control that has gone, and its method may hold the loop current.
HRESULT CDTMCore::UnregisterActiveXControl(BSTR systemTag, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* done)
{
    // The base comes first: only then does IsControlOpen below find the control gone. Its result
    // is what the frame gets, whatever becomes of the cancelling.
    const HRESULT result = CDTMBase::UnregisterActiveXControl(systemTag, unlockDataSet, done);
    Run({}, [&] {
        const auto& controls = dynamic_cast<const CUIManager&>(GetUIManager());
        // Looks at every method request, not just those of this control. One with an empty key
        // belongs to no control and goes on.
        GetWorker().Cancel([&](const CommandRequest& request) {
            return request.kind == CommandRequest::Kind::Method && !request.key.empty() &&
                   !controls.IsControlOpen(request.key, -1);
        });
    });
    return result;
}

HRESULT CDTMCore::SetMethodResponse(BSTR response, VARIANT_BOOL* done)
{
    return Answer(done, Use::Values, [&] {
        // One for a method that has ended meanwhile is no failure.
        Device().GetOperations().SetMethodResponse(ToText(response));
        return true;
    });
}

HRESULT CDTMCore::GetObserveUIParams(BSTR* parameters)
{
    return Answer(parameters, Use::Values, [&] { return Device().GetObserveService().GetObserveUIParams(); });
}
