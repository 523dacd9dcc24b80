/*
 * Remembers the device's readings that a method overwrites and puts them back on destruction. Keep
 * records a value, BeginSending marks it for return, Renew and Confirm drop it, and the destructor
 * restores what is still marked.
 */
#include "DeviceModel/Methods/Readings.h"

#include "DeviceModel/Parameters/VirtualMemory.h"

CReadings::~CReadings()
{
    const auto lock = LockValues(m_store);
    for (const auto& [id, reading] : m_readings)
    {
        if (!reading.comesBack)
            continue;
        CPrimitiveParameter& parameter = m_store.GetPrimitiveParameter(id);
        parameter.GetValueWrapper().SetRawData(reading.bytes);
        parameter.SetArrival(reading.arrival);
        parameter.SetValueValid(false);
        m_store.Notify(Fdt::Notification::ValueSet, id);
    }
}

void CReadings::Keep(const CPrimitiveParameter& parameter)
{
    const ParameterDescription& description = parameter.GetDescription();
    if (!m_store.IsOnline() || (!description.dynamic && description.handling != Handling::ReadWrite))
        return;
    const auto bytes = parameter.GetRawValue();
    // Only the first call for an id stores anything; a second would take the method's own value
    // for a reading. A dynamic value is marked for return from the start, others once they are
    // sent.
    m_readings.try_emplace(parameter.GetId(),
                           Reading{{bytes.begin(), bytes.end()}, parameter.GetArrival(), description.dynamic});
}

void CReadings::Renew(std::span<const std::uint32_t> parameterIds)
{
    for (const std::uint32_t id : parameterIds)
        m_readings.erase(id);
}

void CReadings::BeginSending(std::span<const CPrimitiveParameter* const> sent)
{
    for (const CPrimitiveParameter* const parameter : sent)
        if (const auto found = m_readings.find(parameter->GetId()); found != m_readings.end())
            found->second.comesBack = true;
}

void CReadings::Confirm(std::span<const CPrimitiveParameter* const> sent)
{
    // A dynamic value stays recorded, since taking it does not make it a measurement.
    for (const CPrimitiveParameter* const parameter : sent)
        if (!parameter->GetDescription().dynamic)
            m_readings.erase(parameter->GetId());
}
