#include "DeviceModel/Services/CommunicationService.h"

#include "DeviceModel/Context/Operations.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/LanguageSupport.h"
#include "Platform/Text/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace
{
using Direction = CCommandRoute::Direction;

// A flag that is set while this lives.
class CAutoFlag
{
public:
    explicit CAutoFlag(bool& flag) : m_flag(flag) { m_flag = true; }
    ~CAutoFlag() { m_flag = false; }
    CAutoFlag(const CAutoFlag&) = delete;
    CAutoFlag& operator=(const CAutoFlag&) = delete;

private:
    bool& m_flag;
};

bool IsAllowed(const CPrimitiveParameter& parameter, Direction direction)
{
    const ParameterDescription& description = parameter.GetDescription();
    const Handling only = direction == Direction::Read ? Handling::ReadOnly : Handling::WriteOnly;
    return description.visible && (description.handling == only || description.handling == Handling::ReadWrite);
}
}

void CCommunicationService::ReadParameter(std::uint32_t id)
{
    const CStoreSelection store(m_context.stores);
    try
    {
        const CPrimitiveParameter& parameter = m_context.stores.GetCurrentVirtualMemory().GetPrimitiveParameter(id);
        if (IsAllowed(parameter, Direction::Read) && m_hart.GetCommandTable().GetRoute(id, Direction::Read))
            Read(id);
        m_hart.GetCommunicationOptimizer().MarkCommandParameters(id);
    }
    catch (...)
    {
        Fail(id, "Error reading parameter", "COMMUNICATION_SERVICE_ERROR_READING_PARAM");
    }
}

void CCommunicationService::Read(std::uint32_t id)
{
    const CCommandIdentifier& identifier = m_hart.GetCommandIdentifierForParameter(id, Direction::Read);
    const CCommandAssembler assembler = m_hart.GetCommandAssembler(identifier);
    assembler.ApplyIndexCondition();
    const std::vector<CPrimitiveParameter*> parameters = assembler.GetResponseParameters();
    if (!ExecuteActions(parameters, &CPrimitiveParameter::GetPreReadAction))
        throw CBaseException("Error executing action");
    if (!m_readingDependents)
        ReadUnitParameters(assembler.GetTransaction());

    m_hart.GetCommunicationOptimizer().ForgetArrival(id);
    const CDataExchangeStatus status = m_hart.ExecuteCommand(identifier);
    if (!m_hart.IsSuccess(identifier, status))
        throw CBaseException(m_hart.DescribeStatus(identifier, status));
    if (!m_hart.GetCommunicationOptimizer().HasArrived(id))
        throw CBaseException(ErrorCode::InvalidCommunicationData, "The response does not have the value.");
    ExecuteActions(parameters, &CPrimitiveParameter::GetPostReadAction);
}

// A value means nothing without its unit, so units that the response does not bring are read first.
void CCommunicationService::ReadUnitParameters(const CHARTTransaction& transaction)
{
    std::set<std::uint32_t> units;
    for (const CTransactionItem& item : transaction.response)
    {
        if (item.kind != CTransactionItem::Kind::Parameter)
            continue;
        const CVirtualMemory& store = m_context.stores.GetCurrentVirtualMemory();
        if (const CPrimitiveParameter* const unit = store.GetPrimitiveParameter(item.id).GetUnitParameter())
            units.insert(unit->GetId());
    }
    for (const std::uint32_t unit : units)
    {
        const bool isBrought = std::ranges::count(transaction.response, unit, &CTransactionItem::id) > 0;
        if (!isBrought && !m_hart.GetCommunicationOptimizer().IsCurrent(unit))
            ReadParameter(unit);
    }
}

bool CCommunicationService::ReadParameters(std::span<const std::uint32_t> ids, const Progress& progress)
{
    const CStoreSelection store(m_context.stores);
    const CCommunicationOptimizer::CTransfer transfer(m_hart.GetCommunicationOptimizer());
    for (std::size_t i = 0; i < ids.size(); ++i)
    {
        if (m_hart.GetCommunicationOptimizer().IsCurrent(ids[i]))
            continue;
        ReadParameter(ids[i]);
        if (!progress(i + 1, ids.size()))
            return false;
    }
    return true;
}

void CCommunicationService::WriteParameter(std::uint32_t id, Dependents dependents)
{
    const CStoreSelection store(m_context.stores);
    try
    {
        if (!IsAllowed(m_context.stores.GetCurrentVirtualMemory().GetPrimitiveParameter(id), Direction::Write))
            return;
        Write(id);
    }
    catch (...)
    {
        Fail(id, "Error writing parameter", "ERROR_WRITING_PARAM");
    }
    if (dependents == Dependents::ReadAgain)
        ReadDependentParameters(id);
}

bool CCommunicationService::WriteParameters(std::span<const std::uint32_t> ids, const Progress& progress)
{
    const CStoreSelection store(m_context.stores);
    const CCommunicationOptimizer::CTransfer transfer(m_hart.GetCommunicationOptimizer());
    for (std::size_t i = 0; i < ids.size(); ++i)
    {
        WriteParameter(ids[i], Dependents::Keep);
        if (!progress(i + 1, ids.size()))
            return false;
    }
    return true;
}

void CCommunicationService::Write(std::uint32_t id)
{
    const CCommandIdentifier& identifier = m_hart.GetCommandIdentifierForParameter(id, Direction::Write);
    const CCommandAssembler assembler = m_hart.GetCommandAssembler(identifier);
    assembler.ApplyIndexCondition();
    const std::vector<CPrimitiveParameter*> parameters = assembler.GetRequestParameters();
    if (!ExecuteActions(parameters, &CPrimitiveParameter::GetPreWriteAction))
        throw CBaseException("Error executing action");

    const CDataExchangeStatus status = m_hart.ExecuteCommand(identifier);
    if (!m_hart.IsSuccess(identifier, status))
        throw CBaseException(m_hart.DescribeStatus(identifier, status));
    m_context.host.SetIsModifiedInDevice();
    ExecuteActions(parameters, &CPrimitiveParameter::GetPostWriteAction);
}

void CCommunicationService::ReadDependentParameters(std::uint32_t id)
{
    const CAutoFlag readingDependents(m_readingDependents);
    std::set<std::uint32_t> required;
    const CPrimitiveParameter& written = m_context.stores.GetCurrentVirtualMemory().GetPrimitiveParameter(id);
    for (const CPrimitiveParameter* const dependent : written.GetDependentParameters())
    {
        // One that is passed over must not stand for the others of its command.
        if (IsAllowed(*dependent, Direction::Read) &&
            m_hart.GetCommunicationOptimizer().IsReadRequired(dependent->GetId()))
            required.insert(dependent->GetId());
    }
    for (const std::uint32_t dependent : required)
    {
        ReadParameter(dependent);
    }
}

// Stops at the first method that refuses or fails.
bool CCommunicationService::ExecuteActions(std::span<CPrimitiveParameter* const> parameters, Action action) const
try
{
    return std::ranges::all_of(parameters, [&](const CPrimitiveParameter* parameter) {
        const std::uint32_t method = (parameter->*action)();
        return method == 0 || !m_operations || m_operations->ExecuteMethod(method, {});
    });
}
catch (...)
{
    m_context.GetLogger().Log("Error executing action", CBaseException::FromCurrent());
    return false;
}

void CCommunicationService::Fail(std::uint32_t id, std::string_view logMessage, std::string_view textKey)
{
    const CBaseException cause = CBaseException::FromCurrent();
    std::string message = Text::Format(GetLanguageText("COMMUNICATION_SERVICE_PARAM_NOT_EXIST"), id);
    if (const CParameterBase* const parameter = m_context.stores.GetCurrentVirtualMemory().FindParameter(id))
    {
        const std::string label = parameter->GetLabel();
        message = Text::Format(GetLanguageText(textKey), label.empty() ? parameter->GetName() : GetLanguageText(label));
    }
    m_context.GetLogger().Log(LogLevel::Error, logMessage, message);
    m_context.host.SignalError(message);
    m_hart.GetCommunicationOptimizer().Reset();

    std::string reason = cause.GetErrorMessage();
    if (!cause.GetDescription().empty())
        reason += ": " + cause.GetDescription();
    throw CBaseException(message, reason);
}
