/*
 * Runs a device's methods one at a time and reports how each ended. Execute claims the run through
 * Begin, builds a Run with the library that the body works on, gets a MethodResult from RunBody,
 * and then tells the user interface and runs the abort methods. The AtEnd objects undo the claim
 * and the message setting, also when something throws. m_running, under m_lock, says whether a run
 * is on, while pages, answers and cancels go through m_session.
 */
#include "DeviceModel/Methods/Operations.h"

#include "DeviceModel/Commands/HartCommunicationService.h"
#include "DeviceModel/Context/DeviceContext.h"
#include "DeviceModel/Methods/HartBuiltInLibrary.h"
#include "DeviceModel/Methods/MethodExceptions.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/System/AtEnd.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
// Makes a store with its own parameters and fills it with the contents of the given one, so that
// the method can set values without touching the original. The lock is taken once the parameters
// exist and held while the contents are read.
std::unique_ptr<CVirtualMemory> CreateCopy(const CMethodEnvironment& environment, const CVirtualMemory& store)
{
    const auto mirrors = store.IsOnline() ? CVirtualMemory::Mirrors::Device : CVirtualMemory::Mirrors::DataSet;
    auto copy = std::make_unique<CVirtualMemory>(environment.context.services, "WorkingVM", mirrors);
    environment.createParameters(*copy);
    const auto lock = LockValues(store);
    copy->PutBack(store.GetContents());
    return copy;
}

// What one run of a method works with.
struct Run
{
    Run(const CMethodEnvironment& environment, const MethodDescription& description, CVirtualMemory& store,
        std::stop_token stop, std::string notice = {})
        : copy(description.worksOnCopy ? CreateCopy(environment, store) : nullptr),
          library(environment, description, copy ? *copy : store, std::move(stop), std::move(notice))
    {
    }

    // Declared before the library, which works on it: it is built first and destroyed last.
    std::unique_ptr<CVirtualMemory> copy;
    CHARTBuiltInLibrary library;
};

struct Outcome
{
    MethodResult result;
    std::string reason = {}; // of a failure, where it is one for the user
};

// Turns what the start screen or the body throws into a result, so that Execute still reaches the
// abort methods. A cancel or an abort is an ordinary end and is not logged here, and only a
// CBuiltInAbortException brings a text for the user.
Outcome RunBody(const MethodDescription& description, CHARTBuiltInLibrary& method, bool showsStartScreen)
{
    try
    {
        if (showsStartScreen)
            method.ShowStartScreen();
        description.body(method);
        return {MethodResult::Completed};
    }
    catch (const cancel_exception&)
    {
        return {MethodResult::Cancelled};
    }
    catch (const method_abort_exception&)
    {
        return {MethodResult::Aborted};
    }
    catch (const CBuiltInAbortException& exception)
    {
        LogCurrentException();
        return {MethodResult::Failed, exception.what()};
    }
    catch (...)
    {
        LogCurrentException();
        return {MethodResult::Failed};
    }
}

// Whether all is as the user wanted it.
bool IsAllDone(MethodResult result, const CHARTBuiltInLibrary& method)
{
    // A cancelled method counts when its work was already done; a completed one does not when the
    // library has noted a failure.
    const bool isThrough = result == MethodResult::Completed || result == MethodResult::Aborted ||
                           (result == MethodResult::Cancelled && method.IsDone());
    return isThrough && !method.HasFailed();
}

// That the method has failed, why, and what that leaves in the device.
std::string DescribeFailure(const MethodDescription& description, const CHARTBuiltInLibrary& method,
                            const std::string& reason)
{
    std::string text = Text::Format(GetLanguageText("METHOD_FAILED"), GetLanguageText(description.label));
    for (const std::string& more : {reason, method.GetChangesText()})
        if (!more.empty())
            text += "\n" + more;
    return text;
}

// One after the other, whatever becomes of each; a cancel does not keep them from the device. Their pages say first
// that the method has failed.
void RunAbortMethods(const CMethodEnvironment& environment, const CHARTBuiltInLibrary& method, CVirtualMemory& store,
                     const std::string& failure)
{
    for (const MethodDescription* const description : method.GetAbortMethods())
    {
        // An abort method starts from the caller's store, not from the failed method's working
        // copy, and gets an empty stop token, which never reports a stop. Its result is dropped,
        // and abort methods of its own are not run.
        Run run(environment, *description, store, {}, failure);
        RunBody(*description, run.library, false);
    }
}

// Where no abort method has a page that could say it.
void ShowFailure(CHARTBuiltInLibrary& method, const std::string& failure)
try
{
    method.ShowStatus(failure);
}
catch (const cancel_exception&)
{
    // The frame has been told, too.
}
}

const MethodDescription* CMethodEnvironment::GetMethod(std::uint32_t id) const
{
    const auto found = std::ranges::find(methods, id, &MethodDescription::id);
    if (found != methods.end())
        return &*found;
    context.GetLogger().Log(LogLevel::Error, "Access violation!", fmt::format("Method with id {} does not exist", id));
    return nullptr;
}

COperations::COperations(DeviceContext& context, CHARTCommunicationService& hart, CCommunicationService& communication,
                         CHARTIdentificationService& identification, MethodTable methods,
                         std::function<void(CVirtualMemory&)> createParameters)
    : m_session(context.host),
      m_environment{context, hart, communication, identification, m_session, methods, std::move(createParameters)}
{
    // ExecuteMethodByName finds its ids through these names.
    for (const MethodDescription& method : methods)
        context.services.GetLookupService().AddName(method.id, method.name);
}

const MethodDescription* COperations::GetMethodByName(std::string_view name) const
{
    const auto found = std::ranges::find(m_environment.methods, name, &MethodDescription::name);
    return found == m_environment.methods.end() ? nullptr : &*found;
}

MethodResult COperations::ExecuteMethod(std::uint32_t id, const std::string& userInterface)
{
    return Execute(id, userInterface, m_environment.context.stores.GetVirtualMemory(CParameters::online));
}

MethodResult COperations::ExecuteMethodByName(std::string_view name, const std::string& userInterface)
{
    return ExecuteMethod(m_environment.context.services.GetLookupService().GetIDForName(name), userInterface);
}

// Without a user interface there is no start screen, no error signal and no MethodDone, and pages
// go to all user interfaces. Any result but Completed, NotRun included, gives false.
bool COperations::ExecuteAction(std::uint32_t id, CVirtualMemory& store)
{
    return Execute(id, {}, store) == MethodResult::Completed;
}

MethodResult COperations::Execute(std::uint32_t id, const std::string& userInterface, CVirtualMemory& store)
{
    const MethodDescription* const description = m_environment.GetMethod(id);
    // The id is looked up first, so that an unknown one claims nothing that End would have to
    // release.
    if (!description || !Begin(userInterface))
        return MethodResult::NotRun;
    // Locals are destroyed in reverse order: first the Run with its library and copy, then the
    // message setting is restored, and last the claim is released, so that no other method starts
    // while this one is being taken down.
    const System::AtEnd end([this] { End(); });

    // The methods show them.
    m_environment.hart.SetSuppressResponseCodeMessages(true);
    const System::AtEnd show([this] { m_environment.hart.SetSuppressResponseCodeMessages(false); });

    Run run(m_environment, *description, store, m_session.GetStop());
    CHARTBuiltInLibrary& method = run.library;
    const bool showsStartScreen = description->hasStartScreen && !userInterface.empty();
    const auto [result, reason] = RunBody(*description, method, showsStartScreen);
    std::string failure;
    // A method can note a failure and still complete or be cancelled, and the text is built then
    // too. The reason from an exception goes before the noted one.
    if (result == MethodResult::Failed || !method.GetFailure().empty())
        failure = DescribeFailure(*description, method, reason.empty() ? method.GetFailure() : reason);
    // Before the abort methods, whose pages may wait for the user.
    if (result == MethodResult::Failed && !userInterface.empty())
    {
        m_environment.context.host.SignalError(failure);
        if (method.GetAbortMethods().empty())
            ShowFailure(method, failure);
    }
    // Aborted and Cancelled come here as well as Failed, with an empty text when no failure was
    // noted.
    if (result != MethodResult::Completed)
        RunAbortMethods(m_environment, method, store, failure);
    if (IsAllDone(result, method) && !userInterface.empty())
        m_environment.context.host.NotifyByFunctionId(userInterface, Fdt::Notification::MethodDone, {});
    return result;
}

bool COperations::Begin(const std::string& userInterface)
{
    const std::scoped_lock lock(m_lock);
    if (!m_running)
    {
        // The session is reset under m_lock, which CancelMethod takes too. Otherwise a cancel
        // could come between the claim and the reset and be wiped out. A null from the host
        // refuses the run.
        m_running = m_environment.context.host.BeginMethod();
        if (m_running)
            m_session.Begin(userInterface);
        return m_running != nullptr;
    }
    const CDeviceModelLogger& logger = m_environment.context.GetLogger();
    if (userInterface.empty())
    {
        logger.Log(LogLevel::Warning, "Possible endless recursion in Method Layer. The Method is not executed!",
                   "There is a method call while another method is running. This is probably an Action which is "
                   "calling another action");
    }
    else
    {
        logger.Log(LogLevel::Error, "Possible Corruption in Method Layer.",
                   "There is a method call while another method is running. The Method is not executed!");
    }
    return false;
}

void COperations::End()
{
    {
        const std::scoped_lock lock(m_lock);
        m_running.reset();
    }
    // Called with m_lock free, since a listener that hears of the end may ask IsMethodRunning,
    // which takes the same mutex and by now answers false.
    m_session.End();
}

bool COperations::CancelMethod()
{
    const std::scoped_lock lock(m_lock);
    if (m_running)
        m_session.Cancel();
    else
    {
        m_environment.context.GetLogger().Log(LogLevel::Warning, "Corruption in Method Layer",
                                              "There is a cancel but no method is running.");
    }
    return m_running != nullptr;
}

bool COperations::SetMethodResponse(const std::string& response)
{
    // True means that a method was running; the session may still have ignored the answer.
    if (IsMethodRunning())
    {
        m_session.SetResponse(response);
        return true;
    }
    // The response itself can be a password.
    m_environment.context.GetLogger().Log(LogLevel::Error, "There was a response for a method which is not running");
    return false;
}

bool COperations::IsMethodRunning() const
{
    const std::scoped_lock lock(m_lock);
    return m_running != nullptr;
}

bool COperations::IsIdle() const
{
    // A running method counts as idle, too, when it has no abort methods or has already been
    // cancelled.
    return !IsMethodRunning() || !m_session.HasAbortMethods() || m_session.IsCancelled();
}

bool COperations::ExecutePreEditAction(const CPrimitiveParameter& parameter)
{
    return ExecuteEditAction(parameter, parameter.GetPreEditAction());
}

bool COperations::ExecutePostEditAction(const CPrimitiveParameter& parameter)
{
    bool success = true;
    // The call stands before success, so that && does not skip the remaining methods after a
    // failure: when the first fails and the second completes, both have run and the result is
    // false.
    for (const std::uint32_t method : parameter.GetPostEditActions())
        success = ExecuteEditAction(parameter, method) && success;
    return success;
}

bool COperations::ExecuteEditAction(const CPrimitiveParameter& parameter, std::uint32_t id)
{
    // An id of 0 means that there is no action, which counts as success.
    if (id == 0)
        return true;
    const std::vector<std::string>& userInterfaces = parameter.GetStore().GetNotificationTargets();
    return Execute(id, userInterfaces.empty() ? "" : userInterfaces.front(), parameter.GetStore()) ==
           MethodResult::Completed;
}
