#include "DeviceModel/Methods/Operations.h"

#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"

bool COperations::ExecuteMethod(std::uint32_t id, const std::string& caller)
{
    IMethod* const method = m_methods.GetMethod(id);
    if (!method)
        return true;

    IMethod* running = nullptr;
    if (!m_running.compare_exchange_strong(running, method))
    {
        if (caller.empty())
        {
            m_services.GetLogger().Log(
                LogLevel::Warning, "Possible endless recursion in Method Layer. The Method is not executed!",
                "There is a method call while another method is running. This is probably an Action which is calling "
                "another action");
        }
        else
        {
            m_services.GetLogger().Log(
                LogLevel::Error, "Possible Corruption in Method Layer.",
                "There is a method call while another method is running. The Method is not executed!");
        }
        return true;
    }

    struct AtEnd
    {
        std::atomic<IMethod*>& running;
        ~AtEnd() { running = nullptr; }
    } atEnd{m_running};
    method->Run(caller);
    return true;
}

bool COperations::ExecuteMethodByName(std::string_view name, const std::string& caller)
{
    return ExecuteMethod(m_services.GetLookupService().GetIDForName(name), caller);
}

bool COperations::CancelMethod()
{
    if (IMethod* const method = m_running)
    {
        method->Cancel();
        return true;
    }
    m_services.GetLogger().Log(LogLevel::Warning, "Corruption in Method Layer",
                               "There is a cancel but no method is running.");
    return false;
}

bool COperations::SetMethodResponse(const std::string& response)
{
    if (IMethod* const method = m_running)
    {
        method->SetResponse(response);
        return true;
    }
    // The response itself can be a password.
    m_services.GetLogger().Log(LogLevel::Error, "There was a response for a method which is not running");
    return false;
}

bool COperations::IsIdle() const
{
    const IMethod* const method = m_running;
    return !method || !method->HasAbortMethods();
}

bool COperations::ExecutePreEditAction(const CPrimitiveParameter& parameter)
{
    return ExecuteEditAction(parameter, parameter.GetPreEditAction());
}

bool COperations::ExecutePostEditAction(const CPrimitiveParameter& parameter)
{
    bool success = true;
    for (const std::uint32_t method : parameter.GetPostEditActions())
    {
        success = ExecuteEditAction(parameter, method) && success;
    }
    return success;
}

bool COperations::ExecuteEditAction(const CPrimitiveParameter& parameter, std::uint32_t method)
{
    if (method == 0)
        return true;
    try
    {
        const std::vector<std::string>& userInterfaces = parameter.GetStore().GetNotificationTargets();
        return ExecuteMethod(method, userInterfaces.empty() ? "" : userInterfaces.front());
    }
    catch (...)
    {
        LogCurrentException();
        return false;
    }
}
