/*
 * Keeps the set of parameter ids whose values are on their way. IsReadRequired adds what a read
 * command brings, MarkCommandParameters takes it out after the read, and Reset forgets everything.
 * The set is touched under m_lock, which is taken after GetReadTogether has returned, so that this
 * lock is not held while the store's values are locked.
 */
#include "DeviceModel/Commands/CommunicationOptimizer.h"

#include "DeviceModel/Commands/CommandAssembler.h"
#include "DeviceModel/Parameters/PrimitiveParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"
#include "Infrastructure/BaseException.h"

// The parameter and all that its read command brings. They are found before the lock is taken: the values have a lock
// of their own.
std::vector<std::uint32_t> CCommunicationOptimizer::GetReadTogether(std::uint32_t parameterId) const
{
    // The parameter itself is in the list even when the response's layout does not lead to it at
    // present.
    std::vector<std::uint32_t> ids{parameterId};
    const CCommandIdentifier* const identifier = m_table.GetRoute(parameterId, CCommandRoute::Direction::Read);
    if (!identifier)
        return ids;
    for (const CPrimitiveParameter* const parameter :
         CCommandAssembler(m_services, m_store, m_table, *identifier).GetResponseParameters())
    {
        ids.push_back(parameter->GetId());
    }
    return ids;
}

bool CCommunicationOptimizer::IsReadRequired(std::uint32_t parameterId)
try
{
    if (!m_table.GetRoute(parameterId, CCommandRoute::Direction::Read))
        return false;
    const std::vector<std::uint32_t> ids = GetReadTogether(parameterId);
    const std::scoped_lock lock(m_lock);
    const std::size_t awaited = m_awaited.size();
    m_awaited.insert(ids.begin(), ids.end());
    // The set grows just when an id is new. With 1 awaited and a command that brings 1, 2 and 3,
    // it grows from 1 to 3 ids: true. A second call leaves it at 3: false.
    return m_awaited.size() != awaited;
}
catch (...)
{
    LogCurrentException();
    return true; // the read will tell what is wrong
}

void CCommunicationOptimizer::AddParameter(std::uint32_t parameterId)
{
    // Unknown ids and those of groups are passed over.
    const CParameterBase* const parameter = m_store.FindParameter(parameterId);
    if (!parameter || parameter->GetKind() != CParameterBase::Kind::Primitive)
        return;
    const std::scoped_lock lock(m_lock);
    m_awaited.insert(parameterId);
}

void CCommunicationOptimizer::MarkCommandParameters(std::uint32_t parameterId)
try
{
    const std::vector<std::uint32_t> ids = GetReadTogether(parameterId);
    const std::scoped_lock lock(m_lock);
    for (const std::uint32_t id : ids)
    {
        m_awaited.erase(id);
    }
}
catch (...)
{
    LogCurrentException();
}

void CCommunicationOptimizer::Reset()
{
    const std::scoped_lock lock(m_lock);
    m_awaited.clear();
}
